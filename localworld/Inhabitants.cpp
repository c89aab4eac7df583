#include "localworld/Inhabitants.h"

#include <algorithm>
#include <numbers>
#include <stdexcept>

#include "client/core/text/CountryData.h"
#include "client/core/text/HelperString.h"
#include "localworld/Catalogue.h"
#include "localworld/Homes.h"
#include "localworld/Letters.h"
#include "localworld/Plan.h"
#include "localworld/Relations.h"
#include "localworld/SmallTalk.h"
#include "localworld/Standing.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using runtime::Json;
using runtime::Loop;

constexpr double kEarshot = 1300, kNear = 500, kBeside = 700;
constexpr double kGreetAgain = 20 * kMinutes, kMurmurAgain = 90000;
constexpr double kFarFromPlace = 1800;
constexpr double kListens = 12000;                // after the last word
constexpr int kStroll = 4000;                     // less hurried than a player
constexpr std::int64_t kForLife = 4102444800000;  // residents until 2100

std::string firstNameOf(const std::string& name) { return name.substr(0, name.find(' ')); }

}  // namespace

class Inhabitants::Inhabitant : public runtime::Shared {
public:
    Inhabitant(World& world, const Json& all, const Json& habits, const Json& story)
        : world_(world),
          habits_(habits),
          story_(story),
          talk_(world, all, habits),
          home_{habits["at"][0].number(), habits["at"][1].number(), 0} {
        const Figure* figure = world.catalogue().figure(habits["id"].text());
        if (!figure) throw std::runtime_error("An inhabitant without a figure: " + habits["id"].text());
        account_.id = int(habits["user"].integer());
        account_.name = story["name"].text();
        account_.fMale = figure->fMale;
        account_.level = 30;
        account_.picture = figure->id;
        if (habits["resident"].flag()) account_.setMember(Membership::Resident, kForLife);
        account_.setProperty(Tag::kDBDescription, story["about"].text());
        account_.setProperty(Tag::kDBCountry, zantalia::CountryData::getIntCode(habits["country"].text()));
        account_.setProperty(Tag::kDBProfileColor, std::stoi(habits["colour"].text().substr(1), nullptr, 16));
        for (const auto& [part, colour] : figure->colours) account_.setColour(part, colour);
        person_ = runtime::make<Person>(account_, false);
        person_->fOnDuty = habits["duty"].flag();
        world.add(person_);
        goHome();
    }

    std::string home() const { return habits_["room"].text(); }
    bool livesIn(const std::string& room) const { return home() == room; }
    bool isOut() const { return fOut_; }
    bool isBusy() const { return fStill_; }
    bool isLookedFor() const { return Clock::now() < lookedForUntil_; }
    // Without them nobody would tell newcomers where their evening begins.
    bool awaitsNewcomers() const { return habits_["leads"].flag() || !habits_["receives"].isNull(); }

    void goOut(const Ref<Room>& room, double until, const Spot* place) {
        Loop::get().cancel(goingHome_);
        party_.reset();
        standUp();
        fStill_ = false;
        fOut_ = true;
        fKeepsPlace_ = place;
        world_.enter(*person_, room, person_->room()->path());
        base_ = place ? *place : standing().roomiest(1);
        person_->put(base_);
        if (place) sitDownAt(base_);
        goingHome_ = Loop::get().callAt(until, {this, &Inhabitant::goHome});
        nextIn(Chance::between(1000, 8000));
    }

    void goHome() {
        Loop::get().cancel(goingHome_);
        standUp();
        fOut_ = fKeepsPlace_ = fStill_ = false;
        party_.reset();
        person_->outfit = world_.catalogue().figure(habits_["id"].text())->items;  // what he wears every day
        world_.enter(*person_, world_.room(habits_["room"].text()));
        base_ = home_;
        person_->put(home_);
        nextIn(Chance::between(1000, 8000));
    }

    void beThere() {
        constexpr double kFindsHim = 30000;
        lookedForUntil_ = Clock::now() + kFindsHim;
        if (!livesIn(person_->room()->path())) goHome();
    }

