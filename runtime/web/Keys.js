// Keys, and what input methods and the keyboards of phones write. They write into a text field of the browser that
// nobody sees. It holds the same text as the program's: so they can correct a word, write a whole one for a swipe, or
// take it back, and the program is told what has changed.
const Keys = {
    fWrites: false,
    field: null,  // the one in use
    fields: {},
    kind: "",
    text: "",  // the program's
    fComposes: false,
    left: 0,  // of the program's text field, and its caret, in the canvas's units
    caret: 0,

    listen() {
        const make = (name, more) => {
            const field = document.createElement(name);
            // With smaller letters a phone would bring them nearer.
            field.style = "position: fixed; left: 0; top: 0; width: 1px; height: 1em; border: 0; padding: 0; opacity: 0; " +
                "font-size: 16px; pointer-events: none; resize: none; white-space: pre; overflow: hidden; " +
                "-webkit-user-select: text; user-select: text";
            field.tabIndex = -1;
            for (const [type, fStarts] of [["compositionstart", true], ["compositionend", false]]) {
                field.addEventListener(type, () => {
                    if (field !== this.field || fStarts === this.fComposes) return;
                    this.fComposes = fStarts;
                    if (!fStarts) this.written();
                });
            }
            field.addEventListener("input", () => field === this.field && this.written());
            // Enter, from keyboards that don't tell of keys. What it does the program knows.
            field.addEventListener("beforeinput", (e) => {
                if (!/^insert(LineBreak|Paragraph)$/.test(e.inputType)) return;
                const kEnter = 13;
                e.preventDefault();
                _web_key_pressed(kEnter, kEnter, 0, false);
                _web_key_released(kEnter, kEnter, 0);
            });
            return Object.assign(field, more);
        };
        this.fields = {text: make("textarea"), secret: make("input", {type: "password", autocomplete: "off"})};
        document.body.append(...Object.values(this.fields));
        addEventListener("keydown", (e) => this.pressed(e));
        addEventListener("keyup", (e) => {
            Back.guard();
            _web_key_released(e.keyCode, this.letterOf(e), this.held(e));
        });
        addEventListener("paste", (e) => {
            e.preventDefault();
            withBytes(e.clipboardData.getData("text"), _web_pasted);
        });
        // A phone's keyboard also moves the caret, and selects.
        document.addEventListener("selectionchange", () => {
            const fMoved = this.fWrites && !this.fComposes && document.activeElement === this.field &&
                this.field.value === this.text && this.selection() !== this.selected;
            if (fMoved) this.written();
        });
    },

    selection() {
        return `${this.field.selectionStart} ${this.field.selectionEnd}`;
    },

    // What the program's text field holds. `fAnew`: it has just got the focus, or wants the keyboard back.
    write(kind, text, begin, end, fAnew) {
        const field = this.fields[kind === "secret" ? "secret" : "text"];
        if (fAnew) {
            this.forget();
            // A keyboard looks only at the beginning at what the field is for, and comes back only to a new one.
            if (document.activeElement === field && (this.kind !== kind || !Canvas.fCovered)) field.blur();
            this.field = field;
            this.kind = kind;
            const fPlain = kind === "text" || kind === "lines";
            field.inputMode = kind === "digits" ? "numeric" : "text";
            field.enterKeyHint = kind === "lines" ? "enter" : "go";
            field.autocapitalize = kind === "lines" ? "sentences" : "off";
            field.spellcheck = fPlain;
            field.autocomplete = fPlain ? "on" : "off";  // "off" takes the suggestions away, too
            field.setAttribute("autocorrect", fPlain ? "on" : "off");
        }
        this.fWrites = true;
        this.text = text;
        if (this.fComposes) return;
        if (field.value !== text) field.value = text;
        if (field.selectionStart !== begin || field.selectionEnd !== end) field.setSelectionRange(begin, end);
        this.selected = this.selection();
        if (document.activeElement !== field) field.focus({preventScroll: true});
    },

    stop() {
        const field = this.field;
        this.fWrites = false;
        this.forget();
        field?.blur();
        Canvas.fit();
    },

    // What a browser still has to say of the last text isn't for the next one. And no password stays in the page.
    forget() {
        this.fComposes = false;
        if (this.field) this.field.value = "";
        this.field = null;
    },

    // Input methods open their lists there.
    standAt(left, x, y, height) {
        const scale = Canvas.element.clientWidth / Canvas.element.width;
        this.left = left * scale;
        this.caret = x * scale;
        if (Device.hasTouchScreen()) return Canvas.fit();
        const [pageX, pageY] = Canvas.toPage(x, y);
        Object.assign(this.field.style, {left: pageX + "px", top: pageY + "px", height: height * scale + "px"});
    },

    // Tells the program what has changed: what stood between two places is another text now.
    written() {
        const {field, text: old} = this, now = field.value, caret = field.selectionEnd;
        const least = Math.min(old.length, now.length), fHalf = (text, at) => /[\uDC00-\uDFFF]/.test(text[at] ?? "");
        let same = 0, after = 0;
        while (after < Math.min(least, now.length - caret) && old.at(-1 - after) === now.at(-1 - after)) ++after;
        while (same < least - after && old[same] === now[same]) ++same;
        if (fHalf(old, same) || fHalf(now, same)) --same;
        if (fHalf(old, old.length - after) || fHalf(now, now.length - after)) --after;
        const put = now.slice(same, now.length - after);
        withBytes(put, (place) => {
            // A phone's keyboard is at work on each word, and shows by itself what it makes of it.
            if (this.fComposes && !Device.hasTouchScreen()) _web_composed(same, old.length - after, place, [...put.slice(0, caret - same)].length);
            else _web_written(same, old.length - after, place, field.selectionStart, caret);
        });
    },

    pressed(e) {
        const kComposing = 229;
        // A phone's Enter sends, also what its keyboard is still at work on.
        if (e.isComposing && Device.hasTouchScreen() && e.key === "Enter") this.fComposes = false;
        else if (e.isComposing || e.keyCode === kComposing) return;
        const fCommand = (e.ctrlKey || e.metaKey) && !e.altKey;
        if (fCommand && e.code === "KeyV") return;  // "paste" follows, and has the text
        // Held down, a phone's key takes letters first and then words.
        if (this.fWrites && Device.hasTouchScreen() && /^(Backspace|Delete)$/.test(e.key) && !fCommand) return;
        if (this.isOurs(e, fCommand)) e.preventDefault();
        _web_key_pressed(e.keyCode, this.letterOf(e), this.held(e), e.repeat);
        if (e.metaKey) _web_key_released(e.keyCode, this.letterOf(e), this.held(e));  // a Mac doesn't tell it
    },

    // The browser keeps its own commands (F5, Ctrl+T), what begins an accent, and letters that are to be written.
    isOurs(e, fCommand) {
        if (fCommand) return /^Key[ACXYZ]$/.test(e.code) || /^(Arrow|Home|End|Backspace|Delete|Insert|Enter)/.test(e.key);
        if ([...e.key].length === 1) return !this.fWrites;
        if (e.altKey && /^(Arrow|Home)/.test(e.key)) return this.fWrites;  // back, forward
        return /^(Tab|Enter|Escape|Backspace|Delete|Insert|Home|End|Arrow.*|Page.*)$/.test(e.key);
    },

    letterOf(e) {
        const kOthers = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27};
        return [...e.key].length === 1 ? e.key.codePointAt(0) : kOthers[e.key] ?? 0;
    },

    held: (e) => (e.ctrlKey || e.metaKey ? 1 : 0) | (e.altKey ? 2 : 0) | (e.shiftKey ? 4 : 0),
};
