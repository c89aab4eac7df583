#include "client/model/PhotoCache.h"

#include "client/boot/Interface.h"
#include "runtime/Bitmap.h"
#include "runtime/Clock.h"

namespace zantalia {

// Whoever comes back finds his own: the shell begins anew when he has joined the network to show them there. The next
// player finds none.
PhotoCache& PhotoCache::instance() {
    static auto& cache = *new PhotoCache;
    const int user = Interface::userID();
    if (std::exchange(cache.m_owner, user) != user) cache.m_pictures.clear();
    return cache;
}

void PhotoCache::addPicture(Ref<runtime::Bitmap> picture, int placeidWhereTaken) {
    while (int(m_pictures.size()) >= m_capacity && !m_pictures.empty()) m_pictures.erase(m_pictures.begin());
    picture->setName("photo_" + std::to_string(placeidWhereTaken) + "_" + std::to_string(runtime::Clock::date()));
    m_pictures.push_back(std::move(picture));
    changed().notifyObservers();
}

bool PhotoCache::containsPictureFromPlace(int placeid) const {
    const std::string part = "_" + std::to_string(placeid) + "_";
    return std::any_of(m_pictures.begin(), m_pictures.end(), [&](const auto& one) {
        return one->name().find(part) != std::string::npos;
    });
}

void PhotoCache::remove(const std::vector<Ref<runtime::Bitmap>>& pictures) {
    std::erase_if(m_pictures, [&](const auto& one) { return std::ranges::count(pictures, one) > 0; });
    changed().notifyObservers();
}

Subject& PhotoCache::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
