// Editing by hand: taking a piece, turning it, putting it down.
#include <cmath>

#include "client/condo/CondoEditor.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/core/helpers/Escape.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/ask.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Clock.h"
#include "runtime/KeyCodes.h"
#include "runtime/Stage.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static const Filter kGlow = Filter::glow(Colors::GoldLight, 0.75, 16, 16, 2);
static const ColorTransform kPlacingColorTransform{.alpha = 0.8};
static const ColorTransform kRedTintColorTransform{.green = 0, .blue = 0, .alpha = 0.3};
static constexpr double kFirstHighlight = 100, kBetweenTurns = 50;
static constexpr double kScaleStep = 0.1;
static constexpr double kTapsInFinger = 4;  // a finger that moves less has tapped
// So near to the window's sides the room scrolls along.
static constexpr int kScrollThreshold = 70, kScrollBelow = 100, kScrollSpeed = 250, kNoScroll = -1000;

static bool fByFinger() { return stageGlobal()->fingerSize() > 0; }

void CondoEditor::enableInteractiveEdit(bool fOn, DisplayObject& room) {
    const std::tuple<EventDispatcher*, const char*, Listener, int> all[] = {
        {&room, "mouseDown", {this, &CondoEditor::onMouseDown}, 1},
        {&room, "mouseUp", {this, &CondoEditor::onMouseUp}, 1},
        {&room, "pressEnd", {this, &CondoEditor::onPressOver}, 1},
        {&room, "pressLost", {this, &CondoEditor::onPressOver}, 1},
        {&room, "click", {this, &CondoEditor::onMouseClick}, 1},
        {&room, "pinch", {this, &CondoEditor::onPinch}, 1},
        {stage2d(), "keyDown", {this, &CondoEditor::onKeyDown}, 0},
        {stageGlobal(), "background", {this, &CondoEditor::putDownInSight}, 0},  // a phone may end the program there
        {stageGlobal(), "quit", {this, &CondoEditor::putDownInSight}, 0}};
    for (const auto& [source, type, listener, priority] : all) {
        source->removeEventListener(type, listener);
        if (fOn) source->addEventListener(type, listener, false, priority);
    }
}

void CondoEditor::enableEditMode(bool fOn, bool fInspects) {
    editMode_ = fOn;
    fInspects_ = fInspects;
    worldInterface_->enableMouse(!fOn);
    updateFurnitureCursor();
}

// --- taking ---

void CondoEditor::listenToMoves(bool fOn) {
    if (Ref<DisplayObject> source = moveSource_.lock()) {
        source->removeEventListener("mouseMove", {this, &CondoEditor::onMouseMove});
    }
    moveSource_ = nullptr;
    EnterFrameHelper::removeListener({this, &CondoEditor::onEnterFrame}, false);
    if (!fOn || !stage2d()) return;
    moveSource_ = stage2d();
    moveSource_->listen("mouseMove", this, &CondoEditor::onMouseMove);
}

// Nothing else takes the pointer while a piece is in hand.
void CondoEditor::hold(FurnitureObject& piece) {
    piece.endMove();
    moves_.erase(&piece);  // somebody else had just moved it
    placingFurniture_ = &piece;
    worldInterface_->enableMouse(false);
    listenToMoves(true);
    piece.setCursor("wrench");
    for (const auto& other : pieces()) other->setTouchable(false);
}

void CondoEditor::take(const Ref<FurnitureObject>& piece) {
    if (placingFurniture_ != piece) letGo();
    stoodAt_.reset();
    hold(*piece);
    dragOffset_ = {};
    updatePlacingPosition();
    // The piece hangs by its middle, as large as it is there. What may stand on a table stands where one points.
    const bool fStands = as<DecalFurnitureObject>(piece) || piece->getPlacement() == FurnitureObject::kStackTop;
    if (!fStands && piece->getBoundingBox()) {
        dragOffset_.y = -int(piece->getBoundingBox()->bounds(piece->parent()).height / 2);
        updatePlacingPosition();
    }
    if (fByFinger()) bringIntoSight();
    // How large a poster or a rug is, its picture tells.
    if (fByFinger() && as<DecalFurnitureObject>(piece)) {
        piece->listen("complete", this, [this, came = piece.get()] {
            if (placingFurniture_.get() == came && isNewInHand() && !fingerHolds_) bringIntoSight();
        });
    }
    SpriteStage2d::setFocus(nullptr);
}

