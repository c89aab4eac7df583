// Once a day somebody of the town comes to see a player at home, says what he thinks of it and leaves a present. In the
// garden it is Nella, with a seed, as long as little grows there.
#include "client/condo/HomeMessages.h"
#include "client/model/CondoRoomInfo.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

constexpr double kKnocksAfter = 40000, kKnocksAgain = 30000, kLooksAround = 30000, kFindsHim = 3000;
constexpr double kStays = 240000, kStaysInGarden = 90000;  // others wait for her, too
constexpr const char* kVisited = "visited";
constexpr const char* kSeeded = "seeded";
constexpr const char* kPromised = "promisedFlower";
constexpr const char* kOwesSeed = "nellaOwesSeed";
constexpr int kNella = 97007, kFewFlowers = 5;

bool isAtHome(const Person& player) { return player.fPlayer && player.room() && player.room()->owner() == player.id(); }

bool isInGarden(const Person& player) { return isAtHome(player) && player.room()->path().ends_with("garden1"); }

// Nella owes him the seed, and he waits for her there.
bool owesSeed(const Person& host) { return isInGarden(host) && host.account.facts[kOwesSeed].flag(); }

// The seeds that wait count, too; what has withered doesn't.
int countFlowers(World& world, int owner) {
    const auto lives = [now = Clock::date()](const Piece& piece) {
        const bool fWithered = piece.state && now - piece.since >= piece.item->seconds * 1000LL;
        return piece.item->subtype == "flwr" && !fWithered;
    };
    return int(std::ranges::count_if(world.homes().piecesOf(owner), lives));
}

// Every garden begins with one, which opens while its owner looks around.
void plantFirst(World& world, Person& owner) {
    constexpr const char* kPlanted = "planted";
    constexpr std::int64_t kLooks = 173016251, kAge = zantalia::kBloomFrom * 1000LL - 10 * kMinutes;
    const Item* seed = world.catalogue().itemAt("i/furniture/seed_normal");
    if (!seed || owner.account.facts[kPlanted].flag()) return;
    world.store().together([&] {
        world.accounts().change(owner.account, [](Account& account) { account.facts.set(kPlanted, true); });
        Piece flower{.rank = world.accounts().give(owner.id(), *seed, 1, "h").rank, .item = seed, .status = "h"};
        flower.room = zantalia::CondoRoomInfo::kGarden.index;
        flower.a = -700;
        flower.b = 1150;
        flower.state = kLooks;
        world.homes().place(flower);
        const std::int64_t now = Clock::date();
        world.accounts().setSince(flower.rank, now - kAge);
        world.store().run("INSERT INTO gifts VALUES (?, ?, ?, ?, ?)", {owner.id(), kNella, seed->id, flower.rank, now});
    });
}

// The guest may still be there, from before the host went out for a moment.
Person* invite(World& world, int who, const Person& host) {
    Person* guest = host.room()->person(who);
    const double until = Clock::now() + (isInGarden(host) ? kStaysInGarden : kStays);
    const Kserror refused = mayReach(world, who, host.id(), Way::Visit);
    const bool fExpected = owesSeed(host) && refused != Kserror::Blocked;  // also by who lets in friends only
    const bool fComes =
        (refused.fSuccess() || fExpected) && (guest || world.inhabitants().goOut(who, Ref<Room>(host.room()), until));
    return fComes ? world.person(who) : nullptr;
}

// Whoever lives here and is free; not the same one every day. Who gives tasks is looked for where he always is.
Person* chooseGuest(World& world, const Person& host) {
    std::vector<int> people;
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer && !person->fOnDuty) people.push_back(id);
    }
    const std::int64_t today = dayNow();
    for (std::size_t i = 0; i < people.size(); ++i) {
        const int who = people[(std::size_t(today) * 5 + std::size_t(host.id()) + i) % people.size()];
        if (Person* guest = invite(world, who, host)) return guest;
    }
    return nullptr;
}

