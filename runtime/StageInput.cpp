#include <algorithm>
#include <limits>
#include <numbers>
#include <tuple>

#include "runtime/Clock.h"
#include "runtime/ContextMenu.h"
#include "runtime/FocusMark.h"
#include "runtime/GpuStage.h"
#include "runtime/LastTap.h"
#include "runtime/Loop.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/StateButton.h"
#include "runtime/TextClient.h"

namespace runtime {

namespace {

constexpr double kDoubleClickTime = 500;  // milliseconds
constexpr double kLongTouch = 600;
constexpr double kSwipeTime = 600;
constexpr double kSwipeShare = 0.08;  // of the stage's shorter side

TextClient* textClient(DisplayObject* object) { return dynamic_cast<TextClient*>(object); }

}  // namespace

struct Stage::Input {
    struct Finger {
        Point at;
        double since;
        Point from;
        Weak<DisplayObject> on;
        bool fTaps = true;  // nor has another one slid meanwhile
    };

    bool fActive = true;
    bool fButton = false;
    Modifiers modifiers;
    std::vector<Weak<DisplayObject>> over;  // what the pointer is on, then its parents as they were
    Weak<DisplayObject> pressed;
    bool fTaken = false;  // its parents have lost the press
    Point pressedFrom;
    Point aim;  // from the finger to the key that it means
    double pressedAt = -1e9;
    Weak<DisplayObject> clicked;
    double clickedAt = -1e9;
    Point clickedFrom;
    int clicks = 0;
    LastTap& lastTap;
    std::optional<Point> withheld;  // a press that nobody has heard of: the second one of two quick taps
    Weak<DisplayObject> focus;
    double focusSince = 0;
    std::map<int, Finger> fingers;
    int primaryFinger = 0;
    std::map<int, Weak<DisplayObject>> heldKeys;  // with what they went down on: the focus, or else the stage
    struct {
        Weak<Sprite> sprite;
        Point offset;  // of its position from the pointer, in its parent
        std::optional<Rect> limits;
    } drag;

    // A finger whose press has ended, as by a window that opened, doesn't mean what lies there now.
    bool isPressing() const { return fButton || withheld; }
    Point aimOf(int finger) const { return finger == primaryFinger ? aim : Point(); }
};

Stage::Stage(double width, double height)
    : size_{width, height}, lastInput_(Clock::now()), input_(new Input{.lastTap = LastTap::of(*this)}) {
    setStage(this);
    listen("enterFrame", this, [this] { input_->lastTap.look(*this); });
}

// Others may still hold what was shown here.
Stage::~Stage() {
    setStage(nullptr);
    setGpuStage(nullptr);
    setPopup(nullptr);
}

// --- what is under the pointer ---

DisplayObject* Stage::pick(DisplayObject& object, Point inParent, bool& fForParent) {
    if (!object.fVisible_ || !object.fTouchable_ || object.isMask()) return nullptr;
    const Matrix matrix = object.contentMatrix();
    if (matrix.determinant() == 0) return nullptr;  // nothing is seen of it
    const Point local = matrix.inverse() * inParent;
    if (object.clip() && !object.clip()->contains(local)) return nullptr;
    if (DisplayObject* mask = object.mask()) {
        Point there =
            mask->parent() ? mask->globalToLocal(object.localToGlobal(local)) : mask->matrix().inverse() * local;
        if (!mask->hits(there)) return nullptr;
    }
    if (DisplayObject* area = object.hitArea(); area && object.fMouseEnabled_) {
        return area->hits(area->globalToLocal(object.localToGlobal(local))) ? &object : nullptr;
    }
    auto* container = dynamic_cast<Container*>(&object);
    bool fOwn = false, fErased = false;
    if (container) {
        if (!object.fMouseEnabled_ && !container->mouseChildren()) return nullptr;
        for (auto child = container->children().rbegin(); child != container->children().rend(); ++child) {
            // What is erased there can't be pressed, either.
            fErased = (*child)->blendMode() == BlendMode::Erase && (*child)->fVisible_ &&
                      (*child)->hits((*child)->contentMatrix().inverse() * local);
            if (fErased) break;
            DisplayObject* found = pick(**child, local, fOwn);
            if (found && container->mouseChildren()) return found;
            if (found) fOwn = true;
            if (fOwn && !container->mouseChildren()) break;
        }
    }
    if (!fOwn && (fErased || !object.ownHit(local))) return nullptr;
    if (object.fMouseEnabled_ && object.isInteractive()) return &object;
    fForParent = true;
    return nullptr;
}

DisplayObject* Stage::objectAt(Point at) const {
    Stage* self = const_cast<Stage*>(this);
    if (!mouseChildren()) return self;
    if (popup_) {
        bool fOurs = false;
        if (DisplayObject* found = pick(*popup_, at, fOurs)) return found;
    }
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        bool fOurs = false;
        if (DisplayObject* found = pick(**child, at, fOurs)) return found;
        if (fOurs) return self;
    }
    return self;
}

