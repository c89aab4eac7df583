#include "client/avatar/OutfitMessages.h"

#include <cmath>

namespace zantalia {

static OutfitEntry readEntry(const MessageBody& body) {
    OutfitEntry entry;
    entry.url = body.getString(Tag::kDBItemURL);
    entry.location = body.getString(Tag::kDBLocation);
    entry.id = body.getInteger(Tag::kDBItemID);
    entry.rank = body.getInteger(Tag::kDBRank);
    entry.category = body.getString(Tag::kDBCategory);
    entry.status = body.getString(Tag::kDBStatus);
    entry.duration = body.getInteger(Tag::kDBDuration);
    if (body.fHasField(Tag::kDBWorn)) entry.worn = body.getLong(Tag::kDBWorn).to64();
    if (body.fHasField(Tag::kDBPosA)) {
        entry.place = {body.getInteger(Tag::kDBPosA),   body.getInteger(Tag::kDBPosB),  body.getInteger(Tag::kDBPosC),
                       body.getInteger(Tag::kDBfacing), body.getInteger(Tag::kDBState), body.getInteger(Tag::kDBRoom)};
    }
    return entry;
}

static std::vector<OutfitEntry> readEntries(const MessageBody& body) {
    std::vector<OutfitEntry> entries;
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kDBItems) entries.push_back(readEntry(*child));
    }
    return entries;
}

static Ref<Message> outfitMessage(MsgTag kind, const auto& record) {
    Ref<Message> message = Message::makeMessage(kind);
    record.write(message->getBody());
    return message;
}

// --- looks ---

static constexpr std::pair<Tag, double OutfitLooks::*> kThousandths[] = {
    {Tag::kDBScaleUpperLeg, &OutfitLooks::upperLeg}, {Tag::kDBScaleLowerLeg, &OutfitLooks::lowerLeg},
    {Tag::kDBScaleUpperArm, &OutfitLooks::upperArm}, {Tag::kDBScaleLowerArm, &OutfitLooks::lowerArm},
    {Tag::kDBScaleOverall, &OutfitLooks::overall},   {Tag::kDBScaleWidth, &OutfitLooks::width},
    {Tag::kDBEyeScale, &OutfitLooks::eyeScale},
};

void OutfitLooks::read(const MessageBody& body) {
    skinColor = body.getInteger(Tag::kDBSkinColor);
    eyeColor = body.getInteger(Tag::kDBEyeColor);
    hairColor = body.getInteger(Tag::kDBHairColor);
    eyebrowColor = body.getInteger(Tag::kDBEyebrowColor);
    for (const auto& [tag, field] : kThousandths) {
        const std::int32_t thousandths = body.getInteger(tag);
        this->*field = thousandths ? thousandths / 1000.0 : 1;  // nobody is gone for want of a number
    }
    eyeOffsetX = body.getInteger(Tag::kDBEyeOffsetX) / 100.0;
    eyeOffsetY = body.getInteger(Tag::kDBEyeOffsetY) / 100.0;
}

void OutfitLooks::write(MessageBody& body) const {
    body.addInteger(Tag::kDBSkinColor, skinColor);
    body.addInteger(Tag::kDBEyeColor, eyeColor);
    body.addInteger(Tag::kDBHairColor, hairColor);
    body.addInteger(Tag::kDBEyebrowColor, eyebrowColor);
    for (const auto& [tag, field] : kThousandths) body.addInteger(tag, std::round(this->*field * 1000));
    body.addInteger(Tag::kDBEyeOffsetX, std::round(eyeOffsetX * 100));
    body.addInteger(Tag::kDBEyeOffsetY, std::round(eyeOffsetY * 100));
}

// --- what somebody wears ---

ClothesMessage ClothesMessage::read(const MessageBody& body) {
    ClothesMessage clothes{body.getInteger(Tag::kTagUser), readEntries(body), std::nullopt};
    const MessageBody* looks = body.getChildByTag(Tag::kDBCharacters);
    if (!looks) looks = body.getChildByTag(Tag::kDBAvatars);
    if (looks) clothes.looks.emplace().read(*looks);
    return clothes;
}

