#include "client/world/tests/WorldClientTest.h"

#include "client/avatar/ClothingManager.h"
#include "client/chat/ChatBubble.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/model/CacheFriends.h"
#include "client/model/GroupInvite.h"
#include "client/model/Hotelfloor.h"
#include "client/model/Pcache.h"
#include "client/model/RoomMessages.h"
#include "client/quests/CrewDialog.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestManager.h"
#include "client/quests/QuestMessages.h"
#include "client/shell/Places.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/DanceOff.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldSounds.h"
#include "localworld/Accounts.h"
#include "localworld/Catalogue.h"
#include "runtime/LoadEvents.h"
#include "runtime/Network.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

using namespace runtime;

TEST_F(WorldClientTest, ThePlayerArrivesAmongTheInhabitants) {
    arrive();
    EXPECT_EQ(room(), kPlaza);
    ASSERT_TRUE(world->getMe());
    EXPECT_EQ(world->getMe()->getUserID(), me);
    EXPECT_EQ(world->getPeople().size(), 5u);
    EXPECT_TRUE(world->getRoom()->canMoveTo(world->getMe()->getPosition()));
    EXPECT_EQ(shell->shown, 1);
    for (const Ref<WorldPerson>& person : world->getPeople()) EXPECT_TRUE(person->isLoaded()) << person->getName();

    const ChatBubble& words = *world->getMe()->getChatBubble();
    world->getMe()->showBubble("Come along!", ChatBubble::kChatTypeNormal);
    const double spoken = words.x();
    const Position at = world->getMe()->getPosition();
    world->getMe()->walkMeTo(Position(at.a + 100, at.b));
    step(2000);
    EXPECT_GT(words.x(), spoken + 20) << "they go along";
}

// All that he had on was for a time, and that is over.
TEST_F(WorldClientTest, WhoWouldComeBareWearsWhatHeFallsBackOn) {
    localworld::Visitor before(server);
    before.id = me;
    before.session = Interface::sessionID();
    before.enter();
    before.say(before.town, MsgTag::kTagMessageSaveDefaultOutfit, Nothing());
    for (const localworld::Owned& thing : server->accounts().owned(me)) {
        if (thing.item->fClothes()) server->accounts().setStatus(me, thing.rank, "c");
    }
    before.loseLines();
    arrive();
    ASSERT_TRUE(world->getMe());
    const ClothingItem* trousers = world->getMe()->getClothingManager()->getClothingItemWornAtLocation("bott");
    EXPECT_TRUE(trousers && !trousers->isUnderwear());
}

TEST_F(WorldClientTest, GoesToAnotherRoomAndBack) {
    arrive();
    world->requestRoom("cafe");
    step(5000);
    EXPECT_EQ(room(), "cafe");
    EXPECT_EQ(server->person(me)->room()->plan().path, "cafe");
    world->requestRoom("back");
    step(5000);
    EXPECT_EQ(room(), kPlaza);
    EXPECT_GT(world->getPeople().size(), 1u);
}

TEST_F(WorldClientTest, MusicWaitsForThePeople) {
    const auto isHere = [](auto& person) { return person->isLoaded(); };
    arrive();
    world->requestRoom("cafe");
    while (world->isRoomShown()) step(50);
    while (room().empty()) {
        for (const bool fOn : {false, true}) WorldSounds::setEnabled(fOn);  // as it is read after signing in
        step(50);
    }
    EXPECT_FALSE(world->getRoom()->isSoundEnabled());
    EXPECT_FALSE(std::ranges::all_of(world->getPeople(), isHere));
    while (!world->getRoom()->isSoundEnabled()) step(50);
    EXPECT_TRUE(std::ranges::all_of(world->getPeople(), isHere));
    EXPECT_TRUE(world->getRoom()->isSoundPlaying("ambience"));
}

TEST_F(WorldClientTest, WhoComesInStandsBesideTheOthers) {
    localworld::Visitor host(server, "another device");
    host.signIn();
    host.enter("condos/condo1", host.id);
    arrive();
    for (int times = 0; times < 5; ++times) {
        world->switchRoom({.room = "condos/condo1", .owner = host.id});
        step(5000);
        ASSERT_EQ(room(), "condos/condo1");
        const auto his = server->person(host.id)->at(), mine = server->person(me)->at();
        EXPECT_TRUE(std::abs(his.x - mine.x) >= 149 || std::abs(his.y - mine.y) >= 399) << his.x << " " << mine.x;
        EXPECT_NEAR(mine.x, world->getMe()->getPosition().a, 1);
        world->requestRoom(kPlaza);
        step(5000);
    }
}

