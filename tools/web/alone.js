// What may happen to a page with its world inside (./run --page=FOLDER): browsers end in the midst of purchases, somebody
// opens a second page, and its owner writes a newer one. tools/web/checks.js plays it.
const {execFileSync} = require("node:child_process");
const {
    cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync} = require("node:fs");
const {tmpdir} = require("node:os");
const {join} = require("node:path");
const {setTimeout: pause} = require("node:timers/promises");
const {playAll} = require("./browser.js");
const {Site, is} = require("./harness.js");

const kHad = `
import sqlite3, sys
world = sqlite3.connect(sys.argv[1])
player, gems = world.execute("SELECT id, gems FROM players ORDER BY id DESC").fetchone()
things, = world.execute("SELECT count(*) FROM things WHERE player = ?", (player,)).fetchone()
print(world.execute("PRAGMA integrity_check").fetchone()[0], gems, things)`;

// His gems, and how many things he has.
async function had(browser, folder) {
    const file = join(folder, "localworld.db"), ends = ["", "-wal"];
    const files = await browser.run(`Promise.all(${JSON.stringify(ends)}.map(async (end) => {
        const reader = new FileReader(), bytes = FS.readFile("/own/dazmora/localworld.db" + end);
        await new Promise((done) => { reader.onload = done; reader.readAsDataURL(new Blob([bytes])); });
        return reader.result.split(",")[1];
    }))`);
    ends.forEach((end, i) => writeFileSync(file + end, Buffer.from(files[i], "base64")));
    const [whole, gems, things] = execFileSync("python3", ["-c", kHad, file], {encoding: "utf8"}).split(" ");
    if (whole !== "ok") throw new Error(`SQLite complains: ${whole}`);
    return {gems: Number(gems), things: Number(things)};
}

// Whoever buys a cake for a gem has paid and got it, or neither, whenever the browser ends.
async function purchases(browser, site) {
    const kCakes = ["Cherry cake", "Ginger biscuit", "Lemonade"], kMoment = 60;
    const folder = mkdtempSync(join(tmpdir(), "zantalia-kept-")), page = site.page + "?dazmora";
    try {
        await browser.open(page);
        await playAll(browser, ['tap "Play as a guest"', 'tap "female1"', 'expect tree "Noor Calder"']);
        const first = await had(browser, folder);
        for (const [i, cake] of kCakes.entries()) {
            await browser.open(page + "&open=menu/buy_food");
            await playAll(browser, [
                `tap "${cake}"`, "wait 600", 'tap "forGems"', "wait 600", 'tap "Yes"', "wait 600", 'tap "Buy"']);
            // The last one he has before it ends: else this would pass, too, where nothing is bought.
            if (cake === kCakes.at(-1)) await playAll(browser, ['expect tree "It is yours!"']);
            else await pause(i * kMoment);
            await browser.die();
            await browser.open(page);
            await browser.find("mainButton");
            const {gems, things} = await had(browser, folder);
            is("His gems and his things", gems + things, first.gems + first.things);
        }
    } finally {
        rmSync(folder, {recursive: true});
    }
}

const kNote = `document.getElementById("note")?.textContent ?? ""`;
const kPlays = `Boolean(globalThis.inspect?.("tree")?.includes("mainButton"))`;
const plays = (browser) => browser.until(() => browser.run(kPlays).catch(() => false), "Nobody plays");

