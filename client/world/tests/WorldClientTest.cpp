#include "client/world/WorldClient.h"

#include <unistd.h>

#include <filesystem>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/boot/Prompt.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/diag/ErrorReporter.h"
#include "client/model/CacheFriends.h"
#include "client/protocol/ClientSocket.h"
#include "client/rooms/Room.h"
#include "client/shell/Places.h"
#include "client/signin/Startup.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/DanceOff.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldInterface.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Network.h"
#include "runtime/Stage.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

using namespace runtime;

constexpr const char* kPlaza = "arcadia-boardwalk-exterior";

// A shell that lets everybody in everywhere.
struct OpenDoors : ShellCommands, Shared {
    void sendMessage(Message&) override {}
    void receiveMessage(Message& message) override { heard.push_back(message.getTag()); }
    void gotoRoom(const RoomRequest& request) override {
        PlaceRequest place = request.toPlaceRequest();
        ShellConnection::world()->switchRoom(place);
    }
    void updateUI(const Ref<RoomUISettings>&) override { ++shown; }
    void showMiniProfile(std::int32_t, CardShown) override {}
    void miniQuestItem(const std::string&, const std::string&) override {}
    void hideTopBar(bool) override {}
    void setGame(const std::string&) override {}

    std::vector<MsgTag> heard;
    int shown = 0;
};

// The world client of a signed-in player, with the local world behind it, in one process and on the test clock.
struct WorldClientTest : TickTest {
    WorldClientTest() : before(Files::folder()) {
        Files::setFolder(testing::TempDir() + "zantalia_worldclient" + std::to_string(getpid()));
        std::filesystem::remove_all(Files::folder());
        StoredValues::forgetAll();
        Startup::forgetAll();
        ErrorReporter::reset();
        ClientSocket::reset();
        server->serve(Reach::Here, 8390, 8391);
        localworld::Visitor door(server);
        door.signIn();
        me = door.id;
        const std::string web = "http://127.0.0.1:8390/";
        Interface::init({{"main", web},
                         {"cdn", web + "cdn/"},
                         {"image", web + "image/"},
                         {"userID", me},
                         {"sessionID", door.session}});
        GlobalStringResources::init();
        stage = make<Stage>(990, 658);
        SpriteStage2d::init(stage.get(), true);
        ShellConnection::setShell(shell.get());
        MessageHandler::fAllowAutoReconnect = true;
        setPrompt([this](const FString&, const FString&, const FString&, const Callback<void()>&) { ++boxes; });
        world = make<WorldClient>();
        stage2d()->addChild(world);
        world->initComponent();
    }
    ~WorldClientTest() override {
        world->cleanup();
        world->removeFromParent();
        world = nullptr;
        setPrompt(nullptr);
        ShellConnection::reset();
        stage2d()->removeChildren();
        SpriteStage2d::reset();
        server = nullptr;
        MessageHandler::fAllowAutoReconnect = false;
        ClientSocket::reset();
        Startup::forgetAll();
        ErrorReporter::reset();
        Interface::reset();
        GlobalStringResources::reset();
        StoredValues::forgetAll();
        Files::setFolder(before);
    }
    void arrive() {
        world->init();
        step(10000);
    }
    std::string room() const { return world->isRoomShown() && world->getRoom()->visible() ? world->getRoomName() : ""; }

    std::string before;
    int me = 0, boxes = 0;
    Ref<localworld::World> server = make<localworld::World>(Files::shippedFolder() + "/../content");
    Ref<Stage> stage;
    Ref<OpenDoors> shell = make<OpenDoors>();
    Ref<WorldClient> world;
};

