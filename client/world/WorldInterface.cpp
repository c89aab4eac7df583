/*
 * Offers the room, its people, sounds, throwing, messages and the shop as plain calls, in which
 * people are named by their user id. Calls on the room or on a person look their target up anew
 * through getRoom() or person(), and do nothing or return an empty value when it isn't there.
 * destroy() cuts the link to the world, after which these lookups find nothing. Some actions of
 * the player himself, such as animations and throws, are shown here and also sent through the
 * world's message handler.
 */
#include "client/world/WorldInterface.h"

#include <algorithm>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/localization/LString.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/protocol/MessageHandlerTownSreq.h"
#include "client/quests/QuestManager.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/rooms/ThrowManager.h"
#include "client/shell/ShellPlayers.h"
#include "client/shopping/DialogBuyGift.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/RoomObject.h"
#include "client/world/RoomSound.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;

// The shared town handler gets this object as its dispatcher and sendMessage() as its way out.
// Once the world is gone, sendMessage() answers false instead of reaching for a handler.
WorldInterface::WorldInterface(WorldClient* world) : world_(world) {
    MessageHandlerTownSreq::instance().init(Ref<EventDispatcher>(this),
                                            {this, [this](Message& message) { return sendMessage(message); }});
}

void WorldInterface::destroy() {
    // Others may still hold references to this object, so it stays usable and merely goes quiet.
    world_ = nullptr;
}

// A person found here proves that world_ is set. Methods that got one therefore use world_ without
// asking again, and a change here must keep that true.
WorldPerson* WorldInterface::person(std::int32_t userid) const {
    return world_ ? world_->getPerson(userid) : nullptr;
}

// --- the room ---

Room* WorldInterface::getRoom() const {
    // As with person(), a room proves that world_ is set. The result is null between rooms too, if
    // the world has none then.
    return world_ ? world_->getRoom() : nullptr;
}
std::string WorldInterface::getPathOffset() const {
    return Interface::imagePathOffset();
}
std::string WorldInterface::getRoomURL() const {
    return getRoom() ? getRoom()->getURL() : "";
}
std::int32_t WorldInterface::getRoomOwner() const {
    return world_ ? world_->getRoomOwner() : 0;
}
runtime::Xml WorldInterface::getRoomXML() const {
    return world_ ? world_->getRoomXML() : runtime::Xml();
}
const RoomRequest* WorldInterface::getCurrentRoomRequest() const {
    return world_ ? world_->getHistory().getCurrentPlace() : nullptr;
}
const RoomRequest* WorldInterface::getPreviousRoomRequest() const {
    return world_ ? world_->getHistory().getPreviousPlace() : nullptr;
}
// The details are optional, and the pointer is passed on as it is, null included.
void WorldInterface::gotoPlace(const std::string& place, const RoomDetails* details) {
    if (world_) world_->requestRoom(place, details);
}

Ref<RoomObject> WorldInterface::addItemToRoom(const Ref<DisplayObject>& item, const Position& location, int layer) {
    return getRoom() ? getRoom()->addItem(item, location, 1, layer) : nullptr;
}
Ref<RoomObject> WorldInterface::addItemToRoomXY(const Ref<DisplayObject>& item, int x, int y, int depth, int layer) {
    return getRoom() ? getRoom()->addItemXY(item, x, y, depth, layer) : nullptr;
}
RoomObject* WorldInterface::getItemInRoom(const std::string& name) const {
    return getRoom() ? getRoom()->getItemByName(name) : nullptr;
}
std::vector<RoomObject*> WorldInterface::getRoomItems() const {
    return getRoom() ? getRoom()->getItems() : std::vector<RoomObject*>();
}
void WorldInterface::startAction(const std::string& action) {
    if (getRoom()) getRoom()->startAction(action);
}
void WorldInterface::scroll(const Position& position, int threshold, int speed) {
    if (getRoom()) getRoom()->scroll(position, threshold, speed);
}
void WorldInterface::setCursor(const std::string& cursor) {
    if (getRoom()) getRoom()->setDefaultCursor(cursor);
}
void WorldInterface::setCursor(const Ref<DisplayObject>& picture) {
    if (getRoom()) getRoom()->setDefaultCursor(picture);
}
void WorldInterface::showRadioSelector() {
    if (getRoom()) getRoom()->showRadioSelector();
}
void WorldInterface::triggerIntroCharmParty() {
    constexpr int kLatest = 2000;
    if (!world_) return;
    for (const Ref<WorldPerson>& person : world_->getPeople()) {
        // Inhabitants only, and a draw other than 0 leaves one out, so a different group speaks
        // each time.
        if (!person->isInhabitant() || Chance::below(2)) continue;
        // Each one gets his own delay below kLatest, so the bubbles don't open all at once.
        Delayer::call(Chance::below(kLatest), {person, [person = person.get()] { person->showIntroCharmPartyChat(); }});
    }
}

