#include "client/garden/NestBehavior.h"

#include <stdexcept>

#include "client/assets/SADLoader.h"
#include "client/condo/CondoInfo.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/tweening/ValueTween.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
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
    nest_ = static_cast<NestFurnitureObject*>(object);
    world_ = world;
    state_ = -1;
}

void NestBehavior::readFromXML(const Xml& description) {
    const Xml nest = description.child("nest");
    level_ = nest.integer("level");
    overlay_ = nest["overlay"];
    coverAt_ = {nest.number("x", 0), nest.number("y", 0)};
    eggAt_ = {nest.number("eggX", 0), nest.number("eggY", 0)};
    soundPlace_ = nest["sound_place"];
    soundUpgrade_ = nest["sound_upgrade"];
}

void NestBehavior::onPlaced(bool) {
    nest_->listen("click", this, &NestBehavior::onClick);
    nest_->listen("rollOver", this, &NestBehavior::showTip);
}

void NestBehavior::onRemoved() {
    hideTip();
    if (!nest_) return;
    nest_->removeEventListener("click", {this, &NestBehavior::onClick});
    nest_->removeEventListener("rollOver", {this, &NestBehavior::showTip});
}

void NestBehavior::playSound(const std::string& what) {
    const std::string name = what == "upgrade" ? soundUpgrade_ : what == "place" ? soundPlace_ : "egg_hatch";
    if (!name.empty()) world_->playSound(name);
}

void NestBehavior::raise(const char* what) { nest_->dispatchEvent(HatchlingEvent(what)); }

// The home keeps it.
void NestBehavior::changeState(int state) {
    state_ = state;
    nest_->dispatchEvent(FurnitureEvent(nest_.get(), state));
}

// --- the leaves ---

bool NestBehavior::isUnprepared() const {
    return state_ == kStateUnprepared || (hatchling_ && hatchling_->getState() == HatchlingState::kEscaped);
}

void NestBehavior::setState(int state) {
    state_ = state;
    if (state_ == kStateUnprepared) dropHatchling();
    if (isUnprepared()) {
        showCover();
    } else if (cover_ && cover_->parent() && !uncovering_) {
        prepare();
    }
}

void NestBehavior::showCover() {
    nest_->stopAnimation(1);
    fade_ = nullptr;
    uncovering_ = false;
    if (cover_) return placeCover();
    cover_ = make<SADLoader>();
    cover_->listen("complete", this, [this](Event&) {
        if (isUnprepared()) placeCover();
    });
    cover_->setPosition(coverAt_.x, coverAt_.y);
    const std::string file = nest_->getURL() + "/" + overlay_;
    cover_->load(HelperString::removeDotsFromPath(URLHelper::urlWithVersion(file)));
}

void NestBehavior::placeCover() {
    cover_->setAlpha(1);
    if (Clip* clip = coverClip()) ClipHelper::stop(clip, 1, true);
    if (cover_->parent() != nest_.get()) nest_->addChild(cover_);
}

Clip* NestBehavior::coverClip() const {
    auto* movie = cover_ ? dynamic_cast<Clip*>(cover_->content()) : nullptr;
    auto* clip = movie ? dynamic_cast<Clip*>(movie->childAt(0)) : nullptr;
    return clip && clip->totalFrames() > 1 ? clip : nullptr;
}

void NestBehavior::prepare() {
    hideTip();
    dropHatchling();
    if (uncovering_) return;
    if (!cover_) {
        state_ = kStatePrepared;
        return;
    }
    uncovering_ = true;
    world_->playSound("prepare");
    if (Clip* clip = coverClip()) {
        return ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, &NestBehavior::uncovered}, true);
    }
    const auto fade = [this](double alpha) { cover_->setAlpha(alpha); };
    const auto faded = [this](double) { uncovered(); };
    fade_ = make<ValueTween>(ValueTween::Function(this, fade), ValueTween::Function(this, faded), 1, 0, kFade);
}

