#include "client/avatar/ClothingRandomizer.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/tests/AvatarTest.h"

namespace zantalia {

using namespace runtime;

struct ClothingRandomizerTest : AvatarTest {
    ClothingRandomizerTest()
        : person(make<Person>(Person::kFemale)), clothing(make<ClothingManager>(*person)), owned(make<ItemList>()) {
        ClothingRandomizer::random = [] { return chance; };
    }
    ~ClothingRandomizerTest() override {
        ClothingRandomizer::random = nullptr;
        clothing->destroy();
        person->destroy();
    }
    Ref<Item> own(const std::string& name, const std::string& location, int level = 1) {
        auto item = make<Item>(++last);
        item->rank_ = last;
        item->setURL(url(name));
        item->setCategory("c");
        item->setLocation(location);
        item->minimumLevel_ = level;
        item->setStatus("c");
        owned->addItem(item);
        return item;
    }
    std::string chosen(int level = 10) {
        std::string names;
        auto booth = make<ClothingRandomizer>(clothing);
        for (const auto& item : booth->selectRandomOutfit(*owned, level)) {
            names += item->getBaseURL().substr(path.size()) + " ";
        }
        return names;
    }

    static inline double chance = 0;
    int last = 0;
    Ref<Person> person;
    Ref<ClothingManager> clothing;
    Ref<ItemList> owned;
};

TEST_F(ClothingRandomizerTest, ChoosesWhatIsNotWornAndAllowed) {
    const Ref<Item> tee = own("tee", "top");
    own("jeans", "bott");
    own("robe", "top", 50);
    own("cap", "hats");
    own("coat", "coat")->marketpost = Marketpost(std::nullopt, Ksaletype::Marketplace, 90, {});
    own("car", "vehi");
    clothing->wearItem(tee);
    load();
    chance = 0;
    EXPECT_EQ(chosen(), "tee jeans cap ");  // the only ones there are; no vehicle
    own("knit", "top");
    EXPECT_EQ(chosen(), "knit jeans cap ");
    chance = 0.99;  // nothing where that may be
    EXPECT_EQ(chosen(), "knit jeans car ");
}

TEST_F(ClothingRandomizerTest, NobodyLeavesHalfDressed) {
    const Ref<Item> dress = own("dress", "full"), coat = own("coat", "coat");
    clothing->wearItem(dress);
    load();
    chance = 0;
    own("tee", "top");
    EXPECT_EQ(chosen(), "dress coat ");  // there is nothing to go with the tee
    own("jeans", "bott");
    EXPECT_EQ(chosen(), "tee jeans coat ");
    own("knight", "cost");
    EXPECT_EQ(chosen(), "knight ");  // a coat would take it off
    auto booth = make<ClothingRandomizer>(clothing);
    booth->selectRandomOutfit(*owned, 10);
    booth->wearOutfit({booth, [] {}});
    load();
    EXPECT_TRUE(person->isWearingItem(url("knight")));
    EXPECT_FALSE(person->isWearingItem(url("dress")));
}

TEST_F(ClothingRandomizerTest, PutsOnTheWholeOutfit) {
    const Ref<Item> bag = own("bag", "bags");
    clothing->wearItem(bag);
    load();
    owned->clear();
    own("tee", "top"), own("jeans", "bott"), own("boots", "shoe");
    chance = 0;
    auto booth = make<ClothingRandomizer>(clothing);
    booth->selectRandomOutfit(*owned, 10);
    EXPECT_TRUE(booth->isOutfitDifferentFromCurrent(3));
    EXPECT_FALSE(booth->isOutfitDifferentFromCurrent(4));
    int done = 0;
    booth->wearOutfit({booth, [&] { ++done; }});
    EXPECT_EQ(done, 0);
    load();
    EXPECT_EQ(done, 1);
    for (const char* name : {"tee", "jeans", "boots"}) EXPECT_TRUE(person->isWearingItem(url(name))) << name;
    EXPECT_FALSE(person->isWearingItem(url("bag")));
}

}  // namespace zantalia
