#include <gtest/gtest.h>

#include <algorithm>

#include "client/chat/ChatTextField.h"
#include "client/chat/SpriteChatUI.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tests/TickTest.h"
#include "client/model/GroupInvite.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using namespace runtime;

struct ChatBubbleTest : TickTest {
    Ref<Stage> stage = make<Stage>(990, 658);
    ChatBubbleTest() { SpriteStage2d::init(stage.get(), true); }
    // Its lines stand for six seconds.
    static Ref<ChatBubble> makeBubble(int userid = 0) {
        return make<ChatBubble>(userid, nullptr, 14, 0, 108, 72, 6000);
    }
    ~ChatBubbleTest() override {
        WorldChatBubble::enableChatBubbles(true, false);
        SpriteStage2d::reset();
    }
};

TEST_F(ChatBubbleTest, LinesGatherUntilTheyGo) {
    auto bubble = makeBubble();
    bubble->show("Hi");
    EXPECT_EQ(bubble->getActualBubbleWidth(), 40);
    EXPECT_EQ(bubble->getBubbleHeight(), 32);
    step(4000);
    bubble->show("Who wants to dance?");
    EXPECT_GT(bubble->getBubbleHeight(), 32) << "both lines show";
    step(5000);
    EXPECT_TRUE(bubble->visible()) << "the time begins anew with each line";
    step(2000);
    EXPECT_FALSE(bubble->visible());
}

TEST_F(ChatBubbleTest, TheLogFollowsWhatIsSaid) {
    auto log = make<ChatLineList>(200, 100);
    for (int i = 0; i < 20; ++i) log->addLine("Ada", "Hello!", ChatType::CHAT_NORMAL);
    EXPECT_GT(log->getScrollPosition(), 0);
}

TEST_F(ChatBubbleTest, AFloodLeavesTheLastLines) {
    auto bubble = make<ChatBubble>();
    for (int i = 0; i < 200; ++i) bubble->show("line " + std::to_string(i));
    std::string words;
    for (const Ref<DisplayObject>& child : bubble->children()) {
        if (auto field = dynamic_cast<ChatTextField*>(child.get())) words = field->text();
    }
    EXPECT_TRUE(words.ends_with("line 198\nline 199")) << words;
    EXPECT_LT(std::ranges::count(words, '\n'), 10);
}

TEST_F(ChatBubbleTest, AWhisperComesBackUntilItIsClosed) {
    auto bubble = makeBubble(7);
    bubble->show("Kato:\nSee the cake?", false, ChatBubble::kChatTypeWhisper);
    step(60000);
    EXPECT_TRUE(bubble->visible());
    const int children = bubble->numChildren();
    bubble->show("Hello all");
    EXPECT_LT(bubble->numChildren(), children) << "no buttons";
    step(8000);
    EXPECT_TRUE(bubble->visible());
    EXPECT_EQ(bubble->numChildren(), children);
    bubble->removeQueuedChat();
    bubble->hide(false);
    EXPECT_FALSE(bubble->visible());
}

TEST_F(ChatBubbleTest, WordsAreNoWhisperWhateverTheirColour) {
    auto bubble = makeBubble(7);
    bubble->show("Kato:\nSee the cake?", false, ChatBubble::kChatTypeWhisper);
    const std::string blue = std::to_string(ChatBubble::kChatBubbleColorWhisper);
    bubble->show("Hello all", false, ChatBubble::kChatTypeNormal, "FFF_LT55,11,ffffff,regular," + blue);
    EXPECT_EQ(bubble->numChildren(), 2) << "no buttons";
    bubble->closeWhispers();
    EXPECT_TRUE(bubble->visible());
}

TEST_F(ChatBubbleTest, WhoHasReadAWhisperReadsTheNextOneAtOnce) {
    auto bubble = makeBubble(7);
    const auto whisper = [&](const std::string& line) {
        bubble->show("Kato:\n" + line, false, ChatBubble::kChatTypeWhisper);
    };
    for (int i = 0; i < 6; ++i) whisper("Line " + std::to_string(i));
    const auto top = [&] {
        for (const Ref<DisplayObject>& child : bubble->children()) {
            if (dynamic_cast<ChatTextField*>(child.get())) return child->scrollRect()->y;
        }
        return -1.0;
    };
    step(20000);
    const double before = top();
    EXPECT_GT(before, 0);
    whisper("And the cake?");
    EXPECT_EQ(top(), before) << "not the first lines again";
    step(1500);
    EXPECT_GT(top(), before);
}

