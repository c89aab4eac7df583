// What .ci/run plays in a real browser: node tools/web/checks.js [NAME...]
//
// It needs what tools/web/browser-packages.txt lists, the pages (build_web and make_page build/web/alone/site, of
// tools/web/page.sh) and the release build.
// Each check has a world of its own, on a port that is free. What goes wrong is told with its line, and with a picture
// of the page in out/web/.
const {createHash} = require("node:crypto");
const {mkdirSync, readFileSync, writeFileSync} = require("node:fs");
const http = require("node:http");
const {cpus, hostname} = require("node:os");
const {join} = require("node:path");
const {busy, older, purchases, renewed, tabs} = require("./alone.js");
const {Browser, playAll} = require("./browser.js");
const {Program, Site, World} = require("./harness.js");
const {Hand, writing, thumbs, fingers} = require("./input.js");
const stays = require("./stays.js");

process.chdir(join(__dirname, "../.."));
const kPictures = "out/web";
const kClient = "build/release/zantalia";

// Whether the loudspeakers get anything but silence.
const kHeard = `(async () => {
    const ear = Sound.context.createAnalyser(), heard = new Float32Array(ear.fftSize);
    Sound.line.connect(ear);
    await new Promise((passed) => setTimeout(passed, 200));
    ear.getFloatTimeDomainData(heard);
    return heard.some((moment) => moment !== 0);
})()`;

// A newcomer's evening, with music. Then he loads the page anew, his line breaks, and he looks at something else.
async function evening(browser, world) {
    await browser.open(world.page.replace("127.0.0.1", "localhost"));  // as ./run --web names it
    await playAll(browser, ["play tools/web/newcomer.script"]);
    await browser.until(() => browser.run(kHeard), "Nothing is heard");
    const name = await browser.run(`inspect("tree").match(/"profileButton"[^]*?FixedWidthTextField.*\\n.*: (.+)/)[1]`);
    // In the café she hears him wherever he stands; elsewhere somebody else answers.
    const ask = (words, answer) => ['tap "chat"', `text "Tansy, ${words}"`, "key Enter", `expect tree "${answer}"`];
    await playAll(browser, [
        "restart", `expect tree "${name}"`, ...ask("how do I whisper?", "Nobody else hears it"),
        "offline 2000", "wait 2500", ...ask("how do I take a photo?", "Tap it, aim, tap again"),
        "away 1000", ...ask("how do I sign out?", "at the upper right"), `picture ${kPictures}/${browser.width}.png`]);
}

// The same pixels natively and in the page, on pages of the gallery that need no files of the world and come to rest.
async function pictures(browser, world) {
    const pages = ["texts", "lists", "buychips", "chatwindow", "friends", "cards", "cakegames", "buttons", "dialogs",
        "languages", "letters"];
    const fileOf = (page) => join(world.folder, page + ".png"), script = join(world.folder, "pictures.script");
    writeFileSync(script, pages.map((page) => `tap "${page}"\nwait 1500\npicture "${fileOf(page)}"\n`).join(""));
    const native = new Program(kClient, "--headless", "--gallery", `--script=${script}`);
    await Promise.all([browser.open(world.page + "?gallery"), native.done]);
    for (const page of pages) {
        await playAll(browser, [`tap "${page}"`]);
        const other = readFileSync(fileOf(page)), count = `(${differences})("${other.toString("base64")}")`;
        const isSame = async () => await browser.run(count) === 0;
        await browser.until(isSame, "", 10000).catch(async () => {
            const file = join(kPictures, `native-${page}.png`);
            writeFileSync(file, other);
            throw new Error(`${await browser.run(count)} pixels of "${page}" differ from the native ones in ${file}`);
        });
    }
}
// Runs in the page: how many pixels of its canvas are others.
async function differences(picture) {
    const image = new Image();
    image.src = "data:image/png;base64," + picture;
    await image.decode();
    const {width, height} = image;
    const [one, other] = [image, document.getElementById("canvas")].map((from) => {
        const context = new OffscreenCanvas(width, height).getContext("2d", {willReadFrequently: true});
        context.drawImage(from, 0, 0);
        return new Uint32Array(context.getImageData(0, 0, width, height).data.buffer);
    });
    return one.reduce((count, pixel, i) => count + (pixel !== other[i]), 0);
}

