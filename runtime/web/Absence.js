// Who looks at something else, locks his phone or closes the page may not come back, and the browser may end it without
// a word: what isn't kept yet goes out before. Who comes back finds out at once which lines have died meanwhile.
const Absence = {
    leave() {
        if (!Canvas.element?.isConnected) return;
        _web_leaves();
        Turns.take();
        Kept.goOut(true);
    },

    watch() {
        // The canvas hears of it first, at the document: by now the program has put aside what it holds.
        addEventListener("visibilitychange", () => document.hidden ? Kept.goOut(true) : Lines.askAll());
        addEventListener("pagehide", ({persisted}) => persisted || this.leave());
        addEventListener("pageshow", () => Lines.askAll());
        document.addEventListener("resume", () => Lines.askAll());
        addEventListener("online", () => {
            Lines.askAll();
            if (document.hidden || !Canvas.element) return;
            // As for who comes back: what waits for a connection tries at once.
            _web_shown(false);
            _web_shown(true);
        });
    },
};

if (globalThis.document) (Module.preRun ??= []).push(() => Absence.watch());
