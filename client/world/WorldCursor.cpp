/*
 * Picks the pointer's picture by name and hands it to the device as pixels. show() settles on a
 * name, picture() finds or builds the display object for it and keeps it in pictures_, and
 * nativeCursor() turns that object into frames when the name is registered. registered_ remembers
 * which names the device already has, so a later show() only switches the name. One shared
 * instance lives in theWorldCursor(), from init() until reset().
 */
#include "client/world/WorldCursor.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "runtime/Clip.h"
#include "runtime/Cursor.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kCursorSize = 32;
constexpr double kCursorFrameRate = 24;

struct CursorArt {
    const char *name, *art;
};
constexpr CursorArt kCursorArt[] = {
    {WorldCursor::ST_CURSOR_DOOR, "Cursor_Door"},
    {WorldCursor::ST_CURSOR_BLUE_HAND, "Cursor_Hand"},
    {WorldCursor::ST_CURSOR_CONTROLLER, "Cursor_Controller"},
    {WorldCursor::ST_CURSOR_WRENCH, "Cursor_Wrench"},
    {WorldCursor::ST_CURSOR_POINTER, "Cursor_Pointer"},
    {WorldCursor::ST_CURSOR_COFFEECUP, "Cursor_CoffeeCup"},
    {WorldCursor::ST_CURSOR_WAITER, "Cursor_Waiter"},
    {WorldCursor::ST_CURSOR_CHAIR, "Cursor_Chair"},
    {WorldCursor::ST_CURSOR_MUSIC, "Cursor_MusicNote"},
    {WorldCursor::ST_CURSOR_NO_WALK, "Cursor_Walk"},
    {WorldCursor::ST_CURSOR_PHONE, "Icon_Cellphone"},
    {WorldCursor::ST_CURSOR_H_SCROLL, "ic_wider"},
};

Ref<WorldCursor>& theWorldCursor() {
    static Ref<WorldCursor> cursor;
    return cursor;
}

// The turn sits on the inner arrow and not on the returned sprite. nativeCursor() measures the
// local bounds of what it is given, so the turn has to be part of the content to count.
Ref<DisplayObject> turnedResizeCursor(double degrees) {
    auto arrow = WorldCursor::makeResizeCursor();
    arrow->setRotation(degrees);
    auto holder = make<Sprite>();
    holder->addChild(arrow);
    return holder;
}

// What has the frames: the clip, or the one that it only wraps.
Clip* movingPart(DisplayObject& picture) {
    auto* clip = dynamic_cast<Clip*>(&picture);
    // Only one level is unwrapped, and only through the first child. A still picture ends as null
    // below, which gives it a single frame.
    if (clip && clip->totalFrames() == 1 && clip->numChildren() > 0) {
        if (auto* inner = dynamic_cast<Clip*>(clip->childAt(0))) clip = inner;
    }
    return clip && clip->totalFrames() > 1 ? clip : nullptr;
}

Cursor::Picture nativeCursor(const std::string& name, DisplayObject& picture) {
    const Rect box = picture.localBounds();
    // Large art shrinks to fit and small art is not enlarged. Art of 64 by 40 gives min(1, 0.5,
    // 0.8) = 0.5 and so covers 32 by 20 pixels.
    const double scale = std::min({1.0, kCursorSize / box.width, kCursorSize / box.height});
    const Matrix matrix = Matrix::scaling(scale, scale) * Matrix::translation(-box.x, -box.y);
    const auto draw = [&] {
        auto pixels = std::make_shared<Pixels>(kCursorSize, kCursorSize);
        PixelTools::draw(*pixels, picture, matrix);
        return pixels;
    };
    Cursor::Picture native;
    if (Clip* clip = movingPart(picture)) {
        native.frameRate = kCursorFrameRate;
        // Frames count from 1. The clip must be moved before each draw, because draw() takes the
        // whole picture as it stands at that moment.
        for (int frame = 1; frame <= clip->totalFrames(); ++frame) {
            clip->gotoAndStop(frame);
            native.frames.push_back(draw());
        }
    } else {
        native.frames.push_back(draw());
    }
    const bool fPoints = name == WorldCursor::ST_CURSOR_POINTER || name == WorldCursor::ST_CURSOR_BLUE_HAND;
    // The two pointing pictures keep the hot spot that Cursor::Picture starts with. The others act
    // at their centre, which is (16, 10) for the art of 64 by 40.
    if (!fPoints) native.hotSpot = {box.width * scale / 2, box.height * scale / 2};
    return native;
}

}  // namespace

void WorldCursor::init() {
    if (!theWorldCursor()) theWorldCursor() = make<WorldCursor>();
}
WorldCursor* WorldCursor::getInstance() { return theWorldCursor().get(); }
void WorldCursor::reset() { theWorldCursor() = nullptr; }

Ref<Sprite> WorldCursor::makeResizeCursor() {
    static constexpr Point corners[] = {
        {0, -11.5}, {6.5, -5}, {2, -5}, {2, 5}, {6.5, 5}, {0, 11.5}, {-6.5, 5}, {-2, 5}, {-2, -5}, {-6.5, -5}};
    auto arrow = make<Sprite>();
    Graphics& g = arrow->graphics();
    g.lineStyle(1.5, Colors::White);
    g.beginFill(0);
    g.moveTo(corners[0].x, corners[0].y);
    for (Point p : corners) g.lineTo(p.x, p.y);
    g.lineTo(corners[0].x, corners[0].y);
    g.endFill();
    FilterHelper::setFiltersFor(arrow, {Filter::dropShadow(1, 45, 0, 1, 4, 4)});
    arrow->setTouchable(false);
    return arrow;
}

DisplayObject* WorldCursor::picture(const std::string& name) {
    // The index makes an empty entry for an unknown name. The result is then null, and the next
    // call tries to build it again.
    Ref<DisplayObject>& picture = pictures_[name];
    if (picture) return picture.get();
    if (name == ST_CURSOR_RESIZE) picture = turnedResizeCursor(0);
    if (name == ST_CURSOR_RESIZE_HORIZONTAL) picture = turnedResizeCursor(90);
    if (name == ST_CURSOR_RESIZE_DIAGONAL) picture = turnedResizeCursor(135);
    for (const CursorArt& entry : kCursorArt) {
        if (name == entry.name) picture = ArtLibrary::create(entry.art);
    }
    return picture.get();
}

void WorldCursor::setCustomCursor(const Ref<DisplayObject>& picture, const std::string& name) {
    // picture() looks here first, so an object given under a built-in name takes the place of the
    // built-in art.
    pictures_[name] = picture;
    // Without this the device would go on showing the frames it got earlier under the same name.
    registered_.erase(name);
}

void WorldCursor::show(const std::string& asked) {
    // A frozen name wins over the asked one, and that over the current one. Freezing while the
    // cursor is hidden stores an empty name and so holds nothing.
    std::string name = !override_.empty() ? override_ : !asked.empty() ? asked : current_;
    if (name == ST_CURSOR_HAND) name = ST_CURSOR_BLUE_HAND;
    DisplayObject* shown = name.empty() ? nullptr : picture(name);
    if (!shown) return hide();
    current_ = name;
    if (registered_.insert(name).second) Cursor::registerPicture(name, nativeCursor(name, *shown));
    Cursor::setName(name);
}

void WorldCursor::hide() {
    Cursor::setName("auto");
    current_.clear();
}

}  // namespace zantalia