void WorldInterface::trackExit() {
    TrackHelperExitButton::send(getItemInRoom("exit_button"));
}

std::optional<Position> WorldInterface::screenToWorldCoordinates(int x, int y, int depth) const {
    // An empty optional tells the caller that there is no room. A made-up position could be taken
    // for a real one.
    return getRoom() ? std::optional(getRoom()->screen2Dto3D(x, y, depth)) : std::nullopt;
}
std::optional<Position> WorldInterface::stageToWorldCoordinates(int x, int y, int height) const {
    return getRoom() ? std::optional(getRoom()->stageToWorld(x, y, height)) : std::nullopt;
}
std::optional<runtime::Point> WorldInterface::worldToScreenCoordinates(const Position& position) const {
    return getRoom() ? std::optional(getRoom()->worldToScreen(position)) : std::nullopt;
}
runtime::Point WorldInterface::worldToStageCoordinates(const Position& position) const {
    // The camera does this alone and needs no room, so unlike its neighbours this one always has a
    // result.
    return WorldCamera::getCam()->getStageCoords(position.m_a, position.m_b, position.m_c);
}

void WorldInterface::setWalkableArea(const Position& min, const Position& max, int state, bool fUpdatePeople) {
    // The height of the first corner picks the grid, cut down to a whole number. The height of the
    // other corner plays no part.
    RoomGrid* grid = getRoom() ? getRoom()->getGrid(int(min.m_c)) : nullptr;
    if (!grid) return;
    grid->setGridSquareRectState(min.m_a, min.m_b, max.m_a, max.m_b, state);
    // Only a newly blocked area can leave somebody standing where he may not be. Other states move
    // nobody.
    if (!fUpdatePeople || state != RoomGrid::kBlocked) return;
    // The lower edges belong to the area and the upper ones don't. From 2 to 5, a person at 2 or
    // 4.9 must leave and one at 5 may stay, so areas that share an edge don't both claim him.
    walkOut(*grid, [&](const Position& p) {
        return min.m_a <= p.m_a && p.m_a < max.m_a && min.m_b <= p.m_b && p.m_b < max.m_b;
    });
}

void WorldInterface::setWalkableAreaPoly(const std::vector<runtime::Point>& vertices, int state, bool fUpdatePeople) {
    RoomGrid* grid = getRoom() ? getRoom()->getGrid() : nullptr;
    if (!grid) return;
    // The grid must change before walkOut() runs, since that asks the same grid for the closest
    // legal place. With the old state it could send people to a spot that is blocked now.
    grid->setGridSquarePolyState(vertices, state);
    if (!fUpdatePeople || state != RoomGrid::kBlocked) return;
    walkOut(*grid, [&](const Position& p) { return RoomGrid::isPointInPoly(p.m_a, p.m_b, vertices); });
}

