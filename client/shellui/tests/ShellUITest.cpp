#include "client/shellui/ShellUI.h"

#include "client/assets/LoadHelper.h"
#include "client/assets/SADLoader.h"
#include "client/chat/Friends.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/StringUtils.h"
#include "client/menus/DialogGoldenKey.h"
#include "client/menus/DropDownMenu.h"
#include "client/menus/HelperEvent.h"
#include "client/menus/ModuleMenu.h"
#include "client/menus/Moves.h"
#include "client/menus/PlacesMenu3.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/ShellTopBar.h"
#include "client/menus/Toasters.h"
#include "client/model/CacheFriends.h"
#include "client/model/GoldenKey.h"
#include "client/model/OpenQuestions.h"
#include "client/model/PhotoCache.h"
#include "client/model/Purse.h"
#include "client/quests/QuestCache.h"
#include "client/quests/QuestHint.h"
#include "client/quests/QuestHintDisplay.h"
#include "client/shell/ServerNews.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellModules.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shellui/MiniProfile.h"
#include "client/shellui/ShellCamera.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Unfinished.h"
#include "client/world/RoomObject3D.h"
#include "runtime/Inspector.h"
#include "runtime/Network.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

// People talk in the chat bar here; ChatWindowTest has the window.
struct WithoutWindow {
    WithoutWindow() { Components::register_("chatmodule", nullptr); }
};

struct ShellUITest : WithoutWindow, ShellTest {
    ShellUIBase& ui = dynamic_cast<ShellUIBase&>(shell()->getUI());
    TextField& input = dynamic_cast<TextField&>(*inputOf(*ui.getChat()));

    static DisplayObject* inputOf(Container& bar) { return bar.childByName("chat"); }
    void type(const std::string& line) {
        stage->setFocus(&input);
        stage->typeText(line);
        stage->keyPressed(key::Enter, '\n');
        stage->keyReleased(key::Enter, '\n');
        step(200);
    }
    // Somebody else in the world, whom the program knows.
    Ref<Player> know(localworld::Visitor& visitor) {
        visitor.signIn();
        visitor.enter();
        Pcache::ensurePlayer({visitor.id});
        step(300);
        return ShellPlayers::getPlayer(visitor.id);
    }
    // With two of them, and room for one.
    static constexpr int kMarlo = 97001, kEbba = 97003;
    Friends& narrowBarOfFriends() {
        Pcache::ensurePlayer({kMarlo, kEbba});
        step(300);
        for (int one : {kMarlo, kEbba}) {
            CacheFriends::addFriend(*ShellPlayers::getPlayer(one));
            CacheFriends::setOnline(one, true);
        }
        step(20000);  // the chat window takes its place beside it
        ui.getFriends()->setWidth(90);
        return *ui.getFriends();
    }
};

TEST_F(ShellUITest, ALineGoesToTheRoomAndAWhisperToOne) {
    localworld::Visitor neighbour(world, "neighbour");
    const std::string name = know(neighbour)->getName();
    TestWorld::sent = nullptr;
    type("Nobody you know: hi");
    ASSERT_TRUE(TestWorld::sent);
    EXPECT_EQ(readRecord<RoomChat>(*TestWorld::sent).text, "Nobody you know: hi");
    EXPECT_EQ(readRecord<RoomChat>(*TestWorld::sent).userid, me);
    EXPECT_EQ(input.text(), "");

    TestWorld::sent = nullptr;
    type(name + ": come here");
    EXPECT_FALSE(TestWorld::sent);
    EXPECT_NE(ui.getChatLog().find("come here"), std::string::npos) << ui.getChatLog();
    EXPECT_EQ(ui.getChatLog().find(": come here", ui.getChatLog().find(": come here") + 1), std::string::npos);

    // A name that the program put there belongs to its owner, whatever he is called by now.
    ui.replyToWhisperChat(neighbour.id);
    ShellPlayers::getPlayer(neighbour.id)->setName("Somebody else");
    stage->typeText("still you?");
    stage->keyPressed(key::Enter, '\n');
    step(200);
    EXPECT_FALSE(TestWorld::sent);
    EXPECT_NE(ui.getChatLog().find("still you?"), std::string::npos);
}

TEST_F(ShellUITest, EmptyLinesAndBlockedPlayersGetNothing) {
    localworld::Visitor neighbour(world, "neighbour");
    const std::string name = know(neighbour)->getName();
    TestWorld::sent = nullptr;
    type("");
    shell()->blockUser(neighbour.id, true);
    type(name + ": hello");
    EXPECT_FALSE(TestWorld::sent);
    EXPECT_NE(box().find("blocked"), std::string::npos) << box();
    EXPECT_EQ(ui.getChatLog(), "");
}

TEST_F(ShellUITest, ACardBringsTheRecordsNewsAtOnce) {
    localworld::Visitor neighbour(world, "neighbour");
    Ref<Player> player = know(neighbour);
    MiniProfile* card = shell()->showMiniProfile(neighbour.id);
    ASSERT_TRUE(card);
    const double height = card->height();
    player->crewID = 77;  // one more key, on the next row
    player->isGuest = false;
    shell()->updateMiniProfiles(player.get());
    EXPECT_GE(card->height(), height);
    EXPECT_TRUE(labelled(*card, "Friend"));
    player->isGuest = true;
    shell()->updateMiniProfiles(player.get());
    EXPECT_FALSE(labelled(*card, "Friend")) << "guests have none";
    Ref<MiniProfile> first(card), second(shell()->showMiniProfile(me));
    step(500);
    EXPECT_FALSE(first->parent()) << "one card at a time";
    ShellDialogContainer::getInstance()->addChildCentered(make<Sprite>());
    step(500);
    EXPECT_FALSE(second->parent()) << "and none over what opens";
    ShellDialogContainer::getInstance()->clear();
    EXPECT_FALSE(shell()->showMiniProfile(999999));
}

