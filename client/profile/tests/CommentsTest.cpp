#include "client/core/web/SystemLink.h"
#include "client/profile/Profile.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/comments/CommentsTab.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/answers/Mail.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

struct CommentsTest : ShellTest {
    bool isShown(const char* text) { return labelled(*stage2d(), text); }
};

TEST_F(CommentsTest, TheOldestStandOnTheLastPage) {
    for (int i = 1; i <= 36; ++i) {
        localworld::sendLetter(
            *world, {.to = me, .from = 97001, .text = "No. " + std::to_string(i), .fPrivate = false});
    }
    SystemLink::navigateTo("profile/comments");
    step(3000);
    EXPECT_TRUE(isShown("No. 36"));
    press("page5");
    EXPECT_TRUE(isShown("No. 4") && !isShown("No. 5"));
    for (int i = 0; i < 4; ++i) press("deleteComment");
    EXPECT_TRUE(isShown("No. 5")) << "nothing was left there";
    EXPECT_FALSE(isShown("page5"));
}

TEST_F(CommentsTest, HeTakesHisWordsBackWhileTheListComesAnew) {
    localworld::sendLetter(*world, {.to = 97001, .from = me, .text = "Good evening!", .fPrivate = false});
    SystemLink::navigateTo("profile/comments?userid=97001");
    step(3000);
    EXPECT_TRUE(isShown("Good evening!"));
    dynamic_cast<CommentsTab&>(*Profile::instance->getContents()->findPage("comments")).askAnew();
    press("deleteComment");
    step(3000);
    EXPECT_FALSE(isShown("Good evening!"));
}

TEST_F(CommentsTest, WhatTheWorldCantKeepStaysWithHim) {
    SystemLink::navigateTo("profile/comments?userid=97001");
    step(3000);
    world->store().run(
        "CREATE TRIGGER full BEFORE INSERT ON letters BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");
    stage->click(Script::find(*stage, "comment")->at);
    stage->typeText("Good evening!");
    press("submitComment");
    step(3000);
    EXPECT_TRUE(isShown("Not sent yet") && isShown("Good evening!")) << textsIn(*stage2d());
}

}  // namespace
}  // namespace zantalia
