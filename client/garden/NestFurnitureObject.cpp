#include "client/garden/NestFurnitureObject.h"

#include "client/assets/HelperQload.h"
#include "client/condo/CondoInfo.h"
#include "client/core/web/URLHelper.h"
#include "client/garden/Tutorial.h"
#include "client/ui/DrawUtils.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr double kNestScale = 2;

void NestFurnitureObject::readFromXML(const Xml& description, const Ref<WorldClientInterface>& world) {
    FurnitureObject::readFromXML(description, nullptr);
    const auto behavior = make<NestBehavior>();
    setBehavior(behavior, world);
    behavior->readFromXML(description);
    setScale(kNestScale);
    hit_ = addChild(make<Sprite>());
    hit_->setVisible(false);
    updateHitArea();
}

void NestFurnitureObject::updateHitArea() {
    setHitArea(hit_);
    hit_->graphics().clear();
    DrawUtils::fillRect(hit_->graphics(), -80, -62, 160, 72, 0);
    if (getHatchling()) DrawUtils::fillRect(hit_->graphics(), -45, -125, 90, 65, 0);
}

void NestFurnitureObject::setScale(double) { FurnitureObject::setScale(kNestScale); }

void NestFurnitureObject::onPictures() {
    FurnitureObject::onPictures();
    if (garden::Tutorial::isActive()) garden::Tutorial::registerTarget(garden::Tutorial::kTargetNest, this);
    stopAnimation();
}

// --- the pointer ---

std::string NestFurnitureObject::getFunctionCursor() const {
    const Ref<Hatchling>& hatchling = getHatchling();
    const bool fHatches = hatchling && hatchling->canHatch() && hatchling->getState() < HatchlingState::kHatched;
    return CondoInfo::isMyCondo() || fHatches ? "hand" : "";
}

FString NestFurnitureObject::lostWhenPutAway() const {
    const bool fLivedIn = !isUnprepared() && nest().getState() > NestBehavior::kStatePrepared;
    return fLivedIn ? FString(LS("condo.hatch.putaway")) : FString();
}

void NestFurnitureObject::updateCursor() {
    if (CondoInfo::isMyCondo()) return;
    if (!getFunctionCursor().empty()) {
        setCursor("hand");
    } else if (getCursor() == "hand") {
        setCursor("pointer");
    }
}

// --- who is in it ---

Ref<Hatchling> NestFurnitureObject::addHatchling(const Ref<FurnitureItem>& item, bool fCanHatch) {
    Ref<Hatchling> hatchling = getHatchling();
    const int state = int(item->getState());
    if (item != hatchlingItem_ || !hatchling) {
        hatchlingItem_ = item;
        if (item->status_ != FurnitureItem::kHome) {
            item->setStatusDoNotUse(FurnitureItem::kHome);
            item->setRoom(CondoInfo::getCurrentRoom());
        }
        hatchling = make<Hatchling>(item);
        hatchling->setCanHatch(fCanHatch);
        nest().addHatchling(hatchling);
        if (!getHatchling()) return nullptr;  // it had been taken out
        if (getState() != item->rank_) {
            setState(item->rank_);
            dispatchEvent(FurnitureEvent(this, item->rank_));
        }
    } else if (state == HatchlingState::kRemoved) {
        removeHatchling();
        return nullptr;
    } else if ((state == HatchlingState::kHatched || state == HatchlingState::kHatching) && !hatchling->canSell() &&
               hatchling->getState() != HatchlingState::kHatching) {
        nest().playSound("hatch");
        hatchling->hatch(true);
        hatchling->setCanHatch(false);
    } else {
        hatchling->setCanHatch(fCanHatch);
        hatchling->updateState();
    }
    updateCursor();
    return hatchling;
}

void NestFurnitureObject::removeHatchling() {
    if (const Ref<Hatchling> hatchling = getHatchling()) hatchling->remove();
    hatchlingItem_ = nullptr;
}

// --- a better nest ---

void NestFurnitureObject::upgrade(const std::string& url) {
    urlNow_ = url;
    HelperQload::loadFile(URLHelper::urlWithVersion(url + "/item.xml"), {this, &NestFurnitureObject::onUpgrade});
}

void NestFurnitureObject::onUpgrade(const LoadedFile& file) {
    if (!file.xml) return;
    become(urlNow_, file.xml);
    nest().readFromXML(file.xml);
    nest().playSound("upgrade");
}

void NestFurnitureObject::onPlaced2() {
    nest().playSound("place");
    garden::Tutorial::objectiveMet(garden::Tutorial::kObjectivePlace, this);
}

}  // namespace zantalia
