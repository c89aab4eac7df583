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
        if (event.target.tagName === "SCRIPT") tell("Not all of this page has arrived.");
        else if (event.message && !window.inspect) tell("This browser is too old. Newer ones can play Zantalia.");
    }, true);
    if (!window.WebAssembly) tell("This browser can't play Zantalia, or isn't allowed to.");
})();
