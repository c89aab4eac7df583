#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/tests/RoomFixture.h"
#include "client/world/RoomObject3D.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

using runtime::make;
using runtime::Matrix;
using runtime::Pixels;
using runtime::PixelTools;
using runtime::Sprite;

constexpr std::uint32_t kRed = 0xFFFF0000, kBlue = 0xFF0000FF;

struct RoomArt : RoomTest {
    RoomArt() {
        files["/i/world/here/back.svg"] =
            "<svg xmlns='http://www.w3.org/2000/svg'><rect width='100' height='100' fill='#FF0000'/><rect x='100' "
            "width='100' height='100' fill='#0000FF'/></svg>";
        files["/i/world/here/shape.svg"] =
            "<svg xmlns='http://www.w3.org/2000/svg'><rect width='40' height='20'/></svg>";
    }
    std::uint32_t colorAt(int x, int y) {
        Pixels pixels(1, 1);
        PixelTools::draw(pixels, *room, Matrix::translation(-x, -y));
        return PixelTools::get(pixels, 0, 0);
    }
};

TEST_F(RoomArt, CutOutsShowTheBackgroundInFrontOfPeople) {
    show(
        "<Assets><Asset name='back' file='back.svg' layer='10'/><Asset file='shape.svg' layer='50' x='80' y='50' "
        "depth='500' blendmode='erase'/></Assets>");
    auto person = make<Sprite>();
    person->graphics().beginFill(0x00FF00);
    person->graphics().drawRect(0, 0, 200, 100);
    room->addItemXY(person, 0, 0, 900);
    step(20);
    EXPECT_EQ(colorAt(90, 60), kRed);
    EXPECT_EQ(colorAt(110, 60), kBlue);
    EXPECT_EQ(colorAt(90, 80), 0xFF00FF00);
    EXPECT_EQ(colorAt(70, 60), 0xFF00FF00);
}

TEST_F(RoomArt, PlanesShowTheirPictureInPerspective) {
    // A floor of 200 x 1000 from b 0 to 1000: twice as wide in front as at its far end.
    show("<Planes><Plane name='floor' x='0' y='500' width='200' height='1000' tilt='90' file='back.svg'/></Planes>");
    step(50);
    auto* floor = dynamic_cast<PlaneObject3D*>(room->getItemByName("floor"));
    ASSERT_TRUE(floor);
    EXPECT_NEAR(floor->at(0, 0).b, 1000, 1e-6);
    EXPECT_EQ(colorAt(-90, 490), kRed);
    EXPECT_EQ(colorAt(90, 490), kBlue);
    EXPECT_EQ(colorAt(-45, 253), kRed);
    EXPECT_EQ(colorAt(-90, 260), 0u);
}

TEST_F(RoomArt, HintsPointAtThingsAndPeopleOrTheWayThere) {
    show(std::string(kTestFloor) +
         "<Shapes><Shape name='door' hint='exit'><Vertex x='-100' y='500' z='100'/><Vertex x='100' y='500' "
         "z='100'/><Vertex x='0' y='500'/></Shape></Shapes>"
         "<Assets><Asset name='sofa' file='shape.svg' layer='50' x='100' y='300' depth='500'/></Assets>");
    room->setCameraViewport({0, 0});
    add(5, {900, 100});
    auto hint = make<Sprite>();
    EXPECT_TRUE(room->placeHint(hint, "exit"));
    EXPECT_EQ(hint->parent()->name(), "door");
    EXPECT_TRUE(room->placeHint(hint, "item(shape)"));
    EXPECT_EQ(hint->parent()->name(), "sofa");
    EXPECT_FALSE(room->placeHint(hint, "item(shape,12)"));
    EXPECT_FALSE(room->placeHint(hint, "npc()"));
    EXPECT_TRUE(room->placeHint(hint, "npc(5)"));  // stands beside the stage
    EXPECT_EQ(hint->parent(), view.get());
    EXPECT_EQ(hint->y(), 360);
    hint->dispatchEvent(runtime::Event("click"));
    step(3000);
    EXPECT_LT(room->x(), 495);
}

}  // namespace
}  // namespace zantalia