    // Wherever that player goes.
    void accompany(const Person& player, bool fComes) {
        company_ = player.id();
        if (fComes) person_->put(base_ = standing().roomiestBeside(player));
        keepUpLater();
    }

    void celebrate(Party party) {
        party_ = std::move(party);
        if (!party_->greeting.empty()) greeted_.clear();
        murmured_ = Clock::now() - Chance::between(10000, 35000);
        nextIn(Chance::between(100, 2500));
    }

    void keepStill(bool fStill) {
        fStill_ = fStill;
        if (fStill && person_->isMoving()) person_->walk(person_->at(), kStroll);
    }

    Person& person() const { return *person_; }
    bool isCalled(const std::set<std::string>& words) const {
        const std::set<std::string> names = wordsOf(account_.name);
        return std::any_of(names.begin(), names.end(), [&](const std::string& name) { return words.contains(name); });
    }

    std::string lineFor(const Person& to, const std::string& text) const { return talk_.answer(text, to).line; }
    bool helps(const std::string& text) const { return talk_.helps(text); }

    // Thinks a moment, then answers aloud or to the one who whispered.
    // `own`: what he says to that, when it isn't one of his usual topics.
    void answer(const Person& speaker, const std::string& text, bool fWhisper, const std::string& own = {}) {
        const std::string name = world_.nameToSay(speaker.account);
        const SmallTalk::Answer said =
            own.empty() ? talk_.answer(text, speaker) : SmallTalk::Answer{addressed(own, name)};
        greeted_[speaker.id()] = Clock::now();
        if (!said.way.empty()) led_[speaker.id()] = Clock::now();  // he has enough to do
        if (person_->room() == speaker.room()) listenTo(speaker);
        const double thinking = Chance::between(900, 1800);
        const auto speak = [this, said, fWhisper, to = Ref<Person>(const_cast<Person*>(&speaker))] {
            if (!said.way.empty()) showWay(*to, said.way);
            if (fWhisper) return whisper(*to, said.line);
            turnTo(*to);
            person_->chat(said.line);
            if (!said.move.empty()) play(said.move);
        };
        Loop::get().callAt(Clock::now() + thinking, {this, speak});
        nextIn(thinking + kListens + Chance::between(0, 4000));
    }

    bool leads() const { return habits_["leads"].flag(); }
    bool mayMeet(const Person& player) const {
        return mayReach(world_, account_.id, player.id(), Way::Meet).fSuccess();
    }

    // Tells him of something worth doing: by a notice, wherever he is, and aloud if he sees who says it. False: he has
    // enough to do.
    bool leadOn(const Person& player) {
        constexpr double kAgain = 5 * kMinutes;
        const auto known = led_.find(player.id());
        if (known != led_.end() && Clock::now() - known->second < kAgain) return false;
        const SmallTalk::Answer next = talk_.lead(player);
        led_[player.id()] = Clock::now();
        showWay(player, zantalia::HelperString::escapeHtml(next.line) + " " + next.way);
        const Room* room = person_->room();
        if (room == player.room() && !room->hearsSomebody() && room->plan().fInPicture(player.at(), person_->at())) {
            sayTo(player, next.line);
        }
        return true;
    }

    bool isListening() const { return Clock::now() - listened_ < kListens; }

    void rejoice(const Person& with, const std::string& line) {
        sayTo(with, line);
        if (!hasSlot()) play("cheer");
    }

    void sayTo(const Person& other, const std::string& line) {
        greeted_[other.id()] = listened_ = Clock::now();
        if (person_->isMoving()) person_->walk(person_->at(), kStroll);
        turnTo(other);
        person_->chat(line);
        nextIn(kListens);
    }

    // Whoever is spoken to stops for it.
    void listenTo(const Person& speaker) {
        const bool fBegins = !isListening();
        listened_ = Clock::now();
        if (person_->isMoving()) person_->walk(person_->at(), kStroll);
        turnTo(speaker);
        if (fBegins && !hasSlot()) play("wave");
    }

