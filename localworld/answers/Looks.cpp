// Faces and builds, which are changed at the mirror.
#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

struct Range {
    int least, most, usual;
};
// In thousandths, the eyes' place in hundredths.
const std::pair<Tag, Range> kProportions[] = {
    {Tag::kDBScaleUpperLeg, {900, 1100, 1000}}, {Tag::kDBScaleLowerLeg, {900, 1100, 1000}},
    {Tag::kDBScaleUpperArm, {900, 1100, 1000}}, {Tag::kDBScaleLowerArm, {900, 1100, 1000}},
    {Tag::kDBScaleOverall, {900, 1100, 1000}},  {Tag::kDBScaleWidth, {900, 1500, 1000}},
    {Tag::kDBEyeScale, {250, 1750, 1000}},      {Tag::kDBEyeOffsetX, {-800, 800, 0}},
    {Tag::kDBEyeOffsetY, {-800, 800, 0}}};

bool fFace(const Item& item) {
    constexpr const char* kPlaces[] = {"head", "eyes", "brow", "nose", "mout", "hair"};
    return item.category == "s" && std::ranges::count(kPlaces, item.location);
}

void listFeatures(World& world, Connection& by, const Message& asked) {
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagUser, by.person()->id());
    for (const auto& [id, item] : world.catalogue().items()) {
        if (!fFace(item) || !(item.wear & by.person()->account.bodyType())) continue;
        MessageBody& body = reply->createChild(Tag::kDBItems);
        body.addInteger(Tag::kDBItemID, id);
        body.addString(Tag::kDBItemURL, item.url);
        body.addString(Tag::kDBLocation, item.location);
    }
    by.send(*reply);
}

// In place of what was there.
void wearFeature(World& world, const Account& account, const Item& feature) {
    for (const Owned& thing : world.accounts().owned(account.id)) {
        if (thing.item->category == "s" && thing.item->location == feature.location) {
            world.accounts().take(account.id, thing.rank);
        }
    }
    world.accounts().give(account.id, feature, 1, "w");
}

void updateFeatures(World& world, Connection& by, const Message& asked) {
    Person& person = *by.person();
    for (const MessageBody* change : asked.children()) {
        const Item* item = world.catalogue().item(change->getInteger(Tag::kDBItemID));
        const bool fFits = item && fFace(*item) && (item->wear & person.account.bodyType());
        if (fFits && change->getString(Tag::kDBStatus) == "a") wearFeature(world, person.account, *item);
    }
    world.accounts().change(person.account, [&](Account& changed) {
        const std::pair<const char*, Tag> colours[] = {{"skin", Tag::kDBSkinColor},
                                                       {"hair", Tag::kDBHairColor},
                                                       {"eye", Tag::kDBEyeColor},
                                                       {"brow", Tag::kDBEyebrowColor}};
        for (const auto& [channel, tag] : colours) {
            if (asked.fHasField(tag)) {
                changed.facts.set(std::string("colour.") + channel, asked.getInteger(tag) & 0xFFFFFF);
            }
        }
        for (const auto& [tag, range] : kProportions) {
            if (!asked.fHasField(tag)) continue;
            changed.facts.set("looks." + tag.toDebugString(),
                              std::clamp(asked.getInteger(tag), range.least, range.most));
        }
    });
    tellClothes(world, person);
}

// A newcomer's face, hair and body of the other kind. Clothes stay.
void changeGender(World& world, Connection& by, const Message& asked) {
    constexpr int kLastLevel = 5;
    Person& person = *by.person();
    if (person.account.level > kLastLevel) return by.answer(asked, StatusReply{Kserror::TooLate});
    const bool fMale = !person.account.fMale;
    const Figure& figure = *world.catalogue().newcomers(fMale).front();
    for (const Owned& thing : world.accounts().owned(person.id())) {
        if (thing.item->category == "s") world.accounts().take(person.id(), thing.rank);
    }
    for (const Item* item : figure.items) {
        if (item->category == "s") world.accounts().give(person.id(), *item, 1, "w");
    }
    world.accounts().change(person.account, [&](Account& changed) { changed.fMale = fMale; });
    tellOwnDetails(world, person);
    tellClothes(world, person);
    by.answer(asked, StatusReply{});
}

}  // namespace

void addProportions(MessageBody& looks, const Account& account) {
    for (const auto& [tag, range] : kProportions) {
        looks.addInteger(tag, int(account.facts["looks." + tag.toDebugString()].integer(range.usual)));
    }
}

void addLooks(World& world) {
    world.on(MsgTag::kTagMessageAllFeatures, &listFeatures);
    world.on(MsgTag::kTagMessageUpdateFeatures, &updateFeatures);
    world.on(MsgTag::kTagMessageChangeGender, &changeGender);
}

}  // namespace localworld
