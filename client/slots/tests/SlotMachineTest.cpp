#include "client/boot/Interface.h"
#include "client/catalog/Eqtotem.h"
#include "client/model/Pcache.h"
#include "client/slots/reels/SpriteReels.h"
#include "client/slots/tests/SlotTest.h"
#include "client/slots/vodedudo/VodedudoJackpot.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

struct SlotMachineTest : SlotTest {
    SlotMachineTest() {
        machine = runtime::make<VodedudoJackpot>();
        machine->setParentFrame(host);
        stage2d()->addChild(machine);
        SlotMachineDetails details;
        details.betRangesText = "1,5,10|100";
        for (int reel = 0; reel < 5; ++reel) details.samples.push_back({reel, "4,5,6,7,8,9,1,13,25"});
        machine->updateSlotMachineFromMessage(details, 1);
        machine->setUIEnabled(true);
    }
};

TEST_F(SlotMachineTest, FreeSpinsFollowByThemselvesAndAllIsPaidAtTheEnd) {
    machine->setJackpotTokens(2);
    machine->onPressSpin();
    machine->onPressSpin();  // too soon
    answer({spin(10, DataPayout::TYPE_SPINS, 3), spin(0), spin(40), spin(0, DataPayout::TYPE_JACKPOT, 500)});
    step(25000);
    EXPECT_EQ(host.log, "play 10 so far 10 so far 10 so far 50 won 550! over ");
    EXPECT_FALSE(machine->isSpinning());
    EXPECT_EQ(machine->getJackpotTokens(), 0);  // each free spin takes one, while there are some
}

TEST_F(SlotMachineTest, AutomaticSpinsEndOnceWhenACharmHasRunOutAndWhenHeStopsThem) {
    const auto me = runtime::make<Player>(Pcache::useridMe());
    const auto details = Message::makeMessage(MsgTag::kTagMessageCharacterDetail);
    details->addLong(Tag::kDBCanDo, Long::from64(std::int64_t(Player::kAutoSpinEnabled) << 4 * 13));
    me->readFromMessage(details->getBody());
    Pcache::hold(me);
    Item charm(1);
    charm.added_ = double(runtime::Clock::date());
    charm.durationInSeconds_ = 15;
    Eqtotem::instance().equip(runtime::make<Totem>(charm));
    machine->onPressSpin();
    for (const char* log : {"play 10 over play 10 ", "play 10 over play 10 over "}) {
        answer({spin(0)});
        step(15000);
        EXPECT_EQ(host.log, log);
    }
    host.log.clear();
    machine->onPressSpin();
    answer({spin(0)});
    step(15000);
    EXPECT_EQ(host.log, "play 10 over play 10 ");
    click(*machine->childByName("stop"));
    answer({spin(0)});
    step(500);  // those that still turn stop at once
    EXPECT_EQ(host.log, "play 10 over play 10 over ") << "until he stops them";
    EXPECT_FALSE(machine->childByName("stop")->visible());
    Eqtotem::instance().reset();
}

TEST_F(SlotMachineTest, TournamentsTakeNoTokens) {
    machine->setJackpotTokens(2);
    host.fTourney = true;
    machine->onPressSpin();
    answer({spin(10, DataPayout::TYPE_SPINS, 2), spin(0), spin(0)});
    step(15000);
    EXPECT_FALSE(machine->isSpinning());
    EXPECT_EQ(machine->getJackpotTokens(), 2);
}

TEST_F(SlotMachineTest, TheSafeComesBeforeTheDrawersAndEachOnce) {
    machine->onPressSpin();
    DataSpinResult both = spin(10, DataPayout::TYPE_RETENTION, 25);
    both.winningScatters.push_back(spin(0, DataPayout::TYPE_BONUS_GAME, 1).winningScatters[0]);
    answer({both});
    step(8000);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 ");
    machine->onPowerUp({.action = 2, .coins = 300, .jackpot = 15000, .prizeRank = 0});
    host.shown->animateOut();
    step(2500);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 game so far 310 ask 1 ");
    machine->onPowerUp({.action = 1, .coins = 1000, .kind = 1, .multiplier = 2});
    host.shown->animateOut();
    step(2500);
    EXPECT_EQ(host.log, "play 10 so far 10 ask 2 game so far 310 ask 1 game won 2310 over ");
}

TEST(SlotMachineDetailsTest, StripsComeInAnyOrderAndWithGaps) {
    SlotMachineDetails details;
    details.samples = {{0, "1"}, {1, "1"}};
    details.fullReelEntries = {{1, 2, 7}, {1, 0, 5}, {0, 0, 4}, {2, 0, 9}, {0, -1, 9}, {0, 1 << 30, 9}};
    EXPECT_EQ(details.fullReels(), (std::vector<std::vector<int>>{{4}, {5, 0, 7}}));
}

