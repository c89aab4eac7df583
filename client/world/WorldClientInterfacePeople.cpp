// What add-ons and the shell do with the people of the room.
#include <algorithm>
#include <stdexcept>

#include "client/avatar/Person.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/quests/QuestManager.h"
#include "client/rooms/Room.h"
#include "client/rooms/ThrowManager.h"
#include "client/shell/ShellPlayers.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;

WorldPerson* WorldClientInterface::person(int userid) const { return world_ ? world_->getPerson(userid) : nullptr; }

static int valid(int userid) {
    if (userid <= 0) throw std::invalid_argument("invalid userID");
    return userid;
}

Ref<WorldCharacter> WorldClientInterface::getCharacter(int userid) const {
    WorldPerson* who = person(valid(userid));
    return who ? runtime::make<WorldCharacter>(*who) : nullptr;
}
ChatBubble* WorldClientInterface::getCharacterChatBubble(int userid) const {
    WorldPerson* who = person(valid(userid));
    return who ? who->getChatBubble() : nullptr;
}
int WorldClientInterface::getMyUserID() const { return world_ ? world_->getUserID() : 0; }
bool WorldClientInterface::isFemale(int userid) const {
    WorldPerson* who = person(userid);
    return who && who->isFemale();
}
std::string WorldClientInterface::getName(int userid) const {
    WorldPerson* who = person(userid);
    return who ? who->getName() : "";
}

void WorldClientInterface::wearItem(int userid, const std::string& url, const std::string& location, int id) {
    if (WorldPerson* who = person(userid)) who->addItem(url, location, true, id);
}
void WorldClientInterface::wearSpecialItem(int userid, const std::string& url, const std::string& location,
                                           int duration) {
    if (WorldPerson* who = person(userid)) who->addSpecialItem(url, location, duration);
}
void WorldClientInterface::wearOutfit(int userid, const std::vector<Ref<Item>>& items, bool fRemove) {
    if (WorldPerson* who = person(userid)) who->wearOutfit(items, fRemove);
}
void WorldClientInterface::removeItem(int userid, const std::string& url) {
    if (WorldPerson* who = person(userid)) who->removeItem(url, true);
}
bool WorldClientInterface::isWearingItem(int userid, const std::string& url) const {
    WorldPerson* who = person(userid);
    return who && who->isWearingItem(url);
}
bool WorldClientInterface::hasLostItem(int userid, const std::string& url) const {
    return !isWearingItem(userid, url) && !Person::hasFailed(url);
}

void WorldClientInterface::rotateTo(int userid, double angle, bool fLock) {
    if (WorldPerson* who = person(userid)) who->rotateTo(angle, fLock);
}

void WorldClientInterface::startAnimation(int userid, const std::string& animation, bool fLoop, bool fInterrupt,
                                          std::optional<double> angle, bool fBroadcast) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    if (who->isMe() && fBroadcast) {
        who->requestStartAnimation(
            {.user = userid,
             .animation = animation,
             .angle = angle,
             .fLoop = fLoop,
             .fInterrupt = fInterrupt,
             .fNoEcho = true});
    }
    who->startAnimation(animation, !fInterrupt, angle, fLoop);
}

void WorldClientInterface::setIdleAnimation(int userid, const std::string& nameOrURL, std::optional<double> angle,
                                            int duration, bool fLoop, std::optional<double> offset) {
    if (WorldPerson* who = person(userid)) who->setIdleAnimationForAll(nameOrURL, angle, duration, fLoop, offset);
}

int WorldClientInterface::getAnimationLength(const std::string& animation) const {
    WorldPerson* me = world_ ? world_->getMe() : nullptr;
    return me ? me->getAnimationLength(animation) : -1;
}
std::string WorldClientInterface::getCharacterAnimation(int userid) const {
    WorldPerson* who = person(userid);
    return who ? who->getActiveAnimation() : "";
}
void WorldClientInterface::setWalkAnimation(int userid, const std::string& nameOrURL) {
    if (WorldPerson* who = person(userid)) who->setWalkAnimation(nameOrURL);
}
void WorldClientInterface::enableUserAnimation(int userid, bool fEnable) {
    if (WorldPerson* who = person(userid)) who->enableAnimation(fEnable);
}

bool WorldClientInterface::walkTo(int userid, const Position& location, const WalkDone& onDone, unsigned speed) {
    WorldPerson* who = person(userid);
    return who && who->walkMeTo(location, speed, onDone);
}
std::optional<Position> WorldClientInterface::getCharacterLocation(int userid) const {
    WorldPerson* who = person(userid);
    return who ? std::optional(who->getPosition()) : std::nullopt;
}

void WorldClientInterface::setCharacterLocation(int userid, const Position* position, std::optional<double> offsetC,
                                                int duration) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    if (position) who->standAt(*position);
    if (offsetC) who->setOffset(*offsetC, duration);
}

std::optional<runtime::Point> WorldClientInterface::getCharacterStageLocation(int userid) const {
    WorldPerson* who = person(userid);
    return who ? std::optional(who->getStagePosition()) : std::nullopt;
}

std::optional<runtime::Rect> WorldClientInterface::getCharacterBounds(
    int userid, const DisplayObject* space, const std::string& part) const {
    WorldPerson* who = person(userid);
    return who ? who->getPartBounds(space, part) : std::nullopt;
}

