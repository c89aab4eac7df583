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
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldEvent.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// Less is not worth putting on again after a change of room.
static constexpr double kShortestRest = 5000;

// --- asking ---

void WorldPerson::requestClothes(bool fForce) {
    if (!m_fMe && !Plat::current().fSupportsComplexAnimations()) return;
    m_loadState = kCharacterNotLoaded;
    ++m_loadTries;
    m_fShowsWhatIsThere = false;
    if (m_fMe) m_image->reloadPerson();
    m_loadState = kCharacterClothesRequested;
    if (m_clothes && !fForce) return readClothes(keptClothes().get());
    updateClothes();
    m_loadStart = Clock::now();
}

// What is worn for a time has been worn for longer by now.
Ref<MessageBody> WorldPerson::keptClothes() const {
    auto kept = readRecord<ClothesMessage>(*m_clothes);
    for (OutfitEntry& item : kept.items) {
        if (item.duration && item.isWorn()) item.worn += std::int64_t((Clock::now() - m_clothesCame) / 1000);
    }
    return messageWith(MsgTag::kTagMessageClothes, kept)->getBody().share();
}

void WorldPerson::stopWaiting() {
    m_fShowsWhatIsThere = m_loadState >= kCharacterClothesLoaded;
    if (m_fShowsWhatIsThere) return;
    m_builder->stop();
    m_loadState = kCharacterLoadError;
}

void WorldPerson::updateClothes() {
    if (handler()) handler()->requestClothes(m_userid);
}

void WorldPerson::keepClothes(MessageBody& body) {
    m_clothes = body.share();
    m_clothesCame = Clock::now();
}

void WorldPerson::onReceivedClothes(MessageBody& body) { readClothes(&body); }

// Without a message, what the server said last is worn again.
void WorldPerson::readClothes(MessageBody* body) {
    const Room* room = m_world.getRoom();
    if (room && !room->showPeople()) return;
    if (body) {
        keepClothes(*body);
        m_image->dropTemporaryScale();
    }
    const bool fHeardOther = std::exchange(m_fBroadcastOutfit, false);
    m_fBroadcastSpecial = false;
    SpecialItems waiting = m_specialItems;
    if (m_loadState >= kCharacterClothesLoading) {
        // What he has just taken off may be seen for a moment longer.
        std::erase_if(waiting, [this](const auto& item) { return !m_clothing->isWearing(item->m_url); });
        // The server doesn't know what a room has lent him. What is his own it has told to all.
        m_clothing->changeAtOnce([&] {
            body ? void(m_clothing->readFromClothesMessage(*body, Interface::imagePathOffset(), m_person->isMale()))
                 : m_clothing->wearClothesFromServer();
            std::erase_if(waiting, [this](const auto& item) { return m_clothing->isWearing(item->m_url); });
            wearWaitingSpecialItems(waiting);
        });
        if (fHeardOther) broadcastOutfit(false);  // perhaps after the server had told them of these clothes
        return;
    }
    if (!body) return;
    m_loadState = kCharacterClothesLoading;
    m_animations->loadDefaultAnimations();
    m_builder->removeEventListener("complete", {this, &WorldPerson::onBuilt});
    m_builder->listen("complete", this, &WorldPerson::onBuilt);
    m_builder->load(*body, !m_fReal);
    wearWaitingSpecialItems(waiting);
    m_specialItems = m_clothing->getSpecialItemsWorn();
    if (!m_fMe || !handler()) return;
    if (m_clothing->hasExpiredItems()) handler()->removeExpiredItems();
    if (!m_clothing->hasDefaultOutfit()) handler()->requestDefaultOutfit();
}

