#include "client/world/WorldSettings.h"

#include <gtest/gtest.h>

#include "client/world/WorldHistory.h"

namespace zantalia {
namespace {

TEST(WorldSettings, ReadsRoomPointsAndTexts) {
    EXPECT_EQ(WorldSettings(runtime::Xml()).getActivityVesk("animation"), 0);
    EXPECT_EQ(WorldSettings::defaultRoom_, "arcadia-boardwalk-exterior");
    WorldSettings settings(runtime::Xml::parse(R"(<config><world default_room="cafe">
            <veskActivities><activity name="animation" points="3"/><activity name="animation" points="5"/></veskActivities>
            <veskActivities><activity name="dance" points="9"/></veskActivities></world>
        <strings><hello text="Hi"/></strings></config>)"));
    EXPECT_EQ(std::exchange(WorldSettings::defaultRoom_, WorldSettings::kFirstRoom), "cafe");
    EXPECT_EQ(settings.getActivityVesk("animation"), 5);
    EXPECT_EQ(settings.getActivityVesk("dance"), 0);
    EXPECT_EQ(settings.getElement().name(), "config");
    EXPECT_EQ(settings.getElementList("veskActivities").size(), 2u);
    EXPECT_EQ(settings.getString("hello") + settings.getString("bye"), "Hi");
}

TEST(WorldHistory, HoldsEachRoomOnceInARow) {
    WorldHistory history;
    EXPECT_FALSE(history.getCurrentPlace() || history.getPreviousPlace());
    history.addPlace(RoomRequest("home", {}, 7));
    history.addPlace(RoomRequest("home", {}, 8));
    EXPECT_FALSE(history.getPreviousPlace());
    history.addPlace(RoomRequest("pier"));
    EXPECT_EQ(history.getCurrentPlace()->room(), "pier");
    EXPECT_EQ(history.getPreviousPlace()->useridOwner(), 8);
    history.removeLast();
    EXPECT_EQ(history.getCurrentPlace()->room(), "home");
}

}  // namespace
}  // namespace zantalia
