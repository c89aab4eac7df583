#include "client/avatar/Person.h"

#include <fstream>

#include "client/assets/tests/KeptInMemory.h"
#include "client/avatar/Animation3D.h"
#include "client/avatar/PartArt.h"
#include "client/avatar/PersonEffect.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/PersonPartGroup.h"
#include "client/avatar/PersonPartView.h"
#include "client/avatar/tests/AvatarTest.h"

namespace zantalia {

using namespace runtime;

struct PersonTest : AvatarTest {
    PersonTest() : person(make<Person>(Person::kFemale)) {
        for (const char* type : {"itemLoaded", "itemRemoved", "loadComplete", "loadFailed"}) {
            person->listen(type, person, [this](PersonEvent& event) {
                log += event.type().text() + " " + event.getUrl().substr(event.getUrl().rfind('/') + 1) + ";";
            });
        }
    }
    ~PersonTest() override { person->destroy(); }

    std::string taken() { return std::exchange(log, {}); }
    std::string groupOf(const std::string& name) {
        std::string group = "nowhere";
        person->forEachPartOfItem(url(name), [&](PersonPart& part) {
            if (part.parent()) group = part.parent() == person ? "loose" : part.parent()->name();
        });
        return group;
    }

    Ref<Person> person;
    std::string log;
};

TEST_F(PersonTest, ItemsComeAndGoAndWaitInTheCache) {
    EXPECT_EQ(person->getPercentLoaded(), 0u);
    EXPECT_FALSE(person->isAllPartsLoaded());
    person->addItem(url("shirt"));
    EXPECT_TRUE(person->isWearingItem(url("shirt")));
    EXPECT_FALSE(person->isItemLoaded(url("shirt")));
    load();
    EXPECT_EQ(taken(), "itemLoaded shirt;loadComplete ;");
    person->removeItem(url("shirt"));
    EXPECT_EQ(taken(), "itemRemoved shirt;");
    EXPECT_TRUE(person->isCachedItemLoaded(url("shirt")));
    person->addItem(url("shirt"));  // at once
    EXPECT_EQ(taken(), "itemLoaded shirt;loadComplete ;");
    EXPECT_EQ(asked["shirt/item.xml"], 1);
    person->cacheItem(url("hat"));
    load();
    EXPECT_EQ(taken(), "itemLoaded hat;loadComplete ;");
    EXPECT_FALSE(person->isWearingItem(url("hat")));
}

// The device has the hat's description from yesterday, half of the coat's, and a network's page for the shoes'.
TEST_F(PersonTest, WhatTheDeviceKnowsOfClothesServesAtOnce) {
    auto kept = make<KeptInMemory>();
    LocalCache::setImpl(kept);
    const auto description = [&](const std::string& name) -> std::string& {
        return kept->files["tagged " + url(name) + "/item.xml"];
    };
    const std::string known = "\n" + describe("base_marker", 10);
    description("hat") = known;
    description("coat") = known.substr(0, known.size() / 2);
    description("shoes") = "\n<html>Please sign in</html>";
    for (const char* name : {"hat", "coat", "shoes"}) person->addItem(url(name));
    load();
    EXPECT_EQ(groupOf("hat"), "loose");
    for (const char* name : {"coat", "shoes"}) {
        EXPECT_EQ(groupOf(name), "torso_head");
        EXPECT_EQ(description(name), "\n" + describe("torso_upper_marker", 10));
    }
    LocalCache::setImpl(nullptr);
}

TEST_F(PersonTest, TheOldestLeavesAFullCache) {
    const unsigned limit = std::exchange(Person::kCacheLimit, 2u);
    for (const char* name : {"a", "b", "c"}) person->cacheItem(url(name));
    Person::kCacheLimit = limit;
    EXPECT_FALSE(person->isCachedItem(url("a")));
    EXPECT_TRUE(person->isCachedItem(url("b")) && person->isCachedItem(url("c")));
}

TEST_F(PersonTest, WhatCannotLoadGoesAway) {
    person->addItem(url("missing"));
    load();
    EXPECT_EQ(taken(), "itemRemoved missing;loadFailed missing;");
    files["torn/item.xml"] = "<item><part category='head_marker'><view source='missing'/></part></item>";
    person->addItem(url("torn"));
    load();  // tried twice
    EXPECT_EQ(taken(), "itemRemoved torn;loadFailed torn;itemRemoved torn;loadFailed torn;");
    EXPECT_EQ(person->getWornItems().size(), 0u);
    files["empty/item.xml"] = "<item/>";
    person->addItem(url("empty"));
    load();
    EXPECT_EQ(taken(), "itemRemoved empty;loadFailed empty;");
    for (const char* name : {"missing", "torn", "empty"}) EXPECT_TRUE(Person::hasFailed(url(name))) << name;
}

TEST_F(PersonTest, ASkeletonThatIsNotThereIsNotAskedForWithoutEnd) {
    Skeleton::reset();
    const auto other = make<Person>(Person::kFemale);
    load();
    EXPECT_LE(asked["i/avatars/skeleton.json"], 1);
    other->destroy();
}

TEST_F(PersonTest, ClothesOfWhoHasLeftMakeWay) {
    delay = 1000;
    auto other = make<Person>(Person::kFemale);
    for (const char* name : {"hat", "coat"}) other->addItem(url(name));
    person->addItem(url("hat"));
    step(1500);  // they have been described
    other->destroy();
    other = nullptr;
    PartArt::dropUnwanted();
    person->addItem(url("coat"));
    step(3000);
    EXPECT_EQ(taken(), "itemLoaded hat;itemLoaded coat;loadComplete ;");
    EXPECT_EQ(asked["hat/art.svg"], 1);
    EXPECT_EQ(asked["coat/art.svg"], 2);  // it had been given up
}

TEST_F(PersonTest, PartsFindTheirGroups) {
    const struct {
        const char *marker, *group;
        int layer;
    } cases[] = {
        {"hand_left_marker", "nomask_back", -150},
        {"hand_left_marker", "lower_left_arm", -50},
        {"hand_right_marker", "back", -50},
        {"pelvis_marker", "back_pelvis", -5},
        {"arm_upper_left_marker", "front_shoulder", 260},
        {"hand_left_marker", "front", 250},
        {"torso_upper_marker", "torso_head", 42},
        {"base_marker", "loose", 10},
    };
    int number = 0;
    for (const auto& c : cases) {
        const std::string name = "item" + std::to_string(++number);
        files[name + "/item.xml"] = describe(c.marker, c.layer);
        person->addItem(url(name));
        load();
        EXPECT_EQ(groupOf(name), c.group) << c.marker << " " << c.layer;
    }
    person->removeItem(url("item1"));
    EXPECT_FALSE(person->childByName("nomask_back"));
    EXPECT_TRUE(person->childByName("lower_left_arm"));
}

TEST_F(PersonTest, AFaceHasOneOfEach) {
    for (const char* name : {"feye_1", "feyebrow_1", "feye_2"}) {
        files[std::string(name) + "/item.xml"] = describe("head_marker", 110);
        person->addItem(url(name));
        load();
    }
    EXPECT_EQ(person->getWornItems(), (std::vector{url("feyebrow_1"), url("feye_2")}));
    EXPECT_TRUE(person->isCachedItem(url("feye_1")));
    EXPECT_EQ(person->getFace()->getParts().size(), 2u);
}

TEST_F(PersonTest, DescriptionsSayWhichPartsAndLayers) {
    files["bow/item.xml"] =
        "<item name='hairdec'><part category='head_marker' layer='120' left_layer='7'><view "
        "source='a'/></part><part category='head_marker' layer='-10'><view source='b'/></part>"
        "<part category='head_marker' layer='200'/></item>";
    files["both/item.xml"] =
        "<item><male><part category='m'><view source='a'/></part></male><female><part "
        "category='pelvis_marker'><view source='a'/></part></female></item>";
    person->addItem(url("bow"));
    person->addItem(url("both"));
    load();
    std::vector<int> layers;
    person->forEachPartOfItem(url("bow"), [&](PersonPart& part) { layers.push_back(part.getLayer()); });
    std::sort(layers.begin(), layers.end());
    EXPECT_EQ(layers, (std::vector{-31, 161}));
    person->forEachPartOfItem(url("both"), [](PersonPart& part) { EXPECT_EQ(part.getMarker(), "pelvis_marker"); });
}

TEST_F(PersonTest, ColoursAreKeptOrTriedOut) {
    EXPECT_EQ(person->getHairColor(), 4294967295u);
    person->setSkinColor(0x112233);
    person->setSkinColor(0x445566, 255, true);
    EXPECT_EQ(person->getSkinColor(), 0x112233u);
    EXPECT_EQ(person->getSkinColor(false), 0x445566u);
    person->resetSkinColor();
    EXPECT_EQ(person->getSkinColor(false), 0x112233u);
    person->addItem(url("shirt"));
    load();
    person->setHairColor(0x778899, 255, true);
    person->resetHairColor();
    person->forEachPart([](PersonPart& part) { EXPECT_EQ(part.lookFrom(1, {}).colors.hair, -1) << "the art's own"; });
    person->setEyeScale(0);
    EXPECT_EQ(person->getEyeScale(), 1);
    EXPECT_EQ(person->getPartScale("leg_upper_left_marker"), 1);
}

// As for whoever comes back: the device has his hair, and reads it at once.
TEST_F(PersonTest, ArtThatIsHereBeforeTheColoursTakesThemAll) {
    FigureColors::set("{}");
    PartLook look{.art = PartArt::read(kArt, url("hair"))};
    FigureColors::set(R"({"keys": {"#EFB790": {"channel": "hair"}}})");
    const auto dyed = [&](int skin, int hair) {
        look.colors = {.skin = skin, .hair = hair};
        return look.key();
    };
    EXPECT_NE(dyed(1, 1), dyed(1, 2));
    EXPECT_EQ(dyed(1, 1), dyed(2, 1)) << "a picture for all who look the same";
    FigureColors::set("{}");
}

TEST_F(PersonTest, APatternLiesOnTheSkinAsLongAsItIsWorn) {
    files["roses/item.xml"] = "<item><effect pattern='tile'/></item>";
    const auto pattern = [&] {
        PixelsPtr pattern;
        person->forEachPart([&](PersonPart& part) { pattern = part.lookFrom(1, {}).colors.skinFill; });
        return pattern;
    };
    person->addItem(url("shirt"));
    person->addItem(url("roses"));
    load();
    ASSERT_TRUE(pattern());
    EXPECT_EQ(pattern()->width(), int(PersonPatternEffect::kTile * FigureColors::kFillPixels));
    EXPECT_NE(pattern()->row(0)[0], 0u);
    person->removeItem(url("roses"));
    EXPECT_FALSE(pattern());
}

TEST_F(PersonTest, SmallPeopleAreNotStout) {
    files["potion/item.xml"] = "<item><effect overall='0.7'/></item>";
    person->addItem(url("shirt"));
    person->addItem(url("potion"));
    load();
    EXPECT_DOUBLE_EQ(person->getOverallScale(false), 0.7);
    EXPECT_DOUBLE_EQ(person->getWidthScale(false), 0.7);
    person->removeItem(url("potion"));
    EXPECT_EQ(person->getWidthScale(false), 1);
}

TEST_F(PersonTest, ShoesLiftAndHeadsStandOnTheGround) {
    const auto wear = [&](int lift) {
        const std::string name = "lift" + std::to_string(lift);
        files[name + "/item.xml"] = describe("torso_upper_marker", lift + 20, "lift='" + std::to_string(lift) + "'");
        person->addItem(url(name));
        load();
    };
    wear(5), wear(3), wear(8);
    EXPECT_EQ(person->updateShoeOffsetY(), 8);
    wear(-3);
    EXPECT_EQ(person->updateShoeOffsetY(), -3);
    person->setDisplayMode(Person::kModeHeadOnly);
    EXPECT_EQ(person->updateShoeOffsetY(), -int(120 * Skeleton::kUnit));
    EXPECT_FALSE(person->startAnimation("static"));
    person->setDisplayMode(Person::kModeNormal);
    EXPECT_TRUE(person->isItemLoaded(url("lift8")));
}

TEST_F(PersonTest, WhatLiesAboveSeenFromTheLeftDoesOnTheOtherSideSeenFromTheRight) {
    std::ifstream joints(Files::shippedFolder() + "/../content/i/avatars/skeleton.json");
    Skeleton::set(std::string(std::istreambuf_iterator<char>(joints), {}));
    stage2d()->addChild(person);
    person->setCamera(make<Camera3D>());
    person->addItem(url("shirt"));
    load();
    const auto parts = [&](int view, const std::string& near, const std::string& far) {  // the lowest first
        person->setCameraAngle(PersonPartView::getAngleForView(view));
        step(1000);
        std::string names;
        for (const Ref<DisplayObject>& part : person->children()) {
            std::string name = part->name();
            if (const auto at = name.find(near); at != name.npos) name.replace(at, near.size(), "near");
            if (const auto at = name.find(far); at != name.npos) name.replace(at, far.size(), "far");
            names += name + " ";
        }
        return names;
    };
    using View = PersonPartView;
    EXPECT_EQ(parts(View::kViewLeft, "left", "right"), parts(View::kViewRight, "right", "left"));
    EXPECT_EQ(parts(View::kViewFrontLeft, "left", "right"), parts(View::kViewFrontRight, "right", "left"));
}

// The art is 10 wide and 20 high around its marker; a figure in front of the camera is seen in room units.
TEST_F(PersonTest, StandsWhereItsCameraSeesItAndMoves) {
    stage2d()->addChild(person);
    files["i/fhead_1/item.xml"] = describe("head_marker", 100);
    person->addItem(url("i/fhead_1"));
    auto camera = make<Camera3D>();
    person->setCamera(camera);
    person->setScreenPosition(300, 500, 1000);
    load();
    ASSERT_TRUE(person->getHeadBounds(stage2d()));
    const Rect head = *person->getHeadBounds(stage2d());
    EXPECT_NEAR(head.center().x, 300, 0.1);
    EXPECT_NEAR(head.center().y, 500 - 120 * Skeleton::kUnit, 0.1);
    EXPECT_NEAR(head.width, 10 * Skeleton::kUnit, 0.1);

    // A costume has a head somewhere.
    files["i/fall_1/item.xml"] = "<item><part category='head_marker'><view source='costume'/></part></item>";
    files["i/fall_1/costume.svg"] =
        "<svg xmlns='http://www.w3.org/2000/svg'><g id='part' data-frames='1'><g data-frame='1'>"
        "<rect x='-20' y='-10' width='40' height='100'/><g data-name='head'><rect x='-5' y='-10' width='10' "
        "height='20'/>"
        "</g></g></g></svg>";
    person->addItem(url("i/fall_1"));
    load();
    EXPECT_NEAR(person->getHeadBounds(stage2d())->width, head.width, 0.1);
    person->removeItem(url("i/fall_1"));

    EXPECT_FALSE(person->startAnimation("fly"));
    person->addAnimation("jump", "jump");
    EXPECT_TRUE(person->startAnimation("jump", false, false, true));
    step(200);
    EXPECT_NEAR(person->getHeadBounds(stage2d())->center().y, head.center().y - 50 * Skeleton::kUnit, 20);
    step(1000);  // it glides back into the pose
    EXPECT_NEAR(person->getHeadBounds(stage2d())->center().y, head.center().y, 0.1);
    EXPECT_EQ(person->getActiveAnimation()->name_, "static");
}

}  // namespace zantalia
