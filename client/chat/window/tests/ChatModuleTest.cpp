#include "client/chat/window/ChatModule.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ControllerChat.h"
#include "client/chat/window/SpriteChat.h"
#include "client/chat/window/SpriteTabbingBar.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/SpriteBottomBar.h"

namespace zantalia {
namespace {

struct ChatModuleTest : ShellTest {
    static constexpr int kSela = 700001, kTobin = 700002;

    ChatModuleTest() {
        step(500);
        window = find<ChatModule>(*stage);
        model = window->model();
        input = find<TextField>(*window, "chat");
        for (const auto& [id, name] : {std::pair(kSela, "Sela"), std::pair(kTobin, "Tobin")}) {
            auto player = make<Player>(id, name);
            player->isOnline = true;
            Pcache::hold(player);
        }
        window->listen(EventChatModuleMessage::ST_CHAT_MESSAGE, this, [this](EventChatModuleMessage& line) {
            sent += line.message + (line.fIsGroupMessage ? " (group)" : "") +
                    (line.useridTo ? " to " + std::to_string(line.useridTo) : "") + "; ";
        });
    }
    template <class T>
    static T* find(Container& in, const std::string& name = {}) {
        for (const Ref<DisplayObject>& child : in.children()) {
            auto* found = dynamic_cast<T*>(child.get());
            if (found && (name.empty() || found->name() == name)) return found;
            auto* group = dynamic_cast<Container*>(child.get());
            if (T* inside = group ? find<T>(*group, name) : nullptr) return inside;
        }
        return nullptr;
    }
    std::string type(const std::string& line) {
        stage->setFocus(input);
        stage->typeText(line);
        stage->keyPressed(key::Enter, '\n');
        stage->keyReleased(key::Enter, '\n');
        step(50);
        return std::exchange(sent, "");
    }
    void whisper(int from) {
        model->addWhisperChat(from, "Psst", me);
        step(300);
    }

