// A page may write there while it answers a tap or a key. What lies there it learns only when somebody pastes.
const Copied = {
    write(text) {
        if (globalThis.event?.type === "paste") return;  // it lies there already
        if (navigator.clipboard) return navigator.clipboard.writeText(text).catch(() => {});
        // A page that isn't secure may copy what is selected in a field.
        const writes = document.activeElement, field = document.createElement("textarea");
        field.value = text;
        field.style = "position: fixed; left: 0; top: 0; opacity: 0; font-size: 16px";
        document.body.append(field);
        field.select();
        document.execCommand("copy");
        field.remove();
        writes?.focus({preventScroll: true});
    },
};
