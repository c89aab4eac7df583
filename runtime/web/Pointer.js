// Mouse, pen and fingers.
const Pointer = {
    fingers: [],  // the browser's numbers of those that are down; the program counts from 0
    fDown: false,
    fRests: false,  // the last one on a text
    tappedAt: -Infinity,  // there

    // On the canvas, or on the browser's text field that lies over it.
    listen(element) {
        const fText = element !== Canvas.element;
        const on = (type, listener) => element.addEventListener(type, listener, {passive: false});
        // Else the browser scrolls, zooms, selects, or gives the keys to somebody else. A finger that rests on a text is
        // for its own menu.
        for (const type of ["touchstart", "touchmove", "touchend", "mousedown", "contextmenu", "gesturestart", "dragstart"]) {
            on(type, (e) => fText && (this.fRests || /touchstart|contextmenu/.test(type)) || e.preventDefault());
        }
        on("pointerdown", (e) => {
            if (e.pointerType === "touch") {
                this.tell(_web_finger_down, e, this.numberOf(e));
                return fText && this.waitForRest(e);
            }
            element.setPointerCapture(e.pointerId);
            this.follow(e);
        });
        on("pointermove", (e) => {
            if (e.pointerType === "touch") {
                if (!this.fingers.includes(e.pointerId)) return;
                const kStill = 10;
                if (Math.hypot(e.clientX - this.restX, e.clientY - this.restY) > kStill) clearTimeout(this.resting);
                return this.tell(_web_finger_moved, e, this.numberOf(e));
            }
            this.tell(_web_moved, e);
            this.follow(e);
        });
        on("pointerup", (e) => {
            const kBack = 3;  // a mouse's own key for it
            if (e.button !== kBack) Back.guard();
            if (e.pointerType !== "touch") return this.follow(e);
            clearTimeout(this.resting);
            if (!this.fingers.includes(e.pointerId)) return;
            if (fText) this.tappedAt = performance.now();
            this.tell(_web_finger_up, e, this.numberOf(e));
            this.forget(e);
        });
        on("pointercancel", (e) => this.lose(e));
        on("pointerleave", (e) => e.pointerType === "touch" || _web_pointer_left());
        on("wheel", (e) => {
            e.preventDefault();
            const kLine = 33, way = e.deltaY || (e.shiftKey ? e.deltaX : 0);  // with Shift some turn it sideways
            _web_wheel(-way / [kLine, 1, 1 / 8][e.deltaMode], Keys.held(e));
        });
    },

    // The browser has taken it, as for a gesture or a menu of its own, or a call: that was no tap.
    lose(e) {
        clearTimeout(this.resting);
        this.fDown = false;
        if (e.pointerType === "touch" && !this.fingers.includes(e.pointerId)) return;
        _web_pointer_lost(e.pointerType === "touch" ? this.numberOf(e) : -1);
        this.forget(e);
    },

    hasFinger() {
        return this.fingers.some((id) => id !== undefined);
    },
    forget(e) {
        delete this.fingers[this.numberOf(e)];
        if (!this.hasFinger()) Canvas.fit();  // what has waited for that
    },

    // Before the browser finds so, too.
    waitForRest(e) {
        const kRest = 350;
        this.fRests = false;
        Object.assign(this, {restX: e.clientX, restY: e.clientY});
        clearTimeout(this.resting);
        this.resting = setTimeout(() => {
            this.fRests = true;
            this.lose(e);
        }, kRest);
    },
    hasJustTapped() {
        const kMoment = 400;
        return performance.now() - this.tappedAt < kMoment;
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