    void turnTo(const Person& other) const {
        if (person_->isMoving() || !person_->room() || hasSlot()) return;
        const Spot me = person_->at(), you = other.at();
        double degrees = std::atan2(you.x - me.x, me.y - you.y) * 180 / std::numbers::pi;
        if (degrees < 0) degrees += 360;
        person_->room()->tell(*messageWith(MsgTag::kTagMessageStartAnimation,
                                           zantalia::StartAnimation{.userid = account_.id, .degrees = int(degrees)}));
    }

    void whisper(const Person& to, const std::string& line) const {
        if (!to.info) return;
        to.info->send(*messageWith(
            MsgTag::kTagMessageWhisperChat,
            zantalia::WhisperChat{
                .userid = account_.id, .to = to.id(), .text = line, .fHelp = isHelping(world_, account_.id, to.id())}));
    }

private:
    // The notice comes after his words.
    void showWay(const Person& to, const std::string& way) const {
        constexpr double kAfterwards = 1000;
        const Ref<Message> notice =
            messageWith(MsgTag::kTagMessageToast, TextNews{firstNameOf(account_.name) + ": " + way});
        Loop::get().callAt(
            Clock::now() + kAfterwards, {this, [this, notice, to = to.id()] { world_.tell(to, *notice); }});
    }

    void play(const std::string& move) const {
        person_->animate(std::string("i/avatars/animation/") + (account_.fMale ? "male/" : "female/") + move);
    }

    void nextIn(double milliseconds) {
        Loop::get().cancel(call_);
        call_ = Loop::get().callAt(Clock::now() + milliseconds, {this, &Inhabitant::next});
    }

    // Chooses what to do now. Nobody acts for an empty house.
    void next() {
        if (fStill_) return nextIn(3000);
        const Person* visitor = fKeepsPlace_ && !party_ ? nullptr : newVisitor();  // who watches a show is quiet
        if (visitor) return greet(*visitor);
        const auto& people = person_->room()->people();
        if (std::none_of(people.begin(), people.end(), [](const Ref<Person>& p) { return p->fPlayer; })) {
            return nextIn(3000);
        }
        if (party_) return celebrateOn();
        const double choice = Chance::part();
        // Whoever is looked for stands where he belongs.
        const bool fWanted =
            std::ranges::any_of(people, [&](const Ref<Person>& p) { return p->fPlayer && hasTask(*p); });
        const double away = person_->at().distance(base_);
        if (fWanted && away > 0 && !fKeepsPlace_ && person_->room()->plan().fClear(person_->at(), base_)) {
            standUp();
            person_->walk(base_, kStroll);
            return nextIn(walkTime(away, kStroll) + Chance::between(3000, 12000));
        }
        const bool fStays = habits_["stays"].flag() || fKeepsPlace_ || company() || (fWanted && away == 0);
        const double strolls = seat_ >= 0 || freeSeat() >= 0 ? 0.1 : 0.55;
        if (choice < strolls && !fStays) {
            stroll();
        } else if (choice < 0.65 && !fStays) {
            sitDown();
        } else if (choice < 0.8) {
            if (!hasSlot() && !person_->isMoving()) play(anyLine(habits_["moves"]));
            nextIn(Chance::between(4000, 9000));
        } else {
            // Talks to himself now and then only: the room belongs to the players.
            const auto isNew = [](const Ref<Person>& person) { return person->account.isExpected(); };
            if (Clock::now() - murmured_ > kMurmurAgain && !person_->room()->hearsSomebody() &&
                std::ranges::none_of(people, isNew)) {
                murmured_ = Clock::now();
                person_->chat(anyLine(habits_["idle"]));
            }
            nextIn(Chance::between(6000, 14000));
        }
    }

    bool receives(const Person& visitor) const { return visitor.account.isExpected() && !habits_["receives"].isNull(); }

