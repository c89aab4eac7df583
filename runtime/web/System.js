// Opens an address beside the game. Browsers allow it right after a tap; else they leave it to the user.
const Way = {
    open(address) {
        if (!address.startsWith("http")) return void(location.href = address);  // a mail program, which takes no tab
        const page = open(address, "_blank");
        if (page) page.opener = null;
        else this.offer(address);
    },

    offer(address) {
        document.getElementById("way")?.remove();
        const way = Object.assign(document.createElement("a"), {
            id: "way", href: address, target: "_blank", rel: "noopener", textContent: "Open " + new URL(address).host});
        way.onclick = () => way.remove();
        document.body.append(way);
        setTimeout(() => way.remove(), 15000);
    },
};