// From a link with his name, in the room where the player is, too.
TEST_F(WorldClientTest, WhoAsksForSomebodyArrivesBesideHim) {
    arrive();
    for (const int npc : {97001, 97003, 97001}) {
        if (room() == kPlaza && npc == 97003) world->requestRoom("cafe");
        step(5000);
        world->switchRoom({.room = kPlaza, .from = "npc" + std::to_string(npc)});
        step(5000);
        const Position his = world->getPerson(npc)->getPosition();
        const auto mine = server->person(me)->at();
        EXPECT_NEAR(mine.x, his.a, 301) << npc;
        EXPECT_NEAR(mine.x, world->getMe()->getPosition().a, 1);
    }
    for (int times = 0; times < 10; ++times) {
        world->getPerson(97001)->setPosition({-300, 850, 0});
        world->switchRoom({.room = kPlaza, .from = "npc97001"});
        step(2000);
        EXPECT_FALSE(world->getRoom()->hides(world->getMe()->getPosition())) << "behind the fountain";
    }
}

TEST_F(WorldClientTest, OfTwoWhoComeInTogetherOneStepsAside) {
    localworld::Visitor friendly(server, "another device");
    friendly.signIn();
    friendly.enter();
    arrive();
    ASSERT_GT(friendly.id, me);
    world->requestRoom("cafe");
    for (int i = 0; i < 100 && server->person(me)->room()->plan().path != "cafe"; ++i) step(50);
    step(100);
    friendly.say(friendly.town, *messageWith(MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"}));
    friendly.stand(server->person(me)->at());
    step(3000);
    const auto his = server->person(friendly.id)->at(), mine = server->person(me)->at();
    EXPECT_GE(std::abs(his.x - mine.x), 149);
}

TEST_F(WorldClientTest, InACrowdNobodyStandsInHisFriend) {
    const std::string small = "districts/pier/the_races";
    arrive();
    world->requestRoom(small);
    for (int i = 0; i < 100 && server->person(me)->room()->plan().path != small; ++i) step(50);
    step(100);
    const auto entry = server->person(me)->at();
    std::deque<localworld::Visitor> crowd;
    for (const double away : {0, 200, -200, 400, -400, 600, -600}) {
        localworld::Visitor& one = crowd.emplace_back(server, std::to_string(away));
        one.signIn();
        one.enter(small);
        one.stand({entry.x + away, entry.y});
    }
    step(5000);
    EXPECT_GE(std::abs(server->person(me)->at().x - entry.x), 49);
    crowd[0].heard.clear();
    step(5000);
    for (const Ref<Message>& heard : crowd[0].heard) {
        if (heard->getTag() == MsgTag::kTagMessageMove) EXPECT_NE(readRecord<MoveNews>(*heard).userid, me);
    }
}

// Names lie below each other; there is no room for that above the bar.
TEST_F(WorldClientTest, AtTheFrontOfTheRoomBothNamesCanBeRead) {
    localworld::Visitor friendly(server, "another device");
    friendly.signIn();
    friendly.enter();
    arrive();
    const double front = 150;
    world->getMe()->standAt({-500, front, 0});
    world->getPerson(friendly.id)->standAt({-400, front, 0});
    step(2000);
    const auto& names = world->getRoom()->getNames().children();
    const Rect mine = names.back()->bounds(stage.get());
    for (const Ref<DisplayObject>& name : names) {
        if (name == names.back() || !name->visible()) continue;
        EXPECT_FALSE(name->bounds(stage.get()).intersects(mine));
    }
}

TEST_F(WorldClientTest, OnASlowLineHeStandsWhereHeSaysThatHeDoes) {
    arrive();
    const Position place = world->getMe()->getPosition();
    world->removePerson(me);
    localworld::Person& unheard = *server->person(me);
    unheard.put({71, 207});
    unheard.room()->peopleChanged();
    step(3000);
    ASSERT_TRUE(world->getMe());
    EXPECT_NEAR(world->getMe()->getPosition().a, place.a, 1);
}

// Else a friend who comes along stands in the next room where she stood in this one.
TEST_F(WorldClientTest, WhomARoomTellsOfThatHeHasLeftSinceIsNotInTheNext) {
    arrive();
    server->on(MsgTag::kTagMessageChangeRoom, [](localworld::Connection&, const Message&) {});  // a slow line
    world->requestRoom("cafe");
    step(5000);
    world->requestRoom("districts/beat_street/battle_station");
    WorldMessageHandler& handler = *world->getMessageHandler();
    handler.handleMessage(*messageWith(MsgTag::kTagMessageTownStatus, TownStatus{.room = "cafe"}));
    server->person(me)->room()->peopleChanged();
    step(1);
    EXPECT_EQ(world->getPeople().size(), 1u);
}

TEST_F(WorldClientTest, ACardOpensOnTheSideWhereNothingHidesIt) {
    arrive();
    WorldPerson& who = *world->getMe();
    const double head = who.getHeadBounds(stage2d())->center().x;
    const auto chat = stage2d()->addChild(make<Sprite>());
    for (const bool fOpen : {false, true}) {
        if (fOpen) {
            chat->graphics().beginFill(0);
            chat->graphics().drawRect(head, 0, 990, 658);
        }
        auto card = make<Sprite>();
        card->graphics().beginFill(0);
        card->graphics().drawRect(0, 0, 220, 200);
        who.attachMiniprofile(card);
        EXPECT_EQ(who.getCardBounds()->x < head, fOpen);
    }
    // Neither side of him has room: it lies over him rather than behind what hides his left.
    constexpr double kGoods = 380, kWide = 600;
    chat->graphics().clear();
    chat->graphics().beginFill(0);
    chat->graphics().drawRect(0, 0, kGoods, 658);
    auto wide = make<Sprite>();
    wide->graphics().beginFill(0);
    wide->graphics().drawRect(0, 0, kWide, 200);
    who.attachMiniprofile(wide);
    EXPECT_GE(who.getCardBounds()->x, kGoods);
}

// A phone shows more than the stage: the room to its ends, and all that stands there takes taps.
TEST_F(WorldClientTest, AWideWindowShowsTheRoomToItsEndsAndDoorsOpenThere) {
    constexpr double kFromSide = 60, kFloor = 560, kNear = 20;
    arrive();
    stage->resize(1500, 658);
    const Rect window = SpriteStage2d::window();
    const auto tap = [this](Point at) { stage->click(stage2d()->localToGlobal(at)); };
    struct End {
        const char *door, *leadsTo;
        double side;
    };
    for (const End& end : {End{"cafe", "cafe", window.x}, {"playhouse", "sideshow_menu", window.right()}}) {
        const bool fLeft = end.side < 0;
        Room& square = *world->getRoom();
        const auto placeOf = [&](Point at) { return SpriteStage2d::mapCoordToLocal(&square, at).x; };
        const Point floor{end.side + (fLeft ? kFromSide : -kFromSide), kFloor};
        const double tapped = placeOf(floor);
        tap(floor);
        step(12000);
        EXPECT_NEAR(placeOf(world->getMe()->getStagePosition()), tapped, kNear);
        EXPECT_NEAR(placeOf({end.side, 0}), (fLeft ? -1 : 1) * square.width() / 2, 1) << "it ends elsewhere";

        const Point door = square.getItemByName(end.door)->bounds(stage2d()).center();
        EXPECT_TRUE(door.x < 0 || door.x > SpriteStage2d::designWidth) << end.door;
        tap(door);
        step(12000);
        EXPECT_EQ(room(), end.leadsTo);
        world->requestRoom(kPlaza);
        step(8000);
    }
    // The window gets narrower while he stands at its side.
    tap({window.x + kFromSide, kFloor});
    step(12000);
    EXPECT_LT(world->getMe()->getStagePosition().x, 0);
    stage->resize(990, 658);
    step(3000);
    EXPECT_GT(world->getMe()->getStagePosition().x, 0);
}

TEST_F(WorldClientTest, HeComesWhollyIntoSightOrTheRoomStays) {
    constexpr int kBeside = 100, kBeyond = 2000;
    arrive();
    const auto seenAt = [this] { return int(world->getMe()->getStagePosition().x); };
    for (const auto& [way, moved] : {std::pair{kBeside, kBeside}, {kBeyond, 0}, {-kBeside, -kBeside}}) {
        const int before = seenAt(), wanted = before - way;
        world->getShellInterface().putCharacterAt(wanted, wanted);
        EXPECT_NEAR(before - seenAt(), moved, 1) << way;
    }
}

TEST_F(WorldClientTest, ALostConnectionComesBackByItself) {
    arrive();
    Position place = world->getMe()->getPosition();
    std::string news;
    for (const char* type : {WorldEvent::REVEAL, WorldEvent::RETURN, WorldEvent::USER_ENTER})
        world->getInterface()->listen(type, stage.get(), [&news, type] { news += type; });
    world->getInterface()->enableMouse(false);
    server->person(me)->town->end("");
    step(100);
    EXPECT_FALSE(world->getMessageHandler()->isConnected());
    world->getMessageHandler()->keep(MsgTag::kTagMessageChat, RoomChat{.text = "still here"});
    std::string heard;
    server->onDeed("say", [&](localworld::Person&, const std::string& line) { heard += line; });
    step(4000);
    ASSERT_TRUE(world->getMessageHandler()->isConnected());
    EXPECT_EQ(heard, "still here");
    EXPECT_EQ(news, "return");
    EXPECT_FALSE(world->getPeople().back()->touchable()) << "an add-on had switched that off";
    EXPECT_EQ(world->getPeople().size(), 5u);
    EXPECT_EQ(world->getMe()->getPosition(), place);
    EXPECT_NEAR(server->person(me)->at().x, place.a, 1);  // it counts in whole steps

    MessageHandler::fAllowAutoReconnect = false;
    server->person(me)->town->end("");
    step(10000);
    EXPECT_FALSE(world->getMessageHandler()->isConnected());
    EXPECT_EQ(boxes, 1);
}

TEST_F(WorldClientTest, AShortLossLeavesHimWhereHeIsInAHome) {
    constexpr int kHost = 97007;
    arrive();
    world->switchRoom({.room = "condos/condo1", .owner = kHost});
    step(8000);
    const Ref<Player> host = make<Player>(kHost, "Nella Fig");  // her record comes after him
    host->hotelfloorCurrent = &Hotelfloor::fromDbvalue(1);
    Pcache::hold(host);
    bool fStays = false;
    world->getInterface()->listen(WorldEvent::RETURN, stage.get(), [&fStays] { fStays = true; });
    world->reconnect(nullptr, false);  // as the shell says once it is back itself
    step(4000);
    EXPECT_TRUE(fStays) << "else he comes in anew, at the door";
}

TEST_F(WorldClientTest, HisLastWordsAreHeardWhereHeSaidThem) {
    arrive();
    std::string heard;
    server->onDeed(
        "say", [&](localworld::Person& who, const std::string& line) { heard += line + " " + who.room()->path(); });
    server->person(me)->town->end("");
    step(100);
    world->getMessageHandler()->keep(MsgTag::kTagMessageChat, RoomChat{.text = "Good night!"});
    world->requestRoom("cafe");
    shell->heard.clear();
    for (int i = 0; i < 120 && shell->shown < 2; ++i) step(100);
    EXPECT_EQ(std::ranges::count(shell->heard, MsgTag::kTagMessageTownStatus), 1) << "he isn't back on the square";
    EXPECT_EQ(heard, "good night! " + std::string(kPlaza));
    EXPECT_EQ(room(), "cafe");
    EXPECT_EQ(server->person(me)->room()->path(), "cafe");

    server->person(me)->town->end("");
    step(100);
    world->requestRoom(kPlaza);
    int time = 0;
    for (; time < 10000 && server->person(me)->room()->path() != kPlaza; time += 100) step(100);
    EXPECT_LT(time, 3000) << "they were heard: he goes on at once";
}

TEST_F(WorldClientTest, WhatHeSaidAtSomebodysHomeIsNotForTheSquare) {
    localworld::Visitor host(server, "another device");
    host.signIn();
    host.enter("condos/condo1", host.id);
    arrive();
    world->switchRoom({.room = "condos/condo1", .owner = host.id});
    step(5000);
    bool fHeard = false;
    server->onDeed("say", [&](localworld::Person&, const std::string&) { fHeard = true; });
    server->person(me)->town->end("");
    step(100);
    world->getMessageHandler()->keep(MsgTag::kTagMessageChat, RoomChat{.text = "Between you and me..."});
    host.say(host.info, MsgTag::kTagMessageBlockRequest, UserStatus{me, true});
    step(12000);
    EXPECT_EQ(server->person(me)->room()->path(), kPlaza);
    EXPECT_FALSE(fHeard);
}

TEST_F(WorldClientTest, ARoomThatIsNotThereLeadsBack) {
    arrive();
    world->requestRoom("nowhere");
    step(8000);
    EXPECT_EQ(room(), kPlaza);
    EXPECT_EQ(world->getHistory().getCurrentPlace()->room(), kPlaza);
    EXPECT_TRUE(world->getMe()->isLoaded());
}

TEST_F(WorldClientTest, TheLastWishCounts) {
    arrive();
    world->requestRoom("cafe");
    step(1500);
    world->requestRoom(kPlaza);
    step(900);
    world->requestRoom("cafe");
    step(5000);
    EXPECT_EQ(room(), "cafe");
    EXPECT_EQ(server->person(me)->room()->plan().path, "cafe");
    EXPECT_EQ(world->getHistory().getPreviousPlace()->room(), kPlaza);
}

TEST_F(WorldClientTest, WhoSignsOutOnHisWayHearsTheFrontPage) {
    arrive();
    world->requestRoom("cafe");
    step(100);
    world->cleanup();
    bool fPlays = false;
    const auto play = [&fPlays](const Ref<Sound>&, int) {
        fPlays = true;
        return Ref<SoundChannel>();
    };
    Musicman::pushAndPlayMusic("front page", nullptr, 1, {shell, play});
    EXPECT_TRUE(fPlays);
}

TEST_F(WorldClientTest, WhatBelongsToARoomWhereHeNeverCameHearsNothingOfTheNext) {
    arrive();
    world->requestRoom("cafe");
    bool fHeard = false;
    world->getInterface()->listen(WorldEvent::ROOM_LOADED, stage.get(), [&] { fHeard = true; });
    world->requestRoom("pier");
    step(5000);
    EXPECT_EQ(room(), "pier");
    EXPECT_FALSE(fHeard);
}

// Everybody shall see the prize before the shell tells of it.
TEST_F(WorldClientTest, WhileADigIsAnsweredNewsComeLater) {
    arrive();
    WorldShellInterface& interface = world->getShellInterface();
    const auto send = [&] { interface.sendToShell(*Message::makeMessage(MsgTag::kTagMessageTownStatus)); };
    shell->heard.clear();
    interface.holdBack();
    send();
    step(4000);
    send();
    interface.stopHolding();
    send();
    const auto count = [&] { return std::ranges::count(shell->heard, MsgTag::kTagMessageTownStatus); };
    EXPECT_EQ(count(), 1);
    step(6500);
    EXPECT_EQ(count(), 2);
    step(4000);
    EXPECT_EQ(count(), 3);
}

TEST_F(WorldClientTest, EchoesCarryNoOrders) {
    arrive();
    WorldMessageHandler& handler = *world->getMessageHandler();
    const Ref<Message> order = messageWith(MsgTag::kTagMessageTownStatus, TownStatus{"cafe"});
    handler.echoMessage(*order);
    const Ref<Message> echo = messageWith(MsgTag::kTagMessageEcho, Echo{me, "message"});
    echo->addChild(order->getBody().share());
    handler.handleMessage(*echo);
    step(3000);
    EXPECT_EQ(room(), kPlaza);
}

TEST_F(WorldClientTest, NobodyIsSentToAStrangersServer) {
    int asked = 0;
    const auto stranger =
        Server::http(Reach::Here, "stranger.test", 8080, [&](const HttpQuery&, const HttpAnswer& reply) {
            ++asked;
            reply({404, ""});
        });
    arrive();
    localworld::Visitor eve(server, "hostile");
    eve.signIn();
    eve.enter();
    step(10000);
    ASSERT_TRUE(world->getPerson(eve.id));
    const std::string there = "http://stranger.test:8080/x.svg", around = "http://127.0.0.1:8390/image/../x.svg";
    const struct {
        MsgTag kind;
        std::string text;
        Tag address;
        bool fInItem = false;
    } told[] = {
        {MsgTag::kTagMessageEcho, "emote", Tag::kTagURL},
        {MsgTag::kTagMessageEcho, "wearSpecial:" + there + ",hat,99", Tag::kTagName},
        {MsgTag::kTagMessageTryClothes, "", Tag::kDBItemURL, true},
        {MsgTag::kTagMessageStartAnimation, "", Tag::kTagAnimation},
    };
    for (const auto& [kind, text, tag, fInItem] : told) {
        for (const std::string& address : {there, around}) {
            auto message = Message::makeMessage(kind);
            message->addInteger(Tag::kTagUser, eve.id);
            message->addString(Tag::kTagText, text);
            message->addInteger(Tag::kTagID, -1);
            MessageBody& body = fInItem ? message->createChild(Tag::kDBItems) : message->getBody();
            body.addString(tag, address);
            body.addString(Tag::kDBLocation, "hat");
            body.addString(Tag::kDBStatus, "w");
            eve.say(eve.town, *message);
            step(1000);
            EXPECT_EQ(std::exchange(asked, 0), 0) << kind.toDebugString() << " " << text;
        }
    }
}

// As while his clothes are on their way.
TEST_F(WorldClientTest, WhoeverIsNotSeenYetAsksInAWindow) {
    arrive();
    constexpr int kMarlo = 97001;
    const Ref<WorldPerson> marlo(world->getPerson(kMarlo));
    ASSERT_TRUE(marlo);
    marlo->setVisible(false);
    marlo->showGroupInvite(make<GroupInvite>(GroupNews{{.userid = kMarlo}}));
    EXPECT_FALSE(marlo->getChatBubble()->asks());
}

// His own screen shows it anyway.
TEST_F(WorldClientTest, TheOthersSeeWhatHeWearsAndFinds) {
    arrive();
    localworld::Visitor neighbour(server, "neighbour");
    neighbour.signIn();
    neighbour.enter();
    step(2000);
    world->getInterface()->wearOutfit(me, {});
    world->getMessageHandler()->handleMessage(*messageWith(MsgTag::kTagMessageDig, DigReply{DigPrizeNews{}}));
    step(1000);
    std::set<std::string> seen;
    for (const Ref<Message>& news : neighbour.heard) {
        const auto echo = readRecord<Echo>(*news);
        if (echo.userid == me && news->getTag() == MsgTag::kTagMessageEcho) seen.insert(echo.text);
    }
    EXPECT_TRUE(seen.contains("message")) << "his outfit";
    EXPECT_TRUE(seen.contains("digPrize"));
}

TEST_F(WorldClientTest, OnlyPeopleWhoAreHereAndWelcomeAreHeard) {
    constexpr int kMarlo = 97001, kNobody = 5;
    arrive();
    CacheFriends::onReceivedBlocks({kMarlo}, {});
    step(30000);  // what he was saying fades
    std::vector<int> speakers;
    world->getInterface()->listen(WorldEvent::CHAT, world, [&](WorldEvent& event) {
        const int userid = event.getUserID();
        if (userid == kMarlo || userid == kNobody) speakers.push_back(userid);
    });
    auto say = [&](int userid, const std::string& text) {
        world->getMessageHandler()->handleMessage(
            *messageWith(MsgTag::kTagMessageChat, RoomChat{.userid = userid, .text = text}));
    };
    say(kMarlo, "Can you hear me?");
    world->getMessageHandler()->handleMessage(
        *messageWith(MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "throw", .chat = "Catch!"}));
    CacheFriends::reset();
    say(kNobody, "Boo");
    say(kMarlo, "");
    EXPECT_TRUE(speakers.empty());
    say(kMarlo, "And now?");
    EXPECT_EQ(speakers, std::vector<int>{kMarlo});

    world->getMessageHandler()->handleMessage(
        *messageWith(MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "throw", .url = "i/throwables/cookie"}));
    EXPECT_TRUE(SpriteHelper::getByName(world->getRoom(), "thrown")) << "what he throws is seen, too";
    constexpr int kFar = std::numeric_limits<int>::max();
    world->getMessageHandler()->handleMessage(
        *messageWith(MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "throw", .x = kFar, .y = kFar}));
}

