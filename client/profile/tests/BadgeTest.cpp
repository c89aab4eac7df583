#include <gtest/gtest.h>

#include "client/profile/badges/Bditem.h"
#include "client/protocol/Message.h"

namespace zantalia {
namespace {

Bditem badge(const char* type, int level, int size = 80) {
    auto message = Message::makeMessage(MsgTag::kTagMessageBadges);
    message->addString(Tag::kDBItemURL, "i/badges/one");
    message->addString(Tag::kDBType, type);
    message->addInteger(Tag::kDBMaxLevel, level);
    message->addInteger(Tag::kDBPosA, 2500);
    message->addInteger(Tag::kDBPosB, 5000);
    message->addInteger(Tag::kDBfacing, -45);
    message->addInteger(Tag::kDBState, size);
    Bditem item;
    item.readFromMessage(message->getBody(), "/");
    return item;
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
    auto update = Message::makeMessage(MsgTag::kTagMessageUpdateBadges);
    item.createUpdateBody(update->getBody());
    EXPECT_EQ(update->getInteger(Tag::kDBPosA), 2500);
    EXPECT_EQ(update->getInteger(Tag::kDBfacing), -45);
    EXPECT_EQ(update->getInteger(Tag::kDBState), 80);

    item.place(0, 0.5);
    EXPECT_TRUE(item.isPlaced()) << "0 means never";
    const Bditem fresh = badge("gam", 10, 0);
    EXPECT_TRUE(fresh.fDirty && fresh.scale >= 0.5 && fresh.scale < 1);
}

}  // namespace
}  // namespace zantalia