    // A newcomer who gets no task hears where the evening begins. Until then nobody else speaks to him.
    void receive(const Person& visitor) {
        constexpr double kReading = 4000, kShows = 2000;  // his room, after he has come
        constexpr double kRemindsAfter = 20000;           // his first notices come all at once
        const Json& words = habits_["receives"];
        greeted_[visitor.id()] = listened_ = Clock::now();
        double when = Clock::now() + kShows;
        const auto turn = [this, id = visitor.id()] {
            if (const Person* newcomer = world_.person(id)) turnTo(*newcomer);
        };
        Loop::get().callAt(when, {this, [this] { play("wave"); }});
        for (const Json& line : words["say"]) {
            Loop::get().callAt(when, {this, [this, turn, line = line.text()] {
                                          turn();
                                          person_->chat(line);
                                      }});
            when += kReading;
        }
        const std::string way =
            words["way"].text() + " " + linkTo(words["link"].text(), world_.texts().text("shell.events.go_cap"));
        // Who has gone on by then needs none.
        const auto tell = [this, way, id = visitor.id(), here = Ref<Room>(visitor.room())] {
            const Person* newcomer = world_.person(id);
            if (newcomer && newcomer->room() == here.get()) showWay(*newcomer, way);
        };
        const auto end = [this, tell, id = visitor.id()] {
            tell();
            if (Person* newcomer = world_.person(id)) endReception(world_, *newcomer);
        };
        Loop::get().callAt(when - kReading, {this, end});
        Loop::get().callAt(when - kReading + kRemindsAfter, {this, tell});
        nextIn(when - Clock::now() + kListens);
    }

    // One voice at a time. Who has something over his head to show says nothing.
    void greet(const Person& visitor) {
        if (receives(visitor)) return receive(visitor);
        const bool fWaves = !party_ && hasTask(visitor);
        if (!fWaves && person_->room()->hearsSomebody()) return nextIn(Chance::between(1000, 3000));
        greeted_[visitor.id()] = Clock::now();
        turnTo(visitor);
        if (fWaves) {
            if (!hasSlot() && !person_->isMoving()) play("wave");
        } else {
            person_->chat(addressed(
                party_ ? party_->greeting
                       : anyLine(habits_["greetings"].isNull() ? story_["greetings"] : habits_["greetings"]),
                world_.nameToSay(visitor.account)));
        }
        nextIn(Chance::between(8000, 15000));
    }
    bool hasTask(const Person& visitor) const { return world_.hasTask(person_->id(), visitor); }

    void celebrateOn() {
        constexpr double kBetweenLines = 35000;
        const double choice = Chance::part();
        const bool fMaySpeak = Clock::now() - murmured_ > kBetweenLines && !person_->room()->hearsSomebody();
        std::vector<std::string> lines = party_->lines;
        std::erase(lines, person_->room()->lastSaid());
        if (choice < 0.4 && fMaySpeak && !lines.empty()) {
            murmured_ = Clock::now();
            person_->chat(Chance::oneOf(lines));
        } else if (choice >= 0.4 && choice < 0.5 && !fKeepsPlace_) {
            stroll();
            return nextIn(walkTime(person_->at().distance(person_->destination()), kStroll) + 300);
        } else if (party_->fDances) {
            play(choice < 0.7 ? "dance_001" : "dance_002");
            return nextIn(Chance::between(3000, 4500));  // about as long as a dance lasts
        }
        nextIn(Chance::between(4000, 10000));
    }

    const Person* newVisitor() const {
        if (party_ && party_->greeting.empty()) return nullptr;
        for (const Ref<Person>& person : person_->room()->people()) {
            const bool fReceived = receives(*person);
            if (!person->fPlayer || (person->account.isExpected() && !hasTask(*person) && !fReceived)) continue;
            // A host sees everybody who comes in.
            const double far = party_ || fReceived ? 10 * kEarshot : hasTask(*person) ? kEarshot : kNear;
            if (person->at().distance(person_->at()) > far) continue;
            auto known = greeted_.find(person->id());
            const bool fNew = known == greeted_.end() || Clock::now() - known->second > kGreetAgain;
            if (fNew && (fReceived || mayMeet(*person))) return person.get();
        }
        return nullptr;
    }

