// Things that change: out of a magic box, and on to their next form a day after the last one.
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

constexpr std::int64_t kGrowsFor = 24 * 60 * 60 * 1000;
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
        return reached + 1 < int(evolution.forms.size()) && runtime::Clock::date() - since >= kGrowsFor;
    }
    // In gems; none for what it can't become yet.
    std::optional<int> priceOf(const Evolution& evolution, int form) const {
        if (form < 0 || form > reached + 1 || form >= int(evolution.forms.size())) return std::nullopt;
        return form <= reached || fReady(evolution) ? 0 : kHurry;
    }
};

Growth growthOf(World& world, int rank) {
    const auto rows = world.store().rows("SELECT reached, since, seen FROM growth WHERE rank = ?", {rank});
    if (rows.empty()) return {};
    return {int(rows[0][0].number()), rows[0][1].number(), rows[0][2].number() != 0};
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
    auto reply = by.reply(asked);
    for (const Owned& thing : growing(world, by.person()->id())) {
        const Evolution evolution = evolutionOf(world, *thing.item);
        const Growth growth = growthOf(world, thing.rank);
        MessageBody& body = reply->createChild(Tag::kDBItems);
        body.addInteger(Tag::kDBItemID, thing.item->id);
        body.addInteger(Tag::kDBRank, thing.rank);
        body.addString(Tag::kDBItemURL, evolution.box->url);
        for (int i = 0; const auto price = growth.priceOf(evolution, i); ++i) {
            const Item& form = *evolution.forms[std::size_t(i)];
            if (&form == thing.item) continue;
            MessageBody& choice = body.createChild(Tag::kTagFee);
            choice.addInteger(Tag::kDBItemID, form.id);
            choice.addInteger(Tag::kDBGems, *price);
            choice.addString(Tag::kDBItemURL, form.url);
            choice.addString(Tag::kDBSubType, form.subtype);
        }
    }
    by.send(*reply);
}

void tellReady(World& world, Connection& by, const Question<EvolveNotifications>& asked) {
    enum { kAsk = 1, kClear };
    const std::vector<int> ranks = readyAndUnseen(world, by.person()->id());
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, 0);
    if (asked.action == kClear) {
        for (int rank : ranks) world.store().run("UPDATE growth SET seen = 1 WHERE rank = ?", {rank});
    } else {
        for (int rank : ranks) reply->createChild(Tag::kDBItems).addInteger(Tag::kDBRank, rank);
    }
    by.send(*reply);
}

// --- changes ---

// The thing keeps its rank. Without a new form nothing happens.
void change(World& world, Connection& by, const Message& asked, const Owned* thing, const Item* into, int reached) {
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagStatus, (into ? Kserror::Success : Kserror::NotPossible).code());
    if (into) {
        const Growth growth = growthOf(world, thing->rank);
        const bool fFurther = reached > growth.reached || growth.since == 0;  // what went into its box has grown
        world.store().run("UPDATE things SET item = ?, status = ? WHERE rank = ?", {into->id, "c", thing->rank});
        if (fFurther) keepGrowth(world, thing->rank, reached);
        if (thing->fWorn()) tellClothes(world, *by.person());
        zantalia::ItemRecord record = into->record();
        record.m_Rank = thing->rank;
        record.m_Status = "c";
        writeRecord(reply->createChild(Tag::kDBItems), record);
        const Evolution evolution = evolutionOf(world, *into);
        reply->addBoolean(Tag::kTagNext, into->parent && reached + 1 < int(evolution.forms.size()));
    }
    by.send(*reply);
}

std::optional<Owned> namedThing(World& world, const Connection& by, const Message& asked) {
    const MessageBody* named = asked.getBody().getChildByTag(Tag::kDBItems);
    for (const Owned& thing : world.accounts().owned(by.person()->id())) {
        if (named && thing.rank == named->getInteger(Tag::kDBRank)) return thing;
    }
    return std::nullopt;
}

void openOrBoxUp(World& world, Connection& by, const Message& asked) {
    enum { kOpen = 1, kBoxUp };
    const auto thing = namedThing(world, by, asked);
    const Evolution evolution = thing ? evolutionOf(world, *thing->item) : Evolution();
    const bool fBox = thing && thing->item == evolution.box;
    const int action = asked.getInteger(Tag::kTagAction);
    const Item* into = nullptr;
    if (fBox && action == kOpen) into = evolution.forms.front();
    if (!fBox && action == kBoxUp) into = evolution.box;
    change(world, by, asked, thing ? &*thing : nullptr, into, 0);
}

void become(World& world, Connection& by, const Message& asked, bool fForGems) {
    const auto thing = namedThing(world, by, asked);
    const Evolution evolution = thing ? evolutionOf(world, *thing->item) : Evolution();
    const Item* into = world.catalogue().item(asked.getInteger(Tag::kTagItem));
    const int form = into ? evolution.indexOf(*into) : -1;
    const auto price =
        form >= 0 && thing->item->parent ? growthOf(world, thing->rank).priceOf(evolution, form) : std::nullopt;
    // It may have become free since he saw what it costs.
    const bool fMay =
        price && (!*price || (fForGems && changePurse(world, by.person()->account, 0, -*price, "magic boxes")));
    change(world, by, asked, thing ? &*thing : nullptr, fMay ? into : nullptr, form);
}

}  // namespace

int countReadyToChange(World& world, int player) {
    return int(readyAndUnseen(world, player).size());
}

static const World::Entry kEvolvingAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS growth (rank INTEGER PRIMARY KEY, reached INTEGER, since INTEGER, "
        "seen INTEGER)");
    world.on(MsgTag::kTagMessageGetEvolveChoice, &tellChoices);
    world.on(MsgTag::kTagMessageEvolveNotifications, &tellReady);
    world.on(MsgTag::kTagMessageEvolveBox, &openOrBoxUp);
    world.on(MsgTag::kTagMessageEvolveReplace,
             [](World& world, Connection& by, const Message& asked) { become(world, by, asked, false); });
    world.on(MsgTag::kTagMessageEvolveChoice,
             [](World& world, Connection& by, const Message& asked) { become(world, by, asked, true); });
});

}  // namespace localworld
