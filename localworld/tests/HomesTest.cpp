#include "localworld/Homes.h"

#include "client/avatar/OutfitMessages.h"
#include "client/avatar/SavedOutfit.h"
#include "client/condo/HomeMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using namespace zantalia;

struct HomesTest : TownTest {
    HomesTest() { welcome({&owner, &guest}); }
    Piece piece(int rank) {
        const auto pieces = world->homes().piecesOf(owner.id);
        return *std::ranges::find(pieces, rank, &Piece::rank);
    }
    int number(const std::string& name, const char* status = "h") {
        for (const Piece& one : world->homes().piecesOf(owner.id)) {
            if (one.item->url.ends_with("/" + name) && one.status == status) return one.rank;
        }
        return 0;
    }
    void place(Visitor& by, int rank, const std::string& status, int a) {
        const FurniturePlace place{.rank_ = rank, .status_ = status, .a_ = a};
        by.say(by.info, *messageWith(MsgTag::kTagMessageUpdateFurniture, FurnitureUpdate{owner.id, {place}}));
    }
    std::size_t countSeen(Visitor& asking) {
        return asking.answer<HomeFurniture>(MsgTag::kTagMessageFurniture, FurnitureWish{owner.id}).items.size();
    }

    Visitor owner{world, "one"}, guest{world, "another"};
};

TEST_F(HomesTest, OnlyWhoMayMovesAndSeesAll) {
    const int lamp = number("floor_lamp"), vase = number("vase", "a");
    ASSERT_TRUE(lamp && vase);
    EXPECT_EQ(countSeen(owner), 16u);
    EXPECT_EQ(countSeen(guest), 15u) << "what waits in the drawer is the owner's affair";
    constexpr int kGong = 2035447;
    world->store().run("INSERT INTO carts (user, kind, item) VALUES (?, 2, ?)", {owner.id, piece(vase).item->id});
    world->accounts().give(owner.id, *world->catalogue().item(kGong), 1, "a");
    EXPECT_EQ(countSeen(guest), 17u) << "nobody gives her a second one unasked";
    world->store().run("DELETE FROM carts");
    world->store().run("DELETE FROM things WHERE item = ?", {kGong});

    place(guest, lamp, "h", 5);
    EXPECT_NE(piece(lamp).a, 5);
    place(owner, lamp, "h", 5);
    EXPECT_EQ(piece(lamp).a, 5);
    place(owner, lamp, "s", 7);
    EXPECT_EQ(piece(lamp).a, 5) << "the drawer sells";
    place(owner, vase, "h", 9);
    EXPECT_EQ(countSeen(guest), 16u);

    world->store().run("INSERT INTO gifts VALUES (?, ?, 0, ?, 0)", {owner.id, guest.id, vase});
    place(guest, vase, "h", 11);
    EXPECT_EQ(piece(vase).a, 11) << "who gave it may place it";
    world->store().run("INSERT INTO blocks VALUES (?, ?)", {owner.id, guest.id});
    place(guest, vase, "a", 0);
    EXPECT_EQ(piece(vase).a, 11) << "until she has had enough of him";
}

TEST_F(HomesTest, WhoIsInTheLivingRoomSeesWhatGoesToTheGarden) {
    const int chair = number("chair");
    ASSERT_TRUE(chair);
    owner.enter("condos/garden1", owner.id);
    guest.enter("condos/condo1", owner.id);
    const auto looksAgain = [&] {
        const auto echo = guest.last(MsgTag::kTagMessageEcho);
        return echo && readRecord<Echo>(*echo).text == "updateFurniture";
    };
    EXPECT_FALSE(looksAgain());
    place(owner, chair, "a", 0);
    EXPECT_TRUE(looksAgain());
    guest.heard.clear();
    place(owner, world->accounts().give(owner.id, *world->catalogue().item(5100), 1, "a").rank, "h", 0);
    EXPECT_TRUE(looksAgain()) << "all rooms have the same view";
}

TEST_F(HomesTest, GuestsLookAgainWhenHundredsOfPiecesMove) {
    for (Visitor* one : {&owner, &guest}) one->enter("condos/condo1", owner.id);
    const FurnitureRecord lamp{
        FurniturePlace{.rank_ = number("floor_lamp")},
        "item.furniture.floor_lamp",
        "",
        "",
        "",
        "i/furniture/floor_lamp"};
    for (const auto& [count, told] : {std::pair(1, "furniture-update"), std::pair(600, "updateFurniture")}) {
        FurnitureEcho echo{owner.id, owner.id, "furniture-update"};
        echo.items.assign(std::size_t(count), lamp);
        owner.say(owner.town, MsgTag::kTagMessageEcho, echo);
        EXPECT_EQ(readRecord<Echo>(*guest.last(MsgTag::kTagMessageEcho)).text, told);
    }
}

TEST_F(HomesTest, SeatsOfAHomeHaveDifferentNumbers) {
    std::vector<int> slots;
    for (const Piece& one : world->homes().piecesOf(owner.id)) {
        for (int i = 0; i < 5; ++i) {
            if (const int slot = int(one.state >> (i * 6)) & 63) slots.push_back(slot);
        }
    }
    std::ranges::sort(slots);
    EXPECT_GE(slots.size(), 2u);
    EXPECT_EQ(std::ranges::adjacent_find(slots), slots.end());
}

