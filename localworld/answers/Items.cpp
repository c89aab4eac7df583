// What can be owned: descriptions, belongings, buying and using up.
#include "client/model/KshoppingMethod.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

using zantalia::KshoppingMethod;

void describe(World& world, Connection& by, const Message& asked) {
    auto reply = by.reply(asked);
    for (const MessageBody* child : asked.children()) {
        const Item* item = world.catalogue().item(child->getInteger(Tag::kTagID));
        if (item) item->addTo(reply->createChild(Tag::kDBItems));
    }
    by.send(*reply);
}

// The same thing in its other looks: "dress_001" and "dress_002".
void listVariations(World& world, Connection& by, const Message& asked) {
    const int id = asked.getInteger(Tag::kTagItem);
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagItem, id);
    const auto design = [](const Item& item) { return item.url.substr(0, item.url.rfind('_')); };
    if (const Item* item = world.catalogue().item(id)) {
        for (const auto& [other, entry] : world.catalogue().items()) {
            if (entry.fFree() || design(entry) != design(*item)) continue;
            reply->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, other);
        }
    }
    by.send(*reply);
}

void listCounted(World& world, Connection& by, const Message& asked) {
    auto reply = by.reply(asked);
    for (const Owned& thing : world.accounts().owned(by.person()->id())) {
        if (!thing.item->fCounted()) continue;
        MessageBody& body = reply->createChild(Tag::kDBItems);
        body.addInteger(Tag::kDBItemID, thing.item->id);
        body.addInteger(Tag::kDBCount, thing.count);
    }
    by.send(*reply);
}

Kserror statusOf(Purchase result) {
    return result == Purchase::Done           ? Kserror::Success
           : result == Purchase::TooExpensive ? Kserror::InsufficientMoney
                                              : Kserror::NotPossible;
}

void buy(World& world, Connection& by, const Message& asked) {
    Account& account = by.person()->account;
    std::vector<std::pair<const Item*, int>> wanted;
    for (const MessageBody* child : asked.children()) {
        if (child->getTag() != Tag::kDBItems) continue;
        const int count = child->fHasField(Tag::kDBCount) ? child->getInteger(Tag::kDBCount) : 1;
        wanted.emplace_back(world.catalogue().item(child->getInteger(Tag::kDBItemID)), count);
    }
    const std::int64_t coins = account.coins;
    const int gems = account.gems;
    std::vector<Owned> bought;
    // What completes an outfit costs less.
    const double discount = asked.getInteger(Tag::kTagMethod) == int(KshoppingMethod::Collections) ? 0.2 : 0;
    const int friendly = asked.getInteger(Tag::kTagGift);  // who gets it, if it is a present
    const bool fDelivers = !friendly || (world.account(friendly) && !isBlocked(world, account.id, friendly));
    Purchase result = Purchase::Unknown;
    if (fDelivers && !wanted.empty()) {
        world.store().together([&] {
            result = world.accounts().buy(account, wanted, &bought, discount);
            if (friendly && result == Purchase::Done) deliver(world, account, friendly, bought);
        });
    }
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, statusOf(result).code());
    reply->addInteger(Tag::kTagTotal, coins - account.coins);
    reply->addLong(Tag::kTagMoney, Long::from64(account.coins));
    reply->addInteger(Tag::kTagCashChange, gems - account.gems);
    reply->addInteger(Tag::kTagCash, account.gems);
    for (const Owned& thing : bought) {
        MessageBody& body = reply->createChild(Tag::kDBItems);
        body.addInteger(Tag::kDBItemID, thing.item->id);
        body.addInteger(Tag::kDBRank, thing.rank);
    }
    by.send(*reply);
}

// The price is the catalogue's, whatever the program believes.
void payFee(World& world, Connection& by, const Message& asked) {
    const Item* fee = world.catalogue().item(asked.getInteger(Tag::kDBItemID));
    const Purchase result = fee ? world.accounts().pay(by.person()->account, *fee) : Purchase::Unknown;
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, statusOf(result).code());
    by.send(*reply);
    if (result == Purchase::Done) tellOwnDetails(world, *by.person());
}

}  // namespace

void addItems(World& world) {
    world.on(MsgTag::kTagMessageItemInfo,
             [&world](Connection& by, const Message& asked) { describe(world, by, asked); });
    world.on(MsgTag::kTagMessageItemVariations,
             [&world](Connection& by, const Message& asked) { listVariations(world, by, asked); });
    world.on(MsgTag::kTagMessageGetStackables,
             [&world](Connection& by, const Message& asked) { listCounted(world, by, asked); });
    world.on(MsgTag::kTagMessageTriggerItem, [&world](Connection& by, const Message& asked) {
        const Item* item = world.catalogue().item(asked.getInteger(Tag::kTagItem));
        if (!item) return;
        if (item->fFree() || world.accounts().useOne(by.person()->id(), *item)) {
            world.did(*by.person(), "throw(" + std::to_string(item->id) + ")");
        }
    });
    world.on(MsgTag::kTagMessagePayFee, [&world](Connection& by, const Message& asked) { payFee(world, by, asked); });
    world.on(MsgTag::kTagMessageBuyItems, [&world](Connection& by, const Message& asked) { buy(world, by, asked); });
}

}  // namespace localworld