TEST_F(WorldClientTest, ThePlayerArrivesAmongTheInhabitants) {
    arrive();
    EXPECT_EQ(room(), kPlaza);
    ASSERT_TRUE(world->getMe());
    EXPECT_EQ(world->getMe()->getUserID(), me);
    EXPECT_EQ(world->getPeople().size(), 6u);
    EXPECT_TRUE(world->getRoom()->canMoveTo(world->getMe()->getPosition()));
    EXPECT_EQ(shell->shown, 1);
    for (const Ref<WorldPerson>& person : world->getPeople()) EXPECT_TRUE(person->isLoaded()) << person->getName();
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

TEST_F(WorldClientTest, ALostConnectionComesBackByItself) {
    arrive();
    Position place = world->getMe()->getPosition();
    server->person(me)->town->end("");
    step(100);
    EXPECT_FALSE(world->getMessageHandler()->isConnected());
    auto said = Message::makeMessage(MsgTag::kTagMessageChat);
    said->addString(Tag::kTagText, "still here");
    world->getMessageHandler()->sendMessageToServer(*said);
    std::string heard;
    server->onDeed([&](localworld::Person&, const std::string& deed) { heard += deed; });
    step(4000);
    ASSERT_TRUE(world->getMessageHandler()->isConnected());
    EXPECT_EQ(heard, "say(still here)");
    EXPECT_EQ(world->getPeople().size(), 6u);
    EXPECT_EQ(world->getMe()->getPosition(), place);
    EXPECT_EQ(server->person(me)->at().x, place.m_a);

    MessageHandler::fAllowAutoReconnect = false;
    server->person(me)->town->end("");
    step(10000);
    EXPECT_FALSE(world->getMessageHandler()->isConnected());
    EXPECT_EQ(boxes, 1);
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
    Ref<Message> order = Message::makeMessage(MsgTag::kTagMessageTownStatus);
    order->addString(Tag::kTagURL, "cafe");
    handler.echoMessage(*order);
    Ref<Message> echo = Message::makeMessage(MsgTag::kTagMessageEcho);
    echo->addString(Tag::kTagText, "message");
    echo->addInteger(Tag::kTagUser, me);
    echo->addChild(order->getBody().share());
    handler.handleMessage(*echo);
    step(3000);
    EXPECT_EQ(room(), kPlaza);
}

TEST_F(WorldClientTest, OnlyPeopleWhoAreHereAndWelcomeAreHeard) {
    constexpr int kMarlo = 97001, kNobody = 5;
    arrive();
    CacheFriends::onReceivedBlocks({kMarlo}, {});
    step(30000);  // what he was saying fades
    std::vector<int> speakers;
    world->getInterface()->addEventListener(WorldEvent::CHAT, {world, [&](WorldEvent& event) {
                                                                   const int user = event.getUserID();
                                                                   if (user == kMarlo || user == kNobody)
                                                                       speakers.push_back(user);
                                                               }});
    auto say = [&](int user, const std::string& text) {
        Ref<Message> line = Message::makeMessage(MsgTag::kTagMessageChat);
        line->addInteger(Tag::kTagUser, user);
        line->addString(Tag::kTagText, text);
        world->getMessageHandler()->handleMessage(*line);
    };
    say(kMarlo, "Can you hear me?");
    CacheFriends::reset();
    say(kNobody, "Boo");
    say(kMarlo, "");
    EXPECT_TRUE(speakers.empty());
    say(kMarlo, "And now?");
    EXPECT_EQ(speakers, std::vector<int>{kMarlo});
}

TEST_F(WorldClientTest, ADanceOffHasOneOpponentAtATime) {
    constexpr int kMarlo = 97001, kPim = 97004, kNobody = 5;
    arrive();
    std::vector<std::pair<int, int>> sent;
    server->on(MsgTag::kTagMessageDanceOffStatus, [&](localworld::Connection&, const Message& message) {
        sent.emplace_back(message.getInteger(Tag::kTagUser), message.getInteger(Tag::kTagAction));
    });
    WorldMessageHandler& handler = *world->getMessageHandler();
    const auto hear = [&](int user, int action) {
        Ref<Message> status = Message::makeMessage(MsgTag::kTagMessageDanceOffStatus);
        status->addInteger(Tag::kTagUser, user);
        status->addInteger(Tag::kTagAction, action);
        handler.handleMessage(*status);
        step(100);
    };
    handler.requestDanceOff(kNobody);
    handler.requestDanceOff(kMarlo);
    hear(kPim, DanceOff::kDanceOffPlaying);  // he was not asked
    EXPECT_EQ(world->getDanceOff().getOpponent(), kMarlo);
    hear(kMarlo, DanceOff::kDanceOffStart);
    hear(kPim, DanceOff::kDanceOffRequest);
    handler.requestDanceOff(kMarlo);  // they are dancing
    world->requestRoom("cafe");
    step(1000);
    EXPECT_EQ(sent, (std::vector<std::pair<int, int>>{{kMarlo, DanceOff::kDanceOffRequest},
                                                      {kPim, DanceOff::kDanceOffPlaying},
                                                      {kMarlo, DanceOff::kDanceOffEnd}}));
    EXPECT_EQ(world->getDanceOff().getOpponent(), 0);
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