void CondoEditor::onMouseDown(MouseEvent& event) {
    if (placingFurniture_) {
        event.stopPropagation();
        pickedUpAt_ = std::nullopt;
        fPinches_ = false;
        fingerHolds_ = fByFinger();
        if (fingerHolds_) {
            report(CondoEditorEvent::EDIT_BEGIN);  // somebody may sit on it by now
            if (placingFurniture_->bounds(nullptr).contains(event.stagePosition())) holdAt(event.stagePosition());
            return updatePlacingPosition();
        }
        if (canPlace(*placingFurniture_)) putDown();
        return;
    }
    auto* piece = event.targetAs<FurnitureObject>();
    if (!piece) return;
    if (!event.shiftKey() && !editMode_) return event.stopPropagation();
    const Ref<FurnitureItem> item = getFurnitureItemForObject(piece);
    if (item && item->canEdit()) pickUp(Ref<FurnitureObject>(piece), event);
}

// A finger that has picked up a piece, and only trembles. Once it has gone farther it drags, also when it comes back.
bool CondoEditor::isTap(const MouseEvent& event) {
    const double reach = stageGlobal()->fingerSize() / kTapsInFinger;
    if (pickedUpAt_ && (event.stagePosition() - *pickedUpAt_).length() >= reach) pickedUpAt_ = std::nullopt;
    return pickedUpAt_.has_value();
}

// A finger holds a piece as long as it rests on the room. Having no keys, it turns one by a tap. The tap that chose a
// piece in the inventory doesn't count.
void CondoEditor::onMouseUp(MouseEvent& event) {
    if (!std::exchange(fingerHolds_, false) || !placingFurniture_ || exitEditMode_) return;
    if (isTap(event)) {
        for (int views = placingFurniture_->getNumViews(); views > 0; --views) {
            turn(false);
            if (canPlace(*placingFurniture_)) break;
        }
    }
    if (!canPlace(*placingFurniture_) && !findPlaceNearFinger()) return;
    putDown();
}

// No click follows when the pointer was lifted elsewhere, as over a bar.
void CondoEditor::onPressOver() {
    releaseTimer_ = make<Timer>(1, 1, Listener(this, [this](Event&) {
                                    if (std::exchange(fingerHolds_, false)) putDownInSight();
                                    if (exitEditMode_) endEdit();
                                }));
    releaseTimer_->start();
}

// The piece stays where it is, and its size goes with the fingers, by whole steps.
void CondoEditor::onPinch(PinchEvent& event) {
    if (!placingFurniture_) return;
    pickedUpAt_ = std::nullopt;
    if (!std::exchange(fPinches_, true)) pinched_ = 0;
    pinched_ += placingFurniture_->getScale() * (event.scale() - 1);
    const double change = std::trunc(pinched_ / kScaleStep) * kScaleStep;
    if (change == 0) return;
    scale(change);
    pinched_ -= change;
}

// The piece hangs at the pointer by the point that was pressed.
void CondoEditor::holdAt(Point pointer) {
    const FurnitureObject& piece = *placingFurniture_;
    dragOffset_ = {};
    if (dynamic_cast<const DecalFurnitureObject*>(&piece)) return;
    const Point at = piece.parent()->globalToLocal(pointer);
    dragOffset_ = {double(int(at.x - piece.x())), double(int(at.y - piece.y()))};
}

void CondoEditor::pickUp(const Ref<FurnitureObject>& piece, MouseEvent& event) {
    pickedUpAt_ = event.stagePosition();
    stoodAt_ = {piece->getPosition(), piece->getView()};
    fingerHolds_ = fByFinger();
    fPinches_ = false;
    if (dynamic_cast<DoorBehavior*>(piece->getBehavior())) piece->setState(0);
    updateWalkableArea(*piece, true);
    hold(*piece);
    holdAt(event.stagePosition());
    report(CondoEditorEvent::EDIT_BEGIN);
    startEditTimer_ = make<Timer>(kFirstHighlight, 1, Listener(this, [this](Event&) {
                                      if (placingFurniture_ && !exitEditMode_) setPlacingTransform();
                                  }));
    startEditTimer_->start();
    JukeboxInterface::enable(false);
    event.stopPropagation();
}

// A finger that taps a button over the room leaves the piece where it shows.
void CondoEditor::onMouseMove(MouseEvent& event) {
    if (!placingFurniture_ || (fByFinger() && (!fingerHolds_ || fPinches_ || isTap(event)))) return;
    updatePlacingPosition(isFree_ && event.shiftKey());
    updateAutoScroll();
}

