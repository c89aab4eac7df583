#include "client/condo/tests/CondoTest.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {
namespace {

TEST_F(CondoTest, AJukeboxPlaysTheOwnersRecordsAndGoesOnAtTheNextVisit) {
    arrive();
    const auto give = [this](const char* name) {
        const localworld::Item& item = *server->catalogue().itemAt(std::string("i/furniture/") + name);
        return server->homes().give(me, item);
    };
    give("music_cafe");
    const int rank = give("jukebox");
    server->homes().place({.rank = rank, .status = "h", .a = -300, .b = 1200});
    visit(me);
    ASSERT_TRUE(piece("jukebox"));
    const auto isPlaying = [this] {  // its own song, or the record
        const auto& room = *world->getRoom();
        return room.isSoundPlaying("room.radio.cafe") || room.isSoundPlaying("room.radio.hearth");
    };
    EXPECT_FALSE(isPlaying());

    const auto press = [this](const char* name) {
        const auto found = SpriteHelper::getAllByName(stage2d(), name);
        ASSERT_FALSE(found.empty()) << name;
        found[0]->dispatchEvent(runtime::Event("click", true));
        step(500);
    };
    tap(seen(piece("jukebox")->getPosition(), 160));
    press("playMusic");
    EXPECT_TRUE(isPlaying());
    EXPECT_EQ(kept(me, rank).state, 1);
    world->requestRoom("cafe");
    step(8000);
    visit(me);
    EXPECT_TRUE(isPlaying());
    tap(seen(piece("jukebox")->getPosition(), 160));
    press("stopMusic");
    EXPECT_FALSE(isPlaying());
    EXPECT_EQ(kept(me, rank).state, 0);
}

}  // namespace
}  // namespace zantalia