TEST_F(HomesTest, OnceADaySomebodyCallsAndBringsAPresent) {
    const auto presents = [&] {
        return world->store().one("SELECT count(*) FROM gifts WHERE receiver = ?", {owner.id}).number();
    };
    const auto comeHome = [&](double stays = 80000) {
        owner.enter("condos/condo1", owner.id);
        runtime::Loop::get().step(stays);
    };
    comeHome(50000);
    EXPECT_TRUE(account(owner).facts["visited"].isNull()) << "the world may end before he gives it";
    owner.enter("cafe");
    runtime::Loop::get().step(60000);
    EXPECT_EQ(presents(), 0) << "he has left his guest alone";
    comeHome();
    EXPECT_EQ(presents(), 1);
    EXPECT_EQ(world->person(owner.id)->room()->people().size(), 2u);
    comeHome();
    EXPECT_EQ(presents(), 1);
    runtime::Loop::get().step(kDays);
    comeHome();
    EXPECT_EQ(presents(), 2);
}

TEST_F(HomesTest, AnArrangementKeepsWhereThingsStand) {
    constexpr int kSlot = 101;
    const auto save = [&](Visitor& by) {
        const SaveOutfit wish{.name = "Evening", .type = OutfitMessage::kFurniture, .userid = owner.id, .slot = kSlot};
        return by.answer<SaveOutfitReply>(MsgTag::kTagMessageSaveOutfit, wish).kserror.fSuccess();
    };
    EXPECT_FALSE(save(guest)) << "it is not his home";
    EXPECT_TRUE(save(owner));
    const int lamp = number("floor_lamp"), there = piece(lamp).a;
    place(owner, lamp, "a", 0);
    const auto kept = owner.answer<OutfitMessage>(
        MsgTag::kTagMessageGetOutfits, GetOutfits{OutfitMessage::kFurniture, kSlot, owner.id});
    ASSERT_TRUE(kept.items);
    const auto stood = std::ranges::find(kept.items->list, "i/furniture/floor_lamp", &OutfitEntry::url);
    ASSERT_NE(stood, kept.items->list.end());
    EXPECT_EQ(stood->a, there);
}

TEST_F(HomesTest, ArrangementsOfTwoMembersBothStay) {
    constexpr int kCrew = 5000000;
    world->store().run("INSERT INTO crews VALUES (?, 'Night Owls', ?)", {kCrew, owner.id});
    for (Visitor* member : {&owner, &guest}) {
        world->store().run("INSERT INTO crewMembers VALUES (?, ?, ?)", {member->id, kCrew, member == &owner ? 1 : 2});
        const SaveOutfit wish{.name = "Evening", .type = OutfitMessage::kFurniture, .userid = kCrew, .slot = 101};
        EXPECT_TRUE(member->answer<SaveOutfitReply>(MsgTag::kTagMessageSaveOutfit, wish).kserror.fSuccess());
    }
    EXPECT_EQ(world->store().one("SELECT count(*) FROM saved_outfits WHERE player = ?", {kCrew}).number(), 2);
}

TEST_F(HomesTest, AnArrangementMissesNoNestThatIsABetterOneNow) {
    constexpr int kNest = 4201, kWovenNest = 4202, kSlot = 101;
    const int nest = world->homes().give(owner.id, *world->catalogue().item(kNest), "h");
    owner.ask(MsgTag::kTagMessageSaveOutfit,
              SaveOutfit{.name = "Evening", .type = OutfitMessage::kFurniture, .userid = owner.id, .slot = kSlot});
    world->store().run("UPDATE things SET item = ? WHERE rank = ?", {kWovenNest, nest});
    owner.heard.clear();
    owner.ask(MsgTag::kTagMessageGetOutfits, GetOutfits{OutfitMessage::kFurniture, kSlot, owner.id});
    EXPECT_FALSE(owner.last(MsgTag::kTagMessageToast));
}

TEST_F(HomesTest, RoomsCostGemsOnceAndVisitorsRateOnce) {
    constexpr int kNorth = 3001446;
    const auto buy = [&](int room) {
        owner.say(owner.info, *messageWith(MsgTag::kTagMessageBuyCondoRoom, BuyCondoRoom{.itemid = room}));
        return readRecord<BuyCondoRoomReply>(*owner.last(MsgTag::kTagMessageBuyCondoRoom)).kserror;
    };
    const int gems = world->account(owner.id)->gems;
    EXPECT_EQ(buy(kNorth), Kserror::Success);
    EXPECT_EQ(buy(kNorth), Kserror::AlreadyHas);
    EXPECT_EQ(world->account(owner.id)->gems, gems - 5);
    world->accounts().book(account(owner), "test", 0, 10);
    EXPECT_EQ(buy(kNorth + 1), Kserror::Success);
    EXPECT_EQ(buy(kNorth), Kserror::AlreadyHas) << "it is still there";

    const auto rate = [&](Visitor& by, int rating) {
        by.say(by.info, *messageWith(MsgTag::kTagMessageSetRating, HomeRating{owner.id, rating}, 1));
    };
    rate(guest, 100);
    rate(guest, 400);
    rate(owner, 500);
    rate(guest, 100000);
    EXPECT_EQ(guest.answer<HomeRating>(MsgTag::kTagMessageGetRating, HomeRating{owner.id}).hundredths, 400);
}

}  // namespace
}  // namespace localworld