void WorldPerson::wearWaitingSpecialItems(const SpecialItems& items) {
    for (const auto& item : items) {
        const double ends = item->getExpirationTime();
        if (ends != 0 && ends < Clock::now() + kShortestRest) continue;
        if (!m_fMe && m_clothing->isWearing(item->m_url)) continue;  // his own: the server has told of it, too
        m_clothing->wearSpecial(
            item->m_url, item->m_location, item->m_duration, item->getElapsed(), item->isTryingOn(), item->m_id);
        if (m_fMe && handler()) handler()->wearSpecialItem(m_userid, item->m_url, item->m_location);
    }
}

// --- built ---

void WorldPerson::onBuilt() {
    const Ref<WorldPerson> keep(this);
    m_builder->removeEventListener("complete", {this, &WorldPerson::onBuilt});
    if (!m_room) m_loadState = kCharacterNotLoaded;  // between two rooms: in the next one he is built again
    if (!m_room || m_userid == 0) return;
    m_clothing->enableItemAnimation(m_room->isClothingAnimationAllowed());
    m_clothing->removeEventListener("changeComplete", {this, &WorldPerson::onClothesChanged});
    m_clothing->listen("changeComplete", this, &WorldPerson::onClothesChanged);
    m_clothing->removeEventListener(ClothingManager::CLOTHING_CHANGE_ERROR, {this, &WorldPerson::onClothesFailed});
    m_clothing->listen(ClothingManager::CLOTHING_CHANGE_ERROR, this, &WorldPerson::onClothesFailed);
    removeForbiddenVehicles();
    if (m_room->hasSeats() && !m_fMe) takeSeat();
    if (m_loadState >= kCharacterClothesLoaded) return setVisible(true);
    m_loadState = kCharacterClothesLoaded;
    if (m_loadStart > 0) m_loadTime = int(Clock::now() - m_loadStart);
    if (m_fReal && !std::exchange(m_fAnimationsRequested, true) && handler()) handler()->requestAnimations(m_userid);
    if (m_person->isHeadOnly()) {
        m_animations->setIdle({.name = "static", .angle = m_animations->getIdle().angle, .keep = 2}, false);
    }
    if (m_fMe) {
        if (m_room->hasSeats()) m_room->setEntryPosition(this);
        if (m_room->getType() == RoomType::kGame) {
            m_facingTimer->stop();
        } else if (!m_facingTimer->isRunning()) {
            m_facingTimer->start();
        }
        onTimerActivated();
        broadcastIfNaked();
        m_clothing->cacheUnderwear();
    }
    applyStoredMessages();
    EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
    EnterFrameHelper::addListener({this, &WorldPerson::onLoadStep});
    m_animations->updateClothesAnimations();
    if (!m_fReal) startNPCAnimation();
}

// Not in the next room either.
void WorldPerson::onClothesFailed() { m_specialItems = m_clothing->getSpecialItemsWorn(); }

void WorldPerson::applyStoredMessages() {
    if (const auto outfit = std::exchange(m_waitingOutfit, nullptr)) m_clothing->readOutfitFromMessage(*outfit);
    if (const auto tries = std::exchange(m_waitingTryClothes, nullptr)) {
        m_clothing->readFromTryClothesMessage(*tries, Interface::imagePathOffset());
    }
}

void WorldPerson::startNPCAnimation() {
    const std::string idle = AnimationManager::getIdleForNPC(m_userid);
    if (idle.empty()) return;
    addAnimation(idle, true, "idle_npc");
    m_animations->setIdle({.name = "idle_npc", .angle = 0, .keep = 2}, true);
}

