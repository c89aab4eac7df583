// Plays the page in a Chromium that nobody sees, by the events of a real mouse, finger and keyboard.
//
//     node tools/web/browser.js http://127.0.0.1:8090/play/ [--size=1280x800] [--phone] LINE...
//
// The lines are those of evening/*.script (evening/README.md), and `play FILE` plays a whole one. Here "restart" loads
// the page anew, "open" opens its address with that link, "with ada:" is for somebody at a browser of her own, and
// "picture" shows all of the page in the display's own pixels. There are three more:
//
//     say frames                one of the inspector's texts: tree, frames, messages, status
//     profile 3000              for so many milliseconds: which functions take how much of them
//     run location.hash = "x"   JavaScript
//
// What the page writes on its console is told on standard error. An error, a warning or a request that fails ends the
// run, with status 1.
const {spawn} = require("node:child_process");
const {existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync} = require("node:fs");
const net = require("node:net");
const {tmpdir} = require("node:os");
const {dirname, join} = require("node:path");
const {setTimeout: pause} = require("node:timers/promises");

// All lines of a browser go through here, as one of SOCKS 5. It can be cut, and each name leads to this machine.
class Cable {
    constructor() {
        this.ends = new Set();
        this.fCut = false;
        this.server = net.createServer((browser) => this.join(browser));
    }
    async open() {
        await new Promise((opened) => this.server.listen(0, "127.0.0.1", opened));
        return this.server.address().port;
    }

    async join(browser) {
        const hold = (end) => {
            this.ends.add(end);
            end.on("error", () => end.destroy()).on("close", () => this.ends.delete(end));
        };
        const heard = () => new Promise((resolve) => browser.once("data", resolve));
        hold(browser);
        await heard();
        browser.write(Buffer.from([5, 0]));
        const wish = await heard(), kAddress = 1;
        const host = wish[3] === kAddress ? wish.subarray(4, 8).join(".") : "127.0.0.1";
        if (this.fCut) return browser.destroy();
        const server = net.connect(wish.readUInt16BE(wish.length - 2), host, () => {
            browser.write(Buffer.from([5, 0, 0, 1, 0, 0, 0, 0, 0, 0]));
            browser.pipe(server).pipe(browser);
        });
        hold(server);
        browser.on("close", () => server.destroy());
        server.on("close", () => browser.destroySoon());  // it gets the rest
    }

    cut(fCut) {
        this.fCut = fCut;
        if (fCut) for (const end of this.ends) end.destroy();
    }
    close() {
        this.cut(true);
        this.server.close();
    }
}

class Browser {
    constructor({width, height, fPhone = false, sharpness = fPhone ? 3 : 1} = {}) {
        [width, height] = width ? [width, height] : fPhone ? [844, 390] : [1280, 800];
        Object.assign(this, {width, height, fPhone, sharpness, errors: [], waiting: new Map(), last: 0});
        this.cable = new Cable();
        this.pointer = {x: 0, y: 0};
        this.tell = console.error;
        this.others = new Map();  // who plays beside, each at a browser of their own
    }

