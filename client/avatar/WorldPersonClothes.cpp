// How somebody gets his clothes: from nothing known to dressed, shown and animated, one step a frame.
#include <algorithm>

#include "client/avatar/AfkBubble.h"
#include "client/avatar/AnimationManager.h"
#include "client/avatar/ChangeAnimation.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonBuilder.h"
#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/SpecialItemTimer.h"
#include "client/avatar/WorldPerson.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/avatar/WorldPersonLabel.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldEvent.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// What lasts no longer than this is not worth putting on again after a change of room.
static constexpr double kShortestRest = 5000;

// --- asking ---

void WorldPerson::requestClothes(bool fForce) {
    if (!fMe_ && !Plat::current().fSupportsComplexAnimations()) return;
    loadState_ = kCharacterNotLoaded;
    ++loadTries_;
    fShowsWhatIsThere_ = false;
    if (fMe_) image_->reloadPerson();
    loadState_ = kCharacterClothesRequested;
    if (clothes_ && !fForce) return readClothes(keptClothes().get());
    updateClothes();
    loadStart_ = Clock::now();
}

// What is worn for a time has been worn for longer by now.
Ref<MessageBody> WorldPerson::keptClothes() const {
    auto kept = readRecord<ClothesMessage>(*clothes_);
    for (OutfitEntry& item : kept.items) {
        if (item.duration && item.isWorn()) item.worn += std::int64_t((Clock::now() - clothesCame_) / 1000);
    }
    return messageWith(MsgTag::kTagMessageClothes, kept)->getBody().share();
}

void WorldPerson::stopWaiting() {
    fShowsWhatIsThere_ = loadState_ >= kCharacterClothesLoaded;
    if (fShowsWhatIsThere_) return;
    builder_->stop();
    loadState_ = kCharacterLoadError;
}

void WorldPerson::updateClothes() {
    if (handler()) handler()->requestClothes(userid_);
}

void WorldPerson::keepClothes(MessageBody& body) {
    clothes_ = body.share();
    clothesCame_ = Clock::now();
}

void WorldPerson::onReceivedClothes(MessageBody& body) { readClothes(&body); }

// Without a message, what the server said last is worn again.
void WorldPerson::readClothes(MessageBody* body) {
    const Room* room = world_.getRoom();
    if (room && !room->showPeople()) return;
    if (body) {
        keepClothes(*body);
        image_->dropTemporaryScale();
    }
    const bool fHeardOther = std::exchange(fBroadcastOutfit_, false);
    fBroadcastSpecial_ = false;
    SpecialItems waiting = specialItems_;
    if (loadState_ >= kCharacterClothesLoading) {
        // What he has just taken off may be seen for a moment longer.
        std::erase_if(waiting, [this](const auto& item) { return !clothing_->isWearing(item->url_); });
        // The server doesn't know what a room has lent him. What is his own it has told to all.
        clothing_->changeAtOnce([&] {
            body ? void(clothing_->readFromClothesMessage(*body, Interface::imagePathOffset(), person_->isMale()))
                 : clothing_->wearClothesFromServer();
            std::erase_if(waiting, [this](const auto& item) { return clothing_->isWearing(item->url_); });
            wearWaitingSpecialItems(waiting);
        });
        if (fHeardOther) broadcastOutfit(false);  // perhaps after the server had told them of these clothes
        return;
    }
    if (!body) return;
    loadState_ = kCharacterClothesLoading;
    animations_->loadDefaultAnimations();
    builder_->removeEventListener("complete", {this, &WorldPerson::onBuilt});
    builder_->listen("complete", this, &WorldPerson::onBuilt);
    builder_->load(*body, !fReal_);
    wearWaitingSpecialItems(waiting);
    specialItems_ = clothing_->getSpecialItemsWorn();
    if (!fMe_ || !handler()) return;
    if (clothing_->hasExpiredItems()) handler()->removeExpiredItems();
    if (!clothing_->hasDefaultOutfit()) handler()->requestDefaultOutfit();
}

