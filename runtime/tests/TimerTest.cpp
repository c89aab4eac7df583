#include "runtime/Timer.h"

#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

struct TimerTest : testing::Test {
    TimerTest() {
        Clock::useTestTime();
        start = Clock::now();
    }
    ~TimerTest() override {
        Loop::get().reset();
        Clock::useRealTime();
    }
    Ref<Timer> timer(double delay, int count) {
        auto t = make<Timer>(delay, count, Listener(owner, [this] { log += "t" + now() + " "; }));
        t->listen("timerComplete", owner, [this] { log += "done" + now() + " "; });
        return t;
    }
    std::string now() const { return std::to_string(int(Clock::now() - start + 0.5)); }

    Ref<EventDispatcher> owner = make<EventDispatcher>();
    double start = 0;
    std::string log;
};

TEST_F(TimerTest, CountsPausesAndGoesOn) {
    auto t = timer(100, 3);
    t->start();
    Loop::get().step(150);
    t->stop();
    Loop::get().step(1000);
    EXPECT_EQ(log, "t100 ");
    t->start();
    Loop::get().step(1000);
    EXPECT_EQ(log, "t100 t1250 t1350 done1350 ");
    EXPECT_FALSE(t->isRunning());
    EXPECT_EQ(t->currentCount(), 3);
}

TEST_F(TimerTest, MayBeChangedWhileItTells) {
    auto t = timer(100, 1);
    int rounds = 0;
    t->listen("timer", owner, [&] {
        if (++rounds < 3) t->reset();
    });
    t->listen("timerComplete", owner, [&] { t = nullptr; });
    t->start();
    Loop::get().step(150);
    EXPECT_EQ(log, "t100 ");
    t->start();
    Loop::get().step(100);
    t->start();
    Loop::get().step(500);
    EXPECT_EQ(log, "t100 t250 t350 done350 ");

    auto endless = timer(10, 0);
    endless->start();
    endless = nullptr;
    log.clear();
    Loop::get().step(500);
    EXPECT_EQ(log, "");
}

}  // namespace
}  // namespace runtime
