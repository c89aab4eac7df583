// What the program writes below its own folder lies in memory, and stays with this browser: once a turn has ended, all
// that it has changed goes out as one change, and of large files only the blocks that differ. So a browser that ends at
// any moment leaves what was there after some whole turn, also of a file that is never closed, as a database.
//
// Pages that are open at once have one folder, as programs have elsewhere: each gives the others the files that it has
// written anew. Of one that is written in place, as a database, they know nothing: only one page at a time may have it.
const Kept = {
    kFolder: "/own",
    kBlock: 16384,
    kPatience: 5000,  // milliseconds until a browser that doesn't say whether it keeps anything has refused
    kRest: 30000,  // after a change that it didn't take
    // Another layout gets a higher number: open pages make way for it, and older ones that come later read this.
    kLayout: 1,
    kNewer: "A newer version of this page has been here. This one can't read what it has kept of you.",
    stores: ["files", "blocks"],
    changed: new Map(),  // by path: which blocks, or null for the whole file
    going: 0,  // changes on their way
    fShared: false,  // another page was there before

    async begin() {
        await Tab.enter();
        FS.mkdir(this.kFolder);
        this.root = FS.mount(MEMFS, {}, this.kFolder);
        try {
            await Promise.all([this.read(kOwnName), this.meet(kOwnName)]);
        } catch (error) {
            if (error?.name === "VersionError") return new Promise(() => Crash.tell(this.kNewer, "Try again"));
            this.refused(error);
        }
        this.watch();
        if (this.isSafari()) this.endWithPage();
    },
    isSafari: () => /Apple/.test(navigator.vendor),

    // Who goes elsewhere in its tab finds the page as it was when he comes back: Safari lets it sleep. A change that is on
    // its way then never ends, and no later page can read anything. A page ends for good whose frame couldn't go where it
    // should: browsers refuse port 1.
    endWithPage() {
        const frame = document.createElement("iframe");
        frame.hidden = true;
        document.body.append(frame);
        frame.src = `${location.protocol}//${location.hostname}:1/`;
    },

    // Where only one page at a time may have the files (localworld/page), it waits here.
    async turn() {},

    change(base, mode) {
        return base.transaction(this.stores, mode);
    },

    async read(name) {
        const answer = (asked) => new Promise((done, fail) => {
            asked.onsuccess = () => done(asked.result);
            asked.onerror = () => fail(asked.error);
        });
        const opening = indexedDB.open(name, this.kLayout);
        opening.onupgradeneeded = () => this.stores.forEach((part) => opening.result.createObjectStore(part));
        const late = new Promise((_, fail) => setTimeout(() => {
            fail(new Error("It doesn't answer"));
            opening.onsuccess = () => {  // it was busy, as browsers are that have just begun
                opening.result.close();
                this.note.remove();
                Crash.tell("This browser has found what it keeps of you.", "Go on");
            };
        }, this.kPatience));
        const base = await Promise.race([answer(opening), late]);
        await this.turn(base);
        const reading = this.change(base, "readonly");
        const [paths, files, places, blocks] = await Promise.all(["files", "blocks"].flatMap(
            (part) => [reading.objectStore(part).getAllKeys(), reading.objectStore(part).getAll()].map(answer)));
        const found = new Map(paths.map((path, i) => [path, {...files[i], bytes: new Uint8Array(files[i].size)}]));
        places.forEach(([path, n], i) => found.get(path)?.bytes.set(blocks[i], n * this.kBlock));
        for (const [path, file] of found) this.place(path, file);
        this.use(base);
        // Who comes back has something to lose, and so has who stays. Some browsers ask him: it comes with a tap of his.
        const kStays = 600000, ask = () => navigator.storage?.persist?.();
        setTimeout(() => addEventListener("pointerup", ask, {once: true}), paths.length ? 0 : kStays);
    },

    // Whether another page is open, which answers soon unless it sleeps.
    async meet(name) {
        const others = this.others = new BroadcastChannel(name);
        await new Promise((done) => {
            setTimeout(done, Tab.patience());
            others.onmessage = ({data}) => {
                if (data === "Who is there?") return others.postMessage({tab: Tab.name});
                if (Array.isArray(data)) return this.take(data);
                Tab.meet(data.tab);
                this.fShared = true;
                done();
            };
            others.postMessage("Who is there?");
        });
        if (!this.fShared) Tab.forgetOthers();
    },

    find(path) {
        const node = FS.analyzePath(path).object;
        return node && FS.isFile(node.mode) ? node : null;
    },

    place(path, {mode, time, bytes}) {
        if (this.find(path)) FS.unlink(path);
        FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
        const node = FS.create(path, mode);
        Object.assign(node, {contents: bytes, usedBytes: bytes.length});  // no FS.writeFile: there may be no memory yet
        FS.utime(path, time, time);
    },

    // What another page has written. A file that is open here goes on.
    take(files) {
        const own = this.changed;
        this.changed = new Map();
        for (const file of files) {
            const node = this.find(file.path);
            if (node && FS.streams.some((stream) => stream?.node === node)) continue;
            if (file.bytes) this.place(file.path, file);
            else if (node) FS.unlink(file.path);
        }
        this.changed = own;
    },

    mark(path, from, to) {
        if (!this.changed.size) queueMicrotask(() => this.goOut());
        if (from === undefined) return this.changed.set(path, null);
        if (!this.changed.has(path)) this.changed.set(path, new Set());
        for (let n = Math.floor(from / this.kBlock); n * this.kBlock < to; ++n) this.changed.get(path)?.add(n);
    },

    markAll(changed) {
        for (const [path, parts] of changed) {
            const own = this.changed.get(path);
            this.changed.set(path, parts && own !== null ? new Set([...parts, ...own ?? []]) : null);
        }
    },

    watch() {
        const {dir, file} = MEMFS.ops_table;
        const around = (part, name, then) => {
            const plain = part[name];
            part[name] = (...given) => then(() => plain(...given), ...given);
        };
        const markNode = (node, ...blocks) => node.mount === this.root.mount && this.mark(FS.getPath(node), ...blocks);
        around(file.stream, "write", (go, {node}, _, from, length, at) => (markNode(node, at, at + length), go()));
        around(file.stream, "allocate", (go, {node}, at, length) => (markNode(node, at, at + length), go()));
        around(file.node, "setattr", (go, node, {size = node.usedBytes}) => {
            markNode(node, Math.min(size, node.usedBytes), Math.max(size, node.usedBytes));
            return go();
        });
        around(dir.node, "mknod", (go) => {
            const node = go();
            markNode(node);
            return node;
        });
        around(dir.node, "rename", (go, node, folder, name) => {
            const replaced = folder.contents[name];
            if (replaced) FS.hashRemoveNode(replaced);  // else it would be found again once the new one is removed
            markNode(node);
            go();
            node.parent = folder;
            markNode(node);
        });
        around(dir.node, "unlink", (go, folder, name) => {
            markNode(folder.contents[name]);
            return go();
        });
    },

    // What changes while another change is on its way goes out together.
    goOut(fNow = false) {
        if (!this.base || !this.changed.size || (!fNow && (this.going || this.fResting))) return;
        if (this.going) this.markAll(this.last);  // it may not arrive, and this one must be whole without it
        const changed = this.last = this.changed, told = [];
        this.changed = new Map();
        let change;
        const failed = () => {
            this.markAll(changed);
            this.full(change?.error);
        };
        try {
            change = this.change(this.base, "readwrite");
        } catch {  // it has been closed
            return failed();
        }
        const files = change.objectStore("files"), blocks = change.objectStore("blocks");
        for (const [path, parts] of changed) {
            const node = this.find(path), size = node?.usedBytes ?? 0;
            if (!parts || !node) blocks.delete(IDBKeyRange.bound([path], [path, []]));
            if (!node) {
                files.delete(path);
                told.push({path});
                continue;
            }
            const file = {mode: node.mode, time: FS.stat(path).mtime.getTime(), size};
            files.put(file, path);
            const bytes = node.contents?.subarray(0, size) ?? new Uint8Array();
            if (!parts) told.push({path, ...file, bytes: bytes.slice()});
            for (const n of parts ?? Array(Math.ceil(size / this.kBlock)).keys()) {
                const block = bytes.slice(n * this.kBlock, (n + 1) * this.kBlock);
                block.length ? blocks.put(block, [path, n]) : blocks.delete([path, n]);
            }
        }
        ++this.going;
        change.oncomplete = () => {
            --this.going;
            this.fMadeRoom = false;
            this.goOut();
        };
        change.onabort = () => {
            --this.going;
            failed();
        };
        // Then it needs this page no longer. Of a page that ends, iPhones would keep half of the change: there it is whole
        // or not at all without that.
        if (!this.isSafari()) change.commit?.();
        this.others.postMessage(told);
    },

    // Phones lose the way to it while they sleep.
    use(base) {
        this.base = base;
        base.onclose = () => this.openAgain();
        base.onversionchange = () => this.makeWay();
    },
    makeWay() {
        Absence.leave();
        this.base.close();  // once all has arrived
        this.base = null;
        Crash.tell("There is a newer version of this page. You can go on where you were.", "Go on");
    },
    isOpen() {
        try {
            return !!this.base.transaction("files");
        } catch {
            return false;
        }
    },
    // When somebody has cleared it, it stays so: a later page may keep something else there.
    openAgain() {
        if (this.fResting || !this.base) return;
        this.rest();
        const opening = indexedDB.open(this.base.name, this.base.version);
        opening.onupgradeneeded = () => {
            opening.transaction.abort();
            this.base = null;
        };
        opening.onerror = () => this.refused(opening.error);
        opening.onsuccess = () => {
            if (!this.base) return opening.result.close();  // meanwhile it is another page's turn
            this.use(opening.result);
            this.fResting = false;
            this.goOut();
        };
    },

    // Downloads make room. When that doesn't help, he plays on, and it is tried again from time to time.
    full(error) {
        if (!this.isOpen()) return this.openAgain();
        if (!this.fMadeRoom) {
            this.fMadeRoom = true;
            _web_make_room();
            return this.goOut();
        }
        this.refused(error, "This browser has no room left. Play as you like: what you do is kept once there is some.");
        this.rest();
    },
    rest() {
        this.fResting = true;
        setTimeout(() => {
            this.fResting = false;
            this.goOut();
        }, this.kRest);
    },

    // Told once.
    refused(error, text = "This browser keeps nothing here. Play as you like: next time it won't know you.") {
        if (this.fTold) return;
        this.fTold = true;
        console.warn("This browser keeps nothing:", String(error));
        const note = this.note = document.createElement("button");
        note.textContent = text;
        note.style = "position: fixed; left: 50%; bottom: 14%; transform: translateX(-50%); width: max-content; " +
            "max-width: 90vw; padding: 12px 24px; border: 0; border-radius: 12px; background: #fff6e5; " +
            "color: #1c1338; font: 16px/1.4 Lato, system-ui, sans-serif; box-shadow: 0 2px 12px #0008; cursor: pointer";
        note.onclick = () => note.remove();
        document.body.append(note);
        const kReading = 12000;
        setTimeout(note.onclick, kReading);
    },
};

// While the program is still on its way.
if (globalThis.document) (Module.preInit ??= []).push(() => {
    addRunDependency(Kept.kFolder);
    Kept.begin().then(() => removeRunDependency(Kept.kFolder));
});