DisplayObject* Stage::objectAt(Container& root, Point at) {
    bool fForParent = false;
    return pick(root, at, fForParent);
}

DisplayObject* Stage::pointerTarget() const { return input_->over.empty() ? nullptr : input_->over.front().get(); }

void Stage::raise(EventType type, DisplayObject* target, bool fBubbles, DisplayObject* related) {
    MouseEvent event(type, fBubbles, pointer_, input_->modifiers);
    event.local_ = target->globalToLocal(pointer_);
    event.related_ = Ref<DisplayObject>(related);
    event.fButton_ = input_->fButton;
    event.clicks_ = input_->clicks;
    target->dispatchEvent(event);
}

void Stage::setOver(DisplayObject* target) {
    std::vector<Weak<DisplayObject>> before = input_->over;
    DisplayObject* last = before.empty() ? nullptr : before.front().get();
    if (last == target && (!target || before.size() < 2 || before[1] == target->parent())) return;

    const Ref<DisplayObject> keep(target), keepLast(last);  // listeners may drop either
    std::vector<Weak<DisplayObject>> now;
    for (DisplayObject* o = target; o; o = o->parent()) now.emplace_back(o);
    input_->over = now;
    auto isIn = [](const std::vector<Weak<DisplayObject>>& list, const DisplayObject* object) {
        return std::any_of(list.begin(), list.end(), [&](const Weak<DisplayObject>& o) { return o == object; });
    };
    if (last && last != target) raise("mouseOut", last, true, target);
    for (const Weak<DisplayObject>& o : before) {
        if (Ref<DisplayObject> left = o.lock(); left && !isIn(now, left.get()))
            raise("rollOut", left.get(), false, target);
    }
    for (const Weak<DisplayObject>& o : now) {
        if (Ref<DisplayObject> entered = o.lock(); entered && !isIn(before, entered.get())) {
            raise("rollOver", entered.get(), false, last);
        }
    }
    if (target && last != target) raise("mouseOver", target, true, last);
}

// --- pointer ---

double Stage::tapReach() const {
    constexpr double kOfAFinger = 0.18;
    return std::max(kTapReach, kOfAFinger * fingerSize_);
}

namespace {

// What of the object and its parents is a key or a text to write in.
const DisplayObject* keyOf(const DisplayObject* object) {
    for (; object && object->parent(); object = object->parent()) {
        auto* text = dynamic_cast<const TextClient*>(object);
        if (object->buttonMode() || dynamic_cast<const StateButton*>(object) || (text && text->isEditable())) {
            return object;
        }
    }
    return nullptr;
}

bool hearsTaps(const DisplayObject& object) {
    constexpr const char* kOfTaps[] = {"click", "mouseDown", "mouseUp"};
    return std::ranges::any_of(kOfTaps, [&](const char* type) { return object.hasEventListener(type); });
}

// Where a tap would only walk.
bool isFloor(const DisplayObject* object) {
    while (object && !isScene(*object) && !hearsTaps(*object)) object = object->parent();
    return object && isScene(*object);
}

bool holds(const DisplayObject& outer, const DisplayObject* inner) {
    while (inner && inner != &outer) inner = inner->parent();
    return inner != nullptr;
}

// The key, row, link or tile that takes a tap. What is large or as wide as the screen is the ground that they stand on,
// also a picture that is one key.
const DisplayObject* takerOf(const DisplayObject* object, double fingerSize, double screenWidth) {
    const auto isLarge = [fingerSize](const Rect& box) { return std::min(box.width, box.height) > 2 * fingerSize; };
    const DisplayObject* key = keyOf(object);
    for (; object != key && object->parent(); object = object->parent()) {
        if (!hearsTaps(*object)) continue;
        const Rect box = object->bounds(nullptr);
        if (!isLarge(box) && box.width < screenWidth) return object;
    }
    return key && key->buttonMode() && isLarge(key->bounds(nullptr)) ? nullptr : key;
}

// People and things in a room are meant only where they are.
bool isMeantNearby(const DisplayObject& taker) {
    return keyOf(&taker) == &taker || (taker.hasEventListener("click") && !isInOneScene(taker, taker));
}

double distance(const Rect& box, Point at) {
    return Point{std::max({box.x - at.x, 0.0, at.x - box.right()}), std::max({box.y - at.y, 0.0, at.y - box.bottom()})}
        .length();
}

// From the line along the middle of the box.
double fromMiddle(const Rect& box, Point at) { return distance(box.grown(-std::min(box.width, box.height) / 2), at); }

}  // namespace