// The player; at his home also the inhabitants, whom nobody else moves there.
void WorldInterface::walkOut(const RoomGrid& grid, const std::function<bool(const Position&)>& isInside) {
    // Goes through a copy of the list, so a walk that changes the people can't upset the loop.
    // world_ is used unchecked, because both callers got their grid from its room.
    for (const Ref<WorldPerson>& who : WorldClient::People(world_->getPeople())) {
        // A room without an owner has the owner id 0, and there only the player himself is moved.
        if (!who->isMe() && !(who->isInhabitant() && world_->getRoomOwner())) continue;
        Position here = who->getPosition();
        std::optional<Position> out = isInside(here) ? grid.getClosestLegalPosition(here) : std::nullopt;
        // No legal place, or the one where he already stands, leaves him alone.
        if (out && *out != here) who->walkTo(*out);
    }
}

// --- people ---

std::int32_t WorldInterface::getMyUserID() const {
    return world_ ? world_->getUserID() : 0;
}
Ref<WorldCharacter> WorldInterface::getCharacter(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? WorldCharacter::of(*who) : nullptr;
}
ChatBubble* WorldInterface::getChatBubble(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? who->getChatBubble() : nullptr;
}
bool WorldInterface::isFemale(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who && who->isFemale();
}
std::string WorldInterface::getName(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? who->getName() : "";
}

void WorldInterface::wearItem(std::int32_t userid, const std::string& url, const std::string& location,
                              std::int32_t id) {
    if (WorldPerson* who = person(userid)) who->addItem(url, location, true, id);
}
void WorldInterface::wearSpecialItem(std::int32_t userid, const std::string& url, const std::string& location,
                                     int duration) {
    if (WorldPerson* who = person(userid)) who->addSpecialItem(url, location, duration);
}
void WorldInterface::wearOutfit(std::int32_t userid, const std::vector<Ref<Item>>& items, bool fRemove) {
    if (WorldPerson* who = person(userid)) who->wearOutfit(items, fRemove);
}
void WorldInterface::removeItem(std::int32_t userid, const std::string& url) {
    if (WorldPerson* who = person(userid)) who->removeItem(url, true);
}
bool WorldInterface::isWearingItem(std::int32_t userid, const std::string& url) const {
    WorldPerson* who = person(userid);
    return who && who->isWearingItem(url);
}

void WorldInterface::rotateTo(std::int32_t userid, double angle, bool fLock) {
    if (WorldPerson* who = person(userid)) who->rotateTo(angle, fLock);
}

void WorldInterface::startAnimation(std::int32_t userid, const std::string& animation, bool fLoop, bool fInterrupt,
                                    std::optional<double> angle, bool fBroadcast) {
    // The reference keeps him alive through the calls below, even if one of them takes him out of
    // the room.
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    // Only the player's own animation is announced, and only on request. For anybody else the call
    // changes just the picture on this device.
    if (who->isMe() && fBroadcast) {
        world_->getMessageHandler()->requestStartAnimation({.user = userid,
                                                            .animation = animation,
                                                            .angle = angle,
                                                            .fLoop = fLoop,
                                                            .fInterrupt = fInterrupt,
                                                            .fNoEcho = true});
    }
    // The flag is turned round on the way: fInterrupt as true goes in as false. The message above
    // carries it unturned.
    who->startAnimation(animation, !fInterrupt, angle, fLoop);
}

void WorldInterface::setIdleAnimation(std::int32_t userid, const std::string& nameOrURL, std::optional<double> angle,
                                      int duration, bool fLoop, std::optional<double> offset) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    who->setIdleAnimation(nameOrURL, angle, duration, fLoop, offset);
    // A negative duration keeps the idle animation on this device. Zero is still sent.
    if (!who->isMe() || duration < 0) return;
    world_->getMessageHandler()->requestStartAnimation({.user = userid,
                                                        .animation = nameOrURL,
                                                        .angle = angle,
                                                        .type = "idle" + std::to_string(duration),
                                                        .fLoop = fLoop,
                                                        .offset = offset,
                                                        .fNoEcho = true});
}