TEST_F(ShellUITest, ACardShowsTheCrewsOwnSign) {
    Pcache::ensurePlayer({kMarlo});
    step(300);
    MiniProfile* card = shell()->showMiniProfile(kMarlo);
    ASSERT_TRUE(card);
    step(500);
    const auto fSigned = [](DisplayObject* card) {
        bool fSign = false;
        SpriteHelper::visitAllChildren(
            card, [&](DisplayObject* part) { fSign |= dynamic_cast<SpriteLoader*>(part) != nullptr; });
        return fSign;
    };
    EXPECT_TRUE(fSigned(card));

    const auto key = make<MiniProfileItemCrew>(nullptr);
    for (const char* sign : {"new_1", "", "new_1"}) {
        const Ref<MessageBody> record = MessageBody::makeBody(Tag::kDBUsers);
        record->addString(Tag::kDBApprovedURL, sign);
        const auto crew = make<Player>(77);
        crew->readFromMessage(*record);
        key->update(*crew);
        EXPECT_EQ(fSigned(key.get()), *sign != 0) << "he goes from one to the next";
    }
}

TEST_F(ShellUITest, TheNameOnACardLeadsToTheProfile) {
    localworld::Visitor neighbour(world, "neighbour");
    const std::string name = know(neighbour)->getName();
    const Ref<MiniProfile> card(shell()->showMiniProfile(neighbour.id));
    step(500);
    stage->click(labelled(*card, name)->bounds(nullptr).center());
    step(500);
    EXPECT_FALSE(card->parent()) << "it makes way for what it opens";
}

TEST_F(ShellUITest, TheLastPointsToALevelTakeAToken) {
    ui.createTopBar();
    ui.showTopBar(true);
    Pcache::playerMe()->setExpToNextLevel(3);
    ui.updateTopBar(nullptr);
    ui.getTopBar()->childByName("levelButton")->dispatchEvent(Event("click"));
    step(100);
    EXPECT_NE(textsIn(*ui.getMenus()).find("prize tokens: 1"), std::string::npos) << textsIn(*ui.getMenus());
}

TEST_F(ShellUITest, AFoundKeyGetsATabUntilItsPrizeIsTaken) {
    GoldenKey::getInstance().setNews(
        {KeyRecord{.status = GoldenKey::kStatusAvailable, .itemid = GoldenKey::kDiamondKey}, {}});
    const DisplayObject* strip = ui.childByName("actionBar");
    const auto tabs = [strip] { return dynamic_cast<const Container*>(strip)->numChildren(); };
    const int before = tabs();
    GoldenKey::getInstance().updateStatus(GoldenKey::kStatusPickedUp);
    auto* dialog = dynamic_cast<DialogGoldenKey*>(ui.children().back().get());
    ASSERT_TRUE(dialog);
    EXPECT_NE(textsIn(*dialog).find("Crystal Key"), std::string::npos);
    dialog->rgbutton()[0]->dispatchEvent(MouseEvent("click"));
    step(1000);
    EXPECT_EQ(tabs(), before + 1);
    world->tell(me, *messageWith(MsgTag::kTagMessageClaimGoldenKeyPrize, ChestOpened{}));
    step(300);
    EXPECT_EQ(tabs(), before);
}

TEST_F(ShellUITest, FriendsComeAndGoOnTheBar) {
    localworld::Visitor neighbour(world, "neighbour");
    Ref<Player> player = know(neighbour);
    Friends& bar = *ui.getFriends();
    CacheFriends::addFriend(*player);
    EXPECT_FALSE(bar.isFriendOnline(neighbour.id));
    CacheFriends::setOnline(neighbour.id, true);
    EXPECT_TRUE(bar.isFriendOnline(neighbour.id));
    EXPECT_TRUE(ui.displayWhisperChat(neighbour.id, "hello", false));
    EXPECT_TRUE(bar.hasChat());
    bar.dismissChatBubble(neighbour.id);
    EXPECT_TRUE(bar.hasChat()) << "nobody can have read it yet";
    step(1500);
    bar.setMiniProfile(Ref<MiniProfile>(shell()->showMiniProfile(neighbour.id)));
    bar.dismissChatBubble(neighbour.id);
    EXPECT_TRUE(bar.hasChat()) << "his card lies over it";
    shell()->hideMiniProfile();
    step(1000);
    bar.dismissChatBubble(neighbour.id);
    EXPECT_FALSE(bar.hasChat());
    ShellPlayers::setGroup({neighbour.id});
    EXPECT_TRUE(ui.displayWhisperChat(neighbour.id, "Are you coming?", false));
    step(1500);
    EXPECT_TRUE(bar.hasChat());
    ui.sendChat({.text = "I am!", .useridTo = neighbour.id});
    EXPECT_FALSE(bar.hasChat()) << "answered";
    ShellPlayers::setGroup({});
    CacheFriends::setFlags(neighbour.id, Long(0, 1));
    EXPECT_FALSE(bar.isFriendOnline(neighbour.id)) << "he hides";
    EXPECT_FALSE(ui.displayWhisperChat(999999, "boo", false)) << "the room shows it";
}

// On a slow line it comes before the screen.
TEST_F(ShellUITest, WhatWasWhisperedBeforeOneCameIsOnTheBar) {
    localworld::Visitor neighbour(world, "neighbour");
    know(neighbour);
    ui.destroy();
    ui.displayWhisperChat(neighbour.id, "Are you there?", false);
    ui.create();
    step(500);
    EXPECT_NE(textsIn(*ui.getFriends()).find("Are you there?"), std::string::npos);
}

