// The program and its data lie in a folder of their own, packed: a plain web server packs nothing.
const Packed = {
    folder: new URL(".", document.currentScript.src).href,
    size: 0,
    come: 0,

    // A slow line takes a minute until the program begins: whoever waits sees how far it is.
    count({headers}) {
        const bar = document.querySelector("#note progress");
        const size = headers.has("Content-Encoding") ? NaN : Number(headers.get("Content-Length") ?? NaN);
        this.size += size;
        return new TransformStream({transform: (bytes, next) => {
            this.come += bytes.length;
            if (bar) bar.come = this.come;  // for first.js; not every server tells how large they are
            if (bar && this.size) Object.assign(bar, {max: this.size, value: this.come});
            next.enqueue(bytes);
        }});
    },

    async fetch(name, options) {
        const reply = await fetch(`${this.folder}${name}.bin`, options);
        if (!reply.ok) return reply;
        return new Response(reply.body.pipeThrough(this.count(reply)).pipeThrough(new DecompressionStream("gzip")),
                            {headers: {"Content-Type": "application/wasm"}});
    },
};

const firstPackage = Packed.fetch("data0");  // it is unpacked while the program still comes
firstPackage.catch(() => {});
replace(Shipped, {
    fetch: (number, options) => number ? Packed.fetch(`data${number}`, options) : firstPackage,
    wait(number) {
        if (!withBytes(this.waitFor(`${Packed.folder}data${number}.bin`), _unpack)) throw new FS.ErrnoError(5);
        this.take(number, Packed.unpacked);
    },
});
replace(Device, {hasSafeLine: () => true});  // no word leaves the page
Module.instantiateWasm = (imports, done) => {
    WebAssembly.instantiateStreaming(Packed.fetch("zantalia"), imports).then(
        ({instance, module}) => done(instance, module), abort);
    return {};
};
Module.onRuntimeInitialized = () => {
    Content.begin();
    if (FS.readdir(Kept.kFolder).length > 2) Shipped.bringAll();  // who comes back goes to the square at once
    const fDazmora = Module.arguments.includes("--dazmora"), show = Canvas.show;
    const kPatience = 1500;  // milliseconds; a page that nobody sees draws nothing
    _open_door(fDazmora);
    const open = () => {
        if (Canvas.show === show) return;
        Canvas.show = show;
        Crash.hear(() => _open_world(fDazmora));
        Turns.soon();
    };
    setTimeout(open, kPatience);
    Canvas.show = function (...picture) {
        setTimeout(open);
        return show.apply(this, picture);
    };
};

// Everybody goes first.
const leavePage = Absence.leave;
replace(Absence, {leave() {
    if (!Canvas.element) return;  // the program hasn't begun
    leavePage.call(this);
    _end_world();
    Kept.goOut(true);
}});
