/*
 * Runs the throws in a room, from the first flight to the clearing away of what lies there. A
 * throw picks its animation by the address of the thing and starts a ThrowableItem, which asks
 * back here what it aims at and what it meets on its way. Things that come to rest are handed in
 * through addItemToRoom and kept in a list with the oldest first, limited by number and age. The
 * room is asked from the world each time, because there may be none between two rooms.
 */
#include "client/rooms/ThrowManager.h"

#include <algorithm>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomWorld.h"
#include "client/rooms/ThrowableItem.h"
#include "client/world/RoomActionEvent.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

// How often things lying around are checked for age, in milliseconds. One can stay this much
// longer than its lifetime, unless another thing lands and has the list checked sooner.
static constexpr double kCheckEvery = 20000;
static constexpr double kRepeatEvery = 1000;
static constexpr double kPointSize = 16;    // around a point of the stage
static constexpr double kPersonWidth = 50;  // and depth
static constexpr double kPersonHeight = 500;
static constexpr double kScale = 3, kCatwalkScale = 1.8;
// Milliseconds after a throw of one's own during which a hit is not answered with a return.
static constexpr double kOnItsWayBack = 5000;

using Throw = ThrowAnimation;

// The first whose key the address contains.
static const ThrowAnimation ThrowItemTable[] = {
    {"ministores_catwalk/tomato", "Throw_tomato", Throw::kLob, 1.5, Throw::kSplat},
    {"ministores_catwalk/popcorn", "Throw_popcorn", Throw::kLob, 2},
    {"ministores_catwalk/heart", "Throw_heart", Throw::kFlutter, 0},
    {"ministores_catwalk/rose", "Throw_rose", Throw::kLob, 1},
    {"lovepotion", "Throw_lovepotion", Throw::kLob, 2, Throw::kSplash},
    {"cookie", "Throw_cookie", Throw::kLob, 3},
    {"grenade", "Throw_grenade", Throw::kLob, 2, Throw::kSplat},
    {"paintcan", "Throw_paintcan", Throw::kLob, 1, Throw::kSplash},
    {"waterballoon", "Throw_waterballoon", Throw::kLob, 0.5, Throw::kSplash},
    {"squirtgun", "Throw_squirtgun", Throw::kShot, 0, Throw::kSplash},
    {"paintball", "Throw_paintball", Throw::kShot, 0, Throw::kSplat},
    {"kidkandy", "Throw_kidkandy", Throw::kLob, 3},
    {"skull", "Throw_skull", Throw::kLob, 1},
    {"circuit", "Throw_circuit", Throw::kLob, 2},
    {"lasergun", "Throw_lasergun", Throw::kShot, 0},
    {"loveletter", "Throw_loveletter", Throw::kFlutter, 1},
    {"celery", "Throw_celery", Throw::kLob, 2},
    {"cupidbow", "Throw_cupidbow", Throw::kShot, 0},
    {"cowbell", "Throw_cowbell", Throw::kLob, 1},
    {"fallleaf", "Throw_fallleaf", Throw::kFlutter, 1},
    {"snowflake", "Throw_snowflake", Throw::kFlutter, 0.5},
    {"burnttoast", "Throw_burnttoast", Throw::kLob, 2},
    {"babybottle", "Throw_babybottle", Throw::kLob, 2},
    {"reverso", "Throw_reverso", Throw::kLob, 2, Throw::kBounce, true},
    {"snowball", "Throw_snowball", Throw::kLob, 1, Throw::kSplat},
    {"candycane", "Throw_candycane", Throw::kLob, 2},
    {"ice", "Throw_ice", Throw::kLob, 1},
    {"totems", "Throw_totems", Throw::kLob, 1},
};
static const ThrowAnimation kUsualThrow = {"", "Throw_cake", Throw::kLob, 1};

// The further ones of a throw that counts more than one.
struct ThrowManager::Repeat : Shared {
    Ref<Timer> timer;
};

ThrowManager::ThrowManager(RoomWorld& world)
    : world_(world), timer_(make<Timer>(kCheckEvery, 0, Listener(this, &ThrowManager::onTimer))) {}

ThrowManager::~ThrowManager() = default;

const ThrowAnimation& ThrowManager::getThrowAnimation(const std::string& url) {
    for (const ThrowAnimation& animation : ThrowItemTable) {
        if (url.find(animation.key) != std::string::npos) return animation;
    }
    return kUsualThrow;
}