    ChatModule* window;
    Ref<ChatModel> model;
    TextField* input;
    std::string sent;
};

TEST_F(ChatModuleTest, EachPartnerHasAConversation) {
    ChatLogWhisper& whispers = *model->chatlogWhisper;
    whisper(kSela);
    EXPECT_EQ(whispers.useridSelected(), kSela);
    EXPECT_EQ(model->stateTab(), ChatModel::STSTATE_WHISPER_TAB) << "opening the window shows it";
    whisper(kTobin);
    EXPECT_EQ(whispers.useridSelected(), kSela) << "somebody else interrupts nobody";
    EXPECT_EQ(whispers.cUnseenMessages(), 2u);
    window->openChatWindow();
    step(600);
    EXPECT_EQ(whispers.cUnseenMessages(), 1u) << "what shows is seen";
    EXPECT_EQ(input->text(), "Sela: ");
    const auto dot = [&] { return find<Clip>(*find<Container>(*window, "Sela"), "status")->currentLabel(); };
    EXPECT_EQ(dot(), "online");
    whispers.userOffline(kSela);
    EXPECT_EQ(dot(), "offline") << "she would read nothing now";
    whispers.userOnline(kSela);

    model->addWhisperChat(me, "Yes?", kSela);
    step(300);
    EXPECT_EQ(whispers.getChatLog(kSela)->lines().size(), 2u);
    model->addWhisperChat(me, "A moment!", kTobin);
    step(300);
    EXPECT_EQ(whispers.cUnseenMessages(), 0u) << "whoever answers has read it";
    model->removeWhisperChat(kSela);
    EXPECT_EQ(whispers.useridSelected(), 0);
    EXPECT_EQ(input->text(), "");

    CacheFriends::setBlock(kSela, true);
    whisper(kSela);
    EXPECT_FALSE(whispers.getChatLog(kSela));
    model->addGroupChat(kSela, "Psst", 0);
    step(300);
    EXPECT_FALSE(whispers.getChatLog(ChatLogWhisper::ID_GROUP_CHAT));
}

TEST_F(ChatModuleTest, ALineSaysWhomItIsFor) {
    whisper(kSela);
    window->openChatWindow();
    step(600);
    EXPECT_EQ(type("are you there?"), "Sela: are you there? to 700001; ");
    EXPECT_EQ(input->text(), "Sela: ") << "for the next one";
    EXPECT_EQ(type(""), "") << "only the name";
    stage->setFocus(input);
    stage->keyPressed(key::Space);
    for (const char* words : {" ", "xin ", "ch"}) stage->typeText(words);  // an input method's come without keys
    EXPECT_EQ(type("ào"), "Sela: xin chào to 700001; ");
    for (const PlayerList::Users& here : {PlayerList::Users{me, kSela}, PlayerList::Users{me}}) {
        model->updatePlayersInRoom(here);
    }
    EXPECT_EQ(type("a secret"), "Sela: a secret to 700001; ") << "also when she has gone";

    const struct {
        const char *line, *sent, *tab;
    } kLines[] = {
        {"Group: see you", "Group: see you (group); ", ChatModel::STSTATE_WHISPER_TAB},
        {"group: see you", "group: see you; ", ChatModel::STSTATE_WHISPER_TAB},
        {"Tobin: lltt &lt; <b>", "Tobin: lltt &lt; <b>; ", ChatModel::STSTATE_WHISPER_TAB},
        {"A: hi", "A: hi; ", ChatModel::STSTATE_PUBLIC_TAB},
    };
    for (const auto& [line, wanted, tab] : kLines) {
        model->setStateTab(ChatModel::STSTATE_WHISPER_TAB);
        input->setText("");
        EXPECT_EQ(type(line), wanted);
        EXPECT_EQ(model->stateTab(), tab) << line;
    }
}

TEST_F(ChatModuleTest, WhatIsBegunWaitsForWhomItIsFor) {
    whisper(kSela);
    whisper(kTobin);
    window->openChatWindow();
    step(600);
    stage->setFocus(input);
    stage->typeText("I like");
    model->whisperChatTo(kTobin);
    step(50);
    EXPECT_EQ(input->text(), "Tobin: ");
    stage->typeText("Wait");
    window->respondToQuestion(kSela, "Where?");
    step(50);
    EXPECT_EQ(input->text(), "Sela: I like");
    EXPECT_EQ(type(" soup"), "Sela: I like soup to 700001; ");
    model->whisperChatTo(kTobin);
    step(50);
    EXPECT_EQ(type(" for me"), "Tobin: Wait for me to 700002; ");
}

TEST_F(ChatModuleTest, OnesOwnAnswerToATalkStaysWhenTheOthersHaveGone) {
    model->updatePlayersInRoom({me, kSela});
    window->setChatRoomAnswers({{me, 1}, {kSela, 2}});
    model->updatePlayersInRoom({me});
    EXPECT_EQ(model->answerOf(me), 1);
}

TEST_F(ChatModuleTest, LettersStayLargeOnAPhoneForWhoIsCalledOtherwise) {
    dynamic_cast<ShellUIBase&>(shell()->getUI()).getBottomBar()->setLarge(false);  // as in a shop
    stage->resize(844, 390);
    step(100);
    const auto scale = [this] { return find<TextField>(*window, "chat")->scaleX(); };
    const double before = scale();
    Pcache::playerMe()->setName("Juniper Lamp");
    window->update();
    step(300);
    EXPECT_NE(find<TextField>(*window, "chat"), input) << "all of it is made anew";
    EXPECT_GT(before, 1);
    EXPECT_EQ(scale(), before);
}

TEST_F(ChatModuleTest, ThePaneKeepsToTheScreenAndToTheModel) {
    SpriteChat& view = *window->view();
    const double height = view.dyChatHeight(), width = view.dxChatWidth();
    window->openChatWindow();
    step(100);
    window->controller()->toggleChatWindow();  // the cross, while it still slides
    EXPECT_TRUE(view.fIsAnimating());
    step(1200);
    EXPECT_FALSE(find<Sprite>(view, "pane")) << "it follows at the end";
    EXPECT_EQ(view.dyChatHeight(), height);

    EXPECT_TRUE(window->openChatWindow(ChatModule::MAXIMUM, ChatModule::MAXIMUM));
    step(600);
    EXPECT_FALSE(window->openChatWindow());
    EXPECT_GT(view.dyChatHeight(), 500);
    EXPECT_GT(view.dxChatWidth(), 900);
    view.setDxChatWidth(0);
    EXPECT_EQ(view.dxChatWidth(), width) << "not narrower than its drawing";
    for (const auto& [asked, kept] : {std::pair(20.0, 36.0), std::pair(1000.0, width - 72)}) {
        view.setDxPartition(asked);
        EXPECT_EQ(view.dxPartition(), kept);
    }
    const auto top = [&] { return find<SpriteTabbingBar>(view)->bounds(nullptr).y; };
    const double open = view.dyChatHeight(), before = top();
    for (const bool fWrites : {true, false}) {
        stage->setSoftKeyboard(fWrites ? std::optional(Rect{0, 358, 990, 300}) : std::nullopt);
        SpriteStage2d::lift(fWrites ? 300 : 0);
        step(50);
        EXPECT_NEAR(top(), fWrites ? 0 : before, 5);
    }
    EXPECT_EQ(view.dyChatHeight(), open);
    view.setDyChatHeight(200);
    view.onStopDrag();
    window->setFAlternateChat(true);
    EXPECT_EQ(window->view()->dyChatHeight(), 200) << "remembered";
    window->setFCompressedView(true);
    step(600);
    EXPECT_EQ(window->x() + window->width(), stage2d()->width() - 4) << "at the edge in each look";
}

}  // namespace
}  // namespace zantalia
