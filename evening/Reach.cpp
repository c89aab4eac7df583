#include "evening/Eyes.h"
#include "runtime/GpuStage.h"
#include "runtime/LastTap.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"
#include "runtime/TextClient.h"

using namespace runtime;

bool isTogether(const DisplayObject& one, const DisplayObject& other) {
    if (isMeant(one, Meant::Covered) || isMeant(other, Meant::Covered)) return false;
    const DisplayObject* both = &one;
    const auto holdsOther = [&other](const DisplayObject* object) {
        auto* group = dynamic_cast<const Container*>(object);
        return object == &other || (group && group->contains(&other));
    };
    while (both && !holdsOther(both)) both = both->parent();
    return both && both->parent() && !isMeant(*both, Meant::Layers);
}

bool isAbove(const DisplayObject& one, const DisplayObject& other) {
    const DisplayObject *a = &one, *b = &other;
    while (a->parent() && !a->parent()->contains(&other)) a = a->parent();
    while (b->parent() && b->parent() != a->parent()) b = b->parent();
    return a->parent() && a->parent()->childIndex(a) > a->parent()->childIndex(b);
}

double opacityOf(const DisplayObject& object) {
    double alpha = 1;
    for (const DisplayObject* o = &object; o; o = o->parent()) alpha *= o->alpha() * o->colorTransform().alpha;
    return std::clamp(alpha, 0.0, 1.0);
}

bool isClipped(const DisplayObject& object, const Rect& place) {
    constexpr double kNoticed = 1.5, kScrolled = 5;
    const Rect own = object.bounds(nullptr);
    for (const Container* holder = object.parent(); holder; holder = holder->parent()) {
        if (!holder->clipRect() && !holder->scrollRect()) continue;
        const Rect window = holder->bounds(nullptr);
        Rect content;
        for (const Ref<DisplayObject>& child : holder->children()) content = content.united(child->bounds(nullptr));
        const double above = window.y - place.y, before = window.x - place.x;
        if (above > kNoticed) return content.y > own.y - 1 && above < kScrolled;
        if (before > kNoticed) return content.x > own.x - 1 && before < kScrolled;
    }
    return false;
}

namespace {

struct Control {
    const DisplayObject* object;
    Rect whole, shown;
};

void findControls(const DisplayObject& object, std::vector<Control>& found) {
    if (!object.visible() || object.alpha() == 0 || !object.touchable()) return;
    auto* field = dynamic_cast<const TextClient*>(&object);
    auto* group = dynamic_cast<const Container*>(&object);
    if ((object.buttonMode() && object.mouseEnabled()) || (field && field->isEditable())) {
        const Rect shown = Stage::shownOf(object);
        if (!shown.isEmpty()) found.push_back({&object, object.bounds(nullptr), shown});
        if (object.buttonMode()) return;
    }
    if (!group || !group->mouseChildren()) return;
    for (const Ref<DisplayObject>& child : group->children()) findControls(*child, found);
}

bool holds(const DisplayObject& object, const DisplayObject* other) {
    auto* group = dynamic_cast<const Container*>(&object);
    return &object == other || (group && group->contains(other));
}

// Without what is hidden.
Rect visibleBounds(const DisplayObject& object) {
    auto* group = dynamic_cast<const Container*>(&object);
    if (!object.visible()) return {};
    if (!group || group->numChildren() == 0) return object.bounds(nullptr);
    Rect all;
    for (const Ref<DisplayObject>& child : group->children()) all = all.united(visibleBounds(*child));
    return all;
}

// Whether the pointer would be on it there if nothing lay above.
bool isThere(const DisplayObject& control, Point at) {
    auto* group = dynamic_cast<const Container*>(&control);
    if (!group) return control.hitTestPoint(at, true);
    return Stage::objectAt(const_cast<Container&>(*group), control.parent()->globalToLocal(at));
}

}  // namespace

void findUnreachable(const Stage& stage, const std::function<void(Meant, const DisplayObject&, const Rect&)>& found) {
    constexpr int kGrid = 5;
    constexpr double kEnough = 0.6;
    std::vector<Control> controls, reached;
    if (stage.gpuStage()) findControls(*stage.gpuStage(), controls);
    findControls(stage, controls);
    const Rect screen{0, 0, stage.stageWidth(), stage.stageHeight()};
    for (const Control& control : controls) {
        const Rect seen = control.shown.intersected(screen);
        int mine = 0, taken = 0;
        for (int i = 0; i < kGrid * kGrid && !seen.isEmpty(); ++i) {
            const Point at{
                seen.x + seen.width * (i % kGrid + 0.5) / kGrid, seen.y + seen.height * (i / kGrid + 0.5) / kGrid};
            if (!isThere(*control.object, at)) continue;
            const DisplayObject* there = takerAt(stage, at);
            if (holds(*control.object, there)) {
                ++mine;
            } else if (!holds(*there, control.object) && isTogether(*there, *control.object)) {
                ++taken;
            }
        }
        if (mine == 0) continue;  // behind a window
        if (taken > (1 - kEnough) * (mine + taken)) {
            found(Meant::Covered, *control.object, control.shown);
        } else {
            reached.push_back(control);
        }
        if (isClipped(*control.object, visibleBounds(*control.object)))
            found(Meant::Cut, *control.object, control.whole);
        if (stage.softKeyboard()) continue;  // it pushes much out while he writes, and covers what comes below
        const double area = control.shown.width * control.shown.height;
        if (seen.width * seen.height < 0.8 * area) found(Meant::Away, *control.object, control.shown);
    }
    if (stage.fingerSize() == 0) return;
    const double miss = stage.fingerSize() / 5;
    const Point beside[] = {{0, -miss}, {0, miss}, {-miss, 0}, {miss, 0}};
    for (const Control& control : reached) {
        if (!control.shown.contains(control.whole.center())) continue;  // half in a list
        const auto isTaken = [&](Point by) {
            const DisplayObject* there = takerAt(stage, stage.aimed(control.shown.center() + by));
            return std::ranges::any_of(reached, [&](const Control& other) {
                return other.object != control.object && holds(*other.object, there) &&
                       isTogether(*other.object, *control.object);
            });
        };
        if (std::ranges::any_of(beside, isTaken)) found(Meant::Small, *control.object, control.shown);
    }
}
