// Ends browsers, pages and lines as life does, and says what was lost by it.
// tools/web/checks.js plays it all.
const {hostname} = require("node:os");
const {setTimeout: pause} = require("node:timers/promises");
const {playAll} = require("./browser.js");
const {is} = require("./harness.js");

// Before the page's own scripts. What it takes away from them, they complain of.
async function openWith(script, browser, page) {
    await browser.open("about:blank");
    browser.fLost = true;
    await browser.send("Page.addScriptToEvaluateOnNewDocument", {source: script});
    await browser.open(page);
}
const kEnter = ['tap "Play as a guest"', 'tap "female1"', 'expect tree "mainButton"'];

// Two files are written together and in place, as by a database, while the browser ends.
async function killed(browser, {page}) {
    const numbers = `["a", "b"].flatMap((name) => {
        const path = "/own/" + name;
        if (!FS.analyzePath(path).exists) return [0, 0];
        const bytes = FS.readFile(path), number = (at) => new DataView(bytes.buffer).getUint32(at);
        return [number(0), number(bytes.length - 4)];
    })`;
    for (let round = 0, last = 0; round < 5; ++round) {
        await browser.open(page);
        await browser.find("signInButton");
        const found = await browser.run(numbers);
        is(`What was kept of ${found} is of one moment`, new Set(found).size, 1);
        is(`It went on from ${last} to ${found[0]}`, round === 0 || found[0] > last);
        last = found[0];
        await browser.run(`const commit = IDBTransaction.prototype.commit;
        IDBTransaction.prototype.commit = function () {
            this.addEventListener("complete", () => globalThis.kept = (globalThis.kept ?? 0) + 1);
            commit.call(this);
        };
        setInterval(() => {
            globalThis.number = (globalThis.number ?? ${last}) + 1;
            for (const name of ["a", "b"]) {
                const file = FS.open("/own/" + name, FS.analyzePath("/own/" + name).exists ? "r+" : "w+");
                const bytes = new Uint8Array(4);
                new DataView(bytes.buffer).setUint32(0, number);
                for (const at of [0, 300000]) FS.write(file, bytes, 0, 4, at);
                FS.close(file);
            }
        }, 20); 0`);
        await browser.until(() => browser.run("globalThis.kept > 1"), "It keeps nothing");
        await pause(150 * round);
        await browser.die();
    }
}

// What he was writing when he closed the page stands there again, and he is who he was.
async function closed(browser, {page}) {
    const comments = page + "?open=profile%2Fcomments%3Fuserid%3D97001";
    const guest = `FS.readFile("/own/stored/login.json", {encoding: "utf8"})`;
    await browser.open(comments);
    await playAll(browser, ['tap "comment"', 'text "A fine lamp"', 'expect tree "A fine lamp"']);
    const who = await browser.run(guest);
    await browser.closePage();
    await browser.open(comments);
    await browser.find("comment");
    is("He is", await browser.run(guest), who);
    await playAll(browser, ['expect tree "A fine lamp"']);
}

// Who loads the page anew is who he was, and where he was, not where a link has led him, and in the middle of his
// sentence. So is who closes it, and opens another.
async function again(browser, {page}) {
    const kHome = `expect tree "'s home"`;
    await browser.open(page + "?open=place%2Fcafe");
    await playAll(browser, [
        'expect tree "Tansy Brook"', "wait 1500", 'tap "Account"', 'tap "Keep your character"',
        'tap "textinputEmail"', `text "${Date.now()}@example.com"`, 'tap "textinputPassword"', 'text "marmalade"',
        'tap "textinputPasswordConfirm"', 'text "marmalade"', 'tap "years"', 'tap "1990"', 'tap "Save"',
        "wait 3000", "key Escape", "wait 500", 'tap "mainButton"', 'tap "My home"', kHome,
        "wait 1500", 'tap "chat"', 'text "I was"']);
    for (const fCloses of [false, true]) {
        if (fCloses) await browser.closePage();
        await (fCloses ? browser.open(page) : playAll(browser, ["restart", "restart"]));
        await playAll(browser, [kHome, 'expect tree "I was"']);
    }
}