void WorldPerson::onLoadStep() {
    const Ref<WorldPerson> keep(this);
    if (m_loadState == kCharacterClothesLoaded) {
        if (!m_person->isDrawn() && !m_fShowsWhatIsThere) return;  // its pictures are on their way
        m_loadState = kCharacterShown;
        if (!m_fMe && m_image->isShowingPlaceholder()) walkFromPicture();
        m_image->onPersonLoaded();
        if (m_room && m_room->showPeople()) showCharacter();
    } else if (m_loadState == kCharacterShown) {
        m_loadState = kCharacterAnimated;
        if (const Ref<Motion> walk = std::exchange(m_walkFromPicture, nullptr)) startMotion(walk);
        if (!m_fMoving) {
            sitDownOnMySlot();  // he sat there before the player came
            m_animations->startIdle();
        }
        m_afkBubble->setAFK(m_afkBubble->getAFK(), true);
    } else {
        EnterFrameHelper::removeListener({this, &WorldPerson::onLoadStep}, false);
        if (m_loadState != kCharacterAnimated) return;  // he left meanwhile
        m_loadState = kCharacterLoadComplete;
        m_world.onPersonLoaded(*this);
        updateShadow();
        if (m_fMe && m_room) {
            broadcastIdleAnimation();
            m_room->updateSounds(getPosition());
        }
        if (m_room) m_label->showBetAccuracy(m_room->getCharacterSettings().fBetAccuracy);
        m_afkBubble->updatePosition();
        m_chatBubble->updatePosition();
    }
}

// While his picture stood there, he walked on.
void WorldPerson::walkFromPicture() {
    constexpr int kSpeed = 8000;
    const Position from = m_image->getPosition(), to = getPosition();
    if (!visible() || from == to || from == RoomEntryLocation::INVALID) return;
    m_walkFromPicture = make<Motion>(&from, &to, kSpeed);
    setPosition(from);
}

void WorldPerson::removeForbiddenVehicles() {
    if (!m_room->isVehiclesAllowed()) m_clothing->removeVehicles();
}

void WorldPerson::onClothesChanged() {
    if (!m_room) return;
    m_clothing->enableItemAnimation(m_room->isClothingAnimationAllowed() && m_game.empty());
    removeForbiddenVehicles();
    m_animations->updateClothesAnimations();
    m_person->forceRedraw();
    m_chatBubble->updatePosition();
    m_afkBubble->updatePosition();
    updateShadow();
    raise(WorldEvent(WorldEvent::CHARACTER_CHANGED, m_userid));
    broadcastIfNaked();
}

// --- what others hear of ---

void WorldPerson::broadcastIfNaked() {
    if (!m_fMe) return;
    // An apron, headphones or a glass takes another shape off, and nobody else knows what was below it.
    if (m_clothing->isNaked() || m_clothing->isUncovered()) m_fBroadcastOutfit = true;
    if (shouldBroadcastOutfit()) broadcastOutfit(false);
    if (m_specialItems.empty()) m_fBroadcastSpecial = false;  // others have heard what it had covered
}

void WorldPerson::broadcastOutfit(bool) {
    if (!m_fMe || m_loadState < kCharacterClothesLoaded || !m_clothing->hasDefaultOutfit() || !handler()) return;
    handler()->echoMessage(*messageWith(MsgTag::kTagMessageGetDefaultOutfit, m_clothing->outfit(m_userid, false)));
}

void WorldPerson::onReceivedChangedClothes(MessageBody& body) {
    const Room* room = m_world.getRoom();
    if (room && !room->showPeople() && !m_fMe) return;
    keepClothes(body);
    if (m_fMe) renewPictures();
    if (m_loadState < kCharacterClothesLoading) return;  // he is dressed by it when his turn comes
    m_image->dropTemporaryScale();
    if (m_clothing->readFromClothesMessage(body, Interface::imagePathOffset(), m_person->isMale()) && !m_fMe) {
        return m_world.reloadAvatar(m_userid);
    }
    if (ClothingItem* all = m_clothing->getClothingItemWornAtLocation("all")) {
        if (!m_person->isWearingItem(all->m_url) && !m_person->isCachedItemLoaded(all->m_url)) {
            setClothingChangeAnimation("all");
        }
    }
    m_specialItems = m_clothing->getSpecialItemsWorn();
    m_fBroadcastOutfit = m_fBroadcastSpecial = false;
    if (m_fMe && isWearingAllItem() && handler()) handler()->requestDefaultOutfit();  // what is below it now
}

