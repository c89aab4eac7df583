#include "client/diag/tests/LogCapture.h"
#include "client/model/Pcache.h"
#include "client/poker/PokerNews.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"
#include "client/videopoker/CardRow.h"
#include "client/videopoker/Minigame.h"
#include "client/videopoker/VideoPokerHands.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "client/world/tests/WorldClientTest.h"
#include "runtime/InputEvents.h"

namespace zantalia {
namespace {

using runtime::make;

struct PuppyMachineTest : UiTest {
    static void tap(const runtime::Container& parent, const std::string& name) {
        parent.childByName(name)->dispatchEvent(runtime::MouseEvent("click"));
    }
};

// Whichever treats are picked: each pays the next amount, and the one after the last amount ends the game.
TEST_F(PuppyMachineTest, TreatsPayInTurnAndEndOnce) {
    for (const std::vector<int>& amounts : std::vector<std::vector<int>>{{}, {5, 3, 9}}) {
        const auto game = make<Minigame>(make<SpritePuppy>(), true);
        std::vector<int> won;
        int ends = 0;
        game->start(amounts, {game, [&] { ++ends; }}, {game, [&](int chips) { won.push_back(chips); }});
        step(3000);
        for (const char* treat : {"treat6", "treat2", "treat7", "treat1"}) {
            if (!game->childByName(treat)) continue;
            tap(*game, treat);
            step(100);
        }
        EXPECT_EQ(won, amounts);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(game->isOpen()) << "the next one would never begin";
        step(5000);
    }
}

// Who draws before the paws are up still keeps what was suggested; what he let go is exchanged.
TEST_F(PuppyMachineTest, ExchangesWhatIsNotHeld) {
    const auto row = make<CardRow>();
    const CardRow::Cards dealt{{1}, {14}, {20}, {33}, {46}}, suggested{{1}, {14}, {20}};
    row->addBlankCards();
    step(2000);
    row->deal(dealt);
    step(900);
    tap(*row, "card2");  // it lies open: his choice stays, whatever comes
    step(100);
    const auto& card = dynamic_cast<runtime::Container&>(*row->childByName("card2"));
    EXPECT_TRUE(card.numChildren() == 4 && card.childAt(0)->visible()) << "no paw holds it";
    tap(*row, "card2");
    tap(*row, "card5");  // not yet
    step(1100);
    row->updateHolds(suggested);
    tap(*row, "card2");
    tap(*row, "card3");
    tap(*row, "hold5");
    EXPECT_EQ(row->exchange(), (CardRow::Cards{{20}, {33}}));
    tap(*row, "card1");  // too late
    step(3000);
    EXPECT_EQ(row->complete({{1}, {14}, {7}, {8}, {46}}), 400);
}

// Whose line is dead when he exchanges cards has paid for them: they come late, and no new hand begins before.
TEST_F(WorldClientTest, ExchangedCardsComeLate) {
    using Messages = VideoPokerMessages;
    Ref<localworld::Connection> his;
    VideoPokerCards reply{.action = Messages::kActionDeal, .cards = {{1}, {14}, {20}, {33}, {46}}};
    server->on("videopoker", Messages::kTagMessageDealCards, [&](localworld::Connection& by, const Message& asked) {
        his = Ref(&by);
        if (readRecord<VideoPokerWish>(asked).action == Messages::kActionDeal) by.answer(asked, reply);
    });
    const auto button = [&](const char* name) { return SpriteHelper::getByName(stage.get(), name); };
    arrive();
    const RoomDetails details = RoomDetails::parse("kTagGameID,INTEGER,2,kTagMoney,INTEGER,100");
    world->requestRoom("videopoker", &details);
    step(8000);
    for (const char* name : {"bet1", "newHand", "draw"}) {
        ASSERT_TRUE(button(name)) << name;
        stage->click(button(name)->bounds(nullptr).center());
        step(4000);
    }
    ASSERT_TRUE(his);
    step(40000);
    EXPECT_FALSE(button("newHand")->visible());
    reply.action = Messages::kActionExchange;
    reply.cards.back() = {INT_MAX};  // no card has that number: none shows there
    his->send(*messageWith(Messages::kTagMessageDealCards, reply));
    step(6000);
    EXPECT_TRUE(button("newHand")->visible());
}

// Else the next hand for chips takes his first coins.
TEST_F(WorldClientTest, WhoPlaysForCoinsFromNowOnSeesThemBeforeTheNextHand) {
    const auto countsChips = [this] {
        bool fCounts = false;
        SpriteHelper::visitAllChildren(
            stage.get(), [&](runtime::DisplayObject* object) { fCounts |= object->className() == "SpriteVesk"; });
        return fCounts;
    };
    arrive();
    Pcache::ensureInit();
    const auto he = make<Player>(me, "Ann");
    Pcache::hold(he);
    const RoomDetails details = RoomDetails::parse("kTagGameID,INTEGER,2,kTagMoney,INTEGER,100");
    world->requestRoom("videopoker", &details);
    step(8000);
    stage->click(SpriteHelper::getByName(stage.get(), "bet1")->bounds(nullptr).center());
    step(4000);
    EXPECT_TRUE(countsChips());
    const auto grownUp = MessageBody::makeBody(Tag::kDBUsers);
    grownUp->addBoolean(Tag::kDBGamble, true);
    he->readFromMessage(*grownUp);
    Pcache::changed().notifyObservers();
    EXPECT_FALSE(countsChips());
    Pcache::reset();
}

// Each game means something else by the same few messages.
TEST_F(WorldClientTest, ACardTableThatHeHasLeftIsNotHeardAtTheMachine) {
    visit("card_game");
    const localworld::Person& he = *server->person(me);
    LogCapture log;
    const RoomDetails details = RoomDetails::parse("kTagGameID,INTEGER,2,kTagMoney,INTEGER,100");
    world->requestRoom("videopoker", &details);
    int said = 0;
    for (; he.room()->path() == "card_game" && said < 100; ++said) {
        he.town->send(*messageWith(MsgTag::kTagMessageCustomGame1, PokerText{"<messages/>"}));
        step(100);
    }
    EXPECT_GT(said, 5);
    step(8000);
    EXPECT_EQ(room(), "videopoker");
    EXPECT_TRUE(std::ranges::none_of(log.lines, [](const std::string& line) { return line[0] == 'E'; }));
}

// Twos are held, whatever is suggested; with nothing else when they make the hand by themselves.
TEST(VideoPokerHandsTest, HoldsTwosWhereTheyAreWild) {
    constexpr int kThree = 1, kFour = 5;
    const struct {
        CardRow::Cards cards, suggested;
        int result;
        CardRow::Cards held;
    } cases[] = {
        {{{0}, {13}, {26}, {50}, {5}}, {{50}}, kFour, {{0}, {13}, {26}}},
        {{{0}, {13}, {33}, {46}, {2}}, {{33}, {46}}, kFour, {{33}, {46}, {0}, {13}}},
        {{{0}, {13}, {37}, {45}, {2}}, {{0}, {13}, {37}}, kThree, {{0}, {13}}},
        {{{0}, {14}, {29}, {45}, {10}}, {{10}}, 0, {{10}, {0}}},
    };
    for (const auto& [cards, suggested, result, held] : cases) {
        const auto& hand = VideoPokerWinningHand::fromResult(VideoPokerGameType::kDeucesWild, result);
        EXPECT_EQ(holdDeuces(hand, cards, suggested), held);
    }
}

}  // namespace
}  // namespace zantalia
