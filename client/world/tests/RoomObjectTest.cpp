#include "client/assets/ImageLoadHelper.h"
#include "client/rooms/RoomActionDefinition.h"
#include "client/ui/tests/UiTest.h"
#include "client/world/RoomObject3D.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCursor.h"
#include "runtime/Clip.h"
#include "runtime/Cursor.h"
#include "runtime/Network.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

using namespace runtime;

struct RoomObjects : UiTest {
    RoomObjects() {
        server = Server::http(Reach::Here, "localhost", 80, [this](const HttpQuery& query, const HttpAnswer& answer) {
            ++fetched;
            const std::string path = query.path();
            if (path == "/picture.png") return answer(HttpReply(200, picture));
            answer(path == "/clip.svg" ? HttpReply(200, kClip) : HttpReply(404, ""));
        });
    }
    static constexpr char kClip[] =
        "<svg xmlns='http://www.w3.org/2000/svg' data-frames='20'><g data-frame='1'><rect width='9' "
        "height='9'/></g></svg>";
    Ref<Server> server;
    std::string picture;
    int fetched = 0;
};

TEST_F(RoomObjects, PicturesLoseTheirClearBorders) {
    struct {
        Rect visible, shown;
    } const cases[] = {{{0, 10, 100, 40}, {0, 10, 100, 40}}, {{0, 0, 100, 100}, {0, 0, 100, 100}}, {{}, {0, 0, 2, 2}}};
    for (const auto& c : cases) {
        Pixels pixels(100, 100);
        PixelTools::fill(pixels, {0, 0, 100, 100}, 0x0FFFFFFF);  // faint
        PixelTools::fill(pixels, c.visible, 0x80FF0000);
        picture = encodePng(pixels);
        auto object = make<RoomObject>(2);
        object->loadAssets({"http://localhost/picture.png"});
        for (int i = 0; i < 50 && object->getProgress() < 1; ++i) step(10);
        ASSERT_EQ(object->numChildren(), 1);
        EXPECT_EQ(object->localBounds(), Rect(c.shown.x * 2, c.shown.y * 2, c.shown.width * 2, c.shown.height * 2));
        object->destroy();
    }
}

TEST_F(RoomObjects, AFileIsFetchedOnceForAllAndAMissingOneHoldsNothingUp) {
    auto one = make<RoomObject>(), other = make<RoomObject>();
    int complete = 0;
    other->listen("complete", other, [&] { ++complete; });
    one->loadAssets({"http://localhost/clip.svg"}, 3);
    other->loadAssets({"http://localhost/missing.svg", "http://localhost/clip.svg"}, 3);
    step(100);
    EXPECT_EQ(fetched, 2);
    EXPECT_EQ(complete, 1);
    ASSERT_EQ(other->numChildren(), 1);
    auto* clip = dynamic_cast<Clip*>(other->childAt(0));
    EXPECT_EQ(clip->currentFrame(), 3);

    other->playAnimation(true, false, 4);
    EXPECT_TRUE(other->isAnimating());
    step(100);
    EXPECT_EQ(clip->currentFrame(), 1);
    EXPECT_FALSE(other->isAnimating());
    // A looping one rests beside the screen, and goes on when it comes back.
    stage2d()->addChild(other);
    other->playAnimation(false, true);
    other->setScreenPosition(-50, 0);
    other->updateAnimation();
    EXPECT_TRUE(other->isAnimating());
    EXPECT_FALSE(clip->isPlaying());
    other->setScreenPosition(-5, 0);
    other->updateAnimation();
    EXPECT_TRUE(clip->isPlaying());
}

TEST_F(RoomObjects, TheCameraPlacesWhatStandsInTheRoom) {
    auto camera = WorldCamera::getCam();
    camera->setPosition(0, -1000, 500);
    camera->setFocalLength(1000);
    camera->setFocalPoint(0, 0);
    auto object = make<RoomObject3D>(Position(100, 1000, 0));
    object->add(make<Sprite>());
    EXPECT_EQ(object->position(), Point(50, 250));
    EXPECT_EQ(object->scaleX(), 0.5);
    camera->setPosition(0, 0, 500);
    EXPECT_EQ(object->position(), Point(100, 500));
    object->destroy();
    camera->setPosition(0, -1000, 500);
    EXPECT_EQ(object->position(), Point(100, 500));
}

TEST_F(RoomObjects, ActionsMakeThingsTakeThePointer) {
    auto object = make<RoomObject>();
    auto action = [](const char* trigger) {
        return make<RoomActionDefinition>(Xml::parse(std::string("<Action trigger='") + trigger + "'/>"));
    };
    object->addAction(action(""));
    object->addAction(action("slot"));
    EXPECT_TRUE(object->hasActions());
    EXPECT_FALSE(object->mouseEnabled());
    object->addAction(action("click"));
    EXPECT_TRUE(object->mouseEnabled());
    EXPECT_EQ(object->getActions("click").size(), 1u);
    // A thin leg is enough for a finger.
    auto leg = make<Sprite>();
    leg->graphics().beginFill(0);
    leg->graphics().drawRect(100, 100, 2, 80);
    object->add(leg);
    object->setMouseChildren(false);
    stage2d()->addChild(object);
    EXPECT_EQ(stage->objectAt({96, 140}), object.get());
    EXPECT_NE(stage->objectAt({92, 140}), object.get());
}

TEST_F(RoomObjects, TheCursorStaysWhatItIsWhileFrozen) {
    WorldCursor::reset();
    WorldCursor::init();
    WorldCursor& cursor = *WorldCursor::getInstance();
    cursor.show("hand");
    EXPECT_EQ(cursor.getCurrentCursor(), "bluehand");
    cursor.freeze(true);
    cursor.show("pointer");
    EXPECT_EQ(cursor.getCurrentCursor(), "bluehand");
    cursor.freeze(false);
    auto wide = make<Sprite>();
    wide->graphics().beginFill(0xFF0000);
    wide->graphics().drawRect(10, 10, 64, 16);
    cursor.setCustomCursor(wide, "egg");
    cursor.show("egg");
    ASSERT_TRUE(Cursor::picture());
    EXPECT_EQ(Cursor::picture()->hotSpot, Point(16, 4));
    EXPECT_EQ(PixelTools::get(*Cursor::picture()->frames[0], 30, 6), 0xFFFF0000);
    cursor.show("ibeam");
    EXPECT_EQ(cursor.getCurrentCursor(), "");
    EXPECT_EQ(Cursor::name(), "auto");
    WorldCursor::reset();
}

}  // namespace
}  // namespace zantalia
