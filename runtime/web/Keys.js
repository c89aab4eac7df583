// Keys, and what input methods and the keyboards of phones write. They write into a text field of the browser that
// nobody sees. It holds the same text as the program's: so they can correct a word, write a whole one for a swipe, or
// take it back, and the program is told what has changed. On a phone it lies over the program's: whoever rests a finger
// on the text gets the menu that he has everywhere else, with "Paste".
const Keys = {
    fWrites: false,
    field: null,  // the one in use
    fields: {},
    kind: "",
    text: "",  // the program's
    known: "",  // the field's, as the program knows it: while a phone is at work on a word there, the two may differ
    fComposes: false,
    box: [0, 0, 0, 0],  // of the program's text field: left, top, width, height, as it lies on the canvas
    caret: [0, 0, 0],  // left, top, height

    listen() {
        const make = (name, more) => {
            const field = document.createElement(name);
            field.className = "written";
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
        for (const field of Object.values(this.fields)) {
            document.body.append(field);
            Pointer.listen(field);
        }
        addEventListener("keydown", (e) => this.pressed(e));
        addEventListener("keyup", (e) => _web_key_released(e.keyCode, this.letterOf(e), this.held(e)));
        addEventListener("paste", (e) => {
            e.preventDefault();
            withBytes(e.clipboardData.getData("text"), _web_pasted);
        });
        // A phone's keyboard also moves the caret, and selects.
        document.addEventListener("selectionchange", () => {
            const fMoved = this.fWrites && !this.fComposes && document.activeElement === this.field &&
                this.field.value === this.text && this.selection() !== this.selected;
            if (!fMoved) return;
            // After a tap the caret is where the program has put it.
            if (Pointer.hasJustTapped()) this.field.setSelectionRange(...this.selected.split(" "));
            else this.written();
        });
    },

    selection() {
        return `${this.field.selectionStart} ${this.field.selectionEnd}`;
    },

    // What the program's text field holds. `fAnew`: it has just got the focus, is for something else now, or wants the
    // keyboard back.
    write(kind, text, begin, end, fAnew) {
        const field = this.fields[kind === "secret" ? "secret" : "text"];
        if (fAnew) {
            this.forget();
            // A keyboard looks only at the beginning at what the field is for, and comes back only to a new one.
            if (document.activeElement === field && (this.kind !== kind || !Canvas.fCovered)) field.blur();
            this.field = field;
            this.kind = kind;
            const fPlain = kind === "text" || kind === "lines";
            field.inputMode = {digits: "numeric", address: "email"}[kind] ?? "text";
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
        this.known = text;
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

    standAt(box, caret) {
        const scale = Canvas.element.clientWidth / Canvas.element.width;
        this.box = box.map((one) => one * scale);
        this.caret = caret.map((one) => one * scale);
        Device.hasTouchScreen() ? Canvas.fit() : this.place();
    },

    // On a computer input methods open their lists at the caret. On a phone it stays in a corner until the keyboard is
    // there, and where that covers the text: browsers would move the page to show it.
    place() {
        const kLetters = 16, kLine = 1.2 * kLetters;  // with smaller ones a phone would come nearer
        const {field, box: [left, top, width, height], caret: [x, y, line]} = this;
        if (!field) return;
        const fOver = Canvas.fCovered && line > 0 && Canvas.isSeen(left, top, width, height);
        let style = "";
        if (fOver) {
            const scale = line / kLine;
            style = `transform: matrix(${Canvas.matrixAt(left, top, scale)}); width: ${width / scale}px; ` +
                `height: ${height / scale}px; padding: ${Math.max(0, y - top) / scale}px 2px 0`;
        } else if (!Device.hasTouchScreen()) {
            style = `transform: matrix(${Canvas.matrixAt(x, y)}); height: ${line}px`;
        }
        field.classList.toggle("over", fOver);
        if (style !== field.at) field.style = field.at = style;
    },

    // Tells the program what has changed: what stood between two places is another text now.
    written() {
        const {field, known: old} = this, now = field.value, caret = field.selectionEnd;
        const least = Math.min(old.length, now.length), fHalf = (text, at) => /[\uDC00-\uDFFF]/.test(text[at] ?? "");
        let same = 0, after = 0;
        while (after < Math.min(least, now.length - caret) && old.at(-1 - after) === now.at(-1 - after)) ++after;
        while (same < least - after && old[same] === now[same]) ++same;
        if (fHalf(old, same) || fHalf(now, same)) --same;
        if (fHalf(old, old.length - after) || fHalf(now, now.length - after)) --after;
        const put = now.slice(same, now.length - after);
        withBytes(put, (place) => {
            // A phone's keyboard is at work on each word, and shows by itself what it makes of it.
            if (this.fComposes && !Device.hasTouchScreen()) {
                return _web_composed(same, old.length - after, place, [...put.slice(0, caret - same)].length);
            }
            this.known = now;
            _web_written(same, old.length - after, place, field.selectionStart, caret);
        });
    },

    pressed(e) {
        if (!Canvas.element.isConnected) return;  // the program has ended: they are for the page
        // Something of the page's own was tapped meanwhile.
        if (this.fWrites && document.activeElement !== this.field) this.field.focus({preventScroll: true});
        if (!e.altKey && !e.metaKey) Back.guard();  // with these some keys go back themselves
        const kComposing = 229;
        // A phone's Enter sends, also what its keyboard is still at work on.
        if (e.isComposing && Device.hasTouchScreen() && e.key === "Enter") this.fComposes = false;
        else if (e.isComposing || e.keyCode === kComposing) return;
        const fCommand = (e.ctrlKey || e.metaKey) && !e.altKey;
        const fPastes = fCommand ? this.isLetter(e, "V") : e.shiftKey && e.key === "Insert";
        if (fPastes) return;  // "paste" follows, and has the text
        // Held down, a phone's key takes letters first and then words.
        if (this.fWrites && Device.hasTouchScreen() && /^(Backspace|Delete)$/.test(e.key) && !fCommand) return;
        if (this.isOurs(e, fCommand)) e.preventDefault();
        _web_key_pressed(e.keyCode, this.letterOf(e), this.held(e), e.repeat);
        if (e.metaKey) _web_key_released(e.keyCode, this.letterOf(e), this.held(e));  // a Mac doesn't tell it
    },

    // The browser keeps its own commands (F5, Ctrl+T), what begins an accent, and letters that are to be written.
    isOurs(e, fCommand) {
        if (fCommand) return this.isLetter(e, "ACXYZ") || /^(Arrow|Home|End|Backspace|Delete|Insert|Enter)/.test(e.key);
        if ([...e.key].length === 1) return !this.fWrites;
        if (e.altKey && /^(Arrow|Home)/.test(e.key)) return this.fWrites;  // back, forward
        return /^(Tab|Enter|Escape|Backspace|Delete|Insert|Home|End|Arrow.*|Page.*)$/.test(e.key);
    },

    // Where a command's letter lies differs from board to board. On those of other letters it lies as on English ones.
    isLetter: (e, letters) => letters.includes(String.fromCharCode(e.keyCode)),

    letterOf(e) {
        const kOthers = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27};
        return [...e.key].length === 1 ? e.key.codePointAt(0) : kOthers[e.key] ?? 0;
    },

    held: (e) => (e.ctrlKey || e.metaKey ? 1 : 0) | (e.altKey ? 2 : 0) | (e.shiftKey ? 4 : 0),
};
