// The world inside the player's own page, for him alone: the client finds it where it always does.
#include <filesystem>

#include "localworld/World.h"
#include "runtime/Files.h"
#include "runtime/HttpRequest.h"
#include "runtime/Network.h"

using runtime::HttpRequest;

// Rooms, pictures and sounds lie beside the page.
static void fetchFile(const runtime::HttpQuery& query, const runtime::HttpAnswer& answer) {
    std::string path = query.path();
    for (const std::string_view prefix : {"/cdn/", "/image/"}) {
        if (path.starts_with(prefix)) path.erase(0, prefix.size() - 1);
    }
    const auto request = runtime::make<HttpRequest>("content" + path);
    const auto reply = [r = request.get(), answer] { answer(r->reply()); };
    request->listen("complete", request.get(), reply);
    request->listen("ioError", request.get(), reply);
    request->startUnattended();
}

// The page calls it before the client begins.
extern "C" void open_world() {
    const std::string& folder = runtime::Files::folder();
    std::filesystem::create_directories(folder);
    using localworld::World;
    static const auto world =
        runtime::make<World>(runtime::Files::shippedFolder() + "/../content", folder + "/localworld.db");
    world->elsewhere = &fetchFile;
    world->serve(runtime::Reach::Here);
}
