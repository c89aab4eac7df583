// What others of the network get, and what they don't.
#include <gtest/gtest.h>

#include <filesystem>

#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

using runtime::HttpMethod;
using runtime::HttpQuery;
using runtime::HttpReply;

struct WebEditionTest : TownTest {
    WebEditionTest() {
        world->fWeb = world->fDeveloper = true;
        world->pageFolder = runtime::Files::folder() + "/page";
        std::filesystem::create_directories(world->pageFolder);
        runtime::Files::write("page/index.html", "the page");
        runtime::Files::write("page/icon.png", "a lamp");
        runtime::Files::write("page/zantalia.wasm", "the program");
        runtime::Files::write("page/zantalia.wasm.gz", "packed");
        runtime::Files::write("page/letters/NotoSansHebrew-Regular.ttf.0", "alef");
        runtime::Files::write("page/zantalia.js.symbols", "for developers");
        runtime::Files::write("secret.txt", "secret");
    }

    HttpReply ask(const std::string& path, const runtime::FormVariables& headers = {},
                  const runtime::FormVariables& form = {}) {
        HttpQuery query;
        query.url = "http://[::]:8090" + path;
        query.from = "192.168.1.7";
        query.headers = headers;
        if (!form.empty()) {
            query.method = HttpMethod::Post;
            query.setHeader("Content-Type", "application/x-www-form-urlencoded");
            query.body = runtime::formEncode(form);
        }
        HttpReply reply = world->answer(query);
        if (!reply.file.empty()) reply.body = runtime::Files::readAnywhere(reply.file).value_or("");
        return reply;
    }
};

TEST_F(WebEditionTest, HandsOutThePageAndNothingElse) {
    EXPECT_EQ(ask("/play/").body, "the page");
    EXPECT_EQ(ask("/play/?open=place/cafe").body, "the page");
    EXPECT_EQ(ask("/play?open=place/cafe").header("Location"), "/play/?open=place/cafe");
    EXPECT_EQ(ask("/favicon.ico").body, "a lamp");
    const HttpReply packed = ask("/play/zantalia.wasm?v=1", {{"Accept-Encoding", "gzip, deflate"}});
    EXPECT_EQ(packed.body, "packed");
    EXPECT_EQ(packed.header("Content-Encoding"), "gzip");
    EXPECT_EQ(packed.header("Content-Type"), "application/wasm");
    const HttpReply plain = ask("/play/zantalia.wasm");
    EXPECT_EQ(plain.body, "the program");
    const HttpReply kept = ask("/play/zantalia.wasm", {{"If-None-Match", plain.header("ETag")}});
    EXPECT_EQ(std::to_string(kept.status) + kept.body, "304");
    EXPECT_EQ(kept.header("Content-Security-Policy"), plain.header("Content-Security-Policy"))
        << "a browser takes it over";
    runtime::Files::write("page/zantalia.wasm", "the next one");
    const std::filesystem::path program = world->pageFolder + "/zantalia.wasm";
    std::filesystem::last_write_time(program, std::filesystem::last_write_time(program) + std::chrono::seconds(1));
    EXPECT_EQ(ask("/play/zantalia.wasm", {{"Accept-Encoding", "gzip"}}).body, "the next one") << "not packed yet";
    EXPECT_EQ(ask("/play/zantalia.wasm", {{"If-None-Match", plain.header("ETag")}}).body, "the next one");
    EXPECT_EQ(ask("/play/letters/NotoSansHebrew-Regular.ttf.0").body, "alef");

    for (const char* path :
         {"/play/zantalia.js.symbols", "/play/../secret.txt", "/play/..%2Fsecret.txt", "/play/%2e%2e/secret.txt",
          "/play/.", "/play//", "/play/page/../../secret.txt", "/play/letters/../index.html", "/play/letters/..",
          "/play/letters/Noto/", "/play/letters/Noto..%2f..%2findex.html", "/../secret.txt", "/i/../../secret.txt",
          "/coupons.json", "/cdn/payments.json", "/image/goods/boxes.json", "/refused_words.txt"}) {
        EXPECT_EQ(ask(path).status, 404) << path;
    }
}

