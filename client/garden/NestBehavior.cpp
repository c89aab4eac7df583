#include "client/garden/NestBehavior.h"

#include <stdexcept>

#include "client/assets/SADLoader.h"
#include "client/condo/CondoInfo.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "client/diag/Output.h"
#include "client/garden/CoinAnimation.h"
#include "client/garden/EggShop.h"
#include "client/garden/NestFurnitureObject.h"
#include "client/garden/Tutorial.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/ToolTip.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFade = 1000;
static constexpr double kEggHeight = 80;  // of the first stage, as nests show it

NestBehavior::NestBehavior() = default;
NestBehavior::~NestBehavior() = default;

void NestBehavior::init(FurnitureObject* object, const Ref<WorldClientInterface>& world) {
    m_nest = static_cast<NestFurnitureObject*>(object);
    m_world = world;
    m_state = -1;
}

void NestBehavior::readFromXML(const Xml& description) {
    const Xml nest = description.child("nest");
    m_level = nest.integer("level");
    m_overlay = nest["overlay"];
    m_coverAt = {nest.number("x", 0), nest.number("y", 0)};
    m_eggAt = {nest.number("eggX", 0), nest.number("eggY", 0)};
    m_soundPlace = nest["sound_place"];
    m_soundUpgrade = nest["sound_upgrade"];
}

void NestBehavior::onPlaced(bool) {
    m_nest->listen("click", this, &NestBehavior::onClick);
    m_nest->listen("rollOver", this, &NestBehavior::showTip);
}

void NestBehavior::onRemoved() {
    hideTip();
    if (!m_nest) return;
    m_nest->removeEventListener("click", {this, &NestBehavior::onClick});
    m_nest->removeEventListener("rollOver", {this, &NestBehavior::showTip});
}

void NestBehavior::playSound(const std::string& what) {
    const std::string name = what == "upgrade" ? m_soundUpgrade : what == "place" ? m_soundPlace : "egg_hatch";
    if (!name.empty()) m_world->playSound(name);
}

void NestBehavior::raise(const char* what) { m_nest->dispatchEvent(HatchlingEvent(what)); }

// The home keeps it.
void NestBehavior::changeState(std::int32_t state) {
    m_state = state;
    m_nest->dispatchEvent(FurnitureEvent(m_nest.get(), state));
}

// --- the leaves ---

bool NestBehavior::isUnprepared() const {
    return m_state == kStateUnprepared || (m_hatchling && m_hatchling->getState() == HatchlingState::kEscaped);
}

void NestBehavior::setState(std::int32_t state) {
    m_state = state;
    if (m_state == kStateUnprepared) dropHatchling();
    if (isUnprepared()) {
        showCover();
    } else if (m_cover && m_cover->parent() && !m_uncovering) {
        prepare();
    }
}

void NestBehavior::showCover() {
    m_nest->stopAnimation(1);
    m_fade = nullptr;
    m_uncovering = false;
    if (m_cover) return placeCover();
    m_cover = make<SADLoader>();
    m_cover->listen("complete", this, [this](Event&) {
        if (isUnprepared()) placeCover();
    });
    m_cover->setPosition(m_coverAt.x, m_coverAt.y);
    const std::string file = m_nest->getURL() + "/" + m_overlay;
    m_cover->load(HelperString::removeDotsFromPath(URLHelper::urlWithVersion(file)));
}

void NestBehavior::placeCover() {
    m_cover->setAlpha(1);
    if (Clip* clip = coverClip()) ClipHelper::stop(clip, 1, true);
    if (m_cover->parent() != m_nest.get()) m_nest->addChild(m_cover);
}

Clip* NestBehavior::coverClip() const {
    auto* movie = m_cover ? dynamic_cast<Clip*>(m_cover->content()) : nullptr;
    auto* clip = movie ? dynamic_cast<Clip*>(movie->childAt(0)) : nullptr;
    return clip && clip->totalFrames() > 1 ? clip : nullptr;
}

void NestBehavior::prepare() {
    hideTip();
    dropHatchling();
    if (m_uncovering) return;
    if (!m_cover) {
        m_state = kStatePrepared;
        return;
    }
    m_uncovering = true;
    m_world->playSound("prepare");
    if (Clip* clip = coverClip()) {
        return ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, &NestBehavior::uncovered}, true);
    }
    const auto fade = [this](double alpha) { m_cover->setAlpha(alpha); };
    const auto faded = [this](double) { uncovered(); };
    m_fade = make<ValueTween>(ValueTween::Function(this, fade), ValueTween::Function(this, faded), 1, 0, kFade);
}

