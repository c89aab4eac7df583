// How pieces come to the places that their records name.
#include <cmath>

#include "client/condo/CondoEditor.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/PositionTween.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/Room.h"
#include "client/ui/DialogBase2.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr const char* kDecalPlanes[] = {
    "back_wall", "door_wall", "floor", "door_floor", "left_wall", "right_wall", "back_wall"};
static constexpr int kDecalLayer = 3;  // above the light on the walls
static constexpr double kMoveTime = 1000, kFallsAfter = 1000;
// Pieces that hang or stand higher are walked under.
static constexpr double kStepsOver = 50;
static constexpr double kNearTop = 2;  // what is so near to a table's top stands on it

int decalPlaneIndex(const std::string& name) {
    const auto* found = std::ranges::find(kDecalPlanes, name);
    return found == std::end(kDecalPlanes) ? -1 : int(found - kDecalPlanes);
}

bool CondoEditor::isPositionInRoom(const FurnitureItem& item) const {
    return item.a_ >= floor_.left && item.a_ <= floor_.right && item.b_ >= floor_.front && item.b_ <= floor_.back;
}

void CondoEditor::placeFurnitureInRoom(const Ref<FurnitureObject>& piece, const Ref<FurnitureItem>& item, bool fEdit) {
    const auto decal = as<DecalFurnitureObject>(piece);
    const bool fHangs = decal || piece->getPlacement() == FurnitureObject::kStackWall;
    if (!isFree_ && !fEdit && !fHangs && !isPositionInRoom(*item)) {
        Output::trace("Error: invalid item position " + item->getBaseURL());
        return removeFurniture(piece);
    }
    piece->setState(int(item->getState()));
    piece->onPlaced(fEdit);
    bool fMoves = false;
    if (decal) {
        layDecal(*decal, *item);
    } else if (piece->parent() && !fEdit) {
        fMoves = glide(piece, item);
    } else {
        worldInterface_->addItemToRoom(piece, item->getPosition());
        piece->rotateTo(item->getView());
    }
    piece->setScale(piece->kDefaultScale() + item->getScaleAdjust());
    if (auto seats = as<SittableFurnitureObject>(piece); seats && fEdit) assignSeats(*seats, *item);
    if (fMoves) return;
    if (fEdit) {
        take(piece);
        JukeboxInterface::enable(false);
        updateFurnitureCursor();
        return report(CondoEditorEvent::PLACED, piece);
    }
    piece->setPosition(item->getPosition());
    settle(piece);
}

void CondoEditor::settle(const Ref<FurnitureObject>& piece) {
    updateWalkableArea(*piece, false);
    updateStackedItems();
    dropSoon();
    JukeboxInterface::enable(true);
    updateFurnitureCursor();
    report(CondoEditorEvent::PLACED, piece);
}

// Somebody else has moved it: it goes there, and is seen to.
bool CondoEditor::glide(const Ref<FurnitureObject>& piece, const Ref<FurnitureItem>& item) {
    updateWalkableArea(*piece, true);
    const Position target = item->getPosition();
    if (target == piece->getPosition()) {
        piece->rotateTo(item->getView());
        return false;
    }
    piece->endMove();  // it may be falling here, too
    const auto move = moves_[piece.get()] = make<PositionTween>(piece->getPosition(), target, kMoveTime);
    const auto step = [object = piece.get()](const Position& p) { object->setPosition(p); };
    const auto arrived = [this, object = piece.get(), record = Weak<FurnitureItem>(item)] {
        const Ref<FurnitureObject> there(object);
        moves_.erase(object);
        if (record) there->rotateTo(record->getView());
        settle(there);
    };
    move->start({piece.get(), step}, {this, arrived});
    return true;
}

bool CondoEditor::isGliding(const FurnitureObject& piece) const {
    return moves_.contains(const_cast<FurnitureObject*>(&piece));
}

void CondoEditor::layDecal(DecalFurnitureObject& decal, const FurnitureItem& item) {
    const int index = item.getPlaneIndex();
    PlaneObject3D* on = index < int(std::size(kDecalPlanes)) ? plane(kDecalPlanes[index]) : nullptr;
    if (!decal.parent()) worldInterface_->addItemToRoom(Ref<DisplayObject>(&decal), item.getPosition(), kDecalLayer);
    if (on) decal.setPlane(on, index);
    decal.rotateTo(item.getView());
}

