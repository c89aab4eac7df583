// Requests and lines. All of them go to the server that the page came from, and nowhere else.
const joined = (parts) => {
    const all = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
    parts.reduce((at, part) => (all.set(part, at), at + part.length), 0);
    return all;
};

const Requests = {
    kPatience: 60000,  // milliseconds without a byte
    kReport: 50,
    running: new Map(),

    // `lines` are headers, each with a tab between name and value. With a body it is a POST.
    async start(number, url, lines, body, fStreamed, most, fAgain = false) {
        const stop = new AbortController();
        const headers = lines.split("\n").filter(Boolean).map((line) => line.split("\t"));
        const asked = {method: body ? "POST" : "GET", headers, body};
        this.running.set(number, stop);
        let patience;
        const wait = () => {
            clearTimeout(patience);
            patience = setTimeout(() => stop.abort(new Error("The server has stopped answering")), this.kPatience);
        };
        let given = 0;
        const end = (status, text, bytes) => this.running.delete(number) && withBytes(
            bytes, (place, size) => withBytes(text, (at) => _web_answered(number, status, at, place, size)));
        try {
            wait();
            // What may be kept, the program keeps itself. What lies beside the page (localworld/page), the browser keeps,
            // also that it was missing, or what some servers send in place of it: then it is asked for anew.
            const fBeside = url.startsWith(new URL(".", location).href);
            const cache = !fBeside ? "no-store" : fAgain ? "reload" : "force-cache";
            const reply = await fetch(addressOf(url), {...asked, signal: stop.signal, cache});
            const fThere = reply.ok && !reply.headers.get("Content-Type")?.startsWith("text/html");
            if (fBeside && !fThere && !fAgain) return this.start(number, url, lines, body, fStreamed, most, true);
            const parts = [];
            // Of what comes packed, nobody tells how much it will be.
            const total = reply.headers.has("Content-Encoding") ? 0 : Number(reply.headers.get("Content-Length"));
            let loaded = 0, reported = performance.now();
            for (const reader = reply.body?.getReader(); reader;) {
                wait();
                const {done, value} = await reader.read();
                if (done) break;
                parts.push(value);
                loaded += value.length;
                if (loaded > most) throw new Error("More came than was asked for");
                if (performance.now() - reported < this.kReport) continue;
                reported = performance.now();
                const news = fStreamed && reply.status === 200 ? parts.slice(given) : [];
                given = parts.length;
                withBytes(joined(news), (place, size) => _web_loaded(number, loaded, total, place, size));
            }
            const told = [...reply.headers].map(([name, value]) => name + ": " + value + "\n").join("");
            end(reply.status, told, joined(parts));
        } catch (error) {
            // A phone that slept has ended it, or it went out on a connection that was dead already.
            const fBroken = error instanceof TypeError && this.running.get(number) === stop;
            if (fBroken && !body && !(fStreamed && given) && !fAgain) {
                return this.start(number, url, lines, body, fStreamed, most, true);
            }
            end(0, String(error.message ?? error), new Uint8Array());
        } finally {
            clearTimeout(patience);
            stop.abort();  // what still comes is for nobody, and would keep a connection busy
        }
    },

    cancel(number) {
        const stop = this.running.get(number);
        this.running.delete(number);
        stop?.abort();
    },
};

const Lines = {
    kQuiet: 10000,  // milliseconds until a line that says nothing is asked whether it lives
    kPatience: 6000,
    open: new Map(),

    connect(number) {
        const line = new WebSocket(location.origin.replace(/^http/, "ws") + "/line");
        line.binaryType = "arraybuffer";
        this.open.set(number, line);
        line.onopen = () => {
            line.fOpened = true;
            this.hears(number, line);
            _web_line_opened(number);
        };
        line.onmessage = (message) => {
            this.hears(number, line);
            const bytes = new Uint8Array(message.data);
            if (bytes.length) withBytes(bytes, (place, size) => _web_line_received(number, place, size));
        };
        line.onclose = () => this.end(number, line);
    },

    // Browsers don't notice when a line dies, as where a phone leaves its network. The server answers an empty text
    // with another.
    hears(number, line) {
        clearTimeout(line.waiting);
        line.waiting = setTimeout(() => this.ask(number, line), this.kQuiet);
    },
    ask(number, line) {
        if (line.readyState !== WebSocket.OPEN) return;
        clearTimeout(line.waiting);
        line.send("");
        line.waiting = setTimeout(() => this.end(number, line), this.kPatience);
    },
    askAll() {
        for (const [number, line] of this.open) this.ask(number, line);
    },

    end(number, line) {
        if (this.open.get(number) !== line) return;
        this.close(number);
        _web_line_closed(number, !!line.fOpened);
    },

    send(number, bytes) {
        const line = this.open.get(number);
        if (line?.readyState === WebSocket.OPEN) line.send(bytes);
    },

    closeAll() {
        for (const number of this.open.keys()) this.close(number);
    },
    // What was sent before still goes out.
    close(number) {
        const line = this.open.get(number);
        this.open.delete(number);
        clearTimeout(line?.waiting);
        line?.close();
    },
};