void ThrowManager::throwItem(RoomPerson& thrower, const std::string& itemURL, Point dest, int count,
                             const Callback<void()>& onComplete) {
    if (!getRoom()) return;
    const double scale = getRoom()->name().find("catwalk") != std::string::npos ? kCatwalkScale : kScale;
    // Everything is captured by value because the repeats run later. That holds above all for
    // fReturning_, which returnThrow has set back to false by then.
    const auto throwOne = [this, itemURL, dest, scale,
                           fReturned = fReturning_](RoomPerson& from, const Callback<void()>& done) {
        // Only throws that are not known to be returns count as one's own, so returnThrow can tell
        // an answer from a new throw.
        if (!fReturned) thrownAt_[from.getUserID()] = Clock::now();
        make<ThrowableItem>(getThrowAnimation(itemURL), from, dest, itemURL, *this, scale, done, fReturned)->start();
    };
    throwOne(thrower, onComplete);
    if (count <= 1) return;
    auto repeat = make<Repeat>();
    // The first throw has gone already, so a count of 3 leaves two ticks, after one and after two
    // seconds.
    repeat->timer = make<Timer>(kRepeatEvery, count - 1);
    repeats_.push_back(repeat);
    const auto again = [this, throwOne, userid = thrower.getUserID()] {
        // The thrower is looked up by id at each tick, as he or the room may be gone; that tick
        // then throws nothing. The later throws report no completion.
        RoomPerson* from = getRoom() ? world_.getPerson(userid) : nullptr;
        if (from) throwOne(*from, nullptr);
    };
    repeat->timer->listen("timer", this, again);
    // Captured as a plain pointer: a Ref held by the timer's own listener would keep the Repeat
    // and its timer alive in a circle.
    repeat->timer->listen("timerComplete", this, [this, repeat = repeat.get()] {
        std::erase_if(repeats_, [&](auto& r) { return r == repeat; });
    });
    repeat->timer->start();
}

void ThrowManager::returnThrow(RoomPerson& thrower, const ThrowableItem& item, int count, const std::string& chat) {
    RoomPerson* target = item.getThrower();
    // What comes back by way of the server looks like any other throw. Whoever threw just now has it back, and it
    // rests.
    const auto own = thrownAt_.find(thrower.getUserID());
    // No return either if the first thrower is no longer there to be hit. Without the pause, two
    // people could keep one thing flying between them.
    if (!target || (own != thrownAt_.end() && Clock::now() - own->second < kOnItsWayBack)) return;
    Point dest = target->getStagePosition();
    // Aims at the upper body, as y grows downwards on the stage. For an image 400 high with its
    // owner at y 600, the point lies between 400 and 300.
    dest.y -= target->getPersonImageBounds(stage2d()).height * Chance::between(0.5, 0.75);
    // Set only around this call, so a throwItem that runs within it takes the throw as a return.
    fReturning_ = true;
    world_.throwItem(thrower.getUserID(), item.getURL(), dest, count, chat);
    fReturning_ = false;
}

// --- what is hit ---

static Rect squareAround(Point stage) {
    // Gives a point some width, so that a near miss still counts: 100, 100 covers 92 to 108 both
    // ways.
    return {stage.x - kPointSize / 2, stage.y - kPointSize / 2, kPointSize, kPointSize};
}

RoomObject* ThrowManager::getTarget(Point stage) const {
    Room* room = getRoom();
    if (!room) return nullptr;
    // Where several targets overlap, the order in the room's settings decides, not which is
    // nearest. Names without an object in the room are passed over.
    for (const RoomThrowSettings::Target& target : room->getThrowSettings().getTargets()) {
        RoomObject* object = room->getItemByName(target.object);
        if (object && object->visible() && object->bounds(stage2d()).intersects(squareAround(stage))) return object;
    }
    return nullptr;
}

// Needs a room. A target without an opener is never opened, however it is hit.
bool ThrowManager::opens(const std::string& itemURL, const RoomObject& object) const {
    return std::ranges::any_of(getRoom()->getThrowSettings().getTargets(), [&](const auto& target) {
        return getRoom()->getItemByName(target.object) == &object && !target.opener.empty() &&
               itemURL.find(target.opener) != std::string::npos;
    });
}

RoomPerson* ThrowManager::getTargetPerson(Point stage) const {
    for (RoomPerson* person : getPeopleInRoom()) {
        if (person->getPersonImageBounds(stage2d()).intersects(squareAround(stage))) return person;
    }
    return nullptr;
}

