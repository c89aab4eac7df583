// Writes, taps and goes back in the page as people do on phones and computers. tools/web/checks.js plays it.
const {Browser} = require("./browser.js");
const {is} = require("./harness.js");
const {setTimeout: pause} = require("node:timers/promises");

class Hand extends Browser {
    async tapOn(name) {
        await this.tap(...await this.find(name));
        await pause(300);
    }
    // The browser here has none of its own: the page sees what one would leave.
    async keyboard(height) {
        await this.run(`Object.defineProperty(visualViewport, "height",
            {get: () => innerHeight - ${height}, configurable: true}); visualViewport.dispatchEvent(new Event("resize"))`);
        await pause(700);  // what it covered takes no taps at once
    }
    // What an input method is at work on. It may take a stretch of the text for that.
    async compose(text, from, to) {
        const stretch = from === undefined ? {} : {replacementStart: from, replacementEnd: to};
        await this.send("Input.imeSetComposition", {text, selectionStart: text.length, selectionEnd: text.length, ...stretch});
    }
    async insert(text) {
        await this.send("Input.insertText", {text});
    }
    // What the program has, as long as the browser's own field has the same.
    async written() {
        await pause(100);
        return this.run(`Keys.field.value === Keys.text ? Keys.text : Keys.text + " and " + Keys.field.value`);
    }
    async enter() {
        await this.tapOn("Play as a guest");
        await this.tapOn("male2");
        await this.tapOn("I will");
        await pause(1000);
    }
}

const kEvents = [
    ["Korean", "한", async (b) => { for (const part of "ㅎ하한") await b.compose(part); await b.insert("한"); }],
    ["Japanese", "한日本", async (b) => { for (const part of ["に", "にほ", "日本"]) await b.compose(part); await b.insert("日本"); }],
    ["a word corrected", "한日本the ", async (b) => { await b.insert("teh"); await b.compose("the", 3, 6); await b.insert("the "); }],
    ["over a selection", "한é😀the ", async (b) => { await b.run("Keys.field.setSelectionRange(1, 3)"); await pause(100); await b.insert("é😀"); }],
    ["Backspace", "한éthe ", (b) => b.key("Backspace")],
    ["all taken back", "", (b) => b.run(`document.execCommand("selectAll"), document.execCommand("delete")`)],
    ["Hebrew, whose beginning is on the right", "שלבום", async (b) => {
        await b.insert("שלום");
        for (const key of ["Home", "Left", "Left"]) await b.key(key);
        await b.insert("ב");
    }],
    ["a family goes at once", "", async (b) => {
        await b.run(`document.execCommand("selectAll")`);
        await b.insert("👩‍👩‍👧‍👦");
        await b.key("Backspace");
    }],
    ["keys", "abc", (b) => b.text("abc")],
];

async function writing(b, {page}) {
    await b.open(page);
    await b.tapOn("nameField");
    for (const [what, expected, write] of kEvents) await write(b), is(what, await b.written(), expected);
    await b.enter();
    for (const name of ["Account", "Keep your character", "textinputPassword"]) await b.tapOn(name);
    await b.text("marmalade");
    is("A password where words stood", await b.written(), "marmalade");

    const tabs = async () => (await b.send("Target.getTargets", {}, null)).targetInfos.length, before = await tabs();
    for (const type of ["dragEnter", "dragOver", "drop"]) {
        const data = {items: [], files: [__filename], dragOperationsMask: 1};
        await b.send("Input.dispatchDragEvent", {type, x: 600, y: 400, data});
    }
    await pause(500);
    is("No file that is dropped there takes the game's place", await tabs(), before);
    b.sharpness = 2;
    await b.resize(b.width, b.height);
    const isFine = () => b.run("Canvas.element.width === 2 * Canvas.element.clientWidth");
    await b.until(isFine, "On a finer screen the picture isn't finer", 5000);
}

// On a phone that is held upright.
async function thumbs(b, {page}) {
    await b.open(page);
    await b.tapOn("nameField");
    await b.keyboard(336);
    is("The picture stands while he writes", (await b.run("Canvas.matrix")).slice(0, 4), "1,0,0,1");
    for (const [what, expected, write] of kEvents) await write(b), is(what, await b.written(), expected);
    is("The keyboard is for addresses", await b.run("Keys.field.inputMode"), "email");
    const place = await b.find("nameField");
    is("A finger held there is the browser's", await b.run(`document.elementFromPoint(${place}) === Keys.field`), true);
    await b.tapOn("passwordField");
    is("No keyboard learns passwords", await b.run("document.activeElement.type"), "password");
    await b.insert("secret");
    await b.tapOn("nameField");
    is("None stays in the page", await b.run("Keys.fields.secret.value"), "");
    await b.keyboard(0);
    is("The picture lies again", await b.run("Canvas.matrix"), "0,1,-1,0,390,0");
    await b.enter();
    await b.run(`Canvas.element.dispatchEvent(new Event("contextrestored"))`);  // it has slept
    await pause(500);
    is("Small letters have made way for larger ones", await b.run(`/you are at/i.test(inspect("tree"))`), false);

    for (const name of ["Account", "Keep your character"]) await b.tapOn(name);
    const [x, y] = await b.find("textinputEmail");
    await b.send("Input.dispatchTouchEvent", {type: "touchStart", touchPoints: [{x, y}]});
    await b.keyboard(336);
    await b.send("Input.dispatchTouchEvent", {type: "touchEnd", touchPoints: []});
    is("The keyboard came while he pressed: that was a tap", await b.written(), "");
    await b.tapOn("Save");
    for (const part of ["a", "an"]) await b.compose(part);
    await pause(100);
    is("What to write there isn't part of it", await b.run("Keys.text"), "an");
    await b.run("history.back()");
    await pause(700);
    is("The keyboard goes with the window", await b.run("document.activeElement === document.body"), true);
    await b.keyboard(0);
    await b.tapOn("chat");
    await b.keyboard(336);
    await b.compose("Hello");
    await b.key("Enter");
    is("Sent", await b.written(), "");
    is("and still there to write on", await b.run("document.activeElement === Keys.field"), true);
}

async function fingers(b, {page}) {
    await b.open(page);
    const touch = (type, ...touchPoints) => b.send("Input.dispatchTouchEvent", {type, touchPoints});
    const [x, y] = await b.find("Play as a guest");
    await touch("touchStart", {x, y});
    await touch("touchCancel");
    await pause(500);
    is("A call came: that was no tap", await b.run("!placeOf('Play as a guest')"), false);
    await b.enter();
    await b.tapOn("Account");
    await b.run("history.back()");
    await pause(700);
    is("Back closes the menu", await b.run("!placeOf('Sign out')"), true);
    await b.run("history.back()");
    await pause(700);
    is("Twice back is still in the game", await b.run("!!placeOf('Account')"), true);
    for (const away of [40, 80, 120, 160]) {
        await touch(away === 40 ? "touchStart" : "touchMove", {x: 400 - away, y: 200, id: 0}, {x: 400 + away, y: 200, id: 1});
    }
    await touch("touchEnd");
    is("The page itself stays", await b.run("[visualViewport.scale, scrollX, scrollY]"), "1,0,0");
}

module.exports = {Hand, writing, thumbs, fingers};