void WorldPerson::wearWaitingSpecialItems(const SpecialItems& items) {
    for (const auto& item : items) {
        const double ends = item->getExpirationTime();
        if (ends != 0 && ends < Clock::now() + kShortestRest) continue;
        if (!fMe_ && clothing_->isWearing(item->url_)) continue;  // his own: the server has told of it, too
        clothing_->wearSpecial(
            item->url_, item->location_, item->duration_, item->getElapsed(), item->isTryingOn(), item->id_);
        if (fMe_ && handler()) handler()->wearSpecialItem(userid_, item->url_, item->location_);
    }
}

// --- built ---

void WorldPerson::onBuilt() {
    const Ref<WorldPerson> keep(this);
    builder_->removeEventListener("complete", {this, &WorldPerson::onBuilt});
    if (!room_) loadState_ = kCharacterNotLoaded;  // between two rooms: in the next one he is built again
    if (!room_ || userid_ == 0) return;
    clothing_->enableItemAnimation(room_->isClothingAnimationAllowed());
    clothing_->removeEventListener("changeComplete", {this, &WorldPerson::onClothesChanged});
    clothing_->listen("changeComplete", this, &WorldPerson::onClothesChanged);
    clothing_->removeEventListener(ClothingManager::CLOTHING_CHANGE_ERROR, {this, &WorldPerson::onClothesFailed});
    clothing_->listen(ClothingManager::CLOTHING_CHANGE_ERROR, this, &WorldPerson::onClothesFailed);
    removeForbiddenVehicles();
    if (room_->hasSeats() && !fMe_) takeSeat();
    if (loadState_ >= kCharacterClothesLoaded) return setVisible(true);
    loadState_ = kCharacterClothesLoaded;
    if (loadStart_ > 0) loadTime_ = int(Clock::now() - loadStart_);
    if (fReal_ && !std::exchange(fAnimationsRequested_, true) && handler()) handler()->requestAnimations(userid_);
    if (person_->isHeadOnly()) {
        animations_->setIdle({.name = "static", .angle = animations_->getIdle().angle, .keep = 2}, false);
    }
    if (fMe_) {
        if (room_->hasSeats()) room_->setEntryPosition(this);
        if (room_->getType() == RoomType::kGame) {
            facingTimer_->stop();
        } else if (!facingTimer_->isRunning()) {
            facingTimer_->start();
        }
        onTimerActivated();
        broadcastIfNaked();
        clothing_->cacheUnderwear();
    }
    applyStoredMessages();
    EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
    EnterFrameHelper::addListener({this, &WorldPerson::onLoadStep});
    animations_->updateClothesAnimations();
    if (!fReal_) startNPCAnimation();
}

// What couldn't be put on stays away in the next room, too.
void WorldPerson::onClothesFailed() { specialItems_ = clothing_->getSpecialItemsWorn(); }

void WorldPerson::applyStoredMessages() {
    if (const auto outfit = std::exchange(waitingOutfit_, nullptr)) clothing_->readOutfitFromMessage(*outfit);
    if (const auto tries = std::exchange(waitingTryClothes_, nullptr)) {
        clothing_->readFromTryClothesMessage(*tries, Interface::imagePathOffset());
    }
}

void WorldPerson::startNPCAnimation() {
    const std::string idle = AnimationManager::getIdleForNPC(userid_);
    if (idle.empty()) return;
    addAnimation(idle, true, "idle_npc");
    animations_->setIdle({.name = "idle_npc", .angle = 0, .keep = 2}, true);
}

