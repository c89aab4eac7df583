#include <algorithm>
#include <numbers>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/core/localization/LString.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/rooms/Room.h"
#include "client/world/DanceOff.h"
#include "client/world/HelperRoomOverride.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldSettings.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Clock.h"

namespace zantalia {

static constexpr double kRadian = 180 / std::numbers::pi;

WorldPerson* WorldMessageHandler::person(const MessageBody& body) const {
    return world_.getPerson(body.getInteger(Tag::kTagUser));
}

// --- where the player is ---

void WorldMessageHandler::receivedTown(Message& message) {
    std::string room = message.getString(Tag::kTagURL);
    auto asked = std::find_if(askedRooms_.begin(), askedRooms_.end(), [&](const std::string& name) {
        return name == room || name == HelperRoomOverride::getRoomNameForServer(room);
    });
    if (asked != askedRooms_.end()) askedRooms_.erase(askedRooms_.begin(), asked + 1);
    bool fLate = !askedRooms_.empty();  // the player has gone on meanwhile
    fSwitchingRooms_ = fLate;
    if (connectStart_ > 0) {
        int time = int(runtime::Clock::now() - std::exchange(connectStart_, 0));
        sendLogMessage("World: Connect", "connect time", time);
    }
    if (!fLate) world_.onReceivedTown(room, message.getString(Tag::kTagPlaceName));
    message.addInteger(Tag::kTagPerson, world_.getRoomOwner());
}

// --- who is here ---

void WorldMessageHandler::receivedPeople(const MessageBody& body) {
    MessageBody* list = body.getChildByTag(Tag::kTagPeople);
    if (!list) return;
    if (!world_.getRoom()) return Output::debug("received people, but not in room");

    WorldClient::People present = world_.getPeople();
    for (auto person = present.rbegin(); person != present.rend(); ++person) {
        auto isListed = [&](MessageBody* child) { return child->getInteger(Tag::kTagUser) == (*person)->getUserID(); };
        if ((*person)->isMe() || std::ranges::any_of(list->children(), isListed)) continue;
        world_.removePerson((*person)->getUserID());
    }
    bool fNewcomers = false;
    for (MessageBody* child : list->children()) {
        if (WorldPerson* known = person(*child)) {
            known->updatePlayerFromMessage(*child);
        } else {
            addNewPerson(*child);
            fNewcomers = true;
        }
    }
    if (std::exchange(fFirstPeople_, false)) {
        takePositionSlot();
        world_.setMePositionWithGroup() || world_.setMePositionWithGotoPerson() || world_.setMePositionByNPC() ||
            world_.setMePositionBesideOthers();
    } else if (fNewcomers) {
        greetNewcomers();
    }
}

static Position readPlace(const MessageBody& body) {
    if (body.getBoolean(Tag::kTagMoving)) {
        return {double(body.getInteger(Tag::kTagDestX)), double(body.getInteger(Tag::kTagDestY)),
                double(body.getInteger(Tag::kTagDestZ))};
    }
    if (!body.fHasField(Tag::kTagX)) return RoomEntryLocation::INVALID;
    return {double(body.getInteger(Tag::kTagX)), double(body.getInteger(Tag::kTagY)),
            double(body.getInteger(Tag::kTagZ))};
}

static Ref<Player> readNewPlayer(const MessageBody& body, bool fReal) {
    int userid = body.getInteger(Tag::kTagUser);
    if (Player* known = Pcache::getPlayer(userid)) return known;
    bool fMember = fReal && body.getBoolean(Tag::kDBMemberIsCurrent);
    return runtime::make<Player>(userid, body.getString(Tag::kTagName), body.getString(Tag::kDBThumbnailURL),
                                 body.getInteger(Tag::kTagLevel), body.getLong(Tag::kTagMoney),
                                 body.getBoolean(Tag::kTagMale), fMember ? 1 : 0, body.getInteger(Tag::kDBBodyType));
}

void WorldMessageHandler::addNewPerson(const MessageBody& body) {
    bool fReal = !body.fHasField(Tag::kTagPlayer) || body.getBoolean(Tag::kTagPlayer);
    Position position = readPlace(body);
    bool fMobile = position == Position(0, 0, -1);
    if (position.m_a == 0 && position.m_b == 0 && position.m_c <= 0 && world_.getRoom()->showPeople()) {
        position = world_.getRoom()->getEntryPosition({}, true);  // he has no place yet
    }
    Ref<Player> player = readNewPlayer(body, fReal);
    if (body.fHasField(Tag::kDBImageTypes)) player->imageTypes = body.getInteger(Tag::kDBImageTypes);
    Ref<WorldPerson> person = runtime::make<WorldPerson>(world_, player, fReal, fMobile);
    person->updatePlayerFromMessage(body);
    world_.addPerson(person, &position);
    person->setPlayer(Pcache::getPlayer(player->getUserID()));
}

// What they cannot know of the player yet.
void WorldMessageHandler::greetNewcomers() {
    Ref<WorldPerson> me = world_.getMe();
    if (!me || !me->isLoaded()) return;
    if (me->shouldBroadcastOutfit()) me->broadcastOutfit(false);
    me->broadcastIdleAnimation();
    me->broadcastEmote();
    me->broadcastHelperStatus();
}

void WorldMessageHandler::receivedPlayerInfo(const MessageBody& body) {
    if (WorldPerson* who = person(body)) who->updatePlayerFromMessage(body);
}

// The cache reads the same message after this.
void WorldMessageHandler::receivedCharacterDetails(const MessageBody& body) {
    std::int32_t userid = body.getInteger(Tag::kTagUser);
    Delayer::nextFrame({this, [this, userid] {
                            WorldPerson* who = world_.getPerson(userid);
                            if (who) who->setPlayer(Pcache::getPlayer(userid));
                        }});
}

// --- moves ---

void WorldMessageHandler::receivedMove(Message& message) {
    if (WorldPerson* who = person(message.getBody())) who->readMotionFromMessage(message.getBody());
}

void WorldMessageHandler::sendMoveRequest(double x, double y, double z, unsigned speed) {
    if (x == 0 && y == 0 && z == 0 && world_.getRoom() && world_.getRoom()->showPeople()) {
        return sendLogMessage("ERROR: INVALID CHARACTER DESTINATION (0,0,0) IN SEND MOVE MESSAGE", "", 0);
    }
    Ref<Message> message = createMessage(MsgTag::kTagMessageMoveRequest);
    MessageBody& move = message->createChild(Tag::kTagMoving);
    move.addShort(Tag::kTagDestX, int(x));
    move.addShort(Tag::kTagDestY, int(y));
    move.addShort(Tag::kTagDestZ, int(z));
    move.addShort(Tag::kTagSpeed, int(speed));
    sendMessage(*message);
}

// --- looks ---

void WorldMessageHandler::requestClothes(std::int32_t user) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageClothes);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagFields, "location");
    ask(*message);
}