TEST_F(SlotMachineTest, AfterARefusalOneMayPlayAgainAndBetsFitThePurse) {
    machine->onPressSpin();
    step(3000);
    machine->stopReels();
    host.purse = 50;
    machine->setChipCount(host.purse);
    machine->onPressSpin();
    EXPECT_EQ(host.log, "play 10 over play 5 ");
    host.purse = 5;
    answer({spin(2)});
    while (machine->isSpinning()) step(100);
    step(2000);
    EXPECT_EQ(host.log, "play 10 over play 5 won 2 over ") << "he still looks at what he has won";
    step(1000);
    EXPECT_EQ(host.log, "play 10 over play 5 won 2 over broke ");
}

TEST_F(SlotMachineTest, ATapOnASymbolTellsWhatItPaysForTheBet) {
    const auto told = [&](const char* bets) {
        machine->updateSlotMachineFromMessage({.details = "5|5|5:15:1", .betRangesText = bets}, 1);
        click(*machine->childByName("reels"));  // in the middle lies a king
        auto* payout = dynamic_cast<runtime::Container*>(machine->childAt(machine->numChildren() - 1));
        return dynamic_cast<runtime::TextField&>(*payout->childAt(1)).text();
    };
    machine->onPressSpin();
    answer({spin(0)});
    step(5000);
    EXPECT_EQ(told("10"), "3 = 150");
    EXPECT_EQ(told("5"), "3 = 75");
}

TEST_F(SlotMachineTest, WhoMayBetMoreGoesOnBettingWhatHeChose) {
    const auto offers = [&](const char* bets) {
        machine->updateSlotMachineFromMessage({.betRangesText = bets}, 1);
        return machine->getBet();
    };
    EXPECT_EQ(offers("1,5,10,50"), 10);
    EXPECT_EQ(offers("1,20,50,100"), 1);
}

// As long as two scatters leave room for a third, the rest of the reels keep the player waiting.
TEST_F(SlotMachineTest, ReelsStopFromTheLeftAndWaitForTheThirdScatter) {
    const auto timeOf = [&](const char* reels) {
        machine->onPressSpin();
        DataSpinResult result = spin(0);
        for (int reel = 0; reel < 2; ++reel) result.rgreel[std::size_t(reel)].symbols = reels;
        answer({result});
        int steps = 0;
        for (; machine->isSpinning() && steps < 200; ++steps) step(100);
        return steps * 100;
    };
    EXPECT_NEAR(timeOf("4,5,6"), 600 + 5 * 250 + 400, 250);
    EXPECT_NEAR(timeOf("4,1,6"), 600 + 2 * 250 + 3 * 1600 + 400, 250);
}

// A symbol that may be up to three fields high grows over equal neighbours, and beyond the window at its ends.
TEST_F(SlotTest, TallSymbolsCoverEqualNeighbours) {
    auto symbols = runtime::make<ReelPositionMap>("ZizirUraz_Reel2", 94, 85);
    symbols->putPos(KposType::Ace, {"ZizirUraz_Pos_Tuna2", "ZizirUraz_Pos_Tower2", "ZizirUraz_Pos_Tower3"});
    symbols->putPos(KposType::King, {"ZizirUraz_Pos_Octopus2"});
    const KposType *ace = &KposType::Ace, *king = &KposType::King;
    const auto heights = [&](TallPieces tall, const Column& column) {
        auto reel = runtime::make<SpriteReel>(symbols, Column{ace, king}, tall);
        std::string found;
        for (int times = 0; times < 20; ++times) reel->setReelAs(column);  // pieces come back from the pool
        auto* strip = dynamic_cast<runtime::Container*>(reel->childAt(1));
        for (int i = 0; i + 1 < strip->numChildren(); ++i) {
            found += std::to_string(dynamic_cast<SpriteReelPos*>(strip->childAt(i))->numRowsTall);
        }
        return found;
    };
    EXPECT_EQ(heights(TallPieces::Always, {ace, ace, ace}), "3");
    EXPECT_EQ(heights(TallPieces::Always, {king, ace, king}), "111");
    EXPECT_EQ(heights(TallPieces::LockInOnly, {ace, ace, ace}), "111");
    const std::string edge = heights(TallPieces::Always, {king, ace, ace});
    EXPECT_TRUE(edge == "12" || edge == "13") << edge;
    const auto piece = symbols->getPosAsMC(KposType::King, 1);
    symbols->destroyPosAsMC(piece);
    EXPECT_THROW(symbols->destroyPosAsMC(piece), std::logic_error);
}

}  // namespace
}  // namespace zantalia
