#include "localworld/games/SlotRules.h"

#include "client/catalog/GameLock.h"
#include "client/catalog/TourneyRequests.h"
#include "client/core/text/HelperString.h"
#include "client/model/GameMessages.h"
#include "client/model/Player.h"
#include "client/slots/SlotLines.h"
#include "client/slots/SlotMessages.h"
#include "client/slots/vodedudo/VodedudoJackpot.h"
#include "client/slots/ziziruraz/ZizirUraz.h"
#include "localworld/Catalogue.h"
#include "localworld/games/Tourneys.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

using zantalia::kSlotLines;
constexpr int kPearl = 13;

const std::string& contentFolder() {
    static const std::string folder = runtime::Files::shippedFolder() + "/../content";
    return folder;
}

// What docs/slots.md says, of 30 million spins. Here are fewer, with room for chance.
TEST(SlotRulesTest, TheOddsAreThoseThatWeSay) {
    struct Said {
        double back, winEvery, bonusEvery;
    };
    const Said said[] = {{0.969, 2.4, 96}, {0.971, 3.3, 126}};
    const std::vector<SlotRules> machines = SlotRules::read(contentFolder());
    ASSERT_GE(machines.size(), std::size(said));
    for (std::size_t i = 0; i < std::size(said); ++i) {
        constexpr int kPlays = 500000;
        SlotRules::Chance chance(20);
        double back = 0, wins = 0, bonuses = 0;
        int pearls = 0;
        for (int n = 0; n < kPlays; ++n) {
            const SlotRules::Play play = machines[i].play(chance);
            double paid = play.bonus ? play.bonus->pays * play.bonus->times : 0;
            for (const SlotRules::Spin& spin : play.spins) {
                paid += spin.pays();
                pearls += spin.count(kPearl);
            }
            for (; pearls >= zantalia::SlotMachineDetails::kPearlsForSafe;
                 pearls -= zantalia::SlotMachineDetails::kPearlsTaken) {
                paid += machines[i].crack(chance).pays;
            }
            back += paid;
            wins += paid > 0;
            bonuses += play.bonus.has_value();
        }
        EXPECT_NEAR(back / kPlays / kSlotLines.size(), said[i].back, 0.03) << machines[i].name();
        EXPECT_NEAR(kPlays / wins, said[i].winEvery, 0.1) << machines[i].name();
        EXPECT_NEAR(kPlays / bonuses, said[i].bonusEvery, 8) << machines[i].name();
    }
}

TEST(SlotRulesTest, ThePotComesOnTopOfWhatItsLinePays) {
    SlotRules::Chance chance(20);
    for (const SlotRules& machine : SlotRules::read(contentFolder())) {
        const SlotRules::Spin spin = machine.play(chance, [] { return true; }).spins[0];
        const auto line = std::ranges::find(spin.lines, spin.potLine, &SlotRules::LineWin::line);
        ASSERT_NE(line, spin.lines.end()) << machine.name();
        EXPECT_EQ(line->pays, machine.fiveJackpots()) << machine.name();
    }
}

TEST(SlotRulesTest, ThePayTableSaysWhatJackpotsPay) {
    for (const zantalia::SlotTheme* theme : {&zantalia::ZizirUraz::look(), &zantalia::VodedudoJackpot::look()}) {
        const auto machines = SlotRules::read(contentFolder());
        const auto machine = std::ranges::find(machines, theme->gameID, &SlotRules::game);
        ASSERT_NE(machine, machines.end());
        EXPECT_EQ(theme->jackpots, machine->jackpots()) << theme->name;
    }
}

