#include "client/assets/ArtLibrary.h"

#include <filesystem>
#include <map>
#include <set>

#include "client/assets/Night.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/ListFile.h"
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
    bool fKeep;                // the drawing's own origin and size
    mutable double scale = 0;  // to the name's size; 0: not measured yet
};

std::string artFolder() { return Files::shippedFolder() + "/art/"; }

std::map<std::string, ArtEntry, std::less<>> readArtIndex() {
    std::map<std::string, ArtEntry, std::less<>> index;
    std::set<std::string> folders;
    std::error_code error;
    for (const auto& found : std::filesystem::directory_iterator(artFolder(), error)) {
        if (exists(found.path() / "index.json")) folders.insert(found.path().filename().string() + "/");
    }
    if (folders.empty()) Output::error("No art in " + artFolder());
    for (const std::string& folder : folders) {
        const Json json = readListFile(artFolder() + folder + "index.json");
        if (json.isList()) Output::error("No index of art in " + folder);
        for (const Json::Member& member : json.members()) {
            const Json& entry = member.value;
            if (index.contains(member.name)) Output::error("Two drawings are called " + member.name);
            std::string file = std::filesystem::path(folder + entry["file"].text()).lexically_normal().string();
            index[member.name] = {
                file,
                entry["symbol"].text(),
                {entry["width"].number(), entry["height"].number()},
                entry["keep"].flag()};
        }
    }
    return index;
}

const std::map<std::string, ArtEntry, std::less<>>& artIndex() {
    static const auto index = readArtIndex();
    return index;
}

// The sister world has some drawings of its own. None: nobody has drawn that.
const ArtEntry* entryOf(std::string_view name) {
    auto found = artIndex().end();
    if (Kworld::current().fDazmora()) found = artIndex().find(std::string(name) + "_dazmora");
    if (found == artIndex().end()) found = artIndex().find(name);
    return found == artIndex().end() ? nullptr : &found->second;
}

// One drawing serves names of several sizes. What differs otherwise is a glow or shadow beside the drawing.
double scaleFor(const Rect& drawn, Point size) {
    if (drawn.isEmpty() || size.x <= 0 || size.y <= 0) return 1;
    double across = size.x / drawn.width, down = size.y / drawn.height;
    bool fFromCorner = std::abs(drawn.x) < 1.4 && std::abs(drawn.y) < 1.4;
    return fFromCorner && std::abs(across - 1) > 0.08 && std::abs(across - down) < 0.05 * across ? across : 1;
}

using Movies = std::map<std::pair<const Kworld*, std::string>, MoviePtr>;

Movies& movies() {
    static Movies movies;
    return movies;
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
    const ArtEntry* found = entryOf(name);
    if (!found) return missingArt(name);
    const ArtEntry& entry = *found;
    MoviePtr file = movie(entry.file);
    if (entry.symbol.empty()) return file->create();
    if (entry.scale == 0) {
        Ref<DisplayObject> object = file->create(entry.symbol);
        if (!object) return missingArt(name);
        entry.scale = entry.fKeep ? 1 : scaleFor(object->localBounds(), entry.size);
        if (entry.scale == 1) return object;
    }
    return file->create(entry.symbol, Matrix::scaling(entry.scale, entry.scale));
}

bool ArtLibrary::has(std::string_view name) { return artIndex().contains(name); }

Point ArtLibrary::size(std::string_view name) {
    const ArtEntry* found = entryOf(name);
    return found ? found->size : Point();
}

std::vector<std::string> ArtLibrary::names() {
    std::vector<std::string> all;
    for (const auto& [name, entry] : artIndex()) all.push_back(name);
    return all;
}

MoviePtr ArtLibrary::movie(const std::string& file) {
    MoviePtr& movie = movies()[{&Kworld::current(), file}];
    const std::string path = artFolder() + file;
    if (!movie) movie = Night::movie(Movie::parse(Files::readAnywhere(path).value_or(""), path), path);
    return movie;
}

void ArtLibrary::forget(std::string_view name) {
    if (const ArtEntry* found = entryOf(name)) movies().erase({&Kworld::current(), found->file});
}

}  // namespace zantalia
