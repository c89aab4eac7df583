// One page at a time has the world: two would write over each other. Whoever opens a second one reads that he plays
// elsewhere, and may go on here.
//
// Each page that plays has a number in the store, the latest the highest. It keeps nothing without making sure, in that
// same change, that there is none above its own: so one that slept while he played elsewhere, or came back with the
// browser, spoils nothing.
const OnePage = {
    kPatience: 1000,  // milliseconds; whoever doesn't answer then sleeps, or has ended without a word
    kBusy: 2500,  // it hasn't ended
    number: 0,

    async turn(base) {
        const others = this.others = new BroadcastChannel(base.name);
        const patience = await this.patience(base);
        if (patience && await this.hears("Who plays?", "I do", patience)) {
            this.tell();
            return new Promise(() => {});
        }
        others.onmessage = ({data}) => {
            if (data === "Who plays?") others.postMessage("I do");
            if (data === "Let me") this.leave();
            if (data > this.number) this.stop();
        };
        navigator.locks?.request(base.name, () => new Promise((done) => this.free = done));
        addEventListener("pagehide", () => Kept.base && this.put(base, "has gone"));
        addEventListener("pageshow", ({persisted}) => persisted && Kept.base && this.put(base, "plays"));
    },

    // How long a page may take to answer that has not said goodbye. Where there are locks, as on secure pages, one knows
    // whether it is still there.
    async patience(base) {
        const pages = base.transaction("pages").objectStore("pages").getAll();
        await new Promise((done) => pages.onsuccess = pages.onerror = done);
        if (pages.result?.at(-1) !== "plays") return 0;
        const locks = await navigator.locks?.query();
        return !locks ? this.kPatience : locks.held.some(({name}) => name === base.name) ? this.kBusy : 0;
    },

    put(base, word) {
        const change = Kept.change(base, "readwrite");
        change.objectStore("pages").put(word, this.number);
        change.commit?.();
    },

    hears(question, answer, patience) {
        return new Promise((done) => {
            setTimeout(done, patience, false);
            this.others.onmessage = ({data}) => data === answer && done(true);
            this.others.postMessage(question);
        });
    },

    begin(pages) {
        const known = pages.getAllKeys();
        known.onsuccess = () => {
            this.number = (known.result.at(-1) ?? 0) + 1;
            pages.put("plays", this.number);
            this.others.postMessage(this.number);  // for those that sleep
        };
    },

    // Adding what is there already undoes the change.
    sign(change) {
        const pages = change.objectStore("pages"), next = this.number + 1;
        pages.add("", next);
        pages.delete(next);
        change.addEventListener("abort", () => change.error?.name === "ConstraintError" && this.stop());
    },

    leave() {
        Absence.leave();  // what he does here is kept
        if (Kept.base) this.put(Kept.base, "has gone");
        this.others.postMessage("Go on");
        this.stop();
    },

    stop() {
        this.others.onmessage = null;
        this.free?.();
        Kept.base = null;
        this.tell();
    },

    tell() {
        Crash.tell("You play in another tab.", "Play here", async () => {
            await this.hears("Let me", "Go on", this.kPatience);
            location.reload();
        });
    },
};

Kept.stores.push("pages");
Kept.turn = (base) => OnePage.turn(base);
Kept.meet = async () => Kept.others = {postMessage() {}};  // nobody has these files besides
Kept.change = (base, mode) => {
    const change = base.transaction(Kept.stores, "readwrite");
    mode === "readonly" ? OnePage.begin(change.objectStore("pages")) : OnePage.sign(change);
    return change;
};