TEST_F(ShellUITest, TheActionBarMovesTheFigureAndSellsThings) {
    step(1000);
    Moves& moves = *ui.getMoves();
    constexpr int kWave = 2026176, kWaveOfMen = 2026173, kPopcorn = 26143, kFlower = 2026500;
    ActionItem* wave = moves.getActionItem(kWave) ? moves.getActionItem(kWave) : moves.getActionItem(kWaveOfMen);
    ASSERT_TRUE(wave);
    TestWorld::sent = nullptr;
    moves.dispatchEvent(ActionEvent(ActionEvent::MOVE, wave->getURL(), wave->getItemID()));
    ASSERT_TRUE(TestWorld::sent);
    EXPECT_EQ(readRecord<StartAnimation>(*TestWorld::sent).animation, wave->getURL());

    ActionItem* popcorn = moves.getActionItem(kPopcorn);
    ASSERT_TRUE(popcorn);
    const int had = popcorn->getCount();
    const auto coins = [] { return Pcache::playerMe()->money.to64(); };
    const auto purse = coins();
    ui.buyItem(kPopcorn);
    EXPECT_EQ(coins(), purse - popcorn->getBuyPriceCoins());
    step(500);
    EXPECT_EQ(popcorn->getCount(), had + popcorn->getBuyQuantity());

    const auto left = coins();
    ui.buyItem(kFlower);  // free: there is nothing to buy
    step(500);
    EXPECT_EQ(coins(), left);

    ActionPanel::canBuy = false;  // as after a tap
    ui.buyItem(kPopcorn);
    ClientSocket::getInfoMaster()->close();
    EXPECT_TRUE(ActionPanel::canBuy);
    EXPECT_EQ(coins(), left) << "nobody knows whether it was sold";
    step(5000);

    Purse::expect(-coins());
    ui.buyItem(kPopcorn);
    step(500);
    EXPECT_GE(coins(), 0) << "what was not sold is not paid";
}

TEST_F(ShellUITest, AQuickClickOnAThingToThrowMaySlip) {
    step(1000);
    ui.getMoves()->openThrow();
    step(1000);
    const std::string flower = "2026500";
    const DisplayObject* button = labelled(ui.getMoves()->getExpander(), flower);
    ASSERT_TRUE(button);
    const Point from = button->bounds(nullptr).center() - Point{7, 0}, to = from + Point{14, 0};
    stage->pointerMoved(from);
    stage->pointerPressed(from);
    stage->pointerMoved(to);
    step(60);
    stage->pointerReleased(to);
    EXPECT_TRUE(stage2d()->childByName(flower)) << "it isn't in his hand";
}

TEST_F(ShellUITest, AtACasinoGameThePlayersStandAlongItsEdge) {
    Chat& chat = *ui.getChat();
    EXPECT_TRUE(chat.fPlayersHidden());
    ShellPlayers::setPlayersInRoom({me}, {}, {});
    chat.setChatLogStyle(ChatLogStyle::STYLE_SLOTS);
    EXPECT_FALSE(chat.fPlayersHidden());
    auto* strip = dynamic_cast<Container*>(ui.childByName("gamePlayers"));
    ASSERT_TRUE(strip);
    const std::string name = ShellPlayers::getPlayerName(me);
    chat.logChat(me, 0, "Spin!", ChatType::CHAT_NORMAL);
    EXPECT_NE(textsIn(*strip).find("Spin!"), std::string::npos);
    shell()->filterUserChat({me + 1});
    EXPECT_EQ(textsIn(*strip).find(name), std::string::npos) << "another table";
    shell()->resetChatFilter();
    EXPECT_NE(textsIn(*strip).find(name), std::string::npos);
    chat.setChatLogStyle(ChatLogStyle::STYLE_NORMAL);
    EXPECT_FALSE(ui.childByName("gamePlayers"));
}

TEST_F(ShellUITest, TheJackpotIsToldWhenItChanged) {
    ui.showTopBar(true);
    const auto status = [&](int amount) {
        const Jackpots news{.tourist = Jackpot{.waiting = amount, .fJackpot = true}};
        tell(MsgTag::kTagMessageJackpotStatus, [&](Message& message) { writeRecord(message.getBody(), news); });
        const bool fTold = textsIn(ui).find(StringUtils::formatInteger(amount)) != std::string::npos;
        step(10000);
        return fTold;
    };
    EXPECT_TRUE(status(123456));
    EXPECT_FALSE(status(123456));
    EXPECT_TRUE(status(123999));
}

TEST_F(ShellUITest, ACrewIsJoinedFromTheBubble) {
    localworld::Visitor neighbour(world, "neighbour");
    const Ref<Player> asks = know(neighbour);
    shell()->receivedCrewInvite(neighbour.id, 77, "Night Owls");
    EXPECT_NE(textsIn(*stage2d()).find("Night Owls"), std::string::npos) << "no friend: a box asks";
    EXPECT_TRUE(shell()->hasInviteFromCrew(77));

    CacheFriends::addFriend(*asks);
    CacheFriends::setOnline(neighbour.id, true);
    step(100);
    shell()->receivedCrewInvite(neighbour.id, 77, "Night Owls");
    EXPECT_TRUE(Script::find(*stage, "yes"));
    CacheFriends::setOnline(neighbour.id, false);
    step(100);
    EXPECT_TRUE(Script::find(*stage, "yes")) << "she has gone, and waits for his answer";
    Friends& bar = *ui.getFriends();
    CacheFriends::setOnline(neighbour.id, true);
    bar.setStealthMode(true);
    CacheFriends::setOnline(neighbour.id, false);
    bar.setStealthMode(false);
    EXPECT_TRUE(bar.getPaneForUser(neighbour.id)) << "he has hidden meanwhile";
    for (const std::vector<int>& group : {std::vector{neighbour.id}, {}}) {
        ShellPlayers::setGroup(group);
        ui.updateGroup();
    }
    EXPECT_TRUE(bar.getPaneForUser(neighbour.id)) << "she went from his group";
    shell()->receivedCrewInvite(neighbour.id, 78, "Day Larks");
    EXPECT_FALSE(shell()->hasInviteFromCrew(77)) << "she has changed crews";
    ui.displayWhisperChat(neighbour.id, "Are you at home?", false);
    EXPECT_TRUE(Script::find(*stage, "reply")) << "a crew can wait for days, her words can't";
}

