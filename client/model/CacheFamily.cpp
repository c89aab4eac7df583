/*
 * Maps a user id to the family reply last added for him, and tells observers when one is dropped.
 */
#include "client/model/CacheFamily.h"

#include "client/core/PlayerReset.h"

namespace zantalia {

namespace {

std::map<int, Ref<Sretval>>& heldFamilies() {
    static auto& families = *new std::map<int, Ref<Sretval>>;
    return families;
}

const PlayerReset::Entry kForgetFamilies([] { heldFamilies().clear(); });

}  // namespace

void CacheFamily::add(int userid, Ref<Sretval> sretvalGetFamily) {
    heldFamilies()[userid] = std::move(sretvalGetFamily);
}

Ref<Sretval> CacheFamily::getFamily(int userid) {
    const auto found = heldFamilies().find(userid);
    return found == heldFamilies().end() ? nullptr : found->second;
}

void CacheFamily::removeFamily(int userid) {
    heldFamilies().erase(userid);
    // Comes after the erase, and even if none was held, so an observer asking at once gets null
    // and must fetch anew.
    changed().notifyObservers();
}

Subject& CacheFamily::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