// One page plays, and whichever it is, he goes on where he was. What another one keeps that slept meanwhile, spoils
// nothing. The sister town is a page of its own.
async function tabs(browser, site) {
    const kElsewhere = "You play in another tab.", pages = [];
    const says = () => browser.run(kNote).catch(() => "");  // it may be loading anew
    const isElsewhere = () => browser.until(
        async () => (await says()).startsWith(kElsewhere), "It doesn't say that he plays elsewhere");
    await browser.open(site.page);
    await playAll(browser, [
        'tap "Play as a guest"', 'tap "female1"', 'tap "Not now"', 'tap "mainButton"', 'tap "Places"',
        'tap "The Moon & Kettle"', 'expect tree "Tansy Brook"']);
    pages.push(browser.page);
    browser.page = undefined;
    await browser.open(site.page);
    pages.push(browser.page);
    await isElsewhere();
    await browser.run(`document.querySelector("#note button").click()`);
    await playAll(browser, [
        'expect tree "Tansy Brook"', "wait 1000", 'tap "mainButton"', 'tap "My home"', 'expect tree "\'s home"']);
    await browser.turnTo(pages[0]);
    await isElsewhere();
    await browser.load("Page.reload");
    await isElsewhere();
    await browser.run(`document.querySelector("#note button").click()`);
    await playAll(browser, ['expect tree "\'s home"']);
    browser.page = undefined;
    await browser.open(site.page + "?dazmora");
    await playAll(browser, ['tap "Play as a guest"', 'tap "female1"', 'expect tree "Noor Calder"']);
    await browser.turnTo(pages[0]);
    await playAll(browser, ["restart", 'expect tree "\'s home"']);

    await browser.send("Debugger.enable");
    await browser.send("Debugger.pause");
    await browser.turnTo(pages[1]);
    await browser.load("Page.reload");
    await plays(browser);
    await browser.run(`FS.writeFile("/own/last", "second")`);
    await browser.turnTo(pages[0]);
    await browser.send("Debugger.disable");
    await isElsewhere();
    await browser.turnTo(pages[1]);
    await browser.load("Page.reload");
    await plays(browser);
    const last = await browser.run(`FS.readFile("/own/last", {encoding: "utf8"})`);
    if (last !== "second") throw new Error("The page that slept has written over the other");
}

// Runs in the page: files lie in the browser as the first pages left them. Whoever changes how they lie there changes
// nothing here.
async function keepAsBefore(files) {
    const kStores = ["files", "blocks", "pages"], kBlock = 16384, opening = indexedDB.open("zantalia /game/", 1);
    opening.onupgradeneeded = () => kStores.forEach((name) => opening.result.createObjectStore(name));
    await new Promise((done) => opening.onsuccess = done);
    const change = opening.result.transaction(kStores, "readwrite");
    const [sizes, blocks, pages] = kStores.map((name) => change.objectStore(name));
    for (const [path, text] of Object.entries(files)) {
        const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
        sizes.put({mode: 0o100600, time: 0, size: bytes.length}, path);
        for (let at = 0; at < bytes.length; at += kBlock) blocks.put(bytes.slice(at, at + kBlock), [path, at / kBlock]);
    }
    pages.put("has gone", 1);
    await new Promise((done) => change.oncomplete = done);
    opening.result.close();
}

// Somebody comes back whose last evening was in the page of January 2027: he has his lamp, letters and friends. A page
// that comes after this one gets its turn, and this one doesn't write over what it can't read.
async function older(browser, site) {
    const folder = mkdtempSync(join(tmpdir(), "zantalia-older-"));
    try {
        execFileSync("tar", ["xf", join(__dirname, "older.tar.gz"), "-C", folder]);
        const kFiles = ["localworld.db", "stored/login.json", "stored/device.json", "stored/shell1001.json"];
        const files = kFiles.map((name) => ["/own/" + name, readFileSync(join(folder, name), "base64")]);
        const beside = async (script) => {
            browser.page = undefined;
            browser.fLost = true;  // this page of the same server has no icon
            await browser.open(site.page + "first.js");
            return browser.run(script);
        };
        await beside(`(${keepAsBefore})(${JSON.stringify(Object.fromEntries(files))})`);
        await browser.open(site.page);
        await playAll(browser, [
            'expect tree "Thyme Finch"', 'expect tree "Philomena Latch"', "wait 1000", 'tap "PROFILE"', 'tap "Mail"',
            'tap "Letters"', 'expect tree "I am here"', 'tap "closeProfile"', "wait 500", 'tap "mainButton"',
            'tap "My home"', `expect tree "\\"furniture2\\""`]);

        const page = browser.page;
        await beside(`new Promise((done, fail) => {
            const opening = indexedDB.open("zantalia /game/", 2);
            opening.onsuccess = () => done(opening.result.close());
            opening.onblocked = () => fail(new Error("The open page keeps a newer one out"));
        })`);
        await browser.turnTo(page);
        const says = (text) => browser.until(
            async () => (await browser.run(kNote)).startsWith(text), `Nobody reads "${text}"`);
        await says("You play in another tab");
        await browser.load("Page.reload");
        await says("A newer version of this page has been here");
    } finally {
        rmSync(folder, {recursive: true});
    }
}

