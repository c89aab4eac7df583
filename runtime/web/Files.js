// The program's own folder lies in memory, and stays with this browser.
const kOwnFolder = "/own";

if (globalThis.indexedDB) (Module.preRun ??= []).push(() => {
    FS.mkdir(kOwnFolder);
    FS.mount(IDBFS, {autoPersist: true}, kOwnFolder);
    addRunDependency(kOwnFolder);
    FS.syncfs(true, (error) => {
        if (error) console.warn("This browser keeps nothing:", error);
        removeRunDependency(kOwnFolder);
    });
});
