// Editing by hand: taking a piece, turning it, putting it down.
#include <cmath>

#include "client/condo/CondoEditor.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/Escape.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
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

void CondoEditor::enableEditMode(bool fOn) {
    m_editMode = fOn;
    m_worldInterface->enableMouse(!fOn);
    updateFurnitureCursor();
}

// --- taking ---

void CondoEditor::listenToMoves(bool fOn) {
    if (Ref<DisplayObject> source = m_moveSource.lock()) {
        source->removeEventListener("mouseMove", {this, &CondoEditor::onMouseMove});
    }
    m_moveSource = nullptr;
    EnterFrameHelper::removeListener({this, &CondoEditor::onEnterFrame}, false);
    if (!fOn || !stage2d()) return;
    m_moveSource = stage2d();
    m_moveSource->listen("mouseMove", this, &CondoEditor::onMouseMove);
}

// Nothing else takes the pointer while a piece is in hand.
void CondoEditor::hold(FurnitureObject& piece) {
    piece.endMove();
    m_moves.erase(&piece);  // somebody else had just moved it
    m_placingFurniture = &piece;
    m_worldInterface->enableMouse(false);
    listenToMoves(true);
    piece.setCursor("wrench");
    for (const auto& other : pieces()) other->setTouchable(false);
}

void CondoEditor::take(const Ref<FurnitureObject>& piece) {
    if (m_placingFurniture != piece) letGo();
    m_stoodAt.reset();
    hold(*piece);
    m_dragOffset = {};
    updatePlacingPosition();
    // It hangs by its middle, as large as it is there. What may stand on a table stands where one points.
    const bool fStands = as<DecalFurnitureObject>(piece) || piece->getPlacement() == FurnitureObject::kStackTop;
    if (!fStands && piece->getBoundingBox()) {
        m_dragOffset.y = -int(piece->getBoundingBox()->bounds(piece->parent()).height / 2);
        updatePlacingPosition();
    }
    if (fByFinger()) bringIntoSight();
    // How large a poster or a rug is, its picture tells.
    if (fByFinger() && as<DecalFurnitureObject>(piece)) {
        piece->listen("complete", this, [this, came = piece.get()] {
            if (m_placingFurniture.get() == came && isNewInHand() && !m_fingerHolds) bringIntoSight();
        });
    }
    SpriteStage2d::setFocus(nullptr);
}

void CondoEditor::onMouseDown(MouseEvent& event) {
    if (m_placingFurniture) {
        event.stopPropagation();
        m_pickedUpAt = std::nullopt;
        m_fPinches = false;
        m_fingerHolds = fByFinger();
        if (m_fingerHolds) {
            report(CondoEditorEvent::EDIT_BEGIN);  // somebody may sit on it by now
            if (m_placingFurniture->bounds(nullptr).contains(event.stagePosition())) holdAt(event.stagePosition());
            return updatePlacingPosition();
        }
        if (canPlace(*m_placingFurniture)) putDown();
        return;
    }
    auto* piece = event.targetAs<FurnitureObject>();
    if (!piece) return;
    if (!event.shiftKey() && !m_editMode) return event.stopPropagation();
    const Ref<FurnitureItem> item = getFurnitureItemForObject(piece);
    if (item && item->canEdit()) pickUp(Ref<FurnitureObject>(piece), event);
}

// A finger that has picked up a piece, and only trembles. Once it has gone farther it drags, also when it comes back.
bool CondoEditor::isTap(const MouseEvent& event) {
    const double reach = stageGlobal()->fingerSize() / kTapsInFinger;
    if (m_pickedUpAt && (event.stagePosition() - *m_pickedUpAt).length() >= reach) m_pickedUpAt = std::nullopt;
    return m_pickedUpAt.has_value();
}

// A finger holds a piece as long as it rests on the room. Having no keys, it turns one by a tap. The tap that chose a
// piece in the inventory doesn't count.
void CondoEditor::onMouseUp(MouseEvent& event) {
    if (!std::exchange(m_fingerHolds, false) || !m_placingFurniture || m_exitEditMode) return;
    if (isTap(event)) {
        for (int views = m_placingFurniture->getNumViews(); views > 0; --views) {
            turn(false);
            if (canPlace(*m_placingFurniture)) break;
        }
    }
    if (!canPlace(*m_placingFurniture) && !findPlaceNearFinger()) return;
    putDown();
}

// No click follows when the pointer was lifted elsewhere, as over a bar.
void CondoEditor::onPressOver() {
    m_releaseTimer = make<Timer>(1, 1, Listener(this, [this](Event&) {
                                     if (std::exchange(m_fingerHolds, false)) putDownInSight();
                                     if (m_exitEditMode) endEdit();
                                 }));
    m_releaseTimer->start();
}

