#pragma once
#include <gtest/gtest.h>

#include "client/core/time/FrameTick.h"
#include "client/diag/tests/LogCapture.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

// Time stands still but for what the test lets pass. Every 10 ms is a tick.
struct TickTest : testing::Test {
    TickTest() {
        runtime::Clock::useTestTime();
        FrameTick::start();
        runtime::Loop::get().reset();
        FrameTick::reset();
        runtime::Loop::get().setFrameRate(100);
        step(10);
    }
    ~TickTest() override {
        FrameTick::reset();
        runtime::Loop::get().reset();
        runtime::Loop::get().setFrameRate(24);
        runtime::Clock::useRealTime();
    }
    void step(double milliseconds) { runtime::Loop::get().step(milliseconds); }
    void tick() { step(10); }

    LogCapture log;
};

}  // namespace zantalia