    // He sits, or works.
    bool hasSlot() const { return std::ranges::count(person_->room()->slots(), person_->id()) > 0; }

    void standUp() {
        if (seat_ >= 0) person_->room()->freeSlot(std::exchange(seat_, -1), *person_);
    }

    Standing standing() const {
        const Room& room = *person_->room();
        return {room, *person_, world_.homes().furnitureIn(room)};
    }

    void stroll() {
        const Room& room = *person_->room();
        const Standing places = standing();
        const Spot from = person_->at();
        // He is never far from his place for long.
        const bool fBack = from.distance(base_) > kFarFromPlace && room.plan().fClear(from, base_) &&
                           room.spaceAt(base_, person_.get()) >= 1;
        const Spot to = fBack ? base_ : places.roomiest();
        if (!fBack && !places.isFree(to)) return nextIn(Chance::between(3000, 12000));
        standUp();
        person_->walk(to, kStroll);
        nextIn(walkTime(from.distance(to), kStroll) + Chance::between(3000, 12000));
    }

    // Whom he goes about with, if that one is here.
    const Person* company() const { return person_->fellows > 0 ? person_->room()->person(company_) : nullptr; }

    void keepUpLater() {
        constexpr double kLooksUp = 2000;
        Loop::get().cancel(keepsUp_);
        keepsUp_ = Loop::get().callAt(Clock::now() + kLooksUp, {this, &Inhabitant::keepUp});
    }

    // He stands near enough not to lose the player, and not on the player's name.
    bool isBeside(const Person& player) const {
        constexpr double kTooFar = 1000, kNames = 280, kBehind = 400;
        const double x = std::abs(person_->at().x - player.destination().x);
        const double y = std::abs(person_->at().y - player.destination().y);
        return std::hypot(x, y) <= kTooFar && (x >= kNames || y >= kBehind);
    }

    void keepUp() {
        if (person_->fellows == 0) return;
        keepUpLater();
        const Person* player = company();  // none while his program begins anew
        const bool fWorks = fStill_ || (seat_ < 0 && hasSlot());
        if (!player || fWorks || person_->isMoving() || isBeside(*player)) return;
        const Spot to = standing().roomiestBeside(*player);
        if (to == person_->at()) return;  // nowhere else is room
        standUp();
        person_->walk(person_->room()->plan().wayTo(to, person_->at()));
    }

    void sitDownAt(const Spot& place) {
        Room& room = *person_->room();
        for (std::size_t i = 0; i < room.slots().size(); ++i) {
            const RoomPlan::Slot& slot = room.plan().slots[i];
            if (slot.type == "seat" && slot.at == place && room.takeSlot(int(i), *person_)) seat_ = int(i);
        }
    }

    // A seat that is not too far away. Half of them stay free for players. -1: there is none.
    int freeSeat() const {
        const Room& room = *person_->room();
        std::vector<int> seats;
        for (std::size_t i = 0; i < room.slots().size(); i += 2) {
            const RoomPlan::Slot& slot = room.plan().slots[i];
            if (slot.type == "seat" && person_->at().distance(slot.at) <= 2500) seats.push_back(int(i));
        }
        return room.roomiestOf(seats, person_.get());
    }

    void sitDown() {
        if (seat_ >= 0) return nextIn(Chance::between(8000, 20000));
        const int seat = freeSeat();
        Room& room = *person_->room();
        if (seat < 0 || !room.takeSlot(seat, *person_)) return nextIn(Chance::between(2000, 5000));
        seat_ = seat;
        const Spot to = room.plan().slots[std::size_t(seat)].at;
        const double way = walkTime(person_->at().distance(to), kStroll);
        person_->walk(to, kStroll);
        nextIn(way + Chance::between(20000, 50000));
    }

    World& world_;
    const Json habits_, story_;
    const SmallTalk talk_;
    Account account_;
    Ref<Person> person_;
    const Spot home_;
    Spot base_;  // around which he walks now
    bool fOut_ = false, fKeepsPlace_ = false, fStill_ = false;
    std::optional<Party> party_;
    std::uint64_t goingHome_ = 0, keepsUp_ = 0;
    int company_ = 0;
    std::map<int, double> greeted_, led_;
    double murmured_ = 0, listened_ = -kListens, lookedForUntil_ = 0;
    int seat_ = -1;
    std::uint64_t call_ = 0;
};

