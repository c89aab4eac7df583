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
            base.close();
            this.tell();
            return new Promise(() => {});
        }
        others.onmessage = ({data}) => {
            if (data === "Who plays?") others.postMessage("I do");
            if (data === "Let me") this.leave();
            if (this.number && data > this.number) this.stop();  // else this one comes after it
        };
        navigator.locks?.request(base.name, () => new Promise((done) => this.free = done));
        addEventListener("pagehide", () => this.put("has gone"));
        addEventListener("pageshow", ({persisted}) => persisted && this.put("plays"));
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

    put(word) {
        if (!Kept.isOpen()) return;
        const change = Kept.change(Kept.base, "readwrite");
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
            const kMost = 100;  // that may still sleep
            this.number = (known.result.at(-1) ?? Date.now()) + 1;  // above those that the browser was told to forget
            pages.put("plays", this.number);
            pages.delete(IDBKeyRange.upperBound(this.number - kMost));
            this.others.postMessage(this.number);  // for those that sleep
        };
    },

    // Adding what is there already undoes the change. Perhaps nobody plays any more: the page finds out as it begins.
    sign(change) {
        const pages = change.objectStore("pages"), next = this.number + 1;
        pages.add("", next);
        pages.delete(next);
        change.addEventListener("abort", () => {
            if (change.error?.name !== "ConstraintError" || !Kept.base) return;
            this.stop();
            location.reload();
        });
    },

    leave() {
        Absence.leave();  // what he does here is kept
        this.put("has gone");
        this.others.postMessage("Go on");
        this.stop();
    },

    stop() {
        this.others.onmessage = null;
        this.free?.();
        Kept.base?.close();  // once all has arrived
        Kept.base = null;
        replace(Tab, {leave() {}});  // where he is, the other page knows
        addRunDependency("turn");  // in case the program hasn't begun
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
replace(Kept, {
    turn: (base) => OnePage.turn(base),
    makeWay: () => OnePage.leave(),
    async meet() {
        this.others = {postMessage() {}};  // nobody has these files besides
        Tab.forgetOthers();
    },
    change(base, mode) {
        const change = base.transaction(this.stores, "readwrite");
        mode === "readonly" ? OnePage.begin(change.objectStore("pages")) : OnePage.sign(change);
        return change;
    },
});
// He was where the last page was that played, whichever tab had it.
replace(Tab, {left: () => Tab.all?.getItem(Tab.kWord) ?? ""});
