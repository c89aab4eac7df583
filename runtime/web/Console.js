// For who looks into the page, in the browser's console or from outside (tools/web/browser.js).

// "tree", "frames", "messages" or "status", as with --dump
globalThis.inspect = (name) => UTF8ToString(withBytes(name, _web_text));

// Where something can be tapped, in the page's own units; nothing until it is there.
globalThis.placeOf = (name) => {
    const canvas = Canvas.element, place = canvas && withBytes(name, _web_place_of) / 8;
    return place ? [0, 1].map((i) => HEAPF64[place + i] * canvas.clientWidth / canvas.width) : undefined;
};