void CondoEditor::updateAutoScroll() {
    const Container& stage = *stage2d();
    const Rect window = SpriteStage2d::window();
    const bool fEdge = std::min(stage.mouseX() - window.x, window.right() - stage.mouseX()) < kScrollThreshold;
    const bool fScrolls = fEdge && stage.mouseY() > kScrollBelow;
    const Position& at = placingFurniture_->getPosition();
    worldInterface_->scroll(at, fScrolls ? kScrollThreshold : kNoScroll, fScrolls ? kScrollSpeed : 0);
    if (fScrolls) EnterFrameHelper::addListener({this, &CondoEditor::onEnterFrame}, false);
}

void CondoEditor::onEnterFrame() {
    if (!placingFurniture_ || !placingFurniture_->parent()) return;
    const double x = SpriteStage2d::mapCoordToLocal(placingFurniture_->parent(), {}).x;
    if (std::exchange(lastX_, double(int(x))) == double(int(x))) {
        return EnterFrameHelper::removeListener({this, &CondoEditor::onEnterFrame}, false);
    }
    updateAutoScroll();
}

// --- whether it may stay ---

void CondoEditor::setPlacingTransform() {
    const bool fGood = canPlace(*placingFurniture_);
    placingFurniture_->setColorTransform(fGood ? kPlacingColorTransform : kRedTintColorTransform);
    if (placingFurniture_->filters().empty()) FilterHelper::setFiltersFor(placingFurniture_, {kGlow});
}

// What stood on a table that moves away falls.
void CondoEditor::leaveBehind(const FurnitureObject& carrier) {
    for (const auto& top : pieces()) {
        if (!top->parent() || top == &carrier || top->getStackedOn() != &carrier || top->isOnTopOf(carrier)) continue;
        top->setStackedOn(nullptr);
        if (top == placingFurniture_) continue;
        top->moveTo(0);
        report(CondoEditorEvent::CHANGED, top);
    }
}

void CondoEditor::liftWhatStandsOn(const FurnitureObject& carrier) {
    for (const auto& top : pieces()) {
        if (!top->parent() || top->getStackedOn() != &carrier) continue;
        top->setPosition(Position(top->getPosition().a, top->getPosition().b, carrier.getTop()));
    }
}

// The piece goes up onto a table, or down from the one that it has left. Done: the rest need not be looked at.
bool CondoEditor::climbOrFall(FurnitureObject& piece, bool& fDone) {
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point seen = camera.getScreenCoords(piece.getPosition()) - camera.getFocalPoint();
    for (const auto& carrier : pieces()) {
        if (!carrier->parent() || carrier == &piece || carrier->getPlacement() != FurnitureObject::kStackBottom)
            continue;
        const bool fOn = piece.isOnTopOf(*carrier, true);
        if (!fOn && piece.getStackedOn() != carrier.get()) continue;
        const int top = fOn ? carrier->getTop() : 0;
        piece.setStackedOn(fOn ? carrier.get() : nullptr);
        const Position there = camera.get3DPositionForC(seen.x, seen.y, top);
        piece.setPosition(fOn || isFree_ ? there : heldInside(piece, there));  // the floor may end before it
        fDone = true;
        return fOn;
    }
    return false;
}

bool CondoEditor::canPlace(FurnitureObject& piece) {
    if (auto* decal = dynamic_cast<DecalFurnitureObject*>(&piece)) return isFree_ || decal->isWithinPlane();
    const bool fCarrier = piece.getPlacement() == FurnitureObject::kStackBottom;
    if (fCarrier) leaveBehind(piece);
    if (piece.getPlacement() == FurnitureObject::kStackTop) {
        bool fDone = false;
        const bool fClimbed = climbOrFall(piece, fDone);
        if (fDone) return fClimbed;
    }
    if (isFree_) return true;
    for (const auto& other : pieces()) {
        if (!other->parent() || other == &piece || (fCarrier && other->getStackedOn() == &piece)) continue;
        if (other->intersects(piece)) return false;
    }
    const bool fWall = piece.getPlacement() == FurnitureObject::kStackWall;
    return fWall || piece.getPosition().c == 0 || piece.getStackedOn();
}

// --- putting down ---