// Whoever plays while the owner writes a newer page goes on in the older one. Two days later that has gone, and what
// else the owner has there has not. Then files are missing: the page says so, and has them once they are there.
async function renewed(browser, site) {
    const folder = mkdtempSync(join(tmpdir(), "zantalia-renewed-")), next = join(folder, "next"), to = join(folder, "to");
    const write = (page) => execFileSync("node", [join(__dirname, "folder.js"), to, page], {stdio: "pipe"});
    const list = join(to, "zantalia-page.json"), own = join(to, "CNAME"), here = new Site(to);
    try {
        cpSync(site.folder, next, {recursive: true});
        rmSync(join(next, "zantalia-page.json"));
        mkdirSync(to);
        write(next);
        writeFileSync(own, "play.example");
        await here.open();
        await browser.open(here.page);
        await playAll(browser, ["play evening/arrive.script", 'expect tree "Marlo Quince"']);

        const index = readFileSync(join(next, "index.html"), "utf8"), [program] = index.match(/program-\w+/);
        renameSync(join(next, program), join(next, "program-next"));
        writeFileSync(join(next, "index.html"), index.replaceAll(program, "program-next"));
        const kTailor = "content/i/world/tailor";
        for (const room of ["content/i/world/cafe", kTailor]) rmSync(join(next, room), {recursive: true});
        write(next);
        await playAll(browser, [
            'tap "mainButton"', 'tap "Places"', 'tap "The Moon & Kettle"', 'expect tree "Tansy Brook"', "wait 1000"]);
        writeFileSync(list, readFileSync(list, "utf8").replace(/"until":\d+/g, '"until":1'));
        write(next);
        is("The older program is there", existsSync(join(to, program)), false);
        is("The owner's file", readFileSync(own, "utf8"), "play.example");

        const file = join(to, "program-next/data1.bin");
        renameSync(file, own);
        browser.fLost = true;
        await browser.load("Page.reload");
        const isTold = async () => (await browser.run(kNote)).startsWith("Not all of this page has arrived");
        await browser.until(isTold, "Nobody reads that a file is missing");
        await browser.run(`const turn = _web_turn;
            _web_turn = () => (globalThis.fGoesOn = true, turn()); 0`);
        await pause(500);
        is("The program goes on behind that", await browser.run("Boolean(globalThis.fGoesOn)"), false);
        renameSync(own, file);
        await browser.run(`document.querySelector("#note button").click()`);
        await plays(browser);

        await playAll(browser, ['tap "mainButton"', 'tap "Places"', 'tap "Thread & Thimble"']);
        const isTrue = (script) => () => browser.run(script).catch(() => false);
        await browser.until(isTrue(`Boolean(document.getElementById("way"))`), "Nobody reads that a room is missing");
        cpSync(join(site.folder, kTailor), join(to, kTailor), {recursive: true});
        await browser.run(`document.getElementById("way").click()`);
        const came = ({name, responseStatus}) => name.includes("/world/tailor/") && responseStatus === 200;
        await browser.until(isTrue(`performance.getEntriesByType("resource").some(${came})`), "The room stays missing");

        writeFileSync(join(to, "index.html"), "The owner's own");
        let words = "";
        try {
            write(next);
        } catch (error) {
            words = String(error.stderr);
        }
        is("What is said of a page that he has changed", words.includes("has written index.html"));
    } finally {
        await here.close();
        rmSync(folder, {recursive: true});
    }
}

// A room asks for many files at once. What a server doesn't hand out then, it does a little later.
async function busy(browser, site) {
    await browser.open(site.page);
    await playAll(browser, [
        "play evening/arrive.script", 'expect tree "Marlo Quince"', 'tap "mainButton"', 'tap "Places"']);
    site.fBusy = browser.fLost = true;
    await playAll(browser, ['tap "The Moon & Kettle"', "wait 1500"]);
    site.fBusy = false;
    is("The room was refused", site.refused.size > 0);
    await browser.until(() => site.refused.size === 0, "What was refused stays missing", 20000);
}

module.exports = {busy, older, purchases, renewed, tabs};
