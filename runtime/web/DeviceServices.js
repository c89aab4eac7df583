// What a browser tells of the device. Without a page, as under node, there is neither screen nor user.
const Device = {
    system: () => globalThis.navigator?.platform ?? "",
    language: () => globalThis.navigator?.language ?? "en",
    sharpness: () => globalThis.devicePixelRatio ?? 1,
    width: () => globalThis.screen?.width ?? 0,
    height: () => globalThis.screen?.height ?? 0,
    // What a page from this machine sends nobody else hears, nor what goes out by https.
    hasSafeLine: () => globalThis.isSecureContext ?? true,
    hasTouchScreen: () => globalThis.matchMedia?.("(pointer: coarse)").matches ?? false,
};
