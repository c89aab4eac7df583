#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/tests/AvatarTest.h"
#include "client/model/ItemList.h"

namespace zantalia {

using namespace runtime;

TEST(ClothingHelperTest, PlacesThatMeet) {
    const struct {
        const char *one, *other;
        bool fMeet;
    } cases[] = {
        {"top", "top", true},   {"misc", "misc", false}, {"full", "bott", true}, {"full", "coat", false},
        {"big", "coat", true},  {"shoe", "belb", true},  {"all", "hair", true},  {"all", "npc", false},
        {"hold", "holl", true}, {"holl", "holr", false}, {"hat", "hats", true},  {"", "", false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ClothingHelper::compareLocations(c.one, c.other), c.fMeet) << c.one << " " << c.other;
        EXPECT_EQ(ClothingHelper::compareLocations(c.other, c.one), c.fMeet) << c.other << " " << c.one;
    }
}

TEST(ClothingHelperTest, BeardsAreDrawnForAHead) {
    EXPECT_EQ(ClothingHelper::getHeadType("i/male/mhead_002"), "002");
    EXPECT_EQ(ClothingHelper::getBeardType("i/male/mbeard002_001"), "001");
    EXPECT_EQ(ClothingHelper::buildBeardURL("i/male/mbeard002_001", "003"), "i/male/mbeard002_003");
    EXPECT_EQ(ClothingHelper::buildBeardURL("i/male/beard_001", "003"), "i/male/beard_001");  // fits all
    EXPECT_TRUE(ClothingHelper::isColorVariation("i/pin_red", "i/pin_blue"));
    EXPECT_FALSE(ClothingHelper::isColorVariation("i/pin_red", "i/pin_red"));
    EXPECT_TRUE(ClothingHelper::isVehicleURL("i/avatars/ministores_vehicles/skate/skate_012"));
}

TEST_F(AvatarTest, TimeRunsWhileClothesWait) {
    ClothingItem item("url", "hats", false, true, true, 5, 0.0);
    EXPECT_EQ(item.getTimePutOn(), double(Clock::date()));
    item.setDuration(5e9);
    EXPECT_EQ(item.getDuration(), 4294967295u);
    item.setDuration(3000);
    item.wear();
    Clock::advance(1000);
    item.remove();
    EXPECT_TRUE(item.isTryingOn());
    EXPECT_EQ(item.getTimeWorn(), 1000);
    EXPECT_NEAR(item.getExpirationTime(), Clock::now() + 2000, 1);
    Clock::advance(2000);
    EXPECT_TRUE(item.isExpired());
    item.remove();
    EXPECT_EQ(item.getTimePutOn(), 0);
}

struct ClothingTest : AvatarTest {
    ClothingTest() : person(make<Person>(Person::kFemale)), clothing(make<ClothingManager>(*person)) {
        clothing->listen("changeComplete", clothing, [this] { ++changes; });
        clothing->listen("changeError", clothing, [this] { ++errors; });
    }
    ~ClothingTest() override {
        clothing->destroy();
        person->destroy();
    }

    void wear(const std::string& name, const std::string& location) { clothing->wear(url(name), location); }
    // What the figure shows, in short and sorted; default underwear by its place.
    std::string shown() {
        std::vector<std::string> names;
        for (std::string item : person->getWornItems()) {
            const bool fUnder = item.find("under") != std::string::npos || item.find("body_") != std::string::npos;
            names.push_back((fUnder ? "_" : "") + item.substr(item.rfind('/') + 1));
        }
        std::sort(names.begin(), names.end());
        std::string list;
        for (const std::string& name : names) list += (list.empty() ? "" : " ") + name;
        return list;
    }
    Message& clothes(std::vector<OutfitEntry> items) {
        return *(message = messageWith(MsgTag::kTagMessageClothes, ClothesMessage{7, std::move(items), OutfitLooks()}));
    }
    void read(std::vector<OutfitEntry> items) {
        clothing->readFromClothesMessage(clothes(std::move(items)).getBody());
        load();
    }
    Ref<Item> item(int rank, const std::string& name, const std::string& location, int duration = 0) const {
        auto item = make<Item>(rank + 100);
        item->rank_ = rank;
        item->setURL(url(name));
        item->setCategory("c");
        item->setLocation(location);
        item->durationInSeconds_ = duration;
        item->setStatus("c");
        return item;
    }

