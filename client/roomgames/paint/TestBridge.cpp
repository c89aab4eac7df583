/*
 * Turns presses on the slate into tools and lines, and lets the ball act on them. Placed tools
 * live in aIcons and are mere pictures, which Update() compares with the ball's position. Lines
 * live in aLineBodies and are bodies of the physics world as well, so a line has to leave both
 * together. A frame runs the base class first, then redraws the lines where needed, then lets
 * tools touch the ball. buildWorld() and getCourse() carry tools, lines and background from and to
 * a Course.
 */
#include "client/roomgames/paint/TestBridge.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "runtime/Chance.h"
#include "runtime/Clip.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

// What can lie on the slate. A pot of paint changes what the ball paints with.
struct ToolKind {
    // Known by two names: sDir in a picture, tool in paintMode. A trailType of 0 or more marks a
    // pot that paints, and its numbers follow the order of Test's TrailType.
    const char *sDir, *tool, *icon, *sound = nullptr;
    int rest = 0;  // frames until it can act again
    int trailType = -1;
    int frame = 0;  // of the icon, which else plays "drop"
    bool fInPictures = true;
};
static constexpr ToolKind kKinds[] = {
    {"inkwell0", Tools::BUCKET, "icon_PaintBucket", "i/audio/bubble.mp3", 15, 0},
    {"inkwell1", Tools::NARROWBRUSH, "icon_NarrowBrush", "i/audio/games/brush.mp3", 15, 1},
    {"inkwell2", Tools::WIDEBRUSH, "icon_WideBrush", "i/audio/games/brush.mp3", 15, 2},
    {"inkwell3", Tools::SPRAYCAN, "icon_SprayCan", "i/audio/games/spray.mp3", 15, 3},
    {"inkwell4", Tools::MARKER, "icon_Marker", "i/audio/games/marker.mp3", 15, 4},
    {"splatter", Tools::BOMB, "icon_PaintBomb", "i/audio/world/splat.mp3", 15},
    {"repulsor", Tools::CANNON, "icon_Repulsor", "i/audio/games/pop.mp3", 30},
    {"resetter", Tools::RESETTER, "icon_Resetter", "i/audio/world/throw.mp3", 0},
    {.sDir = "shower", .tool = Tools::SHOWER, .icon = "icon_Shower", .rest = 15, .fInPictures = false},
    {.sDir = "speedboost", .tool = Tools::SPEEDBOOST, .icon = "icon_Speedboost", .rest = 30, .fInPictures = false},
    {.sDir = "up", .tool = Tools::GRAVITYUP, .icon = "icon_GravityUp", .fInPictures = false},
    {.sDir = "down", .tool = Tools::GRAVITYDOWN, .icon = "icon_GravityDown", .fInPictures = false},
    // Pots that only pictures bring. They do nothing.
    {.sDir = "inkwell5", .tool = "", .icon = "icon_Inkwell", .frame = 6},
    {.sDir = "inkwell6", .tool = "", .icon = "icon_Inkwell", .frame = 7},
    {.sDir = "inkwell7", .tool = "", .icon = "icon_Inkwell", .frame = 8},
    {.sDir = "inkwell8", .tool = "", .icon = "icon_Inkwell", .frame = 9},
    {.sDir = "inkwell9", .tool = "", .icon = "icon_Inkwell", .frame = 10}};

// In pixels. A tool acts when its position is nearer than 22 to the ball's middle, which is twice
// the ball's radius.
static constexpr double kReach = 22, kEraser = 12, kShortestLine = 11, kHalfIcon = 20;
static constexpr Point kStart{100, 50};

static const ToolKind* findKind(const std::string& name, const char* ToolKind::* by) {
    const auto found = std::ranges::find_if(kKinds, [&](const ToolKind& kind) { return name == kind.*by; });
    return found == std::end(kKinds) ? nullptr : found;
}

// Whatever speaks of an inkwell is a pot, by its last digit.
static const ToolKind* kindInPicture(const std::string& sDir) {
    // "inkwell12" gives "inkwell2", since the last character alone counts. Tools with fInPictures
    // = false are refused here, so buildWorld() passes them over.
    const std::size_t pot = sDir.find("inkwell");
    const ToolKind* kind =
        findKind(pot == std::string::npos ? sDir : std::string("inkwell") + sDir.back(), &ToolKind::sDir);
    return kind && kind->fInPictures ? kind : nullptr;
}

