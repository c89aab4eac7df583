#include <gtest/gtest.h>

#include "client/boot/Kworld.h"
#include "client/catalog/CasinoGame.h"
#include "client/catalog/Tourney.h"
#include "client/model/Game.h"
#include "client/model/Hotelfloor.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Purse.h"
#include "client/protocol/Message.h"

namespace zantalia {

class CatalogTest : public testing::Test {
protected:
    void TearDown() override {
        Games::reset();
        CasinoGame::reset();
        Hotelfloor::reset();
    }
    static void runDazmora() {
        Kworld::reset();
        Kworld::set(Kworld::Dazmora);
        Kdazmora::reset();
        Games::reset();
        CasinoGame::reset();
    }
};

TEST_F(CatalogTest, GamesKnowWhereTheyArePlayed) {
    struct Case {
        const char *game, *place;
        std::vector<MessageField> details;
    };
    const Case cases[] = {
        {"jacks", "", {}},
        {"videopoker", "videopoker", {}},
        {"videopoker/swimsuit", "videopoker", {{Tag::kTagGameName, Types::STRING, "swimsuit"}}},
        {"slotmachine/vodedudo/dazmora", "slotmachine", {{Tag::kTagGameName, Types::STRING, "vodedudo"}}},
        {"pool_game_9ball", "pool_game", {{Tag::kTagCustomGame23, Types::INTEGER, 9}}},
        {"dance_game/multiplayer", "dance_game/multiplayer", {}},
    };
    for (const Case& one : cases) {
        RoomDetails details;
        const Game* game = Game::getGameByName(one.game);
        ASSERT_TRUE(game) << one.game;
        EXPECT_EQ(game->getPlaceAndDetails(details), one.place) << one.game;
        EXPECT_EQ(details.size(), one.details.size()) << one.game;
        EXPECT_TRUE(details.containsAll(one.details)) << one.game;
    }
    EXPECT_FALSE(Game::getGameByName("slotmachine"));
    EXPECT_EQ(Game::getNewGames(1)[0]->getID(), 1168);
    EXPECT_FALSE(Game::getGameByName("card_game")->shouldExcludeFromMenu());
}

// Every row finds its game, and only the casino world has rows.
TEST_F(CatalogTest, CasinoRowsBelongToTheirWorld) {
    EXPECT_EQ(CasinoGame::getRgCasinoGameByID(313).size(), 0u);
    runDazmora();
    EXPECT_EQ(CasinoGame::getCasinoGameByID(313), &CasinoGame::kZeravIzezuJacks());
    EXPECT_EQ(CasinoGame::getCasinoGameByID(401), &CasinoGame::kSolitaireLilypond());
#define CASINO(row, ...) EXPECT_TRUE(CasinoGame::row().fHasGame()) << #row;
#define AGAIN CASINO
#include "client/model/Games.def"
    EXPECT_EQ(CasinoGame::kSlotNsfwGroup().rgcasinogameSub().size(), 5u);
    EXPECT_EQ(CasinoGame::rgcasinogameAll(), CasinoGame::List{&CasinoGame::kSlotsInRoom()});
}

static void hasCoins(Player& player, int coins) {
    const auto news = Message::makeMessage(MsgTag::kTagMessagePlayerInfo);
    news->addLong(Tag::kTagMoney, Long::fromInt(coins));
    Purse::setMoney(player, news->getBody());
}

TEST_F(CatalogTest, StakesOpenWithPurseAndLevel) {
    const GameLock& lock = *GameLock::fromGameid(381);
    const auto player = runtime::make<Player>(1, "", "", 15, Long::fromInt(99'990));
    EXPECT_TRUE(lock.getBetRanges(*player).empty());  // nobody has said how games open for him
    for (int group : {0, 1}) {
        const auto details = Message::makeMessage(MsgTag::kTagMessageMyDetails);
        details->addInteger(Tag::kDBUnlockMethod, group);
        details->addBoolean(Tag::kDBYoung, false);  // his own account
        player->readFromMessage(details->getBody());
        player->level = 15;
        hasCoins(*player, 99'990);
        std::vector<int> numbers;
        for (const BetRange* range : lock.getBetRanges(*player)) numbers.push_back(range->number());
        EXPECT_EQ(numbers, group ? (std::vector{1, 2, 3, 4}) : (std::vector{5, 6, 7, 2, 4}));
        EXPECT_EQ(lock.isBetLimitLocked(*player), bool(group));
    }
    EXPECT_TRUE(lock.isLevelLocked(*player));
    // One sits down at the card table with chips: they are not the stake.
    const GameLock& cards = *GameLock::fromGameid(142);
    EXPECT_FALSE(cards.isLocked(CasinoGameCat::kPoker(), *player));
    hasCoins(*player, 999);
    EXPECT_TRUE(cards.isLocked(CasinoGameCat::kPoker(), *player));
    EXPECT_TRUE(cards.isBetLimitLocked(*player));  // its tile asks for more coins
    hasCoins(*player, 100'000);
    EXPECT_FALSE(lock.isBetLimitLocked(*player));
    for (const BetRange* range : lock.getBetRanges(*player)) {
        const int needed = int(range->coinsNeeded(CasinoGameCat::kSlots()));
        hasCoins(*player, needed - 1);
        EXPECT_TRUE(range->isLocked(CasinoGameCat::kSlots(), *player)) << needed;
        hasCoins(*player, needed);
        EXPECT_FALSE(range->isLocked(CasinoGameCat::kSlots(), *player)) << needed;
    }
    // What each kind of room is told of the lowest stake.
    const std::pair<int, std::string> told[] = {
        {381, "kTagLevel,INTEGER,1"},
        {313, "kTagMoney,INTEGER,1000"},
        {525, "kTagMoney,LONG,1000"},
        {142, "kTagCustomGame2,INTEGER,6"},
        {401, ""}};
    for (const auto& [game, detail] : told) {
        const GameLock& played = *GameLock::fromGameid(game);
        const auto field = played.detailOf(*played.getBetRanges(*player).front());
        EXPECT_EQ(field.has_value(), !detail.empty()) << game;
        if (field) EXPECT_TRUE(RoomDetails::parse(detail).contains(*field)) << game;
    }
}

TEST_F(CatalogTest, TourneysKeepWhatIsBeingPlayed) {
    const auto id = IdTourney::mk(Long::from64(1ll << 40));
    EXPECT_EQ(id, IdTourney::mk(Long::from64(1ll << 40)));
    EXPECT_NE(id, IdTourney::mk(Long::fromInt(0)));
    TourneyMan& man = TourneyMan::inst();
    auto playing = runtime::make<Tourney>();
    playing->id = id;
    playing->ktourneyslots = &Ktourneyslots::Hourly;
    man.addTourney(playing);
    man.setTourneyPlaying(*playing);
    playing->setFPartialComplete(true);
    man.clearRgTourney();
    auto fresh = runtime::make<Tourney>();
    fresh->id = id;
    man.addTourney(fresh);
    EXPECT_EQ(&man.tourneyPlaying(), fresh.get());
    EXPECT_TRUE(fresh->fPartialComplete());
    EXPECT_EQ(&man.getTourneyByID(IdTourney::mk(Long::fromInt(7))), &Tourney::None());
}

TEST_F(CatalogTest, FloorsAreReachedWithMoreThanTheirPrice) {
    const Hotelfloor& early = Hotelfloor::fromDbvalue(20);
    EXPECT_EQ(early.level(), 0);
    Hotelfloor::read(runtime::Xml::parse(R"(<floors><floor dbvalue="30" coins="5000"/><floor dbvalue="10" coins="0"/>
        <floor dbvalue="20" coins="1000"/><floor dbvalue="40" coins="1" future="true"/></floors>)"));
    EXPECT_EQ(early.level(), 2);
    EXPECT_EQ(Hotelfloor::getHighestFloorForCoin(0), nullptr);
    EXPECT_EQ(Hotelfloor::getHighestFloorForCoin(1000)->dbvalue(), 10);
    EXPECT_EQ(Hotelfloor::getHighestFloorForCoin(1001), &early);
    EXPECT_EQ(early.nextAbove()->dbvalue(), 30);
    EXPECT_EQ(early.nextAbove()->nextAbove(), nullptr);
}

}  // namespace zantalia
