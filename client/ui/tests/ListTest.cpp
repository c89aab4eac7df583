#include "client/ui/RecordList.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/SpriteListboxLazy.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

using namespace runtime;

struct ListTest : UiTest {
    Ref<Sprite> block(double width, double height) {
        auto sprite = make<Sprite>();
        sprite->graphics().beginFill(0);
        sprite->graphics().drawRect(0, 0, width, height);
        return sprite;
    }
    // 100 cells of 20; counts the images that live.
    Ref<SpriteListboxLazy> lazyList(int cimageToStore) {
        auto list = stage2d()->addChild(
            make<SpriteListboxLazy>(200, 100, SpriteListboxLazy::Options{.cimageToStore = cimageToStore}));
        Lazyscroll::Cells cells;
        for (int i = 0; i < 100; ++i) {
            cells.push_back(make<LazyimgDob>(
                i, 100, 20,
                [this](LazyimgDob&) -> Ref<DisplayObject> {
                    ++images;
                    return block(100, 20);
                },
                [this](LazyimgDob&, DisplayObject&) { --images; }));
        }
        list->addRange(cells);
        list->listen(EventLazyimgSelectionChanged::EVENT, stage, [this] { ++selections; });
        return list;
    }
    void drag(Point from, Point to) {
        stage->pointerMoved(from);
        stage->pointerPressed(from);
        for (int i = 1; i <= 5; ++i) {
            step(10);
            stage->pointerMoved(from + (to - from) * (i / 5.0));
        }
        stage->pointerReleased(to);
    }

    // Of the open list of a combo box, the only other thing on the stage.
    static const TextField* entry(const std::string& text) {
        const TextField* found = nullptr;
        SpriteHelper::visitAllChildren(stage2d()->childAt(1), [&](DisplayObject* dob) {
            auto* field = dynamic_cast<TextField*>(dob);
            if (field && field->text() == text) found = field;
        });
        return found;
    }
    void choose(const std::string& text) { click(*entry(text)); }

    int images = 0, selections = 0;
};

TEST_F(ListTest, OnlyWhatIsNearTheViewHasImages) {
    auto list = lazyList(4);
    EXPECT_EQ(images, 8);  // 5 in view, half a view below
    list->setDuScroll(1000);
    EXPECT_EQ(images, 11 + 4);
    EXPECT_EQ(list->computeRgLazyimgVisible().size(), 5u);
    list->setPctScroll(1);
    EXPECT_EQ(list->duScroll(), 1900);
    list->resize(200, 60, false, true);
    EXPECT_EQ(list->duScroll(), 1940) << "the end stays in view";
    list->rglazyimg()[0]->setDyHeight(50);
    EXPECT_EQ(list->duContent(), 2030);
    list->removeAll();
    EXPECT_EQ(images, 0);
}

TEST_F(ListTest, DragsScrollAndTapsSelect) {
    auto list = lazyList(-1);
    drag({50, 80}, {50, 30});
    EXPECT_GE(list->duScroll(), 50);
    EXPECT_EQ(selections, 0);
    step(2000);
    int flung = list->duScroll();
    EXPECT_GT(flung, 60);
    step(500);
    EXPECT_EQ(list->duScroll(), flung);
    stage->click({50, 50});
    stage->click({50, 50});
    EXPECT_EQ(selections, 1);
    int index = list->lazyimgSelectedIndex();
    EXPECT_EQ(index, (flung + 50) / 20);
    list->moveSelectedItemUp();
    EXPECT_EQ(list->lazyimgSelectedIndex(), index - 1);
    stage->wheelTurned(-1);
    EXPECT_EQ(list->duScroll(), flung + 40);
}

TEST_F(ListTest, LongRowsMakeRoomForTheScrollBar) {
    using Words = RecordList<int>;  // how much there is to read: the narrower, the higher
    const auto makeRow = [this](int words, const LazyimgDob& cell) {
        return block(cell.dxWidth(), words / cell.dxWidth());
    };
    auto list = stage2d()->addChild(make<Words>(200, 100, Words::Rows{.height = 0, .make = makeRow}));
    const int narrow = 200 - list->duScrollbarMinor();
    const struct {
        std::vector<int> records;
        int width, content;
    } cases[] = {{{8000, 2000}, 200, 50}, {{8000, 8000, 8000}, narrow, 3 * (8000 / narrow)}, {{4000}, 200, 20}};
    for (const auto& [records, width, content] : cases) {
        list->show(records);
        EXPECT_EQ(list->duContent(), content);
        EXPECT_EQ(list->fShowScrollbar(), width == narrow);
        for (const Ref<Lazyimg>& cell : list->rglazyimg()) {
            EXPECT_EQ(static_cast<LazyimgDob&>(*cell).dob()->width(), width);
        }
    }
}

