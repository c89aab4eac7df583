// Puts the page with its world inside into a folder: node tools/web/folder.js FOLDER [PAGE]
//
// Without PAGE it only says whether it may. People may be playing an older page from that folder: each file changes at
// once, index.html as the last one, and what the new page doesn't need stays for two days. zantalia-page.json there
// tells what came from here: {"town.js": {"hashes": ["3fa2..."], "until": milliseconds}}. Nothing else in the folder is
// changed or removed, nor what somebody has changed since.
const {createHash} = require("node:crypto");
const {existsSync, mkdirSync, readFileSync, readdirSync, renameSync, rmSync, rmdirSync,
    writeFileSync} = require("node:fs");
const {dirname, join} = require("node:path");

const kList = "zantalia-page.json", kComing = "zantalia-page.new", kLast = "index.html", kStays = 2 * 24 * 3600 * 1000;

const hashOf = (path) => existsSync(path) && createHash("sha256").update(readFileSync(path)).digest("hex").slice(0, 16);

// What is cut off in its midst lies there under one name, and the next one takes its place.
function write(folder, name, bytes) {
    const coming = join(folder, kComing), path = join(folder, name);
    mkdirSync(dirname(path), {recursive: true});
    writeFileSync(coming, bytes);
    renameSync(coming, path);
}

function remove(folder, name) {
    rmSync(join(folder, name), {force: true});
    try {
        while ((name = dirname(name)) !== ".") rmdirSync(join(folder, name));
    } catch {}  // it has something else
}

function guard(folder, known, names) {
    const isForeign = (name) => ![false, ...known[name]?.hashes ?? []].includes(hashOf(join(folder, name)));
    const foreign = names.filter(isForeign).join(", ");
    if (!foreign) return;
    throw new Error(`Somebody else has written ${foreign} in ${folder}. Keep that elsewhere, and delete it there`);
}

function read(folder) {
    const list = join(folder, kList), fList = existsSync(list);
    if (!fList && readdirSync(folder).some((name) => name !== kComing)) {
        throw new Error(`${folder} has other things in it. The page needs a folder of its own: an empty or a new one`);
    }
    const known = fList ? JSON.parse(readFileSync(list)) : {};
    guard(folder, known, Object.keys(known));
    return known;
}

function renew(folder, known, page) {
    const keepList = () => write(folder, kList, JSON.stringify(known));
    const names = readdirSync(page, {recursive: true, withFileTypes: true}).filter((one) => one.isFile())
        .map((one) => join(one.parentPath ?? one.path, one.name).slice(join(page, "/").length));
    guard(folder, known, names);
    const now = Date.now();
    for (const one of Object.values(known)) one.until ??= now + kStays;
    for (const name of names) known[name] = {hashes: [hashOf(join(page, name)), ...known[name]?.hashes ?? []]};
    keepList();  // whoever is interrupted here goes on next time
    for (const name of names.sort((one, other) => (one === kLast) - (other === kLast))) {
        const {hashes} = known[name];
        if (hashOf(join(folder, name)) !== hashes[0]) write(folder, name, readFileSync(join(page, name)));
        hashes.length = 1;
    }
    for (const [name, {until}] of Object.entries(known)) {
        if (!(until < now)) continue;
        remove(folder, name);
        delete known[name];
    }
    keepList();
}

const [folder, page] = process.argv.slice(2);
try {
    const known = read(folder);
    if (page) renew(folder, known, page);
} catch (error) {
    console.error(error.message);
    process.exitCode = 1;
}