TEST_F(ShellUITest, MovesEarnOnlyNowAndThen) {
    MovesVeskThrottle throttle;
    EXPECT_FALSE(throttle.shouldDisableVeskForMoves());
    step(9000);
    EXPECT_TRUE(throttle.shouldDisableVeskForMoves());
    step(1000);
    EXPECT_FALSE(throttle.shouldDisableVeskForMoves());
}

TEST_F(ShellUITest, AReportCarriesWhatTheMessageHolds) {
    for (int i = 0; i < 600; ++i) ui.getChat()->logChat(me, 0, std::string(160, 'a'), ChatType::CHAT_NORMAL);
    ASSERT_GT(ui.getChatLog().size(), 65535u);
    EXPECT_NO_THROW(shell()->reportUser(me + 1, "Too loud"));
    step(500);
    EXPECT_TRUE(shell()) << "still signed in";
}

TEST_F(ShellUITest, HelpEndsForBoth) {
    localworld::Visitor neighbour(world, "neighbour");
    const std::string name = know(neighbour)->getName();
    ui.showLiveHelpQuestion(neighbour.id, "Where is the harbour?");
    EXPECT_NE(ui.getChatLog().find("Where is the harbour?"), std::string::npos);
    HelperEvent answer(HelperEvent::ANSWER, neighbour.id, name);
    ui.onHelpEvent(answer);
    EXPECT_EQ(ShellPlayers::useridIAmHelping(), neighbour.id);
    EXPECT_TRUE(ui.getFriends()->isHelping(neighbour.id));
    HelperEvent skip(HelperEvent::SKIP, neighbour.id, name);
    ui.onHelpEvent(skip);
    EXPECT_EQ(ShellPlayers::useridIAmHelping(), 0);
    EXPECT_FALSE(ui.getFriends()->isHelping(neighbour.id));
}

TEST_F(ShellUITest, AQuestionIsAskedOnceUntilItsAnswerComes) {
    Unfinished::keep("getHelp", "Where can I dance?");
    ui.createTopBar();
    ui.getTopBar()->onClickHelp();
    auto* dialog = dynamic_cast<DialogBase2*>(ShellDialogContainer::getInstance()->childByName("getHelp"));
    ASSERT_TRUE(dialog);
    SpriteButtonText& ask = *dialog->rgbutton()[1];
    ask.dispatchEvent(MouseEvent("click"));
    EXPECT_FALSE(ask.fEnabled());
    tell(MsgTag::kTagMessageHelpMe, [](Message& m) { writeRecord(m.getBody(), HelpMeReply()); });
    EXPECT_TRUE(ask.fEnabled()) << "nobody was there, and somebody may come";
}

TEST_F(ShellUITest, AGroupStaysWithinANarrowBar) {
    constexpr double kOnPhones = 90;
    const std::vector<int> fellows = {97001, 97003, 97004};
    Pcache::ensurePlayer(fellows);
    step(300);
    ShellPlayers::setGroup(fellows);
    Friends& bar = *ui.getFriends();
    bar.updateGroup();
    bar.setWidth(kOnPhones);
    const FriendImageHolder& last = *bar.getPaneForUser(fellows.back());
    const auto place = [&] { return bar.globalToLocal(last.localToGlobal({})).x; };
    EXPECT_GT(place(), kOnPhones);
    EXPECT_FALSE(bar.isFriendInView(last)) << "or he would lie on the chat";
    EXPECT_TRUE(bar.makeFriendVisible(fellows.back()));
    EXPECT_TRUE(bar.isFriendInView(last));
    EXPECT_LT(place(), kOnPhones);
    bar.getGroupForPlayer(fellows.back())->dispatchEvent(ShellFriendEvent(ShellFriendEvent::LEAVE_GROUP));
    step(1000);
    press("No");
    EXPECT_TRUE(bar.isInGroup(fellows.back())) << "a finger may have meant the arrow";
    bar.setWidth(400);
    EXPECT_TRUE(bar.isFriendInView(last));
    EXPECT_GT(place(), 0);
    ShellPlayers::setGroup({});
}