TEST_F(ListTest, TakesThePointerAgainAfterItsMovements) {
    const Ref<SpriteListboxLazy> list = lazyList(10);
    EXPECT_FALSE(list->ensureVisible(list->rglazyimg()[90].get(), false, 500));
    EXPECT_FALSE(list->mouseChildren());
    step(300);
    EXPECT_FALSE(list->ensureVisible(list->rglazyimg()[50].get(), false, 500)) << "in the place of the first";
    EXPECT_FALSE(list->mouseChildren());
    step(5000);
    EXPECT_TRUE(list->mouseEnabled() && list->mouseChildren());
}

TEST_F(ListTest, ButtonsInsideActOnTheRelease) {
    useDevice(true);
    int clicks = 0;
    auto pane = stage2d()->addChild(make<ScrollableTabPane>(200, 100, ScrollableTabPane::Options{.fScroll = true}));
    auto button = make<SpriteButton>(Kbutton::Small(), Btncontrol::Function(stage, [&] { ++clicks; }));
    pane->insert(button);
    auto press = [&] {
        step(1000);
        stage->pointerMoved({20, 20});
        stage->pointerPressed({20, 20});
    };
    press();
    EXPECT_EQ(clicks, 1) << "nothing to scroll";
    stage->pointerReleased({20, 20});
    pane->insert(block(10, 400));
    pane->updateScrollBar(400);
    press();
    EXPECT_EQ(clicks, 1);
    stage->pointerReleased({20, 20});
    EXPECT_EQ(clicks, 2);
    drag({20, 25}, {20, 12});
    EXPECT_EQ(clicks, 2);
}

TEST_F(ListTest, WhoScrollsPressesNothing) {
    for (const bool fTouch : {false, true}) {
        useDevice(fTouch);
        int taps = 0;
        const Btncontrol::Function tap(stage, [&] { ++taps; });
        auto box = make<SpriteCheckbox>(FS("All of it"), false);
        box->listen(SpriteCheckbox::CHECK_STATE_CHANGED, stage, [&] { ++taps; });
        auto choice = make<SpriteCombobox>(100, SpriteCombobox::Options());
        choice->addTextItem(FS("One"), 1);
        auto keeper = block(100, 20);  // stops presses on their way up
        keeper->addEventListener("mouseDown", [](Event& event) { event.stopPropagation(); });
        const Ref<DisplayObject> things[] = {
            make<SpriteButton>(Kbutton::Small(), tap),
            box,
            make<SpriteRadio>(Kradio::Standard(), FS("Mine"), 0, false, tap),
            choice,
            SpriteHelpText::spriteButtonHelp(FS("What it is"), 100, 50),
            keeper};
        auto pane = stage2d()->addChild(make<ScrollableTabPane>(200, 100, ScrollableTabPane::Options{.fScroll = true}));
        pane->insert(block(10, 400));
        pane->updateScrollBar(400);
        for (const Ref<DisplayObject>& thing : things) {
            pane->scrollTo(0);
            pane->insert(thing);
            thing->setY(60);
            const Point from = thing->bounds(nullptr).center();
            drag(from, from - Point{0, 40});
            EXPECT_GE(pane->getScrollPosition(), 40);
            thing->removeFromParent();
        }
        EXPECT_EQ(taps, 0);
        EXPECT_EQ(stage2d()->numChildren(), 1) << "a list or a box has opened";
        pane->removeFromParent();
    }
}

TEST_F(ListTest, WhoStopsARollingListTapsOnNothing) {
    useDevice(true);
    int taps = 0;
    auto pane = stage2d()->addChild(make<ScrollableTabPane>(200, 100, ScrollableTabPane::Options{.fScroll = true}));
    auto row = block(100, 4000);
    row->listen("click", row, [&] { ++taps; });
    pane->insert(row);
    pane->updateScrollBar(4000);
    const auto tap = [this] {
        stage->pointerPressed({20, 20});
        step(50);
        stage->pointerReleased({20, 20});
    };
    drag({20, 90}, {20, 10});
    step(100);
    const int rolls = int(pane->getScrollPosition());
    tap();
    EXPECT_EQ(taps, 0);
    step(1000);
    EXPECT_GT(rolls, 80);
    EXPECT_NEAR(pane->getScrollPosition(), rolls, 20) << "it was stopped";
    tap();
    EXPECT_EQ(taps, 1);
}

