#include "client/account/center/SpriteFacebookLogin.h"
#include "client/account/center/SpriteSocialFeatures.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/SocialShare.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/shell/tests/ShellFixture.h"

namespace zantalia {
namespace {

// Answers at once, and keeps what it was asked.
struct TestSdk : SocialSdk {
    std::string name() const override { return "The Lamppost"; }
    std::string appID() const override { return "1"; }
    std::string appName() const override { return "town"; }
    std::string urlApp() const override { return "http://net/app/"; }
    std::string urlGraph() const override { return "http://net/graph"; }
    void init(const LoginFunction& callback) override { callback(nullptr); }
    void login(const std::vector<std::string>&, const LoginFunction& callback) override {
        ++logins;
        callback(&person);
    }
    void logout(const Callback<void()>& callback) override { callback(); }
    void onStatusChange(const Callback<void(const std::string&)>&) override {}
    void graph(const std::string& path, const Answer& callback, const FormVariables&, HttpMethod) override {
        callback(answers[path]);
    }
    void dialog(const std::string& name, const Json& parameters, const Answer& callback) override {
        dialogs.push_back(name);
        asked = parameters;
        callback(answer);
    }
    void upload(const std::string&, const std::vector<Photo>&, const Callback<void(bool)>& callback) override {
        callback(true);
    }

    int logins = 0;
    SocialLogin person{"5000000000", "a secret key", "signed", 0};
    std::map<std::string, Json> answers;
    std::vector<std::string> dialogs;
    Json asked, answer = Json::object({{"post_id", 1}});
};

struct SocialTest : ShellTest {
    SocialTest() {
        sdk = make<TestSdk>();
        sdk->person.uid = std::to_string(5000000000 + Interface::userID());
        SocialSdk::install(sdk);
        ZTFacebook::reset();
        ZTFacebook::init();
        step(500);
    }
    ~SocialTest() override {
        ZTFacebook::reset();
        SocialSdk::install(nullptr);
    }
    std::string join() {
        std::string answer = "none";
        network().loginAndLinkAccount({this, [&](bool fLinked) { answer = fLinked ? "linked" : "in use"; }});
        step(500);
        return answer;
    }
    static ZTFacebook& network() { return ZTFacebook::getInstance(); }