    Ref<Person> person;
    Ref<ClothingManager> clothing;
    Ref<Message> message;
    int changes = 0, errors = 0;
};

TEST_F(ClothingTest, TheNewerOneWinsAndNobodyIsBare) {
    wear("tee", "top");
    wear("jeans", "bott");
    load();
    EXPECT_EQ(shown(), "_body_001 jeans tee");
    EXPECT_GT(changes, 0);
    wear("dress", "full");
    load();
    EXPECT_EQ(shown(), "_body_001 dress");
    clothing->remove(url("dress"));
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001");
    clothing->removeClothesAtLocation("top", true);  // underwear is only exchanged
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001");
    EXPECT_TRUE(clothing->isOutfitEmpty());
}

TEST_F(ClothingTest, NoPictureIsTakenOfWhoIsStillDressing) {
    wear("dress", "full");
    load();
    wear("hat", "hats");
    clothing->remove(url("dress"));
    std::string seen;
    bool fDressed = false;
    const auto look = [&] {
        if (!seen.empty()) return;
        seen = shown();
        fDressed = person->isAllWornItemsLoaded();
    };
    // The hat has come, and nobody has put it on yet.
    const auto whenItCame = [&] { clothing->whenShown({clothing, look}); };
    person->addEventListener(PersonEvent::ITEM_LOADED, {clothing.get(), whenItCame}, false, 2);
    load();
    EXPECT_EQ(seen, "_body_001 _under_001 _under_top_001 hat");
    EXPECT_TRUE(fDressed);
}

TEST_F(ClothingTest, AFigureStaysAsItWasMade) {
    const OutfitLooks looks{0xEFB790, 0x513029, 0x284277, 0x505055, 910, 920, 930, 940, 950, 1200, 800, 25, -40};
    const auto news = messageWith(MsgTag::kTagMessageClothes, ClothesMessage{7, {}, looks});
    clothing->readFromClothesMessage(news->getBody());
    load();
    EXPECT_EQ(clothing->looks(), looks);
}

TEST_F(ClothingTest, SomePlacesTakeSeveral) {
    for (const char* name : {"pin_a", "ring_a", "bell_a", "star_a", "pin_b"}) {
        wear(name, "misc");
        Clock::advance(10);
    }
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 bell_a pin_b star_a");
}

TEST_F(ClothingTest, ClothesThatCannotLoadAreForgotten) {
    wear("missing", "hats");
    wear("tee", "top");
    load();
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(clothing->getClothingItemForURL(url("missing")));
    EXPECT_EQ(shown(), "_body_001 _under_001 tee");
    files.clear();
}

TEST_F(ClothingTest, ABodyThatCannotLoadIsNotAskedForWithoutEnd) {
    const std::string body = "i/avatars/female/body_001/";
    files[body + "item.xml"] = "<item><part category='pelvis_marker'><view source='missing'/></part></item>";
    wear("tee", "top");
    load();
    EXPECT_EQ(shown(), "_under_001 tee");
    EXPECT_LE(asked[body + "missing.svg"], 2);
}

TEST_F(ClothingTest, VehiclesTakeTurns) {
    wear("boots", "shoe");
    wear("cup", "holl");
    load();
    wear("skates", "shoe");
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 cup skates");
    wear("board", "hove");
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 board boots cup");
    wear("car", "vehi");
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 boots car");
}

TEST_F(ClothingTest, TheServerDresses) {
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}, {"cap", "hats", 3, 13, "c", "c"}});
    EXPECT_EQ(shown(), "_body_001 jeans tee");
    EXPECT_TRUE(clothing->hasDefaultOutfit());
    EXPECT_FALSE(clothing->isNaked());
    const auto changed = [&] { return clothing->changes(7).items; };
    EXPECT_TRUE(changed().empty());
    clothing->wearItem(item(13, "cap", "hats"));
    clothing->removeItem(item(11, "tee", "top"));
    load();
    ASSERT_EQ(changed().size(), 2u);
    EXPECT_EQ(changed()[0].status + changed()[1].status, "cw");
    const std::string now = shown();
    clothing->keepChanges();  // bought in a shop's window: the figure there hears no more of it
    EXPECT_TRUE(changed().empty());
    clothing->wearClothesFromServer();
    load();
    EXPECT_EQ(shown(), now);

    EXPECT_TRUE(clothing->readFromClothesMessage(clothes({{"i/male/vest", "top", 4, 14, "c", "w"}}).getBody()));
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 vest");
    read({});  // with nothing on, the default outfit comes
    EXPECT_TRUE(clothing->isNaked());
    EXPECT_EQ(shown(), "_body_001 _under_001 vest");
}