void bringPresent(World& world, Person& host, Person& guest) {
    const bool fGarden = isInGarden(host);
    const Json& presents = fGarden ? world.homes().seeds() : world.homes().presents();
    const std::int64_t today = dayNow();
    const auto& [name, words] = *std::next(presents.members().begin(), today % std::int64_t(presents.size()));
    const Item* item = world.catalogue().itemAt("i/furniture/" + name);
    if (!item) return;
    world.store().together([&] {
        world.accounts().change(host.account, [&](Account& account) {
            account.facts.set(fGarden ? kSeeded : kVisited, today);
            if (fGarden) account.facts.remove(kOwesSeed);
        });
        world.store().run("INSERT OR REPLACE INTO ratings VALUES (?, ?, ?, ?)",
                          {zantalia::HomeRating::kHomes, host.id(), guest.id(), today % 2 ? 500 : 400});
        noteGift(world, guest, host.id(), world.accounts().give(host.id(), *item, 1, "a"));
    });
    guest.chat(words.text());
    // The host's home looks again for what he has.
    if (host.town) {
        host.town->send(*messageWith(MsgTag::kTagMessageEcho, zantalia::Echo{guest.id(), "updateFurniture"}));
    }
}

void knock(World& world, int player);

void knockIn(World& world, int player, double milliseconds) {
    runtime::Loop::get().callAt(Clock::now() + milliseconds, {&world, [&world, player] { knock(world, player); }});
}

// Whether the day's present is due, or the seed that Nella owes him.
bool isDue(World& world, const Person& host) {
    if (owesSeed(host)) return true;
    const bool fGarden = isInGarden(host);
    const std::int64_t last = host.account.facts[fGarden ? kSeeded : kVisited].integer();
    return last != dayNow() && (!fGarden || countFlowers(world, host.id()) < kFewFlowers);
}

// Who misses his present gets it when he is back.
void knock(World& world, int player) {
    const Person* host = world.person(player);
    if (!host || !isAtHome(*host) || !isDue(world, *host)) return;
    const Person* guest = isInGarden(*host) ? invite(world, kNella, *host) : chooseGuest(world, *host);
    if (!guest) return knockIn(world, player, kKnocksAgain);  // they are with somebody else
    const auto bring = [&world, player, who = guest->id(), room = Ref<Room>(host->room())] {
        Person *host = world.person(player), *guest = world.person(who);
        if (!host || host->room() != room || !isDue(world, *host)) return;  // somebody knocks where he is now, too
        if (guest->room() != room) return knock(world, player);             // who was there from before has left
        bringPresent(world, *host, *guest);
    };
    runtime::Loop::get().callAt(Clock::now() + (owesSeed(*host) ? kFindsHim : kLooksAround), {&world, bring});
}

}  // namespace

static const World::Entry kHomeVisitsAnswers([](World& world) {
    world.onArrival([&world](Person& player) {
        if (!isAtHome(player)) return;
        if (isInGarden(player)) plantFirst(world, player);
        knockIn(world, player.id(), kKnocksAfter);
    });
    // Who promises her a flower gets a seed for it, also if he has planted today's, or has many flowers.
    world.onDeed("task", [&world](Person& player, const std::string& task) {
        if (task != "nest" || player.account.facts[kPromised].flag()) return;
        world.accounts().change(player.account, [](Account& account) {
            account.facts.set(kPromised, true);
            account.facts.set(kOwesSeed, true);
        });
        if (isInGarden(player)) knockIn(world, player.id(), kKnocksAfter);  // where she has just asked him
    });
    // The player is about to look for that seed.
    world.onDeed("hatch", [&world](const Person& player, const std::string&) {
        if (owesSeed(player)) knock(world, player.id());
    });
    // Whom the host blocks doesn't stay, nor does his program begin anew there.
    world.onDeed("block", [&world](const Person& host, int blocked) {
        Person* guest = world.person(blocked);
        if (guest && guest->left && guest->left->owner() == host.id()) guest->left = world.room(world.firstRoom());
        if (!guest || !guest->room() || guest->room()->owner() != host.id()) return;
        if (!guest->fPlayer) return world.inhabitants().comeHome(guest->id());
        world.leave(*guest);
        tellUnheard(world, guest->id(), "profile.blocked_by.1", world.nameOf(host.account));
    });
});

}  // namespace localworld
