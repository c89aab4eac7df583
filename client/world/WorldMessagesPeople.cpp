#include <algorithm>
#include <numbers>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperNumber.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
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
    return world_.getPerson(readRecord<AboutUser>(body).userid);
}

// --- where the player is ---

void WorldMessageHandler::receivedTown(Message& message) {
    const auto news = readRecord<TownStatus>(message);
    auto asked = std::find_if(askedRooms_.begin(), askedRooms_.end(), [&](const RoomWish& wish) {
        return wish.room == news.room || wish.room == HelperRoomOverride::getRoomNameForServer(news.room);
    });
    if (asked != askedRooms_.end()) {
        here_ = *asked;
    } else {  // who may not go there is sent elsewhere: that answers the oldest wish
        asked = askedRooms_.begin();
        forgetWords();
    }
    if (!askedRooms_.empty()) askedRooms_.erase(askedRooms_.begin(), asked + 1);
    const bool fAsksOn = !askedRooms_.empty();
    const bool fLate = way_ == Way::Left || way_ == Way::Back || fAsksOn;  // the player has gone on meanwhile
    if (!fLate) way_ = world_.hasLanded() ? Way::Returns : Way::Arrives;
    if (connectStart_ > 0) {
        int time = int(runtime::Clock::now() - std::exchange(connectStart_, 0));
        sendLogMessage("World: Connect", "connect time", time);
    }
    if (!fLate) world_.onReceivedTown(news);
    if (!fAsksOn) sayAgain(std::exchange(unsaid_, {}));  // back in his room
    message.addInteger(Tag::kTagPerson, world_.getRoomOwner());
}

// What he said for those who were with him isn't for strangers.
void WorldMessageHandler::forgetWords() {
    const auto isSpoken = [](const Ref<Message>& deed) { return deed->getTag() == MsgTag::kTagMessageChat; };
    if (std::erase_if(unsaid_, isSpoken) > 0 && ServerLine::tellUnheard) ServerLine::tellUnheard(false);
}

// --- who is here ---

void WorldMessageHandler::receivedPeople(const PeopleList& people) {
    if (!people.people) return;
    if (!world_.getRoom()) return Output::debug("received people, but not in room");

    const std::vector<PersonInfo>& list = people.people->list;
    WorldClient::People present = world_.getPeople();
    for (auto person = present.rbegin(); person != present.rend(); ++person) {
        const int userid = (*person)->getUserID();
        if (!(*person)->isMe() && !std::ranges::count(list, userid, &PersonInfo::userid)) world_.removePerson(userid);
    }
    bool fNewcomers = false;
    for (const PersonInfo& info : list) {
        if (WorldPerson* known = world_.getPerson(info.userid)) {
            known->updatePlayerFromMessage(info);
        } else {
            addNewPerson(info);
            fNewcomers = true;
        }
    }
    const Way way = std::exchange(way_, Way::Here);
    if (way == Way::Returns) {
        if (const Ref<WorldPerson> me = world_.getMe()) me->announceSpecialItems(0);
        greetNewcomers();  // another server has announced him to all as one
    } else if (way == Way::Arrives) {
        takePositionSlot();
        world_.setMePositionWithGroup() || world_.setMePositionWithGotoPerson() || world_.setMePositionByNPC() ||
            world_.setMePositionBesideOthers();
        world_.makeRoomForTwins();
    } else if (fNewcomers) {
        greetNewcomers();
    }
}

static Position placeOf(const PersonInfo& info) {
    if (info.fMoving) return {double(info.toX), double(info.toY), double(info.toZ)};
    return info.x ? Position(*info.x, info.y, info.z) : RoomEntryLocation::INVALID;
}

static Ref<Player> playerOf(const PersonInfo& info) {
    if (Player* known = Pcache::getPlayer(info.userid)) return known;
    const bool fMember = info.fPlayer && info.fMember.value_or(false);
    return runtime::make<Player>(info.userid, info.name, info.url.value_or(""), info.level.value_or(0),
                                 info.money.value_or(Long()), info.fMale, fMember ? 1 : 0, info.bodyType);
}