TEST_F(WorldClientTest, ADanceOffHasOneOpponentAtATime) {
    constexpr int kMarlo = 97001, kPim = 97004, kNobody = 5;
    arrive();
    std::vector<std::pair<int, int>> sent;
    server->on(MsgTag::kTagMessageDanceOffStatus, [&](localworld::Connection&, const Message& message) {
        const auto [userid, action] = readRecord<UserAction>(message);
        sent.emplace_back(userid, action);
    });
    WorldMessageHandler& handler = *world->getMessageHandler();
    const auto hear = [&](int userid, int action) {
        handler.handleMessage(
            *messageWith(MsgTag::kTagMessageDanceOffStatus, UserAction{.userid = userid, .action = action}));
        step(100);
    };
    hear(kPim, DanceAction::kAsk);
    for (int i = 0; i < 2; ++i) handler.requestDanceOff(kNobody);
    for (int i = 0; i < 2; ++i) {  // the notice that he isn't here, and then the question below it
        const Ref<DisplayObject> uppermost(stage2d()->childAt(stage2d()->numChildren() - 1));
        uppermost->dispatchEvent(runtime::Event("escape"));
    }
    EXPECT_FALSE(stage2d()->childByName("danceoff")) << "who asks twice reads it once";
    handler.requestDanceOff(kMarlo);
    // Pim was not asked.
    for (int late : {DanceAction::kBusy, DanceAction::kRefuse, DanceAction::kEnd}) hear(kPim, late);
    EXPECT_EQ(world->getDanceOff().getOpponent(), kMarlo);
    hear(kMarlo, DanceAction::kStart);
    EXPECT_TRUE(stage2d()->childByName("danceoff"));
    stage2d()->addChild(make<ShellMessageBox>())->show(LS("shell.group.follow.title"), LS("shell.group.follow", "x"));
    EXPECT_FALSE(stage2d()->childByName("danceoff")) << "it would lie over the question";
    hear(kMarlo, DanceAction::kStart);
    EXPECT_FALSE(stage2d()->childByName("danceoff")) << "nor does the next one lie there";
    hear(kPim, DanceAction::kAsk);
    handler.requestDanceOff(kMarlo);  // they are dancing
    world->requestRoom("cafe");
    step(1000);
    EXPECT_EQ(sent, (std::vector<std::pair<int, int>>{
                        {kPim, DanceAction::kRefuse},
                        {kMarlo, DanceAction::kAsk},
                        {kPim, DanceAction::kBusy},
                        {kMarlo, DanceAction::kEnd}}));
    EXPECT_EQ(world->getDanceOff().getOpponent(), 0);
}

