#include <gtest/gtest.h>

#include <filesystem>

#include "client/protocol/LockedFeatures.h"
#include "client/shell/Places.h"
#include "client/shell/PlayerLocation.h"
#include "client/shell/ShellSettings.h"

namespace zantalia {
namespace {

using runtime::Xml;

struct PlacesTest : testing::Test {
    ~PlacesTest() override { Places::reset(); }

    void read(const std::string& districts, const std::string& rest = {}) {
        std::string error;
        Xml document = Xml::parse("<Places>" + rest + "<Districts>" + districts + "</Districts></Places>", &error);
        ASSERT_EQ(error, "");
        Places::readFromXML(document);
    }
    bool isLocked(const char* url) { return Places::getPlace(url)->isLocked(); }
};

TEST_F(PlacesTest, ShippedPlacesHaveTheirRooms) {
    Places::init();
    int open = 0;
    Places::forEachPlace([&](Place& place) {
        if (place.isFuture()) return true;
        ++open;
        const bool fRoom = std::filesystem::exists("content/i/world/" + place.getName() + "/room.xml");
        EXPECT_TRUE(fRoom || place.getName() == "contests") << place.getName();  // that is a menu
        EXPECT_NE(place.getDisplayName().toString(), "") << place.getID();
        return true;
    });
    EXPECT_GT(open, 1);
    EXPECT_EQ(Places::getPlaceID(ShellSettings::kDefaultRoom), 103);
    for (int id : {137, 166, 201}) EXPECT_TRUE(Places::getPlaceByID(id)) << id;
}

TEST_F(PlacesTest, LocksAreInheritedAndOpenedByLevel) {
    read(R"(<District id="1" url="d" lock="kWonderland"><Place id="2" url="plain"/>
                <Place id="3" url="own" lock="kPier"><Place id="4" url="deep"/></Place>
                <Place id="5" url="bought" unlock="3" unlockitem="77"/></District>
            <District id="6" url="open"/><District id="7" url="never" lock="none"/>)");
    for (const char* url : {"d", "plain", "bought"}) EXPECT_TRUE(isLocked(url)) << url;
    EXPECT_FALSE(isLocked("open") || isLocked("never"));

    Places::updateLocks(LockedFeatures::kPier.getDbValue());
    EXPECT_FALSE(isLocked("d") || isLocked("plain"));
    EXPECT_TRUE(isLocked("own") && isLocked("deep"));
    EXPECT_EQ(Places::getPlace("deep")->getUnlockLevel(), LockedFeatures::kPier.getLevelRequired());

    Place& bought = *Places::getPlace("bought");
    EXPECT_TRUE(bought.isLocked());
    EXPECT_FALSE(bought.getLock());
    Places::unlockPlaceByUnlockID(3);
    EXPECT_FALSE(bought.isLocked());
}

TEST_F(PlacesTest, FindsPlacesByAddressDetailsAndLayer) {
    read(R"(<District id="103" url="walk"><Place id="105" url="sideshow" fixed_size="6">
                <Place id="10502" url="sideshow" details="kTagCategory,STRING,Music"/>
                <Place id="10503" url="sideshow" details="kTagCategory,STRING,Animals"/></Place>
                <Place id="106" url="a/hub"/></District>
            <District id="120" url="x/layer_2"><Place id="121" url="x/layer_2/hub" unlock="9"/></District>)",
         R"(<Unlock method="message"/><Startmap><Place url="pool" starturl="lobby"/></Startmap>)");
    RoomDetails music = Place::parseDetails("kTagCategory,STRING,Music");
    EXPECT_EQ(Places::getPlaceWithDetails("sideshow", music)->getID(), 10502);
    EXPECT_EQ(Places::getPlaceWithDetails("sideshow", {})->getID(), 105);
    EXPECT_EQ(Places::getPlaceDistrict("sideshow")->getID(), 103);
    EXPECT_EQ(Places::getStartURL("pool"), "lobby");
    EXPECT_TRUE(isLocked("walk"));  // every district, until the server says otherwise

    Places::setCurrentPlace(Places::getPlace("x/layer_2"));
    EXPECT_EQ(Places::hub(), "a/hub");
    Places::updateLocks({});
    Places::unlockPlaceByUnlockID(9);
    EXPECT_EQ(Places::hub(), "x/layer_2/hub");
    EXPECT_EQ(PlayerLocation(5, "x/layer_2/hub", "here").getPlaceName(), "here");
}

TEST(ShellSettingsTest, DevicesReplaceWholeSections) {
    Xml text = Xml::parse(R"(<shell><environments>
        <default><upsell usePaymentDialog="true" url="{hostpath}payment.jsp"/>
            <gemsmenu showFree="false"><topAd provider="jsonFeed"/></gemsmenu></default>
        <mobile><gemsmenu><topAd provider="ztAd"/></gemsmenu><games external_links="false"/></mobile>
        </environments></shell>)");
    ShellSettings home(text, "home"), mobile(text, "mobile");
    EXPECT_TRUE(home.gemChoiceShowFreeCount());
    EXPECT_TRUE(home.externalLinksEnabled());
    EXPECT_FALSE(mobile.gemChoiceShowFreeCount());
    EXPECT_FALSE(mobile.externalLinksEnabled());
    EXPECT_EQ(mobile.getGemsMenuXML()["showFree"], "");
    EXPECT_TRUE(mobile.usePaymentDialog() && mobile.externalAdsEnabled());
    EXPECT_TRUE(mobile.paymentURL().ends_with("payment.jsp"));
    mobile.readFromHostXML(Xml::parse(R"(<host><server skipauth="true"/><future enabled="true"/></host>)"));
    EXPECT_TRUE(mobile.skipauth() && mobile.isFutureEnabled() && mobile.isCheatsEnabled());
}

}  // namespace
}  // namespace zantalia
