// Things that change: out of a magic box, and on to their next form a day after the last one.
#include "client/model/Evochoice.h"
#include "client/model/Kcart.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using zantalia::Evolve;
using zantalia::EvolveReply;

constexpr std::int64_t kGrowsFor = kDays;
constexpr int kHurry = 3;  // gems, for whoever can't wait so long

// A box, and its forms in their order.
struct Evolution {
    const Item* box = nullptr;
    std::vector<const Item*> forms;

    int indexOf(const Item& item) const {
        const auto form = std::ranges::find(forms, &item);
        return form == forms.end() ? -1 : int(form - forms.begin());
    }
};

// The first form comes out of the box, the others grow from it.
Evolution evolutionOf(const World& world, const Item& item) {
    const Catalogue& catalogue = world.catalogue();
    const Item* first = &item;
    if (item.category == "magi") {
        for (const auto& [id, one] : catalogue.items()) {
            if (one.parent == item.id) first = &one;
        }
    } else if (const Item* parent = catalogue.item(item.parent); parent && parent->category != "magi") {
        first = parent;
    }
    Evolution evolution{catalogue.item(first->parent), {first}};
    for (const auto& [id, one] : catalogue.items()) {
        if (one.parent == first->id) evolution.forms.push_back(&one);
    }
    if (!evolution.box || evolution.box->category != "magi") return {};
    return evolution;
}

// How far a thing has come, since when, and whether its owner has seen that it can go on.
struct Growth {
    int reached = 0;
    std::int64_t since = 0;
    bool fSeen = false;

    bool fReady(const Evolution& evolution) const {
        const std::int64_t age = runtime::Clock::date() - since;
        return reached + 1 < int(evolution.forms.size()) && (age >= kGrowsFor || age < 0);  // by a clock that was ahead
    }
    // In gems; none for what it can't become yet.
    std::optional<int> priceOf(const Evolution& evolution, int form) const {
        if (form < 0 || form > reached + 1 || form >= int(evolution.forms.size())) return std::nullopt;
        return form <= reached || fReady(evolution) ? 0 : kHurry;
    }
};

Growth growthOf(World& world, int rank) {
    const auto rows =
        world.store().rows<int, std::int64_t, bool>("SELECT reached, since, seen FROM growth WHERE rank = ?", {rank});
    return rows.empty() ? Growth() : std::make_from_tuple<Growth>(rows[0]);
}

void keepGrowth(World& world, int rank, int reached) {
    world.store().run("INSERT OR REPLACE INTO growth VALUES (?, ?, ?, 0)", {rank, reached, runtime::Clock::date()});
}

std::vector<Owned> growing(World& world, int player) {
    std::vector<Owned> things = world.accounts().owned(player);
    std::erase_if(things, [&](const Owned& thing) {
        return !thing.item->parent || evolutionOf(world, *thing.item).forms.empty();
    });
    return things;
}

std::vector<int> readyAndUnseen(World& world, int player) {
    std::vector<int> ranks;
    for (const Owned& thing : growing(world, player)) {
        const Growth growth = growthOf(world, thing.rank);
        if (!growth.fSeen && growth.fReady(evolutionOf(world, *thing.item))) ranks.push_back(thing.rank);
    }
    return ranks;
}

// --- questions ---

void tellChoices(World& world, Connection& by, const Message& asked) {
    zantalia::EvochoiceList choices;
    for (const Owned& thing : growing(world, by.person()->id())) {
        const Evolution evolution = evolutionOf(world, *thing.item);
        const Growth growth = growthOf(world, thing.rank);
        auto& forms = choices.things.emplace_back(thing.item->id, thing.rank, evolution.box->url).forms;
        for (int i = 0; const auto price = growth.priceOf(evolution, i); ++i) {
            const Item& form = *evolution.forms[std::size_t(i)];
            if (&form != thing.item) forms.push_back({form.id, *price, form.url, form.subtype});
        }
    }
    by.answer(asked, choices);
}

void tellReady(World& world, Connection& by, const Question<EvolveNotifications>& asked) {
    constexpr int kClear = 2;
    const std::vector<int> ranks = readyAndUnseen(world, by.person()->id());
    if (asked.action != kClear) return by.answer(asked, zantalia::EvolvedThings{.ranks = ranks});
    for (int rank : ranks) world.store().run("UPDATE growth SET seen = 1 WHERE rank = ?", {rank});
    by.answer(asked, zantalia::EvolvedThings{});
}

