#include "client/ads/offerwalls/GemProviders.h"
#include "client/ads/offerwalls/OfferPartner.h"
#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/boot/Kenv.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "client/shell/tests/ShellFixture.h"

namespace zantalia {
namespace {

struct OfferWallTest : ShellTest {
    OfferWallTest() {
        NativeProperties::init(Xml::parse(R"(<properties>
            <superrewards host="http://a.example/" campaignID="c1"/><gambit host="http://b.example/" campaignID="c2"/>
            <gwallet host="http://c.example/" campaignID="c3"/><virool host="http://d.example/" campaignID="c4"/>
            <offertoro host="http://e.example/" appID="c5" publisher="1234"/><encrave host="http://f.example/"/>
            <jungroup host="{hostpath}offers/" campaignID="c6" site="s"/><offerwall mode="2"/></properties>)"));
        world->on("/members/promoservice", [this](const HttpQuery& query) {
            counted += query.body + "\n";
            return HttpReply(200, "");
        });
        URLHelper::setOpener([this](const std::string& address) { pages.push_back(address); });
        OfferWallLauncher::setImpl(nullptr);
    }
    ~OfferWallTest() override {
        OfferWallLauncher::setImpl(nullptr);
        URLHelper::setOpener(nullptr);
        NativeProperties::reset();
    }

    std::string counted;
    std::vector<std::string> pages;
};

TEST_F(OfferWallTest, EveryPartnerGetsWhatHeAsksFor) {
    const std::string env = "=" + Kenv::current().toString();
    const std::pair<const char*, std::string> walls[] = {
        {"superrewards", "http://a.example/super/offers?h=c1&uid=5&env" + env},
        {"gambit", "http://b.example/video_path?k=c2&uid=5&env" + env},
        {"gwallet", "http://c.example/network-node/impression?appId=c3&userId=5&gender=f&age=0&env" + env},
        {"virool", "http://d.example/offers/wall/c4?suid=5&env" + env},
        {"offertoro", "http://e.example/ifr/show/1234/5/c5?env" + env},
        {"encrave", "http://f.example/landingPages/kv/zt/promo.html?uid=5&country=US&env" + env},
    };
    for (const auto& [partner, address] : walls) {
        OfferWallLauncher::showWall(partner, 5);
        ASSERT_FALSE(pages.empty()) << partner;
        EXPECT_EQ(pages.back(), address);
    }
    step(200);
    EXPECT_NE(counted.find("partnerID=74"), std::string::npos) << counted;
    EXPECT_THROW(OfferWallLauncher::showWall("nobody", 5), std::invalid_argument);
    EXPECT_EQ(pages.size(), std::size(walls));

    // On a device without an offer service, the world's own list.
    OfferWallLauncher::setImpl(std::make_unique<MobileOfferWallLauncherImpl>());
    OfferWallLauncher::showWall("tapjoy", 5);
    EXPECT_EQ(pages.back(), Interface::hostPathOffset() + "offers/");
    EXPECT_THROW(OfferWallLauncher::showWall("virool", 5), std::invalid_argument);
}

}  // namespace
}  // namespace zantalia
