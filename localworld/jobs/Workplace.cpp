#include "localworld/jobs/Workplace.h"

#include <algorithm>

#include "client/core/text/StringUtils.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Plan.h"
#include "localworld/Rates.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;
using runtime::Clock;
using runtime::Json;
using runtime::Loop;

Workplace::Workplace(World& world, Room& room, const Json& plan)
    : world_(world),
      room_(room),
      plan_(plan),
      description_(readXmlPlan(world.content() + "/i/world/" + room.path() + "/room.xml")) {
    clock_ = runtime::make<runtime::Timer>(1000, 0, runtime::Listener(this, &Workplace::tick));
}
Workplace::~Workplace() = default;

void Workplace::cameIn(Person& player) {
    constexpr double kLooksRound = 4000;
    clock_->start();
    if (player.fPlayer) welcome();
    after(kLooksRound, [this, id = player.id()] {
        if (here(id)) onLookedRound(id);
    });
}

// Nobody comes to an empty house.
void Workplace::welcome() {
    if (callColleague(spot("aside")) && guests_.empty()) bring();
}

// False where only players work. While the usual one is out, somebody else stands in for him.
bool Workplace::callColleague(const Spot& place) {
    constexpr double kLongestStay = 12 * kHours;
    const Json usual = plan_["colleague"];
    if (usual.isNull() || colleague()) return !usual.isNull();
    const auto comes = [&](const Json& who) {
        const int id = int(who.integer());
        const double until = Clock::now() + kLongestStay;
        if (!world_.inhabitants().goOut(id, Ref<Room>(&room_), until, &place)) return false;
        colleague_ = id;
        return true;
    };
    colleague_ = int(usual.integer());
    return colleague() || comes(usual) || std::ranges::any_of(plan_["guests"], comes);
}

void Workplace::heard(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageSlotChange) {
        const auto news = readRecord<zantalia::SlotChange>(message);
        slotChanged(news.slot, news.userid, news.fTaken.value_or(false));
    }
    if (kind == MsgTag::kTagMessageStart) onStart(readRecord<WorkStarted>(message));
    if (kind != MsgTag::kTagMessageEcho) return;
    onEchoMessage(message);
    const auto echo = readRecord<zantalia::Echo>(message);
    Words words(1);
    for (char c : echo.text) c == ':' ? void(words.emplace_back()) : words.back().push_back(c);
    onEcho(echo.userid, words);
}

void Workplace::tick() {
    const auto& people = room_.people();
    if (std::ranges::none_of(people, [](const Ref<Person>& one) { return one->fPlayer; })) return close();
    forgetGone();
    staff();
    onSecond();
}

// Nobody acts for an empty house.
void Workplace::close() {
    const Ref<Room> keep(&room_);  // it may go with its last guest
    clock_->stop();
    const auto sendHome = [this](int who) {  // but for those who have gone somewhere else
        if (here(who)) world_.inhabitants().comeHome(who);
    };
    for (const Guest& guest : std::exchange(guests_, {})) sendHome(guest.id);
    for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
        const Person* colleague = isColleague(holderOf(slot)) ? here(holderOf(slot)) : nullptr;
        if (colleague) room_.freeSlot(slot, *colleague);
    }
    sendHome(colleague_);
    onClosed();
}

// --- work ---

bool Workplace::isJob(int slot) const {
    const std::string& type = room_.plan().slots[std::size_t(slot)].type;
    return std::ranges::any_of(plan_["jobs"], [&](const Json& job) { return job.text() == type; });
}

int Workplace::slotOf(const std::string& type) const {
    const auto found = std::ranges::find(room_.plan().slots, type, &RoomPlan::Slot::type);
    return found == room_.plan().slots.end() ? -1 : int(found - room_.plan().slots.begin());
}

int Workplace::worker() const {
    for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
        if (holderOf(slot) && isJob(slot)) return holderOf(slot);
    }
    return 0;
}

int Workplace::playerAtWork() const {
    for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
        const Person* holder = here(holderOf(slot));
        if (holder && holder->fPlayer && isJob(slot)) return holder->id();
    }
    return 0;
}

int Workplace::jobOf(int user) const {
    for (int slot = 0; user && slot < int(room_.slots().size()); ++slot) {
        if (holderOf(slot) == user && isJob(slot)) return slot;
    }
    return -1;
}

bool Workplace::isAsleep(int user) const {
    const Person* who = here(user);
    return who && who->fPlayer && who->hasBeenStill(kMinutes);
}

bool Workplace::colleagueServes() const {
    return colleague() && (isColleague(worker()) || (isAsleep(worker()) && Workplace::wantsColleague()));
}

bool Workplace::isColleague(int user) const { return user && user == colleague_; }

