// Fonts for letters that the program's own lack lie with the server, up to 20 MB each: they come when they are needed.
const MoreFonts = {
    kPause: 5000,  // milliseconds, while the server can't be reached

    // False where there is no server.
    fetch(name) {
        if (globalThis.document) this.bring(name);
        return Boolean(globalThis.document);
    },

    async bring(name) {
        try {
            const reply = await fetch("fonts/" + name);
            if (reply.ok) this.keep(name, new Uint8Array(await reply.arrayBuffer()));
            withBytes(name, _web_font_came);
        } catch {
            setTimeout(() => this.bring(name), this.kPause);
        }
    },

    // The program opens it once, and has it from then on.
    keep(name, bytes) {
        const node = FS.create(`${Shipped.kFolder}/fonts/${name}`, 0o444);
        node.contents = bytes;
        node.usedBytes = bytes.length;
        node.stream_ops = {...node.stream_ops, close: () => node.contents = null};
    },
};