TEST_F(ShellUITest, OnANarrowBarOneFriendSpeaksAfterTheOther) {
    Friends& bar = narrowBarOfFriends();
    EXPECT_TRUE(bar.whisperChat(kMarlo, "Good evening!", false));
    EXPECT_TRUE(bar.whisperChat(kEbba, "Are you there?", false));
    const auto speaks = [&](int one) { return bar.getPaneForUser(one)->isChatOpen(); };
    EXPECT_TRUE(speaks(kMarlo) && !speaks(kEbba));
    step(1500);
    ui.sendChat({.text = "Hello, Ebba!", .useridTo = kEbba});  // he hasn't seen what she said
    bar.dismissChatBubble(kMarlo);
    step(500);
    EXPECT_TRUE(speaks(kEbba) && !speaks(kMarlo));
    bar.setWidth(400);
    EXPECT_TRUE(bar.whisperChat(kMarlo, "Where is she?", false));
    const Container& bubbles = bar.bubbles();
    const auto& front = dynamic_cast<const ChatBubble&>(*bubbles.childAt(bubbles.numChildren() - 1));
    EXPECT_EQ(front.unreadWhispers(), "Are you there?") << "on a wide one he can answer her first";
    bar.setWidth(90);
    const int shown = speaks(kEbba) ? kEbba : kMarlo, waiting = kMarlo + kEbba - shown;
    EXPECT_TRUE(bar.whisperChat(waiting, "And the cake?", false));
    step(4000);  // Ebba has answered him, and that is read, too
    bar.dismissChatBubble(shown);
    step(500);
    EXPECT_TRUE(speaks(waiting));
    EXPECT_NE(Inspector::tree(bar.bubbles()).find("And the cake?"), std::string::npos) << "said out of view";
    EXPECT_TRUE(bar.whisperChat(shown, "Good night!", false));
    CacheFriends::setOnline(shown, false);
    step(1500);
    bar.dismissChatBubble(waiting);
    step(500);
    EXPECT_NE(Inspector::tree(bar.bubbles()).find("Good night!"), std::string::npos) << "and gone";
}

TEST_F(ShellUITest, AFriendsWordsStandBesideTheButtonsOfAWindow) {
    Friends& bar = narrowBarOfFriends();
    EXPECT_TRUE(bar.whisperChat(kMarlo, "Good evening!", false));
    step(1500);
    const auto& words = dynamic_cast<const ChatBubble&>(*bar.bubbles().childAt(0));
    auto window = make<Sprite>();
    auto button = window->addChild(make<Sprite>());
    button->setButtonMode(true);
    DrawUtils::fillRect(button->graphics(), -30, -15, 60, 30, 0);
    ShellDialogContainer& windows = *ShellDialogContainer::getInstance();
    const Point under = SpriteStage2d::mapCoordToLocal(&windows, words.body().center());
    windows.addChild(window)->setPosition(under.x, under.y);
    step(1500);
    constexpr double kEdge = 5;
    EXPECT_FALSE(words.body().intersects(button->bounds(stage2d()).grown(-kEdge)));
    windows.clear();
}

TEST_F(ShellUITest, NoticesStandBesideDoorsButNeverBeyondAWindow) {
    auto& room = dynamic_cast<Container&>(*shell()->getWorld().worldClient());
    Toasters& notices = *ui.getToasts();
    ui.showTopBar(true);
    const double usual = ui.width() - 1;
    constexpr double kWaits = 0;
    const struct {
        double doors, window, wide;  // doors from there to the right edge, a window's left edge
        double right;                // that of the notice
    } cases[] = {{usual, 0, 0, usual}, {600, 0, 0, 600}, {0, 0, 0, usual}, {600, 0, 200, 600}, {600, 400, 200, kWaits}};
    for (const auto& [doors, window, wide, right] : cases) {
        const auto put = [&](double x, double width) {
            auto thing = room.addChild(make<Sprite>());
            DrawUtils::fillRect(thing->graphics(), x, 40, width, 100, 0);
            return thing;
        };
        put(doors, usual - doors)->setButtonMode(true);
        put(window, wide)->listen("escape", this, [] {});
        ui.showToast({.text = FS("Ebba is here"), .priority = 1});
        step(3000);
        EXPECT_EQ(notices.isSeen(), right != kWaits) << doors << " " << window;
        if (right != kWaits) EXPECT_NEAR(notices.right(), right, 16) << doors << " " << window;
        room.removeChildren();
        step(10000);
    }
}

// The second notice moves the first one down, over a machine's button: that still gets the taps.
TEST_F(ShellUITest, AFadingNoticeTakesNoTapsFromAButton) {
    auto button = shell()->getWorld().worldClient()->parent()->addChild(make<Sprite>());
    button->setButtonMode(true);
    const Toasters& notices = *ui.getToasts();
    ui.showTopBar(true);
    ui.showToast({.text = FS("Ebba is here"), .link = "profile", .priority = 1});
    step(1000);
    const Point below{notices.right() - notices.size().x / 2, 56 + notices.size().y * 3 / 2};
    DrawUtils::fillRect(button->graphics(), below.x - 30, below.y - 10, 60, 20, 0);
    ui.showToast({.text = FS("You have mail."), .link = "profile", .priority = 1});
    step(1000);
    EXPECT_EQ(stageGlobal()->objectAt(stage2d()->localToGlobal(below)), button.get());
    button->removeFromParent();
}

TEST_F(ShellUITest, WhatHasLongBeenReadMakesWayForNewWords) {
    Friends& bar = narrowBarOfFriends();
    const auto inFront = [&] {
        const Container& bubbles = bar.bubbles();
        return dynamic_cast<const ChatBubble&>(*bubbles.childAt(bubbles.numChildren() - 1)).unreadWhispers();
    };
    constexpr int kPim = 97004;
    bar.whisperChat(kMarlo, "See you later!", false);
    step(11000);
    bar.whisperChat(kEbba, "Come to the beach!", false);
    EXPECT_TRUE(bar.getPaneForUser(kEbba)->isChatOpen()) << "though there is room for one";
    bar.whisperChat(kMarlo, "With cake!", false);
    EXPECT_FALSE(bar.getPaneForUser(kMarlo)->isChatOpen()) << "he still reads hers";
    step(11000);
    EXPECT_TRUE(bar.getPaneForUser(kMarlo)->isChatOpen()) << "and never closes it";
    bar.whisperFromElsewhere(kPim, "Pim Larkin", "Post!");
    EXPECT_EQ(inFront(), "See you later!\nWith cake!") << "it has only just come into view";
    step(11000);
    bar.whisperFromElsewhere(kPim, "Pim Larkin", "A letter!");
    EXPECT_EQ(inFront(), "Post!\nA letter!");
    step(11000);
    auto along = make<GroupInvite>();
    along->userid = kEbba;
    bar.showBubbles(false);
    bar.groupRequest(along);
    EXPECT_FALSE(bar.getPaneForUser(kEbba)->isChatOpen()) << "nobody reads behind a window";
    step(11000);
    EXPECT_TRUE(bar.getPaneForUser(kEbba)->isChatOpen());
}

