#include "localworld/Room.h"

#include <algorithm>

#include "client/model/RoomMessages.h"
#include "localworld/Connection.h"
#include "localworld/Person.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using zantalia::SlotChange;

namespace {

// A room that fills up would drown in lists otherwise.
constexpr double kAnnounceAfter = 250;
constexpr double kComesBack = 20000;  // who has only fetched a coffee
constexpr double kAcross = 400, kDeep = 500;

// 0: on that piece of the floor; 1: far enough from it, to one side or in depth.
double away(const RoomPlan::Area& from, const Spot& spot) {
    const double x = std::max({from.corner.x - spot.x, spot.x - from.corner.x - from.width, 0.0});
    const double y = std::max({from.corner.y - spot.y, spot.y - from.corner.y - from.depth, 0.0});
    return std::min(1.0, std::max(x / kAcross, y / kDeep));
}

}  // namespace

Room::Room(std::shared_ptr<const RoomPlan> plan, int owner, RoomDetails details)
    : plan_(std::move(plan)), owner_(owner), details_(std::move(details)), slots_(plan_->slots.size()) {}

Person* Room::person(int user) const {
    auto found = std::find_if(people_.begin(), people_.end(), [&](const Ref<Person>& p) { return p->id() == user; });
    return found == people_.end() ? nullptr : found->get();
}

void Room::tell(const Message& message, const Person* except) const {
    std::string frame;
    for (const Ref<Person>& person : people_) {
        if (!person->town || person == except) continue;
        if (frame.empty()) frame = frameOf(message);
        person->town->sendFrame(frame);
    }
    if (life) Ref<RoomLife>(life)->heard(message);
}

void Room::relay(const Message& asked, const Person* except) {
    constexpr std::size_t kLongest = 64 << 10;
    if (frameOf(asked).size() > kLongest) return;
    // What a stranger tells means nothing to them: they hear at once who has come.
    if (announcement_ && !std::exchange(fToldAhead_, true)) tell(*peopleList());
    tell(asked, except);
}

void Room::add(Ref<Person> person) { people_.push_back(std::move(person)); }

void Room::remove(Person& person) {
    Ref<Person> keep(&person);
    std::erase(people_, &person);
    freeSlots(person);
    peopleChanged();
}

void Room::peopleChanged() {
    fToldAhead_ = false;
    if (!announcement_)
        announcement_ = runtime::Loop::get().callAt(runtime::Clock::now() + kAnnounceAfter, {this, &Room::announce});
}

void Room::announce() {
    announcement_ = 0;
    fToldAhead_ = false;
    tell(*peopleList());
}

Ref<Message> Room::peopleList() const {
    zantalia::PeopleList list{zantalia::PeopleInRoom()};
    for (const Ref<Person>& person : people_) list.people->list.push_back(person->asSeen());
    return messageWith(MsgTag::kTagMessagePeopleStatus, list);
}

void Room::keep(const Message& words) {
    constexpr std::size_t kMost = 20;
    if (kept_.size() == kMost) kept_.pop_front();
    kept_.emplace_back(runtime::Clock::now(), frameOf(words));
}

void Room::tellKept(Connection& connection) const {
    constexpr double kOfLate = 60000;
    connection.send(*peopleList());
    for (const auto& [at, frame] : kept_) {
        if (at > runtime::Clock::now() - kOfLate) connection.sendFrame(frame);
    }
}

bool Room::hearsSomebody() const { return runtime::Clock::now() < quietAt_; }

void Room::heardSomebody(const std::string& words) {
    constexpr double kAndThen = 1000;
    quietAt_ = runtime::Clock::now() + zantalia::kLineStands + kAndThen;
    lastSaid_ = words;
}

void Room::tellSlot(int slot, int user, bool fTaken) const {
    tell(*messageWith(MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot, .userid = user, .fTaken = fTaken}));
}

