// Which games there are, and what people here like to play.
#include "client/model/Game.h"
#include "client/model/GameMessages.h"
#include "client/model/Hotelfloor.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Accounts.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Plan.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Clock;
using zantalia::Game;

constexpr double kPlayed = 60'000;  // so long in games' rooms counts as playing
constexpr int kVideoPoker = 313;    // the same in both worlds

// Those of the casino that somebody has built.
std::vector<int> casinoGames() {
    std::vector<int> games;
#define CASINO(row, id, flags, world, table, name, icon, status, multiplier, rank, room, ...) \
    if (*room) games.push_back(id);
#include "client/model/Games.def"
    return games;
}

std::vector<int> openGames(const World& world) {
    if (world.isDazmora()) return casinoGames();
    std::vector<int> games;
    Game::forEachGame([&](const Game& game) {
        zantalia::RoomDetails details;
        const bool fElsewhere = game.kworld() && game.kworld()->fDazmora() && game.getID() != kVideoPoker;
        if (!fElsewhere && game.isPlace() && world.texts().fOpenPlace(game.getPlaceAndDetails(details))) {
            games.push_back(game.getID());
        }
    });
    return games;
}

// The game that is played where he is; none elsewhere. All slot machines stand in one hall.
const Game* gameAt(const Person& person) {
    const Game* found = Game::getGameByID(person.machine);
    if (found || !person.room()) return found;
    Game::forEachGame([&](const Game& game) {
        zantalia::RoomDetails details;
        if (found || !game.isPlace() || game.getPlaceAndDetails(details) != person.room()->path()) return;
        if (person.room()->details().containsAll(details)) found = &game;
    });
    return found;
}

struct Players : runtime::Shared {
    struct Since {
        const Game* game = nullptr;  // none between two of them
        double at = 0, before = 0;   // so long in those that he has left: who goes from one to the next plays on
        std::int64_t counted = 0;    // on which day: whoever plays on over midnight has also played on the next one
    };
    std::map<int, Since> playing;
};

}  // namespace

// The higher, the richer.
static int floorOf(const World& world, std::int64_t coins) {
    static const runtime::Xml floors = readXmlPlan(world.content() + "/" + zantalia::Hotelfloor::kFloorsFile);
    int highest = 1;
    for (const runtime::Xml& floor : floors.children("floor")) {
        if (std::atoll(floor["coins"].c_str()) < coins) highest = floor.integer("dbvalue");
    }
    return highest;
}

// The floor of the hotel in Dazmora where somebody lives.
static void addFloor(const World& world, zantalia::PlayerDetails& details, const Account& account) {
    if (!world.isDazmora()) return;
    constexpr int kTownFloors = 7;
    const Person* here = world.person(account.id);
    const int floor = here && !here->fPlayer ? 1 + account.id % kTownFloors : floorOf(world, account.coins);
    details.hotelCurrent = details.hotelMax = floor;
}

// Given once, within a day of coming for the first time, to who can't pay the smallest play of the highest stakes that
// are open to him.
static void boostCoins(World& world, Connection& by, const Message& asked) {
    constexpr int kBoost = 25'000, kTooFew = 9 * 560;
    Account& account = by.person()->account;
    const bool fGiven = world.isDazmora() && !account.facts["coinsBoosted"].flag() && account.coins < kTooFew &&
                        runtime::Clock::date() - account.created < kDays;
    if (!fGiven) return by.answer(asked, StatusReply{Kserror::NotPossible});
    world.accounts().change(account, [](Account& changed) { changed.facts.set("coinsBoosted", true); });
    changePurse(world, account, kBoost, 0, "first aid");
    by.answer(asked, zantalia::CoinsBoost{.coins = Long::fromInt(kBoost)});
}

// What the next level of the sister world will bring: coins. Its games are open from the start.
static void tellNextLevel(World& world, Connection& by, const Question<LevelUpWish>& asked) {
    by.answer(asked, CoinsOfLevel{Long::from64(coinsOfLevel(world, asked.level))});
}

static const World::Entry kGamesAnswers([](World& world) {
    world.onRoom("pool_game", &World::asWished);
    world.onDetails([&world](zantalia::PlayerDetails& details, const Account& account, bool) {
        addFloor(world, details, account);
    });
    world.on(MsgTag::kTagMessageLevelUp, &tellNextLevel);
    world.on(MsgTag::kTagMessageOutOfCoinsBoost, &boostCoins);
    world.store().run("CREATE TABLE IF NOT EXISTS gameVisits (game INTEGER PRIMARY KEY, visits INTEGER)");
    auto players = runtime::make<Players>();
    const auto begins = [&world, players](Person& person) {
        const Game* game = gameAt(person);
        if (!game) return;
        Players::Since& since = players->playing[person.id()];
        if (since.counted) since = {};
        if (!std::exchange(since.game, game)) since.at = Clock::now() - since.before;
        world.store().run("INSERT INTO gameVisits VALUES (?, 1) ON CONFLICT (game) DO UPDATE SET visits = visits + 1",
                          {game->getID()});
    };
    world.onArrival(begins);
    world.onDeed("machine", [begins](Person& person, const std::string&) { begins(person); });
    const auto hasPlayed = [&world, players](Person& person) {
        const auto since = players->playing.find(person.id());
        if (since == players->playing.end() || !since->second.game) return;
        if (Clock::now() - since->second.at < kPlayed) return;
        if (std::exchange(since->second.counted, dayBegan()) == dayBegan()) return;
        world.did(person, "game(" + std::to_string(since->second.game->getID()) + ")");
    };
    // Whoever goes after a minute isn't looked for with the next heartbeat.
    world.onDeparture([players, hasPlayed](Person& person, Room&) {
        hasPlayed(person);
        Players::Since& since = players->playing[person.id()];
        if (std::exchange(since.game, nullptr)) since.before = Clock::now() - since.at;
    });
    world.onHeartbeat([&world, hasPlayed] {
        const std::map<int, Ref<Person>> people = world.people();
        for (const auto& [id, person] : people) hasPlayed(*person);
    });
    world.on(MsgTag::kTagMessageGames, [](World& world, Connection& by, const Message& asked) {
        by.answer(asked, zantalia::OpenGames{openGames(world)});
    });
    world.on(MsgTag::kTagMessagePopularityStats, [](World& world, Connection& by, const Message& asked) {
        zantalia::PopularGames popular;
        for (const auto& [game, visits] :
             world.store().rows<int, std::int64_t>("SELECT game, visits FROM gameVisits")) {
            popular.result.games.push_back({game, visits});
        }
        by.answer(asked, popular);
    });
});

}  // namespace localworld
