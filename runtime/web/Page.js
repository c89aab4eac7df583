// Begins the program in its page, and holds what the other files here need. They are put before what the compiler
// writes, one after the other, and share their names: `grep ^const runtime/web/*.js` tells what stands where.

// The address has options of the command line: ?open=place/cafe&dazmora. Anybody may have made that link: what it says
// beyond these isn't for the program, which would write files for it or ask another server.
if (globalThis.document) {
    const kForAll = /^--(open=(?!https?:).+|dazmora|gallery(=.+)?|device=(android|kindle|ios)|set=env=\w+)$/;
    const fHere = /^(localhost|127\.0\.0\.1|\[::1\])$/.test(location.hostname);
    const words = [...new URLSearchParams(location.search)]
        .map(([name, value]) => "--" + name + (value && "=" + value))
        .filter((word) => kForAll.test(word) || fHere && word === "--developer");
    const fApple = /iPhone|iPad/.test(navigator.userAgent) || /Mac/.test(navigator.platform) && navigator.maxTouchPoints > 1;
    const device = /Android/.test(navigator.userAgent) ? "android" : fApple ? "ios" : "";
    if (device && !words.some((word) => word.startsWith("--device="))) words.push("--device=" + device);
    Module.arguments = words;
}

// What stays in the browser has this name: another page of this server may keep another program's, and each town has its
// own.
const kOwnName = globalThis.document &&
    (Module.arguments.includes("--dazmora") ? "dazmora " : "zantalia ") + new URL(".", location).pathname;

// The program calls the server that the page came from "this machine", as it does elsewhere.
const kThisMachine = /^http:\/\/127\.0\.0\.1(:\d+)?(?=\/|$)/;
const addressOf = (url) => url.replace(kThisMachine, location.origin);

// Calls a function of the program with the place and the size of bytes or of a text, which are there until it returns.
const withBytes = (data, call) => {
    const bytes = typeof data === "string" ? new TextEncoder().encode(data) : data;
    const place = _malloc(bytes.length + 1);
    HEAPU8.set(bytes, place);
    HEAPU8[place + bytes.length] = 0;
    try {
        return call(place, bytes.length);
    } finally {
        _free(place);
    }
};
const bytesAt = (place, size) => place ? HEAPU8.slice(place, place + size) : null;

// For a page that does some of it in its own way (localworld/page). Throws when nothing has that name any more.
const replace = (part, functions) => {
    for (const name in functions) if (!part[name]) throw new Error(`There is no ${name} to replace`);
    Object.assign(part, functions);
};