void NestBehavior::tidy() {
    const bool fGone = bool(hatchling_);
    prepare();
    if (fGone) changeState(kStatePrepared);
}

// An egg may have come in the meantime.
void NestBehavior::uncovered() {
    if (!uncovering_) return;
    const Ref<NestBehavior> keep(this);
    uncovering_ = false;
    fade_ = nullptr;
    cover_->removeFromParent();
    if (state_ <= kStatePrepared) changeState(kStatePrepared);
    if (level_ >= kAnimatedLevel) nest_->playAnimation(false, true);
}

// --- taps ---

void NestBehavior::onClick(MouseEvent& event) {
    const Ref<NestBehavior> keep(this);
    const bool fMine = CondoInfo::isMyCondo();
    if (EggShop::buyOnClick_ && fMine) {
        if (state_ == kStatePrepared && !uncovering_) {
            event.stopPropagation();
            buyWithOneTap();
        }
        return;
    }
    if (event.shiftKey() || event.ctrlKey() || nest_->getCursor() != "hand") return;
    hideTip();
    if (hatchling_) {
        onClickHatchling(event);
    } else if (fMine && state_ == kStatePrepared) {
        event.stopPropagation();
        raise(HatchlingEvent::BUY);
    } else if (fMine && state_ == kStateUnprepared) {
        event.stopPropagation();
        prepare();
        raise(HatchlingEvent::PREPARE_CLICK);
    }
    if (!hatchling_ && state_ > kStatePurchasingEgg) return;  // its critter is on its way
    garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveClick, nest_.get());
}

void NestBehavior::onClickHatchling(MouseEvent& event) {
    event.stopPropagation();
    const bool fMine = CondoInfo::isMyCondo();
    const int state = hatchling_->getState();
    if (state == HatchlingState::kEscaped || state == HatchlingState::kRemoved) {
        if (!fMine) return;
        tidy();
        raise(HatchlingEvent::PREPARE_CLICK);
    } else if (hatchling_->canSell()) {
        if (fMine) raise(HatchlingEvent::SELL);
    } else if (hatchling_->canHatch()) {
        const Ref<Hatchling> hatchling = hatchling_;
        hatchling->onClick(event);
        world_->playSound(hatchling->getState() >= HatchlingState::kHatched ? "egg_hatch" : "egg_jump");
        if (hatchling->getState() < HatchlingState::kReadyToHatch) showTip();  // how long it still takes
    } else {
        showTip();
    }
}

bool NestBehavior::buyWithOneTap() {
    const Ref<Item> egg = EggShop::selectedEggItem_;
    if (!EggShop::buyEgg({this, &NestBehavior::onBuyEgg1Click}, {this, &NestBehavior::cancelPurchase})) return false;
    state_ = kStatePurchasingEgg;
    showTemporaryEgg(egg);
    raise(HatchlingEvent::BUY_CLICK);
    return true;
}

void NestBehavior::cancelPurchase() {
    dropTemporaryEgg();
    if (state_ == kStatePurchasingEgg) state_ = kStatePrepared;
}

// --- eggs ---

void NestBehavior::showTemporaryEgg(const Ref<Item>& egg) {
    dropTemporaryEgg();
    temporaryEgg_ = EggShop::loadEggImage(
        egg, {this, [this](Event&) {
                  if (!temporaryEgg_) return;
                  const Rect area = temporaryEgg_->localBounds();
                  if (area.isEmpty()) return;
                  const double scale = kEggHeight / area.height;
                  temporaryEgg_->setScale(temporaryEgg_->scaleX() * scale);
                  temporaryEgg_->setPosition(
                      temporaryEgg_->x() - area.center().x * scale, temporaryEgg_->y() - area.bottom() * scale);
              }});
    if (!temporaryEgg_) return;
    temporaryEgg_->setPosition(eggAt_.x, eggAt_.y);
    nest_->addChild(temporaryEgg_);
    world_->playSound("egg_place");
}

