// For who looks into the page, in the browser's console or from outside (tools/web/browser.js).

const say = (line, fError) => fError ? console.error(line) : console.warn(line);

// "tree", "frames", "messages" or "status", as with --dump; nothing until the program has begun
globalThis.inspect = (name) => Canvas.element && UTF8ToString(withBytes(name, _web_text));

// Where a tap on that object or text counts, or on a point of the program's own, in the page's units; nothing until it
// does.
globalThis.placeOf = (what) => {
    if (!Canvas.element) return;
    const scale = Canvas.element.width / Canvas.element.clientWidth, fPoint = typeof what !== "string";
    const [x, y] = fPoint ? what.map((one) => one * scale) : [0, 0];
    const place = withBytes(fPoint ? "" : what, (name) => _web_place_of(name, x, y)) / 8;
    return place ? Canvas.toPage(HEAPF64[place], HEAPF64[place + 1]) : undefined;
};
