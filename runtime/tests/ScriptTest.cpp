#include "runtime/Script.h"

#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Screen.h"
#include "runtime/Sprite.h"

namespace runtime {
namespace {

Ref<Sprite> button(std::string name, double x) {
    auto sprite = make<Sprite>();
    sprite->setName(std::move(name));
    sprite->graphics().beginFill(0);
    sprite->graphics().drawRect(x, 0, 20, 20);
    return sprite;
}

TEST(Script, WaitsForItsTargetsAndSaysWhatFailed) {
    Clock::useTestTime();
    auto stage = make<Stage>(100, 50);
    Screen screen(stage);
    screen.connect();
    std::string log, result = "running";
    auto tapped = [&](const Ref<Sprite>& b) {
        b->addEventListener("click", {b, [&log, name = b->name()] { log += name + " "; }});
        return b;
    };
    stage->addChild(tapped(button("play", 0)));
    stage->addChild(tapped(button("play", 40)))->setX(1);
    auto late = tapped(button("late", 70));
    Loop::get().callAt(Clock::now() + 3000, {stage, [&] { stage->addChild(late); }});

    auto script = make<Script>(screen, "# a comment\ntap play\n\ntap late\ntap 5 5\ntap \"not there\"\nwait 5", "s");
    script->start([&](const std::string& error) { result = error; });
    Loop::get().step(5000);
    EXPECT_EQ(log, "play late play ");
    EXPECT_EQ(result, "running");
    Loop::get().step(10000);
    EXPECT_EQ(result, "s:6: nothing that can be tapped is named or shows \"not there\"");
    EXPECT_THROW(make<Script>(screen, "wait 1\njump 5", "s"), std::invalid_argument);

    Loop::get().reset();
    Loop::get().setDisplay({});
    Clock::useRealTime();
}

}  // namespace
}  // namespace runtime