// The sister world's menus say what one may stake, and name one of these lists.
TEST(SlotRulesTest, BetsOfTheSisterWorldAreThoseOfItsMenus) {
    const std::vector<SlotRules> machines = SlotRules::read(contentFolder());
    const int games[] = {562, 312};
    for (std::size_t i = 0; i < std::size(games); ++i) {
        const auto lists = zantalia::HelperString::split(machines[i].dazmoraBets(), '|');
        const auto* lock = zantalia::GameLock::fromGameid(games[i]);
        ASSERT_TRUE(lock);
        for (const zantalia::BetRange* range : lock->getBetRanges(*runtime::make<zantalia::Player>())) {
            ASSERT_LE(range->detail(), int(lists.size()));
            for (const std::string& bet : zantalia::HelperString::split(lists[std::size_t(range->detail()) - 1], ',')) {
                EXPECT_GE(std::stoi(bet) * 9, range->min) << machines[i].name();
                EXPECT_LE(std::stoi(bet) * 9, range->max) << machines[i].name();
            }
        }
    }
}

struct SlotHallTest : TownTest {
    SlotHallTest() {
        mia->signIn();
        mia->enter("slotmachine");
    }
    Account& account() { return TownTest::account(*mia); }
    template <class Answer>
    Answer send(MsgTag kind, const auto& wish) {
        mia->say(mia->town, *messageWith(kind, wish));
        return readRecord<Answer>(*mia->last(kind));
    }
    zantalia::SlotMachineDetails look(int game) {
        return send<zantalia::SlotMachineDetails>(
            MsgTag::kTagMessageGetSlotMachineDetails, zantalia::SlotMachineWish{game, 1});
    }
    zantalia::SlotPowerUp power(int game, int action) {
        return send<zantalia::SlotPowerUp>(
            MsgTag::kTagMessageSlotMachinePowerUp, zantalia::SlotPowerUpWish{game, action});
    }
    zantalia::SlotMachinePlay play(int game, int bet, int lines = 9, bool fJackpot = false) {
        return send<zantalia::SlotMachinePlay>(
            MsgTag::kTagMessagePlaySlotMachine, zantalia::SlotMachineBet{game, lines, bet, fJackpot});
    }

    std::optional<Visitor> mia{world};
};

TEST_F(SlotHallTest, WhoLooksForSomebodyFindsHisMachine) {
    const auto whereIsMia = [&] {
        mia->say(mia->info, MsgTag::kTagMessageGetLocation, AboutUser{mia->id});
        return mia->last(MsgTag::kTagMessageGetLocationReply)->getString(Tag::kTagPlace);
    };
    EXPECT_EQ(whereIsMia(), "slotmachine");
    look(304);
    EXPECT_EQ(whereIsMia(), "slotmachine/vodedudo");
    mia->enter("cafe");
    EXPECT_EQ(whereIsMia(), "cafe");
}

TEST_F(SlotHallTest, WhoPlaysIsNotAway) {
    world->person(mia->id)->setAway(true);
    step(2000);
    play(304, 1);
    EXPECT_FALSE(world->person(mia->id)->isAway());
}

// What the reply says, the bonus game and the safes together are what came into the purse.
TEST_F(SlotHallTest, EachPlayIsPaidAtOnceAndAllOfItIsTold) {
    using zantalia::DataPayout;
    world->accounts().book(account(), "test", 100000);
    int bonuses = 0, safes = 0, pearls = 0;
    for (int n = 0; n < 1500; ++n) {
        const std::int64_t before = account().coins;
        const auto reply = play(304, 10);
        ASSERT_TRUE(reply.error.fSuccess());
        DataPayout told;
        for (const auto& spin : reply.spinResults) {
            EXPECT_EQ(spin.reels().size(), 5u);
            for (const auto& win : spin.winningPaylines) told.add(win.winnings());
            for (const auto& win : spin.winningScatters) told.add(win.winnings());
        }
        EXPECT_EQ(reply.numPlays(), 1 + int(told.getValue(DataPayout::TYPE_SPINS)));
        double won = told.getValue(DataPayout::TYPE_COINS);
        const auto power = [&](int action) {
            const auto result = this->power(304, action);
            if (result.error.fSuccess()) won += double(*result.coins) * result.multiplier.value_or(1);
            return result.error.fSuccess();
        };
        EXPECT_EQ(power(1), told.getValue(DataPayout::TYPE_BONUS_GAME) > 0);
        bonuses += told.getValue(DataPayout::TYPE_BONUS_GAME) > 0;
        for (pearls += int(told.getValue(DataPayout::TYPE_RETENTION)); pearls >= 20; pearls -= 10, ++safes) {
            EXPECT_TRUE(power(2));
        }
        EXPECT_FALSE(power(2));
        EXPECT_EQ(account().coins, before - 90 + std::int64_t(won));
        EXPECT_EQ(reply.coinTotal, account().coins);
    }
    EXPECT_GT(bonuses, 0);
    EXPECT_GT(safes, 0);

    const std::int64_t pot = look(304).progressiveJackpot;
    world->fDeveloper = true;
    mia->chat("/slots jackpot");
    play(304, 10);
    EXPECT_LT(look(304).progressiveJackpot, pot) << "somebody has won it";
}

