// A page may write there while it answers a tap or a key. What lies there it learns only when somebody pastes.
const Copied = {
    write(text) {
        if (navigator.clipboard) return navigator.clipboard.writeText(text).catch(() => {});
        // The way for a page that isn't secure.
        const give = (e) => {
            e.clipboardData.setData("text", text);
            e.preventDefault();
        };
        addEventListener("copy", give, {once: true});
        document.execCommand("copy");
        removeEventListener("copy", give);
    },
};
