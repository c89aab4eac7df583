#include "client/avatar/OutfitRequests.h"

#include "client/avatar/ClothingManager.h"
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

SretvalGetOutfit::SretvalGetOutfit(Sreq& sreq, const MessageBody& body) : Sretval(sreq) {
    const OutfitMessage outfit = OutfitMessage::read(body);
    koutfit = Koutfit(outfit.type);
    islot = normalizeSlot(outfit.slot, koutfit);
    if (outfit.items) items = *outfit.items;
}

SreqGetOutfit::SreqGetOutfit(int islot, int userid, Koutfit koutfit)
    : SreqFor(MsgTag::kTagMessageGetOutfits, Ksocket::Info, Repeat::AfterReconnect) {
    write(GetOutfits(int(koutfit), denormalizeSlot(islot, koutfit), userid));
}

SretvalSaveOutfit::SretvalSaveOutfit(Sreq& sreq, const MessageBody& body)
    : Sretval(sreq),
      kserror(body.getKserror()),
      fFull(kserror == Kserror::InsufficientInventorySpace),
      fBadWords(kserror == Kserror::BadWords),
      stNameModified(fBadWords ? body.getString(Tag::kTagName) : std::string()),
      islot(normalizeSlot(body.getInteger(Tag::kTagSlot), static_cast<SreqSaveOutfit&>(sreq).koutfit)),
      saved(readRecord<SavedOutfit>(body)) {}

SreqSaveOutfit::SreqSaveOutfit(const std::string& stName, Koutfit kind, int userid, bool fSaveImage, int islot)
    : SreqFor(MsgTag::kTagMessageSaveOutfit, Ksocket::Info), koutfit(kind) {
    msg().addBoolean(Tag::kTagImage, fSaveImage);
    msg().addString(Tag::kTagName, stName);
    msg().addInteger(Tag::kTagType, int(koutfit));
    msg().addInteger(Tag::kTagUser, userid);
    msg().addBoolean(Tag::kTagAutoSlots, islot < 0);
    if (islot >= 0) msg().addInteger(Tag::kTagSlot, denormalizeSlot(islot, koutfit));
}

SreqDeleteOutfit::SreqDeleteOutfit(int islot, int userid, Koutfit koutfit)
    : SreqFor(MsgTag::kTagMessageDeleteOutfit, Ksocket::Info) {
    write(DeleteOutfit(denormalizeSlot(islot, koutfit), int(koutfit), userid));
}

SreqUpdateOutfitImage::SreqUpdateOutfitImage(int islot) : SreqFor(MsgTag::kTagMessageUpdateOutfitImage, Ksocket::Info) {
    write(UpdateOutfitImage(int(Koutfit::Clothing), denormalizeSlot(islot, Koutfit::Clothing)));
}

// --- clothes ---

Ref<SreqUpdateClothes> SreqUpdateClothes::fromClothingManager(int userid, ClothingManager& cm) {
    auto request = runtime::make<SreqUpdateClothes>();
    cm.makeUpdateMessage(userid, Ref<Message>(&request->msg()));
    return request;
}

Ref<SreqUpdateClothes> SreqUpdateClothes::fromItems(int userid, const Item::List& rgitem, bool fUsePos,
                                                    bool fBroadcastToRoom) {
    auto request = runtime::make<SreqUpdateClothes>();
    Message& message = request->msg();
    message.addInteger(Tag::kTagUser, userid);
    message.addBoolean(Tag::kTagClothes, fBroadcastToRoom);
    for (const Ref<Item>& item : rgitem) {
        MessageBody& child = message.createChild(Tag::kDBItems);
        child.addInteger(Tag::kDBItemID, item->getItemID());
        child.addInteger(Tag::kDBRank, item->getRank());
        child.addString(Tag::kDBStatus, item->getStatus());
        if (!fUsePos) continue;
        child.addInteger(Tag::kDBPosA, item->getA());
        child.addInteger(Tag::kDBPosB, item->getB());
        child.addInteger(Tag::kDBPosC, item->getC());
    }
    return request;
}

}  // namespace zantalia
