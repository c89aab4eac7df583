#include "client/avatar/OutfitMessages.h"
#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/core/web/SystemLink.h"
#include "client/model/ItemRecord.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteContents.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/Catalogue.h"
#include "localworld/Market.h"
#include "runtime/PixelTools.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

struct AppearanceTest : ShellTest {
    void open() {
        SystemLink::navigateTo("profile/appearance");
        step(5000);
    }
    void tap(const char* name) {  // not the figure's head
        stage->click(Script::find(*stage, name)->at);
        step(1500);
    }
    std::uint32_t colorOf(const char* choice) {  // in its middle
        Pixels picture(44, 44, 0);
        PixelTools::draw(picture, *labelled(*stage2d(), choice));
        return picture.row(22)[22];
    }
    int choicesFor(const char* feature) {
        tap(feature);
        int count = 0;
        while (labelled(*stage2d(), "choice" + std::to_string(count))) ++count;
        return count;
    }
};

TEST_F(AppearanceTest, FacesToChooseAmongHaveHisSkin) {
    open();
    for (const char* skin : {"choice0", "choice9"}) {
        tap("skincolor");
        const std::uint32_t chosen = colorOf(skin);
        tap(skin);
        tap("head");
        EXPECT_EQ(colorOf("choice1"), chosen);
    }
}

TEST_F(AppearanceTest, SheReadsWhatSheGetsForClothesThatHerOtherBodyCantWear) {
    const localworld::Item& hair = *world->catalogue().item(3888);
    const auto coins = [this] { return std::int64_t(world->accounts().find(me)->coins); };
    const std::int64_t before = coins();
    open();
    const auto hers = [&] { return world->accounts().give(me, hair); };  // while she looks
    hers();
    world->market().put(me, hers(), 200, "");
    tap("changeGender");
    const std::string told = LS("profile.appearance.change_gender_refund", hair.sell, kLastGenderLevel).toString();
    EXPECT_NE(textsIn(*stage2d()).find(told), std::string::npos) << textsIn(*stage2d());
    press("Yes");
    EXPECT_EQ(coins() - before, hair.sell);
    EXPECT_EQ(world->market().listings(me).size(), 1u);
}

// Somebody has made himself as tall as he can.
TEST_F(AppearanceTest, OfTheTallestOneSeesHeadAndFeet) {
    for (const char* part : {"Overall", "UpperLeg", "LowerLeg"}) {
        world->accounts().change(*world->accounts().find(me), [&](localworld::Account& changed) {
            changed.facts.set(std::string("looks.kDBScale") + part, OutfitLooks::kHeight.most);
        });
    }
    open();
    press("Step back");
    step(1000);
    const Rect figure = Profile::instance->spriteAvatar->spritePerson->bounds(stage2d());
    EXPECT_GE(figure.y, ProfileSettings::kContentY);
    EXPECT_LE(figure.bottom(), labelled(*stage2d(), "Come closer")->bounds(stage2d()).y + 2);
}

TEST_F(AppearanceTest, HisOtherBodyComesOnceHeHasClosedThePage) {
    open();
    press("closeProfile");
    Profile::instance->renew();
    step(1000);
    Pcache::playerMe()->crewID = 97901;  // nothing is there that could show it
    Pcache::changed().notifyObservers();
    open();
    EXPECT_TRUE(labelled(*stage2d(), "changeGender"));
}

// The room takes them then: it hears first what he wears.
TEST_F(AppearanceTest, NoPicturesAreTakenOfAFigureWithoutTheCoatThatHeHasJustBought) {
    const auto choose = [this](const char* mouth) {
        open();
        tap("mouth");
        tap(mouth);
        press("closeProfile");
        step(3000);
        return world->store().one("SELECT count(*) FROM pictures WHERE player = ?", {me}).number();
    };
    EXPECT_EQ(choose("choice2"), 3);
    world->store().run("DELETE FROM pictures");
    world->on(MsgTag::kTagMessageClothes, [](localworld::Connection&, const Message&) {});  // it is long on its way
    Profile::instance->spriteAvatar->askForClothes();
    EXPECT_EQ(choose("choice3"), 0);
    open();
    tap("mouth");
    tap("choice2");
    Profile& profile = *Profile::instance;
    const Ref<Npe> root = profile.getContents()->npeRoot;
    profile.navigate(runtime::make<Npath>(Npath::Nodes{root, ProfilePages::npe("inventory")}));  // it takes some itself
    step(50);
    press("closeProfile");
    step(3000);
    EXPECT_TRUE(PersonImageCapture::isDue());
}

