#include <filesystem>

#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Contacts.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using runtime::Json;

struct LamppostTest : TownTest {
    Json ask(const std::string& page, const runtime::FormVariables& variables) const {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090/social/" + page;
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
        query.body = runtime::formEncode(variables);
        return Json::parse(world->answer(query).body);
    }
};

TEST_F(LamppostTest, OnlyTheKeySpeaksForAPlayer) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    EXPECT_FALSE(ask("session", {{"sessionID", mia.session}}).has("accessToken")) << "she hasn't joined";
    const Json login = ask("join", {{"sessionID", mia.session}});
    const std::string key = login["accessToken"].text();
    EXPECT_EQ(ask("graph/me", {{"access_token", key}})["id"], login["uid"]);
    EXPECT_TRUE(ask("graph/me", {{"access_token", "guessed"}}).has("error"));
    ask("leave", {{"sessionID", mia.session}});
    EXPECT_TRUE(ask("graph/me", {{"access_token", key}}).has("error"));
}

TEST_F(LamppostTest, NobodyFillsTheDiskWithAlbums) {
    Visitor mia(world);
    mia.signIn();
    const std::string key = ask("join", {{"sessionID", mia.session}})["accessToken"].text();
    int albums = 0;
    while (albums < 1000 && ask("graph/me/albums", {{"access_token", key}}).has("id")) ++albums;
    EXPECT_EQ(albums, 100);
}

TEST_F(LamppostTest, WhoeverIsAskedComesToStay) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    const std::string key = ask("join", {{"sessionID", mia.session}})["accessToken"].text();
    const Json waiting = ask("graph/me/invitable_friends", {{"access_token", key}})["data"];
    ASSERT_EQ(waiting.size(), 4u);
    EXPECT_FALSE(world->person(96152));
    ask("requests", {{"access_token", key}, {"to", waiting[0]["id"].text()}});
    runtime::Loop::get().step(200000);
    EXPECT_TRUE(world->person(96152));
    EXPECT_TRUE(areFriends(*world, mia.id, 96152));
    EXPECT_EQ(world->inhabitants().travellers().size(), 3u);
}

TEST_F(LamppostTest, OfTwoWhoAskOneIsThankedAndTheOtherReadsWhy) {
    const int mia = world->accounts().newcomer(false, "hers").id, noah = world->accounts().newcomer(false, "his").id;
    const auto gems = [&](int player) { return world->accounts().find(player)->gems; };
    const int before = gems(noah);
    for (int player : {mia, noah, noah}) inviteTraveller(*world, player, 96152);
    runtime::Loop::get().step(200000);
    EXPECT_EQ(gems(mia), before + 10);
    EXPECT_EQ(gems(noah), before);
    const auto letters = [&](int player, const char* words) {
        return world->store()
            .one("SELECT count(*) FROM letters WHERE receiver = ? AND sender = 96152 AND instr(text, ?)",
                 {player, words})
            .number();
    };
    EXPECT_EQ(letters(mia, "10 gems"), 1);
    EXPECT_EQ(letters(noah, "before you did"), 1);
}

TEST_F(LamppostTest, WhoeverIsOnHisWayArrivesAlthoughTheWorldEndsMeanwhile) {
    char folder[] = "/tmp/journey-test-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder));
    const auto begin = [&] {
        world.reset();
        world = makeTown(std::string(folder) + "/world.db");
    };
    begin();
    const int mia = world->accounts().newcomer(false, "device").id;
    inviteTraveller(*world, mia, 96152);
    runtime::Loop::get().step(100000);
    begin();
    runtime::Loop::get().step(70000);
    EXPECT_FALSE(world->person(96152));
    runtime::Loop::get().step(20000);
    EXPECT_TRUE(world->person(96152));
    EXPECT_TRUE(areFriends(*world, mia, 96152));
    begin();
    EXPECT_TRUE(world->person(96152));
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace localworld
