#include "client/shell/Shell.h"

#include <filesystem>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Prompt.h"
#include "client/boot/Startup.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/diag/ErrorReporter.h"
#include "client/model/CacheFriends.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/ModuleSlot.h"
#include "client/shell/Places.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/ui/SpriteStage2d.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Network.h"
#include "runtime/StoredValues.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

using namespace runtime;

constexpr int kWebPort = 8290, kGamePort = 8291;

// Stands where the world client does, and notes what it is told.
struct TestWorld : Sprite, IComponent, WorldModule, WorldCommands {
    bool initComponent() override {
        ShellConnection::setWorld(this);
        return true;
    }
    void init(const std::string&, const std::string& room, std::int32_t, const RoomDetails&,
              EventDispatcher* listener) override {
        note("init " + room);
        listener->dispatchEvent(ProgressEvent(100, 100));
    }
    void sendMessage(Message& message) override { note("send " + message.getTag().toDebugString()); }
    void receiveMessage(Message& message) override {
        ++received;
        if (message.getTag() == MsgTag::kTagMessageWhisperChat) {
            note("whisper of " + std::to_string(message.getInteger(Tag::kTagUser)));
        }
    }
    void putCharacterAt(int, int) override {}
    void disconnect() override { note("disconnect"); }
    void reconnect(const RoomRequest& room, bool fReload) override {
        note("reconnect " + room.room() + (fReload ? " anew" : ""));
    }
    void switchRoom(const PlaceRequest& place) override {
        note("switch " + place.room + (place.owner ? " of " + std::to_string(place.owner) : ""));
    }
    void showGame(bool, const std::string&) override {}
    void pause(bool fPause) override { fPaused = fPause; }
    void cleanup() override { note("cleanup"); }
    WorldInterface* worldInterface() override { return nullptr; }

    static void note(const std::string& text) { notes += text + "; "; }
    static inline std::string notes;
    static inline int received = 0;
    static inline bool fPaused = false;
};

std::string textsIn(const DisplayObject& object) {
    if (auto field = dynamic_cast<const TextField*>(&object)) return field->text() + "|";
    std::string text;
    if (auto container = dynamic_cast<const Container*>(&object)) {
        for (const auto& child : container->children()) text += textsIn(*child);
    }
    return text;
}

// The shell of a signed-in player, with the local world behind it, in one process and on the test clock.
struct ShellTest : TickTest, Shared {
    ShellTest() : before(Files::folder()) {
        std::filesystem::remove_all(folder);
        Files::setFolder(folder);
        StoredValues::forgetAll();
        Startup::forgetAll();
        ErrorReporter::reset();
        world = make<localworld::World>(Files::shippedFolder() + "/../content");
        world->serve(Reach::Here, kWebPort, kGamePort);
        setPrompt([this](const FString& title, const FString&, const FString&, const Callback<void()>&) {
            boxes.push_back(title.toString());
        });
        Components::register_<TestWorld>("worldclient");
        stage = make<Stage>(990, 658);
        SpriteStage2d::init(stage.get(), true);
        TestWorld::notes.clear();
        signIn();
        GlobalStringResources::reset();
        GlobalStringResources::init();
        preloader = make<ShellPreloader>();
        preloader->initComponent(parameters);
        stage2d()->addChild(preloader);
        step(3000);
    }
    ~ShellTest() override {
        if (shell()) shell()->destroy();
        preloader.reset();
        stage2d()->removeChildren();
        SpriteStage2d::reset();
        Places::reset();
        Components::reset();
        setPrompt(nullptr);
        world.reset();
        Startup::forgetAll();
        ErrorReporter::reset();
        Interface::reset();
        GlobalStringResources::reset();
        StoredValues::forgetAll();
        Files::setFolder(before);
    }
    void signIn() {
        localworld::Visitor door(world, "device" + std::to_string(++players));
        door.signIn();
        me = door.id;
        std::string web = "http://127.0.0.1:" + std::to_string(kWebPort) + "/";
        parameters->set("main", web);
        parameters->set("cdn", web + "cdn/");
        parameters->set("image", web + "image/");
        parameters->set("userID", me);
        parameters->set("sessionID", door.session);
        Interface::init(*parameters);
    }
    static Shell* shell() { return ShellSingleton::shell(); }
    static std::string notes() { return std::exchange(TestWorld::notes, ""); }
    // What the box on the screen says.
    std::string box() {
        DialogMessageBox* box = shell()->getDialogMessageBoxContainer().box();
        if (!box) return "";
        return textsIn(*box);
    }
    void tell(
        MsgTag kind, const std::function<void(Message&)>& fill = [](Message&) {}) {
        auto message = Message::makeMessage(kind);
        fill(*message);
        world->tell(me, *message);
        step(100);
    }