// Looks around the finger for the key whose middle is nearest, also for a small one in a row. What the edge of the
// screen takes from a key, the floor of a room gives back.
Point Stage::aimed(Point at) const {
    constexpr int kDirections = 12;
    const Rect screen{0, 0, size_.x, size_.y};
    const DisplayObject* ground = takerAt(*this, at);
    const DisplayObject* taker = fingerSize_ > 0 ? takerOf(ground, fingerSize_, size_.x) : nullptr;
    if (fingerSize_ <= 0 || (taker && keyOf(taker))) return at;
    Point best = at;
    double nearest = taker ? (taker->bounds(nullptr).center() - at).length() : fingerSize_;
    for (const double share : {0.12, 0.24, 0.36, 0.5}) {
        for (int i = 0; i < kDirections; ++i) {
            const double angle = i * 2 * std::numbers::pi / kDirections;
            const Point there = at + Point{std::cos(angle), std::sin(angle)} * (share * fingerSize_);
            const DisplayObject* key = takerOf(takerAt(*this, there), fingerSize_, size_.x);
            if (!key || key == taker || (taker && !holds(*taker, key)) || !isMeantNearby(*key)) continue;
            const Rect box = shownOf(*key).intersected(screen);
            if (!box.contains(key->bounds(nullptr).center())) continue;  // put away beyond the edge, also of a list
            const double wider = std::max(0.0, (fingerSize_ - box.width) / 2),
                         higher = std::max(0.0, (fingerSize_ - box.height) / 2);
            Rect reach{box.x - wider, box.y - higher, box.width + 2 * wider, box.height + 2 * higher};
            if (isFloor(ground)) {
                reach.x = std::max(0.0, std::min(reach.x, size_.x - reach.width));
                reach.y = std::max(0.0, std::min(reach.y, size_.y - reach.height));
            }
            const double far = fromMiddle(box, at);
            if (!reach.contains(at) || far >= nearest) continue;
            nearest = far;
            best = there;
        }
    }
    return best;
}

void Stage::pointerMoved(Point at, Modifiers modifiers) {
    Input& in = *input_;
    lastInput_ = Clock::now();
    if (in.withheld) {
        if ((at - *in.withheld).length() <= std::max(kTapReach, fingerSize_ / 2)) return;
        // The press has moved: it becomes no tap.
        const Point from = *std::exchange(in.withheld, std::nullopt);
        in.lastTap.forget();
        pointerPressed(from, modifiers);
        if (gpuStage_ && !in.fingers.empty()) gpuStage_->inputBegan(in.primaryFinger, from);
    }
    movePointer(at + input_->aim, modifiers);
}

void Stage::movePointer(Point at, Modifiers modifiers) {
    const bool fMoved = !(at == pointer_) || input_->over.empty();
    pointer_ = at;
    input_->modifiers = modifiers;
    Ref<DisplayObject> target(objectAt(at));
    setOver(target.get());
    if (!fMoved) return;
    if (!input_->fButton) input_->lastTap.pointed(*this, at);
    drag();
    if (Ref<DisplayObject> pressed = input_->pressed.lock()) raise("pressMove", pressed.get(), !input_->fTaken);
    raise("mouseMove", target.get());
    if (gpuStage_ && input_->fingers.empty()) gpuStage_->inputMoved(GpuStage::kPointer, at);
    Ref<DisplayObject> pressed = input_->pressed.lock();
    TextClient* text = textClient(pressed.get());
    if (!text || pressed->stage() != this) return;
    // Somebody who follows a link selects nothing by slipping.
    const bool fTaps = !text->isEditable() && (at - input_->pressedFrom).length() <= tapReach();
    if (!fTaps) text->pointerDragged(pressed->globalToLocal(at));
}

