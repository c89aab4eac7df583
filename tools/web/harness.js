// Where the tools beside it and bench/web.js open the page: a world that hands it out, or a folder that has one inside.
// Each is there from open() to close(), on a port that is free, and its page is at `page`.
const {spawn} = require("node:child_process");
const {existsSync, mkdtempSync, readFileSync, rmSync, statSync} = require("node:fs");
const http = require("node:http");
const {tmpdir} = require("node:os");
const {extname, join} = require("node:path");

// A program that ends with the check. `said` is its first line, `done` what it wrote in all.
class Program {
    constructor(name, ...options) {
        this.process = spawn(name, options, {stdio: ["ignore", "pipe", "pipe"]});
        let text = "";
        this.said = new Promise((resolve) => {
            const {stdout, stderr} = this.process;
            for (const from of [stdout, stderr]) from.setEncoding("utf8").on("data", (more) => text += more);
            stdout.on("data", (more) => resolve(more.trim()));
        });
        this.done = new Promise((resolve, reject) => {
            this.process.on("error", reject).on("close", (status) => {
                status ? reject(new Error(`${name} ended with status ${status}:\n${text}`)) : resolve(text);
            });
        });
        this.done.catch(() => {});
    }
    end() {
        this.process.kill();
        return this.done.catch(() => {});
    }
}

class World {
    async open() {
        this.folder = mkdtempSync(join(tmpdir(), "zantalia-world-"));
        this.program = new Program("build/release/localworld", `--data=${this.folder}`, "--port=0", "--web");
        this.address = await Promise.race([this.program.said, this.program.done]);
        this.page = this.address + "play/";
    }
    async close() {
        await this.program.end();
        rmSync(this.folder, {recursive: true, force: true});
    }
}

// What ./run --page=FOLDER has written, handed out as any web server does. While it is busy it refuses all: half of it
// as servers do that count how much somebody asks for, half by a page of words, which seems to be what was asked for.
class Site {
    constructor(folder) {
        Object.assign(this, {folder, fBusy: false, refused: new Set()});
    }
    async open() {
        const kTypes = {".html": "text/html", ".js": "text/javascript", ".png": "image/png"};
        this.server = http.createServer(({url}, reply) => {
            if (this.fBusy) {
                const kWords = "<!doctype html><title>Come back later</title>", fWords = this.refused.add(url).size % 2;
                return reply.writeHead(fWords ? 200 : 429, {"Content-Type": "text/html"}).end(kWords);
            }
            this.refused.delete(url);
            const name = decodeURIComponent(new URL(url, "http://any/").pathname).replace(/^\/game/, "");
            const path = join(this.folder, name.replace(/\/$/, "/index.html"));
            if (!existsSync(path) || !statSync(path).isFile()) return reply.writeHead(404).end();
            reply.writeHead(200, {"Content-Type": kTypes[extname(path)] ?? "application/octet-stream",
                                  "Last-Modified": statSync(path).mtime.toUTCString()}).end(readFileSync(path));
        });
        await new Promise((done) => this.server.listen(0, "127.0.0.1", done));
        this.page = `http://127.0.0.1:${this.server.address().port}/game/`;
    }
    async close() {
        this.server?.closeAllConnections?.();
        this.server?.close();
    }
}

function is(what, found, expected = true) {
    if (String(found) !== String(expected)) throw new Error(`${what}: "${found}" instead of "${expected}"`);
}

module.exports = {Program, Site, World, is};
