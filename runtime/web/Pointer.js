// Mouse, pen and fingers.
const Pointer = {
    fingers: [],  // the browser's numbers of those that are down; the program counts from 0

    listen(canvas) {
        const on = (type, listener) => canvas.addEventListener(type, listener, {passive: false});
        on("pointerdown", (e) => {
            e.preventDefault();
            if (e.pointerType === "touch") return this.tell(_web_finger_down, e, this.numberOf(e));
            canvas.setPointerCapture(e.pointerId);
            if (e.button === 0) this.tell(_web_pressed, e);
            if (e.button === 2) this.tell(_web_menu_asked, e);
        });
        on("pointermove", (e) => {
            if (e.pointerType === "touch") return this.tell(_web_finger_moved, e, this.numberOf(e));
            this.tell(_web_moved, e);
        });
        for (const type of ["pointerup", "pointercancel"]) on(type, (e) => {
            if (e.pointerType === "touch") {
                this.tell(_web_finger_up, e, this.numberOf(e));
                delete this.fingers[this.numberOf(e)];
            } else if (e.button <= 0) {
                this.tell(_web_released, e);
            }
        });
        on("pointerleave", (e) => e.pointerType === "touch" || _web_pointer_left());
        on("contextmenu", (e) => e.preventDefault());
        on("wheel", (e) => {
            e.preventDefault();
            const kLine = e.deltaMode === WheelEvent.DOM_DELTA_LINE ? 1 : 33;
            _web_wheel(-e.deltaY / kLine, Keys.held(e));
        });
    },

    tell(call, e, ...finger) {
        const scale = Canvas.element.width / Canvas.element.clientWidth;
        call(...finger, e.offsetX * scale, e.offsetY * scale, Keys.held(e));
    },

    numberOf(e) {
        let number = this.fingers.indexOf(e.pointerId);
        if (number < 0) number = this.fingers.findIndex((id) => id === undefined);
        if (number < 0) number = this.fingers.length;
        this.fingers[number] = e.pointerId;
        return number;
    },
};