// --- changes ---

// The thing keeps its rank, and its place in the brag bag. Without a new form nothing happens.
void change(World& world, Connection& by, const Message& asked, const Owned* thing, const Item* into, int reached) {
    if (!into) return by.answer(asked, EvolveReply{Kserror::NotPossible});
    const Growth growth = growthOf(world, thing->rank);
    const bool fFurther = reached > growth.reached || growth.since == 0;  // what went into its box has grown
    // What he wears grows on him; boxes are only carried.
    const bool fWears = thing->fWorn() && into->category != "magi";
    const std::string status = fWears ? thing->status : "c";
    world.accounts().become(thing->rank, *into);
    if (!fWears) world.accounts().setStatus(by.person()->id(), thing->rank, status);
    world.store().run(
        "UPDATE carts SET item = ? WHERE id = (SELECT min(id) FROM carts WHERE user = ? AND kind = ? AND item = ?)",
        {into->id, by.person()->id(), zantalia::Kcart::BragBag.value(), thing->item->id});
    if (fFurther) keepGrowth(world, thing->rank, reached);
    zantalia::ItemRecord record = into->record();
    record.rank_ = thing->rank;
    record.status_ = status;
    const bool fMore = into->parent && reached + 1 < int(evolutionOf(world, *into).forms.size());
    by.answer(asked, EvolveReply{Kserror::Success, record, fMore});
    if (thing->fWorn()) tellClothes(world, *by.person());  // his own screen exchanges them first
}

std::optional<Owned> ownedThing(World& world, const Connection& by, int rank) {
    const std::vector<Owned> things = world.accounts().owned(by.person()->id());
    const auto thing = std::ranges::find(things, rank, &Owned::rank);
    return thing == things.end() ? std::nullopt : std::optional(*thing);
}

void openOrBoxUp(World& world, Connection& by, const Question<Evolve>& asked) {
    const auto thing = ownedThing(world, by, asked.thing.rank);
    const Evolution evolution = thing ? evolutionOf(world, *thing->item) : Evolution();
    const bool fBox = thing && thing->item == evolution.box;
    const Item* into = nullptr;
    if (fBox && asked.action == Evolve::kOpen) into = evolution.forms.front();
    if (!fBox && asked.action == Evolve::kBoxUp) into = evolution.box;
    change(world, by, asked, thing ? &*thing : nullptr, into, 0);
}

void become(World& world, Connection& by, const Question<Evolve>& asked, bool fForGems) {
    const auto thing = ownedThing(world, by, asked.thing.rank);
    const Evolution evolution = thing ? evolutionOf(world, *thing->item) : Evolution();
    const Item* into = world.catalogue().item(asked.into);
    const int form = into ? evolution.indexOf(*into) : -1;
    const auto price =
        form >= 0 && thing->item->parent ? growthOf(world, thing->rank).priceOf(evolution, form) : std::nullopt;
    // The form may have become free since he saw what it costs.
    const bool fMay =
        price && (!*price || (fForGems && changePurse(world, by.person()->account, 0, -*price, "magic boxes")));
    change(world, by, asked, thing ? &*thing : nullptr, fMay ? into : nullptr, form);
}

}  // namespace

static const World::Entry kEvolvingAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS growth (rank INTEGER PRIMARY KEY, reached INTEGER, since INTEGER, "
        "seen INTEGER)");
    world.onDetails([&world](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.readyToChange = int(readyAndUnseen(world, account.id).size());
    });
    world.on(MsgTag::kTagMessageGetEvolveChoice, &tellChoices);
    world.on(MsgTag::kTagMessageEvolveNotifications, &tellReady);
    world.on(MsgTag::kTagMessageEvolveBox, &openOrBoxUp);
    world.on(MsgTag::kTagMessageEvolveReplace,
             [](World& world, Connection& by, const Question<Evolve>& asked) { become(world, by, asked, false); });
    world.on(MsgTag::kTagMessageEvolveChoice,
             [](World& world, Connection& by, const Question<Evolve>& asked) { become(world, by, asked, true); });
});

}  // namespace localworld
