// The sister world's page has its own name, picture and colours before the program has come.
if (/[?&]dazmora\b/.test(location.search)) {
    document.title = "Dazmora";
    document.documentElement.className = "dazmora";
    document.querySelector("meta[name=theme-color]").content = "#0a2233";
    document.querySelector("link[rel=manifest]").href = "dazmora.json";
    for (const icon of document.querySelectorAll("link[rel$=icon]")) icon.href = "dazmora.png";
}
