#include <gtest/gtest.h>

#include "client/profile/badges/Bditem.h"

namespace zantalia {
namespace {

Bditem badge(const char* type, int level, int size = 80) {
    ItemRecord record{.url_ = "i/badges/one", .type_ = type};
    record.maxStatGenerationLevel_ = level;
    record.a_ = 2500;
    record.b_ = 5000;
    record.facing_ = -45;
    record.state_ = size;
    return {record, "/"};
}

TEST(BadgeTest, KindAndLevelGiveThePlate) {
    struct {
        const char* type;
        int level;
        const char* art;
        bool fKnown;
    } cases[] = {{"exp", 20, "badge_explore_silver", true},
                 {"cont", 30, "badge_generic_gold", true},
                 {"zzz", 20, "badge_games_bronze", false},
                 {"gam", 15, "badge_games_bronze", false}};
    for (const auto& one : cases) {
        const Bditem item = badge(one.type, one.level);
        EXPECT_EQ(item.getUrlBadge(), std::string("/i/badges/") + one.art + ".svg");
        EXPECT_EQ(item.fBadgeUrlIsInvalid, !one.fKnown) << one.type;
    }
    EXPECT_EQ(badge("tran", 10).getUrlBadge(), "/i/badges/one/item.svg") << "the card is its own plate";
}

TEST(BadgeTest, LayoutsGoBackAsTheyCame) {
    Bditem item = badge("gam", 10);
    EXPECT_FALSE(item.fDirty);
    EXPECT_EQ(item.layout().x, 2500);
    EXPECT_EQ(item.layout().turn, -45);
    EXPECT_EQ(item.layout().size, 80);
    EXPECT_EQ(badge("tran", 10, 110).layout().size, 110) << "the card, too";

    item.place(0, 0.5);
    EXPECT_TRUE(item.isPlaced()) << "0 means never";
    const Bditem fresh = badge("gam", 10, 0);
    EXPECT_TRUE(fresh.fDirty && fresh.scale >= 0.5 && fresh.scale < 1);
}

}  // namespace
}  // namespace zantalia