// It stays where it is, and its size goes with the fingers, by whole steps.
void CondoEditor::onPinch(PinchEvent& event) {
    if (!m_placingFurniture) return;
    m_pickedUpAt = std::nullopt;
    if (!std::exchange(m_fPinches, true)) m_pinched = 0;
    m_pinched += m_placingFurniture->getScale() * (event.scale() - 1);
    const double change = std::trunc(m_pinched / kScaleStep) * kScaleStep;
    if (change == 0) return;
    scale(change);
    m_pinched -= change;
}

// It hangs at the pointer by what that is on.
void CondoEditor::holdAt(Point pointer) {
    const FurnitureObject& piece = *m_placingFurniture;
    m_dragOffset = {};
    if (dynamic_cast<const DecalFurnitureObject*>(&piece)) return;
    const Point at = piece.parent()->globalToLocal(pointer);
    m_dragOffset = {double(int(at.x - piece.x())), double(int(at.y - piece.y()))};
}

void CondoEditor::pickUp(const Ref<FurnitureObject>& piece, MouseEvent& event) {
    m_pickedUpAt = event.stagePosition();
    m_stoodAt = {piece->getPosition(), piece->getView()};
    m_fingerHolds = fByFinger();
    m_fPinches = false;
    if (dynamic_cast<DoorBehavior*>(piece->getBehavior())) piece->setState(0);
    updateWalkableArea(*piece, true);
    hold(*piece);
    holdAt(event.stagePosition());
    report(CondoEditorEvent::EDIT_BEGIN);
    m_startEditTimer = make<Timer>(kFirstHighlight, 1, Listener(this, [this](Event&) {
                                       if (m_placingFurniture && !m_exitEditMode) setPlacingTransform();
                                   }));
    m_startEditTimer->start();
    JukeboxInterface::enable(false);
    event.stopPropagation();
}

// A finger that taps a button over the room leaves the piece where it shows.
void CondoEditor::onMouseMove(MouseEvent& event) {
    if (!m_placingFurniture || (fByFinger() && (!m_fingerHolds || m_fPinches || isTap(event)))) return;
    updatePlacingPosition(m_isFree && event.shiftKey());
    updateAutoScroll();
}

void CondoEditor::updateAutoScroll() {
    const Container& stage = *stage2d();
    const Rect window = SpriteStage2d::window();
    const bool fEdge = std::min(stage.mouseX() - window.x, window.right() - stage.mouseX()) < kScrollThreshold;
    const bool fScrolls = fEdge && stage.mouseY() > kScrollBelow;
    const Position& at = m_placingFurniture->getPosition();
    m_worldInterface->scroll(at, fScrolls ? kScrollThreshold : kNoScroll, fScrolls ? kScrollSpeed : 0);
    if (fScrolls) EnterFrameHelper::addListener({this, &CondoEditor::onEnterFrame}, false);
}

void CondoEditor::onEnterFrame() {
    if (!m_placingFurniture || !m_placingFurniture->parent()) return;
    const double x = SpriteStage2d::mapCoordToLocal(m_placingFurniture->parent(), {}).x;
    if (std::exchange(m_lastX, double(int(x))) == double(int(x))) {
        return EnterFrameHelper::removeListener({this, &CondoEditor::onEnterFrame}, false);
    }
    updateAutoScroll();
}

// --- whether it may stay ---

void CondoEditor::setPlacingTransform() {
    const bool fGood = canPlace(*m_placingFurniture);
    m_placingFurniture->setColorTransform(fGood ? kPlacingColorTransform : kRedTintColorTransform);
    if (m_placingFurniture->filters().empty()) FilterHelper::setFiltersFor(m_placingFurniture, {kGlow});
}

// What stood on a table that moves away falls.
void CondoEditor::leaveBehind(const FurnitureObject& carrier) {
    for (const auto& top : pieces()) {
        if (!top->parent() || top == &carrier || top->getStackedOn() != &carrier || top->isOnTopOf(carrier)) continue;
        top->setStackedOn(nullptr);
        if (top == m_placingFurniture) continue;
        top->moveTo(0);
        report(CondoEditorEvent::CHANGED, top);
    }
}

void CondoEditor::liftWhatStandsOn(const FurnitureObject& carrier) {
    for (const auto& top : pieces()) {
        if (!top->parent() || top->getStackedOn() != &carrier) continue;
        top->setPosition(Position(top->getPosition().m_a, top->getPosition().m_b, carrier.getTop()));
    }
}

// Up onto a table, or down from the one that it has left. Done: the rest need not be looked at.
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
        piece.setPosition(fOn || m_isFree ? there : heldInside(piece, there));  // the floor may end before it
        fDone = true;
        return fOn;
    }
    return false;
}

