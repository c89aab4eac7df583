// The loudspeakers. What would mix beside the page is for secure ones only, which none in a home's network is.
const Sound = {
    kMoments: 2048,

    open(rate) {
        const Context = globalThis.AudioContext ?? globalThis.webkitAudioContext;
        if (!Context) return false;
        this.context = new Context({sampleRate: rate});
        this.mixer = this.context.createScriptProcessor(this.kMoments, 0, 2);
        this.mixer.onaudioprocess = ({outputBuffer}) => {
            const place = _web_mix(this.kMoments) / 4;
            for (const side of [0, 1]) {
                const out = outputBuffer.getChannelData(side);
                for (let i = 0; i < this.kMoments; ++i) out[i] = HEAPF32[place + 2 * i + side];
            }
        };
        // A page may sound only once somebody has touched it.
        for (const type of ["pointerup", "keydown"]) addEventListener(type, () => this.context.resume());
        return true;
    },

    start() {
        this.mixer.connect(this.context.destination);
        this.context.resume();
    },

    close() {
        this.context.close();
    },
};
