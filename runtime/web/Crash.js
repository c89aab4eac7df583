// A program that has ended can't go on. The page tells so, and begins anew: who plays is remembered.
const Crash = {
    kMissing: "Not all of this page has arrived.",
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
            throw error;
        }
    },

    take(event) {
        const {error} = event;
        if (error?.name === "ExitStatus") {
            event.preventDefault();  // no fault, and none on the console
            return this.tell("That was all for now.", "Play again");
        }
        const fOurs = error instanceof WebAssembly.RuntimeError || error instanceof WebAssembly.Exception;
        if (!fOurs || this.fMissing) return;
        const bytes = new TextEncoder().encode(`Crashed: ${this.built}, ${error.stack}\n`);
        if (this.log) {
            const file = FS.open(this.log, "a");
            FS.write(file, bytes, 0, bytes.length);
            FS.close(file);
        }
        this.tell("Something broke here. You can go on where you were.", "Go on");
    },

    // What the program opened, it goes without until its turn ends, and may stumble.
    tellMissing() {
        this.fMissing = true;
        this.tell(this.kMissing, "Try again");
    },

    tell(text, answer, go = () => location.reload()) {
        Turns.end();
        const note = document.getElementById("note"), button = document.createElement("button");
        button.textContent = answer;
        button.onclick = go;
        note.replaceChildren(text, button);
        Canvas.element?.remove();
        button.focus();
    },
};

// Before it has begun: what the browser says of it stands on its console.
Module.onAbort = (why) => {
    const {CompileError, LinkError} = WebAssembly, kUnable = [CompileError, LinkError, RangeError, ReferenceError];
    const fUnable = kUnable.some((kind) => why instanceof kind);
    if (globalThis.document) {
        Crash.tell(fUnable ? "This browser can't play Zantalia. Newer ones can." : Crash.kMissing, "Try again");
    }
};
