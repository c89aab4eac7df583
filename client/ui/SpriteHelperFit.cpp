/*
 * Sizes and places display objects: fits them into a box, pushes them into a region, centres them
 * by their drawn bounds, moves them between containers and lays a cover around a hole. The
 * functions change the object handed in and keep no state between calls. scaleToFit and its
 * tweened form share fittingScale, where 0 means that there is nothing to do. Dialog scaling
 * enlarges around the centre first and then has ensureWithinSafeRegion push the result back
 * between the bars.
 */
#include <stdexcept>

#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- size ---

static double fittingScale(const DisplayObject& dob, double dxTarget, double dyTarget, bool fUseImageBounds,
                           Point* shift = nullptr) {
    Rect bounds = fUseImageBounds ? dob.localBounds() : Rect{0, 0, dob.width(), dob.height()};
    // Both callers take 0 as a sign to leave the object as it is. Returning here also keeps an
    // empty width or height out of the divisions below.
    if (bounds.isEmpty()) return 0;
    double byWidth = dxTarget / bounds.width;
    if (bounds.height * byWidth <= dyTarget) {
        // A 50 by 20 object in a 100 by 100 target gets scale 2 and becomes 100 by 40, so y shifts
        // by (50 - 20) * 2 / 2 = 30, half the free height. The axis that fills the target gets no
        // shift.
        if (shift) shift->y = (bounds.width - bounds.height) * byWidth / 2;
        return byWidth;
    }
    double byHeight = dyTarget / bounds.height;
    if (shift) shift->x = (bounds.height - bounds.width) * byHeight / 2;
    return byHeight;
}

double SpriteHelper::scaleToFit(DisplayObject& dob, double dxTarget, double dyTarget, bool fUseImageBounds,
                                bool fCenter) {
    Point shift;
    double scale = fittingScale(dob, dxTarget, dyTarget, fUseImageBounds, &shift);
    if (scale == 0) return 0;
    // The shift is added to the present position, so the object should already stand at the corner
    // of its target; a second call would shift it again.
    if (fCenter) dob.setPosition(dob.x() + shift.x, dob.y() + shift.y);
    dob.setScale(scale);
    return scale;
}

double SpriteHelper::scaleToFitTween(
    DisplayObject& dob, double dxTarget, double dyTarget, bool fUseImageBounds, double duration,
    EasingFunction easingFunction, double delay, bool removeOnComplete, Callback<void()> onComplete) {
    double scale = fittingScale(dob, dxTarget, dyTarget, fUseImageBounds);
    if (scale == 0) return 0;
    Ref<DisplayObject> object(&dob);
    // onComplete goes to the scaleX tween alone, so that it is not run once per axis. The target
    // scale is returned without waiting for either tween.
    make<TweenHelper>(object, "scaleX", dob.scaleX(), scale, duration, easingFunction)
        ->start(delay, removeOnComplete, std::move(onComplete));
    make<TweenHelper>(object, "scaleY", dob.scaleY(), scale, duration, easingFunction)->start(delay, removeOnComplete);
    return scale;
}

// Never enlarges. The larger overshoot of the two axes decides: a 120 by 50 object at scale 1 in a
// 60 by 50 box gives over = 2 and scale 0.5. scaleCurrent must be the scale that width() and
// height() already include, or the division starts from the wrong size.
void SpriteHelper::shrinkToFit(DisplayObject& dob, int width, int height, double scaleCurrent) {
    double over = std::max(dob.width() / width, dob.height() / height);
    if (over > 1) dob.setScale(scaleCurrent / over);
}

// --- place ---

// How far something must move to lie inside; where it sticks out on both sides, the difference.
static Point wayInside(const Rect& what, const Rect& region) {
    // One axis at a time: a span from 25 to 40 in a region from 10 to 30 gives 0 - 10 = -10, and a
    // span already inside gives 0.
    auto one = [](double begin, double end, double first, double last) {
        return std::max(first - begin, 0.0) - std::max(end - last, 0.0);
    };
    return {one(what.x, what.right(), region.x, region.right()), one(what.y, what.bottom(), region.y, region.bottom())};
}

bool SpriteHelper::restrictPosition(DisplayObject& dob, int xsLeft, int ysTop, int xsRight, int ysBottom) {
    // The distance is measured on the stage but added to the object's own x and y, so the parent
    // has to be at stage scale. ensureWithinSafeRegion converts for scaled parents.
    Point way = wayInside(dob.bounds(stage2d()), Rect::fromEdges(xsLeft, ysTop, xsRight, ysBottom));
    Point before{dob.x(), dob.y()};
    dob.setPosition(before.x + way.x, before.y + way.y);
    // Compares the position read back, so the answer tells whether the object really moved.
    return !(before == Point{dob.x(), dob.y()});
}

