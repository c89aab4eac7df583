// Opens an address beside the game. Browsers allow it right after a tap; else they leave it to the user.
const Way = {
    open(address) {
        let place;
        try {
            place = new URL(addressOf(address));
        } catch {  // players write links, too
            return;
        }
        // A mail program takes no tab.
        if (!place.protocol.startsWith("http")) return void(location.href = place);
        const page = open(place, "_blank");
        if (page) page.opener = null;
        else this.offer(place);
    },

    offer(place) {
        this.show({href: place, target: "_blank", rel: "noopener", textContent: "Open " + place.host}, true);
    },

    // An older page may look for what is no longer there: he loads the new one. Without a network he plays on with what
    // he has.
    tellMissing(fForAWhile) {
        const loadAnew = async (event) => {
            event.preventDefault();
            if (await fetch(location, {method: "HEAD", cache: "no-store"}).catch(() => null)) location.reload();
        };
        this.show({href: "", textContent: Crash.kMissing + " Try again", onclick: loadAnew}, fForAWhile);
    },

    // Over the game, until it is tapped.
    show(link, fForAWhile) {
        document.getElementById("way")?.remove();
        const way = Object.assign(document.createElement("a"), {id: "way", ...link});
        way.addEventListener("click", () => way.remove());
        document.body.append(way);
        if (fForAWhile) setTimeout(() => way.remove(), 15000);
    },
};