TEST_F(ListTest, AButtonThatItsOwnTapDisablesRises) {
    auto button = stage2d()->addChild(make<SpriteButton>(Kbutton::Small(), nullptr));
    const DisplayObject* up = button->childAt(0);
    stage->pointerPressed({5, 5});
    EXPECT_NE(button->childAt(0), up);
    button->setFEnabled(false);
    stage->pointerReleased({5, 5});
    EXPECT_EQ(button->childAt(0), up);
}

TEST_F(ListTest, PaneShowsItsBarWhenTheContentIsLonger) {
    auto pane = make<ScrollableTabPane>(200, 200, ScrollableTabPane::Options{.fScroll = true, .topMargin = 4});
    EXPECT_EQ(pane->getWidth(), 200);
    pane->updateScrollBar(170);
    EXPECT_FALSE(pane->isScrollbarVisible());
    pane->updateScrollBar(171);
    EXPECT_TRUE(pane->isScrollbarVisible());
    EXPECT_EQ(pane->getWidth(), 184);
    pane->updateScrollBar(400);
    pane->scrollIn(1000, 500);
    EXPECT_EQ(pane->getScrollPosition(), 430);
    step(1600);
    EXPECT_EQ(pane->getScrollPosition(), 0);
}

TEST_F(ListTest, ListboxKeepsItsSelectionInOrder) {
    auto list = make<SpriteListbox>(100, 100);
    std::vector<Ref<DisplayObject>> items;
    for (int i = 0; i < 3; ++i) list->addItem(items.emplace_back(block(50, 20)));
    list->insertItem(block(50, 10), 0);
    EXPECT_EQ(items[2]->y(), 50);
    list->selectItem(items[2]);
    list->removeItem(items[2]);
    EXPECT_EQ(list->lbitemSelected, items[1]);
    auto taller = block(50, 40);
    list->replaceItem(items[0], taller);
    EXPECT_EQ(items[1]->y(), 50);
    list->removeAllItems();
    EXPECT_EQ(list->lbitemSelected, nullptr);
    EXPECT_THROW(list->removeItem(taller), std::invalid_argument);
}

TEST_F(ListTest, LongChoicesStayInsideTheWindow) {
    for (bool fTouch : {false, true}) {
        useDevice(fTouch);
        stage->resize(844, 390);
        auto combo = stage2d()->addChild(make<SpriteCombobox>(
            190, SpriteCombobox::Options{.fListAbove = true, .heightMax = 394, .dxColumnWidth = 70}));
        combo->setPosition(780, 200);
        for (int year = 2025; year > 1921; --year) combo->addTextItem(FS(std::to_string(year)), year);
        for (const char* year : {"2000", "1922", "2025"}) {
            click(*combo);
            const Rect list = stage2d()->childAt(1)->bounds(nullptr);
            EXPECT_TRUE(list.x > -1 && list.right() < 845 && list.y > -1 && list.bottom() < 391) << list.x;
            const DisplayObject* cell = entry(year)->parent()->parent()->parent();
            if (fTouch) {
                EXPECT_GE(cell->bounds(nullptr).height, 40) << "for a finger";
                const auto middle = [&] { return entry(year)->bounds(nullptr).center().y; };
                for (int i = 0; i < 50 && std::abs(middle() - 195) > 160; ++i) {
                    drag({422, 195}, {422, middle() > 195 ? 95.0 : 295.0});
                    step(2000);
                }
            }
            choose(year);
            EXPECT_EQ(combo->getSelectedValue().text().value_or(""), year);
        }
        combo->removeFromParent();
    }
}

TEST_F(ListTest, ComboboxTellsItsChoice) {
    for (bool fTouch : {false, true}) {
        useDevice(fTouch);
        auto combo = stage2d()->addChild(make<SpriteCombobox>(150));
        std::string heard;
        combo->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, stage, [&] {
            heard += combo->getSelectedValue().text().value_or("-") + " ";
        });
        combo->listen(SpriteCombobox::COMBOBOX_HIDDEN, stage, [&] { heard += "hidden "; });
        combo->addTextItem(FS("One"), 1);
        combo->addLineBreak();
        combo->addTextItem(FS("Three"), "3");
        EXPECT_EQ(heard, "1 ");
        EXPECT_EQ(combo->icbitemFromValue(3), 2);
        combo->selectItem(99);

        click(*combo);
        EXPECT_EQ(stage2d()->numChildren(), 2);
        choose("Three");
        EXPECT_EQ(heard, "1 hidden 3 ");
        EXPECT_EQ(stage2d()->numChildren(), 1);
        combo->removeFromParent();
    }
}

}  // namespace
}  // namespace zantalia
