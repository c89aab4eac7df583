#include "client/signin/Startup.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Prompt.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/tests/GameServerStub.h"
#include "runtime/Sound.h"

namespace zantalia {
namespace {

using runtime::make;

struct Module : InfoMessageHandler {
    Module() {
        onAcceptedConnection_ = {this, [this](InfoMessageHandler&) { ++accepted; }};
    }
    int accepted = 0;
};
struct OtherModule : Module {};
struct ThirdModule : Module {};
struct Room : Module {
    Room() { type_ = ClientSocket::kTypeTown; }
};

struct StartupTest : TickTest {
    StartupTest() {
        GlobalStringResources::reset();
        Startup::forgetAll();
        ErrorReporter::reset();
        Interface::init(
            {{"main", "http://web/"}, {"cdn", "http://web/cdn/"}, {"userID", "1001"}, {"sessionID", "s1001"}});
        web = runtime::Server::http(runtime::Reach::Here, "web", 80, [this](auto& query, auto& reply) {
            asked.push_back(query.path());
            if (query.path() == "/reportConnectionEvent") reports.push_back(query.body);
            auto found = replies.find(query.path());
            reply(found == replies.end() ? runtime::HttpReply(404, "") : runtime::HttpReply(200, found->second));
        });
        replies["/config/host"] = R"(<host><server gameserver="game" port="9000" port2="9001"/></host>)";
        replies["/cdn/config/strings_en.properties.zip"] = runtime::writeZip({{"a", "a=b"}});
        setPrompt([this](const FString& title, const FString& text, const FString&, const Callback<void()>&) {
            boxes.push_back(title.toString() + ": " + text.toString());
        });
        GlobalStringResources::init();
    }
    ~StartupTest() override {
        MessageHandlerSreq::instance().close();
        setPrompt(nullptr);
        Startup::forgetAll();
        ErrorReporter::reset();
        Future::reset();
        Interface::reset();
        GlobalStringResources::reset();
    }
    // Takes the newest connection.
    void accept() {
        game.send(MsgTag::kTagMessageAcceptedConnection, 0, 1001);
        step(50);
    }