// The safe is open, and before he has found its numbers his phone ends the program.
TEST_F(SlotHallTest, WhoseProgramEndsInABonusGameHearsWhatItPaid) {
    constexpr int kJewelBox = 304;
    world->accounts().change(account(), [](Account& changed) {
        changed.facts.set("slotPearls", zantalia::SlotMachineDetails::kPearlsForSafe);
        changed.facts.set("slotPearlBets", zantalia::SlotMachineDetails::kPearlsForSafe);
    });
    look(kJewelBox);
    const auto hasPearl = [](const zantalia::DataSpinResult& spin) {
        return std::ranges::count(
            spin.winningScatters, zantalia::DataPayout::TYPE_RETENTION, &zantalia::DataScatter::type);
    };
    while (std::ranges::none_of(play(kJewelBox, 1).spinResults, hasPearl)) {
    }
    const std::int64_t paid = power(kJewelBox, zantalia::SlotPowerUp::kLottery).coins.value_or(0);
    ASSERT_GT(paid, 0);
    mia->leave();
    const std::string letter =
        world->store().one("SELECT text FROM letters WHERE receiver = ? ORDER BY id DESC", {mia->id}).text();
    EXPECT_NE(letter.find(" " + std::to_string(paid) + " coins"), std::string::npos) << letter;
}

TEST_F(SlotHallTest, WornCharmsMakeEveryWinLarger) {
    using zantalia::DataPayout;
    constexpr int kCooler = 12000510, kBet = 100, kWithThreeStars = 101;
    world->accounts().book(account(), "test", 1000000);
    zantalia::OwnedThings charms;
    for (int i = 0; i < 3; ++i) {
        const Owned charm = world->accounts().give(mia->id, *world->catalogue().item(kCooler));
        charms.items.push_back({kCooler, charm.rank});
    }
    mia->say(mia->info, MsgTag::kTagMessageSetActiveTotems, charms);
    int wins = 0;
    for (int n = 0; n < 200; ++n) {
        const std::int64_t before = account().coins;
        const auto reply = play(296, kBet);
        std::int64_t won = 0;
        bool fBonus = false;
        for (const auto& spin : reply.spinResults) {
            for (const auto& win : spin.winningPaylines) {
                EXPECT_EQ(win.amount % kWithThreeStars, 0) << win.amount;
                won += win.amount;
            }
            for (const auto& win : spin.winningScatters) fBonus |= win.type == DataPayout::TYPE_BONUS_GAME;
        }
        wins += won > 0;
        if (!fBonus) EXPECT_EQ(account().coins, before - 9 * kBet + won);
    }
    EXPECT_GT(wins, 0);
}