TEST_F(ShellUITest, WhoSpeaksStaysInViewWhenOthersOnTheBarGo) {
    constexpr int kPim = 97004;
    Pcache::ensurePlayer({kPim});
    narrowBarOfFriends();
    CacheFriends::addFriend(*ShellPlayers::getPlayer(kPim));
    CacheFriends::setOnline(kPim, true);
    const Ref<Friends> bar = stage2d()->addChild(make<Friends>(90, 60));  // nobody makes this one wider
    bar->updateFriends();
    bar->whisperChat(kMarlo, "Good night!", false);
    bar->whisperChat(kEbba, "Come along!", false);
    step(13000);
    EXPECT_TRUE(bar->getPaneForUser(kEbba)->isChatOpen());
    CacheFriends::setOnline(kMarlo, false);
    step(500);
    EXPECT_TRUE(bar->getPaneForUser(kEbba)->isChatOpen());
}

TEST_F(ShellUITest, AFriendsQuestionOutlivesHisPictureOnTheBar) {
    localworld::Visitor neighbour(world, "neighbour");
    const Ref<Player> asks = know(neighbour);
    CacheFriends::addFriend(*asks);
    CacheFriends::setOnline(neighbour.id, true);
    step(100);
    auto invite = make<GroupInvite>();
    invite->userid = neighbour.id;
    EXPECT_TRUE(ui.displayGroupInvite(invite));
    stage->click(Script::find(*stage, "yes")->at);  // it was meant for what lay there
    EXPECT_TRUE(ui.getFriends()->getPaneForUser(neighbour.id)->hasChat());
    ui.displayWhisperChat(neighbour.id, "Come along to the café!", false);
    EXPECT_TRUE(Script::find(*stage, "yes")) << "it comes once he has answered";
    CacheFriends::dropFriend(neighbour.id);  // as when the list comes anew
    step(500);
    EXPECT_FALSE(ui.getFriends()->getPaneForUser(neighbour.id));
    EXPECT_TRUE(OpenQuestions::isOpen(OpenQuestions::Group, neighbour.id));
}

TEST_F(ShellUITest, WhatADeadLineSwallowsIsLoadedOnceItIsBack) {
    bool fAway = true;
    const auto art = Server::http(Reach::Here, "art.test", 8080, [&](const HttpQuery&, const HttpAnswer& reply) {
        HttpReply file(fAway ? 0 : 200, "<svg><g data-frames='1'><g data-frame='1'/></g></svg>");
        if (fAway) file.error = "The connection was lost";
        reply(std::move(file));
    });
    const auto picture = make<SADLoader>();
    picture->load("http://art.test:8080/lamp.svg");
    const auto dance = make<LoadHelper>(std::vector<std::string>{"http://art.test:8080/waltz.json"}, nullptr);
    step(9000);
    ClientSocket::getInfoMaster()->close();  // nobody has noticed it before
    step(300);
    EXPECT_FALSE(picture->content());
    fAway = false;
    step(1500);
    EXPECT_TRUE(picture->content());
    EXPECT_TRUE(dance->isLoaded(0) && !dance->hadErrors());
}

TEST_F(ShellUITest, TheCameraKeepsPicturesForTheAlbum) {
    const auto kept = make<ShellCamera>(*shell());
    ShellCamera& camera = *kept;
    const std::size_t before = PhotoCache::instance().pictures().size();
    EXPECT_FALSE(camera.capturePicture({100, 100, 384, 288})) << "it is off";
    camera.enable(true);
    camera.onClickCamera();
    EXPECT_TRUE(camera.isActive());
    camera.enable(false);  // he has come to a place without pictures
    stage->click({500, 640});
    EXPECT_FALSE(camera.isActive());
    camera.enable(true);
    EXPECT_TRUE(camera.capturePicture({100, 100, 384, 288}));
    EXPECT_EQ(PhotoCache::instance().pictures().size(), before + 1);
}

// A menu that notes what it is asked.
struct NotingMenu : NavMenu {
    NotingMenu() : NavMenu(980, 580, Background::NavMenu, Align::Center) { ++made; }
    void showSubmenu(const std::string& submenu) override { shown += submenu + " "; }
    static inline int made = 0;
    static inline std::string shown;
};

TEST_F(ShellUITest, AMenuIsMadeAnewForAnotherWindowOrLanguage) {
    static int made = 0;
    ShellMenus::add("testmap", {.make = [](Shell&) { return ++made, runtime::make<NavMenu>(980, 580); }});
    const std::pair<double, const char*> cases[] = {{1.0, "en"}, {1.0, "en"}, {0.6, "en"}, {0.6, "el"}};
    for (const auto& [scale, language] : cases) {
        stage->resize(990 * scale, 658 * scale);
        GlobalStringResources::init({}, language);
        SystemLink::navigateTo("menu/testmap");
        step(100);
        dynamic_cast<NavMenu&>(*ui.getMenus()->childAt(0)).close();
        step(1000);
    }
    EXPECT_EQ(made, 3);
}