// Pages and shops where he changes take them at once. After the booth, or when he has given away what he wore, nobody
// does. Who has something on that passes keeps the old ones until he begins anew.
void WorldPerson::renewPictures() {
    constexpr double kMoment = 5000;
    if (isGuest()) return;
    PersonImageCapture::setDue(true);
    if (m_pictures) m_pictures->cancel();
    const auto take = [this, heard = Clock::now()] {
        const bool fKnown = PersonImageCapture::lastChoice <= heard;  // else news come, and this begins anew
        if (fKnown && PersonImageCapture::isDue() && isLoaded() && m_specialItems.empty()) saveImageToServer();
    };
    m_pictures = Delayer::call(kMoment, {this, take});
}

void WorldPerson::onReceivedTryClothes(MessageBody& body) {
    const Room* room = m_world.getRoom();
    if (room && !room->showPeople()) return;
    if (isLoaded()) {
        m_clothing->readFromTryClothesMessage(body, Interface::imagePathOffset());
    } else {
        m_waitingTryClothes = body.share();
    }
}

void WorldPerson::onReceivedDefaultOutfit(MessageBody& body) {
    const bool fCurrent = readRecord<OutfitMessage>(body).slot == ClothingManager::kCurrentSlot;
    if (fCurrent && m_fMe) return;
    if (fCurrent && !isLoaded()) {
        m_waitingOutfit = body.share();
        return;
    }
    const bool fRead = m_clothing->readOutfitFromMessage(body, Interface::imagePathOffset());
    if (fCurrent || fRead || !m_fMe || isGuest() || !handler()) return;
    if (!m_clothing->isNaked() && !m_clothing->isWearingAllItem()) handler()->saveDefaultOutfit();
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
    m_clothing->wear(url, location, m_fMe && isInStore(m_room.get()), fTryingOn, false, itemID);
    if (!fBroadcast || !m_fMe) return;
    m_fBroadcastOutfit = true;
    broadcastOutfit(false);
}

void WorldPerson::removeItem(const std::string& url, bool fTryingOn) {
    if (!isLoaded()) {
        const auto removed = std::erase_if(m_specialItems, [&](const auto& item) { return item->m_url == url; });
        if (removed && m_fMe && handler()) handler()->removeSpecialItem(m_userid, url);
    } else {  // also what is still on its way
        m_clothing->remove(url, {}, m_fMe && isInStore(m_room.get()), fTryingOn);
    }
}

bool WorldPerson::isWearingItem(const std::string& url) const { return m_person->isWearingItem(url); }
bool WorldPerson::isWearingAllItem() const { return m_clothing->isWearingAllItem(); }

void WorldPerson::wearOutfit(const Item::List& items, bool fRemoveFirst) {
    if (!isLoaded()) return Output::debug("not dressed yet");
    if (fRemoveFirst) m_clothing->removeOutfit(true, true);
    m_clothing->wearItems(items, true, true);
    if (!m_fMe) return;
    m_fBroadcastOutfit = true;
    broadcastOutfit(false);
}

void WorldPerson::wearUniform(const Uniform& uniform, const std::vector<std::string>& keepLocations) {
    const ClothingItem* shape = m_clothing->getClothingItemWornAtLocation("all");
    if (shape) m_clothing->remove(std::string(shape->m_url), {}, false);
    std::vector<std::string> before;
    for (const auto& item : m_clothing->getClothes()) {
        const bool fKept =
            std::find(keepLocations.begin(), keepLocations.end(), item->m_location) != keepLocations.end();
        if (item->isWorn() && !item->isSkin() && !item->isUnderwear() && !fKept) before.push_back(item->m_url);
    }
    for (const auto& [url, location] : uniform) m_clothing->wear(url, location, false, true);
    for (const std::string& url : before) {
        const auto isIt = [&](const auto& part) { return part.first == url; };
        if (std::ranges::none_of(uniform, isIt)) m_clothing->remove(url, {}, false);
    }
}

