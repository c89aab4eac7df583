// For who looks into the page, in the browser's console or from outside (tools/web/browser.js).

// "tree", "frames", "messages" or "status", as with --dump
globalThis.inspect = (name) => UTF8ToString(withBytes(name, _web_text));

// Where something can be tapped, in the page's own units; nothing until it is there.
globalThis.placeOf = (name) => {
    const place = Canvas.element && withBytes(name, _web_place_of) / 8;
    return place ? Canvas.toPage(HEAPF64[place], HEAPF64[place + 1]) : undefined;
};
