// The page's canvas: what the program draws, and how large it is.
const Canvas = {
    open(title) {
        document.title = title;
        this.element = document.getElementById("canvas");
        this.context = this.element.getContext("2d", {alpha: false});
        new ResizeObserver(() => this.measure()).observe(this.element);
        document.addEventListener("visibilitychange", () => _web_shown(!document.hidden));
        document.addEventListener("fullscreenchange", () => document.fullscreenElement || _web_left_full_screen());
        addEventListener("focus", () => _web_active(true));
        addEventListener("blur", () => _web_active(false));
        Pointer.listen(this.element);
        Keys.listen(this.element);
        this.measure();
    },

    // The stage counts the display's own pixels.
    measure() {
        const [width, height] = [this.element.clientWidth, this.element.clientHeight].map(
            (size) => Math.max(1, Math.round(size * devicePixelRatio)));
        if (width === this.element.width && height === this.element.height) return;  // it would become black
        this.element.width = width;
        this.element.height = height;
        _web_resized(width, height);
    },

    // The program draws right before the browser shows its next picture.
    asked: 0,
    askForPicture() {
        this.asked ||= requestAnimationFrame(() => {
            this.asked = 0;
            _web_draw();
        });
    },

    show(pixels, width, height) {
        const bytes = new Uint8ClampedArray(HEAPU8.buffer, pixels, width * height * 4);
        this.context.putImageData(new ImageData(bytes, width, height), 0, 0);
    },

    // A picture that the pointer can be, as CSS takes it.
    cursorOf(pixels, width, height, x, y) {
        const canvas = Object.assign(document.createElement("canvas"), {width, height});
        const bytes = new Uint8ClampedArray(bytesAt(pixels, width * height * 4));
        canvas.getContext("2d").putImageData(new ImageData(bytes, width, height), 0, 0);
        return `url(${canvas.toDataURL()}) ${x} ${y}, auto`;
    },

    // Browsers allow it while they tell of a tap or a key.
    setFull(fFull) {
        const done = fFull ? document.documentElement.requestFullscreen?.() : document.exitFullscreen?.();
        done?.catch(() => _web_left_full_screen());
    },

    async keepLit(fLit) {
        await this.light?.release();
        this.light = fLit ? await navigator.wakeLock?.request("screen").catch(() => null) : null;
    },
};