async function waits(browser) {
    await pause(3000);
    is("It has begun, and nobody looks", await browser.run("Boolean(Canvas.element)"), false);
}

// The second page asks who plays there, and each has what the other writes. What browsers load by themselves, ahead or
// from last time, doesn't begin until somebody looks at it.
async function pages(browser, {page}) {
    await browser.open(page);
    await playAll(browser, kEnter);
    const first = browser.page;
    browser.page = undefined;
    await openWith(`Object.defineProperty(document, "prerendering", {value: true, configurable: true})`, browser, page);
    await waits(browser);
    await browser.run(`delete document.prerendering; document.dispatchEvent(new Event("prerenderingchange"))`);
    await browser.find("signInButton");
    browser.fLost = false;
    await browser.run(`FS.writeFile("/own/stored/shared", "good day")`);
    const second = browser.page, read = `FS.analyzePath("/own/stored/shared").exists`;
    browser.page = first;
    await browser.until(() => browser.run(read), "The first page doesn't have what the second one wrote");
    await browser.run(`FS.unlink("/own/stored/shared")`);
    browser.page = second;
    await browser.until(async () => !await browser.run(read), "The second page still has what the first one removed");
    browser.page = first;
    await browser.load("Page.reload");
    await waits(browser);
    await browser.turnTo(first);
    await browser.find("mainButton");  // it knows who plays there
}

const kTold = `document.body.textContent.includes("This browser keeps nothing")`;

async function refused(browser, {page}) {
    await openWith("IDBFactory.prototype.open = () => { throw new Error('Not here') }", browser, page);
    await browser.until(() => browser.run(kTold), "It doesn't say so");
    await playAll(browser, kEnter);
}

// It plays on, and keeps all once there is room.
async function full(browser, {page}) {
    await openWith(`globalThis.fFull = true;
        const commit = IDBTransaction.prototype.commit;
        IDBTransaction.prototype.commit = function () { fFull ? this.abort() : commit.call(this); };`, browser, page);
    await playAll(browser, kEnter);
    is("It says so", await browser.run(`document.body.textContent.includes("This browser has no room left")`));
    await browser.run("fFull = false");
    const isKept = () => browser.run("Kept.changed.size === 0 && Kept.going === 0");
    await browser.until(isKept, "It keeps nothing though there is room", 40000);
}

// As after a phone has slept: the browser has lost the way to what it keeps.
async function lost(browser, {page}) {
    await browser.open(page);
    await playAll(browser, kEnter);
    const kTime = 1e12;
    await browser.run(`Kept.base.close();
        FS.writeFile("/own/later", "a lamp");
        FS.utime("/own/later", ${kTime}, ${kTime})`);
    await browser.until(() => browser.run("Kept.changed.size === 0 && Kept.going === 0"), "It isn't opened again", 10000);
    is("It says that nothing is kept", await browser.run(kTold), false);
    await browser.open(page);
    await playAll(browser, ['expect tree "mainButton"']);
    is("What came later", await browser.run(`FS.readFile("/own/later", {encoding: "utf8"})`), "a lamp");
    is("Its time", await browser.run(`FS.stat("/own/later").mtime.getTime()`), kTime);
}

// Nobody says that a line has died.
async function dead(browser, {page}) {
    await browser.open(page);
    await playAll(browser, kEnter);
    const numbers = () => browser.run(
        `[...Lines.open].filter(([, line]) => line.readyState === 1).map(([number]) => number).join()`);
    const before = await numbers();
    await browser.run(`for (const line of Lines.open.values()) line.onmessage = line.send = () => {};
        dispatchEvent(new Event("online"))`);
    await browser.until(async () => !["", before].includes(await numbers()), "It waits for lines that are dead", 15000);
}