void ClothesMessage::write(MessageBody& body) const {
    body.addInteger(Tag::kTagUser, userid);
    for (const OutfitEntry& item : items) {
        MessageBody& entry = body.createChild(Tag::kDBItems);
        entry.addString(Tag::kDBItemURL, item.url);
        entry.addString(Tag::kDBLocation, item.location);
        entry.addInteger(Tag::kDBItemID, item.id);
        entry.addString(Tag::kDBStatus, item.status);
        entry.addString(Tag::kDBCategory, item.category);
        entry.addInteger(Tag::kDBRank, item.rank);
        entry.addInteger(Tag::kDBDuration, item.duration);
        if (item.worn) entry.addLong(Tag::kDBWorn, Long::from64(item.worn));
    }
    if (looks) looks->write(body.createChild(Tag::kDBCharacters));
}

Ref<Message> ClothesMessage::toMessage(bool fChanged) const {
    return outfitMessage(fChanged ? MsgTag::kTagMessageChangedClothes : MsgTag::kTagMessageClothes, *this);
}

// --- what somebody tries on ---

TryClothesMessage TryClothesMessage::read(const MessageBody& body) {
    return {body.getInteger(Tag::kTagUser), readEntries(body)};
}

void TryClothesMessage::write(MessageBody& body) const {
    body.addInteger(Tag::kTagUser, userid);
    for (const OutfitEntry& item : items) {
        MessageBody& entry = body.createChild(Tag::kDBItems);
        entry.addString(Tag::kDBItemURL, item.url);
        entry.addString(Tag::kDBLocation, item.location);
        if (!item.status.empty()) entry.addString(Tag::kDBStatus, item.status);
    }
}

Ref<Message> TryClothesMessage::toMessage() const {
    return outfitMessage(MsgTag::kTagMessageTryClothes, *this);
}

// --- outfits ---

std::vector<OutfitEntry> OutfitMessage::readItems(const MessageBody& items) {
    return readEntries(items);
}

OutfitMessage OutfitMessage::read(const MessageBody& body) {
    OutfitMessage outfit{body.getInteger(Tag::kTagType), body.getInteger(Tag::kTagSlot), body.getInteger(Tag::kTagUser),
                         std::nullopt};
    if (const MessageBody* items = body.getChildByTag(Tag::kTagItems)) outfit.items = readEntries(*items);
    return outfit;
}

void OutfitMessage::write(MessageBody& body) const {
    body.addInteger(Tag::kTagType, type);
    body.addInteger(Tag::kTagSlot, slot);
    body.addInteger(Tag::kTagUser, userid);
    if (!items) return;
    MessageBody& list = body.createChild(Tag::kTagItems);
    for (const OutfitEntry& item : *items) {
        MessageBody& entry = list.createChild(Tag::kDBItems);
        entry.addString(Tag::kDBItemURL, item.url);
        entry.addString(Tag::kDBLocation, item.location);
        entry.addInteger(Tag::kDBItemID, item.id);
        entry.addInteger(Tag::kDBRank, item.rank);
        entry.addInteger(Tag::kDBDuration, item.duration);
        entry.addString(Tag::kDBCategory, item.category);
    }
}

Ref<Message> OutfitMessage::toMessage() const {
    return outfitMessage(MsgTag::kTagMessageGetDefaultOutfit, *this);
}

// --- changes for the server ---

UpdateClothesMessage UpdateClothesMessage::read(const MessageBody& body) {
    return {body.getInteger(Tag::kTagUser), readEntries(body)};
}

void UpdateClothesMessage::write(MessageBody& body) const {
    body.addBoolean(Tag::kTagClothes, true);
    body.addInteger(Tag::kTagUser, userid);
    for (const OutfitEntry& item : items) {
        MessageBody& entry = body.createChild(Tag::kDBItems);
        entry.addInteger(Tag::kDBRank, item.rank);
        entry.addInteger(Tag::kDBItemID, item.id);
        entry.addString(Tag::kDBStatus, item.status);
    }
}

Ref<Message> UpdateClothesMessage::toMessage() const {
    return outfitMessage(MsgTag::kTagMessageUpdateClothes, *this);
}

}  // namespace zantalia
