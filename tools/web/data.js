// Packs what ships with the program for the page, in the order in which a player needs it:
//
//     node tools/web/data.js TO FOLDER=PLACE...  (where the files lie, and where the program finds them: data=/data)
//
// The first package begins with a line that tells of all: [{"files": [["/data/config.xml", its size, where it begins in
// its package], ...]}, ...]. Then come the bytes of its own; the other packages have nothing else.
const {mkdirSync, readFileSync, readdirSync, writeFileSync} = require("node:fs");
const {join} = require("node:path");

// What the front page reads, then what a guest needs on his way to the square and there. All else comes behind that:
// a file that stands in the wrong place makes nobody wait for more than its package.
const kPackages = [
    [/^.data.(config.xml$|.*index.json$|fonts.Lato-(Regular|Bold|Black).ttf$|art.screens.(front|splash))/],
    [/^.data.([^/]+$|art.(screens|toolkit|ui)|.*newcomers.svg$)/],
    [/^.data/],
    // What lays out letters that Lato lacks. Other writings come to whoever has such a language in his browser, and to
    // everybody else with the first letter.
    [/Noto(ColorEmoji|Sans|SansM(ath|ono)|SansSymbols2?)[-.]/],
    [/CJK/, "ja ko zh"],
    [/Arabic|Hebrew/, "ar ckb fa he ps sd ug ur yi"],
    [/[Tt]hai/, "th"],
    [/Bengali|Devanagari|Gu(jarati|rmukhi)|Kannada|Malayalam|Oriya|Sinhala|Tamil|Telugu/,
        "as bn gu hi kn kok mai ml mr ne or pa sa si ta te"],
    [/Armenian|Ethiopic|Georgian|Khmer|Lao|Mongolian|Myanmar|Thaana|Tibetan/, "am bo dv dz hy ka km lo mn my ti"],
    [/(?:)/, "ff"],
];

const [to, ...folders] = process.argv.slice(2);
const left = new Map(folders.map((one) => one.split("=")).flatMap(([folder, place]) => readdirSync(
    folder, {recursive: true, withFileTypes: true}).filter((one) => one.isFile()).map((one) => {
    const path = join(one.parentPath ?? one.path, one.name);
    return [join(place, path.slice(join(folder, "/").length)), path];
})).sort());
mkdirSync(to, {recursive: true});
const packages = kPackages.map(([pattern, languages]) => {
    const files = [], parts = [];
    let end = 0;
    for (const [name, path] of left) {
        if (!pattern.test(name)) continue;
        left.delete(name);
        const bytes = readFileSync(path), same = parts.find((one) => one.bytes.equals(bytes));
        if (!same) parts.push({bytes, at: end});
        files.push([name, bytes.length, same?.at ?? end]);
        if (!same) end += bytes.length;
    }
    return {files, languages, bytes: Buffer.concat(parts.map((one) => one.bytes))};
});
const list = JSON.stringify(packages.map(({files, languages}) => ({files, languages})));
packages.forEach(({bytes}, i) => writeFileSync(
    join(to, `data${i}.pack`), i ? bytes : Buffer.concat([Buffer.from(list + "\n"), bytes])));