    Ref<TestSdk> sdk;
};

TEST_F(SocialTest, StoriesNeedAConnectionAndLeadBack) {
    const SocialHelper::Touch story{
        .trackingTag = "hatched", .title = "Look", .linkArgs = SocialHelper::linkToProfile(97001)};
    SocialHelper::publishTouch(story);
    EXPECT_FALSE(SocialHelper::isConnected());
    EXPECT_TRUE(sdk->dialogs.empty()) << "nothing opens for players who are not there";

    EXPECT_EQ(join(), "linked");
    EXPECT_TRUE(SocialHelper::isConnected());
    SocialHelper::publishTouch(story);
    const std::string me = "user_id=" + std::to_string(Interface::userID());
    EXPECT_EQ(sdk->asked["link"].text(), "http://net/app/?act=profile|97001&" + me + "&touch=hatched");
    EXPECT_EQ(sdk->asked["actions"]["link"].text(), "http://net/app/?act=profile|97001&" + me);
    EXPECT_EQ(sdk->asked["caption"].text(), LS("share.facebook.caption").toString());

    SocialInvite::inviteCrew("k7", 42);
    EXPECT_EQ(sdk->asked["data"].text(),
              "http://net/app/?source=Facebook&type=invite&" + me + "&crew_id=k7&act=profile|42&touch=crewInvite");
}

TEST_F(SocialTest, AnAccountThereBelongsToOnePlayer) {
    const std::string mine = std::exchange(sdk->person.uid, "5000000001");
    EXPECT_EQ(join(), "in use");
    EXPECT_FALSE(network().fHasSession());
    sdk->person.uid = mine;
    EXPECT_EQ(join(), "linked");

    // Whoever plays next on this device is nobody there.
    ZTFacebook::reset();
    EXPECT_FALSE(SocialHelper::isConnected());
    ZTFacebook::init();
    step(500);
    EXPECT_EQ(network().linkedFBID(), mine) << "the game server knows";
    EXPECT_FALSE(network().fHasSession());
}

TEST_F(SocialTest, TheAccountCentreOffersWhatCanBeDone) {
    const auto block = make<SpriteSocialFeatures>();
    stage2d()->addChild(block);
    const auto offered = [&] {
        std::string all;
        const std::string texts = textsIn(*block);
        for (const char* button : {"Connect", "Disconnect", "Sign out there"}) {
            for (std::size_t at = 0; (at = texts.find("|" + std::string(button) + "|", at)) != texts.npos; ++at) {
                all += std::string(button) + " ";
            }
        }
        return all;
    };
    const std::string mine = std::exchange(sdk->person.uid, "5000000001");
    press("Connect");
    EXPECT_TRUE(textsIn(*stage2d()).find("belongs to another player here") != std::string::npos);
    press("Close");
    EXPECT_EQ(offered(), "Connect ");

    sdk->person.uid = mine;
    EXPECT_EQ(join(), "linked");
    EXPECT_EQ(offered(), "Disconnect Sign out there ");
    press("Sign out there");
    press("Close");
    EXPECT_EQ(offered(), "Connect ");

    // Signed in there as somebody else than the one who belongs here.
    sdk->person.uid = "5000000001";
    EXPECT_EQ(join(), "linked");
    EXPECT_EQ(offered(), "Disconnect Sign out there ") << "one for each of the two";
}

TEST_F(SocialTest, ALoginButtonAsksTheNetworkOnlyWhereItMust) {
    int entered = 0;
    const auto click = [&](const Kfacebooklogin* kind) {
        const auto button = make<SpriteFacebookLogin>(
            0, 0, 163, 32, kind, Callback<void()>(this, [&] { ++entered; }), "registrationPanel.facebookLogin");
        stage2d()->addChild(button);
        stage->click({80, 16});
        button->removeFromParent();
        return sdk->logins;
    };
    EXPECT_EQ(click(nullptr), 0);
    EXPECT_EQ(click(&Kfacebooklogin::LoginOnly), 1);
    join();
    EXPECT_EQ(click(&Kfacebooklogin::LoginOnly), 2) << "there is a session: only join() has asked";
    EXPECT_EQ(entered, 3);
}

TEST_F(SocialTest, PermissionsAreAskedForOnce) {
    int granted = 0;
    const auto ensure = [&] { network().ensurePermission({"user_photos"}, {this, [&] { ++granted; }}); };
    sdk->answers["/me/permissions"] = Json::list();
    ensure();
    EXPECT_EQ(granted, 0) << "still missing after the question: no second one";
    sdk->answers["/me/permissions"].append(Json::object({{"permission", "user_photos"}}));
    ensure();
    EXPECT_EQ(granted, 1);
}

TEST_F(SocialTest, FriendsWithFacesComeFirst) {
    const auto one = [](const char* name, bool fSilhouette) {
        return Json::object({{"first_name", name},
                             {"picture", Json::object({{"data", Json::object({{"is_silhouette", fSilhouette}})}})}});
    };
    sdk->answers["/me/friends"] = Json::list({one("Ann", true), one("Bo", false), one("Cy", true)});
    std::string names;
    const Callback<void(const ZTFacebook::Friends&)> note{
        this, [&](const ZTFacebook::Friends& friends) {
            for (const auto& f : friends) names += f.firstName + " ";
        }};
    network().getFriends(note);
    sdk->answers.clear();  // the list is kept
    network().getFriends(note);
    EXPECT_EQ(names, "Bo Ann Cy Bo Ann Cy ");
}

}  // namespace
}  // namespace zantalia
