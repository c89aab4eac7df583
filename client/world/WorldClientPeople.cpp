#include <algorithm>
#include <cmath>
#include <set>

#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/model/ActionItemCache.h"
#include "client/model/Pcache.h"
#include "client/quests/NpcManager.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomGrid.h"
#include "client/world/DanceOff.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldInput.h"
#include "client/world/WorldMessageHandler.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;

static constexpr double kWorthTelling = 2000;
static constexpr double kNarrowRoom = 1000;
static constexpr int kPlacesToTry = 10;

// --- who is here ---

WorldPerson* WorldClient::getMe() const {
    auto me = std::find_if(people_.rbegin(), people_.rend(), [](const auto& person) { return person->isMe(); });
    return me == people_.rend() ? nullptr : me->get();
}

WorldPerson* WorldClient::getPerson(int userid) const {
    for (const Ref<WorldPerson>& person : people_) {
        if (person->getUserID() == userid) return person.get();
    }
    return nullptr;
}

WorldPerson* WorldClient::addPerson(const Ref<WorldPerson>& person, const Position* position, bool fReloadingAvatar) {
    Room* room = getRoom();
    if (!room) throw std::logic_error("adding person to null room?");
    bool fNew = std::erase_if(people_, [&](const auto& p) { return p->getUserID() == person->getUserID(); }) == 0;
    Ref<WorldPerson> me = getMe();
    if (fNew && !person->isMe() && !fReloadingAvatar && me) me->announceSpecialItems(kWorthTelling);

    person->setPosition(position ? *position : room->getEntryPosition());
    person->addToRoom(*room);
    person->setTouchable(!input_ || input_->isEnabled());
    if (!room->showPeople()) {
        person->setVisible(false);
        people_.push_back(person);
        raise(WorldEvent(WorldEvent::USER_ENTER, person->getUserID()));
        return person.get();
    }
    if (person->isMe()) {
        if (!person->isLoading()) person->requestClothes();
        peopleTimer_->stop();
        people_.insert(people_.begin(), person);
    } else {
        if (fNew || !person->isLoaded()) {
            if (!isAnybodyLoading() && !peopleTimer_->isRunning() && me) {
                person->requestClothes();
                watchLoading(person);
            }
        }
        people_.push_back(person);
        if (me) me->broadcastIdleAnimation();
    }
    person->setVisible(true);
    debugTrace("number of people in " + room->name() + " " + std::to_string(people_.size()));
    return person.get();
}

void WorldClient::removePerson(int userid) {
    debugTrace("remove person " + std::to_string(userid));
    auto place = std::find_if(people_.begin(), people_.end(), [&](auto& p) { return p->getUserID() == userid; });
    if (place == people_.end()) {
        debugTrace("removing person that doesn't exist");
    } else {
        Ref<WorldPerson> person = *place;
        people_.erase(place);
        if (person->isLoading()) onLoadNext();
        if (getRoom()) getRoom()->releaseSeat(userid);
        person->fadeOut();
    }
    danceOff_->onPersonLeft(userid);
    // The player's own avatar is only built anew: he stays.
    if (userid != userID_) raise(WorldEvent(WorldEvent::USER_EXIT, userid));
}

void WorldClient::reloadAvatar(int userid) {
    WorldPerson* old = getPerson(userid);
    std::optional<Position> position = old ? std::optional(old->getPosition()) : std::nullopt;
    if (old) removePerson(userid);
    if (userid == userID_) fPicturesDue_ = PersonImageCapture::isDue();
    Pcache::ensurePlayer(
        {userid},
        Pcache::Function(this,
                         [this, position](ParamsGetPlayerInfo* answer) {
                             if (!answer || !getRoom()) return;
                             auto person = runtime::make<WorldPerson>(*this, answer->player(), true, false);
                             addPerson(person, position ? &*position : nullptr, true);
                             person->setVisible(false);  // until it is built
                         }),
        true);
}

// --- their clothes, one after another ---

bool WorldClient::isAnybodyLoading() const {
    return std::ranges::any_of(people_, [](auto& p) { return p->isLoading() && !p->isLoaded(); });
}

void WorldClient::onPersonLoaded(WorldPerson& person) {
    int userid = person.getUserID();
    debugTrace("USER_ENTER " + std::to_string(userid));
    if (handler_) {
        handler_->sendLogMessage("World: Load Character", "load time " + std::to_string(userid), person.getLoadTime());
    }
    if (person.isMe()) joinTimer_->hurry();
    if (person.isMe() && std::exchange(fPicturesDue_, false) && !person.isGuest()) person.saveImageToServer();
    peopleTimer_->reset();
    peopleTimer_->start();
    if (npcManager_ && !person.isReal()) npcManager_->onNpcLoaded(person);
    raise(WorldEvent(WorldEvent::USER_ENTER, userid));
}