    GameServerStub game;
    runtime::Ref<runtime::Server> web;
    std::map<std::string, std::string> replies;
    std::vector<std::string> asked, reports, boxes;
};

TEST_F(StartupTest, OneAfterAnotherIsAccepted) {
    auto shell = make<Module>();
    auto other = make<OtherModule>();
    Startup::Needs needs;
    needs.configFiles = {"config/a.xml"};
    needs.onLoadComplete = {shell, [&](LoadHelper& l) { EXPECT_EQ(l.getDataForURL("a.xml"), "<a/>"); }};
    auto first = make<Startup>(shell.get()), second = make<Startup>(other.get(), needs);
    replies["/cdn/config/a.xml"] = "<a/>";
    step(300);
    ASSERT_EQ(game.received.size(), 1u);
    Message& hello = *game.received[0];
    EXPECT_EQ(hello.getTag(), MsgTag::kTagMessageInitializeConnection);
    EXPECT_EQ(readRecord<Handshake>(hello).session, "s1001");
    EXPECT_EQ(readRecord<Handshake>(hello).wish.role, 5);
    EXPECT_EQ(other->accepted, 0);
    accept();
    EXPECT_EQ(shell->accepted, 1);
    EXPECT_EQ(other->accepted, 1);
    EXPECT_EQ(game.peers.size(), 1u);
    EXPECT_EQ(Startup::getHost(), "game");
    game.send(MsgTag::kTagMessageCheckAlive);
    step(50);
    EXPECT_EQ(game.received.back()->getTag(), MsgTag::kTagMessageAlive);

    // After a loss the module that waits in front cannot join before the shell is back.
    auto third = make<ThirdModule>();
    game.peers.back()->close();
    game.peers.clear();
    step(50);
    auto late = make<Startup>(third.get());
    step(50);
    first->reconnect(false);
    step(300);
    EXPECT_EQ(third->accepted, 0);
    EXPECT_EQ(readRecord<Handshake>(*game.received.back()).heard, readRecord<Handshake>(hello).heard + 2);
    ASSERT_FALSE(game.peers.empty());
    accept();
    EXPECT_EQ(third->accepted, 1);
    EXPECT_EQ(shell->accepted, 2);
}

// As in a hotel whose network takes each connection, until he has agreed to its terms.
TEST_F(StartupTest, NobodyIsBackInARoomBeforeHisOwnConnection) {
    auto shell = make<Module>();
    auto room = make<Room>();
    auto first = make<Startup>(shell.get());
    step(300);
    accept();
    game.peers.back()->close();
    first->reconnect(false);
    auto second = make<Startup>(room.get());
    step(41000);  // nobody speaks there
    EXPECT_FALSE(shell->getSocket()->isConnected());
    EXPECT_FALSE(room->getSocket()->isConnected());
    step(2000);
    accept();
    step(50);
    EXPECT_EQ(shell->accepted, 2);
    EXPECT_TRUE(room->getSocket()->isConnected());
}

TEST_F(StartupTest, TheFirstTryAlternatesThePorts) {
    replies["/config/host"] =
        R"(<host><server gameserver="game" port="9001" port2="9000"/><future enabled="true"/></host>)";
    std::vector<runtime::Ref<runtime::TextPeer>> taken;
    const auto take = [&](const auto& peer) { taken.push_back(peer); };
    for (const bool fTaken : {false, true}) {  // a network may take a connection and lead it nowhere
        runtime::Ref<runtime::Server> nobody;
        if (fTaken) nobody = runtime::Server::text(runtime::Reach::Here, "game", 9001, take);
        game.received.clear();
        Startup::forgetAll();
        ClientSocket::reset();
        auto shell = make<Module>();
        auto startup = make<Startup>(shell.get());
        step(fTaken ? 42000 : 2000);
        EXPECT_EQ(game.received.size(), 1u) << fTaken;
        EXPECT_TRUE(Future::fEnabled());
    }
}

TEST_F(StartupTest, WithoutAGameServerThePlayerIsTold) {
    replies["/config/host"] = R"(<host><server gameserver="nobody" port="1"/></host>)";
    replies["/maintenance.txt"] = " maintenance=true\n";
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(59000);
    EXPECT_TRUE(boxes.empty());
    step(4000);
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_TRUE(boxes[0].starts_with("Back soon: "));
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_TRUE(reports[0].starts_with("eventtype=1&description=&dialog=flashMaintenance&env=home&platform=2"));
}

TEST_F(StartupTest, WhoTriesAgainWaitsForTheDescriptionThatAnotherFetches) {
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(300);
    accept();
    replies["/config/host"] = R"(<host><server gameserver="nobody" port="1"/></host>)";
    startup->reconnect(true);
    step(120000);  // nobody answers there, as in a long tunnel
    replies["/config/host"] = R"(<host><server gameserver="game" port="9000"/></host>)";
    Startup::resetHostURL();
    step(9000);
    EXPECT_TRUE(boxes.empty());
    accept();
    EXPECT_EQ(shell->accepted, 2);
}

TEST_F(StartupTest, WhoLooksElsewhereInALongTunnelFindsItStillTrying) {
    const auto stage = make<runtime::Stage>(800, 600);
    SpriteStage2d::init(stage.get());
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(300);
    accept();
    stage->setInBackground(true);
    replies["/config/host"] = R"(<host><server gameserver="nobody" port="1"/></host>)";
    startup->reconnect(true);
    step(600000);
    stage->setInBackground(false);
    step(60000);
    EXPECT_TRUE(boxes.empty());
    step(120000);
    EXPECT_EQ(boxes.size(), 1u);
    SpriteStage2d::reset();
}

TEST_F(StartupTest, WhoAgreesToAHotelsTermsInHisBrowserIsBackAtOnce) {
    const auto stage = make<runtime::Stage>(800, 600);
    SpriteStage2d::init(stage.get());
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(300);
    accept();
    game.peers.back()->close();
    startup->reconnect(false);
    step(5000);  // its network takes the connection, and nobody speaks there
    const std::size_t taken = game.peers.size();
    stage->setInBackground(true);
    step(5000);
    stage->setInBackground(false);
    step(300);
    ASSERT_EQ(game.peers.size(), taken + 1);
    accept();
    EXPECT_EQ(shell->accepted, 2);
    SpriteStage2d::reset();
}

TEST_F(StartupTest, ARefusalIsToldInTheServersWords) {
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(300);
    game.send(*messageWith(MsgTag::kTagMessageError, TextNews{"You signed in on another device."}));
    step(50);
    game.peers.back()->close();
    step(100);
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_TRUE(boxes[0].ends_with("You signed in on another device."));
    EXPECT_TRUE(ClientSocket::fBlockConnect);
}

TEST_F(StartupTest, FaultsOfTheHostDescriptionAreToldInWords) {
    const std::pair<const char*, const char*> cases[] = {
        {"<html/>", "failed to parse host.xml"},
        {R"(<host><server error="Full &lt;b&gt;house"/></host>)", "Full <b>house"},
        {R"(<host><server port="1"/></host>)", "gameserver attribute not found in host.xml"},
        {R"(<host><server gameserver="a b" port="1"/></host>)", "invalid host attribute a b"}};
    for (auto [text, fault] : cases) {
        boxes.clear();
        ErrorReporter::reset();
        replies["/config/host"] = text;
        auto shell = make<Module>();
        auto startup = make<Startup>(shell.get());
        step(500);
        ASSERT_EQ(boxes.size(), 1u) << fault;
        EXPECT_NE(boxes[0].find(fault), std::string::npos) << boxes[0];
    }
}

TEST_F(StartupTest, AMissingDescriptionIsTriedThreeTimes) {
    replies.erase("/config/host");
    auto shell = make<Module>();
    auto startup = make<Startup>(shell.get());
    step(1000);
    EXPECT_EQ(std::count(asked.begin(), asked.end(), "/config/host"), 3);
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_TRUE(boxes[0].starts_with("Connection lost: "));
    EXPECT_EQ(runtime::SoundMixer::volume(), 0) << "nobody may sit before it any more";
    EXPECT_EQ(boxes[0].find("http"), std::string::npos) << boxes[0];
}

}  // namespace
}  // namespace zantalia