void Stage::pointerPressed(Point at, Modifiers modifiers) {
    Input& in = *input_;
    lastInput_ = Clock::now();
    if (!in.fButton) in.aim = aimed(at) - at;
    at = at + in.aim;
    const bool fFree = in.lastTap.isFree(*this, at);
    // Texts hear of all: the second press chooses a word.
    const TextClient* there = textClient(objectAt(at));
    if (!in.fButton && !fFree && !(there && there->takesFocus())) {
        in.withheld = at;
        return;
    }
    movePointer(at, modifiers);
    if (in.fButton) return;
    Ref<DisplayObject> target(objectAt(at));
    if (fFree) in.lastTap.begin(*this, at);
    const Wish::Doing doing(in.lastTap.wish());
    in.fButton = true;
    if (popup_) {
        const DisplayObject* root = target.get();
        while (root->parent()) root = root->parent();
        if (root != popup_.get()) setPopup(nullptr);
    }
    const bool fAgain = in.clicked == target.get() && Clock::now() - in.clickedAt <= kDoubleClickTime &&
                        (at - in.clickedFrom).length() <= tapReach();
    in.clicks = fAgain ? in.clicks + 1 : 1;
    in.clicked = target;
    in.clickedAt = Clock::now();
    in.clickedFrom = at;
    in.pressed = target;
    in.fTaken = false;
    in.pressedFrom = at;
    in.pressedAt = Clock::now();

    TextClient* text = textClient(target.get());
    if (text && !text->takesFocus()) text = nullptr;
    setFocus(text ? target.get() : nullptr);
    MouseEvent event("mouseDown", true, at, modifiers);
    event.local_ = target->globalToLocal(at);
    event.fButton_ = true;
    event.clicks_ = in.clicks;
    target->dispatchEvent(event);
    if (gpuStage_ && in.fingers.empty()) gpuStage_->inputBegan(GpuStage::kPointer, at);
    if (text && in.focus == target.get()) text->pointerPressed(event);
}

void Stage::pointerReleased(Point at, Modifiers modifiers) {
    Input& in = *input_;
    at = at + std::exchange(in.aim, Point());
    if (std::exchange(in.withheld, std::nullopt)) return;
    movePointer(at, modifiers);
    if (!in.fButton) return;
    in.fButton = false;
    const Wish::Doing doing(in.lastTap.wish());
    Ref<DisplayObject> pressed = in.pressed.lock();
    in.pressed = nullptr;
    if (pressed) raise("pressEnd", pressed.get(), !in.fTaken);
    Ref<DisplayObject> target(objectAt(at));
    // Whoever draws on beside the window is still in the room, and on nothing once he lets go.
    if (!Rect{0, 0, size_.x, size_.y}.contains(at)) setOver(nullptr);
    in.lastTap.pointed(*this, at);
    raise("mouseUp", target.get());
    if (gpuStage_ && in.fingers.empty()) gpuStage_->inputEnded(GpuStage::kPointer, at);
    if (TextClient* text = textClient(pressed.get())) text->pointerReleased();
    // What was pressed may have been taken away and put back meanwhile, by a row that was laid out anew.
    const Ref<DisplayObject> clicked = in.clicked.lock();
    if (!clicked) return;
    raiseSwipe(*clicked, at);
    if (!isClick(*clicked, *target)) return;
    in.lastTap.end();
    raise("click", clicked.get());
    if (TextClient* text = textClient(clicked.get())) text->clicked(clicked->globalToLocal(at));
    // He has put the keyboard away, and wants to write on. Who slides what he has written reads it.
    const bool fTaps = fingerSize_ > 0 && (at - in.pressedFrom).length() <= tapReach();
    if (fTaps && !softKeyboard_ && wantsText() && in.focus == clicked.get()) requestSoftKeyboard();
    if (in.clicks == 2) raise("doubleClick", clicked.get());
}

// A tap that slipped off a little is a click, too, and one on what walks.
bool Stage::isClick(const DisplayObject& pressed, const DisplayObject& target) const {
    if (&target == &pressed) return true;
    const double reach = std::max(kTapReach, fingerSize_ / 2);
    if ((pointer_ - input_->pressedFrom).length() > reach) return false;
    return objectAt(input_->pressedFrom) == &pressed || isInOneScene(pressed, target);
}