// Whether a step enters the band around the middle from one side or the other.
static bool entersBand(double before, double now, double middle) {
    // Around a middle of 100 the band is 75 to 125. A step from 70 to 130 counts although it ends
    // beyond, so a fast thing is not missed between two ticks; one that starts inside does not.
    const double low = middle - kPersonWidth / 2, high = middle + kPersonWidth / 2;
    return (before < low && now > low) || (before > high && now < high);
}

RoomPerson* ThrowManager::getCharacterCollision(const Position& before, const Position& now,
                                                const RoomPerson* except) const {
    for (RoomPerson* person : getPeopleInRoom()) {
        if (person == except) continue;
        const Position p = person->getPosition();
        // The height is checked at the end of the step only: at the feet or up to 500 above them.
        if (now.c < p.c || now.c > p.c + kPersonHeight) continue;
        if (entersBand(before.a, now.a, p.a) && entersBand(before.b, now.b, p.b)) return person;
    }
    return nullptr;
}

std::optional<Position> ThrowManager::getVerticalCollision(const Position& before, const Position& now) const {
    return getRoom() ? getRoom()->getThrowSettings().getVerticalCollision(before, now) : std::nullopt;
}
std::optional<Position> ThrowManager::getHorizontalCollision(const Position& before, const Position& now) const {
    return getRoom() ? getRoom()->getThrowSettings().getHorizontalCollision(before, now) : std::nullopt;
}
int ThrowManager::getBackDepth() const { return getRoom() ? getRoom()->getThrowSettings().getBackWallDepth() : 0; }
int ThrowManager::getFloorHeight() const { return getRoom() ? getRoom()->getThrowSettings().getFloorHeight() : 0; }

// --- what stays ---

Ref<RoomObject3D> ThrowManager::addItemToRoom(const Ref<ThrowableItem>& item, const Position& position) {
    if (!getRoom()) return item;
    getRoom()->addItem(item, position);
    // Old things go first, so that they don't take up places among the ten. This can empty the
    // list and stop the timer, which is why the timer is started only after the new one is in.
    removeOld();
    items_.push_back(item);
    // An eleventh thing pushes out the oldest at once, whatever its age.
    if (int(items_.size()) > kMaxThrowItems) removeItemFromRoom(items_.front());
    if (!timer_->isRunning()) timer_->start();
    return item;
}

void ThrowManager::removeOld() {
    // Goes through a copy, since each removal changes items_ itself.
    for (const Ref<ThrowableItem>& item : std::vector(items_.rbegin(), items_.rend())) {
        if (item->isGone() || Clock::now() - item->getTimeThrown() > kLifetimeMax) removeItemFromRoom(item);
    }
}

void ThrowManager::onTimer() {
    removeOld();
    if (items_.empty()) timer_->stop();
}

void ThrowManager::removeItemFromRoom(const Ref<ThrowableItem>& removed) {
    // The argument may be a reference into items_, as with front() or back(). Erasing would change
    // what it refers to, so a Ref of our own is held until the end.
    const Ref<ThrowableItem> item = removed;
    if (item) {
        item->removeSelf();
        std::erase(items_, item);
    }
    if (items_.empty()) timer_->stop();
}

// Ends because each removal takes its thing out of the list, too.
void ThrowManager::removeThrownItems() {
    while (!items_.empty()) removeItemFromRoom(items_.back());
}

// --- who is there ---

void ThrowManager::onHit(const RoomPerson& person, const RoomPerson& thrower) {
    // Hits by others are seen but not passed on; only the player's own count for the world.
    if (thrower.isMe()) world_.onHit(person.getUserID());
}

void ThrowManager::onOpened(const RoomObject& object, const RoomPerson* thrower) {
    if (!thrower || !thrower->isMe()) return;
    // The room gets an action event with the name of the opened object, again only for the
    // player's own throw.
    getRoom()->dispatchEvent(RoomActionEvent(RoomActionEvent::ACTION, object.name()));
}

Room* ThrowManager::getRoom() const { return world_.getRoom(); }

std::vector<RoomPerson*> ThrowManager::getPeopleInRoom() const { return world_.getPeople(); }

std::optional<std::vector<RoomPerson*>> ThrowManager::getPeopleNotInCrew(const RoomPerson& thrower) const {
    // No value means that the thrower has no crew, while an empty list means that nobody else is
    // outside it. People without a crew count as others.
    if (thrower.getCrewId() == 0) return {};
    std::vector<RoomPerson*> others = getPeopleInRoom();
    std::erase_if(others, [&](RoomPerson* person) { return person->getCrewId() == thrower.getCrewId(); });
    return others;
}

}  // namespace zantalia
