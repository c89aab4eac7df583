// Pages that the world has for a browser, as a bill or a list of offers, have no address that one could open: each lies
// over the game, and whatever is tapped or sent there is asked of the world again.
const Pages = {
    kWorld: /^http:\/\/127\.0\.0\.1:\d+\//,
    waiting: new Map(),
    last: 0,

    // The world's reply, with a form for an answer to one.
    ask(address, form) {
        return new Promise((done) => {
            this.waiting.set(++this.last, done);
            withBytes(address, (place) => withBytes(
                form ?? "", (sent) => _ask_page(this.last, place, sent, form !== undefined)));
            Turns.soon();
        });
    },
    came(number, type, bytes) {
        this.waiting.get(number)(new Blob([bytes], {type}));
        this.waiting.delete(number);
    },

    async open(address) {
        const reply = await this.ask(address);
        if (!reply.type.startsWith("image/")) return this.show(this.lay(), address, reply);
        const link = document.createElement("a");  // to keep, as a portrait
        Object.assign(link, {href: URL.createObjectURL(reply), download: document.title}).click();
    },

    // Over the game, as that lies. It has the keys, and closes as all that lies there.
    lay() {
        const sheet = document.createElement("dialog"), frame = document.createElement("iframe");
        const back = Object.assign(document.createElement("button"), {textContent: "Back to the game"});
        const follow = () => {
            const {transform, width, height} = Canvas.element.style;
            Object.assign(sheet.style, {transform, width, height});
        };
        const game = new MutationObserver(follow);
        sheet.style = "position: fixed; inset: 0 auto auto 0; transform-origin: 0 0; box-sizing: border-box; margin: 0; " +
            "max-width: none; max-height: none; border: 0; padding: 0; display: flex; flex-direction: column; " +
            "background: #271a4a; outline: none";
        frame.style = "flex: 1; border: 0";
        back.style = "padding: 12px; border: 0; background: #ff7a59; color: #1c1338; font: bold 18px Lato, sans-serif";
        back.onclick = () => sheet.close();
        sheet.onclose = () => {
            game.disconnect();
            sheet.remove();
            focus();
        };
        this.takeKeys(sheet, sheet);
        follow();
        game.observe(Canvas.element, {attributes: true});
        sheet.append(frame, back);
        document.body.append(sheet);
        sheet.showModal();
        return frame;
    },

    // The game hears none of them, and Escape closes the sheet once it is let go, as it does everywhere.
    takeKeys(place, sheet) {
        place.onkeydown = place.onkeyup = (event) => {
            event.stopPropagation();
            if (event.key !== "Escape") return;
            event.preventDefault();
            if (event.type === "keyup") sheet.close();
        };
    },

    // What is no page is a text.
    write(page, text, fMarkup) {
        page.open();
        page.write(fMarkup ? text : "<pre style='margin: 0 auto; max-width: 30em; padding: 2em; color: #fff4df; " +
            "font: 18px/1.5 sans-serif; white-space: pre-wrap'>");
        page.close();
        if (!fMarkup) page.querySelector("pre").textContent = text;
    },

    async show(frame, address, reply) {
        const text = await reply.text(), page = frame.contentDocument;
        if (!page) return;  // he has closed it
        this.write(page, text, reply.type.startsWith("text/html"));
        frame.focus();
        this.takeKeys(page, frame.parentNode);
        const go = async (place, form) => this.show(frame, place, await this.ask(place, form));
        const placeOf = (link) => new URL(link ?? "", address).href;
        page.onclick = (event) => {
            const link = event.target.closest("a[href]");
            if (!link) return;
            event.preventDefault();
            const place = placeOf(link.getAttribute("href"));
            this.kWorld.test(place) ? go(place) : open(place, "_blank", "noopener");
        };
        page.onsubmit = (event) => {
            event.preventDefault();
            const sent = new URLSearchParams(new FormData(event.target, event.submitter));
            go(placeOf(event.target.getAttribute("action") ?? undefined), String(sent));
        };
        for (const picture of page.querySelectorAll("img[src]")) {
            this.ask(placeOf(picture.getAttribute("src"))).then((bytes) => picture.src = URL.createObjectURL(bytes));
        }
    },
};

// What the program calls "this machine" is the page's own server elsewhere; here it is the world inside.
const openElsewhere = Way.open;
replace(Way, {open(address) {
    return Pages.kWorld.test(address) ? Pages.open(address) : openElsewhere.call(this, address);
}});
