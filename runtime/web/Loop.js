// The browser has the loop: it lets the program take a turn when something is due, and right after each event that the
// program hears of.
const Turns = {
    kLongest: 12,  // milliseconds, then the browser has its own turn
    timer: 0,
    until: 0,
    fInside: false,
    fAsked: false,

    // At the end of what the browser does now: it still counts as the answer to a tap, which some of its doors ask for.
    soon() {
        if (!this.fAsked && !this.fInside) queueMicrotask(() => this.take());
        this.fAsked = true;
    },

    take() {
        clearTimeout(this.timer);
        this.until = performance.now() + this.kLongest;
        let due;
        this.fInside = true;
        do {
            this.fAsked = false;
            due = Crash.hear(_web_turn);
        } while ((due === 0 || this.fAsked) && performance.now() < this.until);
        this.fInside = false;
        if (due >= 0) this.timer = setTimeout(() => this.take(), this.fAsked ? 0 : due);
        this.fAsked = false;
    },

    // Also from within one: nothing comes after it.
    end() {
        clearTimeout(this.timer);
        this.until = 0;
        this.take = () => {};
    },
};