void Stage::raiseSwipe(DisplayObject& from, Point to) {
    const Point way = to - input_->pressedFrom;
    const double across = std::min(std::abs(way.x), std::abs(way.y)),
                 along = std::max(std::abs(way.x), std::abs(way.y));
    const bool fQuick = Clock::now() - input_->pressedAt <= kSwipeTime;
    if (!fQuick || along < kSwipeShare * std::min(size_.x, size_.y) || across * 2 > along) return;
    if (from.stage() != this) return;
    const bool fSideways = along == std::abs(way.x);
    from.dispatchEvent(
        SwipeEvent(fSideways ? (way.x > 0 ? 1 : -1) : 0, fSideways ? 0 : (way.y > 0 ? 1 : -1), input_->pressedFrom));
}

bool Stage::takePress(DisplayObject& object) {
    if (!input_->fButton || (input_->fTaken && input_->pressed != &object)) return false;
    input_->clicked = nullptr;
    passPress(&object, true);
    return true;
}

void Stage::passPress(DisplayObject* next, bool fTaken) {
    const bool fAlone = std::exchange(input_->fTaken, fTaken);
    std::vector<Ref<DisplayObject>> losers;
    for (DisplayObject* o = input_->pressed.get(); o; o = fAlone ? nullptr : o->parent()) losers.emplace_back(o);
    input_->pressed = Weak<DisplayObject>(next);
    for (const Ref<DisplayObject>& loser : losers) {
        if (loser.get() == next) continue;
        if (TextClient* text = textClient(loser.get())) text->pointerReleased();
        raise("pressLost", loser.get(), false, next);
    }
}

void Stage::endPress() {
    input_->withheld.reset();
    if (gpuStage_) {
        gpuStage_->inputCancelled(GpuStage::kPointer);
        for (const auto& [finger, touch] : std::map(input_->fingers)) gpuStage_->inputCancelled(finger);
    }
    if (!input_->fButton) return;
    input_->fButton = false;
    input_->aim = {};
    passPress(nullptr, false);
}

void Stage::startDrag(Sprite* sprite, bool fLockCenter, std::optional<Rect> limits) {
    const Point pointer = sprite->parent() ? sprite->parent()->globalToLocal(pointer_) : pointer_;
    input_->drag = {Weak<Sprite>(sprite), fLockCenter ? Point() : sprite->position() - pointer, limits};
    drag();
}

void Stage::stopDrag(const Sprite* sprite) {
    if (input_->drag.sprite == sprite) input_->drag.sprite = nullptr;
}

void Stage::drag() {
    const Ref<Sprite> sprite = input_->drag.sprite.lock();
    if (!sprite || !sprite->parent()) return;
    Point to = sprite->parent()->globalToLocal(pointer_) + input_->drag.offset;
    if (const auto& limits = input_->drag.limits) {
        to.x = std::clamp(to.x, limits->x, std::max(limits->x, limits->right()));
        to.y = std::clamp(to.y, limits->y, std::max(limits->y, limits->bottom()));
    }
    sprite->setPosition(to.x, to.y);
}

void Stage::pointerLeft() {
    if (input_->fButton) return;  // moves and the release still come
    if (gpuStage_) gpuStage_->inputLeft(GpuStage::kPointer);
    setOver(nullptr);
    raise("mouseLeave", this, false);
}

void Stage::contextMenuAsked(Point at) {
    pointerMoved(at, input_->modifiers);
    Ref<DisplayObject> target(objectAt(at));
    for (DisplayObject* o = target.get(); o; o = o->parent()) {
        if (Ref<ContextMenu> menu(o->contextMenu()); menu) {
            input_->lastTap.forget();  // else a finger has only tapped slowly
            endPress();
            return menu->open(*this, at, target);
        }
    }
}

void Stage::wheelTurned(double lines, Modifiers modifiers) {
    lastInput_ = Clock::now();
    input_->modifiers = modifiers;
    input_->lastTap.forget();
    Ref<DisplayObject> target(objectAt(pointer_));
    MouseEvent event("mouseWheel", true, pointer_, modifiers);
    event.local_ = target->globalToLocal(pointer_);
    event.delta_ = lines;
    event.fButton_ = input_->fButton;
    target->dispatchEvent(event);
    if (TextClient* text = textClient(target.get())) text->wheelTurned(lines);
}

