#include "client/videopoker/VideoPokerMessages.h"
#include "localworld/games/VideoPokerRules.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using Messages = zantalia::VideoPokerMessages;
using Winning = zantalia::VideoPokerWinningHand;

// Each list's own examples are the hands that it names.
TEST(VideoPokerRulesTest, ExamplesAreWhatTheyShow) {
    for (const VideoPokerGameType* type : VideoPokerGameType::all()) {
        const auto& hands = Winning::getHands(*type);
        for (std::size_t i = 0; i < hands.size(); ++i)
            EXPECT_EQ(VideoPokerScore::of(*type, hands[i].exampleCards).result, int(i) + 1)
                << type->name << ": " << hands[i].name;
        EXPECT_EQ(hands.back().getPayout(*type, 5), 4000);
        EXPECT_EQ(hands.back().getPayout(*type, 4), 1000);
    }
}

struct VideoPokerMachineTest : TownTest {};

TEST_F(VideoPokerMachineTest, CoinsAreCountedAndTheTreatsCome) {
    world->accounts().newcomersCoins = 100000;
    Visitor mia(world);
    mia.signIn();
    mia.enter("videopoker");
    const auto coins = [&] { return world->accounts().find(mia.id)->coins; };
    const auto say = [&](MsgTag kind, int action, int bet = 0) {
        mia.say(mia.town, kind, VideoPokerWish{action, bet, VideoPokerGameType::kDeucesWild.id, 100});
        return mia.last(kind);
    };
    const auto feed = [&](int action) {
        return readRecord<VideoPokerTreats>(*say(Messages::kTagMessageMinigame, action));
    };
    const MsgTag cards = Messages::kTagMessageDealCards;
    for (const int wrong : {0, -100, 150, 600})
        EXPECT_FALSE(readRecord<StatusReply>(*say(cards, Messages::kActionDeal, wrong)).kserror.fSuccess()) << wrong;
    EXPECT_FALSE(feed(Messages::kActionMinigameStart).kserror.fSuccess());  // not yet
    for (int hand = 1; hand <= 25; ++hand) {
        const auto before = coins();
        say(cards, Messages::kActionDeal, 500);
        EXPECT_EQ(coins(), before - 500);
        const auto reply = readRecord<VideoPokerCards>(*say(cards, Messages::kActionExchange));
        EXPECT_EQ(coins(), before - 500 + reply.result->chipsWon);
        EXPECT_EQ(reply.minigameProgress, 4 * hand);
    }
    const auto before = coins();
    EXPECT_EQ(feed(Messages::kActionMinigameStart).total, 250);
    EXPECT_EQ(feed(Messages::kActionMinigameStart).total, 250);  // the first answer was lost
    EXPECT_EQ(feed(Messages::kActionMinigameFinish).total, 250);
    EXPECT_EQ(coins(), before + 250);
    // The answer was lost: her program asks for her cards again. Once she bets otherwise she gets what they are worth.
    const auto lost = readRecord<VideoPokerCards>(*say(cards, Messages::kActionDeal, 500));
    mia.loseLines();
    step(5000);
    mia.enter("videopoker");
    EXPECT_EQ(readRecord<VideoPokerCards>(*say(cards, Messages::kActionDeal, 500)).cards, lost.cards);
    EXPECT_EQ(coins(), before + 250 - 500);
    say(cards, Messages::kActionDeal, 400);
    EXPECT_EQ(coins(), before + 250 - 900 + lost.result->chipsWon);
}

TEST_F(VideoPokerMachineTest, WhoseProgramEndsAfterTheDealHasPaidForTheExchange) {
    world->accounts().newcomersCoins = 100000;
    Visitor mia(world);
    mia.signIn();
    constexpr int kBet = 500;  // a title brings fewer coins, now and then
    int paidNothing = 0, paidLater = 0;
    for (int hand = 0; hand < 40; ++hand) {
        mia.enter("videopoker");
        const auto before = account(mia).coins;
        const VideoPokerWish wish{Messages::kActionDeal, kBet, VideoPokerGameType::kDeucesWild.id, 100};
        mia.say(mia.town, Messages::kTagMessageDealCards, wish);
        const auto dealt = readRecord<VideoPokerCards>(*mia.last(Messages::kTagMessageDealCards));
        mia.loseLines();
        step(60000);
        const auto won = (account(mia).coins - before + kBet) / kBet * kBet;
        if (dealt.result->chipsWon) {
            EXPECT_EQ(won, dealt.result->chipsWon);
        } else {
            ++paidNothing;
            paidLater += won > 0;
        }
    }
    EXPECT_GT(paidLater, 0) << "of " << paidNothing;
    // The next program tells him, also on another device.
    for (const bool fAnother : {false, true}) {
        std::int64_t won = 0;
        while (won <= 0) {
            mia.enter("videopoker");
            const auto before = account(mia).coins;
            const VideoPokerWish wish{Messages::kActionDeal, kBet, VideoPokerGameType::kDeucesWild.id, 100};
            mia.say(mia.town, Messages::kTagMessageDealCards, wish);
            if (!fAnother) mia.loseLines(), step(60000);
            mia.heard.clear();
            ++mia.program;
            mia.enter();
            won = account(mia).coins - before + kBet;
        }
        EXPECT_TRUE(mia.last(MsgTag::kTagMessageToast)) << fAnother;
    }
}

}  // namespace
}  // namespace localworld
