// Mouse, pen and fingers.
const Pointer = {
    fingers: [],  // the browser's numbers of those that are down; the program counts from 0
    fDown: false,

    listen(canvas) {
        const on = (type, listener) => canvas.addEventListener(type, listener, {passive: false});
        // Else the browser scrolls, zooms, selects, or gives the keys to somebody else.
        for (const type of ["touchstart", "touchmove", "touchend", "mousedown", "contextmenu", "gesturestart", "dragstart"]) {
            on(type, (e) => e.preventDefault());
        }
        on("pointerdown", (e) => {
            if (e.pointerType === "touch") return this.tell(_web_finger_down, e, this.numberOf(e));
            canvas.setPointerCapture(e.pointerId);
            this.follow(e);
        });
        on("pointermove", (e) => {
            if (e.pointerType === "touch") return this.tell(_web_finger_moved, e, this.numberOf(e));
            this.tell(_web_moved, e);
            this.follow(e);
        });
        on("pointerup", (e) => {
            Back.guard();
            if (e.pointerType !== "touch") return this.follow(e);
            this.tell(_web_finger_up, e, this.numberOf(e));
            delete this.fingers[this.numberOf(e)];
        });
        // The browser has taken it, as for a gesture of its own or a call: that was no tap.
        on("pointercancel", (e) => {
            this.fDown = false;
            _web_pointer_lost(e.pointerType === "touch" ? this.numberOf(e) : -1);
            delete this.fingers[this.numberOf(e)];
        });
        on("pointerleave", (e) => e.pointerType === "touch" || _web_pointer_left());
        on("wheel", (e) => {
            e.preventDefault();
            const kLine = 33, way = e.deltaY || (e.shiftKey ? e.deltaX : 0);  // with Shift some turn it sideways
            _web_wheel(-way / [kLine, 1, 1 / 8][e.deltaMode], Keys.held(e));
        });
    },

    // A button that comes or goes while another one is down is told as a move.
    follow(e) {
        const kLeft = 1, kRight = 2;
        const fMenu = e.button === kRight || e.button === 0 && e.ctrlKey && /Mac/.test(navigator.platform);
        if (fMenu && e.buttons & (kLeft | kRight)) return this.tell(_web_menu_asked, e);
        const fDown = (e.buttons & kLeft) !== 0;
        if (fDown === this.fDown) return;
        this.fDown = fDown;
        this.tell(fDown ? _web_pressed : _web_released, e);
    },

    tell(call, e, ...finger) {
        call(...finger, ...Canvas.toStage(e.clientX, e.clientY), Keys.held(e));
    },

    numberOf(e) {
        let number = this.fingers.indexOf(e.pointerId);
        if (number < 0) number = this.fingers.findIndex((id) => id === undefined);
        if (number < 0) number = this.fingers.length;
        this.fingers[number] = e.pointerId;
        return number;
    },
};