int WorldInterface::getAnimationLength(const std::string& animation) const {
    // The question names no user, so the player's own avatar answers for everybody. Without one
    // the length is -1, which can't be mistaken for a real length.
    WorldPerson* me = world_ ? world_->getMe() : nullptr;
    return me ? me->getAnimationLength(animation) : -1;
}
std::string WorldInterface::getCharacterAnimation(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? who->getActiveAnimation() : "";
}
void WorldInterface::setWalkAnimation(std::int32_t userid, const std::string& nameOrURL) {
    if (WorldPerson* who = person(userid)) who->setWalkAnimation(nameOrURL);
}
void WorldInterface::enableUserAnimation(std::int32_t userid, bool fEnable) {
    if (WorldPerson* who = person(userid)) who->enableAnimation(fEnable);
}

bool WorldInterface::walkTo(std::int32_t userid, const Position& location, unsigned speed, const WalkDone& onDone) {
    WorldPerson* who = person(userid);
    Room* room = getRoom();
    // False here also means that onDone isn't called, so a caller that waits for it must look at
    // the result.
    if (!who || !room) return false;
    // A target above or below height 0 that the room can't reach, such as a spot in the air, has
    // no way over the floor. At height 0 this is false without asking the room.
    bool fOffFloor = location.m_c != 0 && !room->canMoveTo(location);
    // Instant moves and those off the floor go straight to the avatar. The others go through the
    // room, which gets the avatar, the target and the callback.
    if (speed == RoomPerson::kInstantSpeed || fOffFloor) return who->walkTo(location, speed, false, onDone);
    return room->movePerson(*who, location, speed, onDone);
}

std::optional<Position> WorldInterface::getCharacterPosition(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? std::optional(who->getPosition()) : std::nullopt;
}

void WorldInterface::setCharacterPosition(std::int32_t userid, const Position* position, std::optional<double> offsetC,
                                          int duration) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    // Position and offset are independent. Null leaves him where he is, and an empty offset leaves
    // his offset alone.
    if (position) {
        // A walk still under way would otherwise carry him off from the new place.
        who->stop();
        who->setPosition(*position);
    }
    if (offsetC) who->setOffset(*offsetC, duration);
}

std::optional<runtime::Point> WorldInterface::getCharacterStageLocation(std::int32_t userid) const {
    WorldPerson* who = person(userid);
    return who ? std::optional(who->getStagePosition()) : std::nullopt;
}

std::optional<runtime::Rect> WorldInterface::getCharacterBounds(std::int32_t userid, const DisplayObject* target,
                                                                const std::string& part) const {
    WorldPerson* who = person(userid);
    if (!who) return std::nullopt;
    // Without a target the bounds are measured on the stage.
    const DisplayObject* space = target ? target : stage2d();
    // No part means the whole picture. The head has a method of its own, and another name is
    // looked up as a part.
    if (part.empty()) return who->getPersonImageBounds(space);
    return part == "head" ? who->getHeadBounds(space) : who->getPartBounds(space, part);
}

void WorldInterface::setCharacterVisible(std::int32_t userid, bool fVisible) {
    if (WorldPerson* who = person(userid)) who->setVisibility(fVisible);
}
void WorldInterface::setCharacterDisplay(std::int32_t userid, int mode) {
    if (WorldPerson* who = person(userid)) who->setDisplayMode(mode);
}
void WorldInterface::setCharacterMask(std::int32_t userid, const Ref<DisplayObject>& mask, const std::string& type) {
    WorldPerson* who = person(userid);
    if (!who) return;
    // An empty or unknown type also gives an erase mask, since only the exact text "alpha" chooses
    // the other kind.
    if (type == "alpha") {
        who->setMask(mask);
    } else {
        who->setEraseMask(mask);
    }
}
void WorldInterface::setCharacterChatBubble(std::int32_t userid, int type, int offsetX, int offsetY) {
    if (WorldPerson* who = person(userid)) who->setChatBubble(type, offsetX, offsetY);
}
Ref<DisplayObject> WorldInterface::getCharacterSnapshot(std::int32_t userid, int mode) const {
    WorldPerson* who = person(userid);
    return who ? who->getCharacterSnapshot(mode) : nullptr;
}
void WorldInterface::addEventListenerToCharacter(std::int32_t userid, runtime::EventType type,
                                                 const runtime::Listener& listener, bool fCapture, int priority) {
    if (WorldPerson* who = person(userid)) who->addEventListener(type, listener, fCapture, priority);
}
void WorldInterface::removeEventListenerFromCharacter(std::int32_t userid, runtime::EventType type,
                                                      const runtime::Listener& listener) {
    if (WorldPerson* who = person(userid)) who->removeEventListener(type, listener);
}