// One plays in the page, and Ada in a window: they see and hear each other.
async function together(browser, world) {
    const script = join(world.folder, "ada.script");
    writeFileSync(script, [
        'tap "Play as a guest"', 'tap "female2"', 'tap "Not now"',
        'tap "chat"', 'text "Good evening from a window"', "key Enter",
        'expect tree "Good evening from a page"'].join("\n"));
    await browser.open(world.page);
    await playAll(browser, ["play evening/arrive.script", 'expect tree "Marlo Quince"']);
    const ada = new Program(kClient, "--headless", `--world=${world.address}`, `--script=${script}`);
    // She waits for his answer as long as any script does.
    await Promise.all([ada.done, playAll(browser, [
        'tap "chat"', 'text "Good evening from a page"', 'expect tree "Good evening from a window"', "key Enter"])]);
}

// A page of somebody else gets nowhere, and no name but this machine's own leads to the world. The browser complains of
// all that.
async function stranger(browser, world) {
    const {tell} = browser, complaints = [];
    browser.tell = (line) => {
        complaints.push(line);
        tell(line);
    };
    browser.fLost = true;
    const evil = http.createServer((_, reply) => {
        reply.setHeader("Content-Type", "text/html").end("<!doctype html><body>");
    });
    await new Promise((resolve) => evil.listen(0, "127.0.0.1", resolve));
    const elsewhere = `http://evil.example:${evil.address().port}/`;
    const fRefused = `document.body?.textContent.includes("This page comes from elsewhere")`;
    const refused = (what) => browser.until(
        () => browser.run(fRefused).catch(() => false), `${what} is taken`);  // another page may be coming
    try {
        await browser.open(elsewhere);
        const fLine = await browser.run(`new Promise((resolve) => {
            const line = new WebSocket("${world.address.replace("http", "ws")}line");
            line.onopen = () => resolve(true);
            line.onclose = () => resolve(false);
        })`);
        if (fLine) throw new Error("Its WebSocket is taken");
        const fRead = await browser.run(`fetch("${world.address}").then(() => true, () => false)`);
        if (fRead) throw new Error("It can read what the world answers");

        // A link may lead into the world, and nowhere else.
        await browser.open(
            `${world.page}?server=${elsewhere}&headless&seconds=1&picture=stored/device.json&fbclid=1&open=${elsewhere}`);
        await browser.find("Play as a guest");
        await browser.run(`Way.open("http://[")`);
        await browser.open(elsewhere);

        await browser.run(`document.body.innerHTML = '<iframe src="${world.page}">'`);
        const isRefused = () => complaints.some((line) => /frame-ancestors/.test(line));
        await browser.until(isRefused, "It can frame the page");

        await browser.run(`document.body.innerHTML = '<form method="post" action="${world.page}">';
            document.forms[0].submit()`);
        await refused("A form that it posts");
        await browser.open(world.page.replace("127.0.0.1", "evil.example"));
        await refused("A name that leads here");
    } finally {
        evil.closeAllConnections?.();
        evil.close();
    }
}

// The same evening where the world lies in the page, too.
async function alone(browser, site) {
    await evening(browser, site);
    await sheet(browser);
}

// What he had when he loaded the page anew, he has.
async function settled(browser, site) {
    await browser.open(site.page);
    await playAll(browser, ["play tools/web/settled.script"]);
}

// What the world shows in a window of the browser lies over the game there. Escape and the way back close it, and
// nothing below.
async function sheet(browser) {
    const kText = `document.querySelector("dialog iframe")?.contentDocument.body?.textContent ?? ""`;
    const isThere = async (fThere) => (await browser.run(kText)).includes("How things work here") === fThere;
    await playAll(browser, ['tap "Account"', 'tap "Settings"', 'expect tree "Your account"']);
    for (const close of [() => browser.key("Escape"), () => browser.run("history.back()")]) {
        await browser.run(`Way.open("http://127.0.0.1:8090/ext/paratureAccess")`);
        await browser.until(() => isThere(true), "The help pages don't open");
        await close();
        await browser.until(() => isThere(false), `They stay there after ${close}`);
        await playAll(browser, ["wait 300", 'expect tree "Your account"']);
    }
}

