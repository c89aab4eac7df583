#include "client/chat/IChatModule.h"
#include "client/menus/Moves.h"
#include "client/rooms/RoomUISettings.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shellui/ShellUIBase.h"

namespace zantalia {
namespace {

// A chat window that notes what it is told.
struct NotingWindow : Sprite, IComponent, IChatModule {
    void beginLine() override {}
    bool initComponent() override { return (window = this); }
    void chatModuleHandleMessage(Message&) override { ++messages; }
    void whisperChatTo(int userid) override { note("whisper " + std::to_string(userid)); }
    void respondToQuestion(int, const std::string&) override {}
    void refreshGroup(const std::vector<int>&) override {}
    void setChatRoomAnswers(const std::map<int, int>& answers) override { guests = answers.size(); }
    void showChatWindow() override { note("show"); }
    void hideChatWindow() override { note("hide"); }
    void openChatFullScreen() override {}
    bool openChatWindow(double, double) override {
        dispatchEvent(Event(EventChatWindowToggle::ST_CHAT_WINDOW_OPENED));
        return !std::exchange(fOpen, true);
    }
    bool closeChatWindow(bool) override { return std::exchange(fOpen, false); }
    void hideChatSettingsButton() override {}
    void showChatSettingsButton() override {}
    void update() override {}
    void fit() override {}
    void setFontSettings(IFontSettings* settings) override { fFont = settings; }
    bool fCompressedView() const override { return fCompressed; }
    void setFCompressedView(bool fOn) override { fCompressed = fOn; }
    bool fAlternateChat() const override { return false; }
    void setFAlternateChat(bool) override {}

    static void note(const std::string& text) { notes += text + "; "; }
    static inline std::string notes;
    static inline int messages = 0;
    static inline std::size_t guests = 0;  // who have answered
    static inline bool fOpen = false;
    static inline IChatModule* window = nullptr;
    bool fFont = false, fCompressed = false;
};

struct WithWindow {
    WithWindow() { Components::register_<NotingWindow>("chatmodule"); }
};

struct ChatWindowTest : WithWindow, ShellTest {
    ShellUIBase& ui = dynamic_cast<ShellUIBase&>(shell()->getUI());
};

TEST_F(ChatWindowTest, TakesTheChatBarsPlaceAndSharesThatOfTheMoves) {
    step(500);
    EXPECT_FALSE(ui.getChat()->visible());
    EXPECT_GT(NotingWindow::messages, 0) << "also what came before it";
    NotingWindow::notes.clear();
    ui.getMoves()->dispatchEvent(Event(Moves::ST_SHOW_MOVES_EVENT));
    EXPECT_EQ(NotingWindow::notes, "hide; ");
    EXPECT_TRUE(ui.getMoves()->getExpander().visible());

    TestWorld::sent = nullptr;
    ui.sendChat({.text = "Hello from the window"});
    ASSERT_TRUE(TestWorld::sent);
    EXPECT_EQ(readRecord<RoomChat>(*TestWorld::sent).text, "Hello from the window");
}

TEST_F(ChatWindowTest, ATalksAnswersAreForgottenInTheNextRoom) {
    step(500);
    const auto arrives = [](const char* room) {
        shell()->getWorld().receiveMessage(*messageWith(MsgTag::kTagMessageTownStatus, TownStatus{.room = room}));
    };
    arrives("chat");
    shell()->getWorld().receiveMessage(*messageWith(MsgTag::kTagMessageCustomGame30, GuestAnswers{{{700001, 2}}}));
    EXPECT_EQ(NotingWindow::guests, 1u);
    arrives("chat");
    EXPECT_EQ(NotingWindow::guests, 1u) << "his line was away for a moment";
    arrives("cafe");
    EXPECT_EQ(NotingWindow::guests, 0u);
}

TEST_F(ChatWindowTest, WhoKeepsItOpenFindsItSoAfterAShop) {
    step(500);
    const auto room = [](const char* ui) {
        auto settings = make<RoomUISettings>();
        settings->readFromXML(Xml::parse(ui));
        return settings;
    };
    const auto shop = room("<room><UI><LargeBar enable='false'/></UI></room>"), square = room("<room/>");
    for (const bool fOpen : {true, false}) {
        NotingWindow::fOpen = fOpen;
        for (const auto& next : {shop, shop, square}) {
            ui.enableUI(next);
            EXPECT_EQ(NotingWindow::fOpen, fOpen && next == square);
        }
    }
    NotingWindow::fOpen = true;
    ui.enableUI(shop);
    NotingWindow::window->openChatWindow();
    NotingWindow::window->closeChatWindow();
    ui.enableUI(square);
    EXPECT_FALSE(NotingWindow::fOpen) << "he has closed it himself";
}

}  // namespace
}  // namespace zantalia
