// The page's canvas: what the program draws, where it lies in the page, and how large it is.
const Canvas = {
    open(title) {
        document.title = title;
        this.element = document.getElementById("canvas");
        this.context = this.element.getContext("2d", {alpha: false});
        // A graphics driver that began anew, as after a long sleep, has left it black.
        this.element.addEventListener("contextrestored", () => _web_resized(...this.size));
        this.free = document.getElementById("free");
        new ResizeObserver(() => this.fit()).observe(this.free);
        for (const type of ["resize", "scroll"]) visualViewport?.addEventListener(type, () => this.fit());
        screen.orientation?.addEventListener?.("change", () => this.fit());
        document.addEventListener("visibilitychange", () => {
            _web_shown(!document.hidden);
            if (this.fLit && !document.hidden) this.keepLit(true);  // the browser has let it go
        });
        document.addEventListener("fullscreenchange", () => document.fullscreenElement || _web_left_full_screen());
        addEventListener("focus", () => _web_active(true));
        addEventListener("blur", () => _web_active(false));
        // Else the browser shows a file that is dropped there, some in place of the page.
        for (const type of ["dragover", "drop"]) this.element.addEventListener(type, (e) => e.preventDefault());
        Pointer.listen(this.element);
        Keys.listen();
        Back.listen();
        this.fit();
        if (document.hidden) _web_shown(false);  // he has turned to another tab while it loaded
    },

    // The program is wide: in a phone that is held upright it lies on its side, as the phone does once it is turned.
    // Whoever writes there reads what stands above the keyboard: then the picture stands, too, as large as before, and
    // shows the part with the text. A keyboard comes as soon as a finger presses a text, and the picture makes way for it
    // once that is lifted: else it would be lifted from something else.
    fit() {
        const seen = visualViewport;
        // Some phones push the page up for a keyboard, and leave it there when that goes.
        if (seen?.scale < 1.01 && seen.pageTop > 0) scrollTo(0, 0);
        const {left, top, width, height: free} = this.free.getBoundingClientRect();
        // Some browsers make the page smaller for a keyboard, others only what is seen of it.
        const fWrites = Keys.fWrites && Device.hasTouchScreen();
        const height = fWrites && width === this.width ? Math.max(free, this.height) : free;
        const fTurned = width !== this.width;
        Object.assign(this, {width, height});
        const fUpright = Device.hasTouchScreen() && height > 1.2 * width &&
            !screen.orientation?.type.startsWith("landscape");  // as where two programs share a screen
        const [wide, high] = fUpright ? [height, width] : [width, height];
        if (!Pointer.hasFinger() || fTurned) this.covered = this.coveredBelow(top + height);
        const {covered} = this, above = height - covered;
        this.fCovered = covered > 0;
        if (fUpright && covered) {
            const size = Math.min(1, above / high), most = wide - width / size;
            const from = Math.min(Math.max(0, Math.max(Keys.box[0] - 12, Keys.caret[0] + 40 - width / size)), most);
            this.lie(size, 0, 0, size, left - from * size, top + above - high * size);
        } else if (fUpright) {
            this.lie(0, 1, -1, 0, left + width, top);
        } else {
            this.lie(1, 0, 0, 1, left, top);
        }
        this.measure(wide, high);
        const scale = this.element.height / high;
        this.bottom = top + above;  // of what is seen
        _web_covered(!covered ? -1 : (fUpright ? high : above) * scale);
        Keys.place();
    },

    coveredBelow(bottom) {
        const kLeast = 60;  // the bars of a browser come and go
        const seen = visualViewport;
        if (!seen || seen.scale > 1.01 || !Device.hasTouchScreen()) return 0;
        const covered = bottom - seen.offsetTop - seen.height;
        return covered > kLeast ? covered : 0;
    },

    // As CSS has it: x' = a x + c y + e, y' = b x + d y + f
    lie(...matrix) {
        this.matrix = matrix;
        const transform = `matrix(${matrix})`;
        if (this.element.style.transform !== transform) this.element.style.transform = transform;
    },

    // The stage counts the display's own pixels.
    measure(wide, high) {
        const [width, height] = [wide, high].map((size) => Math.max(1, Math.round(size * devicePixelRatio)));
        Object.assign(this.element.style, {width: wide + "px", height: high + "px"});
        const size = [width, height, devicePixelRatio];
        if (size.join() === this.size?.join()) return;  // it would become black
        this.size = size;
        this.element.width = width;
        this.element.height = height;
        _web_resized(...size);
    },

    // Between places on the page and on the stage.
    toStage(x, y) {
        const [a, b, c, d, e, f] = this.matrix, all = a * d - b * c, scale = this.element.width / this.element.clientWidth;
        return [(d * (x - e) - c * (y - f)) / all * scale, (a * (y - f) - b * (x - e)) / all * scale];
    },
    toPage(x, y) {
        const scale = this.element.clientWidth / this.element.width;
        return this.matrixAt(x * scale, y * scale).slice(4);
    },

    // How something lies in the page that lies there on the canvas, which has grown by `scale`.
    matrixAt(x, y, scale = 1) {
        const [a, b, c, d, e, f] = this.matrix;
        return [...[a, b, c, d].map((one) => one * scale), a * x + c * y + e, b * x + d * y + f];
    },
    isSeen(x, y, width, height) {
        return [[x, y], [x + width, y + height]].every((corner) => {
            const below = this.matrixAt(...corner)[5];
            return below >= 0 && below <= this.bottom + 1;
        });
    },

    // The program draws right before the browser shows its next picture.
    asked: 0,
    askForPicture() {
        this.asked ||= requestAnimationFrame(() => {
            this.asked = 0;
            // Some screens have finer pixels, and no event tells that the window has come to another one.
            if (this.size[2] !== devicePixelRatio) this.fit();
            Crash.hear(_web_draw);
        });
    },

    // A part of the picture, in the program's memory.
    show(pixels, width, height, x, y) {
        const bytes = new Uint8ClampedArray(HEAPU8.buffer, pixels, width * height * 4);
        this.context.putImageData(new ImageData(bytes, width, height), x, y);
        if (this.fShows || !this.element.isConnected) return;  // a note that tells of the end stays
        this.fShows = true;
        document.getElementById("note").replaceChildren();  // else it shows beside a picture that makes way for a keyboard
        Shipped.bringAll();  // what the first picture didn't need
    },

    // A picture that the pointer can be, as CSS takes it.
    cursorOf(pixels, width, height, x, y) {
        const canvas = Object.assign(document.createElement("canvas"), {width, height});
        const bytes = new Uint8ClampedArray(bytesAt(pixels, width * height * 4));
        canvas.getContext("2d").putImageData(new ImageData(bytes, width, height), 0, 0);
        return `url(${canvas.toDataURL()}) ${x} ${y}, auto`;
    },

    // Browsers allow it while they tell of a tap or a key. Phones lie on their side then.
    async setFull(fFull) {
        try {
            if (!fFull) return await document.exitFullscreen();
            await document.documentElement.requestFullscreen();
        } catch {
            return _web_left_full_screen();
        }
        screen.orientation?.lock?.("landscape").catch(() => {});
    },

    async keepLit(fLit) {
        this.fLit = fLit;
        await this.light?.release();
        this.light = fLit ? await navigator.wakeLock?.request("screen").catch(() => null) : null;
    },
};