// Of an inhabitant or traveller: his name, what he does, how he greets.
static Json storyOf(const std::string& id) {
    static const std::vector<Json> files = [] {
        std::vector<Json> read;
        for (const char* file :
             {"art/people/inhabitants.json", "art/people/townspeople.json", "art/people/travellers.json"}) {
            read.push_back(readPlan(runtime::Files::shippedFolder() + "/" + file));
        }
        return read;
    }();
    for (const Json& stories : files) {
        for (const Json& story : stories) {
            if (story["id"].text() == id) return story;
        }
    }
    return {};
}

Inhabitants::Inhabitants(World& world) : world_(world), habits_(world.plan("inhabitants")) {
    lamplighter_ = int(habits_["lamplighter"].integer());
    world.store().run("CREATE TABLE IF NOT EXISTS arrivals (traveller INTEGER PRIMARY KEY)");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS answers (id INTEGER PRIMARY KEY, inhabitant INTEGER, player INTEGER, subject TEXT, "
        "text TEXT, private INTEGER)");
    for (const auto& [answer] : world.store().rows<std::int64_t>("SELECT id FROM answers")) sendAnswer(answer);
    for (const Json& one : habits_["people"]) settle(one);
    for (const Json& one : habits_["travellers"]) {
        if (hasArrived(int(one["user"].integer()))) settle(one);
    }
}

// In the sister world some live elsewhere, and have other things on their minds.
void Inhabitants::settle(Json habits) {
    if (world_.isDazmora()) {
        const Json own = habits["dazmora"];
        for (const Json::Member& other : own.members()) habits.set(other.name, other.value);
    }
    const Json story = storyOf(habits["id"].text());
    if (!story.isNull()) all_.push_back(runtime::make<Inhabitant>(world_, habits_, habits, story));
}

bool Inhabitants::hasArrived(int traveller) const {
    return !world_.store().one("SELECT 1 FROM arrivals WHERE traveller = ?", {traveller}).isNull();
}

std::vector<Account> Inhabitants::travellers() const {
    std::vector<Account> waiting;
    for (const Json& one : habits_["travellers"]) {
        Account account;
        account.id = int(one["user"].integer());
        account.name = storyOf(one["id"].text())["name"].text();
        account.picture = one["id"].text();
        if (!hasArrived(account.id)) waiting.push_back(account);
    }
    return waiting;
}

bool Inhabitants::isOnHisWay(int traveller) const {
    const Json& all = habits_["travellers"];
    const auto fHe = [&](const Json& one) { return one["user"].integer() == traveller; };
    return std::any_of(all.begin(), all.end(), fHe) && !hasArrived(traveller);
}

void Inhabitants::arrive(int traveller) {
    for (const Json& one : habits_["travellers"]) {
        if (one["user"].integer() != traveller || hasArrived(traveller)) continue;
        world_.store().run("INSERT INTO arrivals VALUES (?)", {traveller});
        settle(one);
    }
}

Inhabitants::~Inhabitants() = default;

