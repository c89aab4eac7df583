#pragma once
#include <unistd.h>

#include <filesystem>

#include "client/ads/AdProviders.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/boot/Prompt.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/ErrorReporter.h"
#include "client/rooms/Room.h"
#include "client/signin/Startup.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/Network.h"
#include "runtime/Stage.h"
#include "runtime/StoredValues.h"

namespace zantalia {

using namespace runtime;

inline constexpr const char* kPlaza = "arcadia-boardwalk-exterior";

// A shell that lets everybody in everywhere.
struct OpenDoors : ShellCommands, Shared {
    void sendMessage(Message&) override {}
    void receiveMessage(Message& message) override { heard.push_back(message.getTag()); }
    void gotoRoom(const RoomRequest& request) override {
        PlaceRequest place = request.toPlaceRequest();
        ShellConnection::world()->switchRoom(place);
    }
    void updateUI(const Ref<RoomUISettings>&) override { ++shown; }
    void showMiniProfile(int, CardShown) override { ++cards; }
    void miniQuestItem(const std::string&, const std::string&) override {}
    void hideTopBar(bool) override {}
    void setGame(const std::string&) override {}

    std::vector<MsgTag> heard;
    int shown = 0, cards = 0;
};

// The world client of a signed-in player, with the local world behind it, in one process and on the test clock.
struct WorldClientTest : TickTest {
    WorldClientTest() : before(Files::folder()) {
        Loop::get().setFrameRate(24);              // as the program's, since these tests take minutes of it
        AdProviders::random = [] { return 0.0; };  // tips on the way, for which nobody waits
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
        Interface::init(
            {{"main", web},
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
        AdProviders::random = nullptr;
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
        Musicman::reset();  // it may have ended on the way between two rooms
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
    // From the plaza on.
    void visit(const std::string& room) {
        arrive();
        world->requestRoom(room);
        step(8000);
    }
    std::string room() const { return world->isRoomShown() && world->getRoom()->visible() ? world->getRoomName() : ""; }

    std::string before;
    int me = 0, boxes = 0;
    Ref<localworld::World> server = make<localworld::World>(Files::shippedFolder() + "/../content");
    Ref<Stage> stage;
    Ref<OpenDoors> shell = make<OpenDoors>();
    Ref<WorldClient> world;
};

}  // namespace zantalia