std::string Tools::iconOf(const std::string& tool) {
    if (tool == LINE) return "icon_Line";
    const ToolKind* kind = findKind(tool, &ToolKind::tool);
    return kind ? kind->icon : "icon_Eraser";
}

TestBridge::TestBridge(Slate& slate) : Test(slate) {
    countEachTap(slate);
    setListening(true);
}

void TestBridge::setListening(bool fOn) {
    const std::pair<const char*, runtime::Listener> all[] = {
        {"mouseDown", {this, &TestBridge::MousePress}},
        {"pressMove", {this, &TestBridge::MouseMove}},
        {"pressEnd", {this, &TestBridge::MouseRelease}},
        {"pressLost", {this, &TestBridge::MouseRelease}}};
    for (const auto& [type, listener] : all) {
        fOn ? slate_.addEventListener(type, listener) : slate_.removeEventListener(type, listener);
    }
}

void TestBridge::setCurrentColor(std::uint32_t color) {
    currentColor = color;
    dispatchEvent(Event(COLOR_CHANGED));
}

void TestBridge::setCurentBackgroundColor(std::uint32_t color) {
    currentBackgroundColor = color;
    slate_.setBackground(color);
    changed();
}

// --- what people do ---

void TestBridge::MousePress(MouseEvent& event) {
    gMouse = slate_.globalToLocal(event.stagePosition());
    if (!Slate::contains(gMouse)) return;
    // Lines and the eraser wait for the pointer to move; the press just sets where a line begins.
    bMouseDown = paintMode == Tools::LINE || paintMode == Tools::ERASER;
    cursorNode = gMouse;
    if (bMouseDown) return;
    // Neither a bomb nor a cannon fits between the lowest lines and the edge.
    const bool fLarge = paintMode == Tools::BOMB || paintMode == Tools::CANNON;
    // A press at y = 503 still fits, since 503 + 20 = 523. At 504 a bomb or a cannon is not
    // placed, while other tools are.
    const bool fRoom = gMouse.y + kHalfIcon <= Slate::kHeight;
    const ToolKind* kind = findKind(paintMode, &ToolKind::tool);
    if (kind && (fRoom || !fLarge)) {
        place(*kind, gMouse, currentColor);
        // The cannon stays held, so that moving on turns it until the release.
        bMouseDown = paintMode == Tools::CANNON;
        if (bMouseDown) dispatchEvent(Event(AIMING));
    }
    dispatchEvent(Event(PLACE_ITEM));
}

void TestBridge::MouseMove(MouseEvent& event) {
    gMouse = slate_.globalToLocal(event.stagePosition());
    if (!bMouseDown) return;
    if (paintMode == Tools::ERASER) return Erase();
    if (paintMode == Tools::LINE) return drawTo(gMouse);
    if (aIcons.empty() || aIcons.back().kind->tool != std::string_view(Tools::CANNON)) return;
    Clip& cannon = *aIcons.back().mc;
    const Point to = gMouse - cannon.position();
    // Upwards is 0: a pointer straight above gives -90 + 90 = 0, one to the right 0 + 90 = 90.
    cannon.setRotation(std::atan2(to.y, to.x) * 180 / kPi + 90);
    changed();
}

void TestBridge::MouseRelease() {
    const bool fAimed = isAiming();
    bMouseDown = false;
    if (fAimed) dispatchEvent(Event(AIMING));
}

static Course::Line lineBetween(Point from, Point to) {
    // A line of 60 pixels gets extents of 30 / 30 = 1 and 3 / 30 = 0.1, thus it is 6 pixels thick.
    return {from, to, Point{(to - from).length() / 2, 3} * (1 / Test::physScale_)};
}

void TestBridge::drawTo(Point pointer) {
    // Small moves gather until the pointer is more than 11 pixels from the last node, which keeps
    // a slow stroke from becoming a heap of tiny bodies.
    if (!Slate::contains(pointer) || (pointer - cursorNode).length() <= kShortestLine) return;
    // Density 0: drawn lines stay where they are.
    addLine(lineBetween(cursorNode, pointer), {0, 0.2, 0.3});
    cursorNode = pointer;
    changed();
}

// Distance of c from the piece between a and b, not from the endless line. With a = (0, 0) and b =
// (10, 0), the point (4, 3) is 3 away, while (13, 4) lies past b and is 5 from it. If a and b
// coincide, it is the distance to that point.
double linePointDist(Point a, Point b, Point c) {
    const Point ab = b - a, ac = c - a, bc = c - b;
    if (ab.x * bc.x + ab.y * bc.y > 0) return bc.length();
    if (ab.x * ac.x + ab.y * ac.y < 0) return ac.length();
    return ab.length() > 0 ? std::abs(ab.x * ac.y - ab.y * ac.x) / ab.length() : ac.length();
}