TEST_F(ChatBubbleTest, RefusesUnknownKinds) {
    auto bubble = make<ChatBubble>();
    EXPECT_THROW(bubble->show("x", false, 5), std::invalid_argument);
    bubble->show("", false, 5);
}

struct Speaker : ChatSpeaker {
    Ref<Sprite> body = make<Sprite>();
    int id;
    double depth;
    Speaker(int id, double x, double y, double depth) : id(id), depth(depth) {
        body->setPosition(x, y);
        stage2d()->addChild(body);
    }
    DisplayObject& display() override { return *body; }
    int getUserID() const override { return id; }
    std::string getName() const override { return "Bob"; }
    bool isReal() const override { return true; }
    bool canShowChat() const override { return true; }
    double getDepth() const override { return depth; }
    Point getStagePosition() const override { return body->position(); }
    std::optional<Rect> getHeadBounds(const DisplayObject*) override { return Rect{-20, -160, 40, 50}; }
    double getPersonScale() const override { return 1; }
};

TEST_F(ChatBubbleTest, BubblesMakeWayForEachOther) {
    Speaker near(1, 400, 500, 100), far(2, 430, 480, 200);
    auto nearBubble = make<WorldChatBubble>(near), farBubble = make<WorldChatBubble>(far);
    EXPECT_TRUE(nearBubble->show("Who wants to dance?"));
    EXPECT_TRUE(farBubble->show("Me!"));
    step(1000);
    auto top = [](const Ref<WorldChatBubble>& b) { return SpriteStage2d::mapCoordToGlobal(b->getBubble(), {}).y; };
    auto bottom = [&](const Ref<WorldChatBubble>& b) {
        return top(b) + b->getBubble()->getBubbleHeight() * ChatBubble::readableScale();
    };
    EXPECT_NEAR(bottom(farBubble), top(nearBubble), 2);
    EXPECT_GT(farBubble->getBubble()->getTailHeight(), 12);
    nearBubble->hide(false);
    step(100);
    EXPECT_TRUE(nearBubble->show("Me, too")) << "while it sinks back";
    step(1000);
    EXPECT_NEAR(bottom(farBubble), top(nearBubble), 2);
    nearBubble->hide(false);
    step(2000);
    EXPECT_EQ(farBubble->getBubble()->getTailHeight(), 12) << "sinks back";

    stage->setSoftKeyboard(Rect{0, 640, 990, 18});
    farBubble->show("Come on!");
    nearBubble->show("So do I!");
    EXPECT_TRUE(farBubble->getBubble()->visible());
    EXPECT_NEAR(top(nearBubble), bottom(farBubble), 2) << "while the player writes, the last words stand below";
    farBubble->show("Before it rains!");
    step(1000);
    EXPECT_TRUE(nearBubble->getBubble()->visible());
    EXPECT_NEAR(top(nearBubble), bottom(farBubble), 2) << "and lower still when those above grow";
    stage->setSoftKeyboard(std::nullopt);
    step(1000);
    EXPECT_NEAR(bottom(farBubble), top(nearBubble), 2);
}

TEST_F(ChatBubbleTest, WordsStandBesideAColumnOfButtons) {
    Speaker guest(1, 60, 500, 100);
    auto bubble = make<WorldChatBubble>(guest);
    const auto left = [&] {
        const ChatBubble& words = *bubble->getBubble();
        const double half = (words.getBubbleWidth() - words.getActualBubbleWidth()) / 2;
        return SpriteStage2d::mapCoordToGlobal(&words, {half, 0}).x;
    };
    auto column = stage2d()->addChild(make<Sprite>());
    DrawUtils::fillRect(column->graphics(), 0, 40, 40, 400, 0);
    WorldChatBubble::keepBeside(*column);
    bubble->show("What a fine room!");
    EXPECT_NEAR(left(), 44, 1);
    column->removeFromParent();
    bubble->updatePosition();
    EXPECT_LT(left(), 40);
}

