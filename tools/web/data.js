// Packs what ships with the program for the page, in the order in which a player needs it:
//
//     node tools/web/data.js TO FOLDER=PLACE...  (where the files lie, and where the program finds them: data=/data)
//
// The first package begins with a line that tells of all: [{"files": [["/data/config.xml", [begin, end]], ...]}, ...].
// Then come the bytes of its own; the other packages have nothing else. A file that is partly the same as another has
// more such stretches.
const {mkdirSync, readFileSync, readdirSync, writeFileSync} = require("node:fs");
const {join} = require("node:path");

// What the front page reads (and a world inside the page), then what a guest needs on his way to the square and there.
// All else comes behind that: a file that stands in the wrong place makes nobody wait for more than its package.
const kPackages = [
    [/^.data.(config.xml$|.*index.json$|fonts.Lato-(Regular|Bold|Black).ttf$|art.screens.(front|splash)|content|places|art.people.\w+.json$)/],
    [/^.data.([^/]+$|art.(screens|toolkit|ui|gems.ads|profile.quests)|.*newcomers.svg$)/],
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
    [/(?:)/, "chr ff iu jv mni nqo sat zgh"],
];

const kBlock = 1 << 14;

const [to, ...folders] = process.argv.slice(2);
const left = new Map(folders.map((one) => one.match(/(.*)=(.*)/).slice(1)).flatMap(([folder, place]) => readdirSync(
    folder, {recursive: true, withFileTypes: true}).filter((one) => one.isFile()).map((one) => {
    const path = join(one.parentPath ?? one.path, one.name);
    return [join(place, path.slice(join(folder, "/").length)), path];
})).sort());
mkdirSync(to, {recursive: true});
const packages = kPackages.map(([pattern, languages]) => {
    const files = [], blocks = new Map();
    let end = 0;
    for (const [name, path] of left) {
        if (!pattern.test(name)) continue;
        left.delete(name);
        const bytes = readFileSync(path), stretches = [];
        for (let i = 0; i < bytes.length; i += kBlock) {
            const block = bytes.subarray(i, i + kBlock), key = block.toString("latin1");
            if (!blocks.has(key)) {
                blocks.set(key, {at: end, block});
                end += block.length;
            }
            const {at} = blocks.get(key);
            if (stretches.at(-1)?.[1] !== at) stretches.push([at, at]);
            stretches.at(-1)[1] = at + block.length;
        }
        files.push([name, ...stretches]);
    }
    return {files, languages, bytes: Buffer.concat([...blocks.values()].map(({block}) => block))};
});
const list = JSON.stringify(packages.map(({files, languages}) => ({files, languages})));
packages.forEach(({bytes}, i) => writeFileSync(
    join(to, `data${i}.pack`), i ? bytes : Buffer.concat([Buffer.from(list + "\n"), bytes])));