    async start() {
        const port = await this.cable.open();
        this.folder ??= mkdtempSync(join(tmpdir(), "zantalia-browser-"));
        const program = ["/usr/bin/chromium", "/usr/bin/chromium-browser"].find(existsSync) ?? "chromium";
        // Root may not use its sandbox, and containers give it little shared memory.
        this.process = spawn(program, ["--headless=new", "--remote-debugging-pipe", `--user-data-dir=${this.folder}`,
            `--window-size=${this.width},${this.height}`, "--no-sandbox", "--disable-dev-shm-usage", "--no-first-run",
            "--autoplay-policy=user-gesture-required", "--force-color-profile=srgb",
            `--proxy-server=socks5://127.0.0.1:${port}`, "--proxy-bypass-list=<-loopback>", "about:blank"],
            {stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"]});
        this.gone = new Promise((resolve) => this.process.on("error", resolve).on("exit", resolve)).then(() => {
            for (const {reject} of this.waiting.values()) reject(new Error("Chromium has ended, or isn't there"));
        });
        this.process.stdio[3].on("error", () => {});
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
            const {level, text, url} = params.entry;
            this.told(level, `${text} ${url ?? ""}`);
        } else if (method === "Page.domContentEventFired") {
            this.isLoaded?.();
        }
    }
    told(kind, text) {
        this.tell(`${kind}: ${text}`);
        const fTrue = text.startsWith("Passwords travel in the open");  // at another computer's address
        if (/error|warning/.test(kind) && !this.fLost && !fTrue) this.errors.push(text);
    }

    // For the page, or for the browser itself.
    send(method, params = {}, sessionId = this.page) {
        return new Promise((resolve, reject) => {
            this.waiting.set(++this.last, {resolve, reject});
            const message = {id: this.last, method, params, ...sessionId && {sessionId}};
            this.process.stdio[3].write(JSON.stringify(message) + "\0");
        });
    }

    async open(address) {
        if (!this.process) await this.start();
        if (!this.page) {
            const {targetId} = await this.send("Target.createTarget", {url: "about:blank"});
            this.page = (await this.send("Target.attachToTarget", {targetId, flatten: true})).sessionId;
            for (const part of ["Runtime", "Log", "Page", "Network"]) await this.send(`${part}.enable`);
            if (this.fPhone) {
                await this.send("Emulation.setTouchEmulationEnabled", {enabled: true, maxTouchPoints: 5});
                await this.send("Emulation.setUserAgentOverride", {
                    userAgent: "Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/130.0 Mobile Safari/537.36"});
            }
            await this.resize(this.width, this.height);
        }
        this.address = address;
        await this.load("Page.navigate", {url: address});
    }
    async load(method, params) {
        const loaded = new Promise((resolve) => this.isLoaded = resolve);
        const {errorText} = await this.send(method, params);
        if (errorText) throw new Error(`${errorText}: ${params.url}`);
        await loaded;
    }
    async resize(width, height) {
        Object.assign(this, {width, height});
        const [type, angle] = this.fPhone && width < height ? ["portraitPrimary", 0] : ["landscapePrimary", 90];
        await this.send("Emulation.setDeviceMetricsOverride", {
            width, height, deviceScaleFactor: this.sharpness, mobile: this.fPhone, screenOrientation: {type, angle}});
    }

    async run(script) {
        const {result, exceptionDetails} = await this.send(
            "Runtime.evaluate", {expression: script, awaitPromise: true, returnByValue: true, userGesture: true});
        if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
        return result.value;
    }

    // What `look` finds, once it does. Real time passes here, and the machine may be busy.
    async until(look, reason, patience = 60000) {
        const known = this.errors.length;
        for (const end = Date.now() + patience;; await pause(50)) {
            const found = await look();
            if (found) return found;
            if (this.errors.length > known || Date.now() > end) throw new Error(reason);
        }
    }

    // Where a tap on that object or text counts, or on a point of the program's own.
    async find(what) {
        return this.until(() => this.run(`globalThis.placeOf?.(${JSON.stringify(what)})`), `"${what}" can't be tapped`);
    }

    // From the first point to the last, with one finger for each row of points.
    async press(points, ...others) {
        const kBeat = 16, last = points.at(-1);
        if (this.fPhone) {
            const fingers = [points, ...others];
            const touch = (type, i) => this.send("Input.dispatchTouchEvent", {
                type, touchPoints: i < 0 ? [] : fingers.map((finger, id) => ({...finger[i], id}))});
            await touch("touchStart", 0);
            for (let i = 1; i < points.length; ++i) await pause(kBeat), await touch("touchMove", i);
            await pause(3 * kBeat);
            return touch("touchEnd", -1);
        }
        await this.point(points[0]);
        await this.mouse("mousePressed", points[0]);
        for (const point of points.slice(1)) await pause(kBeat), await this.mouse("mouseMoved", point);
        await pause(kBeat);
        await this.mouse("mouseReleased", last, {buttons: 0});
    }
    mouse(type, point, more = {}) {
        this.pointer = point;
        const left = {button: "left", buttons: 1, clickCount: 1};
        return this.send("Input.dispatchMouseEvent", {type, ...point, ...left, ...more});
    }
    async point(point) {
        await this.mouse("mouseMoved", point, {button: "none", buttons: 0});
    }
    async tap(x, y) {
        return this.press([{x, y}]);
    }
    async menu(x, y) {
        const right = {button: "right", buttons: 2};
        await this.point({x, y});
        await this.mouse("mousePressed", {x, y}, right);
        await this.mouse("mouseReleased", {x, y}, {...right, buttons: 0});
    }
    async turnWheel(lines) {
        const kLine = 33;
        await this.mouse("mouseWheel", this.pointer, {button: "none", buttons: 0, deltaX: 0, deltaY: -lines * kLine});
    }

    // "Enter", "a", "Ctrl+Shift+Left"
    async key(name) {
        const kCodes = {Backspace: 8, Tab: 9, Enter: 13, Escape: 27, Space: 32, PageUp: 33, PageDown: 34, End: 35,
                        Home: 36, ArrowLeft: 37, ArrowUp: 38, ArrowRight: 39, ArrowDown: 40, Insert: 45, Delete: 46};
        const kModifiers = {Alt: 1, Ctrl: 2, Shift: 8};
        const words = name.split("+"), last = words.pop();
        const modifiers = words.reduce((all, word) => all | kModifiers[word], 0);
        const key = /^(Left|Right|Up|Down)$/.test(last) ? "Arrow" + last : last;
        const code = kCodes[key] ?? key.toUpperCase().charCodeAt(0), fLetter = key.length === 1;
        const stroke = {key, code: fLetter ? "Key" + key.toUpperCase() : key, windowsVirtualKeyCode: code, modifiers};
        await this.send("Input.dispatchKeyEvent", {type: "rawKeyDown", ...stroke});
        if (fLetter && !modifiers) await this.send("Input.dispatchKeyEvent", {type: "char", text: key});
        await this.send("Input.dispatchKeyEvent", {type: "keyUp", ...stroke});
    }
    // The keyboard of a phone tells no keys.
    async text(text) {
        for (const letter of text) {
            if (this.fPhone) {
                await this.send("Input.insertText", {text: letter});
                continue;
            }
            const code = /[a-z0-9 ]/i.test(letter) ? letter.toUpperCase().charCodeAt(0) : 0;
            const key = {key: letter, text: letter, windowsVirtualKeyCode: code};
            await this.send("Input.dispatchKeyEvent", {type: "keyDown", ...key});
            await this.send("Input.dispatchKeyEvent", {type: "keyUp", ...key, text: undefined});
        }
    }

    // Another tab lies over the page.
    async away(milliseconds) {
        const {targetId} = await this.send("Target.createTarget", {url: "about:blank"}, null);
        await pause(milliseconds);
        await this.send("Target.closeTarget", {targetId}, null);
    }
    // What the page complains of meanwhile is no fault, until something that is expected later has come.
    async setOffline(fOffline) {
        this.fLost = true;
        this.cable.cut(fOffline);
        await this.send("Network.emulateNetworkConditions", {
            offline: fOffline, latency: 0, downloadThroughput: -1, uploadThroughput: -1});
    }

    async picture(file) {
        mkdirSync(dirname(file), {recursive: true});
        writeFileSync(file, Buffer.from((await this.send("Page.captureScreenshot")).data, "base64"));
    }

    // What it works on for so many milliseconds, bit by bit: the function, and all that called it. Their names lie beside
    // the program.
    async watch(milliseconds) {
        const program = await this.run("typeof Packed") === "object" ? "alone" : "page";
        const file = join(__dirname, `../../build/web/${program}/zantalia.js.symbols`);
        const names = existsSync(file) ? readFileSync(file, "utf8").split("\n").map((line) => line.split(":")) : [];
        const plain = (name) => name.replace(/\\([0-9a-f]{2})/g, (_, code) => String.fromCharCode(parseInt(code, 16)));
        const named = new Map(names.map(([number, ...name]) => [`wasm-function[${number}]`, plain(name.join(":"))]));
        await this.send("Profiler.enable");
        await this.send("Profiler.start");
        await pause(milliseconds);
        const {profile: {nodes, samples, timeDeltas}} = await this.send("Profiler.stop"), calls = new Map();
        for (const {id, callFrame: {functionName}, children = []} of nodes) {
            const all = [named.get(functionName) ?? functionName, ...calls.get(id) ?? []];
            for (const one of [id, ...children]) calls.set(one, all);
        }
        return samples.map((id, i) => ({calls: calls.get(id), time: timeDeltas[i] / 1000}));
    }
    async profile(milliseconds) {
        const taken = new Map();
        for (const {calls: [name], time} of await this.watch(milliseconds)) taken.set(name, (taken.get(name) ?? 0) + time);
        const most = [...taken].sort(([, a], [, b]) => b - a).slice(0, 40);
        return most.map(([name, time]) => `${time.toFixed(1).padStart(8)} ms  ${name.slice(0, 110)}`).join("\n");
    }

    // As when a device loses its power. Opened anew, it has all that it had kept.
    async die() {
        this.process.kill("SIGKILL");
        await this.gone;
        this.cable.close();
        Object.assign(this, {process: undefined, page: undefined, cable: new Cable()});
    }
    // Another of his tabs.
    async turnTo(page) {
        this.page = page;
        await this.send("Page.bringToFront");
    }
    // His tab. It may still be saying goodbye when the browser says that it is closed: nobody opens it anew as quickly.
    async closePage() {
        const {targetInfo: {targetId}} = await this.send("Target.getTargetInfo");
        this.page = undefined;
        await this.send("Target.closeTarget", {targetId});
        const all = async () => (await this.send("Target.getTargets")).targetInfos;
        await this.until(async () => (await all()).every((one) => one.targetId !== targetId), "It doesn't close");
        await pause(1000);
    }

    async close() {
        for (const other of this.others.values()) await other.close();
        this.cable.close();
        if (!this.process) return;
        this.send("Browser.close", {}, null).catch(() => {});
        const kPatience = 5000, killer = setTimeout(() => this.process.kill("SIGKILL"), kPatience);
        await this.gone;
        clearTimeout(killer);
        rmSync(this.folder, {recursive: true, force: true, maxRetries: 5});
    }
}

// One of the lines above, from a script in that folder.
async function play(browser, line, folder = ".") {
    const words = [...line.matchAll(/"((?:\\.|[^"\\])*)"|\S+/g)].map(
        ([word, quoted]) => quoted?.replace(/\\(.)/g, "$1") ?? word);
    const [verb = "#", ...rest] = words, numbers = rest.map(Number), [first, second] = rest;
    const place = () => browser.find(numbers.slice(0, 2).filter(Number.isFinite).length === 2 ? numbers : first);
    if (verb.startsWith("#")) return;
    switch (verb) {
        case "tap": {
            await browser.tap(...await place());
            const kMoment = 200;  // nobody taps again sooner, and menus are still closing
            return pause(kMoment);
        }
        case "menu": return browser.menu(...await place());
        case "point": {
            const [x, y] = await place();
            return browser.point({x, y});
        }
        case "drag":
        case "pinch": {
            const kSteps = 10, kBeside = 30, [x, y, toX, toY] = numbers;
            const way = async (x, y, toX, toY) => {
                const [from, to] = [await browser.find([x, y]), await browser.find([toX, toY])];
                return [...Array(kSteps + 1).keys()].map((i) => i / kSteps).map(
                    (part) => ({x: from[0] + (to[0] - from[0]) * part, y: from[1] + (to[1] - from[1]) * part}));
            };
            if (verb === "drag") return browser.press(await way(x, y, toX, toY));
            const [left, right] = [-kBeside, kBeside].map((beside) => way(x + beside, y, x + beside * toX, y));
            return browser.press(await left, await right);
        }
        case "seek": return browser.until(async () => {
            if (await browser.run(`placeOf(${JSON.stringify(first)})`)) return true;
            await browser.turnWheel(-3);
        }, `Nowhere in the list is "${first}"`);
        case "text": return browser.text(first);
        case "key": return browser.key(first);
        case "wait": return pause(numbers[0]);
        case "away": return browser.away(numbers[0]);
        case "turn": return browser.resize(browser.height, browser.width);
        case "offline":
            await browser.setOffline(true);
            return void setTimeout(() => browser.setOffline(false).catch(() => {}), numbers[0]);
        case "restart": return browser.load("Page.reload");
        case "open": return browser.open(browser.address.replace(/\?.*|$/, "?open=" + encodeURIComponent(first)));
        case "expect":
        case "not": {
            const text = `globalThis.inspect?.(${JSON.stringify(first)})`;
            const fThere = async () => (await browser.run(text))?.includes(second);
            if (verb === "not" && await fThere()) throw new Error(`"${second}" is in the text "${first}"`);
            if (verb === "expect") await browser.until(fThere, `"${second}" is not in the text "${first}"`);
            browser.fLost = browser.cable.fCut;
            return;
        }
        case "look": return;
        case "picture": return browser.picture(first);
        case "play": {
            const file = [join(folder, first), first].find(existsSync);
            if (!file) throw new Error(`There is no file ${first}`);
            return playAll(browser, readFileSync(file, "utf8").split("\n"), file);
        }
        case "with": {
            const name = first.replace(/:$/, ""), {width, height, fPhone, sharpness, address, others} = browser;
            if (!others.has(name)) {
                others.set(name, new Browser({width, height, fPhone, sharpness}));
                others.get(name).tell = browser.tell;
                await others.get(name).open(address);
            }
            return play(others.get(name), line.slice(line.indexOf(":") + 1), folder);
        }
        case "say": return console.log(await browser.run(`inspect(${JSON.stringify(first)})`));
        case "profile": return console.log(await browser.profile(numbers[0]));
        case "run": return console.log(await browser.run(line.trim().slice(verb.length)));
    }
    throw new Error(`There is no line "${line}"`);
}

async function playAll(browser, lines, file = "") {
    for (const [i, line] of lines.entries()) {
        try {
            await play(browser, line, dirname(file));
            const [error] = [browser, ...browser.others.values()].flatMap((one) => one.errors);
            if (error) throw new Error(`The browser's console has an error: ${error}`);
        } catch (error) {
            error.message = `${file && `${file}:${i + 1}: `}${line.trim()}\n${error.message}`;
            throw error;
        }
    }
}

async function main([address, ...words]) {
    const options = words.filter((word) => word.startsWith("--"));
    const [width, height] = options.find((word) => word.startsWith("--size="))?.slice(7).split("x").map(Number) ?? [];
    const browser = new Browser({width, height, fPhone: options.includes("--phone")});
    try {
        await browser.open(address);
        await playAll(browser, words.filter((word) => !word.startsWith("--")));
    } finally {
        await browser.close();
    }
}

module.exports = {Browser, play, playAll};
if (require.main === module) {
    main(process.argv.slice(2)).catch((error) => {
        console.error(error.message);
        process.exitCode = 1;
    });
}
