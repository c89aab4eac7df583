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
    const int user = Interface::userID();
    if (std::exchange(cache.m_owner, user) != user) cache.load();
    return cache;
}

// Another window may put some into his album before he is back.
void PhotoCache::reset() { instance() = {}; }

static const PlayerReset::Entry kForgetPhotos(&PhotoCache::reset);

// --- what the device keeps ---

// In another town his number is somebody else's.
static std::string folderOf(int user) {
    return "photos/" + runtime::urlEncode(TownMemory::name(std::to_string(user))) + "/";
}

void PhotoCache::load() {
    m_pictures.clear();
    std::vector<Files::Entry> files = Files::list(folderOf(m_owner));
    std::ranges::sort(files, {}, [](const Files::Entry& file) { return file.name.substr(file.name.rfind('_') + 1); });
    for (const Files::Entry& file : files) {
        const auto pixels = runtime::decodePicture(Files::read(folderOf(m_owner) + file.name).value_or(""));
        if (!pixels) continue;
        m_pictures.push_back(runtime::make<Bitmap>(pixels));
        m_pictures.back()->setName(file.name);
    }
}

// --- the pictures ---

void PhotoCache::addPicture(Ref<Bitmap> picture, int placeidWhereTaken) {
    if (isFull()) remove({m_pictures.front()});
    picture->setName("photo_" + std::to_string(placeidWhereTaken) + "_" + std::to_string(runtime::Clock::date()));
    const std::string file = folderOf(m_owner) + picture->name(), png = runtime::encodePng(*picture->pixels());
    runtime::FileCache::makeRoomFor([&] {
        return Files::write(file, png, Files::Access::Private, Files::Care::Little);
    });
    m_pictures.push_back(std::move(picture));
    changed().notifyObservers();
}

bool PhotoCache::containsPictureFromPlace(int placeid) const {
    const std::string part = "_" + std::to_string(placeid) + "_";
    return std::any_of(m_pictures.begin(), m_pictures.end(), [&](const auto& one) {
        return one->name().find(part) != std::string::npos;
    });
}

void PhotoCache::remove(const std::vector<Ref<Bitmap>>& pictures) {
    for (const Ref<Bitmap>& picture : pictures) Files::remove(folderOf(m_owner) + picture->name());
    std::erase_if(m_pictures, [&](const auto& one) { return std::ranges::count(pictures, one) > 0; });
    changed().notifyObservers();
}

Subject& PhotoCache::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