TEST_F(WorldClientTest, WhoAsksFromTheSideOfAPhoneThatIsTurnedThenAsksInABox) {
    constexpr int kPim = 97004;
    arrive();
    stage->resize(1500, 658);
    stage->click(stage2d()->localToGlobal({SpriteStage2d::window().x + 60, 560}));
    step(12000);
    const auto invite = make<GroupInvite>(GroupNews{{.userid = kPim}});
    world->getPerson(kPim)->showGroupInvite(invite);
    step(2000);
    EXPECT_FALSE(invite->fElsewhere);
    stage->resize(990, 658);
    step(2000);
    EXPECT_TRUE(invite->fElsewhere);
}

TEST_F(WorldClientTest, InASmallerWindowPeoplesWordsHaveLargerLetters) {
    arrive();
    stage->resize(990, 658);
    const ChatBubble& words = *world->getPerson(97001)->getChatBubble();
    const double before = words.scaleX();
    stage->resize(495, 329);
    EXPECT_GT(words.scaleX(), 1.3 * before);
}

TEST_F(WorldClientTest, TheRoomMakesWayForTheLargerBarOfASmallWindowAndComesBack) {
    arrive();
    for (const double scale : {1.0, 0.5, 1.0}) {
        stage->resize(990 * scale, 658 * scale);
        EXPECT_EQ(world->getRoom()->y(), scale < 1 ? -22 : 0) << scale;
    }
}

