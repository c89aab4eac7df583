// Hands out a page that has its world inside (./run --page=FOLDER), as any web server does, and plays what may happen
// to it: browsers end in the midst of purchases, and somebody opens a second page.
//
//     node tools/web/alone.js FOLDER [purchases [ROUNDS]|tabs]
const {execFileSync} = require("node:child_process");
const {mkdtempSync, rmSync, writeFileSync} = require("node:fs");
const {tmpdir} = require("node:os");
const {join} = require("node:path");
const {setTimeout: pause} = require("node:timers/promises");
const {Browser, playAll} = require("./browser.js");
const {Site} = require("./harness.js");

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
async function purchases(site, rounds) {
    const kCakes = ["Cherry cake", "Ginger biscuit", "Lemonade"];
    const folder = mkdtempSync(join(tmpdir(), "zantalia-kept-")), page = site.page + "?dazmora";
    for (let round = 0; round < rounds;) {
        const browser = new Browser();
        browser.tell = () => {};
        try {
            await browser.open(page);
            await playAll(browser, ['tap "Play as a guest"', 'tap "female1"', 'expect tree "Noor Calder"']);
            const first = await had(browser, folder);
            for (const cake of kCakes) {
                await browser.open(page + "&open=menu/buy_food");
                await playAll(browser, [`tap "${cake}"`, "wait 600", 'tap "forGems"', "wait 600", 'tap "Buy"']);
                await pause(round++ * 37 % 400);
                await browser.die();
                await browser.open(page);
                await browser.find("mainButton");
                const {gems, things} = await had(browser, folder);
                if (gems + things !== first.gems + first.things) throw new Error(`${gems} gems, and ${things} things`);
            }
        } finally {
            await browser.close();
        }
    }
    rmSync(folder, {recursive: true});
    console.log(`${rounds} browsers ended in the midst of a purchase: each was whole`);
}

const kNote = `document.getElementById("note").textContent`;
const kPlays = `Boolean(globalThis.inspect?.("tree")?.includes("mainButton"))`;
const plays = (browser) => browser.until(() => browser.run(kPlays).catch(() => false), "Nobody plays");

// One page plays. What another keeps that slept meanwhile, spoils nothing.
async function tabs(site) {
    const browser = new Browser(), kElsewhere = "You play in another tab.", pages = [];
    const isElsewhere = () => browser.until(
        async () => (await browser.run(kNote)).startsWith(kElsewhere), "It doesn't say that he plays elsewhere");
    try {
        await browser.open(site.page);
        await playAll(browser, ['tap "Play as a guest"', 'tap "female1"']);
        await plays(browser);
        pages.push(browser.page);
        browser.page = undefined;
        await browser.open(site.page);
        pages.push(browser.page);
        await isElsewhere();
        await browser.run(`document.querySelector("#note button").click()`);
        await plays(browser);
        browser.page = pages[0];
        await isElsewhere();
        await browser.load("Page.reload");
        await isElsewhere();
        await browser.run(`document.querySelector("#note button").click()`);
        await plays(browser);

        await browser.send("Debugger.enable");
        await browser.send("Debugger.pause");
        browser.page = pages[1];
        await browser.load("Page.reload");
        await plays(browser);
        await browser.run(`FS.writeFile("/own/last", "second")`);
        browser.page = pages[0];
        await browser.send("Debugger.disable");
        await isElsewhere();
        browser.page = pages[1];
        await browser.load("Page.reload");
        await plays(browser);
        const last = await browser.run(`FS.readFile("/own/last", {encoding: "utf8"})`);
        if (last !== "second") throw new Error("The page that slept has written over the other");
    } finally {
        await browser.close();
    }
}

async function main([folder, name = "tabs", rounds = 100]) {
    const site = new Site(folder);
    await site.open();
    try {
        await {purchases, tabs}[name](site, Number(rounds));
    } finally {
        await site.close();
    }
}

module.exports = {tabs};
if (require.main === module) {
    main(process.argv.slice(2)).catch((error) => {
        console.error(error.message);
        process.exitCode = 1;
    });
}