// --- throwing ---

// Where a thing must fly to be caught.
static runtime::Point catchPoint(WorldPerson& person) {
    runtime::Point point = person.getStagePosition();
    // Stage heights grow downwards, so subtracting lifts the point by two thirds of his picture.
    // At y 400 and a height of 150 the thing flies to 300.
    point.y -= person.getPersonImageBounds(stage2d()).height * 2 / 3;
    return point;
}

void WorldInterface::throwItem(std::int32_t userid, std::int32_t, const std::string& url, runtime::Point stage,
                               int count, const std::string& chat, bool fForceThrowThroughServer,
                               Callback<void()> onComplete) {
    Ref<WorldPerson> thrower = person(userid);
    if (!thrower) return;
    // A real person's throw is shown here at once, unless it is forced through the server.
    // onComplete goes along with this local throw only.
    if (thrower->isReal() && !fForceThrowThroughServer) {
        world_->getThrowManager()->throwItem(*thrower, url, stage, count, onComplete);
    }
    // What is left to send are the player's own throws, those of people who aren't real and forced
    // ones. Another real person's throw ends here, having only been shown.
    if (!thrower->isMe() && thrower->isReal() && !fForceThrowThroughServer) return;
    // The message carries a place in the room, not on this stage, because the same stage point may
    // lie over another spot on a different screen.
    runtime::Point room = SpriteStage2d::mapCoordToLocal(getRoom(), stage);
    world_->getMessageHandler()->sendThrow({.user = userid,
                                            .url = url,
                                            .x = int(room.x),
                                            .y = int(room.y),
                                            .count = count,
                                            .chat = chat,
                                            .fForceDisplay = fForceThrowThroughServer});
}

void WorldInterface::throwFood(std::int32_t userid, std::int32_t itemid, const std::string& url) {
    if (!person(userid)) return;
    // The thrower goes to the end of the list, because throwToNextPerson() takes from the back.
    // With thrower 7 and others 3 and 5 the list is 3, 5, 7, so 7 throws to 5 and 5 to 3.
    std::vector<std::int32_t> people;
    for (const Ref<WorldPerson>& who : world_->getPeople()) {
        if (who->getUserID() != userid) people.push_back(who->getUserID());
    }
    people.push_back(userid);
    throwToNextPerson(std::move(people), itemid, url, true);
}

// The last one throws to the one before.
void WorldInterface::throwToNextPerson(std::vector<std::int32_t> people, std::int32_t itemid, const std::string& url,
                                       bool fFirst) {
    // One person left has nobody to throw to, and this ends the round.
    if (people.size() < 2) return;
    Ref<WorldPerson> thrower = person(people.back());
    people.pop_back();
    // The thrower may have left while the thing was flying to him. The round then stops, as nobody
    // has it any more.
    if (!thrower || !thrower->stage()) return;
    Ref<WorldPerson> target = person(people.back());
    // Those who left or aren't on the stage are dropped from the list until someone can catch. If
    // nobody is left, the round ends without a throw.
    while (!target || !target->stage()) {
        people.pop_back();
        if (people.empty()) return;
        target = person(people.back());
    }
    runtime::Point stage = catchPoint(*target);
    // The next throw starts when this one is complete. The lambda copies the list and the address
    // text, since the reference may be gone by then. The catcher is still at the back of the
    // copied list and so becomes the next thrower.
    world_->getThrowManager()->throwItem(*thrower, url, stage, 1,
                                         {this, [=, this] { throwToNextPerson(people, itemid, url, false); }});
    // One message stands for the whole round, sent for the first throw and marked with fToAll.
    // Sending one for every later throw would start further rounds of messages.
    if (!fFirst || !thrower->isMe()) return;
    runtime::Point room = SpriteStage2d::mapCoordToLocal(getRoom(), stage);
    world_->getMessageHandler()->sendThrow(
        {.user = thrower->getUserID(), .url = url, .x = int(room.x), .y = int(room.y), .fToAll = true});
}

