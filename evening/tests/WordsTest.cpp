#include "evening/Words.h"

#include <gtest/gtest.h>

#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

using namespace runtime;

namespace {

void nothing(Event&) {}

Ref<TextField> write(Container& in, const char* text, double x, double y) {
    auto field = in.addChild(make<TextField>());
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    field->setPosition(x, y);
    return field;
}

Ref<Sprite> window(Stage& stage) {
    auto sprite = stage.addChild(make<Sprite>());
    sprite->addEventListener("escape", Listener(&nothing));
    return sprite;
}

TEST(Words, AreThoseOfTheWindowInFrontLineByLine) {
    const auto stage = make<Stage>(400, 300);
    EXPECT_TRUE(wordsInFront(*stage).empty());
    write(*window(*stage), "behind", 10, 10);
    const auto front = window(*stage);
    write(*front, "below", 10, 100);
    write(*front, "right", 200, 41);  // a little lower than what it stands beside
    write(*front, "left", 10, 42);
    write(*front, "hidden", 10, 10)->setVisible(false);
    write(*front, "beyond the screen", 10, 400);
    write(*front, "secret", 10, 150)->setDisplayAsPassword(true);
    const auto button = front->addChild(make<Sprite>());
    button->addEventListener("click", Listener(&nothing));
    write(*button, "Buy", 10, 200)->setTouchable(false);
    using Words = std::vector<std::string>;
    EXPECT_EQ(wordsInFront(*stage), (Words{"left", "right", "below", "******", "Buy"}));
    button->setMouseEnabled(false);
    EXPECT_EQ(wordsInFront(*stage).back(), "Buy (off)");
}

}  // namespace
