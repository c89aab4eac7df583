#include "client/boot/Interface.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FixedWidthTextField.h"
#include "client/ui/PageLinks.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/SpriteSlider.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/ui/Unfinished.h"
#include "client/ui/ZantaliaLoader2.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

using namespace runtime;

struct FormTest : UiTest {
    // Notes each event of that type.
    void hear(EventDispatcher& object, const char* type) {
        object.listen(type, stage, [this, type] { heard += std::string(type) + " "; });
    }
    std::string heard;
};

TEST_F(FormTest, RadioGroupKeepsOneMarked) {
    auto group = make<RadioGroup>();
    for (int i = 0; i < 3; ++i) {
        auto radio =
            stage2d()->addChild(make<SpriteRadio>(Kradio::Standard(), FS("Choice"), 0, false, nullptr, i * 10));
        radio->setY(30 * i);
        group->addToGroup(radio);
    }
    hear(*group, RadioGroup::SELECTION_CHANGED);
    group->selectByData("20");
    group->selectByIndex(2);
    group->selectByData(7);
    stage->click({5, 35});
    EXPECT_EQ(group->getSelectedIndex(), 1);
    EXPECT_EQ(group->getSelectedData(), Value(10));
    group->clearSelection();
    group->clearSelection();
    EXPECT_EQ(heard, "radio_group_selection_changed radio_group_selection_changed radio_group_selection_changed ");
}

// A phone ends what lies in the background without a word.
TEST_F(FormTest, KeepsWhatIsBegunWhenAnotherProgramShows) {
    auto input = stage2d()->addChild(make<TextField>());
    Unfinished::watch(*input, {input.get(), [input = input.get()] { Unfinished::keep("poem", input->text()); }});
    // Some programs end without a word, as in a browser that is busy.
    input->setText("A la");
    step(4000);
    EXPECT_EQ(Unfinished::read("poem"), "A la");

    input->setText("A lamp");
    stage->setInBackground(true);
    EXPECT_EQ(Unfinished::read("poem"), "A lamp");
    stage->setInBackground(false);

    // He goes on with it the next day, and the power fails.
    auto later = stage2d()->addChild(make<TextField>());
    Unfinished::goOnIn(*later, "poem");
    EXPECT_EQ(Unfinished::read("poem"), "A lamp");
    later->removeFromParent();

    // He sends it from another window, and writes the same words here.
    const std::string there = "A lamp, and a moth", his = "Unfinished-" + std::to_string(Interface::userID());
    SharedObjectHelper::remove("poem", his);
    auto again = stage2d()->addChild(make<TextField>());
    Unfinished::goOnIn(*again, "poem");
    again->setText("A lamp");
    again->removeFromParent();
    EXPECT_EQ(Unfinished::read("poem"), "A lamp");

    // He goes on in another window, and this one ends after that.
    SharedObjectHelper::write("poem", there, true, his);
    stage->dispatchEvent(Event("quit"));
    EXPECT_EQ(Unfinished::read("poem"), there);
    // The player of that number in somebody else's town is another one.
    TownMemory::setTown("http://theirs.test/", "http://his.test/");
    EXPECT_EQ(Unfinished::read("poem"), "");
    TownMemory::setTown("", "");
    input->setText("");
    input->removeFromParent();
    EXPECT_EQ(Unfinished::read("poem"), "");
    input->setText("Of another window");
    stage->setInBackground(true);
    EXPECT_EQ(Unfinished::read("poem"), "");
}

TEST_F(FormTest, SliderFollowsClicksAndDrags) {
    auto slider = stage2d()->addChild(make<SpriteSlider>());
    slider->setPosition(100, 100);
    slider->setScale(2);
    slider->setValue(7);
    EXPECT_EQ(slider->getValue(), 1);
    hear(*slider, "change");
    hear(*slider, "complete");
    stage->click({130, 112});
    EXPECT_EQ(heard, "change ");
    EXPECT_LT(slider->getValue(), 0.1);
    double before = slider->getValue();
    stage->pointerPressed({130, 112});
    stage->pointerMoved({190, 112});
    stage->pointerReleased({190, 112});
    EXPECT_EQ(heard, "change change complete ");
    EXPECT_NEAR(slider->getValue() - before, 30.0 / (150 - 6 - 24), 0.01);
}