void WorldMessageHandler::addNewPerson(const PersonInfo& info) {
    Position position = placeOf(info);
    const Position landing(standsAt_.x, standsAt_.y, standsAt_.z);
    const bool fHasSaid = landing != Position() && landing != RoomEntryLocation::INVALID;
    if (info.userid == userID_ && fHasSaid) position = landing;  // on a slow line the server hasn't heard it yet
    bool fMobile = position == Position(0, 0, -1);
    if (position.a == 0 && position.b == 0 && position.c <= 0 && world_.getRoom()->showPeople()) {
        position = world_.getRoom()->getEntryPosition({}, true);  // he has no place yet
    }
    Ref<Player> player = playerOf(info);
    Ref<WorldPerson> person = runtime::make<WorldPerson>(world_, player, info.fPlayer, fMobile);
    person->updatePlayerFromMessage(info);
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

void WorldMessageHandler::receivedPlayerInfo(const PersonInfo& info) {
    WorldPerson* who = world_.getPerson(info.userid);
    if (!who) return;
    who->updatePlayerFromMessage(info);
    Pcache::changed().notifyObservers();
}

// The cache reads the same message after this.
void WorldMessageHandler::receivedCharacterDetails(const AboutUser& news) {
    int userid = news.userid;
    Delayer::nextFrame({this, [this, userid] {
                            WorldPerson* who = world_.getPerson(userid);
                            if (who) who->setPlayer(Pcache::getPlayer(userid));
                        }});
}

// --- moves ---

void WorldMessageHandler::receivedMove(const MoveNews& move) {
    if (WorldPerson* who = world_.getPerson(move.userid)) who->readMotionFromMessage(move);
}

void WorldMessageHandler::sendMoveRequest(double x, double y, double z, unsigned speed) {
    if (x == 0 && y == 0 && z == 0 && world_.getRoom() && world_.getRoom()->showPeople()) {
        return sendLogMessage("ERROR: INVALID CHARACTER DESTINATION (0,0,0) IN SEND MOVE MESSAGE", "", 0);
    }
    standsAt_ = {std::int16_t(int(x)), std::int16_t(int(y)), std::int16_t(int(z))};
    report(MsgTag::kTagMessageMoveRequest,
           WalkRequest{Destination{standsAt_.x, standsAt_.y, standsAt_.z, std::int16_t(speed)}});
}

// --- looks ---

void WorldMessageHandler::requestClothes(int userid) {
    ask(MsgTag::kTagMessageClothes, UserFields{userid, "location"});
}

void WorldMessageHandler::requestInventory(int userid, const std::string& fields) {
    ask(MsgTag::kTagMessageInventory, UserFields{userid, fields});
}

void WorldMessageHandler::requestDefaultOutfit() { ask(MsgTag::kTagMessageGetDefaultOutfit, AboutUser{userID_}); }

void WorldMessageHandler::saveDefaultOutfit() { keep(MsgTag::kTagMessageSaveDefaultOutfit, AboutUser{userID_}); }

// Between two rooms only the player himself is known: he takes his new look along.
WorldPerson* WorldMessageHandler::wearer(const MessageBody& body) const {
    WorldPerson* who = person(body);
    return who && (who->isMe() || !isBetweenRooms()) ? who : nullptr;
}

void WorldMessageHandler::receivedClothes(Message& message) {
    if (WorldPerson* who = wearer(message.getBody())) who->onReceivedClothes(message.getBody());
}
void WorldMessageHandler::receivedTryClothes(Message& message) {
    if (WorldPerson* who = person(message.getBody())) who->onReceivedTryClothes(message.getBody());
}
void WorldMessageHandler::receivedChangedClothes(Message& message) {
    if (WorldPerson* who = wearer(message.getBody())) who->onReceivedChangedClothes(message.getBody());
}
void WorldMessageHandler::receivedDefaultOutfit(Message& message) {
    const int userid = readRecord<AboutUser>(message).userid;
    WorldPerson* who = world_.getPerson(userid ? userid : userID_);
    if (who) who->onReceivedDefaultOutfit(message.getBody());
}

// --- animations ---

void WorldMessageHandler::requestAnimations(int userid) {
    ask(MsgTag::kTagMessageAnimations, UserFields{userid, "animation"});
}

bool WorldMessageHandler::requestStartAnimation(const Animation& a) {
    const Ref<Message> message = messageWith(
        MsgTag::kTagMessageStartAnimation,
        StartAnimation{
            .userid = a.user,
            .animation = a.animation,
            .type = a.type,
            .degrees = a.angle ? std::optional(HelperNumber::toInt32(*a.angle * kRadian)) : std::nullopt,
            .offset = a.offset ? std::optional(HelperNumber::toInt32(*a.offset)) : std::nullopt,
            .fEarn = a.fEarn,
            .fEcho = !a.fNoEcho,
            .fLoop = a.fLoop,
            .fInterrupt = a.fInterrupt});
    if (a.animation.empty()) return hasWay(*message) && sendMessage(*message);  // he will turn again
    keep(*message);
    return true;
}

void WorldMessageHandler::receivedAnimations(const Belongings& known) {
    WorldPerson* who = world_.getPerson(known.userid);
    if (!who) return;
    std::vector<DanceOffAnimation> moves;
    for (const ItemRecord& move : known.items) {
        std::string url = move.url_;
        std::size_t male = url.find("/male");
        if (who->isFemale() && male != std::string::npos) url.replace(male, 5, "/female");
        const std::string name = LS(move.nameBase_).toString();
        who->addAnimation(url, true, name, move.minimumLevel_, who->isMe());
        moves.push_back({name, move.minimumLevel_, move.type_, url, move.itemID_});
    }
    if (who->isMe()) world_.getDanceOff().updateAnimations(moves);
}

void WorldMessageHandler::receivedStartAnimation(const StartAnimation& start) {
    Ref<WorldPerson> who = world_.getPerson(start.userid);
    if (!who || (start.fEarn && !who->isAnimationEnabled())) return;
    const auto& [user, name, type, degrees, height, fEarn, fEcho, fLoop, fInterrupt] = start;
    bool fDigs = name.find("digger") != std::string::npos;
    std::optional<double> angle, offset;
    if (degrees) angle = *degrees / kRadian;
    if (height) offset = *height;

    if (type == "idle0" || type == "idle1") {
        who->setIdleAnimation(name, angle, type == "idle1", fLoop, offset);
    } else if (!name.empty() && !fDigs) {
        if (who->startAnimation(name, !fInterrupt, angle, fLoop, fEarn)) {
            who->startIdleAnimation(angle, fEarn);
            const WorldSettings* settings = world_.getSettings();
            if (!isGameRoom() && who->isMe() && fEarn && type == "vesk") {
                sendRoomActivity(settings ? settings->getActivityVesk("animation") : 0);
            }
        }
    } else if (!who->isMe() && angle) {
        who->rotateTo(*angle);
    }
    who->setAFK(false);
    if (!fDigs) return;
    int shovel = who->startDig(name);
    if (!who->isMe() || shovel <= 0) return;
    if (!insist(MsgTag::kTagMessageDig, Dig(shovel))) return;
    world_.getShellInterface().holdBack();
}

// The others learn from the player what he found.
void WorldMessageHandler::receivedDig(const DigReply& reply) {
    world_.getShellInterface().stopHolding();
    const Ref<WorldPerson> me = world_.getMe();
    if (!me || !reply.prize) return;
    me->setDigPrize(*reply.prize);
    keep(MsgTag::kTagMessageEcho, Echo{.userid = userID_, .text = "digPrize", .prize = reply.prize});
}

}  // namespace zantalia
