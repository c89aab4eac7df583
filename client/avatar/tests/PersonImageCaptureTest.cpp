#include "client/avatar/PersonImageCapture.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/SnapAvatar.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/avatar/tests/AvatarTest.h"
#include "client/model/Pcache.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/Catalogue.h"
#include "runtime/Json.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

using namespace runtime;

// Her head is 10 wide and 20 high, 120 above her feet; the body goes down to them.
struct PersonImageCaptureTest : AvatarTest {
    PersonImageCaptureTest() : person(make<Person>(Person::kFemale)) {
        files["i/fhead_1/item.xml"] = describe("head_marker", 100);
        files["body/item.xml"] = "<item><part category='base_marker'><view source='body'/></part></item>";
        files["body/body.svg"] =
            "<svg xmlns='http://www.w3.org/2000/svg'><g id='part' data-frames='1'><g data-frame='1'>"
            "<rect x='-20' y='-100' width='30' height='100'/></g></g></svg>";
        wear("i/fhead_1");
        wear("body");
    }
    ~PersonImageCaptureTest() override { person->destroy(); }

    void wear(const std::string& name) {
        person->addItem(url(name));
        load();
    }
    Ref<PersonImageCapture> capture(const std::function<void(PersonImageCapture&)>& prepare = nullptr) {
        auto capture = make<PersonImageCapture>();
        capture->setAngle(0);
        capture->listen("complete", capture, [this] { ++completed; });
        if (prepare) prepare(*capture);
        capture->captureBitmap(*person, false);
        load();
        return capture;
    }

    Ref<Person> person;
    int completed = 0;
};

TEST_F(PersonImageCaptureTest, ShowsTheWholeFigureAndItsHead) {
    person->setCameraAngle(1);
    const Ref<PersonImageCapture> pictures = capture();
    ASSERT_TRUE(pictures->success());
    EXPECT_EQ(person->getCameraAngle(), 1) << "nobody sees her turn";
    const double unit = 0.44 * Skeleton::kUnit;
    const Pixels& body = *pictures->body();
    EXPECT_NEAR(body.width(), 40 * unit, 2) << "the feet are in the middle";
    EXPECT_NEAR(body.height(), 130 * unit, 2);
    EXPECT_NEAR(pictures->headBounds().center().x, body.width() / 2.0, 1);
    const Rect head = PixelTools::visibleArea(*pictures->head());
    EXPECT_EQ(pictures->head()->width(), 212);
    EXPECT_GE(head.width, 202) << "it fills the picture";
}

TEST_F(PersonImageCaptureTest, FitsAGivenSize) {
    const Ref<PersonImageCapture> pictures = capture([](auto& capture) { capture.setSize(150, 225); });
    const Rect seen = PixelTools::visibleArea(*pictures->body());
    EXPECT_EQ(pictures->body()->height(), 225);
    EXPECT_NEAR(seen.bottom(), 223, 1);
    EXPECT_NEAR(seen.x + seen.width * 2 / 3, 75, 2);
    const Json crops = Json::parse(pictures->getBrackwellJSONData(true))["avt_crop_info"];
    EXPECT_EQ(crops["DISPLAY_FULL_SIZE"].text(), "0,0,150,225");
    EXPECT_EQ(crops["DISPLAY_SMALL_SIZE"].text(), pictures->getCroppingBounds(16, 16));
}

TEST_F(PersonImageCaptureTest, WithoutAHeadThereIsNone) {
    person->removeItem(url("i/fhead_1"));
    EXPECT_FALSE(capture()->success());
    EXPECT_EQ(completed, 1);
}

struct PicturesOfMe : ShellTest {};

TEST_F(PicturesOfMe, GoToTheServerAndToEverybody) {
    auto avatar = make<SpriteAvatar>(*stage2d(), 0, 0, me);
    step(5000);
    ASSERT_TRUE(avatar->isLoaded());
    Player& mine = *Pcache::playerMe();
    const int version = mine.imageVersion;
    int done = 0;
    avatar->spritePerson->saveImageToServer({avatar, [&] { ++done; }});
    step(5000);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(mine.imageVersion, version + 2);
    EXPECT_EQ(mine.url, "players/" + std::to_string(me));
    avatar->destroy();
}

TEST_F(PicturesOfMe, AreNotSentOnceHeHasSignedOut) {
    auto avatar = make<SpriteAvatar>(*stage2d(), 0, 0, me);
    step(5000);
    int done = 0;
    avatar->spritePerson->saveImageToServer({avatar, [&] { ++done; }});
    Pcache::reset();
    step(5000);
    EXPECT_EQ(done, 1);
    EXPECT_NE(world->account(me)->picture, "players/" + std::to_string(me));
    avatar->destroy();
}

// A page that is closed keeps its figure, and may have pictures taken of it as soon as it opens again.
TEST_F(PicturesOfMe, ShowWhatHeHasPutOnInAShop) {
    auto page = make<Sprite>();
    auto avatar = make<SpriteAvatar>(*page, 0, 0, me);
    step(5000);
    const auto things = world->accounts().owned(me);
    const auto bought =
        std::ranges::find_if(things, [](const auto& one) { return one.item->fClothes() && !one.fWorn(); });
    ASSERT_NE(bought, things.end());
    const UpdateClothes update{true, me, {{bought->rank, bought->item->id, "w"}}};
    ClientSocket::info().keep(MsgTag::kTagMessageUpdateClothes, update);
    step(5000);
    const ClothingItem* seen = avatar->clothingmanager()->getClothingItemForRank(bought->rank);
    EXPECT_TRUE(seen && seen->isWorn());
    avatar->destroy();
}

// On a slow line he would change before another answer has come, and lose the rest.
TEST_F(PicturesOfMe, KnowWhatIsBelowASheetAsSoonAsTheyShow) {
    constexpr int kGhost = 4620;
    const localworld::Owned sheet = world->accounts().give(me, *world->catalogue().item(kGhost));
    ClientSocket::info().keep(MsgTag::kTagMessageSaveDefaultOutfit);
    ClientSocket::info().keep(MsgTag::kTagMessageUpdateClothes, UpdateClothes{true, me, {{sheet.rank, kGhost, "w"}}});
    step(5000);
    auto avatar = make<SpriteAvatar>(*stage2d(), 0, 0, me);
    bool fKnown = false;
    avatar->listen(
        SpriteAvatar::PERSON_LOADED, avatar, [&] { fKnown = avatar->clothingmanager()->hasDefaultOutfit(); });
    step(5000);
    EXPECT_TRUE(avatar->clothingmanager()->isWearingAllItem());
    EXPECT_TRUE(fKnown);
    avatar->destroy();
}

TEST_F(PicturesOfMe, DevelopersPhotographTheTownspeople) {
    constexpr int kFirst = 96140;
    const auto picture = [&] { return world->account(kFirst)->picture; };
    const std::string drawn = picture();
    auto studio = stage2d()->addChild(make<SnapAvatar>());
    for (int i = 0; i < 200 && studio->userid() <= kFirst; ++i) step(500);
    EXPECT_EQ(picture(), drawn) << "only in a world that runs for them";

    world->fDeveloper = true;
    studio->removeFromParent();
    studio = stage2d()->addChild(make<SnapAvatar>());
    for (int i = 0; i < 200 && studio->userid() <= kFirst; ++i) step(500);
    EXPECT_EQ(picture(), "players/" + std::to_string(kFirst));
    studio->removeFromParent();
}

}  // namespace
}  // namespace zantalia
