// What the page with its world inside has from the beginning: node tools/web/plans.js CONTENT LETTERS TO SITE
//
// That is all that it reads as it begins. What else lies in content/, and what letters look like, comes into SITE, and
// from there to browsers. They and servers keep such files as they like: so one that changes gets another address, with
// a part of its hash. files.json tells it: {"i": {"boxes": {"plain.svg": "3fa2c1", ...}, ...}, ...}. The number in the
// file "version" changes as soon as anything in content/ does.
const {createHash} = require("node:crypto");
const {mkdirSync, readFileSync, readdirSync, writeFileSync} = require("node:fs");
const {dirname, join} = require("node:path");

const kPlans = /\.(json|properties|txt|xml)$|painting.jpg$/;

const [content, letters, to, site] = process.argv.slice(2);
const all = createHash("sha256"), others = {};
const write = (path, bytes) => {
    mkdirSync(dirname(path), {recursive: true});
    writeFileSync(path, bytes);
};
const enter = (name, bytes) => {
    const hash = createHash("sha256").update(bytes).digest("hex").slice(0, 6);
    const folders = name.split("/"), file = folders.pop();
    folders.reduce((inside, folder) => inside[folder] ??= {}, others)[file] = hash;
    write(join(site, name.replace(/\.\w+$/, `-${hash}$&`)), bytes);
};
const found = readdirSync(content, {recursive: true, withFileTypes: true}).filter((one) => one.isFile());
for (const path of found.map((one) => join(one.parentPath ?? one.path, one.name)).sort()) {
    const name = path.slice(join(content, "/").length), bytes = readFileSync(path);
    all.update(`${name} ${bytes.length} `).update(bytes);
    kPlans.test(name) ? write(join(to, name), bytes) : enter(name, bytes);
}
for (const name of readdirSync(letters)) {
    const bytes = readFileSync(join(letters, name)), fLicence = name.endsWith(".txt");
    fLicence ? write(join(site, "letters", name), bytes) : enter(`letters/${name}.bin`, bytes);
}
write(join(to, "files.json"), JSON.stringify(others));
write(join(to, "version"), String(all.digest().readUIntBE(0, 6)));
