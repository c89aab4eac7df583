// The world inside the player's own page, for him alone: the client finds it where it always does.
#include <emscripten.h>

#include <filesystem>

#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Files.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/web/Taken.h"

using localworld::World;
using runtime::HttpRequest;

EM_JS(void, content_answers, (), { Content.answers(); });
EM_JS(char*, content_missed, (), { return stringToNewUTF8(Content.missed()); });
EM_JS(char*, content_address, (const char* name), { return stringToNewUTF8(Content.addressOf(UTF8ToString(name))); });
EM_JS(void, unpacked, (const char* bytes, int size), { Packed.unpacked = bytesAt(bytes, size); });
EM_JS(void, content_came, (const char* name, const char* bytes, int size),
      { Content.keep(UTF8ToString(name), bytesAt(bytes, size)); });
EM_JS(void, content_fails, (const char* name, bool fGone), { Content.fails(UTF8ToString(name), fGone); });
EM_JS(void, page_came, (int number, const char* type, const char* bytes, int size),
      { Pages.came(number, UTF8ToString(type), bytesAt(bytes, size)); });
EM_JS(char*, page_address, (), { return stringToNewUTF8(location.origin + location.pathname); });

static constexpr double kPause = 3000;  // milliseconds, before a file is asked for again

// Rooms, pictures and sounds lie beside the page. What the world looks for in vain is fetched, and it answers anew.
static void ask(World& world, const runtime::HttpQuery& query, const runtime::HttpAnswer& answer,
                double pause = kPause) {
    if (query.method == runtime::HttpMethod::Post) return answer(world.answer(query));  // nothing is done twice
    content_answers();
    runtime::HttpReply reply = world.answer(query);
    const std::string name = runtime::taken(content_missed());
    if (name.empty()) return answer(std::move(reply));
    const auto request = runtime::make<HttpRequest>(runtime::taken(content_address(name.c_str())));
    request->listen("complete", request.get(), [&world, query, answer, name, r = request.get()] {
        content_came(name.c_str(), r->bytes().data(), int(r->bytes().size()));
        ask(world, query, answer);
    });
    request->listen("ioError", request.get(), [&world, query, answer, name, pause, r = request.get()] {
        constexpr int kTooLate = 408, kTooMany = 429;  // these pass
        const int status = r->reply().status;
        const bool fGone = status >= 400 && status < 500 && status != kTooLate && status != kTooMany;
        content_fails(name.c_str(), fGone);
        if (fGone) return answer(r->reply());
        // The client knows nothing of that line, which seems to be the one to the world: it would give up in the end.
        // Servers that count also count what they refuse: asked as often again, they would refuse it for ever.
        const double next = status == kTooMany ? 2 * pause : pause;
        runtime::Loop::get().callAt(runtime::Clock::now() + pause,
                                    {&world, [&world, query, answer, next] { ask(world, query, answer, next); }});
    });
    request->startUnattended();
}

extern "C" EMSCRIPTEN_KEEPALIVE void ask_page(int number, const char* address, const char* form, bool fPost) {
    const auto request =
        runtime::make<HttpRequest>(address, fPost ? runtime::HttpMethod::Post : runtime::HttpMethod::Get);
    if (fPost) request->setBody(form, "application/x-www-form-urlencoded");
    for (const char* end : {"complete", "ioError"}) {
        request->listen(end, request.get(), [number, r = request.get()] {
            page_came(number, r->reply().header("Content-Type").c_str(), r->bytes().data(), int(r->bytes().size()));
        });
    }
    request->startUnattended();
}

// For what the page can't wait for: browsers unpack only what comes in its own time.
extern "C" EMSCRIPTEN_KEEPALIVE bool unpack(const char* packed, int size) {
    constexpr int kHeader = 10;
    if (size < kHeader) return false;
    const auto bytes = runtime::inflate({packed + kHeader, std::size_t(size) - kHeader}, runtime::Deflated::Raw);
    if (bytes) unpacked(bytes->data(), int(bytes->size()));
    return bytes.has_value();
}

static constexpr int portOf(bool fDazmora) { return fDazmora ? World::kDazmoraPort : World::kWebPort; }

static std::string folder;  // before the client chooses its own
static runtime::Ref<runtime::Server> door;
static std::vector<std::pair<runtime::HttpQuery, runtime::HttpAnswer>> waiting;
static runtime::Ref<World> world;

// Before the client begins. The world takes a while to open: there is a first picture before it does, and whoever asks
// for it waits.
extern "C" EMSCRIPTEN_KEEPALIVE void open_door(bool fDazmora) {
    folder = runtime::Files::folder() + (fDazmora ? "/dazmora" : "");
    runtime::FileCache::fNeeded = false;  // the browser keeps what lies beside the page
    door = runtime::Server::http(runtime::Reach::Here, "127.0.0.1", portOf(fDazmora),
                                 [](const auto& query, const auto& answer) { waiting.emplace_back(query, answer); });
}

extern "C" EMSCRIPTEN_KEEPALIVE void open_world(bool fDazmora) {
    const std::string content = runtime::Files::shippedFolder() + "/content";
    const int port = portOf(fDazmora);
    std::filesystem::create_directories(folder);
    runtime::HttpService service = [](const auto& query, const auto& answer) { ask(*world, query, answer); };
    door = nullptr;
    try {
        world = runtime::make<World>(
            content, folder + "/localworld.db", fDazmora ? World::Town::Dazmora : World::Town::Zantalia,
            runtime::taken(page_address()) + (fDazmora ? "?dazmora" : ""));
        world->web = service;
        world->serve(runtime::Reach::Here, port, port + 1);
    } catch (const localworld::Store::Error& error) {
        runtime::logError(error.what());
        const std::string text = localworld::Texts(content, "").text("boot.stop.page");
        const runtime::Json why = runtime::Json::object({{"action", "stop"}, {"text", text}});
        service = [why](const auto&, const auto& answer) { answer({200, why.write(), "application/json"}); };
        door = runtime::Server::http(runtime::Reach::Here, "127.0.0.1", port, service);
    }
    for (const auto& [query, answer] : std::exchange(waiting, {})) service(query, answer);
}

extern "C" EMSCRIPTEN_KEEPALIVE void end_world() {
    if (world) world->end();
}
