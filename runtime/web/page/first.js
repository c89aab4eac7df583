// Says why the program doesn't begin, in words that the oldest browser understands.
(function () {
    function tell(text) {
        var note = document.getElementById("note"), button = document.createElement("button");
        note.textContent = text;
        button.textContent = "Try again";
        button.onclick = function () { location.reload(); };
        note.appendChild(button);
    }
    addEventListener("error", function (event) {
        // Some servers send a page of their own in place of a missing file. All that a script here is written in, a
        // browser knows that has this function.
        var fGarbled = event.error && event.error.name === "SyntaxError" && Object.hasOwn;
        if (event.target.tagName === "SCRIPT" || fGarbled) tell("Not all of this page has arrived.");
        else if (event.message && !window.inspect) tell("This browser is too old. Newer ones can play Zantalia.");
    }, true);
    // A line may die without a word. What still comes begins nevertheless, and nothing does before somebody looks.
    var come = 0, watch = setInterval(function () {
        var bar = document.querySelector("#note progress"), now = bar && bar.come || 0;
        if (document.hidden) return come = -1;
        if (bar && now > come) return come = now;
        clearInterval(watch);
        if (bar && !(window.inspect && inspect("tree"))) tell("Not all of this page has arrived.");
    }, 60000);
    if (!window.WebAssembly) tell("This browser can't play Zantalia, or isn't allowed to.");
    if (location.protocol === "file:") {
        window.stop();
        tell("This page needs a web server, also on your own computer: " +
            "python3 -m http.server in its folder, then http://localhost:8000");
    }
})();
