#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/FurnitureItem.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Xml.h"

namespace zantalia {
namespace {

using runtime::make;

TEST(FurnitureItemTest, PacksViewScaleAndPlaneIntoOneWord) {
    struct Case {
        int view;
        double scale;
        int plane;
        std::int64_t word;
    };
    for (const Case& c : {Case{3, 0.5, 2, (2ll << 28) + 5 * 16 + 3},
                          {3, -0.3, 0, ((1ll << 24) - 3) * 16 + 3},
                          {5, 0, 8, (8ll << 28) + 5}}) {
        auto item = make<FurnitureItem>();
        item->setPlaneIndex(c.plane);
        item->setScaleAdjust(c.scale);
        item->setView(c.view);
        EXPECT_EQ(std::uint32_t(item->facing_), c.word);
        EXPECT_EQ(item->getView(), c.view);
        EXPECT_DOUBLE_EQ(item->getScaleAdjust(), c.scale);
        EXPECT_EQ(item->getPlaneIndex(), c.plane);
    }
    auto sofa = make<FurnitureItem>();
    sofa->setSlots(std::array{3, 7, 64});
    EXPECT_EQ(sofa->getState(), 451u);
    EXPECT_EQ(sofa->getSlots(), (std::array{3, 7, 0, 0, 0}));
}

TEST(FurnitureItemTest, KnowsWhatIsNotYetSaved) {
    FurnitureRecord record;
    record.rank_ = 12;
    record.status_ = "h";
    record.baseURL_ = "furniture/sofa";
    auto sofa = FurnitureItem::fromRecord(record);
    EXPECT_FALSE(sofa->hasChanged());
    sofa->a_ = 100;
    EXPECT_TRUE(sofa->hasChanged());
    EXPECT_TRUE(FurnitureItem::readFromXML(sofa->toXML())->equals(*sofa) == false) << "built-in pieces have no rank";
    EXPECT_EQ(FurnitureItem::readFromXML(sofa->toXML())->baseURL_, sofa->baseURL_);
    sofa->setStatusDoNotUse(FurnitureItem::kSell);
    sofa->update();
    sofa->a_ = 200;
    EXPECT_FALSE(sofa->hasChanged()) << "what is sold is gone";

    record.status_ = "?";
    EXPECT_TRUE(FurnitureItem::fromRecord(record)->hasChanged()) << "an unknown place becomes the attic";
}

TEST(FurnitureItemTest, StandsInItsRoomOrInAll) {
    struct Case {
        const char *subtype, *type, *location, *status;
        int room, asked;
        bool fStands;
    };
    for (const Case& c :
         {Case{"nest", "", "", "h", 0, 0, false},
          {"nest", "", "", "h", 1, 1, true},
          {"egg", "", "", "h", 1, 1, false},
          {"", "musi", "", "a", 0, 4, true},
          {"", "", "view", "h", 2, 5, true},
          {"", "", "", "h", 2, 5, false}}) {
        auto item = make<FurnitureItem>();
        item->subtype_ = c.subtype;
        item->type_ = c.type;
        item->location_ = c.location;
        item->status_ = c.status;
        item->room_ = c.room;
        EXPECT_EQ(item->shouldPlaceInRoom(c.asked), c.fStands) << c.subtype << c.type << c.location << c.asked;
    }
}

TEST(CondoInfoTest, KnowsTheRoomsOfAHome) {
    auto owner = make<Player>(77);
    owner->condoType = 1 + 8 + 32;
    Pcache::hold(owner);
    CondoInfo::init(77, "condos/room1");
    EXPECT_EQ(CondoInfo::getRooms(), std::vector<int>{0});
    CondoInfo::updateRoomsOwned();
    EXPECT_EQ(CondoInfo::getRooms(), (std::vector<int>{0, 1, 2, 4}));
    EXPECT_EQ(CondoInfo::getCurrentRoom(), 2);

    CondoInfo::addRoomForSale(3001447, "", 50);
    CondoInfo::addRoomForSale(3001446, "", 50);
    EXPECT_EQ(CondoInfo::getRoomsForSale(), std::vector<int>{3}) << "not what he has";
    CondoInfo::addRoomByItemID(3001447);
    EXPECT_EQ(CondoInfo::getRooms().size(), 5u);
    EXPECT_EQ(owner->condoType, 1 + 8 + 16 + 32);

    CondoInfo::setNumPlayers(1003, 4);
    EXPECT_EQ(CondoInfo::getNumPlayers(0), 4);
    CondoInfo::init(0, "");
    EXPECT_FALSE(CondoInfo::getOwner());
}

}  // namespace
}  // namespace zantalia