void TestBridge::Erase() {
    const Rect eraser{gMouse.x - kEraser, gMouse.y - kEraser, 2 * kEraser, 2 * kEraser};
    const auto tools = std::erase_if(aIcons, [&](const Placed& tool) {
        if (!tool.mc->bounds(&slate_).intersects(eraser)) return false;
        tool.mc->removeFromParent();
        return true;
    });
    // Lines go by their distance to the pointer, not by the eraser's square. The body goes too, or
    // the ball would still bounce off a line that nobody sees.
    const auto lines = std::erase_if(aLineBodies, [&](const LineBody& piece) {
        if (linePointDist(piece.line.start, piece.line.end, gMouse) >= 4) return false;
        world_.remove(piece.body);
        return fLinesChanged_ = true;
    });
    if (tools + lines) changed();
}

// --- the course ---

// Of tools that have a colour.
void TestBridge::tintIcon(DisplayObject& icon, std::uint32_t color) {
    auto* clip = dynamic_cast<Container*>(&icon);
    auto* drawing = clip ? dynamic_cast<Container*>(clip->childByName("icon")) : nullptr;
    DisplayObject* paint = drawing ? drawing->childByName("dropColor") : nullptr;
    if (paint) paint->setColorTransform(ColorTransform::tint(color));
}

void TestBridge::place(const ToolKind& kind, Point at, std::uint32_t color) {
    auto icon = ArtLibrary::create<Clip>(kind.icon);
    icon->setPosition(at.x, at.y);
    if (kind.frame) {
        icon->gotoAndStop(kind.frame);
    } else {
        tintIcon(*icon, color);
        icon->setFrameScript(icon->totalFrames(), {icon.get(), &Clip::stop});
        icon->gotoAndPlay("drop");
    }
    slate_.tools().addChild(icon);
    aIcons.push_back({icon, &kind, 0, color});
    changed();
}

void TestBridge::addLine(const Course::Line& line, const Course::LineParams& params) {
    const Point along = line.end - line.start, middle = (line.start + line.end) * 0.5;
    const Physics::Id body = world_.addBox(
        middle * (1 / physScale_), line.extents, std::atan2(along.y, along.x),
        {params.density, params.friction, params.restitution});
    aLineBodies.push_back({body, line});
    fLinesChanged_ = true;
}

// Adds to what is there; to replace it, clearAll() has to come first. The lines share one set of
// parameters, and a density above 0 makes them fall, so fLinesFall_ has them outlined in each
// frame.
void TestBridge::buildWorld(const Course& course) {
    setCurentBackgroundColor(course.backgroundColor);
    for (const Course::Tool& tool : course.tools) {
        const ToolKind* kind = kindInPicture(tool.sDir);
        if (!kind) continue;
        place(*kind, {tool.x, tool.y}, tool.color);
        if (kind->tool == std::string_view(Tools::CANNON)) aIcons.back().mc->setRotation(tool.rotation);
    }
    for (const Course::Line& line : course.lines) addLine(line, course.lineParams);
    fLinesFall_ = course.lineParams.density > 0;
}

Course TestBridge::getCourse() const {
    Course course;
    course.backgroundColor = currentBackgroundColor;
    for (const Placed& tool : aIcons) {
        course.tools.push_back({tool.kind->sDir, tool.mc->x(), tool.mc->y(), tool.mc->rotation(), tool.color});
    }
    for (const LineBody& piece : aLineBodies) course.lines.push_back(piece.line);
    return course;
}

void TestBridge::clearAll() {
    slate_.tools().removeChildren();
    aIcons.clear();
    // The bodies go before the list does, since it holds their ids.
    for (const LineBody& piece : aLineBodies) world_.remove(piece.body);
    aLineBodies.clear();
    fLinesChanged_ = true;
    RefreshButtonPressed();
    changed();
}

// --- the ball ---

void TestBridge::PlayPauseButtonPressed(bool fPause) { fPause ? stopSimulation() : ResetSimulation(); }

void TestBridge::RefreshButtonPressed() {
    ResetSimulation();
    ClearPainting();
}

// Removing 0 does nothing, so this may be called without a ball.
void TestBridge::stopSimulation() { world_.remove(std::exchange(theBall, 0)); }

