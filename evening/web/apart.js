// Node can't copy a running program, but all that a program knows lies in its memory. What is played apart is played
// there, and afterwards the memory is as it was. Who plays beside it is a thread that begins with a copy of it.
const Threads = require("worker_threads");
const Apart = {
    program: Threads.workerData?.program ?? new WebAssembly.Module(require("fs").readFileSync(__filename + ".wasm")),
    depth: 0,
    status: undefined,  // of who has ended by himself
    lines: [],

    play(place) {
        const memory = HEAPU8.slice(), stack = stackSave(), files = [...FS.streams], lines = this.lines.length;
        for (const file of files) if (file) ++file.shared.refcnt;  // they stay open, whoever closes them there
        let words;
        ++this.depth;
        try {
            words = UTF8ToString(_web_play(place));
        } catch (error) {
            words = this.status === undefined ? this.wordsOf(error) : this.status ? "It ended too early" : "";
            this.status = undefined;
        }
        --this.depth;
        for (const {thread} of this.lines.splice(lines)) thread.terminate();
        for (const file of FS.streams) if (file && !files.includes(file)) FS.close(file);
        for (const file of files) if (file) --file.shared.refcnt;
        FS.streams.splice(0, FS.streams.length, ...files);
        HEAPU8.set(memory);
        HEAPU8.fill(0, memory.length);
        stackRestore(stack);
        return words;
    },

    // Where something is played apart, only that ends: by a trap, which nothing in the program can catch.
    end(status, error) {
        if (this.depth === 0) {
            if (!(error instanceof ExitStatus)) fs.writeSync(2, this.wordsOf(error) + "\n");
            if (Threads.workerData) this.say(0, null);
            process.exit(status);
        }
        this.status = status;
        ___trap();
    },

    begin(play) {
        const {port1: port, port2: other} = new Threads.MessageChannel();
        const said = new Int32Array(new SharedArrayBuffer(4)), memory = HEAPU8.slice();
        const workerData = {program: this.program, memory, stack: stackSave(), play, line: {port: other, said}};
        const thread = new Threads.Worker(__filename, {workerData, transferList: [other, memory.buffer]});
        return this.lines.push({port, said, thread}) - 1;
    },

    goOn({memory, stack, play, line}) {
        this.lines.push(line);
        wasmMemory.grow((memory.length - HEAPU8.length) / 65536);
        updateMemoryViews();
        HEAPU8.set(memory);
        stackRestore(stack);
        try {
            _web_play_beside(play, 0);
        } catch (error) {
            this.end(1, error);
        }
    },

    wordsOf: (error) => String(error.stack ?? error),

    // `said` counts what both have said, for who waits.
    say(line, bytes) {
        const {port, said} = this.lines[line];
        port.postMessage(bytes);
        Atomics.add(said, 0, 1);
        Atomics.notify(said, 0);
    },

    hear(line, size) {
        const {port, said} = this.lines[line];
        for (;;) {
            const count = Atomics.load(said, 0), heard = Threads.receiveMessageOnPort(port);
            if (!heard) {
                Atomics.wait(said, 0, count);
                continue;
            }
            if (!heard.message) return 0;
            const place = _malloc(heard.message.length);
            HEAPU8.set(heard.message, place);
            HEAP32[size >> 2] = heard.message.length;
            return place;
        }
    },

    // Commands name the desktop's program, and mean this one.
    run(place) {
        const words = [];
        for (let at = place >> 2; HEAPU32[at]; ++at)
            words.push(UTF8ToString(HEAPU32[at]).replace(/^build\/release\/evening/, __filename));
        return require("child_process").spawnSync(words[0], words.slice(1), {stdio: "inherit"}).status ?? 1;
    },
};

process.env.TZ = "UTC";  // as main() has it: here node is asked
Module.instantiateWasm = (imports, receive) => receive(new WebAssembly.Instance(Apart.program, imports));
(Module.preRun ??= []).push(() => quit_ = (status, error) => Apart.end(status, error));
if (Threads.workerData) {
    Module.noInitialRun = true;
    Module.onRuntimeInitialized = () => Apart.goOn(Threads.workerData);
}
