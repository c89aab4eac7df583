// Keys, and what input methods and the keyboards of phones write: into a text field that nobody sees.
const Keys = {
    field: null,

    listen(canvas) {
        const field = this.field = document.createElement("textarea");
        Object.assign(field, {autocapitalize: "off", autocomplete: "off", spellcheck: false});
        // With smaller letters a phone would bring them nearer.
        field.style = "position: fixed; left: 0; top: 0; width: 1px; height: 1px; border: 0; padding: 0; opacity: 0; " +
            "font-size: 16px; pointer-events: none";
        document.body.append(field);
        addEventListener("keydown", (e) => this.pressed(e));
        addEventListener("keyup", (e) => _web_key_released(e.keyCode, this.letterOf(e), this.held(e)));
        addEventListener("paste", (e) => withBytes(e.clipboardData.getData("text"), _web_pasted));
        field.addEventListener("compositionupdate", (e) => withBytes(e.data, _web_composed));
        field.addEventListener("compositionend", (e) => {
            withBytes("", _web_composed);
            withBytes(e.data, _web_typed);
            this.clear();
        });
        field.addEventListener("input", (e) => this.written(e));
        canvas.focus();
    },

    // While a text field of the program has the focus.
    write(fWrites) {
        this.clear();
        (fWrites ? this.field : Canvas.element).focus({preventScroll: true});
    },

    // A blank stays there: phones tell that it was deleted, not which key did it.
    clear() {
        this.field.value = " ";
        this.field.setSelectionRange(1, 1);
    },

    pressed(e) {
        const kComposing = 229;
        if (e.isComposing || e.keyCode === kComposing) return;
        const fCommand = (e.ctrlKey || e.metaKey) && !e.altKey;
        if (fCommand && e.code === "KeyV") return;  // "paste" follows, and has the text
        const fLetter = [...e.key].length === 1;
        // What the browser keeps: its own commands, F5 and the like, and letters that are to be written.
        const fOwn = fCommand ? /^Key[ACXYZ]$/.test(e.code) : fLetter ? document.activeElement !== this.field
                                                                      : !/^F\d+$/.test(e.key);
        if (fOwn) e.preventDefault();
        _web_key_pressed(e.keyCode, this.letterOf(e), this.held(e), e.repeat);
    },

    written(e) {
        if (e.isComposing || e.inputType.includes("Composition")) return;
        const stroke = (code) => {
            _web_key_pressed(code, code, 0, false);
            _web_key_released(code, code, 0);
        };
        const kBackspace = 8, kEnter = 13;
        if (e.inputType.startsWith("delete")) stroke(kBackspace);
        else if (e.inputType === "insertLineBreak") stroke(kEnter);
        else if (e.data && e.inputType !== "insertFromPaste") withBytes(e.data, _web_typed);
        this.clear();
    },

    letterOf(e) {
        const kOthers = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27};
        return [...e.key].length === 1 ? e.key.codePointAt(0) : kOthers[e.key] ?? 0;
    },

    held: (e) => (e.ctrlKey || e.metaKey ? 1 : 0) | (e.altKey ? 2 : 0) | (e.shiftKey ? 4 : 0),
};