// Who keeps his character comes back by a tap, and his password is nowhere: at another computer's address whoever is in
// the same network may read what the browser keeps.
async function password(browser, world) {
    const kPassword = "marmalade", digest = createHash("sha1").update(kPassword).digest("hex");
    await browser.open(world.page.replace("127.0.0.1", hostname()));
    await playAll(browser, [
        "play evening/kept.script", "key Escape", 'tap "Account"', 'tap "Sign out"', 'tap "signInButton"',
        'expect tree "Marlo Quince"']);
    const kept = await browser.run(`(${keptHere})()`);
    if (!kept.includes("juniper@example.com")) throw new Error("He isn't remembered");
    if (kept.includes(kPassword) || kept.includes(digest)) throw new Error("The browser keeps his password");
}
// Runs in the page: all that it has left in the browser.
async function keptHere() {
    const answer = (asked) => new Promise((done) => asked.onsuccess = () => done(asked.result));
    const kept = [location.href, JSON.stringify([localStorage, sessionStorage, history.state])];
    for (const {name} of await indexedDB.databases()) {
        const base = await answer(indexedDB.open(name));
        for (const part of base.objectStoreNames) {
            const all = await answer(base.transaction(part).objectStore(part).getAll());
            for (const one of all) kept.push(ArrayBuffer.isView(one) ? new TextDecoder("latin1").decode(one) : "");
        }
    }
    return kept.join("\n");
}

// What is played, and, where it matters, at which browser, and where.
const kPhone = {width: 844, height: 390, fPhone: true}, kUpright = {width: 390, height: 844, fPhone: true};
const inPage = (play) => [play, new Browser(), new Site("build/web/alone/site")];
const kChecks = {
    settled: inPage(settled),
    mouse: [evening],
    sideways: [evening, new Browser(kPhone)],
    upright: [evening, new Browser(kUpright)],
    alone: inPage(alone),
    tabs: inPage(tabs),
    older: inPage(older),
    busy: inPage(busy),
    renewed: inPage(renewed),
    purchases: inPage(purchases),
    writing: [writing, new Hand()],
    thumbs: [thumbs, new Hand(kUpright)],
    fingers: [fingers, new Hand({...kPhone, sharpness: 1})],
    ...stays, pictures, together, stranger, password,
};

async function check(name) {
    const [play, browser = new Browser(), world = new World()] = [kChecks[name]].flat();
    const began = Date.now(), heard = [];
    browser.tell = (line) => heard.push(line);
    try {
        await world.open();
        await play(browser, world);
        if (browser.errors.length) throw new Error(`The browser's console has an error: ${browser.errors[0]}`);
        console.log(`${name}: ${((Date.now() - began) / 1000).toFixed(1)} s`);
    } catch (error) {
        const file = join(kPictures, `failed-${name}.png`);
        const seen = browser.page ? await browser.picture(file).then(() => `${file} shows the page. `, () => "") : "";
        console.error(`In the browser, "${name}": ${error.message}`);
        console.error(`Its console said at the end:\n${heard.slice(-20).join("\n")}`);
        console.error(`${seen}Again: node tools/web/checks.js ${name}`);
        process.exitCode = 1;
    } finally {
        await browser.close();
        await world.close();
    }
}

async function main(names) {
    mkdirSync(kPictures, {recursive: true});
    const waiting = names.length ? names : Object.keys(kChecks);
    const next = async () => {
        while (waiting.length) await check(waiting.shift());
    };
    await Promise.all(cpus().filter((_, i) => i % 2 === 0).map(next));  // a browser keeps two of them busy
}
main(process.argv.slice(2));