void Stage::click(Point at) {
    input_->lastTap.forget();
    pointerPressed(at);
    pointerReleased(at);
}

// --- touch ---

void Stage::raiseTouch(EventType type, int finger, Point at) {
    Ref<DisplayObject> target(objectAt(at));
    target->dispatchEvent(TouchEvent(type, finger, at, target->globalToLocal(at)));
}

// A thumb at the edge only holds the device, also one that came later: the other hand taps and scrolls.
void Stage::forgetThumb() {
    Input& in = *input_;
    for (const auto& [id, thumb] : std::map(in.fingers)) {
        const Point at = thumb.from;
        const double inside = std::min({at.x, at.y, size_.x - at.x, size_.y - at.y});
        const bool fRests = Clock::now() - thumb.since >= kLongTouch && (thumb.at - at).length() <= tapReach();
        const bool fPresses = id == in.primaryFinger;
        if (!fRests || inside > fingerSize_ || (fPresses && in.fTaken)) continue;
        if (fPresses) endPress();
        if (gpuStage_) gpuStage_->inputCancelled(id);
        in.fingers.erase(id);
    }
}

void Stage::touchBegan(int finger, Point at) {
    Input& in = *input_;
    forgetThumb();
    const bool fPrimary = in.fingers.empty();
    if (fPrimary) in.primaryFinger = finger;
    const bool fTaps = std::ranges::all_of(in.fingers, [](const auto& other) { return other.second.fTaps; });
    in.fingers[finger] = {at, Clock::now(), at, Weak<DisplayObject>(objectAt(at)), fTaps};
    raiseTouch("touchBegin", finger, at);
    if (fPrimary) pointerPressed(at);
    if (gpuStage_ && !(fPrimary && in.withheld)) gpuStage_->inputBegan(finger, at + in.aimOf(finger));
    if (!fPrimary) return;
    Loop::get().callAt(Clock::now() + kLongTouch, {this, [this, finger, at, since = in.fingers[finger].since] {
                                                       auto now = input_->fingers.find(finger);
                                                       const bool fRests =
                                                           now != input_->fingers.end() && now->second.since == since &&
                                                           (now->second.at - at).length() < tapReach();
                                                       if (fRests) contextMenuAsked(at);
                                                   }});
}

void Stage::touchMoved(int finger, Point at) {
    const auto moved = input_->fingers.find(finger);
    if (moved == input_->fingers.end()) return;
    if ((at - moved->second.from).length() > tapReach()) {
        for (auto& [id, f] : input_->fingers) f.fTaps = false;
    }
    const bool fPrimary = finger == input_->primaryFinger;
    raiseTouch("touchMove", finger, at);
    if (fPrimary && input_->isPressing()) pointerMoved(at);
    if (gpuStage_) gpuStage_->inputMoved(finger, at + input_->aimOf(finger));
    pinch(finger, at);
}

void Stage::pinch(int finger, Point at) {
    auto& fingers = input_->fingers;
    auto moved = fingers.find(finger);
    if (moved == fingers.end()) return;
    const Point before = std::exchange(moved->second.at, at);
    if (fingers.size() != 2) return;
    const Point other = (moved == fingers.begin() ? fingers.rbegin()->second : fingers.begin()->second).at;
    const double was = (before - other).length(), is = (at - other).length();
    if (was < 1 || is < 1 || was == is) return;
    for (auto& [id, f] : fingers) f.since = -1e9;  // no long touch any more, and no swipe
    input_->pressedAt = -1e9;
    const Point middle{(at.x + other.x) / 2, (at.y + other.y) / 2};
    Ref<DisplayObject>(objectAt(middle))->dispatchEvent(PinchEvent(is / was, middle));
}

void Stage::touchEnded(int finger, Point at) {
    Input& in = *input_;
    auto found = in.fingers.find(finger);
    if (found == in.fingers.end()) return;
    const bool fPrimary = finger == in.primaryFinger;
    const Point from = found->second.from, meant = at + in.aimOf(finger);
    const bool fStill = found->second.fTaps && (at - from).length() <= tapReach();
    // What has come there since, as a question does, isn't meant.
    const bool fTaps = fStill && found->second.on == objectAt(from);
    raiseTouch("touchEnd", finger, at);
    if (fPrimary) {
        // Keys act on the press already, but the finger has lain on what came there.
        if (fStill && !in.fTaken && !in.withheld) in.lastTap.end();
        if (in.isPressing()) pointerReleased(at);
        setOver(nullptr);
        in.primaryFinger = -1;
    } else if (fTaps && !in.fButton) {
        // Two thumbs in quick turns: this one came before the first one was lifted.
        pointerPressed(from);
        pointerReleased(from);
        setOver(nullptr);
    }
    in.fingers.erase(finger);
    if (gpuStage_) gpuStage_->inputEnded(finger, meant);
}