void NestBehavior::tidy() {
    const bool fGone = bool(m_hatchling);
    prepare();
    if (fGone) changeState(kStatePrepared);
}

// An egg may have come in the meantime.
void NestBehavior::uncovered() {
    if (!m_uncovering) return;
    const Ref<NestBehavior> keep(this);
    m_uncovering = false;
    m_fade = nullptr;
    m_cover->removeFromParent();
    if (m_state <= kStatePrepared) changeState(kStatePrepared);
    if (m_level >= kAnimatedLevel) m_nest->playAnimation(false, true);
}

// --- taps ---

void NestBehavior::onClick(MouseEvent& event) {
    const Ref<NestBehavior> keep(this);
    const bool fMine = CondoInfo::isMyCondo();
    if (EggShop::m_buyOnClick && fMine) {
        if (m_state == kStatePrepared && !m_uncovering) {
            event.stopPropagation();
            buyWithOneTap();
        }
        return;
    }
    if (event.shiftKey() || event.ctrlKey() || m_nest->getCursor() != "hand") return;
    hideTip();
    if (m_hatchling) {
        onClickHatchling(event);
    } else if (fMine && m_state == kStatePrepared) {
        event.stopPropagation();
        raise(HatchlingEvent::BUY);
    } else if (fMine && m_state == kStateUnprepared) {
        event.stopPropagation();
        prepare();
        raise(HatchlingEvent::PREPARE_CLICK);
    }
    if (!m_hatchling && m_state > kStatePurchasingEgg) return;  // its critter is on its way
    garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveClick, m_nest.get());
}

void NestBehavior::onClickHatchling(MouseEvent& event) {
    event.stopPropagation();
    const bool fMine = CondoInfo::isMyCondo();
    const int state = m_hatchling->getState();
    if (state == HatchlingState::kEscaped || state == HatchlingState::kRemoved) {
        if (!fMine) return;
        tidy();
        raise(HatchlingEvent::PREPARE_CLICK);
    } else if (m_hatchling->canSell()) {
        if (fMine) raise(HatchlingEvent::SELL);
    } else if (m_hatchling->canHatch()) {
        const Ref<Hatchling> hatchling = m_hatchling;
        hatchling->onClick(event);
        m_world->playSound(hatchling->getState() >= HatchlingState::kHatched ? "egg_hatch" : "egg_jump");
        if (hatchling->getState() < HatchlingState::kReadyToHatch) showTip();  // how long it still takes
    } else {
        showTip();
    }
}

bool NestBehavior::buyWithOneTap() {
    const Ref<Item> egg = EggShop::m_selectedEggItem;
    if (!EggShop::buyEgg({this, &NestBehavior::onBuyEgg1Click}, {this, &NestBehavior::cancelPurchase})) return false;
    m_state = kStatePurchasingEgg;
    showTemporaryEgg(egg);
    raise(HatchlingEvent::BUY_CLICK);
    return true;
}

void NestBehavior::cancelPurchase() {
    dropTemporaryEgg();
    if (m_state == kStatePurchasingEgg) m_state = kStatePrepared;
}

// --- eggs ---

void NestBehavior::showTemporaryEgg(const Ref<Item>& egg) {
    dropTemporaryEgg();
    m_temporaryEgg = EggShop::loadEggImage(
        egg, {this, [this](Event&) {
                  if (!m_temporaryEgg) return;
                  const Rect area = m_temporaryEgg->localBounds();
                  if (area.isEmpty()) return;
                  const double scale = kEggHeight / area.height;
                  m_temporaryEgg->setScale(m_temporaryEgg->scaleX() * scale);
                  m_temporaryEgg->setPosition(
                      m_temporaryEgg->x() - area.center().x * scale, m_temporaryEgg->y() - area.bottom() * scale);
              }});
    if (!m_temporaryEgg) return;
    m_temporaryEgg->setPosition(m_eggAt.x, m_eggAt.y);
    m_nest->addChild(m_temporaryEgg);
    m_world->playSound("egg_place");
}

void NestBehavior::dropTemporaryEgg() {
    if (m_temporaryEgg) m_temporaryEgg->removeFromParent();
    m_temporaryEgg = nullptr;
}

void NestBehavior::onBuyEgg(const Ref<Item>& item) {
    showTemporaryEgg(item);
    addEgg(FurnitureItem::fromItem(*item));
}

