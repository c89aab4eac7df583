#include "client/core/time/Delayer.h"

#include "client/boot/Future.h"
#include "client/core/tests/TickTest.h"
#include "client/core/time/EnterFrameHelper.h"

namespace zantalia {
namespace {

using runtime::make;
using runtime::Shared;

struct Caller : Shared {
    explicit Caller(std::string& l) : log(l) {}
    Callback<void()> say(std::string text) {
        return {this, [this, text] { log += text; }};
    }
    std::string& log;
};

struct DelayerTest : TickTest {
    std::string said;
    Ref<Caller> caller = make<Caller>(said);
};

TEST_F(DelayerTest, NextFrameMeansALaterTickAndAFaultEndsOneCallOnly) {
    Delayer::nextFrame({caller, [&] {
                            said += "a";
                            Delayer::nextFrame(caller->say("d"));
                        }});
    Delayer::nextFrame({caller, [] { throw std::runtime_error("broken window"); }});
    Delayer::nextFrameWithParams(Callback<void(std::string)>(caller, [&](std::string s) { said += s; }), "c");
    EXPECT_EQ(said, "");
    tick();
    EXPECT_EQ(said, "ac");
    EXPECT_TRUE(log.has("W broken window"));
    tick();
    EXPECT_EQ(said, "acd");
}

TEST_F(DelayerTest, TimedCallsInOrderUnlessCancelledOrOrphaned) {
    Ref<Caller> other = make<Caller>(said);
    Delayer::call(50, caller->say("2"));
    Delayer::call(45, other->say("never"));
    Delayer::call(41, caller->say("1"));
    Delayer::call(50, caller->say("3"));
    Ref<Cancellable> cancelled = Delayer::call(30, caller->say("cancelled"));
    cancelled->cancel();
    other = nullptr;
    EXPECT_FALSE(Delayer::call(1, caller->say("0")));
    EXPECT_FALSE(Delayer::call(-5, caller->say("0")));
    EXPECT_TRUE(log.has("E Delayer received a dtick of < 0. dtick = -5"));
    step(40);
    EXPECT_EQ(said, "00");
    step(10);
    EXPECT_EQ(said, "00123");
    Delayer::nextFrame(nullptr);
    EXPECT_TRUE(log.has("told to add a Function that's not a Function"));
}

TEST_F(DelayerTest, FrameFunctionsLastAddedFirst) {
    auto a = caller->say("a"), c = caller->say("c");
    Callback<void()> b(caller, [&] {
        said += "b";
        EnterFrameHelper::removeListener(a);
        EnterFrameHelper::addListener(c, false);
    });
    EnterFrameHelper::addListener(a);
    EnterFrameHelper::addListener(b);
    EnterFrameHelper::addListener(c);
    EnterFrameHelper::addListener(c);
    EXPECT_TRUE(log.has("EnterFrameHelper::addListener() was passed a function that is already registered"));
    tick();
    EXPECT_EQ(said, "cb");
    Delayer::call(20, caller->say("!"));
    EnterFrameHelper::reset();
    step(20);
    EXPECT_EQ(said, "cb!");
}

}  // namespace
}  // namespace zantalia