void Workplace::slotChanged(int slot, int user, bool fTaken) {
    if (!isJob(slot)) return onThing(slot, user, fTaken);
    if (fTaken) {
        shifts_.try_emplace(user);
        // The colleague makes room: two don't fit behind a counter.
        Person* idle = colleague();
        if (idle && idle->id() != user && jobOf(idle->id()) < 0) walk(*idle, spot("aside"));
        return onHired(slot, user);
    }
    if (jobOf(user) >= 0) return;  // he has gone over to another instrument, and his shift goes on
    if (const auto shift = shifts_.find(user); shift != shifts_.end()) {
        const Shift done = shift->second;
        shifts_.erase(shift);
        thank(user, done);
    }
    onLeft(slot, user);
}

int Workplace::skillOf(int user) const {
    const Person* who = here(user);
    return who && who->account.facts["shifts"].integer() > 0 ? 2 : 1;
}

void Workplace::served(int user, int coins) {
    const auto shift = shifts_.find(user);
    if (shift == shifts_.end()) return;
    ++shift->second.things;
    Person* works = world_.person(user);
    if (!works || !works->fPlayer) return;
    const int paid = wages(world_, works->account, coins);
    learnAtWork(world_, works->account, 1);  // now: the world may end before his shift does
    shift->second.paid += paid;
    if (paid > 0 || std::exchange(shift->second.fToldOfEnd, true)) return;
    const int mostADay = int(coinsHere(world_, rates().work.coinsADay));
    tellNews(world_, user, "jobs.enough", {zantalia::StringUtils::formatInteger(mostADay, ",")});
}

void Workplace::thank(int user, const Shift& shift) {
    Person* worked = world_.person(user);
    if (!worked || !worked->fPlayer || shift.things == 0) return;
    world_.accounts().change(
        worked->account, [](Account& changed) { changed.facts.set("shifts", changed.facts["shifts"].integer() + 1); });
    const Person* colleague = this->colleague();
    if (!colleague || shift.paid == 0) return;
    std::string thanks = plan_["thanks"].text();
    if (const std::size_t at = thanks.find("{0}"); at != thanks.npos) thanks.replace(at, 3, std::to_string(shift.paid));
    after(2500, [this, thanks, user, id = colleague->id()] {
        const Person* who = here(id);
        if (who && here(user)) who->chat(thanks);  // his brother may be there by now
    });
}

bool Workplace::wantsColleague() const {
    for (std::size_t slot = 0; slot < room_.slots().size(); ++slot) {
        const Person* sitter = here(room_.slots()[slot]);
        if (sitter && sitter->fPlayer && !isJob(int(slot))) return true;
    }
    return false;
}

// A colleague who lives elsewhere comes when he is needed, and gives who gets up time to fetch what he has made.
void Workplace::staff() {
    constexpr int kPatience = 8;
    constexpr double kWaitsForPlayer = 20000;
    const int slot = slotOf(plan_["jobs"][0].text()), held = jobOf(colleague_);
    const bool fWanted = slot >= 0 && wantsColleague();
    if (Workplace::wantsColleague()) lastSat_ = Clock::now();
    if (fWanted && worker() && !colleague()) callColleague(spot("aside"));  // a player may forget his work
    if (held >= 0 && makesWay()) {
        room_.freeSlot(held, *colleague());
        unattended_ = -kPatience;
        return;
    }
    if (fWanted && !worker()) {
        if (++unattended_ < kPatience || !fetchColleague(slot)) return;
    } else if (!fWanted && held >= 0 && Clock::now() > lastSat_ + kWaitsForPlayer) {
        room_.freeSlot(held, *colleague());
    }
    unattended_ = 0;
}

// While some sit or work, others may want to work, too: now and then the job is free for who stands about.
bool Workplace::makesWay() const {
    constexpr double kWorksOn = 40000;
    const auto standsAbout = [this](const Ref<Person>& one) {
        return one->fPlayer && std::ranges::count(room_.slots(), one->id()) == 0;
    };
    for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
        if (isJob(slot) && !holderOf(slot)) return false;
    }
    return wantsColleague() && !isBusy() && Clock::now() > since_ + kWorksOn &&
           std::ranges::any_of(room_.people(), standsAbout);
}

bool Workplace::fetchColleague(int slot) {
    const Spot& place = room_.plan().slots[std::size_t(slot)].at;
    if (!callColleague(place) || !room_.takeSlot(slot, *colleague())) return false;
    since_ = Clock::now();
    toWork(*colleague(), slot);
    return true;
}

void Workplace::toWork(Person& colleague, int slot) { walk(colleague, room_.plan().slots[std::size_t(slot)].at); }

// --- people ---