void WorldPerson::wearForRoom(const std::string& url, const std::string& location) {
    m_clothing->wear(Interface::imagePathOffset() + url, location, false, true);
}
void WorldPerson::takeOffForRoom(const std::string& url) {
    m_clothing->remove(Interface::imagePathOffset() + url, {}, false);
}

void WorldPerson::setClothingChangeAnimation(const std::string& location, const std::string& url) {
    if (m_loadState < kCharacterClothesLoaded) return;
    constexpr double kHeight = 700;
    const double ratio = m_person->getCamera() ? m_person->getCamera()->getDistanceRatio(getDepth()) : 1;
    auto cloud = make<ChangeAnimation>(int(kHeight * ratio), url, location == "all" ? "reveal" : "");
    m_clothing->m_changeAnimation = cloud;
    addChild(cloud);
}

// --- clothes for a time ---

void WorldPerson::addSpecialItem(const std::string& url, const std::string& location, int duration, int itemID) {
    const ClothingItem* worn = m_clothing->getClothingItemForURL(url, &ClothingItem::isWorn);
    if (!m_fMe && worn && worn->getItemID() != 0) return;  // his own: the server has told of it, too
    if (m_durationOverride != 0) duration = m_durationOverride;
    const bool fBuilt = m_loadState >= kCharacterClothesLoaded;
    if (fBuilt && !isWearingItem(url)) setClothingChangeAnimation(location);
    const Ref<ClothingItem> record = &m_clothing->add(url, location, true, itemID);
    record->m_isSpecial = true;
    record->setDuration(duration);
    if (std::find(m_specialItems.begin(), m_specialItems.end(), record) == m_specialItems.end()) {
        m_specialItems.push_back(record);
    }
    if (!fBuilt) return;
    m_clothing->wearSpecial(url, location, duration, 0, true, itemID);
    if (!m_fMe) return;
    if (handler()) handler()->wearSpecialItem(m_userid, url, location);
    m_fBroadcastSpecial = true;
}

void WorldPerson::announceSpecialItems(double atLeast) {
    for (const auto& item : m_specialItems) {
        const double ends = item->getExpirationTime();
        if (ends != 0 && ends - Clock::now() <= atLeast) continue;
        if (handler()) handler()->wearSpecialItem(m_userid, item->m_url, item->m_location);
    }
}

void WorldPerson::onItemRemoved(PersonEvent& event) {
    const std::string url = event.getUrl();
    const auto isOver = [&](const auto& item) { return item->m_url == url && !item->isWorn(); };
    if (!std::erase_if(m_specialItems, isOver) || !handler()) return;
    // It had taken a ghost's sheet off. Whoever works keeps his apron.
    if (m_clothing->isUncovered() && !m_clothing->isTryingOnClothes()) updateClothes();
    if (!m_fMe) return;
    handler()->removeSpecialItem(m_userid, url);
    handler()->removeExpiredItems();
    m_clothes = nullptr;  // it is no longer true
}

void WorldPerson::updateSpecialItemTimer(int duration) {
    m_durationOverride = duration;
    if (duration == 0 || m_specialItems.empty()) return;
    const Ref<ClothingItem> first = m_specialItems.front();
    first->setDuration(duration);
    m_specialItemTimer->remove(*first);
    m_specialItemTimer->add(first);
}

void WorldPerson::onTimerActivated() {
    if (!m_specialItemTimer->isRunning() || !m_room || m_fInvisible || m_fTimerHidden) return;
    m_world.addChild(m_specialItemTimer);
}

void WorldPerson::showSpecialItemTimer(bool fShow) {
    m_fTimerHidden = !fShow;
    if (!m_specialItemTimer) return;
    fShow ? onTimerActivated() : m_specialItemTimer->removeFromParent();
}

}  // namespace zantalia