TEST_F(ShellUITest, BothBarsFollowTheWindowAndKeepWhatHeDoesThere) {
    stage->resize(990, 658);
    ui.showTopBar(true);
    step(1000);
    ui.getTopBar()->childByName("profileButton")->dispatchEvent(Event("click"));
    SystemLink::navigateTo("menu/throwables");
    stage->setFocus(&input);
    stage->typeText("Wait, I");
    step(1000);
    const auto words = [this] {
        return textsIn(*ui.getTopBar()) + textsIn(*ui.getBottomBar()) + textsIn(*ui.getMenus());
    };
    const std::string before = words();
    ASSERT_NE(before.find("YOU ARE AT"), std::string::npos) << before;
    for (const double scale : {0.6, 1.0}) {
        stage->resize(990 * scale, 658 * scale);
        step(1000);
        EXPECT_EQ(ui.getBottomBar()->height(), scale < 1 ? 60 : 46);
        EXPECT_EQ(words().find("YOU ARE AT") == std::string::npos, scale < 1) << words();
        EXPECT_NE(textsIn(*ui.getMenus()).find("My things"), std::string::npos) << "the open menu";
        EXPECT_TRUE(ui.getMoves()->getExpander().isOpen());
        EXPECT_EQ(ui.getMoves()->getExpander().height(), scale < 1 ? 320 : 240);
        EXPECT_EQ(stage->focus(), &input);
    }
    EXPECT_EQ(words(), before);
}

TEST_F(ShellUITest, AnOpenMenuWorksOnceTheWindowHasBeenDrawnSmaller) {
    stage->resize(990, 658);
    ui.showTopBar(true);
    step(1000);
    ui.getTopBar()->childByName("accountButton")->dispatchEvent(Event("click"));
    step(100);
    for (const double scale : {0.7, 0.6}) stage->resize(990 * scale, 658 * scale);  // within one frame
    step(1000);
    stage->click(Script::find(*stage, "help")->at);
    EXPECT_NE(textsIn(*ShellDialogContainer::getInstance()).find("Help pages"), std::string::npos);
}

TEST_F(ShellUITest, AQuestPointsAtTheDoorAlsoInAnotherWindow) {
    stage->resize(990, 658);
    ui.showTopBar(true);
    const auto door = stage2d()->addChild(make<Sprite>()), pointer = stage2d()->addChild(make<Sprite>());
    QuestHint::register_("place(104)", door.get());
    stage->resize(990 * 0.6, 658 * 0.6);
    step(100);
    EXPECT_EQ(QuestHint::placeHint(pointer, "place(104)"), door);
    door->removeFromParent();
    EXPECT_EQ(QuestHint::placeHint(pointer, "place(104)"), ui.getTopBar()->childByName("mainButton"));
    EXPECT_EQ(QuestHint::placeHint(pointer, "game(141)"), ui.getTopBar()->childByName("gamesButton"));
    EXPECT_EQ(QuestHint::placeHint(pointer, "profile(album)"), ui.getTopBar()->childByName("profileButton"));
}

struct JobSign : RoomObject3D, IQuestHintDisplay {
    bool placeHint(const Ref<DisplayObject>& hint, const std::string&) override { return bool(addChild(hint)); }
};

TEST_F(ShellUITest, AQuestsPointerIsAsLargeOnWhatStandsFarAway) {
    const auto quest = make<Quest>(7, kMarlo);
    quest->readFromMessage({{.id_ = 7, .name_ = "lamp", .title_ = "The lamp"}, {{.id_ = 1}}});
    QuestCache& mine = *QuestCache::getInstance(me);
    mine.addQuest(quest);
    mine.setActiveQuest(7);
    QuestHint::register_("job", ui.getTopBar());
    const auto pointer = make<QuestHintDisplay>(*stage2d());
    pointer->show("job");
    step(200);  // the room's things come later
    const auto sign = stage2d()->addChild(make<JobSign>());
    static_cast<DisplayObject&>(*sign).setScale(0.25);
    QuestHint::register_("job", sign.get());
    step(2000);
    ASSERT_TRUE(sign->childByName("questhint"));
    EXPECT_EQ(sign->childByName("questhint")->scaleX(), 4);
}

TEST_F(ShellUITest, AMenuOpensByTheNameThatItsFeatureEntered) {
    static bool fReady = false;
    const auto make = [](Shell&) -> Ref<NavMenu> { return runtime::make<NotingMenu>(); };
    ShellMenus::add("testmap", {.make = make});
    ShellMenus::add("testroom", {.make = make, .fReady = [] { return fReady; }, .fInDialogs = true, .fMadeAnew = true});
    shell()->showPopup(FS("Unsaid"), FS("Guests listen."));
    step(1000);
    SystemLink::navigateTo("menu/testmap?submenu=north");
    step(100);
    EXPECT_EQ(box(), "") << "he has read it";
    const auto* map = dynamic_cast<NotingMenu*>(ui.getMenus()->childAt(0));
    ASSERT_TRUE(map && map->isOpen());
    SystemLink::navigateTo("menu/testmap?submenu=south");
    step(100);
    EXPECT_EQ(NotingMenu::shown, "north south ");
    EXPECT_EQ(NotingMenu::made, 1);

    SystemLink::navigateTo("menu/testroom");
    EXPECT_EQ(NotingMenu::made, 1) << "it is not ready";
    EXPECT_NE(box(), "");
    fReady = true;
    ShellDialogContainer& dialogs = *ShellDialogContainer::getInstance();
    for (int times = 0; times < 2; ++times) {
        SystemLink::navigateTo("menu/testroom");
        step(100);
        ASSERT_TRUE(dialogs.numChildren() == 1 && TestWorld::fPaused);
        SystemLink::navigateTo("menu/testroom");
        EXPECT_EQ(NotingMenu::made, 2 + times) << "it is on the screen";
        dynamic_cast<NavMenu&>(*dialogs.childAt(0)).close();
        step(100);
        EXPECT_FALSE(dialogs.numChildren() || TestWorld::fPaused);
    }
}