TEST_F(FormTest, PagesTurnOneByOneUnderAPointerThatRests) {
    constexpr int kComments = 35, kEach = 8;
    auto links = stage2d()->addChild(make<PageLinks>(kEach));
    std::vector<int> pages = {0};
    links->listen("pageChange", links.get(), [&](PaginationEvent& event) {
        pages.push_back(event.newPageIndex);
        links->update(true, event.newPageIndex, kComments);
    });
    hear(*links, "remove");
    links->update(true, 0, kComments);
    const Point next = links->childByName("page>")->bounds(nullptr).center();
    for (int i = 0; i < 6; ++i) stage->click(next);
    EXPECT_EQ(pages, (std::vector<int>{0, 1, 2, 3, 4}));
    EXPECT_EQ(heard, "");
}

TEST_F(FormTest, NavigationShowsAndChangesThePath) {
    auto leaf = make<Npe>("", nullptr, std::nullopt, FS("Leaf")),
         other = make<Npe>("", nullptr, std::nullopt, FS("Other"));
    auto branch = make<Npe>("", nullptr, FS("A"), FS("Branch"), Npe::Children{leaf, other});
    auto root = make<Npe>("", nullptr, std::nullopt, FS("Root"), Npe::Children{branch});
    EXPECT_EQ(Npath::dumpNpe(*root), "    Root\n        A\n            Leaf\n            Other\n");
    auto nav = stage2d()->addChild(make<SpriteNav>());
    hear(*nav, EventNpathNav::NPATH_NAVIGATION);
    nav->navigateToChild({root, branch});
    nav->navigateToChild({leaf});
    EXPECT_THROW(nav->navigateToChild({branch}), std::invalid_argument);
    EXPECT_EQ(nav->npath->cnpe(), 3);
    EXPECT_TRUE(nav->npath->buildNpathForNpe(leaf)->fSamePath(*nav->npath));
    step(500);
    EXPECT_EQ(nav->npath->cnpe(), 3);
    stage->click({50, 20});  // the first crumb
    EXPECT_EQ(nav->npath->npeTail(), root.get());
    EXPECT_EQ(heard, "event_crumb_navigation event_crumb_navigation event_crumb_navigation ");
    step(500);
    EXPECT_EQ(static_cast<Container*>(nav->childAt(0))->numChildren(), 1) << "the others slid out";
}

TEST_F(FormTest, LongTextsAreCutOrScroll) {
    TextFormat format = TextHelper::setFormat(16, Klocalefont::NORMAL, 0);
    auto field = stage2d()->addChild(make<FixedWidthTextField>(format, std::nullopt, 100));
    field->setText(FS("Short"));
    EXPECT_EQ(field->textfield()->text(), "Short");
    field->setText(FS("Much too long for the place it has"));
    EXPECT_TRUE(field->textfield()->text().ends_with("... "));
    EXPECT_LT(field->textWidth(), 95);
    stage->pointerMoved({20, 10});
    EXPECT_EQ(field->textfield()->text(), "Much too long for the place it has");
    stage->pointerMoved({500, 500});
    field->setTruncate(false);
    step(2900);
    double resting = field->scrollRect()->x;
    step(3100);
    EXPECT_NEAR(field->scrollRect()->x, resting / 2, 2);
}

TEST_F(FormTest, MarksBadWords) {
    auto field = make<TextField>();
    field->setText("One <bad>därn</bad> and <bad>heck</bad> <bad>open");
    DialogBadWords::markBadWords(*field);
    EXPECT_EQ(field->text(), "One därn and heck <bad>open");
    EXPECT_EQ(field->textFormat(4, 8).color, Styles::textformatEmailBadWord.color);
    EXPECT_NE(field->textFormat(8, 9).color, Styles::textformatEmailBadWord.color);
}

TEST_F(FormTest, ToolTipComesWhenThePointerRests) {
    auto object = stage2d()->addChild(make<Sprite>());
    object->graphics().beginFill(0);
    object->graphics().drawRect(0, 0, 40, 40);
    object->setPosition(950, 300);
    ToolTip::addTooltipToObject(object.get(), FS("A lamp"));
    stage->pointerMoved({960, 310});
    step(500);
    EXPECT_EQ(stage2d()->numChildren(), 1);
    step(150);
    ASSERT_EQ(stage2d()->numChildren(), 2);
    EXPECT_LE(stage2d()->childAt(1)->bounds(stage2d()).right(), 990);
    stage->pointerMoved({10, 10});
    EXPECT_EQ(stage2d()->numChildren(), 1);
}

