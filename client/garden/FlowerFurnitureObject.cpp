/*
 * Keeps a garden flower's picture, hit area and words in step with its looks. The manager sets
 * looks and words and calls drawFlower(), which skips the work when nothing visible has changed
 * and otherwise puts a fresh bitmap into holder_ and fits hit_ around it. The behaviour turns a
 * click into the question whether to pick the flower, or into a tooltip; on yes, the manager
 * removes it. Without a manager there are no pieces and nothing is painted.
 */
#include "client/garden/FlowerFurnitureObject.h"

#include <cmath>

#include "client/boot/Plat.h"
#include "client/condo/Condo.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/garden/FlowerFactory.h"
#include "client/garden/FlowerManager.h"
#include "client/garden/Hatchling.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ToolTip.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr double kWindExtent = 10;  // degrees
static constexpr double kBoxHeight = 100;
static constexpr double kVisibleGrowth = 0.01;

FlowerFurnitureObject::FlowerFurnitureObject(std::string url) : FurnitureObject(std::move(url)) {
    // Chosen once, so that a flower keeps its bend from one painting to the next.
    look.lean = Chance::between(-kWindExtent, kWindExtent);
}

void FlowerFurnitureObject::readFromXML(const Xml& description, const Ref<WorldClientInterface>& world) {
    FurnitureObject::readFromXML(description, world);
    setBehavior(make<FlowerBehavior>(), world);
    holder_ = addChild(make<Sprite>());
    holder_->setScale(kScale);
    hit_ = addChild(make<Sprite>());
    hit_->setVisible(false);
    setHitArea(hit_);
    // Lets the flower be hit before it has its first picture.
    updateHitArea();
}

// Ignores what it is given: how large a flower looks follows from its growth.
void FlowerFurnitureObject::setScale(double) { FurnitureObject::setScale(1); }

void FlowerFurnitureObject::deleteExtraViews(double delay) {
    const Ref<BoundingBox>& box = getBoundingBox();
    if (!box->getElements().empty()) {
        const BoundingBoxElement& first = *box->getElements()[0];
        // Taken out before clear() lets go of the element they come from.
        const Position low = first.getMinUnscaled(), high = first.getMaxUnscaled();
        const double scale = first.getScale();
        box->clear();
        // Keeps the ground of the first element but makes it 100 high; further elements are
        // dropped.
        box->add(make<BoundingBoxElement>(low, Position(high.a, high.b, kBoxHeight), scale));
        updateBoundingBox();
    }
    FurnitureObject::deleteExtraViews(delay);
}

void FlowerFurnitureObject::setManager(FlowerManager* manager) { manager_ = manager; }
FlowerManager* FlowerFurnitureObject::getManager() const { return manager_.get(); }

// --- looks ---

bool FlowerFurnitureObject::isAlike(const FlowerLook& one, const FlowerLook& other) {
    // Heights of 0.5 and 0.505 count as the same, 0.5 and 0.52 don't. The type and the lean are
    // not compared, so a change in them alone brings no new picture.
    const auto near = [](double a, double b) { return std::abs(a - b) < kVisibleGrowth; };
    return one.code == other.code && one.growth == other.growth && near(one.hPct, other.hPct) &&
           near(one.statePct, other.statePct);
}

// From 0 to 3. The factory doesn't drop pieces, so for the same code the number can't fall, and a
// higher one means there is something new to show.
int FlowerFurnitureObject::countPieces() const {
    if (!getManager()) return 0;
    const FlowerFactory& factory = *getManager()->getFactory();
    const auto has = [&](FlowerFactory::Kind kind, const std::optional<std::string>& path) {
        return path && factory.getOriginal(kind, *path) ? 1 : 0;
    };
    return has(FlowerFactory::BUD, FlowerCode::getBudFromType(look.type)) +
           has(FlowerFactory::LEAF, FlowerCode::getLeafHeadFromCode(look.code)) +
           has(FlowerFactory::HEAD, FlowerCode::getFlowerHeadFromCode(look.code));
}

bool FlowerFurnitureObject::hasNewPieces() const { return countPieces() != paintedPieces_; }

void FlowerFurnitureObject::drawFlower() {
    const int pieces = countPieces();
    // FLOW3 gets new random angles with each drawing, so painting it at each call is what makes it
    // sway.
    const bool fSways = FlowerCode::getDrawingAlgoFromCode(look.code) == FlowerCode::FLOW3;
    // Compares with the looks last painted, not with those last set, so that small steps add up
    // until they show.
    if (!fSways && painted_ && paintedPieces_ == pieces && isAlike(*painted_, look)) return;
    painted_ = look;
    paintedPieces_ = pieces;
    holder_->removeChildren();
    if (!getManager()) return;
    if (const Ref<Bitmap> flower = FlowerDrawing(look, *getManager()->getFactory()).paint()) holder_->addChild(flower);
    updateHitArea();
}