void Workplace::after(double milliseconds, const std::function<void()>& what) {
    const auto then = [this, what] {
        forgetGone();
        what();
    };
    Loop::get().callAt(Clock::now() + milliseconds, {this, then});
}

// Who had no more time.
void Workplace::forgetGone() {
    std::erase_if(guests_, [this](const Guest& one) { return !here(one.id); });
}

void Workplace::echo(int user, const std::string& text) const {
    room_.tell(*messageWith(MsgTag::kTagMessageEcho, zantalia::Echo{.userid = user, .text = text}));
}

void Workplace::say(const Person& who, int line) const {
    const Json& lines = plan_["lines"][std::to_string(line)];
    if (lines.size()) who.chat(Chance::oneOf(lines).text());
}

Spot Workplace::spot(const std::string& name) const {
    const auto found = room_.plan().spots.find(name);
    return found == room_.plan().spots.end() ? Spot() : found->second.somewhere();
}

int Workplace::numberOf(const std::string& spots) const {
    int number = 0;
    while (room_.plan().spots.contains(spots + std::to_string(number + 1))) ++number;
    return number;
}

void Workplace::walk(Person& who, const Spot& to, const std::function<void()>& onThere, int speed) {
    const double time = walkTime(who.at().distance(to), speed);
    who.walk(to, speed);
    if (onThere) after(time + 200, onThere);
}

Workplace::Guest* Workplace::guestOf(int id) {
    const auto found = std::ranges::find(guests_, id, &Guest::id);
    return found == guests_.end() || !here(id) ? nullptr : &*found;
}

bool Workplace::bring(std::size_t enough) {
    constexpr double kGuestsStay = 30 * kMinutes, kBetweenGuests = 7000;
    if (guests_.size() >= enough || Clock::now() < lastGuest_ + kBetweenGuests) return false;
    const auto isAtHome = [this](const Json& one) {
        const Person* who = world_.person(int(one.integer()));
        return who && who->room()->path() == world_.inhabitants().homeOf(who->id());
    };
    // Some guests may work elsewhere: more than usual only come while somebody is left for them.
    if (guests_.size() >= kGuestsAtOnce && std::ranges::count_if(plan_["guests"], isAtHome) < 2) return false;
    const Spot door = room_.plan().entry("");
    const std::size_t first = Chance::below(plan_["guests"].size());
    for (std::size_t i = 0; i < plan_["guests"].size(); ++i) {
        const int id = int(plan_["guests"][(first + i) % plan_["guests"].size()].integer());
        if (here(id)) continue;
        if (!world_.inhabitants().goOut(id, Ref<Room>(&room_), Clock::now() + kGuestsStay, &door)) continue;
        lastGuest_ = Clock::now();
        onCame(guests_.emplace_back(Guest{.id = id, .came = Clock::now()}));
        return true;
    }
    return false;
}

// The guest sits where whoever works sees him.
void Workplace::seat(Guest& guest) {
    Person* who = here(guest.id);
    const std::vector<RoomPlan::Slot>& slots = room_.plan().slots;
    const Spot& work = slots[std::size_t(slotOf(plan_["jobs"][0].text()))].at;
    std::vector<int> seats;
    for (int slot = 0; slot < int(slots.size()); ++slot) {
        if (slots[std::size_t(slot)].type == "seat") seats.push_back(slot);
    }
    std::ranges::stable_sort(seats, {}, [&](int slot) { return slots[std::size_t(slot)].at.distance(work); });
    const int best = room_.roomiestOf(seats, who);
    if (!who || best < 0 || !room_.takeSlot(best, *who)) return;
    guest.seat = best;
    walk(*who, slots[std::size_t(best)].at, [this, id = guest.id] {
        if (Guest* seated = guestOf(id)) onSeated(*seated);
    });
}

void Workplace::seatToOrder(Guest& guest) {
    world_.inhabitants().keepStill(guest.id, true);
    seat(guest);
}

void Workplace::leaveSeat(Guest& guest) {
    const Person* who = here(guest.id);
    if (who && guest.seat >= 0) room_.freeSlot(std::exchange(guest.seat, -1), *who);
}

void Workplace::sendAway(int guest, double afterMilliseconds) {
    after(afterMilliseconds, [this, guest] {
        Person* who = here(guest);
        Guest* known = guestOf(guest);
        if (!who || !known) return;
        leaveSeat(*known);
        walk(*who, room_.plan().entry(""), [this, guest] {
            std::erase_if(guests_, [&](const Guest& one) { return one.id == guest; });
            const Person* leaves = here(guest);
            // At the door the guest waits for whoever has asked him along.
            if (leaves && leaves->fellows == 0) world_.inhabitants().comeHome(guest);
        });
    });
}

}  // namespace localworld