void WorldClient::onLoadNext() {
    peopleTimer_->stop();
    auto next = std::ranges::find_if(people_, [](auto& person) { return !person->hasTriedToLoad(); });
    if (next == people_.end()) next = std::ranges::find_if(people_, [](auto& p) { return p->mayTryAgain(); });
    if (next == people_.end()) return;
    const Ref<WorldPerson> person(*next);
    person->requestClothes();
    watchLoading(person);
}

// Whoever's clothes don't come holds up nobody.
void WorldClient::watchLoading(const Ref<WorldPerson>& person) {
    constexpr double kPatience = 30000, kTryAgain = 10000;
    const auto look = [this, person = runtime::Weak<WorldPerson>(person), state = person->getLoadState()] {
        const Ref<WorldPerson> waiting = person.lock();
        if (!waiting || !waiting->isLoading() || waiting->isLoaded()) return;
        if (waiting->getLoadState() != state) return watchLoading(waiting);
        waiting->stopWaiting();
        if (!waiting->failedToLoad()) return;
        const bool fOthers = std::ranges::any_of(people_, [](auto& p) { return !p->hasTriedToLoad(); });
        if (fOthers) return onLoadNext();
        Delayer::call(kTryAgain, {this, &WorldClient::onLoadNext});
    };
    Delayer::call(kPatience, {this, look});
}

void WorldClient::prioritizeLoadingOrder() {
    std::stable_sort(people_.begin(), people_.end(), [](auto& one, auto& other) {
        return one->loadPriority_ < other->loadPriority_;
    });
}

// --- beside whom the player arrives ---

bool WorldClient::setMePositionWithGroup() {
    return !(room_ && room_->width() <= kNarrowRoom) && setMePositionNear(request_.useridGroup());
}
bool WorldClient::setMePositionWithGotoPerson() {
    return !(room_ && room_->width() <= kNarrowRoom) && setMePositionNear(request_.useridGoTo());
}

// Else he is back from a lost connection, and stays where he was.
static bool fComesIn(const WorldPerson& me, const Position& landing) {
    const Position at = me.getPosition();
    return landing == RoomEntryLocation::INVALID || std::hypot(at.a - landing.a, at.b - landing.b) < 2;
}

// "npc97001" in place of the room he comes from: he wanted to see that one.
bool WorldClient::setMePositionByNPCAskedFor() {
    constexpr std::string_view kNpc = "npc";
    return lastRoomName_.starts_with(kNpc) && setMePositionNear(std::atoi(lastRoomName_.c_str() + kNpc.size()));
}

bool WorldClient::setMePositionByNPC() {
    const WorldPerson* me = getMe();
    if (!me || !room_ || !fComesIn(*me, room_->getEntryPosition(lastRoomName_))) return false;
    if (setMePositionByNPCAskedFor()) return true;
    if (npcManager_ && npcManager_->shouldShowIntro(npcManager_->getIntroNPC())) {
        return setMePositionBeside(getPerson(npcManager_->getIntroNPC()));
    }
    const QuestManager* quests = getQuestManager();
    const Quest* quest = quests ? quests->getActiveQuest() : nullptr;
    const QuestLeg* leg = quest ? quest->getCurrentLeg() : nullptr;
    if (!leg) return false;
    if (quest->getID() == 5003 && leg->getID() == 2) return setMePositionNear(quests->getQuestRewarderNPC(5003));
    const std::string& hint = leg->getHint();
    const std::size_t begin = hint.find('(');
    return hint.starts_with("npc") && begin != hint.npos && setMePositionNear(std::atoi(hint.c_str() + begin + 1));
}

// How far apart people stand: with room for both names, or at least for both figures.
static constexpr double kNamesWide = 280, kFiguresWide = 150;

// Also who is on his way there, as in a lift.
static bool isNear(const WorldPerson& other, const Position& place, double wide) {
    const auto isThere = [&](const Position& at) {
        constexpr double kDeep = 400, kFloorsApart = 300;
        return std::abs(at.a - place.a) < wide && std::abs(at.b - place.b) < kDeep &&
               std::abs(at.c - place.c) < kFloorsApart;
    };
    return !other.isMe() && (isThere(other.getPosition()) || isThere(other.getDestination()));
}

static bool standsThere(const WorldClient::People& people, const Position& place, double wide) {
    return std::ranges::any_of(people, [&](const auto& other) { return isNear(*other, place, wide); });
}

static int offsetBeside() {
    int offset = int(Chance::between(-200, 200));
    return offset < 0 ? offset - 100 : offset + 100;
}