// It ends far away from all that could be meant. What another finger holds stays with that.
void Stage::touchLost(int finger) {
    if (finger == input_->primaryFinger) endPress();
    touchEnded(finger, {-1e6, -1e6});
}

// --- keys and focus ---

DisplayObject* Stage::focus() const { return input_->focus.get(); }

double Stage::focusSince() const { return input_->focusSince; }

void Stage::setFocus(DisplayObject* object) {
    if (object == this || (object && object->stage() != this)) object = nullptr;
    Ref<DisplayObject> next(object), last = input_->focus.lock();
    if (last == next) return;
    input_->focus = next;
    input_->focusSince = Clock::now();
    if (TextClient* text = textClient(last.get())) text->focusChanged(false);
    if (last) last->dispatchEvent(FocusEvent("focusOut", next.get()));
    if (!next || input_->focus != next.get()) return;  // a listener may have set another one
    if (TextClient* text = textClient(next.get())) text->focusChanged(true);
    next->dispatchEvent(FocusEvent("focusIn", last.get()));
}

namespace {

struct TabStop {
    DisplayObject* object;
    int index;
    double place;
};

void collectTabStops(const Container& container, std::vector<TabStop>& stops) {
    for (const Ref<DisplayObject>& child : container.children()) {
        if (!child->visible()) continue;
        const TextClient* text = dynamic_cast<const TextClient*>(child.get());
        const bool fStop = text ? text->isEditable() : child->buttonMode() || child->tabIndex() >= 0;
        if (fStop && child->tabEnabled()) {
            // Lines first, but fields that stand a little higher than their neighbour stay in the line.
            const Rect box = child->bounds(nullptr);
            stops.push_back({child.get(), child->tabIndex(), box.x + 6 * box.y});
        }
        if (auto* below = dynamic_cast<const Container*>(child.get()); below && below->tabChildren()) {
            collectTabStops(*below, stops);
        }
    }
}

}  // namespace

Rect Stage::shownOf(const DisplayObject& object) {
    Rect shown = object.bounds(nullptr);
    for (const DisplayObject* o = &object; o; o = o->parent()) {
        if (o->clipRect() || o->scrollRect()) shown = shown.intersected(o->bounds(nullptr));
        if (o->mask()) shown = shown.intersected(o->mask()->bounds(nullptr));
    }
    return shown;
}

bool Stage::isReached(const DisplayObject& object) const {
    const Rect seen = shownOf(object).intersected({0, 0, stageWidth(), stageHeight()});
    const DisplayObject* there = seen.isEmpty() ? this : objectAt(seen.center());
    return there != this && (holds(object, there) || holds(*there, &object));
}

void Stage::moveFocus(bool fBack) {
    std::vector<TabStop> stops;
    if (tabChildren()) collectTabStops(*this, stops);
    // Where somebody gave numbers, only what has one takes part.
    if (std::any_of(stops.begin(), stops.end(), [](const TabStop& s) { return s.index >= 0; })) {
        std::erase_if(stops, [](const TabStop& s) { return s.index < 0; });
    }
    // A line that a form has scrolled away is still one of its lines.
    std::erase_if(stops, [this](const TabStop& s) {
        const bool fInSight = !shownOf(*s.object).intersected({0, 0, stageWidth(), stageHeight()}).isEmpty();
        return !isReached(*s.object) && (fInSight || !textClient(s.object));
    });
    if (stops.empty()) return;
    std::stable_sort(stops.begin(), stops.end(), [](const TabStop& a, const TabStop& b) {
        return std::tie(a.index, a.place) < std::tie(b.index, b.place);
    });
    auto at = std::find_if(stops.begin(), stops.end(), [&](const TabStop& s) { return s.object == focus(); });
    const std::size_t count = stops.size();
    std::size_t next = fBack ? count - 1 : 0;
    if (at != stops.end()) next = (std::size_t(at - stops.begin()) + (fBack ? count - 1 : 1)) % count;
    setFocus(stops[next].object);
    if (focus() && !textClient(focus())) FocusMark::show(*focus());
}