void CondoEditor::putDown() {
    listenToMoves(false);
    updateWalkableArea(*placingFurniture_, false);
    placingFurniture_->setFilters({});
    placingFurniture_->setColorTransform({});
    report(CondoEditorEvent::CHANGED, placingFurniture_);
    exitEditMode_ = true;
}

void CondoEditor::onMouseClick(MouseEvent& event) {
    if (!placingFurniture_) return;
    event.stopImmediatePropagation();
    if (exitEditMode_) endEdit();
}

void CondoEditor::endEdit() {
    const Ref<FurnitureObject> piece = placingFurniture_;
    exitEditMode_ = false;
    if (!editMode_) worldInterface_->enableMouse(true);
    JukeboxInterface::enable(true);
    report(CondoEditorEvent::EDIT_END);
    piece->setFilters({});
    placingFurniture_ = nullptr;
    updateFurnitureCursor();
    for (const auto& other : pieces()) other->setTouchable(true);
}

void CondoEditor::remove() {
    const Ref<FurnitureObject> piece = placingFurniture_;
    if (!piece) return;
    const FString lost = piece->lostWhenPutAway();
    if (!lost.length()) return putAway(piece);
    letGo();
    ask(LS("condo.putaway"), lost, {this, [this, piece] { putAway(piece); }}, piece.get());
}

void CondoEditor::putAway(const Ref<FurnitureObject>& piece) {
    if (!piece->parent()) return;
    removeFurniture(piece);
    dropWhatHangs();
    if (!editMode_) worldInterface_->enableMouse(true);
    report(CondoEditorEvent::EDIT_END);
}

// By finger the piece seems to stand there already. With a mouse it hangs behind whatever he points at.
void CondoEditor::putDownInSight() {
    if (!placingFurniture_ || !fByFinger() || !canPlace(*placingFurniture_)) return;
    putDown();
    endEdit();
}

void CondoEditor::letGo() {
    putDownInSight();
    const Ref<FurnitureObject> piece = placingFurniture_;
    if (!piece) return;
    if (!stoodAt_ || !piece->lostWhenPutAway().length()) {
        removeFurniture(piece);
        return dropWhatHangs();
    }
    piece->rotateTo(stoodAt_->second);
    piece->setPosition(stoodAt_->first);
    putDown();
    endEdit();
}

// --- keys ---

void CondoEditor::onKeyDown(KeyboardEvent& event) {
    if (SpriteStage2d::focus()) return;  // somebody writes
    const double now = Clock::now();
    const bool fTurn = event.keyCode() == key::Left || event.keyCode() == key::Right;
    if (fTurn && now - lastKeyTime_ < kBetweenTurns) return;
    lastKeyTime_ = now;
    switch (event.keyCode()) {
        case key::Left:
        case key::Right:
            return turn(event.keyCode() == key::Left);
        case key::Up:
            return scale(kScaleStep);
        case key::Down:
            return scale(-kScaleStep);
        case key::Delete:
            return remove();
    }
}

void CondoEditor::turn(bool fLeft) {
    if (!placingFurniture_ || placingFurniture_->getNumViews() < 2) return;
    FurnitureObject& piece = *placingFurniture_;
    const bool fDecal = dynamic_cast<DecalFurnitureObject*>(&piece);
    if (!fDecal && piece.getPlacement() == FurnitureObject::kStackWall) return;  // its wall turns it
    fLeft ? piece.rotateLeft() : piece.rotateRight();
    if (!fByFinger()) return updatePlacingPosition();
    // A finger turns it where it stands; only a wall pushes it aside.
    if (!fDecal && !isFree_) piece.setPosition(heldInside(piece, piece.getPosition()));
    setPlacingTransform();
}

// Then these keys scroll what lies there.
bool CondoEditor::isCovered() const {
    const auto open = Escape::open(*stageGlobal());
    const auto* uppermost = open.empty() ? nullptr : dynamic_cast<Container*>(open.front());
    return uppermost && !uppermost->contains(&uiParent_);
}

void CondoEditor::scale(double by) {
    if (placingFurniture_) {
        placingFurniture_->adjustScale(by);
        liftWhatStandsOn(*placingFurniture_);
        if (!exitEditMode_) setPlacingTransform();  // it may fit no longer
        return;
    }
    const Ref<TextureFurnitureObject> texture = selectedTexture_.lock();
    if (!texture || isCovered()) return;
    texture->adjustScale(by);
    report(CondoEditorEvent::CHANGED, texture);
}

}  // namespace zantalia