void WorldPerson::onLoadStep() {
    const Ref<WorldPerson> keep(this);
    if (loadState_ == kCharacterClothesLoaded) {
        if (!person_->isDrawn() && !fShowsWhatIsThere_) return;  // its pictures are on their way
        loadState_ = kCharacterShown;
        if (!fMe_ && image_->isShowingPlaceholder()) walkFromPicture();
        image_->onPersonLoaded();
        if (room_ && room_->showPeople()) showCharacter();
    } else if (loadState_ == kCharacterShown) {
        loadState_ = kCharacterAnimated;
        if (const Ref<Motion> walk = std::exchange(walkFromPicture_, nullptr)) startMotion(walk);
        if (!fMoving_) {
            sitDownOnMySlot();  // he sat there before the player came
            animations_->startIdle();
        }
        afkBubble_->setAFK(afkBubble_->getAFK(), true);
    } else {
        EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
        if (loadState_ != kCharacterAnimated) return;  // he left meanwhile
        loadState_ = kCharacterLoadComplete;
        world_.onPersonLoaded(*this);
        updateShadow();
        if (fMe_ && room_) {
            broadcastIdleAnimation();
            room_->updateSounds(getPosition());
        }
        if (room_) label_->showBetAccuracy(room_->getCharacterSettings().fBetAccuracy);
        afkBubble_->updatePosition();
        chatBubble_->updatePosition();
    }
}

// While his picture stood there, he walked on.
void WorldPerson::walkFromPicture() {
    constexpr int kSpeed = 8000;
    const Position from = image_->getPosition(), to = getPosition();
    if (!visible() || from == to || from == RoomEntryLocation::INVALID) return;
    walkFromPicture_ = make<Motion>(&from, &to, kSpeed);
    setPosition(from);
}

void WorldPerson::removeForbiddenVehicles() {
    if (!room_->isVehiclesAllowed()) clothing_->removeVehicles();
}

void WorldPerson::onClothesChanged() {
    if (!room_) return;
    clothing_->enableItemAnimation(room_->isClothingAnimationAllowed() && game_.empty());
    removeForbiddenVehicles();
    animations_->updateClothesAnimations();
    person_->forceRedraw();
    chatBubble_->updatePosition();
    afkBubble_->updatePosition();
    updateShadow();
    raise(WorldEvent(WorldEvent::CHARACTER_CHANGED, userid_));
    broadcastIfNaked();
}

// --- what others hear of ---

void WorldPerson::broadcastIfNaked() {
    if (!fMe_) return;
    // An apron, headphones or a glass takes another shape off, and nobody else knows what was below it.
    if (clothing_->isNaked() || clothing_->isUncovered()) fBroadcastOutfit_ = true;
    if (shouldBroadcastOutfit()) broadcastOutfit(false);
    if (specialItems_.empty()) fBroadcastSpecial_ = false;  // others have heard what it had covered
}

void WorldPerson::broadcastOutfit(bool) {
    if (!fMe_ || loadState_ < kCharacterClothesLoaded || !clothing_->hasDefaultOutfit() || !handler()) return;
    handler()->echoMessage(*messageWith(MsgTag::kTagMessageGetDefaultOutfit, clothing_->outfit(userid_, false)));
}

void WorldPerson::onReceivedChangedClothes(MessageBody& body) {
    const Room* room = world_.getRoom();
    if (room && !room->showPeople() && !fMe_) return;
    keepClothes(body);
    if (fMe_) renewPictures();
    if (loadState_ < kCharacterClothesLoading) return;  // he is dressed by it when his turn comes
    image_->dropTemporaryScale();
    if (clothing_->readFromClothesMessage(body, Interface::imagePathOffset(), person_->isMale()) && !fMe_) {
        return world_.reloadAvatar(userid_);
    }
    if (ClothingItem* all = clothing_->getClothingItemWornAtLocation("all")) {
        if (!person_->isWearingItem(all->url_) && !person_->isCachedItemLoaded(all->url_)) {
            setClothingChangeAnimation("all");
        }
    }
    specialItems_ = clothing_->getSpecialItemsWorn();
    fBroadcastOutfit_ = fBroadcastSpecial_ = false;
    if (fMe_ && isWearingAllItem() && handler()) handler()->requestDefaultOutfit();  // what is below it now
}

