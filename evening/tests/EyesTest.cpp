#include "evening/Eyes.h"

#include <gtest/gtest.h>

#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

using namespace runtime;

namespace {

constexpr std::uint32_t kCream = 0xFFF4DF, kPaper = 0xFFF8EA, kPlum = 0x35245F, kInk = 0x1C1338;

Ref<Sprite> box(Container& in, std::uint32_t color, const Rect& place, bool fButton = false) {
    auto sprite = in.addChild(make<Sprite>());
    sprite->graphics().beginFill(color);
    sprite->graphics().drawRect(0, 0, place.width, place.height);
    sprite->setPosition(place.x, place.y);
    sprite->setButtonMode(fButton);
    return sprite;
}

Ref<TextField> words(Container& in, std::uint32_t color, double x, double y, const char* text = "Lantern Square") {
    auto field = in.addChild(make<TextField>());
    field->setDefaultTextFormat({.font = "Lato", .size = 16, .color = color});
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    field->setPosition(x, y);
    return field;
}

struct Look {
    const char* name;
    std::function<void(Container& window)> build;
    std::vector<Meant> faults;
};

const Look kLooks[] = {
    {"good", [](Container& w) { words(w, kCream, 40, 40); }, {}},
    {"no contrast",
     [](Container& w) {
         box(w, kPaper, {20, 20, 200, 60});
         words(w, kCream, 40, 40);
     },
     {Meant::Pale}},
    {"letters whose strokes fill no pixel",
     [](Container& w) { words(w, kCream, 40, 40)->setScale(0.4); },
     {Meant::Pale}},
    {"half of it on white",
     [](Container& w) {
         box(w, kPaper, {-20, 20, 110, 60});
         words(w, kCream, 40, 40);
     },
     {Meant::Pale, Meant::Outside}},
    {"an outline helps",
     [](Container& w) {
         box(w, kPaper, {20, 20, 200, 60});
         words(w, kCream, 40, 40)->setFilters({Filter::glow(kInk, 1, 3, 3, 10)});
     },
     {}},
    {"meant so",
     [](Container& w) {
         box(w, kPaper, {20, 20, 200, 60});
         setMeant(*words(w, kCream, 40, 40), Meant::Pale);
     },
     {}},
    {"behind something of the same window",
     [](Container& w) {
         words(w, kCream, 40, 40);
         box(w, kPlum, {90, 20, 100, 60});
     },
     {Meant::Cut}},
    {"beside the shadow of what covers the rest",
     [](Container& w) {
         words(w, kCream, 40, 40);
         box(w, kPlum, {70, 45, 100, 60})->setFilters({Filter::dropShadow(0, 45, 0, 1, 8, 8, 2)});
     },
     {Meant::Cut}},
    {"wholly behind", [](Container& w) { words(w, kCream, 40, 40), box(w, kPlum, {20, 20, 200, 60}); }, {}},
    {"more lines than its box has room for",
     [](Container& w) {
         auto field = words(w, kCream, 40, 40, "Someone always keeps the fire going.");
         field->setAutoSize(TextField::AutoSize::None);
         field->setWordWrap(true);
         field->setSize(100, 40);
     },
     {Meant::Cut}},
    {"at the edge of a list",
     [](Container& w) {
         auto list = w.addChild(make<Sprite>());
         words(*list, kCream, 40, 40);
         list->setScrollRect(Rect{0, 0, 200, 51});
     },
     {}},
    {"begins above its list",
     [](Container& w) {
         auto list = w.addChild(make<Sprite>());
         words(*list, kCream, 40, 40);
         list->setScrollRect(Rect{0, 50, 200, 60});
         list->setY(40);
     },
     {Meant::Cut}},
    {"scrolled",
     [](Container& w) {
         auto list = w.addChild(make<Sprite>());
         words(*list, kCream, 40, 10, "The Moon & Kettle");
         words(*list, kCream, 40, 40);
         list->setScrollRect(Rect{0, 50, 200, 60});
         list->setY(40);
     },
     {}},
    {"on other words",
     [](Container& w) {
         words(w, kCream, 40, 40);
         words(w, kCream, 70, 46, "Marlo Quince");
     },
     {Meant::Cut, Meant::Mixed}},  // a little of the lower ones is hidden
    {"too long for its box",
     [](Container& w) {
         box(w, 0x6C52AE, {20, 20, 100, 60});
         words(w, kCream, 40, 40);
     },
     {Meant::Outside}},
    {"a covered button",
     [](Container& w) {
         box(w, kInk, {40, 40, 100, 30}, true);
         box(w, kPlum, {60, 30, 100, 50}, true);
     },
     {Meant::Covered}},
    {"a button beyond the screen", [](Container& w) { box(w, kInk, {340, 40, 100, 30}, true); }, {Meant::Away}},
    {"a button that the keyboard has pushed out",
     [](Container& w) {
         box(w, kInk, {40, -15, 100, 30}, true);
         w.stage()->setSoftKeyboard(Rect{0, 100, 400, 100});
     },
     {}},
    {"keys for thin fingers",
     [](Container& w) {
         box(w, kInk, {40, 40, 10, 10}, true);
         box(w, kInk, {52, 40, 10, 10}, true);
     },
     {Meant::Small, Meant::Small}},
};

TEST(EyesTest, seesWhatAPlayerCannotReadOrReach) {
    for (const Look& look : kLooks) {
        SCOPED_TRACE(look.name);
        auto stage = make<Stage>(400, 200);
        stage->setColor(kPlum);
        stage->setFingerSize(44);
        look.build(*stage->addChild(make<Sprite>()));
        std::vector<Meant> found;
        for (const Eyes::Fault& fault : Eyes().look(*stage)) found.push_back(fault.kind);
        EXPECT_EQ(found, look.faults);
    }
}

}  // namespace
