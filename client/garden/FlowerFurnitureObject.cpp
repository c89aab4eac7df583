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
    look.lean = Chance::between(-kWindExtent, kWindExtent);
}

void FlowerFurnitureObject::readFromXML(const Xml& description, const Ref<WorldClientInterface>& world) {
    FurnitureObject::readFromXML(description, world);
    setBehavior(make<FlowerBehavior>(), world);
    m_holder = addChild(make<Sprite>());
    m_holder->setScale(kScale);
    m_hit = addChild(make<Sprite>());
    m_hit->setVisible(false);
    setHitArea(m_hit);
    updateHitArea();
}

void FlowerFurnitureObject::setScale(double) { FurnitureObject::setScale(1); }

void FlowerFurnitureObject::deleteExtraViews(double delay) {
    const Ref<BoundingBox>& box = getBoundingBox();
    if (!box->getElements().empty()) {
        const BoundingBoxElement& first = *box->getElements()[0];
        const Position low = first.getMinUnscaled(), high = first.getMaxUnscaled();
        const double scale = first.getScale();
        box->clear();
        box->add(make<BoundingBoxElement>(low, Position(high.m_a, high.m_b, kBoxHeight), scale));
        updateBoundingBox();
    }
    FurnitureObject::deleteExtraViews(delay);
}

void FlowerFurnitureObject::setManager(FlowerManager* manager) { m_manager = manager; }
FlowerManager* FlowerFurnitureObject::getManager() const { return m_manager.get(); }

// --- looks ---

bool FlowerFurnitureObject::isAlike(const FlowerLook& one, const FlowerLook& other) {
    const auto near = [](double a, double b) { return std::abs(a - b) < kVisibleGrowth; };
    return one.code == other.code && one.growth == other.growth && near(one.hPct, other.hPct) &&
           near(one.statePct, other.statePct);
}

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

bool FlowerFurnitureObject::hasNewPieces() const { return countPieces() != m_paintedPieces; }

void FlowerFurnitureObject::drawFlower() {
    const int pieces = countPieces();
    const bool fSways = FlowerCode::getDrawingAlgoFromCode(look.code) == FlowerCode::FLOW3;
    if (!fSways && m_painted && m_paintedPieces == pieces && isAlike(*m_painted, look)) return;
    m_painted = look;
    m_paintedPieces = pieces;
    m_holder->removeChildren();
    if (!getManager()) return;
    if (const Ref<Bitmap> flower = FlowerDrawing(look, *getManager()->getFactory()).paint()) m_holder->addChild(flower);
    updateHitArea();
}

// Its box is thinner than a finger.
void FlowerFurnitureObject::updateHitArea() {
    constexpr double kLeast = 50;
    Rect area = m_holder->matrix() * m_holder->localBounds();
    area = area.united({-kLeast / 2, -kLeast, kLeast, kLeast + 5});
    m_hit->graphics().clear();
    DrawUtils::fillRect(m_hit->graphics(), area.x, area.y, area.width, area.height, 0);
}

// --- words ---

void FlowerFurnitureObject::setToolTipText(double elapsed, double duration, double untilBloom) {
    static constexpr const char* kNames[] = {"sprout", "leaf", "bud", "bloom", "wither", "dead"};
    const auto timeLeft = [&](double until) {
        return Hatchling::formatDuration(unsigned(std::max(0.0, std::ceil((until - elapsed / 1000) / 60)))).toString();
    };
    if (look.growth >= Growth::Wither) {
        m_stateText = LS("condo.flower.withered").toString();
    } else if (look.growth == Growth::Bloom) {
        m_stateText = LS("condo.flower.blooms", FlowerManager::flowersInBloom, timeLeft(duration)).toString();
    } else {
        m_stateText = LS("condo.flower.grows", timeLeft(untilBloom)).toString();
    }
    m_toolTipText = m_stateText;
    if (look.growth >= Growth::Wither && m_manager && m_manager->isMyCondo())
        m_toolTipText += "\n" + LS("condo.flower.pick").toString();
    m_toolTipText += "\n" + LS(std::string("condo.flower.") + kNames[int(look.growth)]).toString();
}

// A seed goes back to its bag.
FString FlowerFurnitureObject::lostWhenPutAway() const {
    return m_manager ? FString(LS("quickshop.dialog_flower.remove")) : FString();
}

void FlowerFurnitureObject::pickFlower() {
    const auto pick = [this](EventDlbClick&) {
        if (m_manager) m_manager->removeFlower(*this);
    };
    DialogRows question{LS("quickshop.dialog_flower.remove")};
    if (Plat::current().fSupportsTouchInput()) question = {FS(m_stateText), 10, LS("quickshop.dialog_flower.remove")};
    make<DialogMessageBox>(
        LS("quickshop.dialog_flower.pick"), question,
        DialogBase2::Dlbs{make<Dlb>(LS("dialog.button_yes"), Dlb::Function(this, pick)), DialogBase2::createDlbNo()})
        ->showModal();
}

// --- what it does ---

FlowerBehavior::~FlowerBehavior() = default;

void FlowerBehavior::init(FurnitureObject* object, const Ref<WorldClientInterface>&) {
    m_flower = static_cast<FlowerFurnitureObject*>(object);
}

void FlowerBehavior::onPlaced(bool) {
    m_flower->listen("click", this, &FlowerBehavior::onClick);
    m_flower->listen("rollOver", this, &FlowerBehavior::onRollOver);
}

// Whoever moves flowers, or asks what one is, doesn't pick them.
void FlowerBehavior::onClick(MouseEvent& event) {
    const FlowerManager* manager = m_flower->getManager();
    if (event.shiftKey() || event.ctrlKey() || !manager || !manager->isAtRest()) return;
    event.stopPropagation();
    if (m_tip) m_tip->hide();
    manager->isMyCondo() ? m_flower->pickFlower() : onRollOver();
}

void FlowerBehavior::onRollOver() {
    if (m_flower->getToolTipText().empty()) return;
    if (!m_tip) m_tip = make<ToolTip>(stage2d());
    m_tip->show(
        m_flower.get(), stage2d()->mouseX(), stage2d()->mouseY(), FS(m_flower->getToolTipText()), ToolTip::kAlignMouse);
}

}  // namespace zantalia
