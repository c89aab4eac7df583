// Packs data/ for the page, in the order in which a player needs it: node tools/web/data.js FROM TO
//
// The first package begins with a line that names all files: [[["config.xml", its size], ...], ...], a list for each
// package. Then come the bytes of its own, one file after the other; the other packages have nothing else.
const {mkdirSync, readFileSync, readdirSync, writeFileSync} = require("node:fs");
const {join} = require("node:path");

// What the front page reads, then what a guest needs on his way to the square and there. All else comes behind that:
// a file that stands in the wrong place makes nobody wait for more than its package.
const kPackages = [
    /^config.xml$|index.json$|Lato-(Regular|Bold|Black).ttf$|^art.screens.(front|splash)/,
    /^[^/]+$|^art.(screens|toolkit|ui)|newcomers.svg$/,
    /(?:)/,
];

const [from, to] = process.argv.slice(2);
const left = new Set(readdirSync(from, {recursive: true, withFileTypes: true}).filter((one) => one.isFile()).map(
    (one) => join(one.parentPath ?? one.path, one.name).slice(join(from, "/").length)).sort());
const packages = kPackages.map((pattern) => [...left].filter((name) => pattern.test(name) && left.delete(name)).map(
    (name) => ({name, bytes: readFileSync(join(from, name))})));
const list = packages.map((files) => files.map(({name, bytes}) => [name, bytes.length]));
mkdirSync(to, {recursive: true});
packages.forEach((files, i) => writeFileSync(join(to, `data${i}.pack`), Buffer.concat(
    [...i ? [] : [Buffer.from(JSON.stringify(list) + "\n")], ...files.map(({bytes}) => bytes)])));
