// What content/ has besides the world's plans lies beside the page, as tools/web/plans.js puts it there. The world finds
// all of it; a file comes when it is opened, and is forgotten once it is read.
const Content = {
    kFolder: "/data/content",
    kPlain: 0o100444,
    kPatience: 2000,  // milliseconds
    fAnswers: false,  // the world will answer again if a file is missing
    missing: "",
    failed: new Set(),

    begin() {
        const {dir, file} = MEMFS.ops_table;
        this.folderOps = {...dir.node, lookup: (folder, name) => this.find(folder, name)};
        const close = ({node}) => node.contents = null;
        this.fileOps = {...file.stream, open: (stream) => this.open(stream), close};
        this.names = JSON.parse(FS.readFile(this.kFolder + "/files.json", {encoding: "utf8"}));
        this.enter(FS.lookupPath(this.kFolder).node, this.names);
    },

    // With the hash of the file, as it may change.
    addressOf(name) {
        const hash = name.split("/").reduce((inside, part) => inside[part], this.names);
        return new URL("content/" + name.replace(/\.\w+$/, `-${hash}$&`), location).href;
    },

    // Those folders are there already in which the world has plans.
    enter(folder, names) {
        folder.node_ops = this.folderOps;
        folder.names = names;
        for (const [name, node] of Object.entries(folder.contents)) {
            if (FS.isDir(node.mode)) this.enter(node, names[name] ?? {});
        }
    },

    find(folder, name) {
        const inside = Object.hasOwn(folder.names, name) ? folder.names[name] : undefined;
        if (inside === undefined) throw new FS.ErrnoError(44);  // ENOENT
        const fFolder = typeof inside === "object";
        const node = MEMFS.createNode(folder, name, fFolder ? folder.mode : this.kPlain, 0);
        fFolder ? this.enter(node, inside) : node.stream_ops = this.fileOps;
        return node;
    },

    open({node, fd}) {
        if (node.contents) return;
        const name = FS.getPath(node).slice(this.kFolder.length + 1);
        try {
            if (!this.fAnswers) return this.keep(name, Shipped.waitFor(this.addressOf(name)));  // as for somebody's album
        } catch {}
        this.missing = name;
        FS.closeStream(fd);
        throw new FS.ErrnoError(5);  // EIO
    },

    // Whoever waits reads why, until it has come.
    fails(name, fGone) {
        if (!fGone) this.failed.add(name);
        this.telling ??= setTimeout(() => {
            Way.tellMissing(fGone);
            if (fGone) this.telling = null;  // the next room may lack something, too
        }, this.kPatience);
    },

    keep(name, bytes) {
        if (this.failed.delete(name) && !this.failed.size) {
            this.telling = clearTimeout(this.telling);
            document.getElementById("way")?.remove();
        }
        const {node} = FS.lookupPath(`${this.kFolder}/${name}`);
        node.contents = bytes;
        node.usedBytes = bytes.length;
    },

    // What the world did between these two has looked in vain for that file, if for any.
    answers() {
        this.fAnswers = true;
        this.missing = "";
    },
    missed() {
        this.fAnswers = false;
        return this.missing;
    },
};
replace(Letters, {addressOf: (name) => Content.addressOf(`letters/${name}.bin`)});
