// Shopping carts, wish lists and brag bags: lists of items that players keep.
#include "client/model/Kcart.h"
#include "localworld/Catalogue.h"
#include "localworld/Shop.h"
#include "localworld/World.h"

namespace localworld {
namespace {

using zantalia::CartItems;
using zantalia::Kcart;

class Carts : public runtime::Shared {
public:
    explicit Carts(World& world) : world_(world) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS carts "
            "(id INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, kind INTEGER, item INTEGER, position INTEGER)");
    }

    void list(Connection& by, const Question<zantalia::CartWish>& asked) {
        const int user = asked.userid, kind = asked.type;
        zantalia::CartReply cart{.type = kind, .userid = user};
        if (kind == Kcart::Shopping.value() && user != by.person()->id()) return by.answer(asked, cart);
        const Person* owner = world_.person(user);
        if (owner && !owner->fPlayer) {
            for (const Item* item : likedBy(*owner, kind)) cart.items.push_back(world_.shop().describe(*item));
            return by.answer(asked, cart);
        }
        // Nobody shows off what he has no longer.
        for (const auto& [place, id, position] : world_.store().rows<std::int64_t, int, int>(
                 "SELECT id, item, position FROM carts WHERE user = ?1 AND kind = ?2 AND (?2 <> ?3 OR item IN "
                 "(SELECT item FROM things WHERE player = ?1)) ORDER BY id",
                 {user, kind, Kcart::BragBag.value()})) {
            const Item* item = world_.catalogue().item(id);
            if (!item) continue;
            cart.items.push_back(world_.shop().describe(*item));
            cart.items.back().cartID_ = Long::from64(place);
            cart.items.back().position_ = position;
        }
        by.answer(asked, cart);
    }

    void add(Connection& by, const Question<CartItems>& asked) { put(by, asked, false); }
    void set(Connection& by, const Question<CartItems>& asked) { put(by, asked, true); }

    void remove(Connection& by, const Question<zantalia::RemoveShoppingCart>& asked) {
        const int user = by.person()->id(), kind = asked.type;
        if (asked.fTotal) {
            return world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ?", {user, kind});
        }
        for (const zantalia::CartEntry& one : asked.entries) {
            world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ? AND id = ?", {user, kind, one.id.to64()});
        }
    }

private:
    void put(Connection& by, const Question<CartItems>& asked, bool fReplace) {
        const int user = by.person()->id(), kind = asked.type;
        const Kcart& kcart = Kcart::fromValue(kind);
        Kserror status = kcart.fReadOnly() ? Kserror::NotPossible : Kserror::Success;
        world_.store().together([&] {
            const std::int64_t held =
                fReplace ? 0
                         : world_.store()
                               .one("SELECT count(*) FROM carts WHERE user = ? AND kind = ?", {user, kind})
                               .number();
            if (held + std::int64_t(asked.items.size()) > kcart.citemMax()) status = Kserror::Full;
            if (!status.fSuccess()) return;
            if (fReplace) world_.store().run("DELETE FROM carts WHERE user = ? AND kind = ?", {user, kind});
            for (const zantalia::CartItem& one : asked.items) {
                // What he has parted with since lies in the bag still, and nobody sees it until he has another one.
                if (kcart == Kcart::BragBag) {
                    world_.store().run(
                        "DELETE FROM carts WHERE user = ? AND kind = ? AND item = ?", {user, kind, one.itemid});
                }
                world_.store().run("INSERT INTO carts (user, kind, item, position) VALUES (?, ?, ?, ?)",
                                   {user, kind, one.itemid, one.position});
            }
        });
        by.answer(asked, zantalia::CartReply{.type = kind, .kserror = status});
    }

    // Inhabitants show off what they wear, and wish for things that one can give them: those that cost gems.
    std::vector<const Item*> likedBy(const Person& owner, int kind) const {
        constexpr std::size_t kWishes = 5;
        std::vector<const Item*> items;
        if (kind == Kcart::BragBag.value()) {
            std::ranges::copy_if(owner.outfit, std::back_inserter(items), [](const Item* item) {
                return item->category == "c" && item->fForSale();
            });
        } else if (kind == Kcart::Wishlist.value()) {
            std::vector<const Item*> rare;
            for (const auto& [id, item] : world_.catalogue().items()) {
                const bool fFits = !item.wear || item.wear & owner.account.bodyType();
                if (item.gems && item.group && fFits && Shop::isSold(item)) rare.push_back(&item);
            }
            // Each thing has its place in his heart: when shops get new ones, he goes on wishing for most of the same.
            const auto place = [&](const Item* item) {
                return (std::uint32_t(item->id) + std::uint32_t(owner.id()) * 101) * 374761393u;
            };
            std::ranges::sort(rare, {}, place);
            rare.resize(std::min(kWishes, rare.size()));
            return rare;
        }
        return items;
    }

    World& world_;
};

}  // namespace

static const World::Entry kCartsAnswers([](World& world) {
    auto carts = runtime::make<Carts>(world);
    world.on(MsgTag::kTagMessageGetShoppingCart, carts, &Carts::list);
    world.on(MsgTag::kTagMessageAddShoppingCart, carts, &Carts::add);
    world.on(MsgTag::kTagMessageSetShoppingCart, carts, &Carts::set);
    world.on(MsgTag::kTagMessageRemoveShoppingCart, carts, &Carts::remove);
});

}  // namespace localworld
