// The program for browsers: its page, and what letters look like, which it asks for when it first needs them.
#include <algorithm>
#include <filesystem>

#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Start.h"
#include "localworld/answers/WebPage.h"

namespace localworld {
namespace {

namespace fs = std::filesystem;
using runtime::HttpQuery;
using runtime::HttpReply;

constexpr std::string_view kPage = "/play/", kLetters = "letters/", kIndex = "index.html";
constexpr const char *kPacked = ".gz", *kBytes = "application/octet-stream";
constexpr const char* kSister = "dazmora";  // the option that chooses the town

// None for what nobody is meant to load, such as the names of the program's functions.
const char* webTypeOf(const std::string& name) {
    constexpr std::pair<const char*, const char*> kTypes[] = {
        {".html", "text/html; charset=utf-8"},
        {".js", "text/javascript; charset=utf-8"},
        {".wasm", "application/wasm"},
        {".json", "application/json"},
        {".png", "image/png"},
        {".pack", kBytes}};
    const auto type = std::ranges::find_if(kTypes, [&](const auto& one) { return name.ends_with(one.first); });
    return type == std::end(kTypes) ? nullptr : type->second;
}

// One that lies in a folder itself: no path leads elsewhere.
bool isFileName(const std::string& name) {
    return !name.empty() && name[0] != '.' && std::ranges::all_of(name, [](char c) {
        return std::isalnum(std::uint8_t(c)) || c == '.' || c == '-' || c == '_';
    });
}

// The browser keeps it, and asks each time whether it is still the same.
HttpReply keptFile(const HttpQuery& query, const fs::path& path, const char* type) {
    std::error_code none;
    if (!fs::is_regular_file(path, none)) return {404, ""};
    HttpReply reply(200, "", type);
    reply.file = path;
    const std::int64_t written = fs::last_write_time(path, none).time_since_epoch().count();
    const std::string version = std::to_string(written) + "-" + std::to_string(fs::file_size(path, none));
    reply = unlessKept(query, std::move(reply), version);
    reply.setHeader("Cache-Control", "no-cache");
    return reply;
}

// Each town has a page of its own, at the address by which this one was asked for: the browser keeps their things
// apart.
HttpReply sisterPage(const World& world, const HttpQuery& query) {
    const Texts& texts = world.texts();
    const int port = world.sisterPort ? world.sisterPort() : 0;
    if (!port) return webPage(texts.text("web.sister.title"), texts.text("web.sister.text"));
    std::string host = query.header("Host");
    host.resize(std::min(host.find(':', host.starts_with('[') ? host.find(']') : 0), host.size()));
    HttpReply moved(302, "");
    moved.setHeader("Location", "http://" + (host.empty() ? "127.0.0.1" : host) + ":" + std::to_string(port) +
                                    query.url.substr(query.url.find(kPage)));
    return moved;
}

// What the page may do. Older browsers don't take its own WebSockets for its own.
std::string policyFor(const HttpQuery& query) {
    const std::string host = query.header("Host");
    return "default-src 'self'; script-src 'self' 'wasm-unsafe-eval'; style-src 'self' 'unsafe-inline'; "
           "img-src 'self' data:; connect-src 'self' " +
           (host.empty() ? "" : "ws://" + host + " wss://" + host) +
           "; object-src 'none'; base-uri 'none'; form-action 'self'; frame-ancestors 'none'";
}

// While the program is built anew, the packed file may still be that of the last time.
bool isPackedAnew(const std::string& path) {
    std::error_code none;
    const auto written = fs::last_write_time(path, none);
    return !none && fs::last_write_time(path + kPacked, none) >= written && !none;
}

HttpReply webEdition(const World& world, const HttpQuery& query) {
    std::string name = query.path().substr(kPage.size());
    if (name.empty()) name = kIndex;
    const bool fLetters = name.starts_with(kLetters);
    const char* type = fLetters ? kBytes : webTypeOf(name);
    if (!isFileName(name.substr(fLetters ? kLetters.size() : 0)) || !type) return {404, ""};
    if (name == kIndex) {
        const auto options = query.variables();
        const bool fSister = std::ranges::count(options, kSister, [](const auto& one) { return one.first; });
        if (fSister != world.isDazmora()) return sisterPage(world, query);
    }
    const std::string path = world.pageFolder + "/" + name;
    const bool fPacked = query.header("Accept-Encoding").find("gzip") != std::string::npos && isPackedAnew(path);
    HttpReply reply = keptFile(query, fPacked ? path + kPacked : path, type);
    if (fPacked) reply.setHeader("Content-Encoding", "gzip");
    if (reply.status == 404 && name == kIndex) {
        reply = webPage(world.texts().text("web.none.title"), world.texts().text("web.none.text"));
        reply.status = 404;
        return reply;
    }
    reply.setHeader("Vary", "Accept-Encoding");
    reply.setHeader("Content-Security-Policy", policyFor(query));
    return reply;
}

// Whoever types the address may leave out its end.
HttpReply wholeAddress(const HttpQuery& query) {
    HttpReply moved(302, "");
    moved.setHeader("Location", std::string(kPage) + query.url.substr(std::min(query.url.find('?'), query.url.size())));
    return moved;
}

const World::Entry kWebEdition([](World& world) {
    world.on(std::string(kPage), [&world](const HttpQuery& query) { return webEdition(world, query); });
    world.on("/play", &wholeAddress);
    // Browsers ask for it with every other page.
    world.on("/favicon.ico", [&world](const HttpQuery& query) {
        const std::string icon = world.isDazmora() ? "/dazmora.png" : "/icon.png";
        return keptFile(query, world.pageFolder + icon, webTypeOf(icon));
    });
});

}  // namespace
}  // namespace localworld