bool Room::takeSlot(int slot, const Person& person) {
    if (slot < 0 || slot >= int(slots_.size())) return false;
    int& holder = slots_[std::size_t(slot)];
    if (holder && holder != person.id()) return false;
    holder = person.id();
    tellSlot(slot, holder, true);
    return true;
}

void Room::freeSlot(int slot, const Person& person) {
    if (slot < 0 || slot >= int(slots_.size()) || slots_[std::size_t(slot)] != person.id()) return;
    slots_[std::size_t(slot)] = 0;
    if (person.fPlayer) keptUntil_[slot] = runtime::Clock::now() + kComesBack;
    tellSlot(slot, person.id(), false);
}

void Room::freeSlots(const Person& person) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        if (slots_[i] == person.id()) freeSlot(int(i), person);
    }
}

double Room::spaceAt(const Spot& spot, const Person* who) const {
    double space = 1;
    for (const Ref<Person>& other : people_) {
        if (other != who) space = std::min(space, away({other->destination()}, spot));
    }
    return space;
}

int Room::roomiestOf(const std::vector<int>& slots, const Person* who) const {
    int best = -1;
    double most = -1;
    for (const int slot : slots) {
        const auto kept = keptUntil_.find(slot);
        const bool fKept = kept != keptUntil_.end() && runtime::Clock::now() < kept->second;
        if (slots_[std::size_t(slot)] || fKept) continue;
        const double space = spaceAt(plan_->slots[std::size_t(slot)].at, who);
        if (space > most) best = slot, most = space;
    }
    return best;
}

// --- where inhabitants stand ---

// Before a sign or somebody who sits, or half in a chair.
bool Room::isInTheWay(const Spot& spot) const {
    constexpr double kBeside = 180, kBefore = 700, kBehind = 550;
    const auto isAt = [&](const Spot& piece) {
        const double behind = spot.y - piece.y;
        return std::abs(spot.x - piece.x) < kBeside && behind > -kBefore && behind < kBehind;
    };
    const auto isAtSeat = [&](const RoomPlan::Slot& slot) { return slot.type == "seat" && isAt(slot.at); };
    const auto hides = [&](const RoomPlan::Area& area) { return area.holds(spot); };
    return std::ranges::any_of(plan_->hides, hides) || std::ranges::any_of(plan_->slots, isAtSeat) ||
           std::ranges::any_of(furniture, isAt) || plan_->fBehindFurniture(spot);
}

double Room::standingSpaceAt(const Spot& spot, const Person& who) const {
    double space = isInTheWay(spot) ? 0 : spaceAt(spot, &who);
    if (owner_) return space;  // a home has few places that are better
    for (const RoomPlan::Entry& entry : plan_->entries) {
        space = std::min(space, away(entry.area, spot));
    }
    return space;
}

Spot Room::roomiestFor(const Person& who, int turns) const {
    constexpr int kTries = 60;
    const auto somewhere = [&] {
        Spot to = plan_->somewhereFrom(who.at());
        for (int i = 0; i < turns; ++i) to = plan_->somewhereFrom(to);
        return to;
    };
    Spot best = somewhere();
    for (int tries = 0; tries < kTries && !isFree(best, who); ++tries) {
        const Spot other = somewhere();
        if (standingSpaceAt(other, who) > standingSpaceAt(best, who)) best = other;
    }
    return best;
}

Spot Room::roomiestBeside(const Person& player, const Person& who) const {
    constexpr double kFarthest = 1600, kStep = 100;
    const Spot at = player.destination();
    Spot best = who.at();
    double most = -1;
    for (double x = kAcross; x <= kFarthest && most < 1; x += kStep) {
        for (const double y : {0, 200, -200, 400, -400}) {
            for (const Spot& spot : {Spot{at.x + x, at.y + y}, Spot{at.x - x, at.y + y}}) {
                if (!plan_->fInPicture(at, spot) || !plan_->fClear(at, spot)) continue;
                const double space = isInTheWay(spot) ? 0 : spaceAt(spot, &who);
                if (space > most) best = spot, most = space;
            }
        }
    }
    return best;
}

}  // namespace localworld