TEST_F(ClothingTest, ABeardComesAndGoesAndFitsHisHead) {
    const auto told = [this] {
        const UpdateClothes update = clothing->changes(7);
        clothing->keepChanges();
        return update.items.size() == 1 ? update.items[0].status : "nothing";
    };
    read({{"mhead_002", "head", 1, 11, "s", "w"}, {"tee", "top", 2, 12, "c", "w"}, {"jeans", "bott", 3, 13, "c", "w"}});
    const Ref<Item> beard = item(14, "beard002", "bear");
    clothing->wearItem(beard);
    load();
    EXPECT_EQ(shown(), "_body_001 beard002_002 jeans tee");
    EXPECT_EQ(told(), "w");
    clothing->removeOutfit(true, true);  // as a new outfit does
    wear("mhead_003", "head");
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 beard002_003");
    EXPECT_TRUE(clothing->isOutfitEmpty());
    clothing->removeItem(beard);
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 mhead_003");
}

TEST_F(ClothingTest, OneItemForEverythingComesOffAgain) {
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}});
    clothing->wearItem(item(20, "bear", "all"));
    load();
    EXPECT_EQ(shown(), "bear");
    EXPECT_TRUE(clothing->isWearingAllItem());
    EXPECT_TRUE(clothing->shouldSaveDefaultOutfit());
    clothing->removeItem(item(20, "bear", "all"));
    load();
    EXPECT_EQ(shown(), "_body_001 jeans tee");
}

TEST_F(ClothingTest, TheServerHearsWhatChangedBelowTheShapeThatItKnows) {
    const Ref<Item> bear = item(20, "bear", "all");
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}});
    clothing->wearItem(bear);
    clothing->keepChanges();
    EXPECT_FALSE(clothing->isCoveredAnew() || clothing->shouldSaveDefaultOutfit());
    clothing->removeItem(bear);
    clothing->wearItem(item(13, "cap", "hats"));
    EXPECT_TRUE(clothing->isUncovered());
    clothing->wearItem(bear);
    EXPECT_TRUE(clothing->isCoveredAnew() && clothing->shouldSaveDefaultOutfit());
    clothing->keepChanges();
    EXPECT_FALSE(clothing->isCoveredAnew() || clothing->shouldSaveDefaultOutfit());
}

TEST_F(ClothingTest, WhatAnotherShapeCoversIsTreatedAsIfItWereSeen) {
    const Ref<Item> bear = item(20, "bear", "all");
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}, {"bob", "hair", 3, 13, "c", "w"}});
    clothing->wearItem(bear);
    load();
    clothing->partWith(item(11, "tee", "top"));
    clothing->removeItem(bear);
    load();
    EXPECT_EQ(shown(), "_body_001 _under_top_001 bob jeans") << "he has sold the tee";
    clothing->wearItem(bear);
    load();
    clothing->removeOutfit(true, true);
    load();
    EXPECT_EQ(shown(), "_body_001 _under_001 _under_top_001 bob") << "he keeps his hair";
}

TEST_F(ClothingTest, OneShapeFollowsAnother) {
    read({{"ghost", "all", 3, 13, "c", "c"}, {"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}});
    clothing->wearItem(item(20, "lamp", "all"));
    load();
    read({{"lamp", "all", 120, 20, "c", "w"}});
    clothing->wearItem(item(13, "ghost", "all"));
    load();
    EXPECT_EQ(shown(), "ghost");
    clothing->removeItem(item(13, "ghost", "all"));
    load();
    EXPECT_EQ(shown(), "_body_001 jeans tee");
}

TEST_F(ClothingTest, TimedItemsMakeWayWhenTheirTimeIsUp) {
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}});
    clothing->wearSpecial(url("costume"), "top", 5000);
    load();
    EXPECT_EQ(shown(), "_body_001 costume jeans");
    EXPECT_TRUE(clothing->isWearingSpecialItem());
    step(6000);
    EXPECT_EQ(shown(), "_body_001 jeans tee");
    EXPECT_FALSE(clothing->wearSpecial(url("late"), "hats", 1000, 1000)->isWorn());

    read({{"tee", "top", 1, 11, "c", "w"},
          {"cap", "hats", 3, 13, "c", "w", 60, 50},
          {"bow", "hats", 4, 14, "c", "w", 60, 10},
          {"old", "mask", 5, 15, "c", "w", 60, 70}});
    EXPECT_EQ(shown(), "_body_001 _under_001 bow tee");
    EXPECT_TRUE(clothing->hasExpiredItems());
}