TEST_F(SlotHallTest, AJackpotWithACharmBringsItTwiceAndASecondCharm) {
    constexpr int kCooler = 12000510;
    world->fDeveloper = true;
    world->accounts().book(account(), "test", 100000, 10);
    const std::size_t things = world->accounts().owned(mia->id).size();
    const Owned charm = world->accounts().give(mia->id, *world->catalogue().item(kCooler));
    mia->say(mia->info, MsgTag::kTagMessageSetActiveTotems, zantalia::OwnedThings{.items = {{kCooler, charm.rank}}});
    const std::int64_t pot = look(304).progressiveJackpot, before = account().coins;
    mia->chat("/slots jackpot");
    play(304, 1);
    EXPECT_GE(account().coins, before + 2 * pot);
    for (const std::size_t has : {3, 4}) {  // the one that he buys next comes twice
        mia->say(mia->info, MsgTag::kTagMessageBuyItems, zantalia::BuyItems{.items = {{kCooler}}});
        EXPECT_EQ(world->accounts().owned(mia->id).size(), things + has);
    }
}

TEST_F(SlotHallTest, AJackpotOfChipsIsPaidInPrizeTokens) {
    world->fDeveloper = true;
    const auto tokens = [&] { return account().tokens(); };
    const std::int64_t coins = account().coins, before = tokens();
    mia->chat("/slots jackpot");
    world->accounts().change(account(), [](Account& changed) { changed.name = "Guest 1"; });
    play(304, 1);
    EXPECT_GE(tokens(), before + 20);
    EXPECT_EQ(account().coins, coins);
}

TEST_F(SlotHallTest, NobodyPlaysForWhatHeHasNotOrWhatIsNotOffered) {
    const std::int64_t coins = account().coins;
    EXPECT_EQ(play(296, 100).error, Kserror::InsufficientMoney);
    for (int bet : {0, -5, 4, 200, 2000000000}) EXPECT_EQ(play(296, bet).error, Kserror::NotPossible) << bet;
    EXPECT_EQ(play(296, 1, 3).error, Kserror::NotPossible);
    EXPECT_EQ(play(1, 1).error, Kserror::NotPossible);
    EXPECT_EQ(account().coins, coins);
}

TEST_F(SlotHallTest, WhoeverDoublesNeedsAsMuchAndWinsOrLosesIt) {
    constexpr int kOrchard = 901;
    world->fDeveloper = true;
    world->accounts().book(account(), "test", 1000);
    const auto winBonus = [&] {
        mia->chat("/slots bonus");
        ASSERT_TRUE(play(kOrchard, 1).error.fSuccess());
        ASSERT_TRUE(power(kOrchard, zantalia::SlotPowerUp::kBonusGame).error.fSuccess());
    };
    winBonus();
    const std::int64_t coins = account().coins;
    ASSERT_TRUE(power(kOrchard, zantalia::SlotPowerUp::kDoubleOrNothing).error.fSuccess());
    EXPECT_NE(account().coins, coins);
    winBonus();
    world->accounts().book(account(), "test", -account().coins);
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(power(kOrchard, zantalia::SlotPowerUp::kDoubleOrNothing).error, Kserror::InsufficientMoney);
    EXPECT_EQ(account().coins, 0);
}

TEST_F(SlotHallTest, JackpotSpinsCostAGemAndStayWithTheirMachine) {
    const auto details = [&](int game) {
        look(game);
        return readRecord<zantalia::JackpotTokens>(*mia->last(MsgTag::kTagMessageBuyJackpotTokens)).tokens;
    };
    const auto buy = [&](int tokens, int gems) {
        return send<zantalia::JackpotTokens>(
                   MsgTag::kTagMessageBuyJackpotTokens, zantalia::BuyJackpotTokens{tokens, gems, 296})
            .error.code();
    };
    const int gems = account().gems;
    EXPECT_EQ(details(296), 0);
    EXPECT_NE(buy(2000, 1), 0);
    EXPECT_NE(buy(20, 0), 0);
    EXPECT_EQ(account().gems, gems);
    EXPECT_EQ(buy(20, 1), 0);
    EXPECT_EQ(account().gems, gems - 1);
    EXPECT_TRUE(play(296, 1, 9, true).error.fSuccess());
    EXPECT_EQ(details(296), 19);
    mia->enter("slotmachine");  // he went away and came back
    EXPECT_EQ(details(296), 19);
    EXPECT_EQ(details(304), 0);
    EXPECT_EQ(details(296), 0);
}

