#pragma once
#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

// The base of tests that let hours pass.
struct TestClock : testing::Test {
    TestClock() { runtime::Clock::useTestTime(); }
    ~TestClock() override {
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
};

}  // namespace localworld
