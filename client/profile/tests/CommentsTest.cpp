#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/comments/CommentsTab.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/Letters.h"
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

TEST_F(CommentsTest, HundredsHaveAllTheirPages) {
    world->store().run(
        "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 550) INSERT INTO letters (receiver, "
        "sender, subject, text, system, html, meta, kind, private) SELECT ?, 97001, '', 'No. ' || i, 0, 0, '', 0, 0 "
        "FROM n",
        {me});
    SystemLink::navigateTo("profile/comments");
    step(3000);
    press("Show all");
    step(1000);
    EXPECT_TRUE(isShown("No. 550"));
    press("page2");
    step(1000);
    EXPECT_TRUE(isShown("No. 50") && !isShown("No. 51"));
    stage->click(Script::find(*stage, "comment")->at);
    stage->typeText("Good evening!");
    press("submitComment");
    step(1000);
    EXPECT_TRUE(isShown("Good evening!") && isShown("Show pages")) << "still in one list";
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

TEST_F(CommentsTest, WhoTalksWithNobodyWritesNothingThatHeCantSee) {
    Pcache::playerMe()->setOpenChat(false);
    SystemLink::navigateTo("profile/comments?userid=97001");
    step(3000);
    stage->click(Script::find(*stage, "comment")->at);
    stage->typeText("Good evening!");
    press("submitComment");
    step(1000);
    EXPECT_TRUE(isShown("Not sent yet") && isShown("Good evening!")) << textsIn(*stage2d());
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
