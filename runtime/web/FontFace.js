// What letters look like that the program's own fonts lack lies with the server, in packed parts of about 30 kB, as
// tools/web/letters.py makes them. They come when they are first needed.
const Letters = {
    kPause: 5000,  // milliseconds, while the server can't be reached

    addressOf: (name) => "letters/" + name,

    // False where there is no server.
    fetch(path) {
        if (globalThis.document) this.bring(path);
        return Boolean(globalThis.document);
    },

    async bring(path) {
        try {
            const font = FS.analyzePath(path).object;  // one that ships with the program, and couldn't be opened
            await (font ? font.bring?.() : this.load(path));
            withBytes(path, _web_letters_came);
        } catch {
            setTimeout(() => this.bring(path), this.kPause);
        }
    },

    // The program opens it once, and has it from then on.
    async load(path) {
        const reply = await fetch(this.addressOf(path.split("/").at(-1)));
        if (!reply.ok) return Way.tellMissing(true);
        const plain = new Response(reply.body.pipeThrough(new DecompressionStream("gzip")));
        const bytes = new Uint8Array(await plain.arrayBuffer()), node = FS.create(path, 0o444);
        node.contents = bytes;
        node.usedBytes = bytes.length;
        node.stream_ops = {...node.stream_ops, close: () => node.contents = null};
    },
};
