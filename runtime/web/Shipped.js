// What ships with the program comes in packages, as tools/web/data.js makes them: the first one before the program
// begins, the others behind its first picture. It finds all files from the beginning; what it opens before that has
// come makes it wait for the package.
const Shipped = {
    packages: [],  // of those that haven't come, the files
    folders: new Set(),
    fAsked: false,
    kRest: 5000,  // milliseconds, while the server can't be reached
    rests: 0,  // until then

    addressOf: (number) => `data${number}.pack`,
    fetch: (number, options) => fetch(Shipped.addressOf(number), options),

    async begin() {
        const reply = await this.fetch(0);
        if (!reply.ok) throw new Error(`The first package of data didn't come: ${reply.status}`);
        const bytes = new Uint8Array(await reply.arrayBuffer()), end = bytes.indexOf(10);
        const list = JSON.parse(new TextDecoder().decode(bytes.subarray(0, end)));
        this.packages = list.map(({files, languages}, number) => ({
            files: files.map(([path, ...stretches]) => ({node: this.enter(path, stretches, number), stretches})),
            fWanted: !languages || navigator.languages.some((one) => languages.split(" ").includes(one.split("-")[0])),
        }));
        this.take(0, bytes.subarray(end + 1));
    },

    enter(path, stretches, number) {
        const folder = path.slice(0, path.lastIndexOf("/"));
        if (!this.folders.has(folder)) FS.mkdirTree(folder);
        this.folders.add(folder);
        const node = FS.create(path, 0o444);
        node.usedBytes = stretches.reduce((size, [begin, end]) => size + end - begin, 0);
        node.stream_ops = {...node.stream_ops, open: () => this.packages[number] && this.need(path, number)};
        node.bring = () => this.bring(number);
        return node;
    },

    take(number, bytes) {
        for (const {node, stretches} of this.packages[number]?.files ?? []) {
            const parts = stretches.map(([begin, end]) => bytes.subarray(begin, end));
            node.contents = parts.length === 1 ? parts[0] : new Uint8Array(node.usedBytes);
            if (parts.length > 1) parts.reduce((at, part) => (node.contents.set(part, at), at + part.length), 0);
        }
        this.packages[number] = null;
    },

    // Letters come later, if need be. Without its other files the program can't go on.
    need(path, number) {
        try {
            this.wait(number);
        } catch (error) {
            if (path.startsWith("/data/")) Crash.tellMissing();
            throw error;
        }
    },

    wait(number) {
        this.take(number, this.waitFor(this.addressOf(number)));
    },

    // A text of bytes is all that a browser lets one wait for.
    waitFor(address) {
        const kNoAnswer = 5, request = new XMLHttpRequest();  // EIO
        if (performance.now() < this.rests) throw new FS.ErrnoError(kNoAnswer);
        request.open("GET", address, false);
        request.overrideMimeType("text/plain; charset=x-user-defined");
        try {
            request.send();
        } catch {
            this.rests = performance.now() + this.kRest;
        }
        if (request.status !== 200) throw new FS.ErrnoError(kNoAnswer);
        return Uint8Array.from(request.responseText, (letter) => letter.charCodeAt(0));
    },

    async bring(number) {
        const one = this.packages[number], load = async () => {
            const reply = await this.fetch(number, {priority: "low"});
            if (!reply.ok) return Way.tellMissing(true);
            this.take(number, new Uint8Array(await reply.arrayBuffer()));
        };
        if (one) await (one.coming ??= load().finally(() => one.coming = null));
    },

    // One after the other, each as soon as there is nothing better to do.
    async bringAll() {
        if (this.fAsked) return;
        this.fAsked = true;
        for (const number of this.packages.keys()) {
            const fCame = () => this.bring(number).then(() => true, () => false);
            while (this.packages[number]?.fWanted && !await fCame()) {
                await new Promise((rested) => setTimeout(rested, this.kRest));
            }
        }
    },
};

// While the program is still on its way.
if (globalThis.document) (Module.preInit ??= []).push(() => {
    addRunDependency("data");
    Shipped.begin().then(() => removeRunDependency("data"), abort);
});