void WorldInterface::throwGift(std::int32_t from, std::int32_t to, std::int32_t itemid, const std::string& url) {
    WorldPerson* giver = person(from);
    WorldPerson* receiver = person(to);
    // Both must be on the stage, because the aim is worked out from where the receiver is seen.
    if (!giver || !receiver || !giver->stage() || !receiver->stage()) return;
    // Forced through the server, so throwItem() doesn't show it here first but sends it with
    // fForceDisplay set.
    throwItem(from, itemid, url, catchPoint(*receiver), 1, {}, true);
}

void WorldInterface::emote(std::int32_t userid, std::int32_t itemID, const std::string& url) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    who->setEmoticon(url, itemID);
    // The broadcast takes no arguments, so the emoticon must already be set on the avatar.
    if (who->isMe()) who->broadcastEmote();
}

void WorldInterface::showQuestDetails(int questID) {
    QuestManager* quests = world_ ? world_->getQuestManager() : nullptr;
    if (quests) quests->showQuestDetails(questID);
}

// --- messages, sound, shell ---

bool WorldInterface::sendMessage(Message& message) {
    WorldMessageHandler* handler = world_ ? world_->getMessageHandler() : nullptr;
    // False when there is no handler, just as when the handler reports a failure, so the caller
    // needs one check for both.
    return handler && handler->sendMessageToServer(message);
}
void WorldInterface::ask(Message& question) {
    if (WorldMessageHandler* handler = world_ ? world_->getMessageHandler() : nullptr) handler->ask(question);
}
void WorldInterface::sendChat(std::int32_t user, const std::string& text, const std::string& format) {
    WorldMessageHandler* handler = world_ ? world_->getMessageHandler() : nullptr;
    if (handler) handler->sendChat(user, text, format);
}
void WorldInterface::resetMessageCount() {
    if (world_ && world_->getMessageHandler()) world_->getMessageHandler()->setMessageCount(0);
}

Ref<RoomSound> WorldInterface::addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow) {
    return getRoom() ? getRoom()->addSound(name, url, duration, fLoadNow) : nullptr;
}
Ref<RoomSound> WorldInterface::playSound(const std::string& urlOrName, int loops, double volume) {
    // Callers write 0 loops for a sound without end, and the room gets its own constant for that.
    return getRoom() ? getRoom()->playSound(urlOrName, 0, loops ? loops : RoomSound::kEndless, volume) : nullptr;
}
void WorldInterface::stopSound(const std::string& urlOrName) {
    if (getRoom()) getRoom()->stopSound(urlOrName);
}
bool WorldInterface::isSoundPlaying(const std::string& urlOrName) const {
    return getRoom() && getRoom()->isSoundPlaying(urlOrName);
}

