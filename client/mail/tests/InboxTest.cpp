#include "client/core/helpers/stageGlobal.h"
#include "client/core/web/SystemLink.h"
#include "client/mail/SpriteInbox.h"
#include "client/mail/post/EmailWindow.h"
#include "client/model/Pcache.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/Letters.h"
#include "runtime/Stage.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

// 31 requests in the player's box.
struct InboxTest : ShellTest {
    InboxTest() {
        for (int i = 1; i <= 31; ++i) {
            localworld::sendLetter(
                *world, {.to = me,
                         .from = 97001,
                         .subject = std::to_string(i),
                         .text = "?",
                         .kind = localworld::Letter::kRequest});
        }
        handler->listen(EventReceivedMail::RECEIVED_MAIL, this, [this](EventReceivedMail& event) {
            counts = event.mpint_unreadInbox;
        });
        stage2d()->addChild(inbox);
        step(1000);  // the town's promotion is there
    }
    ~InboxTest() override { handler->close(); }
    // Below the town's promotion.
    std::string shown() const {
        const auto subject = [this](int i) { return letterAt(i)->getSubject(nullptr); };
        const int count = inbox->listboxEmm->itemCount() - 1;
        return count ? std::to_string(count) + ": " + subject(1) + " to " + subject(count) : "nothing";
    }
    Ref<Emm> letterAt(int index) const {
        return static_cast<SpriteEmmHeader*>(inbox->listboxEmm->getItemAt(index))->emm;
    }
    void remove(int count) {
        while (count-- > 0) inbox->deleteEmm(letterAt(1));
        step(500);
    }

    UnreadCounts counts;
    Ref<MessageHandlerEmail> handler = make<MessageHandlerEmail>();
    Ref<SpriteInbox> inbox = make<SpriteInbox>(Ref<Player>(Pcache::playerMe()), 226, 420, handler, KemmFilter::REQUEST);
};

TEST_F(InboxTest, PagesStayFullWhileLettersGo) {
    handler->requestMail(0, 0);  // its answer is no page
    inbox->gotoPage(0);
    step(500);
    EXPECT_EQ(shown(), "15: 31 to 17");
    inbox->lookForNew();  // the page is turned before its answer comes
    inbox->gotoPage(1);
    step(500);
    EXPECT_EQ(shown(), "15: 16 to 2");
    inbox->gotoPage(0);
    step(500);
    EXPECT_EQ(counts[KemmFilter::REQUEST.value], 31);
    inbox->deleteEmm(letterAt(2));
    step(500);
    EXPECT_EQ(shown(), "15: 31 to 16");
    inbox->gotoPage(1);
    inbox->gotoPage(1);
    step(500);
    EXPECT_EQ(shown(), "15: 15 to 1") << "one was deleted";
    remove(15);
    EXPECT_EQ(shown(), "15: 31 to 16") << "the page before, without the one that was deleted";
    remove(15);
    EXPECT_EQ(shown(), "nothing");
    EXPECT_TRUE(letterAt(0)->fPromo);
}

TEST_F(InboxTest, WhatIsTooMuchForOneListHasPages) {
    world->store().run(
        "WITH RECURSIVE n(i) AS (SELECT 32 UNION ALL SELECT i + 1 FROM n WHERE i < 520) INSERT INTO letters (receiver, "
        "sender, subject, text, system, html, meta, kind, private) SELECT ?, 97001, i, '', 0, 0, '', ?, 1 FROM n",
        {me, int(localworld::Letter::kRequest)});
    inbox->gotoPage(0);
    step(500);
    press("Show all");
    EXPECT_EQ(shown(), "500: 520 to 21");
    press("2");
    EXPECT_EQ(shown(), "20: 20 to 1");
    press("Show pages");
    EXPECT_EQ(shown(), "15: 520 to 506");
}

TEST_F(InboxTest, ALetterThatComesStandsOnTopOfTheOpenPage) {
    handler->listen(MessageHandlerEmail::NEW_MAIL, inbox, &SpriteInbox::lookForNew);
    inbox->gotoPage(0);
    step(500);
    inbox->listboxEmm->selectItem(Ref<DisplayObject>(inbox->listboxEmm->getItemAt(3)));
    const Ref<Emm> open = inbox->emmSelected();
    const Ref<DisplayObject> read(inbox->listboxEmm->getItemAt(8));
    inbox->listboxEmm->scrollTo(100);
    const double place = read->bounds(nullptr).y;
    localworld::sendLetter(*world, {.to = me, .from = 97001, .subject = "Yes!", .kind = localworld::Letter::kRequest});
    step(500);
    EXPECT_EQ(shown(), "16: Yes! to 17");
    EXPECT_EQ(inbox->emmSelected(), open) << "he reads on";
    EXPECT_EQ(read->bounds(nullptr).y, place);
}

TEST_F(InboxTest, OnlyTheLetterIsKeptThatHeWasAskedAbout) {
    localworld::sendLetter(
        *world, {.to = me,
                 .from = 97001,
                 .subject = "An offer",
                 .meta = "<meta><offer/></meta>",
                 .kind = localworld::Letter::kRequest});
    inbox->removeFromParent();
    SystemLink::navigateTo("profile/email");
    step(3000);
    press(LS("profile.email.heading_requests").toString());
    press("An offer");
    press("Keep");
    localworld::takeRequestBack(*world, me, 97001, "<offer/>");
    localworld::sendLetter(*world, {.to = me, .from = 97001, .subject = "!", .kind = localworld::Letter::kRequest});
    step(3000);
    press("Yes");
    EXPECT_TRUE(world->store().one("SELECT id FROM letters WHERE saved").isNull());
}

TEST_F(InboxTest, AnAnswerToALetterWithoutASubjectIsFoundByItsWords) {
    localworld::sendLetter(
        *world,
        {.to = me, .from = 97001, .subject = "RE: RE: ", .text = "At nine!", .kind = localworld::Letter::kRequest});
    inbox->gotoPage(0);
    step(500);
    const std::string row = textsIn(*inbox->listboxEmm->getItemAt(1));
    EXPECT_NE(row.find("At nine!"), std::string::npos) << row;
}

// He looks something up in another program, and the phone ends this one.
TEST_F(InboxTest, ALetterHalfWrittenOutlivesAProgramThatAPhoneEnds) {
    const auto open = [](int to) { return EmailWindow::showEmailDialog({.useridTo = to}); };
    const Ref<EmailMessageWindow> begun = open(97001);
    begun->setMessage("It was a long evening, and");
    stageGlobal()->setInBackground(true);
    runtime::StoredValues::forgetAll();
    EXPECT_EQ(open(97002)->getMessage(), "");
    EXPECT_EQ(open(97001)->getMessage(), "It was a long evening, and");
}

}  // namespace
}  // namespace zantalia
