// Faces and builds, which are changed at the mirror.
#include <algorithm>

#include "localworld/Catalogue.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"

namespace localworld {
namespace {

using zantalia::OutfitLooks;

constexpr std::pair<int OutfitLooks::*, const char*> kColours[] = {
    {&OutfitLooks::skinColor, "skin"},
    {&OutfitLooks::hairColor, "hair"},
    {&OutfitLooks::eyeColor, "eye"},
    {&OutfitLooks::eyebrowColor, "brow"}};

// Kept as facts of the account.
struct Feature {
    int OutfitLooks::* part;
    const char* fact;
    OutfitLooks::Range range;
};
constexpr Feature kFeatures[] = {
    {&OutfitLooks::upperLeg, "looks.kDBScaleUpperLeg", OutfitLooks::kLimbs},
    {&OutfitLooks::lowerLeg, "looks.kDBScaleLowerLeg", OutfitLooks::kLimbs},
    {&OutfitLooks::upperArm, "looks.kDBScaleUpperArm", OutfitLooks::kLimbs},
    {&OutfitLooks::lowerArm, "looks.kDBScaleLowerArm", OutfitLooks::kLimbs},
    {&OutfitLooks::overall, "looks.kDBScaleOverall", OutfitLooks::kHeight},
    {&OutfitLooks::width, "looks.kDBScaleWidth", OutfitLooks::kWidth},
    {&OutfitLooks::eyeScale, "looks.kDBEyeScale", OutfitLooks::kEyes},
    {&OutfitLooks::eyeOffsetX, "looks.kDBEyeOffsetX", OutfitLooks::kEyePlace},
    {&OutfitLooks::eyeOffsetY, "looks.kDBEyeOffsetY", OutfitLooks::kEyePlace}};

bool fFace(const Item& item) {
    constexpr const char* kPlaces[] = {"head", "eyes", "brow", "nose", "mout", "hair"};
    return item.category == "s" && std::ranges::count(kPlaces, item.location);
}

void listFeatures(World& world, Connection& by, const Message& asked) {
    zantalia::Features faces{by.person()->id()};
    for (const auto& [id, item] : world.catalogue().items()) {
        if (fFace(item) && item.wear & by.person()->account.bodyType()) {
            faces.items.push_back({item.url, item.location, id});
        }
    }
    by.answer(asked, faces);
}

// The feature takes the place of what was there.
void wearFeature(World& world, const Account& account, const Item& feature) {
    for (const Owned& thing : world.accounts().owned(account.id)) {
        if (thing.item->category == "s" && thing.item->location == feature.location) {
            world.accounts().take(account.id, thing.rank);
        }
    }
    world.accounts().give(account.id, feature, 1, "w");
}

void updateFeatures(World& world, Connection& by, const Question<zantalia::UpdateFeatures>& asked) {
    Person& person = *by.person();
    for (const zantalia::FeatureChange& change : asked.items) {
        const Item* item = world.catalogue().item(change.itemid);
        const bool fFits = item && fFace(*item) && (item->wear & person.account.bodyType());
        if (fFits && change.status == "a") wearFeature(world, person.account, *item);
    }
    world.accounts().change(person.account, [&](Account& changed) {
        for (const auto& [part, of] : kColours) changed.setColour(of, std::clamp(asked.looks.*part, 0, 0xFFFFFF));
        for (const auto& [part, fact, range] : kFeatures) {
            changed.facts.set(fact, std::clamp(asked.looks.*part, range.least, range.most));
        }
    });
    tellClothes(world, person);
}

// Each body has its own.
const Item* sameMoveFor(bool fMale, const World& world, const Item& move) {
    const std::string from = fMale ? "/female/" : "/male/", to = fMale ? "/male/" : "/female/";
    const std::size_t at = move.url.find(from);
    return at == std::string::npos ? nullptr
                                   : world.catalogue().itemAt(std::string(move.url).replace(at, from.size(), to));
}

// A newcomer's face, hair and body of the other kind. The moves that he has learnt stay, and so do clothes: those for
// his old body only are sold. Those that the store doesn't pay for he keeps, in case he changes back.
void changeGender(World& world, Connection& by, const Message& asked) {
    Person& person = *by.person();
    if (person.account.level > zantalia::kLastGenderLevel) return by.answer(asked, StatusReply{Kserror::TooLate});
    const bool fMale = !person.account.fMale;
    const Figure& figure = *world.catalogue().newcomers(fMale).front();
    int coins = 0;
    for (const Owned& thing : world.accounts().owned(person.id())) {
        const Item* move = thing.item->category == "a" ? sameMoveFor(fMale, world, *thing.item) : nullptr;
        const bool fOldBody = thing.item->category == "c" && thing.item->wear == person.account.bodyType();
        const bool fSold = fOldBody && thing.item->fForSale() && thing.item->sell > 0;
        if (move || fSold || thing.item->category == "s") world.accounts().take(person.id(), thing.rank);
        if (fOldBody && !fSold) world.accounts().setStatus(person.id(), thing.rank, "c");
        if (fSold) coins += thing.item->sell;
        if (move) world.accounts().give(person.id(), *move);
    }
    for (const Item* item : figure.items) {
        if (item->category == "s") world.accounts().give(person.id(), *item, 1, "w");
    }
    if (coins) changePurse(world, person.account, coins, 0, "sales");
    world.accounts().change(person.account, [&](Account& changed) { changed.fMale = fMale; });
    tellOwnDetails(world, person);
    tellClothes(world, person);
    by.answer(asked, StatusReply{});
}

}  // namespace

OutfitLooks looksOf(const Account& account) {
    OutfitLooks looks;
    for (const auto& [part, of] : kColours) looks.*part = int(account.colour(of).integer(looks.*part));
    for (const Feature& one : kFeatures) {
        looks.*one.part = int(account.facts[one.fact].integer(looks.*one.part));
    }
    return looks;
}

static const World::Entry kLooksAnswers([](World& world) {
    world.on(MsgTag::kTagMessageAllFeatures, &listFeatures);
    world.on(MsgTag::kTagMessageUpdateFeatures, &updateFeatures);
    world.on(MsgTag::kTagMessageChangeGender, &changeGender);
});

}  // namespace localworld
