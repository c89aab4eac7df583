// A program that has ended can't go on. The page tells so, and begins anew: who plays is remembered.
const Crash = {
    kMissing: "Not all of this page has arrived.",
    kForbidden: "This page's own server forbids it to run: " +
        "its Content-Security-Policy has to allow 'wasm-unsafe-eval'.",
    built: "",
    log: "",

    watch() {
        if (globalThis.document) addEventListener("error", (event) => this.take(event));
    },

    // Of what comes straight from the program, browsers often tell nobody; of what a script throws they do.
    hear(call) {
        try {
            return call();
        } catch (error) {
            throw this.heard = error;
        }
    },

    take(event) {
        const {error} = event;
        if (error?.name === "ExitStatus") {
            event.preventDefault();  // no fault, and none on the console
            return this.tell("That was all for now.", "Play again");
        }
        const {RuntimeError, Exception} = WebAssembly;
        const fOurs = error === this.heard || error instanceof RuntimeError || error instanceof Exception;
        if (!error || !fOurs || this.fMissing) return;
        const bytes = new TextEncoder().encode(`Crashed: ${this.built}, ${error.stack}\n`);
        if (this.log) {
            const file = FS.open(this.log, "a");
            FS.write(file, bytes, 0, bytes.length);
            FS.close(file);
        }
        this.tellBroken();
    },
    tellBroken() {
        this.tell("Something broke here. All that you have is still there.", "Go on");
    },

    // What the program opened, it goes without until its turn ends, and may stumble.
    tellMissing() {
        this.fMissing = true;
        this.tell(this.kMissing, "Try again");
    },

    tell(text, answer, go = () => location.reload()) {
        Turns.end();
        Lines.closeAll();  // else others would go on seeing him
        Sound.close();
        const note = document.getElementById("note"), button = document.createElement("button");
        button.textContent = answer;
        button.onclick = go;
        note.replaceChildren(text, button);
        Canvas.element?.remove();
        button.focus();
    },
};

// No error tells of a program that gives up while it begins, as where a link asks for what isn't there.
if (globalThis.document) (Module.preRun ??= []).push(() => quit_ = (status, end) => {
    if (status) Crash.tellBroken();
    throw end;
});

// Before it has begun: what the browser says of it stands on its console.
Module.onAbort = (why) => {
    const {CompileError, LinkError} = WebAssembly, kUnable = [CompileError, LinkError, RangeError, ReferenceError];
    const fUnable = kUnable.some((kind) => why instanceof kind), fForbidden = /unsafe-eval|CSP/.test(why);
    if (globalThis.document) {
        Crash.tell(fForbidden ? Crash.kForbidden : fUnable ? "This browser can't play Zantalia. Newer ones can." :
            Crash.kMissing, "Try again");
    }
};
