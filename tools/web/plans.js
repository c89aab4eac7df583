// What a world inside the page has from the beginning: node tools/web/plans.js CONTENT TO
//
// That is all that it reads as it begins. Of what else lies in content/ it gets the names: files.json has {"i": {"boxes":
// {"plain.svg": 0, ...}, ...}, ...}. The number in the file "version" changes as soon as one of them does.
const {createHash} = require("node:crypto");
const {mkdirSync, readFileSync, readdirSync, writeFileSync} = require("node:fs");
const {dirname, join} = require("node:path");

const kPlans = /\.(json|properties|txt|xml)$|painting.jpg$/;

const [content, to] = process.argv.slice(2);
const all = createHash("sha256"), others = {};
const write = (name, bytes) => {
    mkdirSync(dirname(join(to, name)), {recursive: true});
    writeFileSync(join(to, name), bytes);
};
const found = readdirSync(content, {recursive: true, withFileTypes: true}).filter((one) => one.isFile());
for (const path of found.map((one) => join(one.parentPath ?? one.path, one.name)).sort()) {
    const name = path.slice(join(content, "/").length), bytes = readFileSync(path);
    all.update(`${name} ${bytes.length} `).update(bytes);
    if (kPlans.test(name)) {
        write(name, bytes);
        continue;
    }
    const folders = name.split("/"), file = folders.pop();
    folders.reduce((inside, folder) => inside[folder] ??= {}, others)[file] = 0;
}
write("files.json", JSON.stringify(others));
write("version", String(all.digest().readUIntBE(0, 6)));