// A phone's photo, which lies on its side, comes upright and small.
async function photo(browser, {page}) {
    await browser.open(page);
    await browser.find("signInButton");
    const found = await browser.run(`(async () => {
        const canvas = Object.assign(document.createElement("canvas"), {width: 4000, height: 3000});
        const context = canvas.getContext("2d");
        context.fillStyle = "red";
        context.fillRect(0, 0, 2000, 1500);
        const plain = await new Promise((done) => canvas.toBlob(done, "image/jpeg"));
        const kTurned = [0xFF, 0xE1, 0, 34, 69, 120, 105, 102, 0, 0, 77, 77, 0, 42, 0, 0, 0, 8, 0, 1,
                         1, 18, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0];
        const taken = new File([plain.slice(0, 2), new Uint8Array(kTurned), plain.slice(2)], "IMG_1.HEIC");
        const file = await Chooser.fitting(taken, true), picture = await createImageBitmap(file);
        context.drawImage(picture, 0, 0);
        const red = context.getImageData(picture.width * 0.75, picture.height * 0.25, 1, 1).data[0];
        return [file.name, picture.width, picture.height, red > 250].join(" ");
    })()`);
    is("The photo", found, "IMG_1.jpg 768 1024 true");
}

// At another computer's address the page isn't secure.
async function copied(browser, {page}) {
    await browser.open(page.replace("127.0.0.1", hostname()));
    is("A secure page", await browser.run("isSecureContext"), false);
    await playAll(browser, ['tap "nameField"', 'text "plum cake"', "key Ctrl+a", "key Ctrl+c", "wait 300"]);
    await browser.run(`addEventListener("paste", (e) => globalThis.pasted = e.clipboardData.getData("text"))`);
    const kElsewhere = "Period";  // where V lies on some boards
    await browser.send("Input.dispatchKeyEvent", {
        type: "rawKeyDown", key: "v", code: kElsewhere, windowsVirtualKeyCode: 86, modifiers: 2, commands: ["paste"]});
    is("Another program gets", await browser.run("pasted"), "plum cake");
    await pause(300);
    is("In the place of what he has copied stands", await browser.run("Keys.text"), "plum cake");
}

// His order arrives, and the line breaks before the answer: whoever asks once more, he has paid once.
async function paid(browser, {page}) {
    await openWith(`const ask = fetch, lose = () => { throw new TypeError("The line has broken"); };
        globalThis.fetch = async (address, how) => {
            const reply = await ask(address, how);
            return /initiatePayment/.test(address) ? lose() : reply;
        };`, browser, page);
    await playAll(browser, [
        ...kEnter, "wait 1500", 'tap "gemsButton"', "wait 500", 'tap "Buy gems"', "wait 1000", 'tap "$6.00"',
        "wait 600"]);
    browser.fLost = true;
    await playAll(browser, [
        'tap "Pocket money"', 'expect tree "No answer came"', 'tap "Close"', 'expect tree ": 130"']);
}

// The graphics driver begins anew, and he sees the whole picture again. Then the program breaks: its page is silent,
// and has left the world.
async function broken(browser, {page}) {
    await browser.open(page);
    await playAll(browser, kEnter);
    await browser.run(`const show = Canvas.show;
        Canvas.show = (...part) => {
            globalThis.fAll ||= part[1] === Canvas.element.width && part[2] === Canvas.element.height;
            show.apply(Canvas, part);
        };
        Canvas.element.dispatchEvent(new Event("contextrestored"));`);
    await browser.until(() => browser.run("globalThis.fAll"), "The picture doesn't come back");
    await browser.until(() => browser.run("Boolean(Sound.line)"), "No music plays");
    browser.fLost = true;
    await browser.run(`setTimeout(() => { throw new WebAssembly.RuntimeError("unreachable"); }); 0`);
    await browser.until(() => browser.run(`document.activeElement.textContent === "Go on"`), "It doesn't say so");
    is("It plays on", await browser.run("[Lines.open.size, Sound.context.state]"), "0,closed");
    await browser.send("Input.dispatchKeyEvent", {
        type: "keyDown", key: "Enter", text: "\r", windowsVirtualKeyCode: 13});
    await browser.find("mainButton");
}

module.exports = {paid, broken, killed, closed, again, pages, refused, full, lost, dead, photo, copied};