int Inhabitants::heard(const Person& speaker, const std::string& text) {
    const std::set<std::string> words = wordsOf(text);
    Inhabitant* chosen = nullptr;
    double nearest = kEarshot;
    for (const Ref<Inhabitant>& one : all_) {
        if (one->person().room() != speaker.room()) continue;
        if (!mayReach(world_, speaker.id(), one->person().id(), Way::Meet).fSuccess()) continue;
        const std::string own = world_.answerFor(one->person().id(), speaker, text);
        if (!own.empty()) {
            one->answer(speaker, text, false, own);
            return 0;
        }
        if (!speaker.room()->plan().fInPicture(speaker.at(), one->person().at())) continue;
        if (one->isCalled(words)) {
            chosen = one.get();
            break;
        }
        const double distance = one->person().at().distance(speaker.at());
        if (distance < nearest) {
            nearest = distance;
            chosen = one.get();
        }
    }
    if (!chosen) return 0;
    // Players who talk among themselves are left alone, but not a newcomer who needs help beside a silent friend.
    const auto& people = speaker.room()->people();
    const bool fTalk = std::ranges::any_of(
        people, [&](const Ref<Person>& p) { return p.get() != &speaker && Clock::now() < p->talksUntil; });
    const auto players = std::count_if(people.begin(), people.end(), [](const Ref<Person>& p) { return p->fPlayer; });
    const bool fGreeting = (words.contains("hello") || words.contains("hi") || words.contains("evening")) &&
                           text.find('?') == text.npos;  // that is for one of them
    const bool fForThem = (fGreeting && players < 5) || (!fTalk && chosen->helps(text));
    if (players > 1 && !chosen->isCalled(words) && !fForThem) return 0;
    for (const Ref<Inhabitant>& one : all_) {
        const Person& other = one->person();
        const bool fHears = other.room() == speaker.room() && other.at().distance(chosen->person().at()) < kBeside;
        if (fHears && one != chosen) one->turnTo(speaker);
    }
    chosen->answer(speaker, text, false);
    return chosen->person().id();
}

void Inhabitants::wroteTo(int inhabitant, const Person& writer, const Letter& letter) {
    const Inhabitant* who = find(inhabitant);
    if (!who) return;
    std::string subject;
    if (letter.fPrivate) subject = (letter.subject.starts_with("RE: ") ? "" : "RE: ") + letter.subject;
    world_.store().run("INSERT INTO answers (inhabitant, player, subject, text, private) VALUES (?, ?, ?, ?, ?)",
                       {inhabitant, writer.id(), subject, who->lineFor(writer, letter.text), letter.fPrivate});
    sendAnswer(world_.store().lastId());
}

// The answer comes even when the world has stood still meanwhile.
void Inhabitants::sendAnswer(std::int64_t id) {
    constexpr double kWriting = kMinutes;
    const auto send = [this, id] {
        for (const auto& [from, to, subject, text, fPrivate] :
             world_.store().rows<int, int, std::string, std::string, bool>(
                 "SELECT inhabitant, player, subject, text, private FROM answers WHERE id = ?", {id})) {
            world_.store().together([&] {
                world_.store().run("DELETE FROM answers WHERE id = ?", {id});
                if (!mayReach(world_, from, to, fPrivate ? Way::Talk : Way::Meet).fSuccess()) return;
                sendLetter(world_, {.to = to, .from = from, .subject = subject, .text = text, .fPrivate = fPrivate});
            });
        }
    };
    Loop::get().callAt(Clock::now() + kWriting, {&world_, send});
}

void Inhabitants::whispered(Person& inhabitant, const Person& speaker, const std::string& text) {
    if (Inhabitant* who = find(inhabitant.id())) {
        who->answer(speaker, text, true, world_.answerFor(inhabitant.id(), speaker, text));
    }
}

void Inhabitants::gotFlower(const Person& from, double x, double y) {
    for (const Ref<Inhabitant>& one : all_) {
        const Person& person = one->person();
        if (person.room() != from.room() || !from.room()->plan().fCovers(person.at(), x, y)) continue;
        if (!one->isListening()) one->answer(from, {}, false, lineFor("flower", from.account));
        return;
    }
}

std::string Inhabitants::lineFor(const std::string& occasion, const std::string& word) const {
    return addressed(anyLine(habits_["occasions"][occasion]), word);
}

std::string Inhabitants::lineFor(const std::string& occasion, const Account& to) const {
    return lineFor(occasion, world_.nameToSay(to));
}

void Inhabitants::whisper(int inhabitant, const Person& to, const std::string& line) const {
    const Inhabitant* who = find(inhabitant);
    if (who && mayReach(world_, inhabitant, to.id(), Way::Talk).fSuccess()) who->whisper(to, line);
}