bool CondoEditor::canPlace(FurnitureObject& piece) {
    if (auto* decal = dynamic_cast<DecalFurnitureObject*>(&piece)) return m_isFree || decal->isWithinPlane();
    const bool fCarrier = piece.getPlacement() == FurnitureObject::kStackBottom;
    if (fCarrier) leaveBehind(piece);
    if (piece.getPlacement() == FurnitureObject::kStackTop) {
        bool fDone = false;
        const bool fClimbed = climbOrFall(piece, fDone);
        if (fDone) return fClimbed;
    }
    if (m_isFree) return true;
    for (const auto& other : pieces()) {
        if (!other->parent() || other == &piece || (fCarrier && other->getStackedOn() == &piece)) continue;
        if (other->intersects(piece)) return false;
    }
    const bool fWall = piece.getPlacement() == FurnitureObject::kStackWall;
    return fWall || piece.getPosition().m_c == 0 || piece.getStackedOn();
}

// --- putting down ---

void CondoEditor::putDown() {
    listenToMoves(false);
    updateWalkableArea(*m_placingFurniture, false);
    m_placingFurniture->setFilters({});
    m_placingFurniture->setColorTransform({});
    report(CondoEditorEvent::CHANGED, m_placingFurniture);
    m_exitEditMode = true;
}

void CondoEditor::onMouseClick(MouseEvent& event) {
    if (!m_placingFurniture) return;
    event.stopImmediatePropagation();
    if (m_exitEditMode) endEdit();
}

void CondoEditor::endEdit() {
    const Ref<FurnitureObject> piece = m_placingFurniture;
    m_exitEditMode = false;
    if (!m_editMode) m_worldInterface->enableMouse(true);
    JukeboxInterface::enable(true);
    report(CondoEditorEvent::EDIT_END);
    piece->setFilters({});
    m_placingFurniture = nullptr;
    updateFurnitureCursor();
    for (const auto& other : pieces()) other->setTouchable(true);
}

void CondoEditor::remove() {
    const Ref<FurnitureObject> piece = m_placingFurniture;
    if (!piece) return;
    const FString lost = piece->lostWhenPutAway();
    if (!lost.length()) return putAway(piece);
    letGo();
    ask(LS("condo.putaway"), lost, {this, [this, piece] { putAway(piece); }});
}

void CondoEditor::putAway(const Ref<FurnitureObject>& piece) {
    if (!piece->parent()) return;
    removeFurniture(piece);
    dropWhatHangs();
    if (!m_editMode) m_worldInterface->enableMouse(true);
    report(CondoEditorEvent::EDIT_END);
}

// By finger it seems to stand there already. With a mouse it hangs behind whatever he points at.
void CondoEditor::putDownInSight() {
    if (!m_placingFurniture || !fByFinger() || !canPlace(*m_placingFurniture)) return;
    putDown();
    endEdit();
}

void CondoEditor::letGo() {
    putDownInSight();
    const Ref<FurnitureObject> piece = m_placingFurniture;
    if (!piece) return;
    if (!m_stoodAt || !piece->lostWhenPutAway().length()) {
        removeFurniture(piece);
        return dropWhatHangs();
    }
    piece->rotateTo(m_stoodAt->second);
    piece->setPosition(m_stoodAt->first);
    putDown();
    endEdit();
}

// --- keys ---

void CondoEditor::onKeyDown(KeyboardEvent& event) {
    if (SpriteStage2d::focus()) return;  // somebody writes
    const double now = Clock::now();
    const bool fTurn = event.keyCode() == key::Left || event.keyCode() == key::Right;
    if (fTurn && now - m_lastKeyTime < kBetweenTurns) return;
    m_lastKeyTime = now;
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
    if (!m_placingFurniture || m_placingFurniture->getNumViews() < 2) return;
    FurnitureObject& piece = *m_placingFurniture;
    const bool fDecal = dynamic_cast<DecalFurnitureObject*>(&piece);
    if (!fDecal && piece.getPlacement() == FurnitureObject::kStackWall) return;  // its wall turns it
    fLeft ? piece.rotateLeft() : piece.rotateRight();
    if (!fByFinger()) return updatePlacingPosition();
    // A finger turns it where it stands; only a wall pushes it aside.
    if (!fDecal && !m_isFree) piece.setPosition(heldInside(piece, piece.getPosition()));
    setPlacingTransform();
}

// Then these keys scroll what lies there.
bool CondoEditor::isCovered() const {
    const auto open = Escape::open(*stageGlobal());
    const auto* uppermost = open.empty() ? nullptr : dynamic_cast<Container*>(open.front());
    return uppermost && !uppermost->contains(&m_uiParent);
}

void CondoEditor::scale(double by) {
    if (m_placingFurniture) {
        m_placingFurniture->adjustScale(by);
        liftWhatStandsOn(*m_placingFurniture);
        if (!m_exitEditMode) setPlacingTransform();  // it may fit no longer
        return;
    }
    const Ref<TextureFurnitureObject> texture = m_selectedTexture.lock();
    if (!texture || isCovered()) return;
    texture->adjustScale(by);
    report(CondoEditorEvent::CHANGED, texture);
}

}  // namespace zantalia
