#include "runtime/Movie.h"

#include <gtest/gtest.h>

#include "runtime/Clip.h"
#include "runtime/Log.h"
#include "runtime/Painter.h"
#include "runtime/Recorder.h"
#include "runtime/StateButton.h"
#include "runtime/SvgValues.h"
#include "runtime/TextField.h"

namespace runtime {
namespace {

class MovieTest : public testing::Test {
protected:
    MovieTest() {
        setLogSink([this](LogLevel, std::string_view text) { warnings.emplace_back(text); });
    }
    ~MovieTest() override { setLogSink(nullptr); }

    static MoviePtr movie(std::string_view body, std::string_view attributes = "") {
        return Movie::parse("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 100 100' " + std::string(attributes) +
                                ">" + std::string(body) + "</svg>",
                            "art/test.svg");
    }
    static Clip& clipIn(Container& parent, const char* name) { return dynamic_cast<Clip&>(*parent.childByName(name)); }
    static std::uint32_t pixel(DisplayObject& object, int x, int y) {
        DrawList list;
        Recorder(list).object(object);
        return drawn(list, 100, 100).row(y)[x];
    }

    std::vector<std::string> warnings;
};

const char* const kBell = R"svg(
<g id="bell" data-frames="12">
  <g data-frame="1" data-label="idle" data-tween="linear">
    <rect width="100" height="1" fill="#FF0000"/>
    <g data-name="body"><rect width="10" height="10"/></g>
    <g data-name="lid"><rect width="10" height="10"/></g>
  </g>
  <g data-frame="6" data-label="Ring" display="none">
    <rect width="100" height="1" fill="#0000FF"/>
    <g data-name="body" transform="translate(50 0) rotate(20)" opacity=".5"><rect width="10" height="10"/></g>
    <g data-name="hitBox" display="none"><rect width="10" height="10"/></g>
  </g>
</g>)svg";

TEST_F(MovieTest, FramesShowTheirPartsAndKeepWhatStays) {
    Ref<Clip> root = movie(kBell)->create();
    Clip& bell = clipIn(*root, "bell");
    EXPECT_EQ(bell.totalFrames(), 12);
    EXPECT_EQ(bell.url(), "art/test.svg");
    Ref<DisplayObject> body(bell.childByName("body"));
    auto own = make<Sprite>();
    bell.addChild(own);

    bell.gotoAndStop(4);  // 3 of 5 steps on the way to frame 6
    EXPECT_NEAR(body->x(), 30, 1e-9);
    EXPECT_NEAR(body->rotation(), 12, 1e-9);
    EXPECT_NEAR(body->alpha(), 0.7, 1e-9);
    EXPECT_EQ(pixel(*root, 80, 0), 0xFFFF0000);

    bell.gotoAndStop("Ring");
    EXPECT_EQ(bell.currentFrame(), 6);
    EXPECT_EQ(bell.childByName("body"), body.get());
    EXPECT_EQ(bell.childByName("lid"), nullptr);
    EXPECT_FALSE(bell.childByName("hitBox")->visible());
    EXPECT_EQ(own->parent(), &bell);
    EXPECT_EQ(bell.childIndex(own.get()), 2);
    EXPECT_EQ(pixel(*root, 80, 0), 0xFF0000FF);

    body->setX(7);  // from now on the program places it
    bell.gotoAndStop(3);
    EXPECT_EQ(body->x(), 7);
    EXPECT_NE(bell.childByName("lid"), nullptr);

    bell.gotoAndStop("ring");  // labels are exact
    EXPECT_EQ(bell.currentFrame(), 3);
    EXPECT_EQ(warnings.size(), 1u);
    bell.gotoAndStop(99);
    EXPECT_EQ(bell.currentFrame(), 12);
}

TEST_F(MovieTest, ClipsPlayByThemselvesAndCallTheirScripts) {
    Ref<Clip> root = movie(kBell)->create();
    Clip& bell = clipIn(*root, "bell");
    std::string log;
    auto note = [&](const char* text) { return Callback<void()>(&bell, [&log, text] { log += text; }); };
    bell.setFrameScript(3, note("a"));
    bell.setFrameScript(3, note("b"));
    bell.setFrameScript(12, {&bell, [&] {
                                 log += "end ";
                                 bell.setFrameScript(12, nullptr);
                                 bell.gotoAndStop(2);
                             }});
    for (int i = 0; i < 20; ++i) DisplayObject::tickAll();
    EXPECT_EQ(log, "bend ");
    EXPECT_EQ(bell.currentFrame(), 2);

    bell.listen("frameConstructed", &bell, [&] { log += "c"; });
    bell.gotoAndPlay(2);
    bell.gotoAndPlay(3);
    DisplayObject::tickAll();
    EXPECT_EQ(log, "bend ccb");
    EXPECT_EQ(bell.currentFrame(), 4);
}

TEST_F(MovieTest, SymbolsTextsAndButtons) {
    auto file = movie(R"svg(
<defs><symbol id="Icon"><g data-slice="10 10 20 20"><rect width="40" height="40" rx="8" fill="#112233"/></g></symbol></defs>
<use href="#Icon"/><use href="#Icon" data-name="copy" x="50"/>
<text data-name="textField" data-box="5 6 70 20" font-weight="900" font-size="13" fill="#FFF4DF">Shop</text>
<symbol id="OnlyButton"><g data-frames="1" data-button="true"><g data-frame="1" data-label="up"><path/></g></g></symbol>
<g data-name="ok" data-frames="4" data-button="true">
  <g data-frame="1" data-label="up"><rect width="9" height="9"/></g>
  <g data-frame="2" data-label="over"><rect width="9" height="9" fill="#00FF00"/></g>
  <g data-frame="3" data-label="down"><rect width="9" height="9"/></g>
  <g data-frame="4" data-label="hit"><rect width="30" height="30"/></g>
</g>)svg");
    Ref<Clip> root = file->create();
    EXPECT_EQ(root->numChildren(), 3);
    EXPECT_EQ(root->childByName("copy")->x(), 50);
    auto& field = dynamic_cast<TextField&>(*root->childByName("textField"));
    EXPECT_EQ(field.text(), "Shop");
    EXPECT_EQ(field.bounds(root.get()), (Rect{5, 6, 70, 20}));
    EXPECT_EQ(field.textColor(), 0xFFF4DFu);

    auto& button = dynamic_cast<StateButton&>(*root->childByName("ok"));
    EXPECT_TRUE(button.hitTestPoint({25, 25}, true));
    EXPECT_EQ(button.width(), 9);
    button.dispatchEvent(Event("rollOver"));
    EXPECT_EQ(pixel(button, 5, 5), 0xFF00FF00u);

    EXPECT_EQ(file->names(), (std::vector<std::string>{"Icon", "OnlyButton"}));
    EXPECT_TRUE(as<StateButton>(file->create("OnlyButton")));
    EXPECT_EQ(file->create("Missing"), nullptr);
    Ref<DisplayObject> icon = file->create("Icon");
    icon->setWidth(80);
    EXPECT_EQ(pixel(*icon, 78, 20), 0xFF112233u);
    EXPECT_EQ(pixel(*icon, 3, 0), 0u) << "corners keep their size";
    EXPECT_EQ(pixel(*icon, 9, 0), 0xFF112233u);
}

TEST_F(MovieTest, DashedLinesHaveGaps) {
    Ref<Clip> root =
        movie(
            "<path d='M0 5H20V25' fill='none' stroke='#00FF00' stroke-width='2' stroke-dasharray='8 4'/>"
            "<path d='M0 50H100' stroke='#00FF00' stroke-width='2' stroke-dasharray='.001'/>")
            ->create();
    const auto fInk = [&](int x, int y) { return pixel(*root, x, y) == 0xFF00FF00; };
    EXPECT_TRUE(fInk(4, 5) && !fInk(10, 5) && fInk(16, 5)) << "along the first side";
    EXPECT_TRUE(!fInk(20, 7) && fInk(20, 14)) << "round the corner";
    EXPECT_TRUE(fInk(90, 50)) << "too many dashes";
}

TEST_F(MovieTest, Recolours) {
    auto file =
        movie("<rect width='50' height='50' fill='#AA0000'/><rect x='50' width='50' height='50' fill='#00AA00'/>");
    auto other = file->recolored([](std::uint32_t rgb) { return rgb == 0xAA0000 ? 0x0000FFu : rgb; });
    Ref<Clip> one = file->create(), two = other->create();
    EXPECT_EQ(pixel(*one, 10, 10), 0xFFAA0000u);
    EXPECT_EQ(pixel(*two, 10, 10), 0xFF0000FFu);
    EXPECT_EQ(pixel(*two, 60, 10), 0xFF00AA00u);
}

TEST_F(MovieTest, BrokenFilesGiveAWarningAndNothingElse) {
    std::string deep = "<svg>", circle = "<svg>";
    for (int i = 0; i < 1000; ++i) deep += "<g>";
    for (int i = 0; i < 1000; ++i) deep += "</g>";
    for (int i = 0; i < 40; ++i) {  // each draws the next one ten times
        circle += "<symbol id='s" + std::to_string(i) + "'>";
        for (int j = 0; j < 10; ++j) circle += "<use href='#s" + std::to_string((i + 1) % 40) + "'/>";
        circle += "</symbol>";
    }
    std::string lines = "M0 0", many = "<svg>", clipped;
    for (int i = 0; i < 2000; ++i) lines += "h0";
    many += "<symbol id='s'><path fill='none' d='" + lines + "'/></symbol><clipPath id='c'><path d='" + lines +
            "'/></clipPath>";
    clipped = many;
    for (int i = 0; i < 10000; ++i) {
        many += "<use href='#s'/>";
        clipped += "<g clip-path='url(#c)'/>";
    }
    const std::string whole = "<svg><g id='a'><path d='M0 0L9 9'/></g></svg>";
    const struct {
        const char* what;
        std::string file;
        bool fBroken;
    } files[] = {
        {"empty", "", true},
        {"nonsense", std::string("\0\xFF\x01PNG<<<>>>&&", 14), true},
        {"cut short", whole.substr(0, whole.size() - 9), true},
        {"another document", "<html><body/></html>", true},
        {"too deep", deep + "</svg>", true},
        {"a circle of uses", circle + "<use href='#s0'/></svg>", false},
        {"the same path again and again", many + "</svg>", false},
        {"a large clip path on each element", clipped + "</svg>", false},
        {"what is not read", "<svg><filter/><filter/></svg>", false},
        {"key frames out of order", "<svg data-frames='2'><g data-frame='2'/><g data-frame='-1'/></svg>", false},
    };
    for (const auto& f : files) {
        SCOPED_TRACE(f.what);
        warnings.clear();
        MoviePtr file = Movie::parse(f.file, "bad.svg");
        EXPECT_EQ(file->isBroken(), f.fBroken);
        EXPECT_TRUE(file->create()->localBounds().isEmpty());
        ASSERT_EQ(warnings.size(), 1u);
        EXPECT_NE(warnings[0].find("bad.svg"), std::string::npos);
    }
}

TEST(SvgValues, ReadsPathsUpToTheirFirstFault) {
    const struct {
        const char* data;
        Rect bounds;
    } paths[] = {
        {"M10 10h20v-5.5.5z", {10, 4.5, 20, 5.5}},
        {"m1 1 2 0 0 2", {1, 1, 2, 2}},
        {"M0 0A10 10 0 0120 0", {0, -10, 20, 10}},
        {"M0,0a1,1,0,1,0,20,0", {0, 0, 20, 10}},
        {"M0 0L5 5 Lx 100 100", {0, 0, 5, 5}},
        {"M0 0Q5 10 10 0T20 0", {0, -5, 20, 10}},
        {"M0 0A1e-200 1e-200 0 0 1 5 5", {0, 0, 5, 5}},
        {"L5 5", {}},
        {"M1e99 0L5 5", {}},
    };
    for (const auto& p : paths) {
        SCOPED_TRACE(p.data);
        Rect bounds = svg::path(p.data).bounds();
        EXPECT_NEAR(bounds.x, p.bounds.x, 0.05);
        EXPECT_NEAR(bounds.y, p.bounds.y, 0.05);
        EXPECT_NEAR(bounds.width, p.bounds.width, 0.05);
        EXPECT_NEAR(bounds.height, p.bounds.height, 0.05);
    }
}

}  // namespace
}  // namespace runtime