void WorldInterface::enableMouse(bool fEnable) {
    if (world_) world_->enableMouseEvents(fEnable);
}
void WorldInterface::enableMiniProfile(std::int32_t userid, bool fEnable) {
    // The avatar's switch works the other way round, hence the negation.
    if (WorldPerson* who = person(userid)) who->disableMiniProfile(!fEnable);
}
void WorldInterface::showMiniProfile(std::int32_t userid, const ShellCommands::CardShown& onShown) {
    if (WorldPerson* who = person(userid)) world_->getShellInterface().showMiniProfile(*who, onShown);
}
// Has the nearest stranger in sight wave to the player and open his profile. The answer is false
// when the player has no avatar or nobody fits.
bool WorldInterface::introduceSomebody() {
    const WorldPerson* me = world_ ? world_->getMe() : nullptr;
    if (!me) return false;
    const auto away = [me](const Ref<WorldPerson>& one) {
        const Position at = one->getPosition(), mine = me->getPosition();
        // The distance is taken over the floor and leaves out the height. Someone 3 away one way
        // and 4 the other is 5 away.
        return std::hypot(at.m_a - mine.m_a, at.m_b - mine.m_b);
    };
    // A copy, because the next step strikes people from the list and the world must keep its own.
    WorldClient::People strangers = world_->getPeople();
    std::erase_if(strangers, [](const Ref<WorldPerson>& one) {
        const double x = one->getStagePosition().x;
        // In sight means loaded, visible and between the left and right edge of the design width.
        // The edges themselves don't count, and the vertical place isn't looked at.
        const bool fSeen = one->isLoaded() && one->visible() && x > 0 && x < SpriteStage2d::designWidth;
        return one->isMe() || !fSeen || ShellPlayers::isFriend(one->getUserID());
    });
    if (strangers.empty()) return false;
    // The list isn't empty here, which the search needs for a valid result. Of two at the same
    // distance the first in the list is taken, and the list keeps him alive for the calls below.
    WorldPerson& nearest = **std::ranges::min_element(strangers, {}, away);
    nearest.waveTo(*me);
    nearest.showMiniProfile();
    return true;
}
void WorldInterface::setChatBubbles(bool fEnable, int layer, bool fAllowOverlap) {
    // This switch holds for all chat bubbles, while the layer below is set on the present room
    // alone.
    WorldChatBubble::enableChatBubbles(fEnable, fAllowOverlap);
    if (getRoom()) getRoom()->setChatBubbleLayer(layer);
}
void WorldInterface::hideTopBar(bool fHide) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->hideTopBar(fHide);
}
// Asks for a picture by way of a link that holds the rectangle in whole numbers, with fractions
// cut off. A rectangle at 10, 20 of 300 by 200.7 gives "photo?rect=10,20,300,200".
void WorldInterface::takePicture(const runtime::Rect& stage) {
    std::string link = "photo?rect=";
    for (double side : {stage.x, stage.y, stage.width, stage.height}) link += std::to_string(int(side)) + ",";
    // The loop puts a comma after every side, so the last one is taken off again.
    link.pop_back();
    SystemLink::navigateTo(link);
}
std::string WorldInterface::getString(const std::string& key, const std::vector<std::string>& args) const {
    return LString(key, std::vector<FString>(args.begin(), args.end())).toString();
}
Ref<DisplayObject> WorldInterface::shop(const std::string& type, std::int32_t forUser,
                                        const std::vector<std::int32_t>& itemIDs, const ItemBought& onBuy,
                                        const FString& title) {
    // User 0 stands for the player himself.
    const std::int32_t userid = forUser ? forUser : getMyUserID();
    const WorldPerson* who = person(userid);
    // Somebody in the room brings his player along. For anybody else the cache is asked, so the
    // shop can also open for people who aren't here.
    Player* player = who ? who->getPlayer() : Pcache::getPlayer(userid);
    const std::pair<const char*, const Kgift*> gifts[] = {
        {"gift", &Kgift::Profile}, {"condogift", &Kgift::Condo}, {"gardengift", &Kgift::Garden}};
    for (const auto& [name, kgift] : gifts) {
        // The three gift types have a dialog of their own, which gets neither the item ids nor the
        // title.
        if (player && type == name) return showGifts(*kgift, *player, onBuy);
    }
    // An unknown type or player opens nothing, and the caller gets null.
    if (!player || (type != "quick" && type != "suggested")) return nullptr;
    auto dialog = runtime::make<DialogQuickShop>(*player, itemIDs, true, Purchase(), title);
    dialog->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, [onBuy](EventBuyItemComplete& event) {
        // A purchase that failed also ends in this event, and must not be reported as bought.
        if (!event.kserror.fSuccess()) return;
        // The callback takes one item, so a purchase of several calls it once for each.
        for (const Ref<Item>& item : event.rgitem) onBuy(item);
    });
    dialog->showModal();
    return dialog;
}
double WorldInterface::getFrameRate() const {
    return world_ ? world_->getFPS() : 0;
}
bool WorldInterface::isFutureEnabled() const {
    return Future::fEnabled();
}

}  // namespace zantalia
