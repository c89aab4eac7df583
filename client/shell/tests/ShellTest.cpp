#include "client/core/web/SystemLink.h"
#include "client/model/GroupInvite.h"
#include "client/model/ItemRecord.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/quests/QuestHint.h"
#include "client/shell/ModuleSlot.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellWorld.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/TextHelper.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

TEST_F(ShellTest, ConnectsAndHostsTheWorld) {
    ASSERT_TRUE(shell());
    EXPECT_EQ(notes(), "init arcadia-boardwalk-exterior; ");
    EXPECT_EQ(shell()->getUserId(), me);
    EXPECT_TRUE(world->person(me));
    ASSERT_TRUE(Pcache::playerMe());
    EXPECT_EQ(shell()->getMe(), Pcache::playerMe());
    EXPECT_GT(TestWorld::received, 0);
    EXPECT_EQ(shell()->getMessageHandler().getServer(), 1);
    EXPECT_TRUE(shell()->getServerTime());
    EXPECT_FALSE(Places::getPlace("cafe")->isLocked());
    EXPECT_EQ(NativeProperties::pctStoreGemSellbackRate * 100, localworld::rates().shops.paysBackPercent);
    EXPECT_EQ(NativeProperties::cdayMarketSaleLength, localworld::rates().market.days);
    EXPECT_TRUE(boxes.empty());
}

TEST_F(ShellTest, AnAddressIsAskedForUntilItIsOne) {
    auto shows = [&](const char* text) { return Script::find(*stage, text).has_value(); };
    auto tap = [&](const char* text) {
        ASSERT_TRUE(shows(text)) << text;
        stage->click(Script::find(*stage, text)->at);
        step(500);
    };
    shell()->showEmailVerifyPopup();
    step(500);
    tap("Send");
    EXPECT_TRUE(shows("That is no e-mail address."));
    tap("Close");
    tap("emailAddress");
    stage->typeText("mia@example.org");
    tap("Send");
    EXPECT_FALSE(shows("emailAddress"));
    EXPECT_TRUE(shows("A letter is on its way. Read it, and you are done."));
}

TEST_F(ShellTest, TestersChooseVariantsOfExperiments) {
    tell(MsgTag::kTagMessageGetActiveABTests, [](Message& m) {
        writeRecord(m.getBody(), TextNews{R"([{"id": 7, "name": "Reel speed", "variants": [{"id": 70, "name": "slow"},
            {"id": 71, "name": "fast", "resources": [{"class": "SlotMachineOptions"}]}]}])"});
    });
    for (const char* text : {"fast", "Save"}) {
        auto target = Script::find(*stage, text);
        ASSERT_TRUE(target) << text;
        stage->click(target->at);
    }
    auto stored = [](const char* key) { return ShellLocalStorage::read(key, ShellLocalStorage::Of::Everybody).text(); };
    EXPECT_EQ(stored("abtest_variant_ids"), "[71]");
    EXPECT_EQ(stored("abtest_resources"), R"([{"class":"SlotMachineOptions"}])");
}

struct Refusal {
    const char* room;
    int owner;
    const char* words;
};