// Lists under the pointer scroll by keys, too.
static int linesOf(int keyCode) {
    constexpr int kPage = 8;
    if (keyCode == key::Up || keyCode == key::Down) return keyCode == key::Up ? 1 : -1;
    if (keyCode == key::PageUp || keyCode == key::PageDown) return keyCode == key::PageUp ? kPage : -kPage;
    return 0;
}

void Stage::keyPressed(int keyCode, char32_t charCode, Modifiers modifiers, bool fRepeat) {
    Input& in = *input_;
    lastInput_ = Clock::now();
    in.modifiers = modifiers;
    in.lastTap.forget();
    Ref<DisplayObject> target(focus() ? focus() : this);
    if (!fRepeat || !in.heldKeys.contains(keyCode)) in.heldKeys[keyCode] = target;
    // Held a little longer, Enter would also press what it has opened, or what lies below a window that it has closed.
    if (!(in.heldKeys[keyCode] == target.get()) && keyCode != key::Tab) return;
    KeyboardEvent event("keyDown", keyCode, charCode, modifiers, fRepeat);
    if (!target->dispatchEvent(event)) return;
    if (keyCode == key::Tab && !modifiers.fCtrl && !modifiers.fAlt) return moveFocus(modifiers.fShift);
    if (const int lines = linesOf(keyCode); lines && !textClient(target.get())) return wheelTurned(lines, modifiers);
    if (target.get() != focus()) return;
    if (TextClient* text = textClient(target.get())) {
        text->keyPressed(event);
    } else if (target->buttonMode() && !fRepeat && (keyCode == key::Enter || keyCode == key::Space)) {
        if (isReached(*target)) raise("click", target.get());
    }
}

void Stage::keyReleased(int keyCode, char32_t charCode, Modifiers modifiers) {
    input_->modifiers = modifiers;
    // Who has closed a window by that key is back where he was before, and presses nothing there.
    const auto held = input_->heldKeys.extract(keyCode);
    DisplayObject* target = focus() && (!held || held.mapped() == focus()) ? focus() : this;
    target->dispatchEvent(KeyboardEvent("keyUp", keyCode, charCode, modifiers));
}

void Stage::typeText(std::string_view text) {
    lastInput_ = Clock::now();
    Ref<DisplayObject> keep(focus());
    if (TextClient* client = textClient(keep.get()); client && client->isEditable()) client->typeText(text);
}

void Stage::compose(std::string_view text, int begin, int length) {
    Ref<DisplayObject> keep(focus());
    if (TextClient* client = textClient(keep.get()); client && client->isEditable())
        client->compose(text, begin, length);
}

bool Stage::wantsText() const {
    TextClient* text = textClient(focus());
    return text && text->isEditable();
}

void Stage::setSoftKeyboard(std::optional<Rect> area) {
    if (area == softKeyboard_ || !input_->fingers.empty()) return;  // nothing moves away below a finger
    if (softKeyboard_ && !area) input_->lastTap.uncovered(*softKeyboard_);
    softKeyboard_ = area;
    DisplayObject* target = focus() ? focus() : this;
    target->dispatchEvent(Event(area ? "softKeyboardActivate" : "softKeyboardDeactivate", true));
}

void Stage::setActive(bool fActive) {
    if (fActive == input_->fActive) return;
    input_->fActive = fActive;
    lastInput_ = fActive ? Clock::now() : -std::numeric_limits<double>::infinity();
    if (!fActive) {
        endPress();
        input_->modifiers = {};
        while (!input_->heldKeys.empty()) keyReleased(input_->heldKeys.begin()->first);
        input_->fingers.clear();
    }
    dispatchEvent(Event(fActive ? "activate" : "deactivate"));
}

// What remains of the pressed object's parents keeps the press.
void Stage::objectRemoved(DisplayObject* object, DisplayObject& parent) {
    auto* container = dynamic_cast<Container*>(object);
    const auto holds = [&](const DisplayObject* inner) {
        return inner && (inner == object || (container && container->contains(inner)));
    };
    if (holds(focus())) setFocus(nullptr);
    if (holds(input_->pressed.get())) passPress(input_->fTaken ? nullptr : &parent, false);
    if (gpuStage_) gpuStage_->objectRemoved(*object, parent);
}

}  // namespace runtime