void WorldClientInterface::setCharacterVisible(int userid, bool fVisible) {
    if (WorldPerson* who = person(userid)) who->setVisibility(fVisible);
}
void WorldClientInterface::setCharacterDisplayMode(int userid, int mode) {
    if (WorldPerson* who = person(userid)) who->setDisplayMode(mode);
}
void WorldClientInterface::setCharacterMask(int userid, const Ref<DisplayObject>& mask, const std::string& type) {
    if (WorldPerson* who = person(userid)) type == "alpha" ? who->setMask(mask) : who->setEraseMask(mask);
}
void WorldClientInterface::configureCharacterChatBubble(int userid, int type, int offsetX, int offsetY) {
    if (WorldPerson* who = person(userid)) who->setChatBubble(type, offsetX, offsetY);
}
Ref<DisplayObject> WorldClientInterface::getCharacterSnapshot(int userid, int mode) const {
    WorldPerson* who = person(userid);
    return who ? who->getCharacterSnapshot(mode) : nullptr;
}
void WorldClientInterface::addEventListenerToCharacter(
    int userid, runtime::EventType type, const runtime::Listener& listener, bool fCapture, int priority) {
    if (WorldPerson* who = person(userid)) who->addEventListener(type, listener, fCapture, priority);
}
void WorldClientInterface::removeEventListenerFromCharacter(
    int userid, runtime::EventType type, const runtime::Listener& listener) {
    if (WorldPerson* who = person(userid)) who->removeEventListener(type, listener);
}
void WorldClientInterface::enableMiniProfile(int userid, bool fEnable) {
    if (WorldPerson* who = person(userid)) who->disableMiniProfile(!fEnable);
}
void WorldClientInterface::showMiniProfile(int userid, const ShellCommands::CardShown& onShown) {
    if (WorldPerson* who = person(userid)) world_->getShellInterface().showMiniProfile(*who, onShown);
}

bool WorldClientInterface::introduceSomebody() {
    const WorldPerson* me = world_ ? world_->getMe() : nullptr;
    const ShellCommands* shell = ShellConnection::shell();
    if (!me || (shell && !shell->isRoomFree())) return false;  // nobody is seen below a page
    const auto away = [me](const Ref<WorldPerson>& one) {
        const Position at = one->getPosition(), mine = me->getPosition();
        return std::hypot(at.a - mine.a, at.b - mine.b);
    };
    WorldClient::People strangers = world_->getPeople();
    std::erase_if(strangers, [](const Ref<WorldPerson>& one) {
        const bool fSeen =
            one->isLoaded() && one->visible() && SpriteStage2d::window().contains(one->getStagePosition());
        return one->isMe() || !fSeen || ShellPlayers::isFriend(one->getUserID());
    });
    if (strangers.empty()) return false;
    WorldPerson& nearest = **std::ranges::min_element(strangers, {}, away);
    nearest.waveTo(*me);
    nearest.showMiniProfile();
    return true;
}

void WorldClientInterface::triggerIntroCharmParty() {
    constexpr int kLatest = 2000;
    if (!world_) return;
    for (const Ref<WorldPerson>& person : world_->getPeople()) {
        if (!person->isInhabitant() || Chance::below(2)) continue;
        Delayer::call(Chance::below(kLatest), {person, [person = person.get()] { person->showIntroCharmPartyChat(); }});
    }
}

void WorldClientInterface::emote(int userid, int itemID, const std::string& url) {
    Ref<WorldPerson> who = person(userid);
    if (!who) return;
    who->setEmoticon(url, itemID);
    if (who->isMe()) who->broadcastEmote();
}

// --- throwing ---

// Where a thing must fly to be caught.
static runtime::Point catchPoint(WorldPerson& person) {
    runtime::Point point = person.getStagePosition();
    point.y -= person.getPersonImageBounds(stage2d()).height * 2 / 3;
    return point;
}

void WorldClientInterface::throwItem(
    int userid, int, const std::string& url, runtime::Point stage, int count, const std::string& chat,
    bool fForceThrowThroughServer, Callback<void()> onComplete) {
    const Ref<WorldPerson> thrower = person(userid);
    if (!thrower) return;
    if (thrower->isReal() && !fForceThrowThroughServer) return thrower->throwItem(url, stage, count, chat, onComplete);
    // The throw shows when it comes back from the server.
    (void)handler()->sendThrow(
        {.user = userid,
         .url = url,
         .stage = stage,
         .count = count,
         .chat = chat,
         .fForceDisplay = fForceThrowThroughServer});
}

void WorldClientInterface::throwFood(int userid, int itemid, const std::string& url) {
    if (!person(userid)) return;
    std::vector<int> people;
    for (const Ref<WorldPerson>& who : world_->getPeople()) {
        if (who->getUserID() != userid) people.push_back(who->getUserID());
    }
    people.push_back(userid);
    throwToNextPerson(std::move(people), itemid, url, true);
}

// The last one throws to the one before.
void WorldClientInterface::throwToNextPerson(std::vector<int> people, int itemid, const std::string& url, bool fFirst) {
    if (people.size() < 2) return;
    Ref<WorldPerson> thrower = person(people.back());
    people.pop_back();
    if (!thrower || !thrower->stage()) return;
    Ref<WorldPerson> target = person(people.back());
    while (!target || !target->stage()) {
        people.pop_back();
        if (people.empty()) return;
        target = person(people.back());
    }
    runtime::Point stage = catchPoint(*target);
    if (fFirst && thrower->isMe() &&
        !handler()->sendThrow({.user = thrower->getUserID(), .url = url, .stage = stage, .fToAll = true}))
        return;
    world_->getThrowManager()->throwItem(
        *thrower, url, stage, 1, {this, [=, this] { throwToNextPerson(people, itemid, url, false); }});
}

void WorldClientInterface::throwGift(int from, int to, int itemid, const std::string& url) {
    WorldPerson* giver = person(from);
    WorldPerson* receiver = person(to);
    if (!giver || !receiver || !giver->stage() || !receiver->stage()) return;
    throwItem(from, itemid, url, catchPoint(*receiver), 1, {}, true);
}

}  // namespace zantalia
