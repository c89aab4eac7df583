// What can be owned: descriptions, belongings, buying and using up.
#include <algorithm>

#include "client/model/ActionItem.h"
#include "client/model/CollectionRecords.h"
#include "client/model/Item.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Details.h"
#include "localworld/Rates.h"
#include "localworld/Relations.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Collections.h"
#include "localworld/answers/Garden.h"
#include "localworld/answers/Receipt.h"

namespace localworld {
namespace {

using zantalia::BuyItems;
using zantalia::KshoppingMethod;
using zantalia::ShopNews;

// Some parts of the program call them items, others each an item.
RECORD(DescriptionWish, (std::vector<AboutID>, items, kTagItem, anyTag))

void describe(World& world, Connection& by, const Question<DescriptionWish>& asked) {
    zantalia::Goods goods;
    for (const AboutID& one : asked.items) {
        if (const Item* item = world.catalogue().item(one.id)) goods.items.push_back(world.shop().describe(*item));
    }
    by.answer(asked, goods);
}

// The same thing in its other looks, which have its name.
void listVariations(World& world, Connection& by, const Question<AboutItem>& asked) {
    zantalia::ItemVariationsReply same{asked.itemid};
    const Item* item = world.catalogue().item(asked.itemid);
    for (const auto& [id, other] : world.catalogue().items()) {
        if (!item || !Shop::isSold(other) || !other.group) continue;
        const bool fSame = other.category == item->category && other.location == item->location;
        if (fSame && world.texts().text(other.name) == world.texts().text(item->name)) same.others.push_back(id);
    }
    by.answer(asked, same);
}

// The program keeps back one of the things that quests made known, and shows the others.
void listCounted(World& world, Connection& by, const Message& asked) {
    const auto& kept = zantalia::ActionItem::kItemsEarned;
    zantalia::CountedThings things;
    for (const Owned& thing : world.accounts().owned(by.person()->id())) {
        const bool fKept = thing.count > 0 && std::ranges::find(kept, thing.item->id) != kept.end();
        if (thing.item->fCounted()) things.items.push_back({thing.item->id, thing.count + fKept});
    }
    by.answer(asked, things);
}

// Something that is used up at once, like what people throw on the runway.
void buyFee(World& world, Connection& by, const Message& asked, const Item& fee) {
    const Receipt receipt(by.person()->account);
    const Kserror status = statusOf(world.accounts().pay(by.person()->account, fee));
    receipt.send(by, asked, status);
    if (!status.fSuccess()) return;
    tellOwnDetails(world, *by.person());
    world.did(*by.person(), "pay(" + std::to_string(fee.id) + ")");
}

// Everybody in the room sees what he has got.
void showBought(const Person& buyer, const std::vector<Owned>& bought) {
    if (!buyer.room() || bought.empty()) return;
    ShopNews news{buyer.id(), ShopNews::kBought};
    for (const Owned& thing : bought) news.items.push_back(thing.item->record());
    buyer.room()->tell(*messageWith(MsgTag::kTagMessageEvent, news));
}

// A crew takes furniture for its clubhouse, as much as comes, and small presents, which stand on its page.
Kserror mayGet(World& world, int receiver, const std::vector<Wish>& things) {
    if (isCrew(world, receiver)) {
        if (crewMembers(world, receiver).empty()) return Kserror::Missing;  // nobody would have it
        const auto fTakes = [](const Wish& one) { return one.item->fFurniture() || one.item->subtype == "gift"; };
        return std::ranges::all_of(things, fTakes) ? Kserror::Success : Kserror::NotPossible;
    }
    const Account* account = world.account(receiver);
    return account ? mayHave(world, *account, things) : Kserror::Missing;
}

// What completes an outfit costs less, and members of the club get back some of what golden food costs.
double discountFor(World& world, const Account& buyer, const BuyItems& asked, const Item& item) {
    const bool fCompletes = asked.method == KshoppingMethod::Collections && isCollected(world, item.id),
               fGolden = item.type == zantalia::Item::dbvalueTypeEliteFoodBox && buyer.isInClub();
    return std::max({fCompletes ? zantalia::kCollectionDiscount : 0,
                     fGolden ? rates().shops.clubBackPercent / 100.0 : 0, world.shop().discount(item)});
}

void buy(World& world, Connection& by, const Question<BuyItems>& asked) {
    Account& account = by.person()->account;
    const Item* first = asked.items.empty() ? nullptr : world.catalogue().item(asked.items[0].itemid);
    if (asked.method == KshoppingMethod::BuyCritters) return buyPet(world, by, asked, first);
    if (first && first->fFee()) return buyFee(world, by, asked, *first);
    const int friendly = asked.receiver;  // who gets it, if it is a present
    std::vector<Wish> wishes;
    bool fSold = true;
    for (const zantalia::WantedThing& thing : asked.items) {
        if (thing.itemid == zantalia::Item::itemidDummyGift) continue;  // the paper is free
        const Item* item = world.catalogue().item(thing.itemid);
        fSold = fSold && item && Shop::isSold(*item) && !(friendly && item->fCounted());
        wishes.push_back({item, thing.count.value_or(1), item ? discountFor(world, account, asked, *item) : 0});
    }
    const Receipt receipt(account);
    std::vector<Owned> bought;
    Kserror status =
        !fSold || wishes.empty()                                                   ? Kserror::Missing
        : friendly && !mayReach(world, account.id, friendly, Way::Meet).fSuccess() ? Kserror::Blocked
        : friendly && !account.newDevice().empty()
            ? Kserror::InsufficientPrivilege
            : mayGet(world, friendly ? friendly : account.id, wishes);
    if (status.fSuccess()) {
        status = statusOf(world.accounts().buy(account, wishes, &bought));
        if (friendly && status.fSuccess()) deliver(world, *by.person(), friendly, bought);
        if (!friendly) giveSecondCharm(world, account, bought);
    }
    if (!friendly) showBought(*by.person(), bought);
    receipt.send(by, asked, status, bought);
    if (friendly) return;
    for (const Owned& thing : bought) world.did(*by.person(), "buy(" + std::to_string(thing.item->id) + ")");
}

// The price is the catalogue's, whatever the program believes.
void payFee(World& world, Connection& by, const Question<PayFee>& asked) {
    const Item* fee = world.catalogue().item(asked.itemid);
    const Purchase result = fee ? world.accounts().pay(by.person()->account, *fee) : Purchase::Unknown;
    by.answer(asked, StatusReply{statusOf(result)});
    if (result == Purchase::Done) tellOwnDetails(world, *by.person());
}

}  // namespace

static const World::Entry kItemsAnswers([](World& world) {
    world.on(MsgTag::kTagMessageItemInfo, &describe);
    world.on(MsgTag::kTagMessageItemVariations, &listVariations);
    world.on(MsgTag::kTagMessageGetStackables, &listCounted);
    world.on(MsgTag::kTagMessageTriggerItem, [&world](Connection& by, const Question<AboutItem>& asked) {
        const Item* item = world.catalogue().item(asked.itemid);
        if (!item) return;
        if (item->fFree() || world.accounts().useOne(by.person()->id(), *item)) {
            constexpr int kRose = 26145;  // whoever wants a flower is glad of a rose, too
            const int thrown = item->id == kRose ? zantalia::ActionItem::kFlower : item->id;
            world.did(*by.person(), "throw(" + std::to_string(thrown) + ")");
        }
    });
    world.onCommand("give", [&world](Person& person, const std::string& id) {
        const Item* item = world.catalogue().item(std::atoi(id.c_str()));
        if (item) world.accounts().give(person.id(), *item, 1, item->fFurniture() ? "a" : "c");
    });
    world.on(MsgTag::kTagMessagePayFee, &payFee);
    world.on(MsgTag::kTagMessageBuyItems, &buy);
});

}  // namespace localworld
