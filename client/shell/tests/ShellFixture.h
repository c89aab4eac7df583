#pragma once
#include <filesystem>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Prompt.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/model/NativeProperties.h"
#include "client/protocol/ErrorReporter.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/signin/Startup.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/LoadEvents.h"
#include "runtime/Network.h"
#include "runtime/StoredValues.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

inline constexpr int kWebPort = 8290, kGamePort = 8291;

// Stands where the world client does, and notes what it is told.
struct TestWorld : Sprite, IComponent, WorldModule, WorldCommands, ServerLine {
    bool initComponent() override {
        ShellConnection::setWorld(this);
        return true;
    }
    void init(const std::string&, const std::string& room, int, const RoomDetails&,
              EventDispatcher* listener) override {
        note("init " + room);
        listener->dispatchEvent(ProgressEvent(100, 100));
    }
    void dispatchToRoom(Event&) override {}
    ServerLine& town() override { return *this; }
    void keep(Message& deed) override {
        note("send " + deed.getTag().toDebugString());
        sent = &deed;
    }
    bool send(Message& deed) override {
        keep(deed);
        return true;
    }
    void report(Message& news) override { keep(news); }
    bool canSend() const override { return true; }
    void receiveMessage(Message& message) override {
        ++received;
        if (message.getTag() == MsgTag::kTagMessageWhisperChat) {
            note("whisper of " + std::to_string(readRecord<AboutUser>(message).userid));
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
    WorldClientInterface* worldInterface() override { return nullptr; }

    static void note(const std::string& text) { notes += text + "; "; }
    static inline std::string notes;
    static inline Ref<Message> sent;  // the last one
    static inline int received = 0;
    static inline bool fPaused = false;
};

inline std::string textsIn(const DisplayObject& object) {
    if (auto field = dynamic_cast<const TextField*>(&object)) return field->text() + "|";
    std::string text;
    if (auto container = dynamic_cast<const Container*>(&object)) {
        for (const auto& child : container->children()) text += textsIn(*child);
    }
    return text;
}

// What shows that text or is called so; of several the uppermost.
inline DisplayObject* labelled(Container& in, std::string_view text) {
    for (int i = in.numChildren() - 1; i >= 0; --i) {
        auto field = dynamic_cast<TextField*>(in.childAt(i));
        if (field && field->text() == text) return field;
        if (in.childAt(i)->name() == text) return in.childAt(i);
        auto inside = dynamic_cast<Container*>(in.childAt(i));
        if (DisplayObject* found = inside ? labelled(*inside, text) : nullptr) return found;
    }
    return nullptr;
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
        step(1000);  // clothes on their way arrive: the next test would wait for them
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
    void press(std::string_view text) {
        DisplayObject* button = labelled(*stage2d(), text);
        ASSERT_TRUE(button) << text << " is not in " << textsIn(*stage2d());
        stage->click(button->bounds(nullptr).center());
        step(1500);
    }
    void tell(MsgTag kind, const std::function<void(Message&)>& fill = [](Message&) {}) {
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

}  // namespace zantalia
