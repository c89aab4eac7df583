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

    open(address) {
        this.show(this.lay(), address);
    },

    // Over the game.
    lay() {
        const sheet = document.createElement("div"), frame = document.createElement("iframe");
        const back = Object.assign(document.createElement("button"), {textContent: "Back to the game"});
        sheet.style = "position: fixed; inset: 0; display: flex; flex-direction: column; background: #271a4a";
        frame.style = "flex: 1; border: 0";
        back.style = "padding: 12px; border: 0; background: #ff7a59; color: #1c1338; font: bold 18px Lato, sans-serif";
        back.onclick = () => sheet.remove();
        sheet.append(frame, back);
        document.body.append(sheet);
        return frame;
    },

    write(page, text, fMarkup) {
        page.open();
        page.write(fMarkup ? text : "<pre style='color: #fff4df; font: 18px/1.5 sans-serif; white-space: pre-wrap'>");
        page.close();
        if (!fMarkup) page.querySelector("pre").textContent = text;
    },

    // Mail that leaves the world comes no farther.
    letter(text) {
        this.write(this.lay().contentDocument, text, false);
    },

    async show(frame, address, form) {
        const reply = await this.ask(address, form), text = await reply.text(), page = frame.contentDocument;
        if (!page) return;  // he has closed it
        this.write(page, text, reply.type.startsWith("text/html"));
        const placeOf = (link) => new URL(link ?? "", address).href;
        page.onclick = (event) => {
            const link = event.target.closest("a[href]");
            if (!link) return;
            event.preventDefault();
            const place = placeOf(link.getAttribute("href"));
            this.kWorld.test(place) ? this.show(frame, place) : open(place, "_blank", "noopener");
        };
        page.onsubmit = (event) => {
            event.preventDefault();
            const sent = new URLSearchParams(new FormData(event.target, event.submitter));
            this.show(frame, placeOf(event.target.getAttribute("action") ?? undefined), String(sent));
        };
        for (const picture of page.querySelectorAll("img[src]")) {
            this.ask(placeOf(picture.getAttribute("src"))).then((bytes) => picture.src = URL.createObjectURL(bytes));
        }
    },
};

// What the program calls "this machine" is the page's own server elsewhere; here nothing of that is meant.
const openElsewhere = Way.open;
Way.open = (address) => {
    const fWorld = address.startsWith(location.origin + "/");
    const port = Module.arguments.includes("--dazmora") ? 8092 : 8090;
    if (fWorld) Pages.open(address.replace(location.origin, "http://127.0.0.1:" + port));
    else openElsewhere.call(Way, address);
};
