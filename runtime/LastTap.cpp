#include "runtime/LastTap.h"

#include <algorithm>

#include "runtime/Clock.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"
#include "runtime/WeakMap.h"

namespace runtime {

constexpr double kRest = 500, kLongestRest = 5000;  // milliseconds

static WeakMap<bool>& counted() {
    static auto& all = *new WeakMap<bool>;
    return all;
}

const DisplayObject* takerAt(const Stage& stage, Point at) {
    const DisplayObject* taker = stage.objectAt(at);
    GpuStage* below = stage.gpuStage();
    const DisplayObject* there = taker == &stage && below ? Stage::objectAt(*below, at) : nullptr;
    return there ? there : taker;
}

void countEachTap(const DisplayObject& object) { counted().set(&object, true); }

static WeakMap<bool>& scenes() {
    static auto& all = *new WeakMap<bool>;
    return all;
}

void movesUnderTaps(const DisplayObject& scene) { scenes().set(&scene, true); }

bool isScene(const DisplayObject& object) { return scenes().find(&object); }

// None while it takes no taps.
static const DisplayObject* sceneOf(const DisplayObject* object) {
    for (; object && object->visible() && object->touchable(); object = object->parent()) {
        if (isScene(*object)) return object;
    }
    return nullptr;
}

bool isInOneScene(const DisplayObject& one, const DisplayObject& other) {
    const DisplayObject* scene = sceneOf(&one);
    return scene && scene == sceneOf(&other);
}

// --- wishes ---

static Ref<Wish>& wishNow() {
    static auto& wish = *new Ref<Wish>;
    return wish;
}

Ref<Wish> Wish::ofThisTap() { return wishNow(); }

Wish::Doing::Doing(Ref<Wish> wish) : before_(std::exchange(wishNow(), std::move(wish))) {}

Wish::Doing::~Doing() { wishNow() = before_; }

Ref<Wish> LastTap::wish() {
    Ref<Wish> wish = wish_.lock();
    if (!wish) wish = make<Wish>();
    wish_ = wish;
    return wish;
}

// --- the place ---

// What a tap there is meant for: the whole key or row, not a part of it.
static const DisplayObject* meantAt(const Stage& stage, Point at) {
    const DisplayObject* taker = takerAt(stage, at);
    for (const DisplayObject* o = taker; o; o = o->parent()) {
        if (counted().find(o)) return o;
    }
    for (const DisplayObject* o = taker; o; o = o->parent()) {
        if (o->buttonMode() || o->hasEventListener("click") || o->hasEventListener("touch")) return o;
    }
    return taker;
}

LastTap& LastTap::of(const Stage& stage) {
    static auto& taps = *new WeakMap<LastTap>;
    return taps[&stage];
}

bool LastTap::isNear(const Stage& stage, Point at) const {
    return (at - at_).length() <= std::max(kTapReach, stage.fingerSize() / 2);
}

void LastTap::begin(const Stage& stage, Point at) {
    fKnown_ = true;
    at_ = at;
    on_ = now_ = Weak<const DisplayObject>(meantAt(stage, at));
    name_ = counted().find(on_.get()) ? on_->name() : "";
    since_ = lookedAt_ = Clock::now();
    wish_ = nullptr;
}

void LastTap::pointed(const Stage& stage, Point at) {
    if (!isNear(stage, at)) forget();
}

// What it does shows only now, however long it was.
void LastTap::end() { since_ = Clock::now(); }

void LastTap::uncovered(const Rect& area) {
    uncovered_ = area;
    uncoveredAt_ = Clock::now();
}

void LastTap::changed(const DisplayObject& shown) {
    const Stage* stage = shown.stage();
    if (stage && !Wish::ofThisTap()) of(*stage).uncovered(shown.bounds(nullptr));
}

// What lets taps through is no reason to withhold them.
bool LastTap::isUnseen(const Stage& stage, Point at) const {
    return (Clock::now() - uncoveredAt_ < kRest && uncovered_.contains(at)) || isNew(takerAt(stage, at));
}

bool LastTap::isNew(const DisplayObject* shown) const {
    if (Clock::now() - openedAt_ >= kRest) return false;
    while (shown && opened_ != shown) shown = shown->parent();
    return shown;
}

static void onClosed(Event& event) { LastTap::changed(static_cast<DisplayObject&>(*event.currentTarget())); }

void LastTap::opened(DisplayObject& shown) {
    const Stage* stage = shown.stage();
    if (stage && !Wish::ofThisTap()) {
        of(*stage).opened_ = &shown;
        of(*stage).openedAt_ = Clock::now();
    }
    shown.addEventListener("removedFromStage", &onClosed);
}

void LastTap::look(const Stage& stage) {
    const double before = std::exchange(lookedAt_, Clock::now());
    if (!fKnown_ || !stage.needsDrawing()) return;
    const DisplayObject* there = meantAt(stage, at_);
    if (now_ == there) return;
    now_ = Weak<const DisplayObject>(there);
    since_ = before;
}

// Also a list that was built anew has the same "+" there.
bool LastTap::isSame() const {
    return on_ == now_.get() || (!name_.empty() && counted().find(now_.get()) && now_->name() == name_);
}

bool LastTap::isFree(const Stage& stage, Point at) {
    look(stage);
    if (isUnseen(stage, at)) return false;
    const bool fSame = isSame();
    if (!fKnown_ || !isNear(stage, at) || Clock::now() - since_ >= (fSame && wish_ ? kLongestRest : kRest)) return true;
    return fSame && counted().find(now_.get());
}

}  // namespace runtime
