// The back key of a phone, its gesture, or the browser's button closes what is open, one thing after the other, as
// Escape does. For that steps of the page's own lie before the one that leaves it. Browsers count only those that follow
// a tap or a key: each of these makes sure that there are enough. Who goes back twice with nothing open leaves.
const Back = {
    kMost: 6,
    step: 0,  // where he is
    fNothingOpen: false,

    listen() {
        this.step = history.state ?? 0;
        addEventListener("popstate", ({state}) => {
            const fBack = state < this.step;
            this.step = state ?? 0;
            if (!fBack) return;
            const page = document.querySelector("dialog[open]");  // over the program
            if (page) return page.close();
            const fNothing = _web_count_open() <= 1;  // the world itself listens, too
            if (fNothing && this.fNothingOpen) return history.go(-this.step - 1);
            this.fNothingOpen = fNothing;
            const kEscape = 27;
            _web_key_pressed(kEscape, kEscape, 0, false);
            _web_key_released(kEscape, kEscape, 0);
        });
    },

    guard() {
        this.fNothingOpen = false;
        const needed = Math.min(_web_count_open() + 1, this.kMost);  // this tap may open one more
        while (this.step < needed) history.pushState(++this.step, "");
    },
};