TEST_F(ShellTest, RulesDecideWhoMayGoWhere) {
    Places::readFromXML(Xml::parse(R"(<Places><Districts>
        <District id="103" url="arcadia-boardwalk-exterior" lock="none"><Place id="104" url="cafe" lock="none"/></District>
        <District id="110" url="pier" lock="kPier"/>
        <District id="111" url="lounge" whoCanEnter="residents"/>
        <District id="112" url="later" future="true"/>
        <District id="113" url="far"/>
        <District id="200" url="condos/condo1" hasCondo="true"/></Districts></Places>)"));
    Places::updateLocks(LockedFeatures::kPier.getDbValue());
    localworld::Visitor neighbour(world, "neighbour");
    neighbour.signIn();
    Pcache::ensurePlayer({neighbour.id});
    step(300);
    notes();

    EXPECT_TRUE(shell()->gotoPlace({.room = "cafe", .owner = 5}));
    EXPECT_EQ(notes(), "switch cafe; ");
    EXPECT_EQ(Places::currentPlace(), Places::getPlace("cafe"));
    EXPECT_EQ(ShellLocalStorage::read("startDestination").text(), "cafe");

    EXPECT_TRUE(shell()->gotoPlace({.room = "condos/condo1", .owner = neighbour.id}));
    EXPECT_EQ(notes(), "switch condos/condo1 of " + std::to_string(neighbour.id) + "; ");
    EXPECT_EQ(ShellLocalStorage::read("startDestination").text(), "cafe");  // nobody starts in another's home
    ShellPlayers::setPlayerBlockingMe(neighbour.id, true);

    const Refusal refusals[] = {
        {"pier", 0, "opens when you reach level"},
        {"condos/condo1", neighbour.id, "does not want to see you"},
        {"lounge", 0, ""},
        {"later", 0, "The builders are still at it"},
        {"nowhere", 0, ""}};
    for (const Refusal& row : refusals) {
        EXPECT_FALSE(shell()->gotoPlace({.room = row.room, .owner = row.owner})) << row.room;
        EXPECT_EQ(notes(), "") << row.room;
        EXPECT_EQ(box().empty(), !*row.words) << row.room;
        EXPECT_NE(box().find(row.words), std::string::npos) << box();
    }
    EXPECT_EQ(Places::getPlace("lounge")->getUpsell(), "upsell");
    // Another server is asked first; what it refuses is not asked again.
    Places::getPlace("far")->setServer(2);
    EXPECT_FALSE(shell()->gotoPlace({.room = "far"}));
    tell(MsgTag::kTagMessageGoToServer, [](Message& m) { m.addInteger(Tag::kTagServer, 2); });
    EXPECT_EQ(notes(), "");
    EXPECT_NE(box().find("cannot be reached"), std::string::npos);
    // Whoever has gone elsewhere meanwhile stays there.
    EXPECT_FALSE(shell()->gotoPlace({.room = "far"}));
    EXPECT_TRUE(shell()->gotoPlace({.room = "cafe"}));
    notes();
    tell(MsgTag::kTagMessageGoToServer, [](Message& m) {
        m.addInteger(Tag::kTagServer, 2);
        m.addBoolean(Tag::kDBOnline, true);
    });
    EXPECT_EQ(notes(), "");
}

TEST_F(ShellTest, ADoorOpensForWhoeverBuysItsKey) {
    Places::readFromXML(Xml::parse(R"(<Places><Districts><District id="103" url="arcadia-boardwalk-exterior">
        <Place id="104" url="cafe" unlock="1" unlockitem="3003"/></District></Districts></Places>)"));
    notes();
    EXPECT_FALSE(shell()->gotoPlace({.room = "cafe"}));
    step(1000);
    for (const char* button : {"Buy it", "Buy", "Buy"}) {
        const auto target = Script::find(*stage, button);
        ASSERT_TRUE(target) << button << " is not in " << textsIn(*stage2d());
        stage->click(target->at);
        step(1500);
    }
    stage->click(Script::find(*stage, "Close")->at);
    step(1000);
    EXPECT_EQ(notes(), "");
    step(2000);
    EXPECT_EQ(notes(), "switch cafe; ");
}

TEST_F(ShellTest, LostConnectionsComeBackOrEndInADialog) {
    notes();
    MessageHandler::fAllowAutoReconnect = true;
    auto lose = [&] {
        world->person(me)->info->end("");
        step(100);
        shell()->getMessageHandler().checkInbox();  // waits for the connection
        step(5000);
    };
    lose();
    EXPECT_EQ(notes(), "disconnect; reconnect arcadia-boardwalk-exterior; ");
    ASSERT_TRUE(world->person(me));
    EXPECT_TRUE(world->person(me)->info);
    const auto coins = [] { return Pcache::playerMe()->money.to64(); };
    const std::int64_t before = coins();
    world->accounts().book(*world->accounts().find(me), "sale", 70, 0);  // and nobody could tell him
    lose();
    EXPECT_TRUE(world->person(me) && boxes.empty());
    EXPECT_EQ(coins(), before + 70);

    // A player who was sent away may find himself on another server.
    shell()->getMessageHandler().disconnect(true);
    notes();
    step(5000);
    EXPECT_EQ(notes(), "disconnect; reconnect arcadia-boardwalk-exterior anew; ");
    EXPECT_TRUE(world->person(me) && boxes.empty());

    MessageHandler::fAllowAutoReconnect = false;
    lose();
    EXPECT_EQ(boxes.size(), 1u);
}

TEST_F(ShellTest, TheNextPlayerFindsNothingOfTheLastOne) {
    int first = me;
    ShellPlayers::setPlayerBlockingMe(7, true);
    ShellPlayers::setUseridHelpingMe(8);
    shell()->setCurrentPlace("", "cafe", 0);
    world->person(me)->info->end("");
    step(100);  // the shell waits to come back
    shell()->getMessageHandler().keep(MsgTag::kTagMessageDropFriend, DropFriend(7));
    shell()->logout();
    EXPECT_NE(notes().find("cleanup"), std::string::npos);
    EXPECT_NE(Deeds::programBefore(), 0) << "what he did without a line waits for him";
    EXPECT_EQ(ShellConnection::world(), nullptr);
    step(40000);  // nobody has told the world that he signs out
    EXPECT_FALSE(world->person(first));

    signIn();
    ASSERT_NE(me, first);
    stage2d()->addChild(preloader);
    preloader->restart();
    step(3000);
    EXPECT_EQ(notes(), "init arcadia-boardwalk-exterior; ");
    EXPECT_EQ(Pcache::useridMe(), me);
    EXPECT_TRUE(world->person(me));
    EXPECT_FALSE(world->person(first));
    EXPECT_FALSE(Pcache::getPlayer(first) || ShellPlayers::isPlayerBlockingMe(7));
    EXPECT_EQ(ShellPlayers::useridHelpingMe(), 0);
    EXPECT_TRUE(boxes.empty());

    shell()->getMessageHandler().keep(MsgTag::kTagMessageDropFriend, DropFriend(7));
    shell()->logout();
    EXPECT_NE(Deeds::programBefore(), 0) << "the line may be dead already, and nobody knows";
}

TEST_F(ShellTest, ANoticeOfWhatWasAskedGoesWithTheAnswer) {
    constexpr int kTilly = 97005;
    const auto asked = [&](OpenQuestions::Matter what) {
        shell()->getDialogMessageBoxContainer().belongsTo(what, kTilly, *shell()->showPopup(FS("You asked"), FS("?")));
        EXPECT_NE(box(), "");
    };
    asked(OpenQuestions::Group);
    tell(MsgTag::kTagMessageGroup, [&](Message& m) { writeRecord(m.getBody(), GroupMembers{{{me}, {kTilly}}}); });
    EXPECT_EQ(box(), "");
    asked(OpenQuestions::Crew);
    tell(MsgTag::kTagMessageAcceptCrew, [](Message& m) { writeRecord(m.getBody(), AboutUser{kTilly}); });
    EXPECT_EQ(box(), "");
    asked(OpenQuestions::Group);
    tell(MsgTag::kTagMessageOnOffline, [](Message& m) { writeRecord(m.getBody(), OnOffline{kTilly, false}); });
    EXPECT_EQ(box(), "") << "he has gone";
}

TEST_F(ShellTest, AQuestionGoesWithWhateverEndsIt) {
    constexpr int kOdile = 97005;
    const auto hears = [&](MsgTag kind, const auto& record) {
        tell(kind, [&](Message& m) { writeRecord(m.getBody(), record); });
        step(1000);
    };
    const auto asksAlong = [&] {
        GroupNews invitation;
        invitation.userid = kOdile;
        invitation.fElsewhere = true;
        hears(MsgTag::kTagMessageInvite, invitation);
    };
    const auto asksForFriendship = [&] { hears(MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{kOdile}); };
    const auto leadsOn = [&](const char* place) {
        ShellPlayers::setGroup({kOdile});
        hears(MsgTag::kTagMessageFollowMe,
              Whereabouts{.userid = kOdile, .fOnline = true, .fJoin = true, .room = place, .name = place});
    };
    GroupNews over;
    over.userid = kOdile;
    const struct {
        const char* name;
        std::function<void()> asked, ends;
    } rows[] = {
        {"along: no more", asksAlong, [&] { hears(MsgTag::kTagMessageJoinReply, over); }},
        {"along: blocked", asksAlong, [&] { hears(MsgTag::kTagMessageBlocked, UserStatus{kOdile, true}); }},
        {"along: together", asksAlong, [&] { hears(MsgTag::kTagMessageGroup, GroupMembers{{{me}, {kOdile}}}); }},
        {"friends: they are", asksForFriendship,
         [&] { hears(MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{kOdile, true}); }},
        {"friends: she has gone", asksForFriendship,
         [&] { hears(MsgTag::kTagMessageOnOffline, OnOffline{kOdile, false}); }},
        {"follow: no group", [&] { leadsOn("cafe"); }, [&] { tell(MsgTag::kTagMessageLeaveGroup, [](Message&) {}); }},
    };
    for (const auto& row : rows) {
        row.asked();
        EXPECT_NE(box(), "") << row.name;
        row.ends();
        EXPECT_EQ(box(), "") << row.name;
        ShellPlayers::setPlayerBlockingMe(kOdile, false);
    }
    leadsOn("cafe");
    leadsOn("pier");
    EXPECT_NE(box().find("Gull Pier"), std::string::npos) << "they have gone on: " << box();
    OpenQuestions::over(OpenQuestions::Follow);
    const RoomDetails second{{Tag::kTagLevel, Types::INTEGER, 2}};
    shell()->setCurrentPlace("", "cafe", 0, second);
    leadsOn("cafe");
    EXPECT_EQ(box(), "") << "he is on his way there himself";
    hears(MsgTag::kTagMessageTownStatus, TownStatus{.room = "cafe", .details = second});
    shell()->setCurrentPlace("", "cafe", 0, {});  // he chooses the place again, and stays in that room
    hears(MsgTag::kTagMessageTownStatus, TownStatus{.room = "cafe", .details = second});
    leadsOn("cafe");
    EXPECT_NE(box().find("another room: The Moon & Kettle"), std::string::npos) << box();
}

TEST_F(ShellTest, ATheatreKeepsItsNameWhenTheBarsAreMadeAnew) {
    constexpr int kMusic = 10502;
    shell()->setCurrentPlace("", "sideshow", 0, {{Tag::kTagCategory, Types::STRING, std::string("Music")}});
    shell()->getUI().changeLocale("");
    EXPECT_EQ(Places::currentPlace()->getID(), kMusic);
}

// As when a door opens, or somebody has said yes, and there is a moment to read that.
TEST_F(ShellTest, WhoHasSignedOutGoesNowhere) {
    const Ref<Shell> left(shell());
    shell()->logout();
    EXPECT_FALSE(left->gotoPlace({.room = "cafe"}));
}

TEST_F(ShellTest, SomebodysCardIsThereBeforeHisOwnRecord) {
    const Ref<Player> me(Pcache::playerMe());
    Pcache::reset();
    Pcache::ensureInit();
    Pcache::hold(make<Player>(97001, "Marlo Quince"));
    shell()->showDialog("gift", 97001);
    step(1000);
    EXPECT_FALSE(labelled(*stage2d(), "shell.gift"));
    Pcache::hold(me);
    step(1000);
    EXPECT_TRUE(labelled(*stage2d(), "shell.gift"));
}

TEST_F(ShellTest, HeIsAskedAboutWhoseCardHeHasTappedLast) {
    const std::pair<int, const char*> people[] = {{97001, "Marlo Quince"}, {97003, "Ebba Sorrel"}};
    for (const auto& [id, name] : people) {
        Pcache::hold(make<Player>(id, name));
        shell()->showDialog("block", id);
    }
    step(1000);
    const std::string all = textsIn(*stage2d());
    EXPECT_EQ(all.find("What about Marlo Quince?"), std::string::npos) << all;
    EXPECT_NE(all.find("What about Ebba Sorrel?"), std::string::npos) << all;
}

TEST_F(ShellTest, WhetherARoomIsFullIsAnsweredAlsoWithoutItsName) {
    world->on(MsgTag::kTagMessageRoomFull, [](localworld::Connection& by, const Message& asked) {
        by.answer(asked, SretvalRoomFull{Kserror::Missing});
    });
    Kserror answer;
    const auto hear = [&](const SretvalRoomFull& reply) { answer = reply.kserror; };
    shell()->requestRoomFull(Long(0, 1), 2, me, {shell(), hear});
    step(1000);
    EXPECT_EQ(answer, Kserror::UnexpectedError);
}

// The bars wait for files of their own, and he sees the room's door.
TEST_F(ShellTest, WhoIsFasterThanTheBarsGoesOnAllTheSame) {
    shell()->restart();
    for (int i = 0; i < 100 && !shell()->gotoPlace({.room = "cafe"}); ++i) step(10);
    EXPECT_FALSE(shell()->getExtras());
    EXPECT_NE(notes().find("switch cafe"), std::string::npos);
}

// As after linking an account: once the player has read that, everything loads anew. Not when he leaves, though.
TEST_F(ShellTest, WhoLeavesMayHaveABoxOpenThatBeginsAnew) {
    const auto linked = [] {
        auto box = make<DialogMessageBox>(FS("Linked"), FS("All of it comes along."));
        box->listen("close", box.get(), [] { SystemLink::navigateTo("reset"); });
        box->showModal();
        return box;
    };
    const Weak<Shell> first(shell());
    linked()->close();
    step(3000);
    EXPECT_NE(shell(), first.get());
    EXPECT_TRUE(world->person(me));
    linked();
    shell()->logout();
    step(40000);
    EXPECT_FALSE(world->person(me));
}

TEST_F(ShellTest, OneDialogAtATimeOverAWorldThatStandsStill) {
    ShellDialogContainer& layer = *ShellDialogContainer::getInstance();
    auto first = make<Sprite>(), second = make<Sprite>();
    layer.addChildCentered(first);
    EXPECT_TRUE(TestWorld::fPaused);
    layer.addChild(second);
    EXPECT_TRUE(TestWorld::fPaused);
    EXPECT_EQ(layer.numChildren(), 1);
    EXPECT_EQ(layer.getPrevious(), first.get());
    layer.removeChild(second);
    EXPECT_FALSE(TestWorld::fPaused);
    EXPECT_EQ(layer.numChildren(), 0);

    auto& room = dynamic_cast<Sprite&>(*shell()->getWorld().worldClient());
    DrawUtils::fillRect(room.graphics(), -300, 0, 1600, 658, 0);
    stage->resize(1500, 658);
    const auto takesTaps = [&] { return stage->objectAt({1480, 300}) == &room; };
    EXPECT_TRUE(takesTaps());
    auto page = make<Sprite>();
    DrawUtils::fillRect(page->graphics(), 0, 0, 990, 500, 0);
    layer.addChild(page);
    EXPECT_FALSE(takesTaps()) << "he would leave by a door beside it";
    layer.removeChild(page);
    EXPECT_TRUE(takesTaps());

    // Answers to a window that is kept would find nobody any more.
    auto replaced = make<Sprite>();
    const Weak<Sprite> kept(replaced);
    layer.addChild(std::exchange(replaced, nullptr));
    layer.addChild(page);
    EXPECT_TRUE(kept);
    shell()->logout();
    EXPECT_FALSE(kept);
}

TEST_F(ShellTest, WhoWritesGoesOnWhenSomethingElseCloses) {
    const auto line = make<TextField>();
    line->setType(TextField::Type::Input);
    for (const bool fDrawer : {true, false}) {
        ShellDialogContainer& layer = *ShellDialogContainer::getInstance();
        const auto gone = make<SpriteModal>();
        fDrawer ? layer.addChildCentered(gone) : gone->showModal();
        stage2d()->addChild(line);
        stage->setFocus(line.get());
        gone->close();
        EXPECT_EQ(stage->focus(), line.get()) << fDrawer;
        line->removeFromParent();
    }
}

TEST_F(ShellTest, LettersFollowTheWindow) {
    for (const double scale : {0.6, 1.0}) {
        stage->resize(990 * scale, 658 * scale);
        EXPECT_EQ(Kbutton::Standard()->textformat->size, TextHelper::legible(12)) << scale;
        EXPECT_EQ(Kradio::Standard().textformatLabel.size, TextHelper::legible(12)) << scale;
    }
}

TEST_F(ShellTest, AWindowThatFailsKeepsNobodyFromLeaving) {
    struct Broken : SpriteModal {
        void close() override { nobody->close(); }
        Ref<SpriteModal> nobody;
    };
    struct Whole : SpriteModal {
        void close() override { SpriteModal::close(), fClosed = true; }
        bool fClosed = false;
    };
    ShellDialogContainer& layer = *ShellDialogContainer::getInstance();
    auto below = make<Whole>(), next = make<Whole>();
    below->showModal();
    make<Broken>()->showModal();
    layer.addChildCentered(make<Broken>());
    layer.addChildCentered(next);
    EXPECT_EQ(layer.numChildren(), 1);
    layer.removeChild(next);
    EXPECT_FALSE(TestWorld::fPaused) << "the next window still counts";
    layer.addChildCentered(make<Broken>());
    bool fLeft = false;
    stage->listen("logout", stage, [&] { fLeft = true; });
    shell()->logout();
    EXPECT_TRUE(fLeft);
    EXPECT_TRUE(below->fClosed);
}

TEST_F(ShellTest, ModulesLoadOnceAndFailQuietly) {
    static int made = 0;
    Components::register_("profile", [] {
        ++made;
        return make<Sprite>();
    });
    auto profile = make<ModuleSlot>("profile"), missing = make<ModuleSlot>("missing");
    int ready = 0;
    ModuleSlot::Ready onReady(this, [&](DisplayObject&) { ++ready; });
    profile->use(onReady);
    profile->use(onReady);
    EXPECT_TRUE(ShellResources::isLoadingBarVisible());
    step(100);
    EXPECT_EQ(made, 1);
    EXPECT_EQ(ready, 2);
    missing->use(onReady);
    step(100);
    EXPECT_EQ(ready, 2);
    EXPECT_FALSE(ShellResources::isLoadingBarVisible());
}

TEST_F(ShellTest, AssetsComeOrTheirAbsenceIsTold) {
    int came = 0, failed = 0;
    ShellResources::Loaded loaded(this, [&](const Ref<DisplayObject>& asset) { ++(asset ? came : failed); });
    auto there = ShellResources::getExternalAsset(
        Interface::imagePathOffset() + "i/world/arcadia-boardwalk-exterior/50-lamp.svg", loaded);
    auto missing = ShellResources::getExternalDialog("none.svg", loaded);
    step(500);
    EXPECT_EQ(came, 1);
    EXPECT_EQ(failed, 1);

    // One that the server can't give just now comes a moment later.
    int asked = 0;
    world->on("/image/busy.svg", [&](const HttpQuery&) {
        constexpr const char* kPicture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>)";
        return ++asked < 4 ? HttpReply(503, "") : HttpReply(200, kPicture, "image/svg+xml");
    });
    auto busy = ShellResources::getExternalAsset(Interface::imagePathOffset() + "busy.svg", loaded);
    step(5000);
    EXPECT_EQ(came, 2);
    EXPECT_EQ(failed, 1);
}

TEST_F(ShellTest, WhispersReachOnlyWhoWantsThem) {
    auto whisper = [&](int from) {
        notes();
        tell(MsgTag::kTagMessageWhisperChat,
             [&](Message& m) { writeRecord(m.getBody(), WhisperChat{.userid = from, .to = me, .text = "hello"}); });
        return notes();
    };
    EXPECT_EQ(whisper(42), "whisper of 42; ");
    EXPECT_EQ(whisper(me), "whisper of 0; ");  // the room shows no bubble for it
    shell()->blockUser(42, true);
    EXPECT_EQ(whisper(42), "whisper of 0; ");
}

// The prize centre is told of the last level again, and no more coins come with that.
TEST_F(ShellTest, CoinsOfALevelAreToldOnce) {
    const auto isTold = [&](int level) {
        constexpr double kIsRead = 20000;
        const LevelUp news{.userid = me, .level = level, .coins = 40};
        tell(MsgTag::kTagMessageLevelUp, [&](Message& m) { writeRecord(m.getBody(), news); });
        const bool fTold = labelled(*stage2d(), "Level " + std::to_string(level) + "!");
        step(kIsRead);
        return fTold;
    };
    EXPECT_FALSE(isTold(1)) << "she came with that one";
    EXPECT_TRUE(isTold(2));
    EXPECT_FALSE(isTold(2));
    EXPECT_TRUE(isTold(3));
}

// The town may have kept it for him.
TEST_F(ShellTest, WhatIsToldBeforeThereIsAScreenIsShownThere) {
    shell()->getUI().destroy();
    tell(MsgTag::kTagMessageToast, [](Message& m) { writeRecord(m.getBody(), TextNews{"Your crab came in first."}); });
    shell()->getUI().create();
    shell()->getUI().showTopBar(true);
    step(1000);
    EXPECT_TRUE(labelled(*stage2d(), "Your crab came in first."));
}

TEST_F(ShellTest, LinksLeadSomewhere) {
    QuestHint::reset();  // other tests have told it where people are
    notes();
    const std::pair<const char*, bool> links[] = {
        {"place/cafe?owner=0", true},  {"/place/cafe", false}, {"nonsense", false},           {"shop/irl", true},
        {"party?placeid=9999", false}, {"hidechat", true},     {"photo?rect=-5,0,0,0", true}, {"dialog/none", true}};
    for (const auto& [link, fTaken] : links) EXPECT_EQ(SystemLink::navigateTo(link), fTaken) << link;
    EXPECT_EQ(notes(), "switch cafe; ");
    SystemLink::navigateTo("npc?userid=97001");  // who knows where he is?
    EXPECT_EQ(notes(), "");
    ShellPlayers::setPlayersInRoom({}, {97001}, {});
    SystemLink::navigateTo("npc?userid=97001");
    EXPECT_EQ(notes(), "switch cafe; ");
    ShellPlayers::setPlayersInRoom({}, {}, {});
}

TEST_F(ShellTest, LinksFromOutsideOnlyLead) {
    std::string heard;
    const auto receiver = make<NamedValues>();
    SystemLink::addHandler({receiver, [&](const std::string& link, const LinkParameter&) {
                                heard += link + "; ";
                                return true;
                            }});
    for (const char* link : {"logout", "reset?a=b", "questevent/dance()", "coins?amount=5000", "toaster?link=logout"}) {
        shell()->openScreen(link);
    }
    EXPECT_EQ(heard, "");
}

}  // namespace
}  // namespace zantalia
