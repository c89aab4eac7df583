#include "client/avatar/OutfitRequests.h"

#include "client/boot/Interface.h"
#include "client/model/Pcache.h"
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

SreqSaveOutfit::SreqSaveOutfit(const std::string& stName, Koutfit koutfit, int userid, bool fSaveImage, int islot)
    : SreqFor(MsgTag::kTagMessageSaveOutfit, Ksocket::Info) {
    SaveOutfit wish{fSaveImage, stName, int(koutfit), userid, islot < 0};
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

}  // namespace zantalia
