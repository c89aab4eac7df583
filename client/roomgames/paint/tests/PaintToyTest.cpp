#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/roomgames/paint/StoredPicture.h"
#include "client/roomgames/paint/TestBridge.h"
#include "runtime/InputEvents.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

struct PaintToyTest : JobFixture {
    void begin() {
        visit("voririzezor");
        step(1000);
        tap("start");
        step(1000);
    }
    void press(Point at) {
        const Point stage = thing("slate")->localToGlobal(at);
        thing("slate")->dispatchEvent(runtime::MouseEvent("mouseDown", true, stage));
        thing("slate")->dispatchEvent(runtime::MouseEvent("pressEnd", true, stage));
        step(100);
    }
};

TEST_F(PaintToyTest, APictureIsThereAgainWhoeverBeganIt) {
    begin();
    tap("eraseButton");
    tap("bucket");
    press({300, 200});
    stage2d()->dispatchEvent(runtime::KeyboardEvent("keyDown", '9'));  // the cannon
    press({500, 300});
    press({500, 515});  // too low for a cannon
    step(3500);
    const Course kept = Course::read(StoredPicture::load());
    ASSERT_EQ(kept.tools.size(), 2u);
    EXPECT_EQ(kept.tools[0].sDir, "inkwell0");
    EXPECT_EQ(kept.tools[0].color, 0xFF9A57u);
    EXPECT_EQ(kept.tools[1].sDir, "repulsor");
    EXPECT_NEAR(kept.tools[1].x, 500, 0.5);
    press({700, 200});
    stage->dispatchEvent(Event("quit"));  // he has closed the window
    EXPECT_EQ(Course::read(StoredPicture::load()).tools.size(), 3u);

    visit("pier");
    begin();
    EXPECT_EQ(thing("exportButton")->alpha(), 1);
    StoredPicture::send(kept.write(), ben.id + 1000);  // from somebody's album
    visit("pier");                                     // leaving the slate keeps it
    begin();
    EXPECT_LT(thing("exportButton")->alpha(), 1);
    EXPECT_EQ(Course::read(StoredPicture::load()).tools.size(), 2u);
    tap("eraseButton");
    EXPECT_EQ(thing("exportButton")->alpha(), 1);
    EXPECT_TRUE(StoredPicture::isOwn());
}

TEST_F(PaintToyTest, ALostConnectionLeavesTheSlateAsItIs) {
    begin();
    const runtime::Weak<Room> before(world->getRoom());
    world->reconnect();
    step(8000);
    EXPECT_TRUE(before);
    EXPECT_EQ(hall().path(), "voririzezor");
    world->requestRoom("voririzezor");  // an album has sent another picture
    step(8000);
    EXPECT_FALSE(before);
}

TEST_F(PaintToyTest, ABallPaintsWithWhatItTouchesAndComesToRest) {
    Slate slate;
    const auto toy = runtime::make<TestBridge>(slate);
    Course course;
    course.tools.push_back({"inkwell4", 100, 200, 0, 0x336699});
    course.tools.push_back({"shower", 10, 10});
    course.tools.push_back({"inkwell7", 100, 250, 0, 0xFF0000});  // does nothing
    course.tools.push_back({"repulsor", 600, 400, 90});
    toy->buildWorld(course);
    ASSERT_EQ(toy->countTools(), 3);
    EXPECT_EQ(toy->getCourse().tools[1].sDir, "inkwell7");
    EXPECT_EQ(Course::read(toy->getCourse().write()).tools.at(2).rotation, 90) << "kept as he has turned it";
    EXPECT_EQ(toy->getCourse().tools[0].color, 0x336699u);
    toy->PlayPauseButtonPressed(false);
    int frames = 0;
    while (toy->isRunning() && ++frames < 3000) toy->Update();
    EXPECT_LT(frames, 3000);
    const auto picture = slate.picture();
    EXPECT_EQ(runtime::PixelTools::get(*picture, 100, 300), 0xFF336699);
    EXPECT_EQ(runtime::PixelTools::get(*picture, 100, 120), 0xFFFFFFFF);
}

struct TrialToy : TestBridge {
    using TestBridge::TestBridge;
    double depth() const { return ballInPixels().y; }
    double speed() const { return world_.velocity(theBall).length(); }
};

TEST_F(PaintToyTest, ToolsOnTrial) {
    for (const char* tool : {Tools::SHOWER, Tools::SPEEDBOOST, Tools::GRAVITYUP}) {
        Slate slate;
        const auto toy = runtime::make<TrialToy>(slate);
        Course pot;
        pot.tools.push_back({"inkwell4", 100, 120, 0, 0x336699});
        toy->buildWorld(pot);
        toy->setPaintMode(tool);
        slate.dispatchEvent(runtime::MouseEvent("mouseDown", true, {100, 250}));
        toy->PlayPauseButtonPressed(false);
        double deepest = 0, fastest = 0;
        for (int frame = 0; frame < 60; ++frame) {
            toy->Update();
            deepest = std::max(deepest, toy->depth());
            fastest = std::max(fastest, toy->speed());
        }
        const auto picture = slate.picture();
        const auto isPainted = [&](int y) { return runtime::PixelTools::get(*picture, 100, y) != 0xFFFFFFFF; };
        EXPECT_TRUE(isPainted(200));
        EXPECT_EQ(isPainted(350), tool != Tools::SHOWER);
        EXPECT_EQ(deepest < 480, tool == Tools::GRAVITYUP);
        EXPECT_EQ(fastest > 20, tool == Tools::SPEEDBOOST);
    }
}

TEST(PaintToy, PictureFiles) {
    const struct {
        const char *text, *written;
    } cases[] = {
        {"no picture", "white 0 0"},
        {"<VoririzeZor><tool type='repulsor' x='5' y='6'/></VoririzeZor>", "white 1 0"},
        {"<VoririzeZor version='9'><world backgroundColor='255'><tools/><lines density='nan'><line><extents x='1e99' "
         "y='0'/></line></lines></world></VoririzeZor>",
         "255 0 1"}};
    for (const auto& [text, written] : cases) {
        const Course course = Course::read(Course::read(text).write());
        const std::string color = course.backgroundColor == 0xFFFFFF ? "white" : std::to_string(course.backgroundColor);
        EXPECT_EQ(
            color + " " + std::to_string(course.tools.size()) + " " + std::to_string(course.lines.size()), written);
        Slate slate;
        runtime::make<TestBridge>(slate)->buildWorld(course);
    }
}

TEST(PaintToy, LongDrawingsStayWholeAndMostFitIntoAnAlbum) {
    constexpr std::size_t kInMessage = 65535;
    Course course;
    for (int i = 0; i < 7000; ++i) {
        const Point start{i / 9.0, 100 / 3.0};
        course.lines.push_back({start, start + Point{10.7, 3.3}, {0.186666, 0.1}});
    }
    EXPECT_EQ(Course::read(course.write()).lines.size(), 7000u);
    course.lines.resize(550);
    EXPECT_LT(course.write().size(), kInMessage);
}

TEST(PaintToy, DistanceFromALine) {
    EXPECT_EQ(linePointDist({0, 0}, {10, 0}, {5, 3}), 3);
    EXPECT_EQ(linePointDist({0, 0}, {10, 0}, {14, 3}), 5);
    EXPECT_EQ(linePointDist({0, 0}, {10, 0}, {-3, 4}), 5);
    EXPECT_EQ(linePointDist({1, 1}, {1, 1}, {1, 3}), 2);
}

}  // namespace
}  // namespace zantalia
