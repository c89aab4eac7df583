/*
 * Runs the two carousels on lists made in memory. One test compares which missing entry they ask
 * for at different places in the list; the other follows a home in CoverFlow3D from the first
 * click to the second and then takes the list away.
 */
#include "client/core/tests/TickTest.h"
#include "client/directory/CoverFlow.h"
#include "client/directory/CoverFlow3D.h"

namespace zantalia {
namespace {

// Fills the first known places and leaves the rest empty, like a list that has arrived in part.
// known must not be greater than total, or the loop runs past the end.
Ref<DirectoryList> listOf(int total, int known, int own) {
    auto list = runtime::make<DirectoryList>();
    list->items.resize(std::size_t(total));
    for (int i = 0; i < known; ++i) {
        DirectoryEntry& entry = list->items[std::size_t(i)].emplace();
        entry.dpIndex = i;
        entry.type = "condo";
    }
    list->yourCondo = own;
    return list;
}

struct DirectoryTest : TickTest {
    // What the carousel asks for when the player looks for himself there; -1: nothing.
    template <class T>
    int asks(const Ref<DirectoryList>& list) {
        auto carousel = runtime::make<T>();
        int asked = -1;
        carousel->setData(list);
        // Listening starts after setData, so just the requests that gotoMe raises before it
        // returns are recorded.
        carousel->listen(
            CoverFlowEvent::MORE_DATA, carousel, [&](CoverFlowEvent& event) { asked = event.dpItemIndex; });
        carousel->gotoMe();
        return asked;
    }
};

TEST_F(DirectoryTest, WhoTurnsOnIsNeverShownAGap) {
    const struct {
        int total, known, position, asked;
        const char* why;
    } cases[] = {
        {200, 40, 9, -1, "all around is there"},
        {200, 40, 20, 40, "the next ones, in time"},
        {200, 40, 35, 40, "it cannot show before they are there"},
        {200, 200, 150, -1, "everything is there"},
        {40, 40, 39, -1, "the end"}};
    // With 40 of 200 known, index 40 is the first gap. Places 20 and 35 both ask for it, while
    // place 9 asks for nothing.
    for (const auto& one : cases) {
        EXPECT_EQ(asks<CoverFlow3D>(listOf(one.total, one.known, one.position)), one.asked) << one.why;
        EXPECT_EQ(asks<CoverFlow>(listOf(one.total, one.known, one.position)), one.asked) << one.why;
    }
}

TEST_F(DirectoryTest, TheChosenHomeIsInFrontAndOpensAtASecondTap) {
    auto carousel = runtime::make<CoverFlow3D>();
    int opened = -1;
    carousel->listen(CoverFlowEvent::ITEM_CLICK, carousel, [&](CoverFlowEvent& event) { opened = event.dpItemIndex; });
    carousel->setData(listOf(30, 30, -1));
    auto* row = static_cast<runtime::Container*>(carousel->childAt(0));
    // Names count from 1 and the event's index from 0, so home.4 must report 3 below.
    const runtime::Ref<runtime::DisplayObject> home(row->childByName("home.4"));
    ASSERT_TRUE(home);
    home->dispatchEvent(runtime::Event("click"));
    step(2000);
    // The first click may bring the home forward but must not open it, even after the movement had
    // time to end.
    EXPECT_EQ(opened, -1);
    // The last child is drawn on top, so being last means being in front.
    EXPECT_EQ(row->childAt(row->numChildren() - 1), home.get()) << "above all others";
    EXPECT_NEAR(home->width(), 330, 3) << "in its own size";
    home->dispatchEvent(runtime::Event("click"));
    EXPECT_EQ(opened, 3);
    carousel->setData(nullptr);
    EXPECT_EQ(row->numChildren(), 0);
}

}  // namespace
}  // namespace zantalia
