#include "client/model/PhotoCache.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "runtime/Bitmap.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Files.h"
#include "runtime/Pictures.h"

namespace zantalia {

using runtime::Bitmap;
using runtime::Files;

// Whoever comes back finds his own, also when his sister has played here meanwhile. She finds hers.
PhotoCache& PhotoCache::instance() {
    static auto& cache = *new PhotoCache;
    const int userid = Interface::userID();
    if (std::exchange(cache.owner_, userid) != userid) cache.load();
    return cache;
}

// Another window may put some into his album before he is back.
void PhotoCache::reset() { instance() = {}; }

static const PlayerReset::Entry kForgetPhotos(&PhotoCache::reset);

// --- what the device keeps ---

// In another town his number is somebody else's.
static std::string folderOf(int userid) {
    return "photos/" + runtime::urlEncode(TownMemory::name(std::to_string(userid))) + "/";
}

void PhotoCache::load() {
    pictures_.clear();
    std::vector<Files::Entry> files = Files::list(folderOf(owner_));
    std::ranges::sort(files, {}, [](const Files::Entry& file) { return file.name.substr(file.name.rfind('_') + 1); });
    for (const Files::Entry& file : files) {
        const auto pixels = runtime::decodePicture(Files::read(folderOf(owner_) + file.name).value_or(""));
        if (!pixels) continue;
        pictures_.push_back(runtime::make<Bitmap>(pixels));
        pictures_.back()->setName(file.name);
    }
}

// --- the pictures ---

void PhotoCache::addPicture(Ref<Bitmap> picture, int placeidWhereTaken) {
    if (isFull()) remove({pictures_.front()});
    picture->setName("photo_" + std::to_string(placeidWhereTaken) + "_" + std::to_string(runtime::Clock::date()));
    const std::string file = folderOf(owner_) + picture->name(), png = runtime::encodePng(*picture->pixels());
    runtime::FileCache::makeRoomFor([&] {
        return Files::write(file, png, Files::Access::Private, Files::Care::Little);
    });
    pictures_.push_back(std::move(picture));
    changed().notifyObservers();
}

bool PhotoCache::containsPictureFromPlace(int placeid) const {
    const std::string part = "_" + std::to_string(placeid) + "_";
    return std::any_of(pictures_.begin(), pictures_.end(), [&](const auto& one) {
        return one->name().find(part) != std::string::npos;
    });
}

void PhotoCache::remove(const std::vector<Ref<Bitmap>>& pictures) {
    for (const Ref<Bitmap>& picture : pictures) Files::remove(folderOf(owner_) + picture->name());
    std::erase_if(pictures_, [&](const auto& one) { return std::ranges::count(pictures, one) > 0; });
    changed().notifyObservers();
}

Subject& PhotoCache::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
