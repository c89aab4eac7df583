#include "client/quests/QuestManager.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tests/TickTest.h"
#include "client/protocol/ClientSocket.h"
#include "client/quests/ChallengeMenu.h"
#include "client/quests/QuestDialogUI.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestHint.h"
#include "client/world/WorldClient.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using namespace runtime;

constexpr int kGiver = 97001, kOther = 97003;

struct QuestManagerTest : TickTest, Shared {
    QuestManagerTest() {
        SpriteStage2d::init(stage.get(), true);
        world = stage2d()->addChild(make<WorldClient>());
        quests = make<QuestManager>(*world);
        head = world->addChild(make<Sprite>());
        for (const char* type : {QuestEvent::QUEST, QuestEvent::REWARD, QuestEvent::DELETE_}) {
            quests->listen(type, this, [this](QuestEvent& event) {
                raised += event.type().text() + std::to_string(event.getQuestID()) + " ";
            });
        }
    }
    ~QuestManagerTest() override {
        quests.reset();
        world.reset();
        stage2d()->removeChildren();
        SpriteStage2d::reset();
        PlayerReset::run();
        ClientSocket::reset();
        QuestHint::reset();
    }
    Quest& add(int id, int giver, int state, const char* objective = "dance()") {
        const Ref<Quest> quest = quests->readQuestDetails(
            {{.id_ = id,
              .name_ = "name",
              .title_ = "title",
              .legsInOrder_ = true,
              .giverUserID_ = giver,
              .rewarderUserID_ = giver},
             {{.id_ = 1, .objective_ = objective}}});
        quest->setState(state);
        quest->setLeg(0);
        return *quest;
    }
    template <class T>
    bool shows(int npc) {
        quests->hideDialog();
        return bool(as<T>(quests->startQuestDialogForNPC(npc, "Mia", head.get())));
    }

    Ref<Stage> stage = make<Stage>(990, 658);
    Ref<WorldClient> world;
    Ref<QuestManager> quests;
    Ref<Sprite> head;
    std::string raised;
};

TEST_F(QuestManagerTest, WhatAnInhabitantHasToSayComesInOrder) {
    EXPECT_TRUE(shows<QuestDialogUI>(kGiver)) << "he has nothing to do";
    QuestDialogUI::setLeft(true);
    EXPECT_EQ(quests->getDialog()->bounds(quests->getDialog()).x, 0) << "its tail goes to the other side";
    QuestDialogUI::setLeft(false);
    EXPECT_FALSE(quests->startQuestDialogForNPC(5, "Mia", head.get())) << "who gives no quests says nothing";
    add(1, kGiver, Quest::kStateAvailable);
    EXPECT_TRUE(shows<ChallengeMenu>(kGiver));
    quests->getDialog()->dispatchEvent(QuestEvent(QuestEvent::START, 0, 1));
    EXPECT_EQ(raised, "quest1 ");
    EXPECT_EQ(quests->getQuest(1)->getState(), Quest::kStateAccepted);
    EXPECT_FALSE(quests->isQuestActive()) << "the server has not said so yet";

    add(2, kOther, Quest::kStateInProgress, " npc( 97001 , talk )");
    EXPECT_TRUE(quests->getTalkLegForNPC(kGiver));
    EXPECT_FALSE(quests->getTalkLegForNPC(9700));
    EXPECT_TRUE(shows<QuestDialogUI>(kGiver));
}

TEST_F(QuestManagerTest, FiveQuestsAreEnough) {
    for (int id = 1; id <= 4; ++id) add(id, kOther, Quest::kStateInProgress);
    add(9, kGiver, Quest::kStateAvailable);
    EXPECT_TRUE(shows<ChallengeMenu>(kGiver));
    add(5, kOther, Quest::kStateComplete);
    EXPECT_TRUE(shows<QuestDialogUI>(kGiver));
    quests->getDialog()->dispatchEvent(Event("stop"));
    EXPECT_FALSE(quests->isDisplayingDialog());
    EXPECT_EQ(raised, "");
}

}  // namespace
}  // namespace zantalia