void Inhabitants::rejoice(const Person& with, const std::string& occasion, int who) {
    Inhabitant* chosen = nullptr;
    double nearest = 2 * kEarshot;
    for (const Ref<Inhabitant>& one : all_) {
        const double away = one->person().at().distance(with.at());
        const bool fAsked = who ? one->person().id() == who : away < nearest;
        if (one->person().room() != with.room() || !fAsked) continue;
        chosen = one.get();
        nearest = away;
    }
    if (chosen) chosen->rejoice(with, lineFor(occasion, firstNameOf(world_.nameToSay(with.account))));
}

// The same one every evening, unless he has blocked that one.
bool Inhabitants::leadOn(const Person& player) const {
    Inhabitant* guide = nullptr;
    for (const Ref<Inhabitant>& one : all_) {
        if (!one->livesIn(world_.firstRoom()) || !one->mayMeet(player)) continue;
        if (!guide || one->leads()) guide = one.get();
    }
    return guide && guide->leadOn(player);
}

Inhabitants::Inhabitant* Inhabitants::find(int who) const {
    const auto found = std::ranges::find_if(all_, [&](const auto& one) { return one->person().id() == who; });
    return found == all_.end() ? nullptr : found->get();
}

bool Inhabitants::goOut(int who, const Ref<Room>& room, double until, const Spot* place, bool fHosts) {
    Inhabitant* guest = find(who);
    if (!guest || (!fHosts && (guest->isBusy() || guest->person().fellows > 0))) return false;
    return letOut(*guest, room, until, place, fHosts);
}

bool Inhabitants::letOut(Inhabitant& guest, const Ref<Room>& room, double until, const Spot* place, bool fHosts) {
    constexpr int kStayThere = 2;
    constexpr double kShortVisit = 5 * kMinutes;
    if (!room || guest.isOut()) return false;
    // Who gives tasks is looked for: he is never away for long, but where he is the host.
    const bool fLong = until > Clock::now() + kShortVisit;
    if (!fHosts && (guest.awaitsNewcomers() || guest.isLookedFor() || (guest.person().fOnDuty && fLong))) return false;
    const auto isThere = [&](const auto& one) { return one->livesIn(world_.firstRoom()) && !one->isOut(); };
    if (guest.livesIn(world_.firstRoom()) && std::ranges::count_if(all_, isThere) <= kStayThere) return false;
    guest.goOut(room, until, place);
    return true;
}

bool Inhabitants::follow(int who, const Person& player) {
    constexpr double kAtTheLatest = 2 * kStaysInGroup;
    Inhabitant* guest = find(who);
    const Ref<Room> room(player.room());
    if (!guest || !room || guest->awaitsNewcomers()) return false;
    const double until = Clock::now() + kAtTheLatest;
    const bool fComes = guest->person().room() != room.get();
    if (fComes && guest->isOut()) {
        guest->goOut(room, until, nullptr);
    } else if (fComes && !letOut(*guest, room, until, nullptr, false)) {
        return false;
    }
    guest->accompany(player, fComes);
    return true;
}

void Inhabitants::meet(int who, const Ref<Room>& room, double until, const Spot& seat) {
    if (Inhabitant* guest = find(who)) guest->goOut(room, until, &seat);
}

void Inhabitants::celebrate(int who, Party party) {
    if (Inhabitant* guest = find(who)) guest->celebrate(std::move(party));
}

void Inhabitants::keepStill(int who, bool fStill) {
    if (Inhabitant* one = find(who)) one->keepStill(fStill);
}

void Inhabitants::comeHome(int who) {
    Inhabitant* guest = find(who);
    if (guest && guest->isOut()) guest->goHome();
}

void Inhabitants::lookedFor(int who) {
    if (Inhabitant* one = find(who)) one->beThere();
}

std::string Inhabitants::homeOf(int who) const {
    const Inhabitant* one = find(who);
    return one ? one->home() : std::string();
}

void endReception(World& world, Person& person) {
    if (!person.account.isExpected()) return;
    world.accounts().change(person.account, [](Account& account) { account.setExpected(false); });
    world.did(person, "received()");
}

}  // namespace localworld
