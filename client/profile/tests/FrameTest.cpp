#include "client/model/Player.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfilePages.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

using namespace runtime;

struct ProfileFrameTest : UiTest {
    static Ref<Sprite> block(double width, double height) {
        auto sprite = make<Sprite>();
        sprite->graphics().beginFill(0);
        sprite->graphics().drawRect(0, 0, width, height);
        return sprite;
    }
};

TEST_F(ProfileFrameTest, LinesThingsUpInTheirPlaces) {
    auto player = make<Player>(5);
    auto frame = make<ProfileDisplay>(*player, make<SpriteNav>(false, 92, true));
    auto first = block(40, 30), second = block(40, 30), third = block(40, 30);
    frame->addFeaturesToSlot(ProfileDisplay::BUTTONS_SLOT, {first, second, third});
    EXPECT_EQ(first->position(), (Point{103, 545}));
    EXPECT_EQ(third->position(), (Point{193, 545}));
    frame->addFeaturesToSlot(ProfileDisplay::BUTTONS_SLOT, {third});
    EXPECT_FALSE(first->parent());
    EXPECT_EQ(third->x(), 103);

    struct Page : SpriteProfileContent {
        std::vector<TabItem> getTabMap() override { return {{wide}, {}, {narrow, 50}}; }
        Ref<Sprite> wide = block(100, 20), narrow = block(12, 20);
    };
    auto page = make<Page>();
    frame->syncDisplayWithContent(page);
    EXPECT_EQ(page->wide->x(), 868) << "the first one stands rightmost";
    EXPECT_EQ(page->narrow->parent()->x(), 814);
}

TEST_F(ProfileFrameTest, NewsDuringAPressLeaveItsClick) {
    struct Page : SpriteProfileContent {
        std::vector<TabItem> getTabMap() override {
            tab = block(100, 20);
            tab->listen("click", this, [this] { ++clicks; });
            return {{tab}};
        }
        Ref<Sprite> tab;
        int clicks = 0;
    };
    auto player = make<Player>(5);
    auto frame = stage->addChild(make<ProfileDisplay>(*player, make<SpriteNav>(false, 92, true)));
    auto page = make<Page>();
    frame->syncDisplayWithContent(page);
    const Point tab = page->tab->bounds(stage.get()).center();
    stage->pointerPressed(tab);
    frame->syncDisplay();
    step(50);
    stage->pointerReleased(tab);
    EXPECT_EQ(page->clicks, 1);
    // A window that a finger opens at once takes the press away.
    page->tab->listen("mouseDown", page.get(), [this] { stage->endPress(); });
    stage->pointerPressed(tab);
    stage->pointerReleased(tab);
    const Ref<Sprite> before = page->tab;
    frame->syncDisplay();
    EXPECT_NE(page->tab, before) << "the page is shown anew";
}

TEST_F(ProfileFrameTest, PartsOfAPageAreChosenByNumberOrNode) {
    auto npe = make<Npe>();
    auto list =
        make<ProfileSubnav>(90, 400, ProfileSubnav::Items{{.itemId = 1, .title = "a"}, {.itemId = 2, .npeItem = npe}});
    std::vector<int> chosen;
    list->listen(EventSubnavClick::SUBNAV_CLICK, list.get(), [&](EventSubnavClick& event) {
        chosen.push_back(event.subnavItem.itemId);
    });
    EXPECT_TRUE(list->selectItemIfExists(1, false));
    EXPECT_TRUE(chosen.empty());
    EXPECT_TRUE(list->selectItemIfExists(npe.get()));
    EXPECT_EQ(chosen, std::vector{2});
    EXPECT_FALSE(list->selectItemIfExists(make<Npe>().get()));
    EXPECT_FALSE(list->selectItemIfExists(7));
}

TEST_F(ProfileFrameTest, ShowsOnlyPagesThatAreThere) {
    auto player = make<Player>(5);
    const auto mine = ProfilePages::children(ProfilePages::Whose::Mine, *player);
    ASSERT_FALSE(mine.empty());
    EXPECT_EQ(mine[0], ProfilePages::npe("about"));
    for (const Ref<Npe>& page : mine) EXPECT_TRUE(ProfilePages::find(page.get()));
    EXPECT_EQ(ProfilePages::npeOfPage(ProfilePages::npe("album.upload")), ProfilePages::npe("album"));
    EXPECT_FALSE(ProfilePages::npe("nowhere"));
}

}  // namespace
}  // namespace zantalia