// Pages and shops where he changes take them at once. After the booth, or when he has given away what he wore, nobody
// does. Who has something on that passes keeps the old ones until he begins anew.
void WorldPerson::renewPictures() {
    constexpr double kMoment = 5000;
    if (isGuest()) return;
    PersonImageCapture::setDue(true);
    if (pictures_) pictures_->cancel();
    const auto take = [this, heard = Clock::now()] {
        const bool fKnown = PersonImageCapture::lastChoice <= heard;  // else news come, and this begins anew
        if (fKnown && PersonImageCapture::isDue() && isLoaded() && specialItems_.empty()) saveImageToServer();
    };
    pictures_ = Delayer::call(kMoment, {this, take});
}

void WorldPerson::onReceivedTryClothes(MessageBody& body) {
    const Room* room = world_.getRoom();
    if (room && !room->showPeople()) return;
    if (isLoaded()) {
        clothing_->readFromTryClothesMessage(body, Interface::imagePathOffset());
    } else {
        waitingTryClothes_ = body.share();
    }
}

void WorldPerson::onReceivedDefaultOutfit(MessageBody& body) {
    const bool fCurrent = readRecord<OutfitMessage>(body).slot == ClothingManager::kCurrentSlot;
    if (fCurrent && fMe_) return;
    if (fCurrent && !isLoaded()) {
        waitingOutfit_ = body.share();
        return;
    }
    const bool fRead = clothing_->readOutfitFromMessage(body, Interface::imagePathOffset());
    if (fCurrent || fRead || !fMe_ || isGuest() || !handler()) return;
    if (!clothing_->isNaked() && !clothing_->isWearingAllItem()) handler()->saveDefaultOutfit();
}

// --- putting on and taking off ---

static bool isInStore(const Room* room) {
    return room &&
           (room->name().find("store") != std::string::npos || room->name().find("clothing") != std::string::npos);
}

void WorldPerson::addItem(const std::string& url, const std::string& location, bool fTryingOn, int itemID, int duration,
                          bool fBroadcast) {
    if (duration > 0 && !isWearingItem(url)) return addSpecialItem(url, location, duration, itemID);
    if (!isLoaded()) return Output::debug("not dressed yet: " + url);
    if (isWearingItem(url)) return;
    clothing_->wear(url, location, fMe_ && isInStore(room_.get()), fTryingOn, false, itemID);
    if (!fBroadcast || !fMe_) return;
    fBroadcastOutfit_ = true;
    broadcastOutfit(false);
}

void WorldPerson::removeItem(const std::string& url, bool fTryingOn) {
    if (!isLoaded()) {
        const auto removed = std::erase_if(specialItems_, [&](const auto& item) { return item->url_ == url; });
        if (removed && fMe_ && handler()) handler()->removeSpecialItem(userid_, url);
    } else {  // also what is still on its way
        clothing_->remove(url, {}, fMe_ && isInStore(room_.get()), fTryingOn);
    }
}

bool WorldPerson::isWearingItem(const std::string& url) const { return person_->isWearingItem(url); }
bool WorldPerson::isWearingAllItem() const { return clothing_->isWearingAllItem(); }

void WorldPerson::wearOutfit(const Item::List& items, bool fRemoveFirst) {
    if (!isLoaded()) return Output::debug("not dressed yet");
    if (fRemoveFirst) clothing_->removeOutfit(true, true);
    clothing_->wearItems(items, true, true);
    if (!fMe_) return;
    fBroadcastOutfit_ = true;
    broadcastOutfit(false);
}

void WorldPerson::wearUniform(const Uniform& uniform, const std::vector<std::string>& keepLocations) {
    const ClothingItem* shape = clothing_->getClothingItemWornAtLocation("all");
    if (shape) clothing_->remove(std::string(shape->url_), {}, false);
    std::vector<std::string> before;
    for (const auto& item : clothing_->getClothes()) {
        const bool fKept =
            std::find(keepLocations.begin(), keepLocations.end(), item->location_) != keepLocations.end();
        if (item->isWorn() && !item->isSkin() && !item->isUnderwear() && !fKept) before.push_back(item->url_);
    }
    for (const auto& [url, location] : uniform) clothing_->wear(url, location, false, true);
    for (const std::string& url : before) {
        const auto isIt = [&](const auto& part) { return part.first == url; };
        if (std::ranges::none_of(uniform, isIt)) clothing_->remove(url, {}, false);
    }
}

