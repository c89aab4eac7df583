/*
 * Keeps one drawing per player in shared storage, with its owner's id, the copy last known to be
 * kept, and a mark that an album has sent it. Pictures are compared without their first tag.
 * send() sets the mark, which makes save() do nothing until load() takes it away.
 */
#include "client/roomgames/paint/StoredPicture.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"

namespace zantalia {

static constexpr char kWorldData[] = "worldData", kOwnerID[] = "ownerID", kLoadedFromAlbum[] = "loadedFromAlbum",
                      kKept[] = "kept";

static std::string ownRegister() { return TownMemory::ofPlayer("VoririzeZor-User-"); }

// Without its first tag, which has the time of day.
static std::string pictureIn(const std::string& document) {
    // The cut keeps the '>' itself: "<a t='1'><b/>" becomes "><b/>". Without any '>' the result is
    // empty.
    return document.substr(std::min(document.find('>'), document.size()));
}

// Since it was loaded. He may have gone on with it after that, in another window of the same device.
static std::string& lastSaved() {
    static auto& picture = *new std::string;
    return picture;
}

std::string StoredPicture::load() {
    lastSaved().clear();
    SharedObjectHelper::write(kLoadedFromAlbum, "false", true, ownRegister());
    return SharedObjectHelper::readString(kWorldData, ownRegister());
}

bool StoredPicture::isOwn() {
    const auto owner = int(SharedObjectHelper::readNumber(kOwnerID, ownRegister()));
    // An owner of 0 counts as the player too.
    return owner == 0 || owner == Interface().getUserID();
}

void StoredPicture::save(const std::string& document) {
    // The player leaves for one that an album has sent.
    if (SharedObjectHelper::readString(kLoadedFromAlbum, ownRegister()) == "true") return;
    const std::string picture = pictureIn(document);
    // Remembers the new picture while comparing it with the last, so a document that differs in
    // its first tag alone is not written again.
    if (std::exchange(lastSaved(), picture) == picture) return;
    SharedObjectHelper::write(kWorldData, document, true, ownRegister());
}

void StoredPicture::becomeOwn() { SharedObjectHelper::write(kOwnerID, Interface().getUserID(), true, ownRegister()); }

void StoredPicture::setKept(const std::string& document) {
    SharedObjectHelper::write(kKept, document, true, ownRegister());
}

bool StoredPicture::isOnlyHere() {
    const auto picture = [](const char* key) { return pictureIn(SharedObjectHelper::readString(key, ownRegister())); };
    return !picture(kWorldData).empty() && picture(kWorldData) != picture(kKept);
}

void StoredPicture::send(const std::string& document, int owner) {
    // With both copies equal, isOnlyHere() says no until a changed picture is saved.
    SharedObjectHelper::write(kWorldData, document, false, ownRegister());
    SharedObjectHelper::write(kKept, document, false, ownRegister());
    SharedObjectHelper::write(kOwnerID, owner, false, ownRegister());
    SharedObjectHelper::write(kLoadedFromAlbum, "true", true, ownRegister());
}

}  // namespace zantalia