TEST_F(ShellUITest, ATapBesideAnOpenMenuOnlyClosesIt) {
    ui.getMenus()->setScaleY(0.9);  // as above a phone's large bar
    stage->resize(1500, 658);
    for (const Point at : {Point{955, 640}, {1480, 300}, {20, 300}}) {
        ui.getMenus()->openMenu(make<DropDownMenu>());
        step(100);
        ASSERT_TRUE(ui.isMenuOpen());
        stage->click(at);
        step(1000);
        EXPECT_FALSE(ui.isMenuOpen()) << "it would lie on a friend's card, or stay in the next room";
    }
}

TEST_F(ShellUITest, ABarInAnotherLanguageKnowsWhatTheOldOneWasTold) {
    ui.createTopBar();
    for (int coins : {4000, 200}) {
        auto news = make<NamedValues>();
        news->set("hatchlings", coins);
        ui.updateTopBar(news);
    }
    ui.changeLocale("");
    ui.getTopBar()->showCoins();
    step(100);
    EXPECT_NE(textsIn(*ui.getMenus()).find("4,200"), std::string::npos) << textsIn(*ui.getMenus());
}

// A module that notes which of its parts is asked for.
struct NotingModule : Sprite, MenuModule {
    void gotoMenu(const std::string& submenu) override { shown += submenu + " "; }
    static inline std::string shown;
};

TEST_F(ShellUITest, ARowSaysSoonUntilItsModuleIsThere) {
    const auto rowsOfMainMenu = [this] {
        ui.createTopBar();
        ui.showTopBar(true);
        step(1000);
        ui.getTopBar()->childByName("mainButton")->dispatchEvent(Event("click"));
        step(100);
        return textsIn(*ui.getMenus());
    };
    Components::register_("partysystem", nullptr);
    EXPECT_NE(rowsOfMainMenu().find("Events|Soon|"), std::string::npos);
    Components::register_<NotingModule>("partysystem");
    EXPECT_EQ(rowsOfMainMenu().find("Events|Soon|"), std::string::npos);

    for (const char* part : {"wedding", "party_set"}) {
        SystemLink::navigateTo(std::string("menu/events?submenu=") + part);
        step(500);
        EXPECT_NE(NotingModule::shown.find(part), std::string::npos) << "at every opening";
        Container& dialogs = *ShellDialogContainer::getInstance();
        ASSERT_EQ(dialogs.numChildren(), 1);
        auto& menu = dynamic_cast<ModuleMenu&>(*dialogs.childAt(0));
        menu.childAt(menu.numChildren() - 2)->dispatchEvent(Event("close"));  // the module's own button
        step(100);
        EXPECT_EQ(dialogs.numChildren(), 0);
    }
    ShellPlayers::getMe()->shard = 3;
    Components::register_<NotingModule>("contestbrowser");
    SystemLink::navigateTo("menu/contest");
    step(500);
    EXPECT_EQ(ShellDialogContainer::getInstance()->numChildren(), 0) << "not in his part of the world";
}

TEST_F(ShellUITest, FeaturesHearNewsWhenTheShellHasTakenThemIn) {
    static std::vector<std::string> heard;
    ServerNews::add(MsgTag::kTagMessageCollectionChanged, [](Shell&, const MessageBody&) {
        throw std::runtime_error("a fault in one feature");
    });
    ServerNews::add(MsgTag::kTagMessageCollectionChanged, [](Shell&, const MessageBody& body) {
        heard.push_back(
            body.getString(Tag::kTagText) + " " + std::to_string(ShellPlayers::getMyState().rezuriDailyIncome));
    });
    tell(MsgTag::kTagMessageCollectionChanged, [](Message& message) {
        message.addString(Tag::kTagText, "income");
        message.addInteger(Tag::kDBCoinsPerDay, 35);
    });
    EXPECT_EQ(heard, std::vector<std::string>{"income 35"});
}

TEST_F(ShellUITest, TheMapLeadsToAnotherPlace) {
    const auto kept = make<PlacesMenu3>(Places::getPlace("arcadia-boardwalk-exterior"));
    PlacesMenu3& menu = *kept;
    stage2d()->addChild(kept);
    menu.open();
    int chosen = 0;
    menu.listen(NavMenu::MENU_SELECT, &menu, [&] { ++chosen; });
    const auto islandOf = [&](const char* name) { return dynamic_cast<PlacesIsland*>(menu.childByName(name)); };
    PlacesIsland *square = islandOf("arcadia-boardwalk-exterior"), *pier = islandOf("pier");
    ASSERT_TRUE(square && pier);
    EXPECT_TRUE(square->isEnabled());
    EXPECT_TRUE(pier->isEnabled());
    EXPECT_LT(pier->width(), square->width());
    // A finger on a small island means the island, wherever it lands there.
    step(1000);
    stage->click(pier->localToGlobal({pier->width() / 2, pier->height() / 2}));
    step(1000);
    EXPECT_EQ(chosen, 0);
    EXPECT_GT(pier->width(), square->width());
    PlaceTextButton* beach = pier->getEntry(Places::getPlaceID(Place::kPlaceBeach));
    ASSERT_TRUE(beach);
    const Rect row = beach->bounds(nullptr);
    stage->click({row.right() - 3, row.bottom() - 3});
    EXPECT_EQ(chosen, 1);
    EXPECT_EQ(menu.getSelectedPlace()->getName(), Place::kPlaceBeach);
    EXPECT_FALSE(menu.isOpen());
    menu.removeFromParent();
}

}  // namespace
}  // namespace zantalia
