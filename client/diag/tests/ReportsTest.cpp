#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kdazmora.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/tests/TickTest.h"
#include "client/model/Props.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/protocol/Experiments.h"
#include "client/shell/ShellCheats.h"
#include "runtime/Json.h"
#include "runtime/Network.h"

namespace zantalia {
namespace {

using runtime::make;

struct Reports : TickTest {
    Reports() {
        Interface::init({{"main", "http://web/"}, {"image", "http://web/image/"}});
        web = runtime::Server::http(runtime::Reach::Here, "web", 80, [this](auto& query, auto& reply) {
            asked.push_back(query.path() + " " + query.body);
            reply({200, overrides});
        });
    }
    ~Reports() override {
        Abcache::reset();
        Props::reset();
        ShellCheats::reset();
        CrashReportMobile::reset();
        Kworld::reset();
        Kdazmora::reset();
        Future::reset();
        Interface::reset();
        Plat::init(PlatDevice::Android);
    }
    runtime::Ref<runtime::Server> web;
    std::string overrides;
    std::vector<std::string> asked;
};

TEST_F(Reports, OnlyRegisteredValuesCanBeExperimentedWith) {
    overrides = R"([{"class": "SlotMachineOptions", "field": "reelSpeed", "value": "3"},
                    {"class": "SlotMachineOptions", "field": "reelSpeed", "value": "9"},
                    {"class": "Kenv", "field": "current", "value": "x"}])";
    int called = 0;
    auto owner = make<NamedValues>();
    Abcache::ensureAbtest({owner, [&] { ++called; }});
    Abcache::ensureAbtest({owner, [&] { ++called; }});
    EXPECT_EQ(SlotMachineOptions::reelSpeed(), 2);
    step(50);
    EXPECT_EQ(called, 2);
    EXPECT_EQ(SlotMachineOptions::reelSpeed() + SlotMachineOptions::reelSpeed(), 6);
    step(50);
    auto count = [&](const char* path) {
        return std::count_if(asked.begin(), asked.end(), [&](auto& a) { return a.starts_with(path); });
    };
    EXPECT_EQ(count("/members/getABTestResourceOverrides"), 1);
    EXPECT_EQ(count("/ABTestErrorLogger"), 2);
    EXPECT_EQ(count("/members/markABTestExperienceAffected"), 1);
    EXPECT_EQ(OfferOrderingStrategy::strategy(), KOfferOrderingStrategy::NoPromos);
}

TEST_F(Reports, TheCrashTrailFitsIntoAMessage) {
    CrashReportMobile::writeEntryRoomSwitch("too early");
    CrashReportMobile::start();
    step(12000);
    for (int i = 0; i < 2000; ++i) CrashReportMobile::writeEntryRoomSwitch("room" + std::to_string(i));
    std::string text = CrashReportMobile::json();
    EXPECT_LE(text.size(), 65535u);
    runtime::Json trail = runtime::Json::parse(text);
    const runtime::Json& last = trail["entries"][trail["entries"].size() - 1];
    EXPECT_EQ(last["room"].text(), "room1999");
    EXPECT_EQ(last["seconds_playing"].integer(), 12);
    EXPECT_TRUE(last["memory"].text().ends_with(" mbs"));
}

TEST_F(Reports, DeveloperCommandsAreNothingForPlayers) {
    EXPECT_FALSE(ShellCheats::doCheat("breel 5"));
    Future::setFEnabled(true);
    EXPECT_TRUE(ShellCheats::doCheat("breel 5"));
    EXPECT_EQ(Plat::current().Slots_cframeSkipBitmapReel(), 5);
    EXPECT_TRUE(ShellCheats::doCheat(" party_limit 3 "));
    EXPECT_EQ(Props::Shell::cplayerRequiredToStartTotemParty(), 3);
    EXPECT_FALSE(ShellCheats::doCheat("hello everybody"));
}

TEST_F(Reports, SwitchesFollowWorldAndEdition) {
    EXPECT_EQ(Props::Shell::urlLogoPathForWorld(), "http://web/image/i/zt/t/logos/");
    EXPECT_TRUE(Props::Shell::fBragBagEnabled() && Props::Shell::fShowInterstitialAds());
    EXPECT_EQ(Props::Shell::stEnvForSettings(), "mobile");
    Props::AppStore::setLookup([](const std::string& key) -> runtime::Json { throw std::runtime_error("no " + key); });
    Plat::current().setParameters({});
    EXPECT_EQ(Props::AppStore::stReviewUrl(), "");
    EXPECT_TRUE(log.has("no appStoreDetailsURL"));
    Kworld::set(Kworld::Dazmora);
    EXPECT_EQ(Props::Shell::urlLogoPathForWorld(), "http://web/image/i/qv/t/logos/dazmora/");
    EXPECT_TRUE(Props::Shell::fAllowVeroZidudaAndLoveHotel());
}

}  // namespace
}  // namespace zantalia