// Its box is thinner than a finger.
void FlowerFurnitureObject::updateHitArea() {
    constexpr double kLeast = 50;
    // hit_ lies beside holder_, not in it, so the picture's bounds are first brought into the
    // flower's own coordinates.
    Rect area = holder_->matrix() * holder_->localBounds();
    // Covers at least -25 to 25 across and -50 to 5 down; a larger picture widens it.
    area = area.united({-kLeast / 2, -kLeast, kLeast, kLeast + 5});
    hit_->graphics().clear();
    DrawUtils::fillRect(hit_->graphics(), area.x, area.y, area.width, area.height, 0);
}

// --- words ---

void FlowerFurnitureObject::setToolTipText(double elapsed, double duration, double untilBloom) {
    // In the order of Growth, whose value is the index below.
    static constexpr const char* kNames[] = {"sprout", "leaf", "bud", "bloom", "wither", "dead"};
    const auto timeLeft = [&](double until) {
        // Here elapsed is in milliseconds, until in seconds and the result in minutes, rounded up:
        // 3600 and 3030000 leave 570 seconds, so 10 minutes. Time that has run out gives 0, as a
        // negative number must not become unsigned.
        return Hatchling::formatDuration(unsigned(std::max(0.0, std::ceil((until - elapsed / 1000) / 60)))).toString();
    };
    if (look.growth >= Growth::Wither) {
        stateText_ = LS("condo.flower.withered").toString();
    } else if (look.growth == Growth::Bloom) {
        // update() sets flowersInBloom after it has been through all flowers, so this is the
        // number from the update before.
        stateText_ = LS("condo.flower.blooms", FlowerManager::flowersInBloom, timeLeft(duration)).toString();
    } else {
        stateText_ = LS("condo.flower.grows", timeLeft(untilBloom)).toString();
    }
    toolTipText_ = stateText_;
    if (look.growth >= Growth::Wither && manager_ && manager_->isMyCondo())
        toolTipText_ += "\n" + LS("condo.flower.pick").toString();
    toolTipText_ += "\n" + LS(std::string("condo.flower.") + kNames[int(look.growth)]).toString();
}

// A seed goes back to its bag.
FString FlowerFurnitureObject::lostWhenPutAway() const {
    return manager_ ? FString(LS("quickshop.dialog_flower.remove")) : FString();
}

void FlowerFurnitureObject::pickFlower() {
    const auto pick = [this](EventDlbClick&) {
        // The garden may go while the dialog is open, so the manager is looked up again when the
        // answer comes.
        if (manager_) manager_->removeFlower(*this);
    };
    DialogRows question{LS("quickshop.dialog_flower.remove")};
    // An owner's tap leads here and not to the tooltip, so the question also tells the flower's
    // state.
    if (Plat::current().fSupportsTouchInput()) question = {FS(stateText_), 10, LS("quickshop.dialog_flower.remove")};
    make<DialogMessageBox>(
        LS("quickshop.dialog_flower.pick"), question,
        DialogBase2::Dlbs{make<Dlb>(LS("dialog.button_yes"), Dlb::Function(this, pick)), DialogBase2::createDlbNo()})
        ->showFor(*this);
}

// --- what it does ---

FlowerBehavior::~FlowerBehavior() = default;

void FlowerBehavior::init(FurnitureObject* object, const Ref<WorldClientInterface>&) {
    // The cast isn't checked, so this behaviour must be given to flowers alone.
    flower_ = static_cast<FlowerFurnitureObject*>(object);
}

void FlowerBehavior::onPlaced(bool) {
    flower_->listen("click", this, &FlowerBehavior::onClick);
    flower_->listen("rollOver", this, &FlowerBehavior::onRollOver);
}

// Whoever moves flowers, or asks what one is, doesn't pick them.
void FlowerBehavior::onClick(MouseEvent& event) {
    const FlowerManager* manager = flower_->getManager();
    // Returns before stopPropagation(), so that the click still reaches others.
    if (event.shiftKey() || event.ctrlKey() || !manager || !manager->isAtRest()) return;
    event.stopPropagation();
    if (tip_) tip_->hide();
    manager->isMyCondo() ? flower_->pickFlower() : onRollOver();
}

void FlowerBehavior::onRollOver() {
    // Empty until the manager has first worked out the flower's growth.
    if (flower_->getToolTipText().empty()) return;
    if (!tip_) tip_ = make<ToolTip>(stage2d());
    tip_->show(
        flower_.get(), stage2d()->mouseX(), stage2d()->mouseY(), FS(flower_->getToolTipText()), ToolTip::kAlignMouse);
}

}  // namespace zantalia