void WorldMessageHandler::requestInventory(std::int32_t user, const std::string& fields) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageInventory);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagFields, fields);
    ask(*message);
}

void WorldMessageHandler::requestDefaultOutfit() {
    Ref<Message> message = createMessage(MsgTag::kTagMessageGetDefaultOutfit);
    message->addInteger(Tag::kTagUser, userID_);
    ask(*message);
}

void WorldMessageHandler::saveDefaultOutfit() {
    Ref<Message> message = createMessage(MsgTag::kTagMessageSaveDefaultOutfit);
    message->addInteger(Tag::kTagUser, userID_);
    sendMessage(*message);
}

void WorldMessageHandler::receivedClothes(Message& message) {
    if (WorldPerson* who = person(message.getBody())) who->onReceivedClothes(message.getBody());
}
void WorldMessageHandler::receivedTryClothes(Message& message) {
    if (WorldPerson* who = person(message.getBody())) who->onReceivedTryClothes(message.getBody());
}
void WorldMessageHandler::receivedChangedClothes(Message& message) {
    if (WorldPerson* who = person(message.getBody())) who->onReceivedChangedClothes(message.getBody());
}
void WorldMessageHandler::receivedDefaultOutfit(Message& message) {
    std::int32_t userid = message.getInteger(Tag::kTagUser);
    WorldPerson* who = world_.getPerson(userid ? userid : userID_);
    if (who) who->onReceivedDefaultOutfit(message.getBody());
}

// --- animations ---