TEST_F(ClothingTest, WhatRunsWaitsBelowAnotherShapeForTheNextOutfit) {
    read({{"tee", "top", 1, 11, "c", "w"},
          {"jeans", "bott", 2, 12, "c", "w"},
          {"cap", "hats", 3, 13, "c", "w", 60, 10}});
    clothing->wearItem(item(20, "lamp", "all"));
    load();
    EXPECT_EQ(shown(), "lamp");
    clothing->wearKeptOutfit({{"shirt", "top", 4, 14, "c"}, {"jeans", "bott", 2, 12, "c"}});
    load();
    EXPECT_EQ(shown(), "_body_001 cap jeans shirt");
    clothing->wearKeptOutfit({{"bow", "hats", 5, 15, "c"}, {"tee", "top", 1, 11, "c"}, {"jeans", "bott", 2, 12, "c"}});
    load();
    EXPECT_EQ(shown(), "_body_001 bow jeans tee") << "its place is taken";
}

TEST_F(ClothingTest, TryingOnLeavesTheOutfitAlone) {
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}, {"coat", "coat", 3, 13, "c", "w"}});
    const auto shows = [&](const std::vector<OutfitEntry>& tries) {
        clothing->readFromTryClothesMessage(
            messageWith(MsgTag::kTagMessageTryClothes, ClothesMessage{7, tries})->getBody());
        load();
    };
    shows({{"shirt", "top"}});
    EXPECT_EQ(shown(), "_body_001 jeans shirt");
    EXPECT_EQ(clothing->getTryOnClothes().size(), 1u);
    const OutfitMessage outfit = clothing->outfit(7);
    EXPECT_EQ(outfit.items->list.size(), 3u);
    EXPECT_EQ(outfit.items->list.front().url, "tee");
    shows({});
    EXPECT_EQ(shown(), "_body_001 coat jeans tee");
}

TEST_F(ClothingTest, BelowAnotherShapeIsWhatTheServerKnowsAndWhatPasses) {
    const Ref<Item> bear = item(20, "bear", "all");
    read({{"tee", "top", 1, 11, "c", "w"}, {"jeans", "bott", 2, 12, "c", "w"}});
    clothing->wearSpecial(url("lolly"), "cans", 600000);
    const auto seenAfterAnswer = [&] {
        const OutfitMessage kept{.userid = 7, .items = {{{{"jeans", "bott", 2, 12, "c"}}}}};
        clothing->readOutfitFromMessage(messageWith(MsgTag::kTagMessageGetDefaultOutfit, kept)->getBody());
        clothing->removeItem(bear);
        load();
        return shown();
    };
    clothing->wearItem(bear);
    load();
    EXPECT_EQ(seenAfterAnswer(), "_body_001 jeans lolly tee") << "the server doesn't know of the bear yet";
    clothing->wearItem(bear);
    clothing->keepChanges();
    load();
    EXPECT_EQ(seenAfterAnswer(), "_body_001 _under_top_001 jeans lolly") << "somebody else has the tee now";
}

TEST_F(ClothingTest, OutfitsOfOthers) {
    const auto reads = [&](const OutfitMessage& outfit) {
        return clothing->readOutfitFromMessage(messageWith(MsgTag::kTagMessageGetDefaultOutfit, outfit)->getBody());
    };
    EXPECT_TRUE(
        reads({1, 100, 7, {{{{"hat", "hats", 1, 0, "c"}, {"bear", "all", 2, 0, "c"}, {"chair", "top", 3, 0, "f"}}}}}));
    load();
    EXPECT_EQ(shown(), "bear");
    clothing->wearSpecial(url("cup"), "hand", 0);
    clothing->remove(url("cup"));
    EXPECT_TRUE(reads({1, 100, 7, {{{{"tee", "top", 4, 0, "c"}, {"jeans", "bott", 5, 0, "c"}}}}}));
    load();
    EXPECT_EQ(shown(), "_body_001 jeans tee") << "he has put the cup away";
    EXPECT_FALSE(reads({2, 100, 7, {}}));
    EXPECT_FALSE(reads({1, 5, 7, {{}}}));
}

}  // namespace zantalia
