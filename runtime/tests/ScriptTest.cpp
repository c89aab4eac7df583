#include "runtime/Script.h"

#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/Screen.h"
#include "runtime/Sprite.h"
#include "runtime/TextField.h"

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
        b->listen("click", b, [&log, name = b->name()] { log += name + " "; });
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

TEST(Script, ReadsTheInspectorsTexts) {
    Clock::useTestTime();
    Screen screen(make<Stage>(100, 100));
    Inspector::addText("news", [] { return std::string("The moon is up"); });
    std::string result;
    auto script = make<Script>(screen, "expect news moon\nnot news sun\nnot news moon", "s");
    script->start([&](const std::string& error) { result = error; });
    Loop::get().step(1000);
    EXPECT_EQ(result, "s:3: \"moon\" is in the text \"news\"");

    Loop::get().reset();
    Clock::useRealTime();
}

TEST(Script, AFingerHoversNowhereAndPutsTheKeyboardAway) {
    Clock::useTestTime();
    auto stage = make<Stage>(100, 100);
    stage->setFingerSize(10);
    Screen screen(stage);
    screen.connect();
    std::string log, result = "running";
    auto low = button("low", 0);
    low->setY(70);
    for (const char* type : {"rollOver", "mouseDown", "click"}) {
        low->listen(type, low, [&log, type] { log += std::string(type) + " "; });
    }
    stage->addChild(low);
    auto field = stage->addChild(make<TextField>());
    field->setName("field");
    field->setType(TextField::Type::Input);
    field->setSize(80, 20);
    const auto followText = [&] {
        stage->setSoftKeyboard(stage->wantsText() ? std::optional(Rect{0, 50, 100, 50}) : std::nullopt);
    };
    stage->listen("enterFrame", stage, followText);
    // What the keyboard has lifted comes down only when the finger is off it.
    auto send = stage->addChild(button("send", 80));
    send->listen("click", send, [&log] { log += "sent "; });
    stage->listen("softKeyboardDeactivate", stage, [&] { send->setY(30); });

    auto script = make<Script>(screen, "point 50 90\ntap field\ntext a\ntap send\ntap low", "s");
    script->start([&](const std::string& error) { result = error; });
    Loop::get().step(3000);
    EXPECT_EQ(result, "");
    EXPECT_EQ(field->text(), "a");
    EXPECT_EQ(log, "sent rollOver mouseDown click ");

    Loop::get().reset();
    Loop::get().setDisplay({});
    Clock::useRealTime();
}

}  // namespace
}  // namespace runtime