void WorldMessageHandler::requestAnimations(std::int32_t user) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageAnimations);
    message->addInteger(Tag::kTagUser, user);
    message->addString(Tag::kTagFields, "animation");
    ask(*message);
}

bool WorldMessageHandler::requestStartAnimation(const Animation& a) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageStartAnimation);
    message->addInteger(Tag::kTagUser, a.user);
    if (!a.animation.empty()) message->addString(Tag::kTagAnimation, a.animation);
    if (a.angle) message->addInteger(Tag::kTagFacing, *a.angle * kRadian);
    if (!a.type.empty()) message->addString(Tag::kTagType, a.type);
    message->addBoolean(Tag::kTagCommand, a.fEarn);
    message->addBoolean(Tag::kTagEcho, !a.fNoEcho);
    message->addBoolean(Tag::kTagLoop, a.fLoop);
    message->addBoolean(Tag::kTagInterrupt, a.fInterrupt);
    if (a.offset) message->addInteger(Tag::kTagZ, *a.offset);
    return sendMessage(*message);
}

void WorldMessageHandler::receivedAnimations(const MessageBody& body) {
    WorldPerson* who = person(body);
    if (!who) return;
    std::vector<DanceOffAnimation> moves;
    for (MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kDBItems) continue;
        std::string url = child->getString(Tag::kDBItemURL);
        std::size_t male = url.find("/male");
        if (who->isFemale() && male != std::string::npos) url.replace(male, 5, "/female");
        const std::string name = LS(child->getString(Tag::kDBName)).toString();
        const int level = child->getInteger(Tag::kDBMinimumLevel);
        who->addAnimation(url, true, name, level, who->isMe());
        moves.push_back({name, level, child->getString(Tag::kDBType), url, child->getInteger(Tag::kDBItemID)});
    }
    if (who->isMe()) world_.getDanceOff().updateAnimations(moves);
}

void WorldMessageHandler::receivedStartAnimation(const MessageBody& body) {
    Ref<WorldPerson> who = person(body);
    bool fEarn = body.getBoolean(Tag::kTagCommand);
    if (!who || (fEarn && !who->isAnimationEnabled())) return;
    std::string type = body.getString(Tag::kTagType), name = body.getString(Tag::kTagAnimation);
    bool fLoop = body.getBoolean(Tag::kTagLoop), fQueue = !body.getBoolean(Tag::kTagInterrupt);
    bool fDigs = name.find("digger") != std::string::npos;
    std::optional<double> angle, offset;
    if (body.fHasField(Tag::kTagFacing)) angle = body.getInteger(Tag::kTagFacing) / kRadian;
    if (body.fHasField(Tag::kTagZ)) offset = body.getInteger(Tag::kTagZ);

    if (type == "idle0" || type == "idle1") {
        who->setIdleAnimation(name, angle, type == "idle1", fLoop, offset);
    } else if (!name.empty() && !fDigs) {
        if (who->startAnimation(name, fQueue, angle, fLoop, fEarn)) {
            who->startIdleAnimation(angle, fEarn);
            const WorldSettings* settings = world_.getSettings();
            if (!fGameRoom_ && who->isMe() && fEarn && type == "vesk") {
                sendRoomActivity(settings ? settings->getActivityVesk("animation") : 0);
            }
        }
    } else if (!who->isMe() && angle) {
        who->rotateTo(*angle);
    }
    who->setAFK(false);
    if (!fDigs) return;
    std::int32_t shovel = who->startDig(name);
    if (!who->isMe() || shovel <= 0) return;
    Ref<Message> dig = createMessage(MsgTag::kTagMessageDig);
    dig->addInteger(Tag::kDBItemID, shovel);
    sendMessage(*dig);
    world_.getShellInterface().holdBack();
}

// The others learn from the player what he found.
void WorldMessageHandler::receivedDig(Message& message) {
    world_.getShellInterface().stopHolding();
    Ref<WorldPerson> me = world_.getMe();
    MessageBody* prize = message.getChildByTag(Tag::kTagPrize);
    if (!me || !prize) return;
    me->readDigPrizeFromMessage(*prize);
    Ref<Message> notice = echo(userID_, "digPrize");
    me->addDigPrizeToMessage(notice->createChild(Tag::kTagPrize));
    sendMessage(*notice);
}

}  // namespace zantalia