TEST_F(FormTest, ATipCoversNeitherItsTargetNorTheNeighbours) {
    std::vector<Ref<Sprite>> tools;
    auto panel = stage2d()->addChild(make<Sprite>());
    for (const Point& at : {Point{5, 40}, {45, 40}, {5, 80}, {45, 80}, {5, 610}, {950, 610}, {910, 610}}) {
        auto tool = panel->addChild(make<Sprite>());
        tool->setPosition(at.x, at.y);
        DrawUtils::fillRect(tool->graphics(), 0, 0, 36, 36, 0);
        tools.push_back(tool);
    }
    const auto tip = make<ToolTip>(stage2d(), 160, 0);
    for (const Ref<Sprite>& tool : tools) {
        const Rect box = tool->bounds(stage2d());
        for (const auto side : {ToolTip::kAlignMouse, ToolTip::kAlignTopRight, ToolTip::kAlignBotCenter}) {
            stage->pointerMoved(box.center());
            tip->show(tool.get(), box.center().x, box.center().y, FS("It paints whatever rolls below it"), side);
            step(20);
            const Rect words = tip->bounds(stage2d());
            for (const Ref<Sprite>& other : tools) {
                const Rect shared = words.intersected(other->bounds(stage2d()));
                EXPECT_LE(std::min(shared.width, shared.height), 2) << box.x << " " << box.y << " " << side;
            }
        }
    }
    for (const bool fKeeps : {true, false}) {  // its owner's side, and the next time again its own choice
        tip->show(tools[0].get(), 23, 76, FS("It paints whatever rolls below it"), ToolTip::kAlignTopCenter);
        if (fKeeps) tip->keepSide();
        step(20);
        EXPECT_EQ(tip->bounds(stage2d()).intersects(tools[2]->bounds(stage2d())), fKeeps);
    }
}

TEST_F(FormTest, AFingersTipStaysUntilTheNextTap) {
    useDevice(true);
    const auto tap = [this](Point at) {
        stage->touchBegan(1, at);
        stage->touchEnded(1, at);
        step(20);
    };
    auto room = stage2d()->addChild(make<Sprite>()), object = room->addChild(make<Sprite>());
    DrawUtils::fillRect(room->graphics(), 0, 0, 990, 658, 0);
    DrawUtils::fillRect(object->graphics(), 0, 0, 40, 40, 0);
    ToolTip::addTooltipToObject(object.get(), FS("A lamp"));
    tap({20, 20});
    step(5000);
    EXPECT_EQ(stage2d()->numChildren(), 2);
    tap({500, 500});
    EXPECT_EQ(stage2d()->numChildren(), 1);
    object->listen("click", object.get(), [] {});  // the tap has something else to do
    tap({20, 20});
    step(5000);
    EXPECT_EQ(stage2d()->numChildren(), 1);
}

TEST_F(FormTest, CoinsFlyToThePurseAndAreGone) {
    ShellAddCoinsAnimation::start(
        {100, 100}, 3, 10000, ShellAddCoinsAnimation::kPathLinear, 1, 120, 1, 0, Point{300, 100});
    step(10);
    auto* holder = static_cast<Container*>(stage2d()->childAt(0));
    EXPECT_EQ(holder->numChildren(), 1);
    step(500);
    EXPECT_EQ(holder->numChildren(), 3);
    EXPECT_NEAR(holder->childAt(0)->x() + holder->childAt(0)->width() / 2, 100, 6);
    step(1000);
    EXPECT_EQ(stage2d()->numChildren(), 0);
}

TEST_F(FormTest, LoadingBarIsFullOnce) {
    auto bar = make<ZantaliaLoader2>();
    hear(*bar, "complete");
    bar->setLevel(0.5);
    step(200);
    bar->setLevel(1);
    bar->setLevel(1, false);
    step(200);
    EXPECT_EQ(heard, "complete ");
    bar->reset();
    bar->setLevel(1);
    step(500);
    EXPECT_EQ(heard, "complete complete ");
}

}  // namespace
}  // namespace zantalia
