// Every test begins as the program does, whichever ran before it.
#include <gtest/gtest.h>

#include "client/avatar/Skeleton.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kdazmora.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/FrameTick.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/HelperGpuInit.h"
#include "client/gpu/ui/Kmodal.h"
#include "client/gpu/ui/Ktypeface.h"
#include "client/gpu/ui/Scrollbar.h"
#include "client/model/NativeProperties.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/WebserverRequest.h"
#include "client/signin/Startup.h"
#include "client/world/WorldSettings.h"

namespace zantalia {
namespace {

// Puts state that outlives a single test, held in statics and singletons, back to a known start.
// State that a new class keeps beyond a test belongs here too, or results would depend on the
// order of tests.
struct FreshStart : testing::EmptyTestEventListener {
    // GoogleTest calls this before it constructs the fixture, so what a fixture such as TickTest
    // sets in its constructor is not undone.
    void OnTestStart(const testing::TestInfo&) override {
        PlayerReset::run();
        MessageHandlerSreq::instance().close();
        ClientSocket::reset();
        // Comes after the socket's reset, so these values are the ones that hold.
        ClientSocket::fBlockConnect = MessageHandler::fAllowAutoReconnect = false;
        Startup::forgetAll();
        NativeProperties::reset();
        WebserverRequest::reset();
        Interface::reset();
        Future::reset();
        Kworld::reset();
        WorldSettings::defaultRoom_ = WorldSettings::kFirstRoom;
        Kdazmora::reset();
        Kenv::use(Kenv::Home);
        Plat::init(PlatDevice::Android);
        SpriteGpu::reset();
        Kmodal::reset();
        HelperGpuInit::reset();
        Scrollbar::reset();
        Button::fTouchDisplay = false;
        Ktypeface::reset();
        FrameTick::reset();
        Skeleton::reset();
    }
};

// Initialized before main runs the tests, which is how the listener gets registered without a call
// from anywhere. GoogleTest owns it from then on and deletes it.
[[maybe_unused]] const bool kListens = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();

}  // namespace
}  // namespace zantalia
