// Plays the page in a Chromium that nobody sees, by the events of a real mouse, finger and keyboard.
//
//     node tools/web/browser.js http://127.0.0.1:8090/play/ [--size=1280x800] [--phone] LINE...
//
//     tap "Play as a guest"     an object's name or the text it shows, as in the scripts of evening/; it is waited for
//     tap 640 400               in the page's own units
//     drag 600 500 400 500
//     text "Hello"
//     key Enter
//     wait 2000                 milliseconds
//     picture out/page.png
//     say frames                one of the inspector's texts: tree, frames, messages, status
//     profile 3000              for so many milliseconds: which functions take how much of them
//     run location.reload()     JavaScript
//
// What the page writes on its console is told on standard error. An error there ends the run, with status 1.
const {spawn} = require("node:child_process");
const {existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync} = require("node:fs");
const {tmpdir} = require("node:os");
const {dirname, join} = require("node:path");
const {setTimeout: pause} = require("node:timers/promises");

class Browser {
    constructor({width = 1280, height = 800, fPhone = false, sharpness = fPhone ? 3 : 1} = {}) {
        Object.assign(this, {width, height, fPhone, sharpness, errors: [], waiting: new Map(), last: 0});
        this.folder = mkdtempSync(join(tmpdir(), "zantalia-browser-"));
        const program = ["/usr/bin/chromium", "/usr/bin/chromium-browser"].find(existsSync) ?? "chromium";
        // Root may not use its sandbox, and containers give it little shared memory.
        this.process = spawn(program, ["--headless=new", "--remote-debugging-pipe", `--user-data-dir=${this.folder}`,
            `--window-size=${width},${height}`, "--no-sandbox", "--disable-dev-shm-usage", "--no-first-run",
            "--autoplay-policy=user-gesture-required", "about:blank"],
            {stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"]});
        let come = "";
        this.process.stdio[4].setEncoding("utf8").on("data", (text) => {
            const messages = (come + text).split("\0");
            come = messages.pop();
            for (const message of messages) this.take(JSON.parse(message));
        });
    }

    take({id, result, error, method, params}) {
        if (id) {
            const {resolve, reject} = this.waiting.get(id);
            this.waiting.delete(id);
            error ? reject(new Error(error.message)) : resolve(result);
        } else if (method === "Runtime.consoleAPICalled") {
            this.told(params.type, params.args.map((one) => one.value ?? one.description).join(" "));
        } else if (method === "Runtime.exceptionThrown") {
            const {text, exception} = params.exceptionDetails;
            this.told("error", exception?.description ?? text);
        } else if (method === "Log.entryAdded") {
            const {source, level, text, url} = params.entry;
            // What a server hasn't got, the program takes as it comes.
            this.told(source === "network" ? source : level, `${text} ${url ?? ""}`);
        }
    }
    told(kind, text) {
        console.error(`${kind}: ${text}`);
        if (kind === "error") this.errors.push(text);
    }

    send(method, params = {}) {
        return new Promise((resolve, reject) => {
            this.waiting.set(++this.last, {resolve, reject});
            this.process.stdio[3].write(
                JSON.stringify({id: this.last, method, params, sessionId: this.page}) + "\0");
        });
    }

    async open(address) {
        const {targetId} = await this.send("Target.createTarget", {url: "about:blank"});
        this.page = (await this.send("Target.attachToTarget", {targetId, flatten: true})).sessionId;
        for (const part of ["Runtime", "Log", "Page"]) await this.send(`${part}.enable`);
        await this.send("Emulation.setDeviceMetricsOverride", {
            width: this.width, height: this.height, deviceScaleFactor: this.sharpness, mobile: this.fPhone,
            screenOrientation: this.fPhone && this.height > this.width ? {type: "portraitPrimary", angle: 0}
                                                                       : {type: "landscapePrimary", angle: 90}});
        if (this.fPhone) {
            await this.send("Emulation.setTouchEmulationEnabled", {enabled: true, maxTouchPoints: 5});
            await this.send("Emulation.setUserAgentOverride", {
                userAgent: "Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/130.0 Mobile Safari/537.36"});
        }
        await this.send("Page.navigate", {url: address});
    }

    async run(script) {
        const {result, exceptionDetails} = await this.send(
            "Runtime.evaluate", {expression: script, awaitPromise: true, returnByValue: true, userGesture: true});
        if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
        return result.value;
    }

    // Where something can be tapped, once it is there.
    async find(name, patience = 20000) {
        for (const end = Date.now() + patience; Date.now() < end; await pause(100)) {
            const place = await this.run(`globalThis.placeOf?.(${JSON.stringify(name)})`);
            if (place) return place;
        }
        throw new Error(`"${name}" isn't there`);
    }

    async press(...points) {
        const [first] = points, last = points.at(-1);
        if (this.fPhone) {
            const touch = (type, touchPoints) => this.send("Input.dispatchTouchEvent", {type, touchPoints});
            await touch("touchStart", [first]);
            for (const point of points.slice(1)) await touch("touchMove", [point]), await pause(16);
            return touch("touchEnd", []);
        }
        const mouse = (type, point, buttons = 1) => this.send(
            "Input.dispatchMouseEvent", {type, ...point, button: "left", buttons, clickCount: 1});
        await mouse("mouseMoved", first, 0);
        await mouse("mousePressed", first);
        for (const point of points.slice(1)) await mouse("mouseMoved", point), await pause(16);
        return mouse("mouseReleased", last, 0);
    }
    async tap(x, y) {
        return this.press({x, y});
    }
    async drag(x, y, toX, toY) {
        const steps = [...Array(11).keys()].map((i) => i / 10);
        return this.press(...steps.map((part) => ({x: x + (toX - x) * part, y: y + (toY - y) * part})));
    }

    async key(name) {
        const kCodes = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27, ArrowLeft: 37, ArrowUp: 38, ArrowRight: 39,
                        ArrowDown: 40, Delete: 46};
        const key = {key: name, code: name, windowsVirtualKeyCode: kCodes[name]};
        await this.send("Input.dispatchKeyEvent", {type: "rawKeyDown", ...key});
        await this.send("Input.dispatchKeyEvent", {type: "keyUp", ...key});
    }
    async text(text) {
        for (const letter of text) {
            const code = /[a-z0-9 ]/i.test(letter) ? letter.toUpperCase().charCodeAt(0) : 0;
            const key = {key: letter, text: letter, windowsVirtualKeyCode: code};
            await this.send("Input.dispatchKeyEvent", {type: "keyDown", ...key});
            await this.send("Input.dispatchKeyEvent", {type: "keyUp", ...key, text: undefined});
        }
    }

    async picture(file) {
        mkdirSync(dirname(file), {recursive: true});
        writeFileSync(file, Buffer.from((await this.send("Page.captureScreenshot")).data, "base64"));
    }

    // Names of functions lie beside the program.
    async profile(milliseconds) {
        const file = join(__dirname, "../../build/web/page/zantalia.js.symbols");
        const names = existsSync(file) ? readFileSync(file, "utf8").split("\n").map((line) => line.split(":")) : [];
        const plain = (name) => name.replace(/\\([0-9a-f]{2})/g, (_, code) => String.fromCharCode(parseInt(code, 16)));
        const named = new Map(names.map(([number, ...name]) => [`wasm-function[${number}]`, plain(name.join(":"))]));
        await this.send("Profiler.enable");
        await this.send("Profiler.start");
        await pause(milliseconds);
        const {profile} = await this.send("Profiler.stop");
        const taken = new Map(), nodes = new Map(profile.nodes.map((node) => [node.id, node.callFrame.functionName]));
        profile.samples.forEach((id, i) => {
            const name = named.get(nodes.get(id)) ?? nodes.get(id);
            taken.set(name, (taken.get(name) ?? 0) + profile.timeDeltas[i] / 1000);
        });
        const most = [...taken].sort(([, a], [, b]) => b - a).slice(0, 40);
        return most.map(([name, time]) => `${time.toFixed(1).padStart(8)} ms  ${name.slice(0, 110)}`).join("\n");
    }

    async close() {
        const gone = new Promise((resolve) => this.process.once("exit", resolve));
        this.page = undefined;
        await Promise.race([this.send("Browser.close").then(() => gone), gone]);
        rmSync(this.folder, {recursive: true, force: true, maxRetries: 5});
    }
}

// One of the lines above.
async function play(browser, line) {
    const [verb] = line.split(" ", 1), rest = line.slice(verb.length + 1);
    const numbers = rest.split(" ").map(Number), words = rest.replace(/^"(.*)"$/, "$1");
    switch (verb) {
        case "tap": return browser.tap(...(numbers.every(Number.isFinite) ? numbers : await browser.find(words)));
        case "drag": return browser.drag(...numbers);
        case "text": return browser.text(words);
        case "key": return browser.key(words);
        case "wait": return pause(numbers[0]);
        case "picture": return browser.picture(words);
        case "say": return console.log(await browser.run(`inspect(${JSON.stringify(words)})`));
        case "profile": return console.log(await browser.profile(numbers[0]));
        case "run": return console.log(await browser.run(rest));
    }
    throw new Error(`There is no line "${line}"`);
}

async function main([address, ...words]) {
    const options = words.filter((word) => word.startsWith("--"));
    const [width, height] = (options.find((word) => word.startsWith("--size=")) ?? "--size=1280x800").slice(7).split("x");
    const browser = new Browser({width: Number(width), height: Number(height), fPhone: options.includes("--phone")});
    try {
        await browser.open(address);
        for (const line of words.filter((word) => !word.startsWith("--"))) await play(browser, line);
    } finally {
        await browser.close();
    }
    process.exitCode = browser.errors.length ? 1 : 0;
}

module.exports = {Browser, play};
if (require.main === module) {
    main(process.argv.slice(2)).catch((error) => {
        console.error(error.message);
        process.exitCode = 1;
    });
}
