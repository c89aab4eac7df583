// Shopping carts, wish lists and brag bags: lists of items that players keep.
#include "client/model/Kcart.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

using zantalia::Kcart;

class Carts : public runtime::Shared {
public:
    explicit Carts(World& world) : world_(world) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS carts "
            "(id INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, kind INTEGER, item INTEGER, position INTEGER)");
    }

    void list(Connection& by, const Message& asked) {
        const int user = asked.getInteger(Tag::kTagUser), kind = asked.getInteger(Tag::kTagType);
        auto reply = answer(by, asked, Kserror::Success);
        reply->addInteger(Tag::kTagUser, user);
        for (const Row& row : world_.store().rows(
                 "SELECT id, item, position FROM carts WHERE user = ? AND kind = ? ORDER BY id", {user, kind})) {
            const Item* item = world_.catalogue().item(int(row[1].number()));
            if (!item) continue;
            MessageBody& body = reply->createChild(Tag::kDBItems);
            item->addTo(body);
            body.addLong(Tag::kDBCartID, Long::from64(row[0].number()));
            body.addInteger(Tag::kDBPosition, row[2].number());
        }
        by.send(*reply);
    }

    void put(Connection& by, const Message& asked, bool fReplace) {
        const int user = by.person()->id(), kind = asked.getInteger(Tag::kTagType);
        const Kcart& kcart = Kcart::fromValue(kind);
        Kserror status = kcart.fReadOnly() ? Kserror::NotPossible : Kserror::Success;
        world_.store().together([&] {
            const std::int64_t held =
                fReplace ? 0
                         : world_.store()
                               .one("SELECT count(*) FROM carts WHERE user = ? AND kind = ?", {user, kind})
                               .number();
            if (held + asked.getNumberChildren() > kcart.citemMax()) status = Kserror::Full;
            if (!status.fSuccess()) return;
            if (fReplace) world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ?", {user, kind});
            for (const MessageBody* child : asked.children()) {
                world_.store().run("INSERT INTO carts (user, kind, item, position) VALUES (?, ?, ?, ?)",
                                   {user, kind, child->getInteger(Tag::kTagID), child->getInteger(Tag::kDBPosition)});
            }
        });
        by.send(*answer(by, asked, status));
    }

    void remove(Connection& by, const Message& asked) {
        const int user = by.person()->id(), kind = asked.getInteger(Tag::kTagType);
        if (asked.getBoolean(Tag::kTagTotal)) {
            return world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ?", {user, kind});
        }
        for (const MessageBody* child : asked.children()) {
            world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ? AND id = ?",
                               {user, kind, child->getLong(Tag::kTagID).to64()});
        }
    }

private:
    static Ref<Message> answer(Connection& by, const Message& asked, Kserror status) {
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kTagType, asked.getInteger(Tag::kTagType));
        reply->addInteger(Tag::kTagStatus, status.code());
        return reply;
    }

    World& world_;
};

}  // namespace

void addCarts(World& world) {
    auto carts = runtime::make<Carts>(world);
    world.on(MsgTag::kTagMessageGetShoppingCart,
             [carts](Connection& by, const Message& asked) { carts->list(by, asked); });
    world.on(MsgTag::kTagMessageAddShoppingCart,
             [carts](Connection& by, const Message& asked) { carts->put(by, asked, false); });
    world.on(MsgTag::kTagMessageSetShoppingCart,
             [carts](Connection& by, const Message& asked) { carts->put(by, asked, true); });
    world.on(MsgTag::kTagMessageRemoveShoppingCart,
             [carts](Connection& by, const Message& asked) { carts->remove(by, asked); });
    // Nobody sells anything to other players here.
    world.on(MsgTag::kTagMessageMarketplaceItemsForPlayer, [](Connection& by, const Message& asked) {
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kTagUser, asked.getInteger(Tag::kTagUser));
        by.send(*reply);
    });
    world.on(MsgTag::kTagMessageMarketPrices, [](Connection& by, const Message& asked) { by.send(*by.reply(asked)); });
}

}  // namespace localworld
