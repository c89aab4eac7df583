// The loudspeakers. Blocks of sound lie ready there, one after the other, so that it goes on while the page is at work.
// What would mix beside the page is for secure ones only, which none in a home's network is.
const Sound = {
    kMoments: 1024,  // of a block
    kLeast: 3000,    // moments that lie ready
    kMost: 12000,    // the same at first and after a gap, for some seconds
    kFade: 200,
    kSilentTurn: 250,

    open(rate) {
        if (!globalThis.AudioContext) return false;
        // As phones have it for games: their silent switch counts, and the music of others goes on.
        if (navigator.audioSession) navigator.audioSession.type = "ambient";
        this.context = new AudioContext({sampleRate: rate});
        return true;
    },

    start() {
        // A page may sound only once somebody has touched it, and a call may end that.
        for (const type of ["pointerup", "touchend", "keydown"]) addEventListener(type, () => this.follow());
        document.addEventListener("visibilitychange", () => this.follow());
        this.context.onstatechange = () => this.follow();
        this.follow();
    },

    follow() {
        const {context} = this;
        const fMay = !document.hidden && (navigator.userActivation?.hasBeenActive ?? true);
        if (fMay && context.state !== "running") context.resume().catch(() => {});
        if (document.hidden && context.state === "running") context.suspend();
        clearInterval(this.silent);
        if (context.state === "running") {
            if (!this.line) this.begin();
            return;
        }
        // What still lies there would be heard when he comes back.
        this.line?.disconnect();
        this.line = null;
        if (context.state === "closed") return;
        // What nobody hears ends all the same: else it would sound later, all at once.
        let then = performance.now();
        this.silent = setInterval(() => {
            const kMost = 10000, now = performance.now(), passed = Math.min(now - then, kMost);
            for (let left = passed * context.sampleRate / 1000; left >= 1; left -= this.kMoments) {
                _web_mix(Math.min(Math.floor(left), this.kMoments));
            }
            then = now;
        }, this.kSilentTurn);
    },

    begin() {
        this.line = this.context.createGain();
        this.line.connect(this.context.destination);
        this.end = 0;
        this.fill(this.line);
    },

    // Again whenever a block has been heard.
    fill(line) {
        if (line !== this.line) return;
        const {context, kMoments, kFade} = this, {sampleRate} = context, at = (moment) => moment / sampleRate;
        const now = Math.ceil(context.currentTime * sampleRate);
        if (this.end <= now) {
            this.ready = this.kMost;
            this.end = now + kMoments;
            line.gain.setValueAtTime(0, at(this.end)).linearRampToValueAtTime(1, at(this.end + kFade));
        } else {
            line.gain.cancelScheduledValues(at(this.end - kFade));
        }
        for (; this.end < now + this.ready; this.end += kMoments) {
            const place = _web_mix(kMoments) / 4, mixed = HEAPF32.subarray(place, place + 2 * kMoments);
            const block = context.createBuffer(2, kMoments, sampleRate), source = context.createBufferSource();
            for (const side of [0, 1]) {
                const out = block.getChannelData(side);
                for (let i = 0; i < kMoments; ++i) out[i] = mixed[2 * i + side];
            }
            source.buffer = block;  // as it is now
            source.connect(line);
            source.onended = () => this.fill(line);
            source.start(at(this.end));
            this.ready = Math.max(this.ready * 0.998, this.kLeast);
        }
        // If no more comes in time: a cut would click.
        line.gain.setValueAtTime(1, at(this.end - kFade)).linearRampToValueAtTime(0, at(this.end));
    },

    close() {
        clearInterval(this.silent);
        this.line = null;
        this.context?.close().catch(() => {});  // it may have been closed before
    },
};
