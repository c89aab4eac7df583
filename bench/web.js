// The figures of the page for browsers, beside those of the native program: node bench/web.js, after `./run --web` has
// built it. A world of its own runs meanwhile. Each figure stands beside its limit; none of them fails a check.
// `node bench/web.js FOLDER` measures a page with its world inside (./run --page=FOLDER).
const {execFileSync} = require("node:child_process");
const {readFileSync, writeFileSync} = require("node:fs");
const {join} = require("node:path");
const {setTimeout: pause} = require("node:timers/promises");
const {Browser} = require("../tools/web/browser.js");
const {Site, World} = require("../tools/web/harness.js");

const kClient = "build/release/zantalia", kMemory = "/screens.script", kMega = 1 << 20;

const say = (what, figure, limit) => console.log(`${what.padEnd(58)} ${figure.padEnd(18)} ${limit}`);

// Notes what comes over the line, and when the page shows its first picture.
class Measured extends Browser {
    loaded = 0;

    take(message) {
        if (message.method === "Network.loadingFinished") this.loaded += message.params.encodedDataLength;
        super.take(message);
    }

    told(kind, text) {
        if (kind === "error") super.told(kind, text);
    }

    // Slower than this machine by that factor; `before` runs ahead of the page's own scripts.
    async visit(address, slower = 1, before = "") {
        await this.open("about:blank");
        await this.send("Network.enable");
        await this.send("Emulation.setCPUThrottlingRate", {rate: slower});
        await this.send("Page.addScriptToEvaluateOnNewDocument", {source: `${before}; {
            const put = CanvasRenderingContext2D.prototype.putImageData;
            CanvasRenderingContext2D.prototype.putImageData = function(...all) {
                globalThis.firstPicture ??= performance.now();
                return put.apply(this, all);
            };
        }`});
        return this.goTo(address);
    }

    // When its first picture stood there, and what had come by then.
    async goTo(address) {
        this.loaded = 0;
        await this.send("Page.navigate", {url: address});
        for (;; await pause(5)) {
            const first = await this.run("globalThis.firstPicture").catch(() => null);
            if (first) return {first, loaded: this.loaded};
        }
    }

    async walk() {
        for (const name of ["Play as a guest", "female1"]) await this.tap(...await this.find(name));
        await this.find("mainButton");
        await pause(5000);
        for (const part of [0.3, 0.7, 0.3, 0.7]) {
            await this.tap(this.width * part, this.height * 0.75);
            await pause(1500);
        }
        return this.run(`inspect("frames")`);
    }
}

const medianOf = (frames) => Number(/median ([\d.]+) ms/.exec(frames)[1]);

async function withBrowser(settings, play) {
    const browser = new Measured(settings);
    try {
        return await play(browser);
    } finally {
        await browser.close();
    }
}

// On one core, as a page has it.
function nativeFrames({folder, address}) {
    const script = join(folder, "walk.script"), taps = [0.3, 0.7, 0.3, 0.7].map((part) => `tap ${1280 * part} 600\nwait 1500\n`);
    writeFileSync(script, `tap "Play as a guest"\ntap female1\nwait 5000\n${taps.join("")}`);
    return execFileSync("taskset", ["-c", "1", kClient, "--headless", `--server=${address}`, `--script=${script}`,
                                    "--dump=frames"], {encoding: "utf8"});
}

// Runs in the page: milliseconds until the browser has what a purchase changes, at the longest of some.
async function keeping() {
    const kBlocks = 5, kTimes = 10, times = [];
    while (times.length < kTimes) {
        const began = performance.now();
        FS.writeFile("/own/bench", new Uint8Array(kBlocks * Kept.kBlock));
        do await new Promise((next) => setTimeout(next)); while (Kept.changed.size || Kept.going);
        times.push(performance.now() - began);
    }
    return Math.max(...times);
}

// How long the world works at once, at the longest, and in all.
async function worldOf(browser, milliseconds) {
    let all = 0, now = 0, longest = 0;
    for (const {calls, time} of await browser.watch(milliseconds)) {
        const fWorld = calls.some((name) => name.startsWith("localworld::"));
        now = fWorld ? now + time : 0;
        all += fWorld ? time : 0;
        longest = Math.max(longest, now);
    }
    return `${longest.toFixed(1)} of ${all.toFixed(0)} ms`;
}

async function measureAlone(folder) {
    const site = new Site(folder);
    await site.open();
    try {
        await withBrowser({}, async (browser) => {
            const {first, loaded} = await browser.visit(site.page);
            say("over the line before the first picture", `${(loaded / 1e6).toFixed(2)} MB`, "8 MB");
            say("the first picture of a new visitor", `${first.toFixed(0)} ms`, "2000 ms");
            say("a frame while he walks over the square", `${medianOf(await browser.walk())} ms`, "");
            say("the world at once, of all its time in a minute", await worldOf(browser, 60000), "2 ms, or between frames");
            say("a purchase is kept after", `${(await browser.run(`(${keeping})()`)).toFixed(0)} ms`, "200 ms");
            say("the first picture when the browser knows the page",
                `${(await browser.goTo(site.page)).first.toFixed(0)} ms`, "1000 ms");
        });
    } finally {
        await site.close();
    }
}

async function main(folder) {
    if (folder) return measureAlone(folder);
    const world = new World();
    try {
        await world.open();
        const {page} = world;
        await withBrowser({}, async (browser) => {
            const {first, loaded} = await browser.visit(page);
            say("over the line before the first picture", `${(loaded / 1e6).toFixed(2)} MB`, "6 MB");
            say("the first picture of a new visitor", `${first.toFixed(0)} ms`, "1500 ms");
            const frames = medianOf(await browser.walk()), native = medianOf(nativeFrames(world));
            say("a frame while he walks over the square", `${frames} ms`, `${(3 * native).toFixed(1)} ms: 3 times native`);
            say("the first picture when the browser knows the page",
                `${(await browser.goTo(page)).first.toFixed(0)} ms`, "1000 ms");
        });
        await withBrowser({width: 844, height: 390, fPhone: true, sharpness: 2}, async (browser) => {
            await browser.visit(page, 4);
            say("a frame on a phone, four times slower, 2 pixels a point", `${medianOf(await browser.walk())} ms`, "10 ms");
        });
        await withBrowser({}, async (browser) => {
            const lines = JSON.stringify(readFileSync("bench/screens.script", "utf8"));
            await browser.visit(page, 1,
                // A page that lies behind another tab draws nothing.
                `globalThis.open = () => null;
                globalThis.Module = {preRun: [() => {
                    FS.writeFile("${kMemory}", ${lines});
                    Module.arguments.push("--script=${kMemory}");  // no address may ask for it
                }]};`);
            while (!await browser.run(`Boolean(document.querySelector("#note button"))`)) await pause(1000);
            const {usedSize, backingStorageSize = 0} = await browser.send("Runtime.getHeapUsage");
            const program = await browser.run("HEAPU8.length");
            say("memory after all screens", `${(program / kMega).toFixed(0)} MB`,
                `200 MB; with what the page keeps besides ${((usedSize + backingStorageSize) / kMega).toFixed(0)}`);
        });
    } finally {
        await world.close();
    }
}

main(process.argv[2]).catch((error) => {
    console.error(error.message);
    process.exitCode = 1;
});
