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

bool Room::relay(const Message& asked, const Person* except) {
    constexpr std::size_t kLongest = 64 << 10;
    if (frameOf(asked).size() > kLongest) return false;
    // What a stranger tells means nothing to them: they hear at once who has come.
    if (announcement_ && !std::exchange(fToldAhead_, true)) tell(*peopleList());
    tell(asked, except);
    return true;
}

void Room::add(Ref<Person> person) { people_.push_back(std::move(person)); }

void Room::remove(Person& person) {
    Ref<Person> keep(&person);
    std::erase(people_, &person);
    peopleChanged();
    freeSlots(person);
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
    constexpr double kOfLate = kMinutes;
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
        if (other != who) space = std::min(space, RoomPlan::Area{other->destination()}.spaceTo(spot));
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

}  // namespace localworld