void SpriteHelper::centerUsingImageBounds(DisplayObject& dob, int xCenter, int yCenter) {
    centerXUsingImageBounds(dob, xCenter);
    centerYUsingImageBounds(dob, yCenter);
}

// Takes off the scaled offset of the drawing from the object's origin. With local bounds from -10
// to 30, scale 2 and xCenter 100, x becomes 100 - 40 + 20 = 80, and the picture spans 60 to 140.
void SpriteHelper::centerXUsingImageBounds(DisplayObject& dob, int xCenter) {
    dob.setX(xCenter - dob.width() / 2 - dob.localBounds().x * dob.scaleX());
}

void SpriteHelper::centerYUsingImageBounds(DisplayObject& dob, int yCenter) {
    dob.setY(yCenter - dob.height() / 2 - dob.localBounds().y * dob.scaleY());
}

void SpriteHelper::alignRightUsingImageBounds(DisplayObject& dob, int xRight) {
    dob.setX(xRight - dob.localBounds().right() * dob.scaleX());
}

// The x of dobCenteredOn is not added, so the result counts from its left edge, as suits a child
// of it: widths 200 and 50 give 75.
void SpriteHelper::centerX(DisplayObject& dobToCenter, const DisplayObject& dobCenteredOn) {
    dobToCenter.setX((dobCenteredOn.width() - dobToCenter.width()) / 2);
}

// Wraps dob in a sprite whose origin lies at dob's centre, so that scaling or turning the sprite
// works around that point. The sprite has to be aligned while dob is still at its old place,
// because the last two alignments set dob around 0. With a parent, the sprite takes dob's index
// there; without one, the caller must add it.
Ref<Sprite> SpriteHelper::placeInCenteredSprite(const Ref<DisplayObject>& dob) {
    auto sprite = make<Sprite>();
    Layr::alignX(Layr::Center, dob, {sprite});
    Layr::alignY(Layr::Center, dob, {sprite});
    if (Container* parent = dob->parent()) parent->addChildAt(sprite, parent->childIndex(dob.get()));
    Layr::alignX(Layr::Center, 0, {dob}, sprite.get());
    Layr::alignY(Layr::Center, 0, {dob}, sprite.get());
    return sprite;
}

// Changes the parent while place and size on the stage stay the same. Both containers must exist;
// a move to the present parent does nothing.
void SpriteHelper::moveToContainer(DisplayObject* dob, Container* dobcDest) {
    if (!dob->parent() || !dobcDest) throw std::logic_error("Cannot move to or from a null container");
    if (dob->parent() == dobcDest) return;
    // Removal from the old parent may drop the last other reference.
    Ref<DisplayObject> keep(dob);
    auto span = [](const DisplayObject* object) {
        return SpriteStage2d::mapCoordToGlobal(object, {1000, 1000}) - SpriteStage2d::mapCoordToGlobal(object, {0, 0});
    };
    // Subtracting two mapped points cancels the offset and leaves the scale times 1000. If dob
    // appears at 0.5 and the destination at 2, that is 500 / 2000, so dob gets scale 0.25. A
    // destination without a parent counts with its own scale.
    Point own = span(dob);
    Point dest = dobcDest->parent() ? span(dobcDest) : Point{1000 * dobcDest->scaleX(), 1000 * dobcDest->scaleY()};
    // Has to be read before the removal, while dob still has the parent that its x and y refer to.
    Point at = SpriteStage2d::mapCoordToGlobal(dob->parent(), {dob->x(), dob->y()});
    dob->removeFromParent();
    if (dest.x != 0 && dest.y != 0) dob->setScale(own.x / dest.x, own.y / dest.y);
    at = SpriteStage2d::mapCoordToLocal(dobcDest, at);
    dob->setPosition(at.x, at.y);
    dobcDest->addChild(dob);
}

// --- dialogs on touch devices ---

// What the bars leave free: on phones the lower one is larger.
static Rect safeRegion() {
    constexpr double top = 39, bottom = 46, bottomOnPhones = 60;
    return Rect::fromEdges(0, top, Kworld::current().fDazmora() ? 867 : SpriteStage2d::designWidth,
                           SpriteStage2d::designHeight - (TextHelper::isOnPhone() ? bottomOnPhones : bottom));
}