TEST_F(ChatBubbleTest, AnInvitationWaitsForItsAnswer) {
    Speaker bob(1, 400, 500, 100);
    auto bubble = make<WorldChatBubble>(bob);
    auto invite = make<GroupInvite>();
    std::string answers;
    const auto answer = [&](const Ref<GroupInvite>& answered, bool fYes) {
        answers += answered == invite ? (fYes ? "yes " : "no ") : "? ";
    };
    for (const char* name : {"no", "closeNotice"}) {
        answers.clear();
        bubble->showGroupInvite(invite, nullptr, {bubble.get(), answer});
        step(60000);
        const double place = bubble->getBubble()->y();
        bubble->getBubble()->hide(false);  // as other words do that lay over it
        EXPECT_EQ(bubble->getBubble()->y(), place);
        ASSERT_TRUE(bubble->getBubble()->visible() && bubble->getBubble()->stage());
        DisplayObject* button = bubble->getBubble()->childByName(name);
        ASSERT_TRUE(button);
        stage->click(button->bounds(nullptr).center());
        EXPECT_EQ(answers, "no ") << name;
        EXPECT_FALSE(bubble->getBubble()->visible());
    }
}

// Whoever is about to reply, or to tap on what lay there.
TEST_F(ChatBubbleTest, NobodyAnswersAQuestionUnread) {
    Speaker bob(1, 400, 500, 100);
    for (const bool fWhispered : {true, false}) {
        auto bubble = make<WorldChatBubble>(bob);
        if (fWhispered) bubble->show("Shall we?", ChatBubble::kChatTypeWhisper);
        step(1000);
        int answers = 0;
        bubble->showGroupInvite(
            make<GroupInvite>(), nullptr, {bubble.get(), [&](const Ref<GroupInvite>&, bool) { ++answers; }});
        const Point no = bubble->getBubble()->childByName("no")->bounds(nullptr).center();
        stage->click(no);
        EXPECT_EQ(answers, 0);
        step(600);
        stage->click(no);
        EXPECT_EQ(answers, 1);
    }
}

TEST_F(ChatBubbleTest, WhoAnswersAWhisperHasReadIt) {
    Speaker bob(7, 400, 500, 100);
    auto bubble = make<WorldChatBubble>(bob);
    const auto staysAfterAnswerTo = [&](int userid) {
        WorldChatBubble::hasAnswered(userid);
        return bubble->getBubble()->visible();
    };
    bubble->show("Shall we?", ChatBubble::kChatTypeWhisper);
    EXPECT_TRUE(staysAfterAnswerTo(7)) << "it has only just come";
    step(1500);
    EXPECT_TRUE(staysAfterAnswerTo(8));
    auto card = stage2d()->addChild(make<Sprite>());
    DrawUtils::fillRect(card->graphics(), 0, 0, 990, 658, 0);
    EXPECT_TRUE(staysAfterAnswerTo(7)) << "behind a card";
    card->removeFromParent();
    EXPECT_FALSE(staysAfterAnswerTo(7));
    bubble->show("Or later?", ChatBubble::kChatTypeWhisper);
    step(1500);
    bubble->show("Hello all");
    EXPECT_TRUE(staysAfterAnswerTo(7)) << "what he says to all";
    EXPECT_FALSE(bubble->getBubble()->hasQueuedChat());
    bubble->show("And now?", ChatBubble::kChatTypeWhisper);
    step(1500);
    stage2d()->addChild(card);
    WorldChatBubble::hasAnswered(7, true);
    EXPECT_FALSE(bubble->getBubble()->hasQueuedChat()) << "in the chat window that lies there";
}

TEST_F(ChatBubbleTest, AtTheEdgeItCanBeReadToo) {
    Speaker left(1, 10, 500, 100), right(2, 985, 500, 100);
    for (Speaker* speaker : {&left, &right}) {
        auto bubble = make<WorldChatBubble>(*speaker);
        bubble->show("You brought the good weather. I will note it.");
        step(100);
        const Rect shown = bubble->getBubble()->bounds(stage2d());
        EXPECT_GE(shown.x, 0);
        EXPECT_LE(shown.right(), 990);
    }
}

TEST_F(ChatBubbleTest, AloneItStaysBelowTheTopBar) {
    Speaker tall(1, 400, 200, 100);
    auto bubble = make<WorldChatBubble>(tall);
    bubble->show("Up here");
    EXPECT_NEAR(SpriteStage2d::mapCoordToGlobal(bubble->getBubble(), {}).y, 45, 0.01);
    WorldChatBubble::enableChatBubbles(false);
    EXPECT_FALSE(WorldChatBubble::placeChatBubble(bubble.get()));
}

}  // namespace
}  // namespace zantalia