struct SisterHallTest : TownTest {
    SisterHallTest() : TownTest(World::Town::Dazmora) {}
};

TEST_F(SisterHallTest, WhoRunsOutOfCoinsOnHisFirstDayGetsMoreOnce) {
    constexpr int kLeft = 1000, kPresent = 25000;
    Visitor mia(world), tom(world);
    welcome({&mia, &tom});
    const auto runOut = [&](const Visitor& who) {
        world->accounts().book(account(who), "test", kLeft - account(who).coins);
    };
    const auto ask = [&](Visitor& who) {
        const std::int64_t before = account(who).coins;
        const auto answer = who.answer<zantalia::CoinsBoost>(MsgTag::kTagMessageOutOfCoinsBoost, zantalia::Nothing());
        EXPECT_EQ(account(who).coins, before + answer.coins.to64());
        return answer.coins.to64();
    };
    EXPECT_EQ(ask(mia), 0) << "she has enough to play on";
    runOut(mia);
    EXPECT_EQ(ask(mia), kPresent);
    runOut(mia);
    EXPECT_EQ(ask(mia), 0) << "she had hers";
    runOut(tom);
    account(tom).created -= 25 * 3600 * 1000;
    EXPECT_EQ(ask(tom), 0) << "it isn't his first day";
}

TEST_F(SisterHallTest, TournamentsArePaidOnceAndOnlyWhileTheyCanBePlayed) {
    constexpr int kMachine = Tourneys::kMachine;
    Visitor mia(world);
    mia.signIn();
    mia.enter("slotmachine");
    world->accounts().book(account(mia), "test", 5000);
    const std::int64_t coins = account(mia).coins;
    const auto enter = [&] {
        const zantalia::EnterTournament wish{Long::from64(Tourneys::now())};
        return mia.answer<zantalia::TourneyEntered>(MsgTag::kTagMessageEnterTournament, wish).kserror;
    };
    const auto comeAt = [&](std::int64_t date) {
        step(double(date) - runtime::Clock::date());
        mia.enter("slotmachine");
    };
    comeAt(Tourneys::endOf(Tourneys::now()) - 60000);
    EXPECT_EQ(enter(), Kserror::TooLate);
    EXPECT_EQ(account(mia).coins, coins);

    comeAt(Tourneys::endOf(Tourneys::now()));
    int credits = Tourneys::kCredits;
    for (const char* line : {"first", "after a long absence"}) {
        SCOPED_TRACE(line);
        EXPECT_EQ(enter(), Kserror::Success);
        mia.say(mia.town, MsgTag::kTagMessageGetSlotMachineDetails,
                zantalia::SlotMachineWish{kMachine, 1, Tourneys::now()});
        mia.say(mia.town, MsgTag::kTagMessagePlaySlotMachine, zantalia::SlotMachineBet{kMachine, 9, 1, false});
        const auto played = mia.last<zantalia::SlotMachinePlay>(MsgTag::kTagMessagePlaySlotMachine);
        EXPECT_EQ(played.tournamentCredits, credits -= 9);
        EXPECT_EQ(account(mia).coins, coins - Tourneys::kFee);
        mia.loseLines();
        world->fWeb = true;  // nobody asked her for her age, but she has paid
        comeAt(std::int64_t(runtime::Clock::date()) + 60000);
    }
    world->store().run("UPDATE tourneys SET score = 1000000000");
    comeAt(Tourneys::endOf(Tourneys::now()) + 60000);
    EXPECT_EQ(account(mia).coins, coins - Tourneys::kFee + Tourneys::kPrizes[0]);
}

}  // namespace
}  // namespace localworld
