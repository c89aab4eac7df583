// The loudspeakers. What would mix beside the page is for secure ones only, which none in a home's network is.
const Sound = {
    kMoments: 4096,  // a picture that takes 90 ms makes no gap
    kSilentTurn: 250,

    open(rate) {
        if (!globalThis.AudioContext) return false;
        // As phones have it for games: their silent switch counts, and the music of others goes on.
        if (navigator.audioSession) navigator.audioSession.type = "ambient";
        this.context = new AudioContext({sampleRate: rate});
        this.mixer = this.context.createScriptProcessor(this.kMoments, 0, 2);
        this.mixer.onaudioprocess = ({outputBuffer}) => {
            const place = _web_mix(this.kMoments) / 4, mixed = HEAPF32.subarray(place, place + 2 * this.kMoments);
            for (const side of [0, 1]) {
                const out = outputBuffer.getChannelData(side);
                for (let i = 0; i < this.kMoments; ++i) out[i] = mixed[2 * i + side];
            }
        };
        return true;
    },

    start() {
        this.mixer.connect(this.context.destination);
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
        if (context.state === "running" || context.state === "closed") return;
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

    close() {
        clearInterval(this.silent);
        this.context.close();
    },
};
