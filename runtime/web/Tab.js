// A tab of the browser. What the program leaves here is for the one that begins anew in its place: in this tab or, once
// the last page was closed, in the next one.
const Tab = {
    kWord: kOwnName + " word",
    kName: kOwnName + " tab",
    kOpen: kOwnName + " open ",
    fCopied: false,  // browsers make two tabs of one, with all that it holds

    // A browser may refuse both.
    store(name) {
        try {
            return globalThis[name];
        } catch {}
    },
    get own() {
        return this.store("sessionStorage");
    },
    get all() {
        return this.store("localStorage");
    },
    keep(place, key, text) {
        try {
            text ? place.setItem(key, text) : place.removeItem(key);
        } catch {}
    },

    leave(word) {
        this.keep(this.own, this.kWord, word);
        this.keep(this.all, this.kWord, word);
    },
    left() {
        const own = this.fCopied ? null : this.own?.getItem(this.kWord);
        return own ?? (Kept.fShared ? null : this.all?.getItem(this.kWord)) ?? "";
    },

    begin() {
        addEventListener("pagehide", () => this.close());
        for (const back of ["pageshow", "resume"]) addEventListener(back, () => this.open(), true);
        // Whoever has been where a link leads, and loads the page anew, isn't led there again.
        const [how] = performance.getEntriesByType("navigation");
        if (how?.type === "navigate" || !this.own?.getItem(this.kWord)) return;
        Module.arguments = Module.arguments.filter((word) => !word.startsWith("--open="));
    },
    // Browsers load pages that nobody looks at yet: while he types the address, behind others, and those of last time.
    // Until he does, he may play elsewhere, and a page that is loaded ahead hasn't got what the tab keeps.
    async enter() {
        for (const [why, end] of [["prerendering", "prerenderingchange"], ["hidden", "visibilitychange"]]) {
            while (document[why]) await new Promise((over) => document.addEventListener(end, over, {once: true}));
        }
        this.others = Object.keys(this.all ?? {}).filter((key) => key.startsWith(this.kOpen));
        this.take(this.own?.getItem(this.kName) ?? this.newName());
    },
    newName: () => String(Math.random()),
    take(name) {
        this.name = name;
        this.keep(this.own, this.kName, name);
        this.open();
    },
    open() {
        if (this.name) this.keep(this.all, this.kOpen + this.name, "1");
    },
    close() {
        this.keep(this.all, this.kOpen + this.name, "");
    },

    // Milliseconds that other pages have to say that they are there. They may be busy. Of this very tab there is seldom
    // another one: most often the browser has ended it.
    patience() {
        const kMoment = 250, kBusy = 3000, fOther = this.others.some((key) => key !== this.kOpen + this.name);
        return fOther ? kBusy : this.others.length || !this.all ? kMoment : 0;
    },
    // One is open in the tab of that name.
    meet(name) {
        if (name !== this.name) return;
        this.fCopied = true;
        this.take(this.newName());
    },
    // They were ended by force, or sleep.
    forgetOthers() {
        for (const key of this.others) this.keep(this.all, key, "");
        this.open();
    },
};

if (globalThis.document) Tab.begin();
