#include "client/assets/ArtLibrary.h"

#include <filesystem>
#include <map>
#include <set>

#include "client/diag/Output.h"
#include "runtime/Clip.h"
#include "runtime/Files.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

namespace {

struct ArtEntry {
    std::string file, symbol;  // no symbol: the whole file
    Point size;
};

std::string artFolder() {
    return Files::shippedFolder() + "/art/";
}

std::map<std::string, ArtEntry, std::less<>> readArtIndex() {
    std::map<std::string, ArtEntry, std::less<>> index;
    for (std::string folder : {"toolkit/", "screens/"}) {
        std::string text = Files::readAnywhere(artFolder() + folder + "index.json").value_or("");
        Json json = Json::parse(text);
        if (!json.isObject()) Output::error("No index of art in " + folder);
        for (const Json::Member& member : json.members()) {
            const Json& entry = member.value;
            std::string file = std::filesystem::path(folder + entry["file"].text()).lexically_normal().string();
            index[member.name] = {file, entry["symbol"].text(), {entry["width"].number(), entry["height"].number()}};
        }
    }
    return index;
}

const std::map<std::string, ArtEntry, std::less<>>& artIndex() {
    static const auto index = readArtIndex();
    return index;
}

Ref<DisplayObject> missingArt(std::string_view name) {
    static std::set<std::string, std::less<>> told;
    if (told.emplace(name).second) Output::warn("No art is called " + std::string(name));
    auto box = make<Clip>();
    box->graphics().beginFill(0xFF00FF);
    box->graphics().drawRect(0, 0, 16, 16);
    return box;
}

}  // namespace

Ref<DisplayObject> ArtLibrary::create(std::string_view name) {
    auto found = artIndex().find(name);
    if (found == artIndex().end()) return missingArt(name);
    MoviePtr file = movie(found->second.file);
    if (found->second.symbol.empty()) return file->create();
    Ref<DisplayObject> object = file->create(found->second.symbol);
    return object ? object : missingArt(name);
}

bool ArtLibrary::has(std::string_view name) {
    return artIndex().contains(name);
}

Point ArtLibrary::size(std::string_view name) {
    auto found = artIndex().find(name);
    return found == artIndex().end() ? Point() : found->second.size;
}

std::vector<std::string> ArtLibrary::names() {
    std::vector<std::string> all;
    for (const auto& [name, entry] : artIndex()) all.push_back(name);
    return all;
}

MoviePtr ArtLibrary::movie(const std::string& file) {
    static std::map<std::string, MoviePtr> movies;
    MoviePtr& movie = movies[file];
    if (!movie) movie = Movie::parse(Files::readAnywhere(artFolder() + file).value_or(""), artFolder() + file);
    return movie;
}

}  // namespace zantalia
