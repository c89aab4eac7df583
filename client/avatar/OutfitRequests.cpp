#include "client/avatar/OutfitRequests.h"

#include <algorithm>
#include <utility>

#include "client/avatar/ClothingManager.h"
#include "client/boot/Interface.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

std::string pictureURL(const SavedOutfit& outfit) {
    const Player* me = Pcache::playerMe();
    if (!outfit.picture || !me) return {};
    return Interface::cdnDynamicPersonal() + me->url + "/" + *outfit.picture + "?v=" + outfit.version;
}

// --- listing, fetching, saving, deleting ---

SreqGetOutfitNames::SreqGetOutfitNames(Koutfit koutfit, int userid)
    : SreqFor(MsgTag::kTagMessageGetOutfitNames, Ksocket::Info, Repeat::AfterReconnect) {
    write(GetOutfitNames(int(koutfit), userid));
}

SreqGetOutfit::SreqGetOutfit(int islot, int userid, Koutfit koutfit)
    : SreqFor(MsgTag::kTagMessageGetOutfits, Ksocket::Info, Repeat::AfterReconnect) {
    write(GetOutfits(int(koutfit), denormalizeSlot(islot, koutfit), userid));
}

SreqSaveOutfit::SreqSaveOutfit(const std::string& name, Koutfit koutfit, int userid, bool fSaveImage, int islot)
    : SreqFor(MsgTag::kTagMessageSaveOutfit, Ksocket::Info) {
    SaveOutfit wish{fSaveImage, name, int(koutfit), userid, islot < 0};
    if (islot >= 0) wish.slot = denormalizeSlot(islot, koutfit);
    write(wish);
}

SreqDeleteOutfit::SreqDeleteOutfit(int islot, int userid, Koutfit koutfit)
    : SreqFor(MsgTag::kTagMessageDeleteOutfit, Ksocket::Info, Repeat::UntilSent) {
    write(DeleteOutfit(denormalizeSlot(islot, koutfit), int(koutfit), userid));
}

SreqUpdateOutfitImage::SreqUpdateOutfitImage(int islot)
    : SreqFor(MsgTag::kTagMessageUpdateOutfitImage, Ksocket::Info, Repeat::UntilSent) {
    write(UpdateOutfitImage(int(Koutfit::Clothing), denormalizeSlot(islot, Koutfit::Clothing)));
}

// --- clothes ---

// What lies below another shape, as if he had put it on by itself before.
static UpdateClothes covered(const ClothingManager& clothes, int userid) {
    const OutfitMessage below = clothes.outfit(userid);
    UpdateClothes update{false, userid, {}};
    if (below.items->list.empty()) return update;
    for (const Ref<ClothingItem>& one : clothes.getClothes()) {
        if (!one->isRanked() || one->isFeature() || one->isTemporary()) continue;
        const bool fCovered = std::ranges::count(below.items->list, one->getRank(), &OutfitEntry::rank) > 0;
        if (fCovered == std::exchange(one->isWearingOnServer_, fCovered)) continue;
        const std::string status = fCovered ? Item::kStatusWorn : Item::kStatusCarried;
        update.items.push_back({one->getRank(), one->id_, status});
        if (one->item_) one->item_->originalStatus_ = status;
    }
    return update;
}

void saveCovered(const ClothingManager& clothes) {
    if (!clothes.shouldSaveDefaultOutfit()) return;
    const UpdateClothes update = covered(clothes, Interface::userID());
    if (!update.items.empty()) ClientSocket::info().keep(MsgTag::kTagMessageUpdateClothes, update);
    ClientSocket::info().keep(MsgTag::kTagMessageSaveDefaultOutfit);
}

UpdateClothes changesToSave(ClothingManager& clothes, int userid) {
    saveCovered(clothes);
    UpdateClothes changes = clothes.changes(userid);
    clothes.keepChanges();  // or what he changes next would be held against what is covered
    return changes;
}

}  // namespace zantalia
