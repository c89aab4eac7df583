#include <gtest/gtest.h>

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kmobilestore.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/tests/LogCapture.h"

namespace zantalia {
namespace {

struct Tables : testing::Test {
    ~Tables() override {
        Plat::init(PlatDevice::Android);
        Kenv::use(Kenv::Home);
        Kworld::reset();
        Interface::reset();
        Version::reset();
    }
    LogCapture log;
};

TEST_F(Tables, ADesktopIsATabletWithAMouse) {
    Plat::init(Plat::deviceFromName("toaster"), {.fMouseOnly = true, .fDesktopSystem = true});
    EXPECT_TRUE(log.has("toaster"));
    Plat& plat = Plat::current();
    EXPECT_EQ(plat.id(), 2);
    EXPECT_TRUE(plat.fTablet() && plat.fAllowFilters());
    EXPECT_FALSE(plat.fSupportsTouchInput() || plat.fButtonClickOnMouseDown());
    EXPECT_EQ(plat.eventClick(), "click");
    plat.setProperties({{"allow-filters", "false"}});
    EXPECT_FALSE(plat.fAllowFilters());
    plat.setFidelity(1);
    EXPECT_TRUE(plat.fAllowFilters());

    Plat::init(PlatDevice::Android, {.fOwnDevice = true});
    EXPECT_TRUE(plat.fSupportsFeature("challenge")) << "what a desktop has, a finger reaches too";
    Plat::init(PlatDevice::Android);
    EXPECT_FALSE(plat.fSupportsFeature("challenge"));
    EXPECT_EQ(plat.eventClick(), "mouseDown");
    EXPECT_THROW(plat.idMobileStorePaymentMethod(), std::logic_error);
    plat.setParameters({});
    EXPECT_EQ(plat.idMobileStorePaymentMethod(), 47);
}

TEST_F(Tables, EnvironmentsAndWorlds) {
    Kenv::set("slots");
    EXPECT_EQ(Kenv::current(), Kenv::Slots);
    EXPECT_TRUE(Plat::current().fOverrideModalOverlay() && Kenv::current().fuseNativeCreditPayment());
    Kenv::set("nowhere");
    EXPECT_EQ(Kenv::current().toString(), "home");
    EXPECT_TRUE(log.has("nowhere"));

    EXPECT_EQ(Kworld::fromValue(5), nullptr);
    Kworld::set(Kworld::Dazmora);
    Kworld::set(Kworld::Dazmora);
    EXPECT_THROW(Kworld::set(Kworld::Zantalia), std::logic_error);
    EXPECT_EQ(Kworld::fromValue(5), &Kworld::Dazmora);
    EXPECT_EQ(Kworld::fromImageExtension("ZT"), Kworld::Zantalia);
}

TEST_F(Tables, PathsAndIds) {
    NamedValues parameters{
        {"main", "http://h/"},       {"cdn", "http://h/cdn"},  {"image", "http://h/image/i"}, {"userID", "1001"},
        {"sessionID", "s-secret-1"}, {"crews", "http://h/c/"}, {"other", "ignored"}};
    Interface::init(parameters);
    EXPECT_EQ(Interface::cdnPathOffset(), "http://h/cdn/");
    EXPECT_EQ(Interface::imagePathOffset(), "http://h/image/");
    EXPECT_EQ(Interface::getPathGameImages(), "http://h/image/i/zt/");
    EXPECT_EQ(Interface::cdnDynamicPhotos(), "http://h/image/photos/");
    EXPECT_EQ(Interface::secureHostPathOffset(), "http://h/");
    EXPECT_EQ(Interface::userID(), 1001);
    Interface::setDefaultUserID(7);
    EXPECT_EQ(Interface::userID(), 7);
    Output::info("session " + Interface::sessionID());
    EXPECT_EQ(log.lines.back(), "I session (hidden)");
}

TEST_F(Tables, VersionsOnAddresses) {
    EXPECT_EQ(URLHelper::urlWithVersion("http://h/config/a.xml"), "http://h/config/a.xml?v=215.5050.22.2016-05-12");
    Version::init({{"v", "1"}, {"vc", "2"}});
    Version::init({{"v", "3"}});
    EXPECT_EQ(URLHelper::urlWithVersion("http://h/games/info/shell?a=b#top"), "http://h/games/info/shell?a=b&v=2#top");
    EXPECT_EQ(URLHelper::urlWithVersion("x"), "x?v=1");
    for (const char* bad : {"file:///etc/passwd", "javascript:alert(1)", "-x", "http://"}) {
        EXPECT_FALSE(URLHelper::fMayOpen(bad)) << bad;
    }
    EXPECT_TRUE(URLHelper::fMayOpen("HTTPS://h/"));
}

}  // namespace
}  // namespace zantalia