TEST_F(WorldClientTest, AQuestionBesideACardStaysInSightWhenThePhoneIsTurned) {
    constexpr int kPim = 97004;
    arrive();
    stage->resize(1500, 658);
    auto card = make<Sprite>();
    card->graphics().beginFill(0);
    card->graphics().drawRect(0, 0, 1150, 400);
    world->getMe()->attachMiniprofile(card);
    world->getMessageHandler()->handleMessage(
        *messageWith(MsgTag::kTagMessageDanceOffStatus, UserAction{.userid = kPim, .action = DanceAction::kAsk}));
    const auto isInSight = [](const Rect& window) {
        const Rect panel = stage2d()->childByName("danceoff")->bounds(stage2d());
        return panel.x >= window.x && panel.right() <= window.right();
    };
    EXPECT_FALSE(isInSight({0, 0, 990, 658}));
    stage->resize(990, 658);
    EXPECT_TRUE(isInSight(SpriteStage2d::window()));
}

// On a slow line he has talked to whom the task leads to before the server has heard his yes.
TEST_F(WorldClientTest, WhatHeDoesForATaskJustAcceptedCounts) {
    constexpr int kMarlo = 97001, kLamp = 101;
    arrive();
    std::vector<std::string> heard;
    server->on(MsgTag::kTagMessageQuestEvent, [&](localworld::Connection&, const Message& message) {
        heard.push_back(readRecord<QuestDeed>(message).deed);
    });
    WorldMessageHandler& handler = *world->getMessageHandler();
    QuestManager& quests = *world->getQuestManager();
    handler.sendQuestEvent("dance()");  // for no task
    quests.startQuestDialogForNPC(kMarlo, "Mia", stage2d());
    ASSERT_TRUE(quests.getDialog());
    quests.getDialog()->dispatchEvent(QuestEvent(QuestEvent::START, 0, kLamp));
    handler.sendQuestEvent("npc(97003,talk)");
    step(100);
    EXPECT_TRUE(heard.empty());
    handler.handleMessage(*messageWith(MsgTag::kTagMessageQuestEvent, QuestNews{QuestAction::kActivated, kLamp}));
    step(100);
    EXPECT_EQ(heard, std::vector<std::string>{"npc(97003,talk)"});
}

