#include "runtime/ContextMenu.h"

#include <gtest/gtest.h>

#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

TEST(ContextMenu, NamesWhatWasUnderThePointer) {
    auto stage = make<Stage>(300, 200);
    auto room = stage->addChild(make<Sprite>());
    auto thing = room->addChild(make<Sprite>());
    thing->graphics().beginFill(0x7D64B8);
    thing->graphics().drawRect(0, 0, 300, 200);
    auto menu = make<ContextMenu>();
    auto item = make<ContextMenuItem>("Translate (alt-click)");
    auto off = make<ContextMenuItem>("Color Text", true);
    off->setEnabled(false);
    menu->items() = {item, make<ContextMenuItem>("Translate by Key"), off};
    room->setContextMenu(menu);
    DisplayObject* target = nullptr;
    item->listen("menuItemSelect", item, [&](ContextMenuEvent& e) { target = e.mouseTarget(); });

    stage->contextMenuAsked({50, 40});
    ASSERT_TRUE(stage->popup());
    stage->click({10, 10});  // beside it
    EXPECT_FALSE(stage->popup());
    EXPECT_FALSE(target);

    stage->contextMenuAsked({50, 40});
    stage->pointerMoved({80, 55});
    stage->click({80, 55});
    EXPECT_EQ(target, thing.get());
    EXPECT_FALSE(stage->popup());
}

}  // namespace
}  // namespace runtime