TEST_F(WebEditionTest, EachTownLeadsToTheOthersPage) {
    const auto leadsTo = [&](const std::string& options, const std::string& host) {
        return ask("/play/" + options, {{"Host", host}}).header("Location");
    };
    EXPECT_NE(ask("/play/?dazmora").body.find("./run --web"), std::string::npos) << "it isn't open";
    world->sisterPort = [] { return 8092; };
    EXPECT_EQ(leadsTo("?open=place/pier&dazmora", "192.168.1.5:8090"),
              "http://192.168.1.5:8092/play/?open=place/pier&dazmora");
    EXPECT_EQ(leadsTo("?dazmora", "[fe80::1]:8090"), "http://[fe80::1]:8092/play/?dazmora");
    EXPECT_EQ(leadsTo("?dazmora", "localhost"), "http://localhost:8092/play/?dazmora");
    EXPECT_EQ(leadsTo("", "localhost"), "");
}

TEST_F(WebEditionTest, WhoFollowsAPlayersLinkCanComeIn) {
    EXPECT_NE(ask("/static/main.xml", {{"Host", "192.168.1.5:8090"}}).body.find(R"(others="http://192.168.1.5:8090/")"),
              std::string::npos);
    EXPECT_NE(ask("/tracking?source=ref_link").body.find(R"(action="/play/")"), std::string::npos);
    // His picture stands in his own page, and leads there, too.
    EXPECT_EQ(ask("/image/personal/marlo/promo.png").header("Cross-Origin-Resource-Policy"), "cross-origin");
}

TEST_F(WebEditionTest, WordsForDevelopersWorkOnThisMachineOnly) {
    Visitor here{world, "here"}, there{world, "there"};
    there.from = "192.168.1.7";
    welcome({&here, &there});
    for (Visitor* one : {&here, &there}) one->chat("/resident 30");
    EXPECT_TRUE(account(here).isResident());
    EXPECT_FALSE(account(there).isResident());
}

TEST_F(WebEditionTest, PhotosAreForWhomTheirOwnerShowsThem) {
    Visitor ada{world, "ada"}, eve{world, "eve"};
    welcome({&ada, &eve});
    world->store().run("INSERT INTO photos (id, player, type, bytes) VALUES (700, ?, 0, 'photo')", {ada.id});
    const auto sees = [&](const std::string& session) {
        return ask("/image/photos/players/1/700.jpg", {{"Cookie", "loginid=" + session}}).body == "photo";
    };
    EXPECT_TRUE(sees(eve.session));
    EXPECT_FALSE(sees(""));
    world->accounts().change(
        account(ada), [](Account& changed) { changed.setRight(Setting::kPermissionViewProfile, Account::kFriends); });
    EXPECT_TRUE(sees(ada.session));
    const auto mailToEve = [&](const Visitor& from) {
        ask("/ext/photo_mail", {{"Cookie", "loginid=" + from.session}},
            {{"to", mailAddress(account(eve))}, {"photoIDs", "700"}});
    };
    mailToEve(eve);
    sendLetter(*world, {.to = eve.id, .from = eve.id, .text = "/700.jpg", .meta = "<meta><photos/></meta>"});
    EXPECT_FALSE(sees(eve.session)) << "she has written the number herself";
    mailToEve(ada);
    EXPECT_TRUE(sees(eve.session));
}

// A browser keeps no password.
TEST_F(WebEditionTest, WhoIsRememberedComesBackFromHisDeviceUntilHisPasswordChanges) {
    Visitor ada{world};
    EXPECT_TRUE(ada.signIn());
    world->accounts().saveLogin(account(ada), "ada@example.com", "right");
    const auto signsIn = [&](const std::string& device, const char* password, const std::string& remember = {}) {
        const runtime::FormVariables form = {
            {"machine-id", device}, {"email", "ada@example.com"}, {"password", password}, {"remember", remember}};
        return ask("/login", {}, form).body.find("sessionID") != std::string::npos;
    };
    EXPECT_FALSE(signsIn("phone", "", "phone"));
    EXPECT_TRUE(signsIn("phone", "right", "phone"));
    EXPECT_TRUE(signsIn("phone", "", "phone"));
    EXPECT_FALSE(signsIn("tablet", ""));
    EXPECT_FALSE(signsIn("", ""));
    for (const char* last : {"right", ""}) {
        EXPECT_TRUE(signsIn("phone", last));
        EXPECT_FALSE(signsIn("phone", "")) << "she doesn't want it any more";
        EXPECT_TRUE(signsIn("phone", "right", "phone"));
    }
    world->accounts().saveLogin(account(ada), "ada@example.com", "new");
    EXPECT_FALSE(signsIn("phone", ""));
}

// Her brother plays there, too.
TEST_F(WebEditionTest, WhoHasAPasswordIsNoGuestOfHerFirstDeviceAnyMore) {
    Visitor ada{world, "tablet"}, bea{world, "tablet"};
    welcome({&ada, &bea});
    const auto isOpen = [&](const Visitor& her) {
        const runtime::FormVariables form = {{"machine-id", "tablet"}, {"userid", std::to_string(her.id)}};
        return ask("/guestdevicelogin", {}, form).body.find("sessionID") != std::string::npos;
    };
    ada.say(ada.info, *Message::makeMessage(MsgTag::kTagMessageSavedGuest));
    EXPECT_TRUE(isOpen(ada)) << "she isn't saved";
    ada.signIn(ada.id);
    ada.enter();
    ada.page("ext/saveGuest", {{"avatarName", "Ada Plum"}, {"email", "ada@example.com"}, {"password", "hers"}});
    EXPECT_TRUE(isOpen(ada)) << "her program may not have heard that it has worked";
    ada.signIn(ada.id);
    ada.enter();
    ada.say(ada.info, *Message::makeMessage(MsgTag::kTagMessageSavedGuest));
    EXPECT_FALSE(isOpen(ada));

    bea.page("ext/saveGuest", {{"avatarName", "Bea Plum"}, {"email", "bea@example.com"}, {"password", "hers"}});
    const runtime::HttpReply signedIn = ask("/login", {}, {{"email", "bea@example.com"}, {"password", "hers"}});
    EXPECT_TRUE(runtime::Json::parse(signedIn.body)["saved"].flag()) << "her program may still list her as a guest";
    EXPECT_FALSE(isOpen(bea)) << "she knows her password";
}

TEST_F(WebEditionTest, StrangersHaveLimits) {
    const auto forgot = runtime::Json::parse(ask("/forgot", {}, {{"email", "ada@example.com"}}).body);
    EXPECT_EQ(forgot["text"].text(), world->texts().text("boot.forgot.elsewhere"));
    EXPECT_EQ(ask("/guestdevicelogin?machine-id=picture").status, 405) << "as a picture in somebody else's page";

    const auto newcomers = [&] { return world->store().one("SELECT count(*) FROM players").number(); };
    for (int i = 0; i < 120; ++i) ask("/guestdevicelogin", {}, {{"machine-id", "phone"}, {"userid", "0"}});
    EXPECT_EQ(newcomers(), 100);
    Visitor ada{world};
    EXPECT_TRUE(ada.signIn()) << "on this machine";
    world->accounts().saveLogin(account(ada), "ada@example.com", "right");
    const auto signIn = [&](const char* password) {
        const runtime::FormVariables form = {
            {"machine-id", "hers"}, {"email", "ada@example.com"}, {"password", password}, {"remember", "hers"}};
        const std::string reply = ask("/login", {}, form).body;
        return Kserror::fromCode(int(runtime::Json::parse(reply)["status"].integer()));
    };
    for (int i = 0; i < 50; ++i) EXPECT_EQ(signIn(""), Kserror::Missing) << "no password, so no wrong one";
    EXPECT_EQ(signIn("right"), Kserror::Success);
    for (int i = 0; i < 50; ++i) EXPECT_EQ(signIn("guess"), Kserror::Missing);
    EXPECT_EQ(signIn("right"), Kserror::TooSoon) << "he has tried enough";
    EXPECT_EQ(signIn(""), Kserror::Success) << "she lives there, too, and is remembered";
    step(3600000);
    EXPECT_EQ(signIn("right"), Kserror::Success);
}

}  // namespace
}  // namespace localworld