void NestBehavior::dropTemporaryEgg() {
    if (temporaryEgg_) temporaryEgg_->removeFromParent();
    temporaryEgg_ = nullptr;
}

void NestBehavior::onBuyEgg(const Ref<Item>& item) {
    showTemporaryEgg(item);
    addEgg(FurnitureItem::fromItem(*item));
}

void NestBehavior::onBuyEgg1Click(const Ref<Item>& item) {
    addEgg(FurnitureItem::fromItem(*item));
    make<CoinAnimation>(Ref<Container>(nest_.get()), item->getBuyPriceCoins())->start();
}

void NestBehavior::addEgg(const Ref<FurnitureItem>& egg) {
    Output::info("add egg " + egg->toXML().write() + " " + nest_->toString());
    if (state_ == kStateUnprepared) throw std::logic_error("illegal nest state");
    if (state_ == egg->rank_) return;
    egg_ = egg;
    egg->setRoom(CondoInfo::getCurrentRoom());
    egg->setStatusDoNotUse(FurnitureItem::kHome);
    changeState(egg->rank_);
    raise(HatchlingEvent::ADD_EGG_TO_NEST);
}

// --- who is in it ---

void NestBehavior::addHatchling(const Ref<Hatchling>& hatchling) {
    if (hatchling->getState() == HatchlingState::kRemoved) {
        Output::info("trying to add hatchling that has been removed");
        hatchling_ = nullptr;
        return setState(kStateUnprepared);
    }
    if (hatchling_ && hatchling_ != hatchling) dropHatchling();
    hatchling_ = hatchling;
    hatchling->setNestLevel(level_);
    if (egg_) hatchling->setEggItem(*std::exchange(egg_, nullptr));
    if (garden::Tutorial::isActive()) hatchling->hurry(true);
    if (hatchling->getState() == HatchlingState::kEscaped) showCover();
    const Ref<SADLoader> egg = std::exchange(temporaryEgg_, nullptr);
    if (egg) egg->setPosition(egg->x() - eggAt_.x, egg->y() - eggAt_.y);
    nest_->updateHitArea();
    const Ref<Sprite> image = hatchling->getImage(egg);
    image->setPosition(eggAt_.x, eggAt_.y);
    nest_->addChild(image);
    if (cover_ && cover_->parent() == nest_.get()) nest_->addChild(cover_);  // above it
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
    listenToEgg(*hatchling_, false);
    showCover();
    if (!CondoInfo::isMyCondo()) return;
    SystemLink::toast(LS("condo.hatch.escaped", hatchling_->getName()).toString() + "&icon=Furniture_Garden_Nest");
}

void NestBehavior::dropHatchling() {
    const Ref<Hatchling> hatchling = std::exchange(hatchling_, nullptr);
    if (!hatchling) return;
    listenToEgg(*hatchling, false);
    hatchling->remove();
    nest_->updateHitArea();
    renewTip();
}

// --- words ---

void NestBehavior::hideTip() {
    if (tip_) tip_->hide();
}

std::optional<FString> NestBehavior::tipText() {
    if (hatchling_) return hatchling_->getToolTipText();
    if (!CondoInfo::isMyCondo()) return std::nullopt;
    if (state_ == kStateUnprepared) return LS("condo.hatch.clicktoprepare");
    if (state_ == kStatePrepared) return LS("condo.hatch.clicktoplace");
    return std::nullopt;
}

void NestBehavior::renewTip() {
    if (!tip_ || !tip_->parent()) return;
    const std::optional<FString> text = tipText();
    text ? tip_->setContent(*text) : tip_->hide();
}

void NestBehavior::showTip() {
    if (CondoInfo::isMyCondo() && nest_->getCursor() != "hand") return;
    const std::optional<FString> text = tipText();
    if (!text) return;
    if (!tip_) tip_ = make<ToolTip>(stage2d());
    tip_->show(nest_.get(), stage2d()->mouseX(), stage2d()->mouseY(), *text, ToolTip::kAlignMouse);
}

}  // namespace zantalia