void CondoEditor::assignSeats(SittableFurnitureObject& piece, FurnitureItem& item) {
    if (piece.assignSlots() > 0) {
        item.setSlots(piece.getAssignedSlots());
        seatLimitWarningShown_ = false;
        return;
    }
    if (std::exchange(seatLimitWarningShown_, true)) return;
    if (Ref<DisplayObject> before = uiParent_.childByName("popup")) before->removeFromParent();
    auto box = make<DialogMessageBox>(
        LS("condo.nomoreseatstitle"), LS("condo.nomoreseats"), DialogBase2::Dlbs{make<Dlb>(LS("condo.ok"))});
    box->setName("popup");
    box->show(&uiParent_, 500, 300);
}

// --- where people can walk ---

void CondoEditor::updateWalkableArea(const FurnitureObject& piece, bool fFree) {
    const Ref<BoundingBox>& box = piece.getBoundingBox();
    const Position& at = piece.getPosition();
    const bool fHangs = piece.getPlacement() == FurnitureObject::kStackWall;
    if (fHangs || !box || box->getMax().c <= 0 || box->getMin().c + at.c > kStepsOver) return;
    const auto mark = [&](Poly area) {
        area.offset(at.a, at.b);
        worldInterface_->setWalkableAreaPoly(area.getVertices(), fFree);
    };
    const auto& elements = box->getElements();
    if (dynamic_cast<DoorBehavior*>(piece.getBehavior()) && elements.size() == 1) {
        const Rect whole = elements[0]->getFootprintUnrotated();
        for (double x : {whole.x, whole.right() - whole.width / 4}) {  // its posts
            Poly post = Poly::fromRect({x, whole.y, whole.width / 4, whole.height});
            post.rotate(elements[0]->getAngle());
            mark(post);
        }
        return;
    }
    for (auto element = elements.rbegin(); element != elements.rend(); ++element) mark((*element)->getFootprint());
}

// Which piece stands on which is no part of the records. Tables may overlap, and which comes first differs from program
// to program: it stands on the one whose top is nearest.
void CondoEditor::updateStackedItems() {
    const auto all = pieces();
    for (const auto& piece : all) {
        if (piece->getPlacement() != FurnitureObject::kStackTop || piece == placingFurniture_) continue;
        const double height = piece->getPosition().c;
        const auto apart = [&](const Ref<FurnitureObject>& other) {
            const bool fCarries = height > 0 && other->parent() &&
                                  other->getPlacement() == FurnitureObject::kStackBottom && piece->isOnTopOf(*other);
            return fCarries ? std::abs(other->getTop() - height) : INFINITY;
        };
        const auto nearest = std::ranges::min_element(all, {}, apart);
        const FurnitureObject* last = piece->getStackedOn();
        if (std::isfinite(apart(*nearest))) {
            piece->setStackedOn(nearest->get());
        } else if (last && last->parent()) {  // it still has to fall from one that is gone
            piece->setStackedOn(nullptr);
        }
    }
}

void CondoEditor::dropSoon() {
    if (fallSoon_) fallSoon_->cancel();  // what carries it may come next
    fallSoon_ = Delayer::call(kFallsAfter, {this, &CondoEditor::dropWhatHangs});
}

// Perhaps nobody was here when the table went. What has fallen for a guest stands on its table again once there is one:
// the record of what he may not move stays as it was.
void CondoEditor::dropWhatHangs() {
    if (isFree_ || !moves_.empty() || !furnitureFactory_) return;
    const bool fComplete = furnitureFactory_->hasMadeAll();
    const auto all = pieces();
    for (const auto& piece : all) {
        const Ref<FurnitureItem> item = getFurnitureItemForObject(piece.get());
        if (piece->getPlacement() != FurnitureObject::kStackTop || !item || item->c_ <= 0) continue;
        const double height = piece->getGoal().c;
        const FurnitureObject* below = piece->getStackedOn();
        if (!fComplete && (!below || below->parent())) continue;  // its table may still come
        const bool fStands = below && below->parent() && std::abs(height - below->getTop()) < kNearTop;
        if (fStands || !piece->parent() || piece == placingFurniture_) continue;
        const Position here = piece->getPosition();
        const auto carries = [&](const Ref<FurnitureObject>& other) {
            if (!other->parent() || other->getPlacement() != FurnitureObject::kStackBottom) return false;
            piece->setPosition(Position(here.a, here.b, other->getTop()));
            return piece->isOnTopOf(*other);
        };
        const auto table = std::ranges::find_if(all, carries);
        piece->setPosition(here);
        piece->setStackedOn(table == all.end() ? nullptr : table->get());
        const double goal = table == all.end() ? 0 : (*table)->getTop();
        if (goal == height) continue;
        piece->moveTo(goal);
        report(CondoEditorEvent::CHANGED, piece);
    }
    goneTables_.clear();
}

}  // namespace zantalia
