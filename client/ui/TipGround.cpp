#include "client/ui/TipGround.h"

#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr Point kGround{300, 200};  // whatever is larger is the ground that tips lie on
constexpr double kStrip = 600;      // so is what is that wide: a wall, the paving, a string of lights
constexpr double kTall = 400;       // a target of that height has room for its own tip
constexpr int kLevels = 3;          // of parents whose other children are neighbours

bool isGround(const Rect& box) { return (box.width > kGround.x && box.height > kGround.y) || box.width > kStrip; }

double shared(const Rect& a, const Rect& b) {
    constexpr double kTouches = 1;
    const Rect both = a.intersected(b);
    return std::max(0.0, both.width - kTouches) * std::max(0.0, both.height - kTouches);
}

}  // namespace

TipGround::TipGround(const DisplayObject& target) : target_(target.bounds(stage2d())) {
    if (isGround(target_) || target_.height > kTall) return;
    seen_.push_back(target_);
    if (target.parent()) {  // who wears it
        const Rect wearer = target.parent()->bounds(stage2d());
        if (!isGround(wearer)) seen_.push_back(wearer);
    }
    const DisplayObject* inside = &target;
    for (int level = 0; level < kLevels && inside->parent() && inside->parent() != stage2d(); ++level) {
        for (const Ref<DisplayObject>& other : inside->parent()->children()) {
            if (other == inside || !other->visible() || other->alpha() == 0) continue;
            const Rect box = other->bounds(stage2d());
            if (box.width > 0 && !isGround(box) && !box.contains(target_.center())) seen_.push_back(box);
        }
        inside = inside->parent();
    }
}

double TipGround::covered(const Rect& box) const {
    double area = 0;
    for (const Rect& seen : seen_) area += shared(box, seen);
    return area;
}

}  // namespace zantalia
