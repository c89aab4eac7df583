#include "client/boot/SharedObjectHelper.h"
#include "client/core/PlayerReset.h"
#include "client/model/ItemEvents.h"
#include "client/model/Mcache.h"
#include "client/world/RoomObject.h"
#include "client/world/seasons/EasterEgg.h"
#include "client/world/seasons/HolidayTreats.h"
#include "client/world/seasons/Seasons.h"
#include "client/world/tests/WorldClientTest.h"
#include "localworld/Catalogue.h"

namespace zantalia {
namespace {

struct SeasonsTest : WorldClientTest {
    SeasonsTest() {
        Item::List known;  // what the shell's connection would have told
        for (int id : commonSweets()) {
            known.push_back(make<Item>(id));
            known.back()->setURL("i/enchantments/sweets/taffy_plum");
        }
        Mcache::onReceivedItemInfo(EventReceivedItemInfo(known));
    }
    ~SeasonsTest() override { PlayerReset::run(); }

    void tap(const char* thing) {
        world->getRoom()->getItemByName(thing)->dispatchEvent(Event("click"));
        step(1000);
    }
    std::size_t sweets() {
        return std::size_t(std::ranges::count_if(server->accounts().owned(me), [](const localworld::Owned& thing) {
            return thing.item->subtype.starts_with("can");
        }));
    }
};

TEST_F(SeasonsTest, ABasketGivesATreatAndThenRests) {
    arrive();
    EXPECT_FALSE(world->getRoom()->getItemByName("treat_basket"));
    Seasons::begin(*world, "christmas");
    HolidayTreats& treats = ChristmasTreats::getInstance();
    treats.setTreatCheat(commonSweets()[3]);
    step(1000);
    world->getMe()->removeItem(Interface::imagePathOffset() + treats.season().held[0], true);
    step(1000);
    tap("treat_basket");  // without a stocking
    EXPECT_EQ(sweets(), 0u);
    Seasons::begin(*world, "christmas");
    step(2000);
    tap("treat_basket");
    EXPECT_EQ(sweets(), 1u);
    // As a date: the next start has another clock.
    EXPECT_GT(SharedObjectHelper::readNumber("time", HolidayTreats::waitRegister()), double(Clock::date()) + 290000);
    treats.setTreatCheat(commonSweets()[4]);
    step(1000);
    tap("treat_basket");
    EXPECT_EQ(sweets(), 1u);
    step(HolidayTreats::kMinTimeBetweenTreats);
    tap("treat_basket");  // this one is empty until all are
    EXPECT_EQ(sweets(), 1u);
}

TEST_F(SeasonsTest, AnEggHoldsASweetOrACostume) {
    arrive();
    for (int i = 0; i < 2; ++i) Seasons::begin(*world, "eggs");
    step(2000);
    EXPECT_EQ(std::ranges::count(world->getRoom()->getItems(), "easter_egg", &DisplayObject::name), 1);
    const auto open = [&] {
        const Ref<EasterEgg> egg = EasterEgg::placeEgg(*world, *world->getRoom(), world->getMe()->getPosition());
        step(1000);
        Event tap("click");
        egg->onClickEgg(tap);
        step(200);
        egg->onClickEgg(tap);  // in a hurry
        step(5000);
    };
    open();
    EXPECT_EQ(sweets(), 1u);
    EXPECT_FALSE(world->getMe()->isWearingAllItem());
    open();  // too soon for another
    EXPECT_EQ(sweets(), 1u);
    EXPECT_TRUE(world->getMe()->isWearingAllItem());
    for (int time = 0; time < EasterEgg::kCostumeTime; time += 1000) {
        step(1000);
        DisplayObject::tickAll();
    }
    EXPECT_FALSE(world->getMe()->isWearingAllItem());
}

TEST_F(SeasonsTest, WhoHasJustTappedAnEggMayLeave) {
    arrive();
    Seasons::begin(*world, "eggs");
    step(2000);
    const Ref<EasterEgg> egg = EasterEgg::placeEgg(*world, *world->getRoom(), world->getMe()->getPosition());
    step(1000);
    Event tap("click");
    egg->onClickEgg(tap);
    world->requestRoom("cafe");
    step(5000);
    EXPECT_EQ(room(), "cafe");
}

}  // namespace
}  // namespace zantalia