    std::string folder = testing::TempDir() + "zantalia_shell" + std::to_string(getpid()), before;
    Ref<NamedValues> parameters = make<NamedValues>();
    Ref<localworld::World> world;
    Ref<Stage> stage;
    Ref<ShellPreloader> preloader;
    std::vector<std::string> boxes;
    int me = 0, players = 0;
};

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
    EXPECT_TRUE(boxes.empty());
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
        <District id="111" url="lounge" whoCanEnter="residents" upsell="upsell"/>
        <District id="112" url="later" future="true"/>
        <District id="113" url="far"/>
        <District id="200" url="condos/condo1" hasCondo="true"/></Districts></Places>)"));
    Places::updateLocks(shell()->getMe()->lockedFeatures);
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

    const Refusal refusals[] = {{"pier", 0, "opens when you reach level"},
                                {"condos/condo1", neighbour.id, "does not want to see you"},
                                {"lounge", 0, ""},
                                {"later", 0, ""},
                                {"nowhere", 0, ""}};
    for (const Refusal& row : refusals) {
        EXPECT_FALSE(shell()->gotoPlace({.room = row.room, .owner = row.owner})) << row.room;
        EXPECT_EQ(notes(), "") << row.room;
        EXPECT_EQ(box().empty(), !*row.words) << row.room;
        EXPECT_NE(box().find(row.words), std::string::npos) << box();
    }
    // Another server is asked first; what it refuses is not asked again.
    Places::getPlace("far")->setServer(2);
    EXPECT_FALSE(shell()->gotoPlace({.room = "far"}));
    tell(MsgTag::kTagMessageGoToServer, [](Message& m) { m.addInteger(Tag::kTagServer, 2); });
    EXPECT_EQ(notes(), "");
    EXPECT_NE(box().find("cannot be reached"), std::string::npos);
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
    lose();
    EXPECT_TRUE(world->person(me) && boxes.empty());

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
    shell()->logout();
    EXPECT_NE(notes().find("cleanup"), std::string::npos);
    EXPECT_EQ(ShellConnection::world(), nullptr);
    step(10000);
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
}

TEST_F(ShellTest, WhispersReachOnlyWhoWantsThem) {
    auto whisper = [&](int from) {
        notes();
        tell(MsgTag::kTagMessageWhisperChat, [&](Message& m) {
            m.addInteger(Tag::kTagUser, from);
            m.addInteger(Tag::kTagToPlayer, me);
            m.addString(Tag::kTagText, "hello");
        });
        return notes();
    };
    EXPECT_EQ(whisper(42), "whisper of 42; ");
    EXPECT_EQ(whisper(me), "whisper of 0; ");  // the room shows no bubble for it
    shell()->blockUser(42, true);
    EXPECT_EQ(whisper(42), "whisper of 0; ");
}

TEST_F(ShellTest, LinksLeadSomewhere) {
    notes();
    const std::pair<const char*, bool> links[] = {
        {"place/cafe?owner=0", true},  {"/place/cafe", false}, {"nonsense", false},           {"shop/irl", true},
        {"party?placeid=9999", false}, {"hidechat", true},     {"photo?rect=-5,0,0,0", true}, {"dialog/none", true}};
    for (const auto& [link, fTaken] : links) EXPECT_EQ(SystemLink::navigateTo(link), fTaken) << link;
    EXPECT_EQ(notes(), "switch cafe; ");
}

}  // namespace
}  // namespace zantalia