bool WorldClient::setMePositionNear(int userid) {
    if (!room_ || room_->hasSeats() || userid == 0) return false;
    WorldPerson* person = getPerson(userid);
    WorldPerson* me = getMe();
    if (!person || !me) return false;
    Position base = person->getPosition();
    if (person->isInhabitant() && base.c > 0) base = {base.a, base.b - 100, 0};  // behind a counter or on a stage
    std::optional<Position> worse;
    for (int i = 0; i < kPlacesToTry; ++i) {
        const Position place(base.a + offsetBeside(), base.b - int(Chance::between(0, 200)), base.c);
        if (!room_->canMoveTo(place)) continue;
        if (!standsThere(people_, place, kFiguresWide) && !room_->hides(place)) return putMe(*me, place);
        worse = place;
    }
    return worse && putMe(*me, *worse);
}

// So near that both are seen at once, with room for their names.
bool WorldClient::setMePositionBeside(const WorldPerson* host) {
    constexpr int kNames = 420, kMostNearer = 400;
    WorldPerson* me = getMe();
    if (!host || !me) return false;
    const Position base = host->getPosition();
    for (int nearer = 0; nearer < kMostNearer; nearer += 50) {
        const Position place(base.a + kNames, base.b - nearer, base.c);
        if (room_->canMoveTo(place) && !isTaken(place)) return putMe(*me, place);
    }
    return false;
}

bool WorldClient::isTaken(const Position& place) const { return standsThere(people_, place, kNamesWide); }

Position WorldClient::freePlace(const Position& wanted) const {
    return isTaken(wanted) ? placeBeside(wanted).value_or(wanted) : wanted;
}

// Who comes in where somebody stands would hide him.
bool WorldClient::setMePositionBesideOthers() {
    WorldPerson* me = getMe();
    if (!me || !room_ || !room_->showPeople()) return false;
    const Position landing = room_->getEntryPosition(lastRoomName_);
    if (landing == RoomEntryLocation::INVALID || !fComesIn(*me, landing) || !isTaken(landing)) return false;
    return stepAside(*me, landing);
}

// False: he stands there already, or there is nowhere else.
bool WorldClient::stepAside(WorldPerson& me, const Position& from) {
    const std::optional<Position> place = placeBeside(from);
    return place && *place != me.getPosition() && putMe(me, *place);
}

std::optional<Position> WorldClient::placeBeside(const Position& from) const {
    constexpr int kStep = 50, kFarthest = 1000, kLess = 26;
    constexpr double kNarrowest = 50;                     // better half hidden than in somebody
    const RoomGrid* floor = room_->getGrid(int(from.c));  // beside a diving board there is another one far below
    for (double wide = kNamesWide; wide >= kNarrowest; wide -= kLess) {
        for (int away = 0; away <= kFarthest; away += kStep) {
            for (const int side : {away, -away}) {
                const Position place(from.a + side, from.b, from.c);
                if (!standsThere(people_, place, wide) && (!floor || floor->canMoveTo(place))) return place;
            }
        }
    }
    return std::nullopt;
}

// Those who come in at the same moment choose the same place, or one that is too near: they don't see yet where the
// other will stand. The last to join the town stays, the others look again.
void WorldClient::makeRoomForTwins() {
    constexpr double kAllHaveChosen = 1000;
    if (!getMe() || !room_ || !room_->showPeople() || room_->hasSeats()) return;
    if (room_->getEntryPosition(lastRoomName_) == RoomEntryLocation::INVALID) return;  // the server gives out places
    const Position place = getMe()->getPosition();
    std::set<int> chosen;  // whom he has seen there, and come to all the same
    for (const auto& other : people_) {
        if (isNear(*other, place, kNamesWide)) chosen.insert(other->getUserID());
    }
    const auto look = [this, room = room_.get(), place, chosen] {
        WorldPerson* me = getMe();
        if (!me || room_.get() != room || me->getPosition() != place) return;
        const bool fTwin = std::ranges::any_of(people_, [&](const auto& other) {
            // Whom he has seen may have stepped to the same side. Places come in whole numbers.
            const double wide = chosen.contains(other->getUserID()) ? kFiguresWide - 1 : kNamesWide;
            return other->getUserID() > userID_ && !other->isInhabitant() && isNear(*other, place, wide);
        });
        if (fTwin && stepAside(*me, place)) makeRoomForTwins();
    };
    Delayer::call(kAllHaveChosen, {this, look});
}

bool WorldClient::putMe(WorldPerson& me, const Position& place) {
    me.setPosition(place);
    room_->setCameraViewport(place);
    handler_->sendMoveRequest(place.a, place.b, place.c, kInstantSpeed);
    return true;
}

}  // namespace zantalia