void WorldPerson::wearForRoom(const std::string& url, const std::string& location) {
    clothing_->wear(Interface::imagePathOffset() + url, location, false, true);
}
void WorldPerson::takeOffForRoom(const std::string& url) {
    clothing_->remove(Interface::imagePathOffset() + url, {}, false);
}

void WorldPerson::setClothingChangeAnimation(const std::string& location, const std::string& url) {
    if (loadState_ < kCharacterClothesLoaded) return;
    constexpr double kHeight = 700;
    const double ratio = person_->getCamera() ? person_->getCamera()->getDistanceRatio(getDepth()) : 1;
    auto cloud = make<ChangeAnimation>(int(kHeight * ratio), url, location == "all" ? "reveal" : "");
    clothing_->changeAnimation_ = cloud;
    addChild(cloud);
}

// --- clothes for a time ---

void WorldPerson::addSpecialItem(const std::string& url, const std::string& location, int duration, int itemID) {
    const ClothingItem* worn = clothing_->getClothingItemForURL(url, &ClothingItem::isWorn);
    if (!fMe_ && worn && worn->getItemID() != 0) return;  // his own: the server has told of it, too
    if (durationOverride_ != 0) duration = durationOverride_;
    const bool fBuilt = loadState_ >= kCharacterClothesLoaded;
    if (fBuilt && !isWearingItem(url)) setClothingChangeAnimation(location);
    const Ref<ClothingItem> record = &clothing_->add(url, location, true, itemID);
    record->isSpecial_ = true;
    record->setDuration(duration);
    if (std::find(specialItems_.begin(), specialItems_.end(), record) == specialItems_.end()) {
        specialItems_.push_back(record);
    }
    if (!fBuilt) return;
    clothing_->wearSpecial(url, location, duration, 0, true, itemID);
    if (!fMe_) return;
    if (handler()) handler()->wearSpecialItem(userid_, url, location);
    fBroadcastSpecial_ = true;
}

void WorldPerson::announceSpecialItems(double atLeast) {
    for (const auto& item : specialItems_) {
        const double ends = item->getExpirationTime();
        if (ends != 0 && ends - Clock::now() <= atLeast) continue;
        if (handler()) handler()->wearSpecialItem(userid_, item->url_, item->location_);
    }
}

void WorldPerson::onItemRemoved(PersonEvent& event) {
    const std::string url = event.getUrl();
    const auto isOver = [&](const auto& item) { return item->url_ == url && !item->isWorn(); };
    if (!std::erase_if(specialItems_, isOver) || !handler()) return;
    // The thing had taken a ghost's sheet off. Whoever works keeps his apron.
    if (clothing_->isUncovered() && !clothing_->isTryingOnClothes()) updateClothes();
    if (!fMe_) return;
    handler()->removeSpecialItem(userid_, url);
    handler()->removeExpiredItems();
    clothes_ = nullptr;  // it is no longer true
}

void WorldPerson::updateSpecialItemTimer(int duration) {
    durationOverride_ = duration;
    if (duration == 0 || specialItems_.empty()) return;
    const Ref<ClothingItem> first = specialItems_.front();
    first->setDuration(duration);
    specialItemTimer_->remove(*first);
    specialItemTimer_->add(first);
}

void WorldPerson::onTimerActivated() {
    if (!specialItemTimer_->isRunning() || !room_ || fInvisible_ || fTimerHidden_) return;
    world_.addChild(specialItemTimer_);
}

void WorldPerson::showSpecialItemTimer(bool fShow) {
    fTimerHidden_ = !fShow;
    if (!specialItemTimer_) return;
    fShow ? onTimerActivated() : specialItemTimer_->removeFromParent();
}

}  // namespace zantalia
