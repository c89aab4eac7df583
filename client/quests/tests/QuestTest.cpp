#include <gtest/gtest.h>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tests/TickTest.h"
#include "client/quests/QuestCache.h"
#include "client/quests/QuestHint.h"
#include "client/quests/QuestMessages.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using namespace runtime;

struct QuestTest : TickTest {
    ~QuestTest() override {
        QuestCache::reset();
        QuestHint::reset();
    }
    static QuestProgress status(int status, std::vector<LegProgress> legs) {
        return {.id = 7, .status = status, .legs = std::move(legs)};
    }

    Ref<Quest> quest = make<Quest>(7, 0);
};

TEST_F(QuestTest, TheOpenLegWithTheSmallestNumberIsTheOneToWorkOn) {
    quest->readStatusFromMessage(status(QuestStatus::kStarted, {{3, 1}, {1, 10}, {2, 1}}));
    EXPECT_EQ(quest->getLeg(0)->getID(), 3);
    EXPECT_EQ(quest->getCurrentLegID(), 2);
    EXPECT_TRUE(quest->isInProgress());

    quest->readEventFromMessage({QuestAction::kLegCompleted, 7, 2});
    quest->readEventFromMessage({QuestAction::kLegStarted, 7, 3});
    EXPECT_EQ(quest->getCurrentLegID(), 3);
    quest->readEventFromMessage({QuestAction::kCompletedExceptReward, 7});
    EXPECT_TRUE(quest->isCompleteExceptReward());
    quest->readStatusFromMessage(status(QuestStatus::kCompleted, {{1, 1}}));
    EXPECT_TRUE(quest->isDone() && quest->getLegByID(1)->isDone());
    EXPECT_FALSE(quest->getCurrentLeg());

    quest->setState(Quest::kStateInvalid);
    quest->readStatusFromMessage(status(QuestStatus::kStarted, {}));
    EXPECT_EQ(quest->getState(), Quest::kStateInvalid) << "nobody follows it";
    EXPECT_THROW(quest->readStatusFromMessage({.id = 8}), std::invalid_argument);
}

TEST_F(QuestTest, RewardsAreReadFromTheirWords) {
    QuestDescription lamp{{.id_ = 7, .name_ = "lamp", .rewarderUserID_ = 97001}};
    for (const char* reward : {"coins 250", "item(12)", "item", "item(12)", "exp(150)", "coins", "a kind word"}) {
        lamp.rewards.push_back({1, reward});
    }
    quest->readFromMessage(lamp);
    ASSERT_EQ(quest->getNumRewards(), 4) << "one is unreadable, one gives nothing, and two are of one item";
    EXPECT_EQ(quest->hasCoinReward(), 250);
    EXPECT_EQ(quest->getReward(1)->getItemID(), 12);
    EXPECT_EQ(quest->getReward(1)->getCount(), 2u);
    EXPECT_EQ(quest->getReward(2)->getCategory(), "xp");
    EXPECT_EQ(quest->getReward(3)->getDescription(), "a kind word");
    EXPECT_EQ(quest->getGiver(), 97001) << "who pays has given it";
    EXPECT_EQ(quest->getGiverName(), "Marlo Quince");

    EXPECT_EQ(HelperCoinReward::parseCoinRewardFromActionField("wait(3),reward-end(coins,50)"), 50);
    EXPECT_EQ(HelperCoinReward::parseCoinRewardFromActionField("reward-end coins  50"), 0);
    EXPECT_TRUE(std::isnan(HelperCoinReward::parseCoinRewardFromActionField("reward-end coins some")));
}

// --- hints ---

struct PlaceButton : Sprite, IQuestHintDisplay {
    bool placeHint(const Ref<DisplayObject>& hint, const std::string&) override {
        if (fOpen) hint->setPosition(5, 5);
        return fOpen;
    }
    bool fOpen = false;
};

TEST_F(QuestTest, WhoeverCameLastIsAskedFirst) {
    auto stage = make<Stage>(990, 658);
    SpriteStage2d::init(stage.get(), true);
    auto button = stage2d()->addChild(make<Sprite>()), hint = stage2d()->addChild(make<Sprite>());
    button->setPosition(100, 40);
    auto menu = make<PlaceButton>();
    QuestHint::register_(QuestHint::kHintPlace, button.get(), Point{20, 10});
    QuestHint::register_(QuestHint::kHintPlace, menu.get());
    EXPECT_EQ(QuestHint::placeHint(hint, " place( 104 ) "), button);
    EXPECT_EQ(hint->x(), 120);
    menu->fOpen = true;
    EXPECT_EQ(QuestHint::placeHint(hint, "place(104)"), menu);
    menu.reset();
    EXPECT_EQ(QuestHint::placeHint(hint, "place(104)"), button) << "it keeps nobody alive";
    EXPECT_FALSE(QuestHint::placeHint(hint, "replace(104)"));
    QuestHint::setEnabled(false);
    EXPECT_FALSE(QuestHint::placeHint(hint, "place(104)"));
    stage2d()->removeChildren();
    SpriteStage2d::reset();

    EXPECT_EQ(QuestHint::getArgs("photo(110, shoot)"), (std::vector<std::string>{"110", "shoot"}));
    EXPECT_TRUE(QuestHint::getArgs("npc()").empty());
    EXPECT_TRUE(QuestHint::isMatch(QuestHint::kHintNPC, "npc(96001)"));
    EXPECT_FALSE(QuestHint::isMatch(QuestHint::kHintNPC, "gonpc(1)"));
}

}  // namespace
}  // namespace zantalia