void NestBehavior::onBuyEgg1Click(const Ref<Item>& item) {
    addEgg(FurnitureItem::fromItem(*item));
    make<CoinAnimation>(Ref<Container>(m_nest.get()), item->getBuyPriceCoins())->start();
}

void NestBehavior::addEgg(const Ref<FurnitureItem>& egg) {
    Output::info("add egg " + egg->toXML().write() + " " + m_nest->toString());
    if (m_state == kStateUnprepared) throw std::logic_error("illegal nest state");
    if (m_state == egg->m_rank) return;
    m_egg = egg;
    egg->setRoom(CondoInfo::getCurrentRoom());
    egg->setStatusDoNotUse(FurnitureItem::kHome);
    changeState(egg->m_rank);
    raise(HatchlingEvent::ADD_EGG_TO_NEST);
}

// --- who is in it ---

void NestBehavior::addHatchling(const Ref<Hatchling>& hatchling) {
    if (hatchling->getState() == HatchlingState::kRemoved) {
        Output::info("trying to add hatchling that has been removed");
        m_hatchling = nullptr;
        return setState(kStateUnprepared);
    }
    if (m_hatchling && m_hatchling != hatchling) dropHatchling();
    m_hatchling = hatchling;
    hatchling->setNestLevel(m_level);
    if (m_egg) hatchling->setEggItem(*std::exchange(m_egg, nullptr));
    if (garden::Tutorial::isActive()) hatchling->hurry(true);
    if (hatchling->getState() == HatchlingState::kEscaped) showCover();
    const Ref<SADLoader> egg = std::exchange(m_temporaryEgg, nullptr);
    if (egg) egg->setPosition(egg->x() - m_eggAt.x, egg->y() - m_eggAt.y);
    m_nest->updateHitArea();
    const Ref<Sprite> image = hatchling->getImage(egg);
    image->setPosition(m_eggAt.x, m_eggAt.y);
    m_nest->addChild(image);
    if (m_cover && m_cover->parent() == m_nest.get()) m_nest->addChild(m_cover);  // above it
    if (hatchling->getState() <= HatchlingState::kReadyToHatch) listenToEgg(*hatchling, true);
}

void NestBehavior::listenToEgg(Hatchling& hatchling, bool fOn) {
    const std::pair<const char*, Listener> heard[] = {
        {HatchlingEvent::HATCH, {this, &NestBehavior::onHatch}},
        {HatchlingEvent::ESCAPE, {this, &NestBehavior::onEscape}},
        {HatchlingEvent::UPDATE, {this, &NestBehavior::renewTip}}};
    for (const auto& [type, listener] : heard) {
        fOn ? hatchling.addEventListener(type, listener) : hatchling.removeEventListener(type, listener);
    }
}

// It stays in hand: the server may refuse, and a later tap asks again.
void NestBehavior::onHatch() { raise(HatchlingEvent::HATCH); }

void NestBehavior::onEscape() {
    listenToEgg(*m_hatchling, false);
    showCover();
    if (!CondoInfo::isMyCondo()) return;
    SystemLink::toast(LS("condo.hatch.escaped", m_hatchling->getName()).toString() + "&icon=Furniture_Garden_Nest");
}

void NestBehavior::dropHatchling() {
    const Ref<Hatchling> hatchling = std::exchange(m_hatchling, nullptr);
    if (!hatchling) return;
    listenToEgg(*hatchling, false);
    hatchling->remove();
    m_nest->updateHitArea();
    renewTip();
}

// --- words ---

void NestBehavior::hideTip() {
    if (m_tip) m_tip->hide();
}

std::optional<FString> NestBehavior::tipText() {
    if (m_hatchling) return m_hatchling->getToolTipText();
    if (!CondoInfo::isMyCondo()) return std::nullopt;
    if (m_state == kStateUnprepared) return LS("condo.hatch.clicktoprepare");
    if (m_state == kStatePrepared) return LS("condo.hatch.clicktoplace");
    return std::nullopt;
}

void NestBehavior::renewTip() {
    if (!m_tip || !m_tip->parent()) return;
    const std::optional<FString> text = tipText();
    text ? m_tip->setContent(*text) : m_tip->hide();
}

void NestBehavior::showTip() {
    if (CondoInfo::isMyCondo() && m_nest->getCursor() != "hand") return;
    const std::optional<FString> text = tipText();
    if (!text) return;
    if (!m_tip) m_tip = make<ToolTip>(stage2d());
    m_tip->show(m_nest.get(), stage2d()->mouseX(), stage2d()->mouseY(), *text, ToolTip::kAlignMouse);
}

}  // namespace zantalia