static void scaleDialog(DisplayObject& dob) {
    if (!stage2d()) return;
    constexpr double border = 10;
    const double most = Plat::current().pctDialogScale();
    Rect bounds = dob.bounds(stage2d()), region = safeRegion();
    if (bounds.isEmpty() || dob.scaleX() > 1) return;  // it opens again
    // The smallest limit wins, and a result below 1 leaves the dialog alone. The border keeps the
    // enlarged dialog smaller than the region, so the final push has at most one side per axis to
    // correct.
    double scale = std::min({most, (region.width - border) / bounds.width, (region.height - border) / bounds.height});
    if (scale < 1) return;
    Point center{std::trunc(dob.x() + bounds.width / 2), std::trunc(dob.y() + bounds.height / 2)};
    dob.setScale(scale);
    // Keeps the centre: a 400 by 300 dialog at (100, 80) has it at (300, 230), so scale 1.5 puts
    // the corner at (0, 5). The push into the region then lowers it to y = 39.
    dob.setPosition(center.x - bounds.width / 2 * scale, center.y - bounds.height / 2 * scale);
    SpriteHelper::ensureWithinSafeRegion(dob);
}

// A dialog not yet on the stage has no stage bounds to measure, so the work waits for
// addedToStage. That listener stays and runs at every later opening, where the test for a scale
// above 1 stops a second enlargement.
void SpriteHelper::enableDialogScaling(DisplayObject* dob) {
    if (Plat::current().pctDialogScale() <= 1) return;
    if (dob->stage()) return scaleDialog(*dob);
    dob->listen("addedToStage", dob, [dob] { scaleDialog(*dob); });
}

void SpriteHelper::ensureWithinSafeRegion(DisplayObject& dob) {
    if (!dob.parent()) return;
    Point scale = (SpriteStage2d::mapCoordToGlobal(dob.parent(), {100, 100}) -
                   SpriteStage2d::mapCoordToGlobal(dob.parent(), {0, 0})) *
                  0.01;
    if (scale.x == 0 || scale.y == 0) return;
    Point way = wayInside(dob.bounds(stage2d()), safeRegion());
    // Turns stage distance into the parent's units: 30 on the stage under a parent at scale 2 is a
    // move of 15.
    dob.setPosition(dob.x() + way.x / scale.x, dob.y() + way.y / scale.y);
}

// --- cover ---

Ref<Sprite> SpriteHelper::buildCoverupSprite(std::optional<Rect> rcToCover, std::optional<Rect> rcExpose,
                                             bool fEnableExposedArea, std::uint32_t color, double alpha) {
    const Rect cover = rcToCover.value_or(Rect{0, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight});
    auto sprite = make<Sprite>();
    sprite->setMouseChildren(false);
    if (!rcExpose) {
        DrawUtils::fillRect(sprite->graphics(), 0, 0, cover.width, cover.height, color, alpha);
        // Without a hole the sprite itself stands at the cover's corner; with one it stays at its
        // origin and the panels carry the coordinates.
        sprite->setPosition(cover.x, cover.y);
        return sprite;
    }
    const Rect hole = *rcExpose;
    auto panel = [&](const Rect& r, std::uint32_t panelColor, double panelAlpha) {
        if (r.isEmpty()) return;
        auto one = sprite->addChild(make<Sprite>());
        DrawUtils::fillRect(one->graphics(), 0, 0, r.width, r.height, panelColor, panelAlpha);
        one->setPosition(r.x, r.y);
    };
    // The side panels take the full height, the other two only the strip between them. A cover of
    // 800 by 600 with a 100 by 50 hole at (300, 200) gets panels for x 0 to 300 and 400 to 800,
    // then for x 300 to 400 above y 200 and below y 250.
    panel(Rect::fromEdges(cover.x, cover.y, hole.x, cover.bottom()), color, alpha);
    panel(Rect::fromEdges(hole.right(), cover.y, cover.right(), cover.bottom()), color, alpha);
    double left = std::trunc(std::max(cover.x, hole.x)), right = std::trunc(std::min(cover.right(), hole.right()));
    panel(Rect::fromEdges(left, cover.y, right, hole.y), color, alpha);
    panel(Rect::fromEdges(left, hole.bottom(), right, cover.bottom()), color, alpha);
    // Fully transparent, it still takes the pointer over the hole. The extra unit overlaps the
    // panels to the right and below.
    if (!fEnableExposedArea) panel({hole.x, hole.y, hole.width + 1, hole.height + 1}, 0, 0);
    return sprite;
}

}  // namespace zantalia
