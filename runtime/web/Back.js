// The back key of a phone, its gesture, or the browser's button closes what is open, as Escape does. For that a step of
// the page's own lies before the one that leaves it. Browsers count only one that follows a tap or a key: who goes back
// twice, and does nothing between, leaves.
const Back = {
    listen() {
        const kEscape = 27;
        addEventListener("popstate", () => {
            _web_key_pressed(kEscape, kEscape, 0, false);
            _web_key_released(kEscape, kEscape, 0);
        });
    },

    guard() {
        if (history.state !== "open") history.pushState("open", "");
    },
};