void TestBridge::ResetSimulation() {
    // Without this the old ball would stay in the world with nobody knowing its id.
    stopSimulation();
    theBall = world_.addBall(kStart * (1 / physScale_), 11 / physScale_, Chance::part() * kPi, {1, 0.3, 0});
    world_.setGravity({0, kGravity});
    inkVolume = 0;
}

void TestBridge::onAsleep(Physics::Id body) {
    Test::onAsleep(body);
    // A line that fell asleep is no longer in the world. Left in the list, it would make corners()
    // throw at the next outline.
    fLinesChanged_ |= std::erase_if(aLineBodies, [&](const LineBody& piece) { return piece.body == body; }) > 0;
}

void TestBridge::Update() {
    Test::Update();
    if (fLinesFall_ || std::exchange(fLinesChanged_, false)) outlineLines();
    for (Placed& tool : aIcons) {
        if (theBall && tool.counter < 1 && (tool.mc->position() - ballInPixels()).length() < kReach) touch(tool);
    }
    // Counts down in the frame of the touch as well: a rest of 15 ends that frame at 14, and the
    // tool can act again 15 frames after the touch.
    for (Placed& tool : aIcons) tool.counter = std::max(0, tool.counter - 1);
}

void TestBridge::outlineLines() {
    Graphics& g = slate_.lines();
    g.clear();
    g.lineStyle(1, Colors::Ink);
    for (const LineBody& piece : aLineBodies) {
        const std::vector<Point> corners = world_.corners(piece.body);
        g.beginFill(Colors::Ink);
        // Starting at the last corner closes the outline with the first lineTo.
        g.moveTo(corners.back().x * physScale_, corners.back().y * physScale_);
        for (Point corner : corners) g.lineTo(corner.x * physScale_, corner.y * physScale_);
        g.endFill();
    }
}

// The ball is there.
void TestBridge::touch(Placed& tool) {
    const std::string_view what = tool.kind->tool;
    if (tool.kind->trailType >= 0) {
        CaptureInkwell(tool.kind->trailType, tool.color);
    } else if (what == Tools::BOMB) {
        CaptureSplatter(tool.color);
    } else if (what == Tools::CANNON) {
        kick(tool.mc->rotation());
    } else if (what == Tools::RESETTER) {
        ResetSimulation();
    } else if (what == Tools::SHOWER) {
        // Not above 0, so the trail stops and the ball is drawn white until the next pot.
        inkVolume = -1;
    } else if (what == Tools::SPEEDBOOST) {
        world_.setVelocity(theBall, world_.velocity(theBall) * 2);
    } else if (what == Tools::GRAVITYUP || what == Tools::GRAVITYDOWN) {
        world_.setGravity({0, what == Tools::GRAVITYUP ? -kGravity : kGravity});
    }
    tool.counter = tool.kind->rest;
    if (tool.kind->sound) Ksound::mk(tool.kind->sound)->play(this);
}

void TestBridge::CaptureInkwell(int type, std::uint32_t color) {
    trailType = type;
    inkColor = color;
    // Update() and drawBall() just ask whether this is above 0; a shower or a new ball ends it.
    inkVolume = 65;
}

// 45 degrees beside where the cannon looks: courses rely on it.
void TestBridge::kick(double rotation) {
    // Up to 90 degrees either way shoots up, beyond that down. At rotation 0 the aim is (0.71,
    // -1), which scaled to a length of 8 gives an impulse of (4.62, -6.53).
    const Point aim{std::sin((rotation + 45) * kPi / 180), std::abs(rotation) > 90 ? 1.0 : -1.0};
    // Stopped first, so that the shot does not depend on how the ball came in.
    world_.setVelocity(theBall, {0, 0});
    world_.push(theBall, aim * (8 / aim.length()));
}

void TestBridge::CaptureSplatter(std::uint32_t color) {
    inkColor = color;
    const Point ball = ballInPixels();
    // A speed of 4 gives size 8, with 150 + 3 * 8 = 174 drops up to 4 * 8 = 32 pixels away on each
    // axis.
    const double size = std::clamp(2 * world_.velocity(theBall).length(), 5.0, 30.0);
    const auto offset = [&] {
        const double r = Chance::part();
        // Squaring crowds the drops towards the ball: r = 0.5 reaches a quarter of the way.
        return 4 * size * r * r * (Chance::part() > 0.5 ? 1 : -1);
    };
    for (int i = 0; i < 150 + 3 * size; ++i) {
        const double x = offset();
        drawSpot2(ball + Point{x, offset()}, color);
    }
}

}  // namespace zantalia
