#include <filesystem>

#include "client/assets/LocalCache.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Machineid.h"
#include "client/boot/Plat.h"
#include "client/boot/Prompt.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/Version.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/model/PhotoCache.h"
#include "client/model/Player.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/WebserverRequest.h"
#include "client/signin/HelperLoginData.h"
#include "client/signin/Launcher.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Bitmap.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Network.h"
#include "runtime/Script.h"
#include "runtime/Sound.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

using namespace runtime;

struct TestShell : Sprite, IComponentParams, IShellPreloader {
    bool initComponent(const Ref<NamedValues>& p) override {
        params = p;
        ++made;
        return true;
    }
    void restart() override { ++restarts; }
    Ref<NamedValues> params;
    static inline int made = 0, restarts = 0;
};

// Mobile, web and content server in one, inside the test.
struct StartTest : TickTest {
    StartTest() : before(Files::folder()) {
        std::filesystem::remove_all(folder);
        Files::setFolder(folder);
        forget();
        server = Server::http(Reach::Here, "127.0.0.1", 8090, [this](const HttpQuery& query, const HttpAnswer& reply) {
            asked.push_back(query.path());
            std::string variables = query.body;
            bodies[query.path()] = variables;
            cookies[query.path()] = query.header("Cookie");
            auto found = replies.find(query.path());
            reply(found == replies.end() ? HttpReply(404, "") : found->second);
        });
        replies["/"] = {
            200, R"({"url": "http://127.0.0.1:8090/", "action": "", "properties": {"allow-filters": "true"}})"};
        replies["/static/main.xml"] = {200, R"(<main><mobile env="home" main="http://127.0.0.1:8090/"
            cdn="http://127.0.0.1:8090/cdn/" image="http://127.0.0.1:8090/image/"/></main>)"};
        replies["/guestdevicelogin"] =
            replies["/login"] = {200, R"({"status": 0, "userID": 1001, "sessionID": "s1001"})"};
        replies["/cdn/config/strings_en.properties.zip"] = {200, writeZip({{"a", "a=b"}})};
        setPrompt([this](const FString& title, const FString& text, const FString&, const Callback<void()>& callback) {
            boxes.push_back(title.toString() + ": " + text.toString());
            onBox = callback;
        });
        Components::register_<TestShell>("shell");
        TestShell::made = TestShell::restarts = 0;
    }
    ~StartTest() override {
        forget();
        setPrompt(nullptr);
        Components::reset();
        Files::setFolder(before);
    }
    // As if the process had ended.
    void forget() {
        launcher = nullptr;
        SpriteStage2d::reset();
        GlobalStringResources::reset();
        StoredValues::forgetAll();
        Machineid::reset();
        LaunchParameters::reset();
        Interface::reset();
        WebserverRequest::reset();
        Version::reset();
        Future::reset();
        HttpRequest::setCookie({}, "");
        Plat::init(PlatDevice::Android);
        Kenv::use(Kenv::Home);
        LocalCache::setImpl(nullptr);
        FrameTick::reset();
    }
    void start(LaunchOptions options = {}) {
        forget();
        stage = make<Stage>(990, 658);
        asked.clear();
        launcher = make<Launcher>(stage.get(), options);
        launcher->start();
        step(1000);
    }
    bool shows(const std::string& text) { return Script::find(*stage, text).has_value(); }
    void tap(const std::string& text) {
        auto target = Script::find(*stage, text);
        ASSERT_TRUE(target) << text;
        stage->click(target->at);
        step(1000);
    }

    std::string folder = testing::TempDir() + "zantalia_start" + std::to_string(getpid()), before;
    std::map<std::string, HttpReply> replies;
    std::vector<std::string> asked, boxes;
    std::map<std::string, std::string> bodies, cookies;
    Callback<void()> onBox;
    Ref<Server> server;
    Ref<Stage> stage;
    Ref<Launcher> launcher;
};

TEST_F(StartTest, AGuestComesBackWithoutBeingAskedAndSignsOut) {
    start();
    EXPECT_TRUE(shows("Play as a guest"));
    tap("New here? Make your own person");
    tap("male3");
    EXPECT_EQ(TestShell::made, 1);
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=0&gender=m&figure=male3"), std::string::npos);

    start();
    EXPECT_EQ(TestShell::made, 2);
    EXPECT_FALSE(shows("Play as a guest"));
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=1001"), std::string::npos);

    stage->setInBackground(true);
    EXPECT_TRUE(SoundMixer::isMuted());
    stage->setInBackground(false);
    EXPECT_FALSE(SoundMixer::isMuted());
    stage->dispatchEvent(Event("logout"));
    step(100);
    EXPECT_EQ(cookies["/logout"], "loginid=s1001");
    make<DialogMessageBox>(FString("A present"), FString("3 gems"))->showModal();  // he had just tapped it
    step(100);
    EXPECT_FALSE(shows("A present"));
    EXPECT_TRUE(shows("Play as a guest"));
    replies["/guestdevicelogin"] = {200, R"({"status": 0, "userID": 1001, "sessionID": "s1002"})"};
    tap("Play as a guest");
    EXPECT_EQ(TestShell::made, 2);
    EXPECT_EQ(TestShell::restarts, 1);
    EXPECT_EQ(LaunchParameters::current()->text("sessionID"), "s1002");
    EXPECT_EQ(Interface::sessionID(), "s1002");
    for (const char* file : {"/log.txt", "/log.previous.txt"}) {
        std::string text = Files::readAnywhere(folder + file).value_or("");
        for (const std::string& secret : {std::string("s1001"), std::string("s1002"), Machineid::getInstance().id()}) {
            EXPECT_EQ(text.find(secret), std::string::npos) << file;
        }
    }
}

// Whoever closes the window finds his photos when he is back, also when that was all he could do.
TEST_F(StartTest, PhotosOutliveTheProgram) {
    for (const bool fLost : {false, true}) {
        start();
        ErrorReporter::reset();
        if (!fLost) tap("Play as a guest"), tap("male3");
        PhotoCache::instance().addPicture(make<Bitmap>(std::make_shared<Pixels>(4, 3, 0xFF336699)), 16);
        if (fLost) ErrorReporter::disconnectError({}, "a long tunnel");
        step(1000);
        stage->dispatchEvent(Event("quit"));
        EXPECT_EQ(Files::list("photos/1001/").size(), PhotoCache::instance().pictures().size());
    }
    ErrorReporter::reset();
}

TEST_F(StartTest, BrotherAndSisterPlayOnTheSameDevice) {
    start();
    tap("Play as a guest");
    tap("male3");
    HelperLoginData::storeLogin(1001, "Tom", false);
    stage->dispatchEvent(Event("logout"));
    replies["/guestdevicelogin"] = {200, R"({"status": 0, "userID": 1002, "sessionID": "s1002"})"};
    EXPECT_TRUE(shows("Play as Tom")) << "so she sees that this isn't for her";
    EXPECT_FALSE(shows("Or are you somebody else?"));
    tap("New here? Make your own person");
    tap("female1");
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=0"), std::string::npos);
    HelperLoginData::storeLogin(1002, "Mia", false);
    stage->dispatchEvent(Event("logout"));
    tap("Or are you somebody else?");
    EXPECT_FALSE(shows("Mia")) << "she is the one from last time";
    tap("Tom");
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=1001"), std::string::npos);

    // He has left his program open, and she opens another one. Both can keep their characters.
    start({.fAskWho = true});
    for (const auto& [id, name] : {std::pair(1001, "Play as Tom"), {1002, "Play as Mia"}}) {
        HelperLoginData::setGuestUserID(id);  // in the other one
        step(1000);
        EXPECT_TRUE(shows(name));
    }
    tap("Play as Mia");
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=1002"), std::string::npos);
    for (const int id : {1001, 1002}) EXPECT_TRUE(HelperLoginData::canBeSaved(*make<Player>(id)));

    // She has given an address, and tries the password that came by letter. One tap leads her in as before.
    stage->dispatchEvent(Event("logout"));
    replies["/login"] = {200, R"({"status": 0, "userID": "1002", "sessionID": "s1002"})"};
    tap("nameField");
    stage->typeText("mia@example.org");
    tap("passwordField");
    stage->typeText("password");
    tap("Sign in");
    EXPECT_TRUE(HelperLoginData::canBeSaved(*make<Player>(1002)));
    stage->dispatchEvent(Event("logout"));
    EXPECT_TRUE(shows("Play as Mia"));

    // Once one has a password, the other still comes back, whichever way he tries.
    HelperLoginData::storeLogin(1001, "Tom", false, true);
    stage->dispatchEvent(Event("logout"));
    tap("Play as a guest");
    EXPECT_TRUE(shows("Mia"));
    tap("Back");
    tap("Or are you somebody else?");
    EXPECT_FALSE(shows("Tom"));
    EXPECT_TRUE(shows("Mia"));

    // A whole class has played here: nobody is left out.
    for (int i = 1; i <= 8; ++i) HelperLoginData::storeLogin(1002 + i, "Pupil " + std::to_string(i), true);
    stage->dispatchEvent(Event("logout"));
    tap("Or are you somebody else?");
    EXPECT_TRUE(shows("Mia") && !shows("Pupil 7"));
    tap("Or are you somebody else?");
    tap("Pupil 7");
    EXPECT_NE(bodies["/guestdevicelogin"].find("userid=1009"), std::string::npos);
}

// A page was loaded anew, while another one is open in which his sister plays.
TEST_F(StartTest, WhoseProgramBeginsAnewIsWhoHeWas) {
    HelperLoginData::storeLogin(1001, "Tom", true);
    HelperLoginData::storeLogin(1002, "Mia", true);
    for (const int player : {1003, 1004}) {
        Interface::setDefaultUserID(player);
        HelperLoginData::storeEmailRegistration(std::to_string(player) + "@example.org", "password", true);
    }
    const struct {
        const char* word;
        const char* signsIn;  // nobody: the front page asks
        const char* as;
    } cases[] = {
        {R"({"town": "", "player": 1001})", "/guestdevicelogin", "userid=1001"},
        {R"({"town": "", "player": 1003})", "/login", "email=1003%40example.org"},
        {R"({"town": "", "player": 1004})", "/login", "email=1004%40example.org"},
        {R"({"town": "", "player": 1005})", nullptr, "he isn't remembered"},
        {R"({"town": "", "player": 0})", nullptr, "he had signed out"},
        {R"({"town": "http://town.example", "player": 1001})", nullptr, "it was another town"},
        {"", nullptr, "it is another window"},
    };
    for (const auto& [word, signsIn, as] : cases) {
        start({.fAskWho = true, .word = word});
        EXPECT_EQ(shows("New here? Make your own person"), !signsIn) << as;
        if (signsIn) EXPECT_NE(bodies[signsIn].find(as), std::string::npos) << bodies[signsIn];
    }
}

// The answer was lost when she kept her character.
TEST_F(StartTest, WhoHasBeenSavedIsNoGuestHereOnceSheHasTypedHerPassword) {
    HelperLoginData::storeLogin(1001, "Mia", true);
    replies["/login"] = {200, R"({"status": 0, "userID": 1001, "sessionID": "s1001", "saved": true})"};
    start({.fAskWho = true});
    EXPECT_TRUE(shows("Play as Mia"));
    tap("nameField");
    stage->typeText("mia@example.org");
    tap("passwordField");
    stage->typeText("password");
    tap("Sign in");
    stage->dispatchEvent(Event("logout"));
    EXPECT_FALSE(shows("Play as Mia")) << "the world knows no such guest";
}

TEST_F(StartTest, AGuestWhoIsNotKnownMeetsTheFrontPage) {
    HelperLoginData::setGuestUserID(77);
    replies["/guestdevicelogin"] = {200, R"({"status": 21})"};
    start();
    EXPECT_TRUE(shows("Play as a guest"));
    EXPECT_EQ(HelperLoginData::guestUserID(), 0);
    // A copy of the world's players is back: so is he.
    replies["/guestdevicelogin"] = {200, R"({"status": 0, "userID": 77, "sessionID": "s77"})"};
    tap("Play as a guest");
    tap("Your guest from last time");
    EXPECT_EQ(HelperLoginData::guestUserID(), 77);
}

TEST_F(StartTest, APhonesBackKeyIsForTheLauncherAlone) {
    start();
    std::string heard;
    stage->listen("keyDown", stage, [&] { heard += "key "; });
    for (DisplayObject* focus : {(DisplayObject*)nullptr, Script::find(*stage, "nameField")->object}) {
        stage->setFocus(focus);
        stage->keyPressed(key::Back);
    }
    EXPECT_EQ(heard, "");
}

TEST_F(StartTest, WhoIsNotRememberedAndComesByALinkIsNeitherAStrangerNorHerBrother) {
    HelperLoginData::setGuestUserID(1002);
    HelperLoginData::storeLogin(1001, "Mia", false);
    start({.parameters = {{"open", "place/cafe"}}});
    EXPECT_EQ(bodies.count("/guestdevicelogin"), 0u);

    // Others play here, too: her account isn't open to them afterwards.
    tap("nameField");
    stage->typeText("mia@example.org");
    tap("passwordField");
    stage->typeText("password");
    replies["/login"] = {200, R"({"status": 0, "userID": "1001", "sessionID": "s1001"})"};
    tap("Sign in");
    EXPECT_FALSE(HelperLoginData::isRemembered());
}

TEST_F(StartTest, TheFrontPageHasMusicUnlessItWasSwitchedOff) {
    for (const bool fOff : {false, true}) {
        SharedObjectHelper::write("isMusicDisabled", fOff, true, "shell0");
        start();
        step(1000);
        EXPECT_EQ(std::ranges::count(asked, "/image/i/audio/music/front.ogg"), fOff ? 0 : 1);
    }
}

TEST_F(StartTest, OnASlowLineTheFirstRoomComesBeforeTheFrontPagesMusic) {
    HttpReply& room = replies["/image/i/world/arcadia-boardwalk-exterior/room.xml"] = HttpReply(404, "");
    room.delay = 5000;
    start();
    step(2000);
    EXPECT_EQ(std::ranges::count(asked, "/image/i/audio/music/front.ogg"), 0);
    step(5000);
    EXPECT_EQ(std::ranges::count(asked, "/image/i/audio/music/front.ogg"), 1);
}

TEST_F(StartTest, APlayerSignsInByMailAndPassword) {
    const auto guestsComeFirst = [this] {
        return Script::find(*stage, "guestButton")->at.y < Script::find(*stage, "signInButton")->at.y;
    };
    start();
    EXPECT_TRUE(guestsComeFirst()) << "the device knows nobody who could sign in";
    tap("Sign in");
    EXPECT_TRUE(shows("Please type your e-mail address."));
    EXPECT_EQ(bodies.count("/login"), 0u);
    tap("nameField");
    stage->typeText("mia@example.org");
    stage->keyPressed(key::Enter);
    stage->typeText("password");
    replies["/login"] = {200, R"({"status": 21})"};
    stage->setSoftKeyboard(Rect{0, 400, 990, 258});
    stage->keyPressed(key::Enter);
    step(1000);
    EXPECT_FALSE(stage->focus()) << "a phone's keyboard lies over what it says";
    stage->setSoftKeyboard(std::nullopt);
    step(1000);
    EXPECT_TRUE(shows("Wrong e-mail or password."));
    replies["/login"] = {200, R"({"status": 0, "userID": "1001", "sessionID": "s1001"})"};
    tap("Sign in");
    EXPECT_EQ(TestShell::made, 1);
    EXPECT_NE(bodies["/login"].find("email=mia%40example.org&password=5baa61e4c9b93f3f0682250b6cf8331b7ee68fd8"),
              std::string::npos);
    EXPECT_EQ(HelperLoginData::passAsterisks(), "********");

    // A link leads her in, not a stranger.
    bodies.clear();
    start({.parameters = {{"open", "place/cafe"}}});
    EXPECT_EQ(bodies.count("/guestdevicelogin"), 0u);
    EXPECT_NE(bodies["/login"].find("email=mia%40example.org&password=5baa61e4"), std::string::npos);

    // A friend is here for a moment, and nobody remembers him. Her brother wants to be remembered, too. She comes back
    // by a tap.
    const HttpReply hers =
        std::exchange(replies["/login"], HttpReply(200, R"({"status": 0, "userID": "1002", "sessionID": "s1002"})"));
    EXPECT_EQ(HelperLoginData::ownEmail(), "mia@example.org");
    for (const bool fBrother : {false, true}) {
        stage->dispatchEvent(Event("logout"));
        EXPECT_FALSE(shows("Or are you somebody else?"));
        tap("nameField");
        stage->typeText("ben@example.org");
        tap("passwordField");
        stage->typeText("secret");
        if (fBrother) tap("Remember me");
        stage->keyPressed(key::Enter);
        step(1000);
        EXPECT_EQ(HelperLoginData::email(), fBrother ? "ben@example.org" : "mia@example.org");
        EXPECT_EQ(HelperLoginData::ownEmail(), fBrother ? "ben@example.org" : "") << "his letters go there";
    }
    replies["/login"] = hers;
    stage->dispatchEvent(Event("logout"));
    EXPECT_FALSE(guestsComeFirst());

    // Who comes to another button by keys, and presses it, isn't him.
    bodies.clear();
    for (int i = 0; i < 7; ++i) stage->keyPressed(key::Tab);
    EXPECT_EQ(stage->focus()->name(), "newButton");
    stage->keyPressed(key::Enter);
    EXPECT_TRUE(shows("Who are you tonight?"));
    stage->keyPressed(key::Tab);
    EXPECT_EQ(stage->focus()->name(), "female1");
    stage->keyReleased(key::Escape);
    EXPECT_EQ(bodies.count("/login"), 0u);
    tap("Or are you somebody else?");
    tap("mia@example.org");
    EXPECT_NE(bodies["/login"].find("email=mia%40example.org&password=5baa61e4"), std::string::npos);

    // He types his address and password as always, and is still remembered.
    stage->dispatchEvent(Event("logout"));
    tap("nameField");
    stage->typeText("Ben@example.org");
    tap("passwordField");
    stage->typeText("secret");
    tap("Sign in");
    EXPECT_EQ(HelperLoginData::email(), "Ben@example.org");
    EXPECT_EQ(HelperLoginData::otherAddresses(), std::vector<std::string>{"mia@example.org"});
    HelperLoginData::recall("mia@example.org");

    // Her brother has another password since. The old one doesn't come back, and hers does.
    stage->dispatchEvent(Event("logout"));
    tap("Or are you somebody else?");
    replies["/login"] = {200, R"({"status": 21})"};
    tap("ben@example.org");
    EXPECT_TRUE(shows("Wrong e-mail or password."));
    HelperLoginData::recall("mia@example.org");
    EXPECT_EQ(HelperLoginData::otherAddresses().size(), 0u);

    // A friend wanted to be forgotten here. She types hers as always, and stays remembered.
    HelperLoginData::storeEmailRegistration("tom@example.org", "secret", true);
    HelperLoginData::storeEmailRegistration("tom@example.org", "********", false);
    replies["/login"] = {200, R"({"status": 0, "userID": "1001", "sessionID": "s1001"})"};
    stage->dispatchEvent(Event("logout"));
    tap("nameField");
    stage->typeText("mia@example.org");
    tap("passwordField");
    stage->typeText("password");
    tap("Sign in");
    EXPECT_TRUE(HelperLoginData::isRemembered());

    // Somebody else tries his own, and has forgotten it. What is typed takes the place of what was remembered.
    stage->dispatchEvent(Event("logout"));
    tap("nameField");
    stage->typeText("tom@example.org");
    tap("passwordField");
    stage->typeText("guess");
    replies["/login"] = {200, R"({"status": 21})"};
    tap("Sign in");
    EXPECT_NE(bodies["/login"].find("email=tom%40example.org&password=" + sha1("guess")), std::string::npos);
    EXPECT_EQ(HelperLoginData::email(), "mia@example.org");
    EXPECT_EQ(HelperLoginData::passAsterisks(), "********");

    // He gives up, and hands her the device back.
    tap("Or are you somebody else?");
    tap("mia@example.org");
    EXPECT_NE(bodies["/login"].find("email=mia%40example.org&password=5baa61e4"), std::string::npos);
}

TEST_F(StartTest, WhoHasForgottenHisPasswordReadsWhatTheWorldSaysAndNoPage) {
    start();
    tap("nameField");
    stage->typeText("tom@example.org");
    for (const char* answer : {"", "<html><p>Agree to our terms</p>", R"({"text": "Ask at home"})"}) {
        replies["/forgot"] = {200, answer};
        tap("Forgotten it?");
    }
    const std::string usual = "Look at your mail: " + LS("boot.forgot.text").toString();
    EXPECT_EQ(boxes, (std::vector{usual, usual, std::string("Not from here: Ask at home")}));
}

TEST_F(StartTest, AnotherTownLearnsNothingByWhichSheSignsInAtHers) {
    std::string told;
    const auto town =
        Server::http(Reach::Here, "127.0.0.1", 8091, [&](const HttpQuery& query, const HttpAnswer& answer) {
            told += query.url + " " + query.header("Cookie") + " " + query.body + "\n";
            HttpReply reply = replies.contains(query.path()) ? replies[query.path()] : HttpReply(404, "");
            for (std::size_t at; (at = reply.body.find(":8090")) != reply.body.npos;)
                reply.body.replace(at, 5, ":8091");
            answer(reply);
        });
    HelperLoginData::storeEmailRegistration("mia@example.org", "password", true);
    HelperLoginData::storeLogin(1001, "Mia", false);
    const auto visit = [&](const char* server) {
        start({.server = server, .parameters = {{"open", "place/cafe"}}});
        return std::exchange(bodies["/login"], {});
    };
    const std::string hers = visit(""), key = Machineid::getInstance().id(), digest = sha1("password");
    EXPECT_TRUE(hers.starts_with("machine-id=" + key + "&email=mia%40example.org&password=" + digest)) << hers;
    visit("http://127.0.0.1:8091/");
    EXPECT_NE(told.find("userid=0"), told.npos) << "she is new there";
    for (const std::string& secret : {key, digest, std::string("mia")}) EXPECT_EQ(told.find(secret), told.npos) << told;
    EXPECT_EQ(visit("http://127.0.0.1:8090"), hers) << "this is her own";
}

TEST_F(StartTest, TheKeyboardLiftsOnlyWhatItWouldCover) {
    for (const char* env : {"home", "tollimar_mobile"}) {
        SCOPED_TRACE(env);
        start({.parameters = {{"env", env}}});
        const Ref<DisplayObject> page = stage2d()->childAt(0);
        tap("passwordField");
        const Ref<DisplayObject> next(stage->focus());
        tap("nameField");
        const double top = stage->focus()->bounds(nullptr).y;
        stage->setSoftKeyboard(Rect{0, top - 20, 990, 658 - top + 20});
        const auto pageTop = [&] { return page->localToGlobal({}).y; };
        EXPECT_LT(pageTop(), 0);
        EXPECT_LE(stage->focus()->bounds(nullptr).bottom(), top - 20);
        const double lifted = pageTop();

        // Something opens while he writes, and he goes on in the next field, which is still covered.
        const Ref<Sprite> dialog = make<Sprite>();
        stage2d()->addChild(dialog);
        stage->setFocus(next.get());
        EXPECT_LT(pageTop(), lifted);
        EXPECT_LE(next->bounds(nullptr).bottom(), top - 20);
        stage->setSoftKeyboard(std::nullopt);
        EXPECT_EQ(pageTop(), 0);
        EXPECT_EQ(dialog->localToGlobal({}).y, 0);
    }
}

TEST_F(StartTest, EveryFailureOfTheServersLeadsToABoxAndOn) {
    HttpReply good = replies["/"];
    replies["/"] = {500, ""};
    start();
    step(5000);
    EXPECT_EQ(asked.size(), 3u);
    ASSERT_EQ(boxes.size(), 1u);
    replies["/"] = {200, "<html>"};
    onBox();
    step(100);
    ASSERT_EQ(boxes.size(), 2u);
    replies["/"] = {200, std::string(2 << 20, ' ')};
    onBox();
    step(10000);
    ASSERT_EQ(boxes.size(), 3u);
    replies["/"] = {200, R"({"action": "stop", "title": "Closed", "text": "<b>Till noon</b>"})"};
    onBox();
    step(100);
    EXPECT_EQ(boxes.back(), "Closed: <b>Till noon</b>");
    replies["/"] = {200, R"({"action": "update", "title": "Old", "text": "Fetch the new one"})"};
    onBox();
    step(100);
    EXPECT_EQ(boxes.back(), "Old: Fetch the new one");
    replies["/"] = {
        200, R"({"url": "http://127.0.0.1:8090", "action": "info", "title": "News", "text": "Party", "messageID": 7})"};
    replies["/static/main.xml"].delay = 50000;
    onBox();
    step(100);
    EXPECT_EQ(boxes.back(), "News: Party");
    onBox();
    runtime::Loop::get().setFrameRate(1);
    step(130000);
    runtime::Loop::get().setFrameRate(100);
    EXPECT_EQ(boxes.size(), 7u);
    replies["/static/main.xml"].delay = 0;
    onBox();
    step(1000);
    EXPECT_TRUE(shows("Play as a guest"));
    // The same message is shown once only.
    start();
    EXPECT_EQ(boxes.size(), 7u);
    EXPECT_TRUE(shows("Play as a guest"));
}

TEST_F(StartTest, BrokenFilesDoNotStopTheStart) {
    start();
    tap("Play as a guest");
    forget();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) std::filesystem::resize_file(entry.path(), entry.file_size() / 2);
    }
    start({.server = "", .device = "kindle", .parameters = {{"future", "true"}}});
    EXPECT_TRUE(shows("Play as a guest"));
    EXPECT_EQ(Plat::current().id(), 3);
    EXPECT_TRUE(Future::fEnabled());
}

}  // namespace
}  // namespace zantalia