// On a slow line the first one still has the mouth that he wore before.
TEST_F(AppearanceTest, OfTwoAnswersHisFigureTakesTheLast) {
    open();
    SpriteAvatar& figure = *Profile::instance->spriteAvatar;
    int questions = 0;
    world->on(MsgTag::kTagMessageClothes, [&](localworld::Connection& by, const Message& asked) {
        if (++questions == 2) by.answer(asked, ClothesMessage{me});  // the other one is still on its way
    });
    for (int i = 0; i < 2; ++i) figure.askForClothes();
    step(1000);
    EXPECT_FALSE(figure.knowsClothes());
}

// Some servers offer faces for every body, and tell of the player's own among his things.
struct OtherServerTest : AppearanceTest {
    using Connection = localworld::Connection;

    OtherServerTest() {
        world->on(MsgTag::kTagMessageAllFeatures, [this](Connection& by, const Message& asked) {
            Features faces{me};
            for (const auto& [id, item] : world->catalogue().items()) {
                if (item.category == "s" && id != kNose) faces.items.push_back({item.url, item.location, id});
            }
            by.answer(asked, faces);
        });
        world->on(MsgTag::kTagMessageInventory, [this](Connection& by, const Message& asked) {
            Belongings things{me};
            for (const auto& [id, status, level] : own) {
                ItemRecord& thing = things.items.emplace_back(world->catalogue().item(id)->record());
                thing.rank_ = 900 + id;
                thing.status_ = status;
                thing.minimumLevel_ = level;
            }
            by.answer(asked, things);
        });
        world->on(MsgTag::kTagMessageUpdateFeatures, [this](Connection&, const Message& asked) {
            for (const FeatureChange& one : readRecord<UpdateFeatures>(asked).items) {
                told += std::to_string(one.itemid) + one.status + " ";
            }
        });
        world->on(MsgTag::kTagMessageUpdateClothes, [this](Connection&, const Message& asked) {
            for (const ClothesChange& one : readRecord<UpdateClothes>(asked).items) {
                told += std::to_string(one.itemid) + one.status + " ";
            }
        });
    }
    int offered(const char* place) const {  // for her
        return int(std::ranges::count_if(world->catalogue().items(), [place](const auto& one) {
            return one.second.category == "s" && one.second.location == place && one.second.wear == 1;
        }));
    }
    std::string save() {
        press("That's me");
        return std::exchange(told, {});
    }

    static constexpr int kNose = 1010, kOtherNose = 1011, kHair = 3888, kMensHair = 3889;
    struct Thing {
        int id;
        const char* status;
        int level = 1;
    };
    std::vector<Thing> own = {{kNose, "w"}, {kHair, "c"}, {kMensHair, "c"}};
    std::string told;  // what she has there now, and what no longer
};

TEST_F(OtherServerTest, SheChoosesAmongWhatFitsHerAndWhatIsHers) {
    open();
    EXPECT_EQ(choicesFor("head"), offered("head"));
    EXPECT_EQ(choicesFor("nose"), offered("nose"));
    tap("choice0");
    EXPECT_EQ(choicesFor("hair"), offered("hair") + 1);
    tap(("choice" + std::to_string(offered("hair"))).c_str());
    EXPECT_EQ(save(), "1010d 1011a 3888w ");

    own = {{kNose, "c"}, {kOtherNose, "w"}, {kHair, "c", 40}};
    open();
    EXPECT_EQ(choicesFor("hair"), offered("hair") + 1) << "she has it on";
    tap("choice0");
    EXPECT_EQ(save(), "1018d 1015a 3888c ");
    open();
    EXPECT_EQ(choicesFor("hair"), offered("hair"));
}

TEST_F(OtherServerTest, NobodyIsSavedWithoutANose) {
    for (const localworld::Owned& thing : world->accounts().owned(me)) {
        if (thing.item->id == kNose) world->accounts().take(me, thing.rank);
    }
    own.clear();
    open();
    tap("haircolor");
    tap("choice0");
    EXPECT_EQ(save(), "1011a ");
}

}  // namespace
}  // namespace zantalia