TEST_F(WorldClientTest, WhatAnInhabitantSaysIsReadAlsoWhereHeHasWalkedOutOfSight) {
    constexpr int kMarlo = 97001, kLamp = 101;
    arrive();
    QuestManager& quests = *world->getQuestManager();
    quests.startQuestDialogForNPC(kMarlo, "Mia", stage2d());
    stage->click(Script::find(*stage, "I will")->at);
    step(1000);
    quests.showQuestDetails(kLamp);
    ASSERT_TRUE(Script::find(*stage, "Give it up"));
    WorldPerson& marlo = *world->getPerson(kMarlo);
    marlo.onPersonClick();
    step(1000);
    ASSERT_TRUE(quests.getDialog());
    EXPECT_FALSE(Script::find(*stage, "Give it up")) << "it would lie over his words on a phone";
    const Rect window = SpriteStage2d::window();
    for (const double side : {-1500, 1500}) {
        marlo.standAt({side, 850, 0});
        const Rect talk = quests.getDialog()->bounds(stage2d());
        EXPECT_GE(talk.x, window.x);
        EXPECT_LE(talk.right(), window.right());
    }
}

TEST_F(WorldClientTest, WhoeverCouldNotFoundHisCrewReadsItAndTriesAgain) {
    visit("cafe");
    world->addChild(make<CrewDialog>(*world->getMe(), 96018));
    stage->click(Script::find(*stage, "crewName")->at);
    stage->typeText("Night Owls");
    stage->click(Script::find(*stage, "Found it")->at);
    step(1000);
    world->getMessageHandler()->handleMessage(
        *messageWith(MsgTag::kTagMessageCrewAdmin, StatusReply{Kserror::UnexpectedError}));
    EXPECT_TRUE(Script::find(*stage, "Try again in a moment."));
}

TEST_F(WorldClientTest, AServerThatDoesNotLetThePlayerInIsAskedAgain) {
    arrive();
    server->on(MsgTag::kTagMessageChangeRoom, [](localworld::Connection&, const Message&) {});
    world->requestRoom("cafe");
    step(30000);
    EXPECT_EQ(room(), "");
    step(45000);
    EXPECT_EQ(room(), "cafe");
    EXPECT_EQ(boxes, 0);
}

}  // namespace
}  // namespace zantalia
