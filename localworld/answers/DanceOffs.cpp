// Duels of moves: two players are brought together, and each round has a winner.
#include <algorithm>
#include <map>

#include "client/world/DanceMessages.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Directory.h"
#include "localworld/answers/Talk.h"
#include "runtime/Chance.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using zantalia::DanceAction;

struct Dancer {
    int partner = 0;
    const Item* move = nullptr;
};

class DanceFloor : public runtime::Shared {
public:
    explicit DanceFloor(World& world) : world_(world) {
        world.asked().enter(Asked::Duel, {Asked::Lasts::InRoom, Asked::Takes::One,
                                          [this](const Asked::Question& q, Asked::End how) { over(q, how); }});
    }

    void heard(const Person& from, int to, int action) {
        const Person* other = world_.person(to);
        if (!other || to == from.id() || other->room() != from.room()) return;
        const Asked::Question answered{Asked::Duel, to, from.id()};
        switch (action) {
            case DanceAction::kAsk:
                return ask(from, *other);
            case DanceAction::kAccept:
                // Nobody begins with who dances already.
                if (partnerOf(to) || world_.asked().open(Asked::Duel, to, from.id()).empty()) {
                    return tellAsksNoMore(world_, from.id(), to);
                }
                if (partnerOf(from.id())) return heard(from, to, DanceAction::kBusy);
                world_.asked().accepted(answered);
                return begin(from.id(), to);
            case DanceAction::kRefuse:
                world_.asked().end({Asked::Duel, from.id(), to}, Asked::End::TakenBack);
                return world_.asked().end(answered, Asked::End::No);
            case DanceAction::kBusy:
                if (world_.asked().accepted(answered)) tell(to, from.id(), DanceAction::kBusy);
                return;
            case DanceAction::kEnd:
                if (partnerOf(from.id()) == to) end(from.id());
                return;
            default:  // they begin when both have agreed
                return;
        }
    }

    // The duel ends with the room.
    void end(int user) {
        const int partner = partnerOf(user);
        if (!partner) return;
        for (int one : {user, partner}) {
            dancers_.erase(one);
            world_.inhabitants().keepStill(one, false);
        }
        tell(partner, user, DanceAction::kEnd);
    }

    void moved(const Person& from, int item) {
        const Item* move = world_.catalogue().item(item);
        if (!partnerOf(from.id()) || !move || colorOf(*move) == 0) return;
        Dancer& one = dancers_[from.id()];
        if (from.fPlayer && !owns(from.id(), *move)) return;
        one.move = move;
        Dancer& two = dancers_[one.partner];
        const Person* partner = world_.person(one.partner);
        if (partner && !partner->fPlayer && !two.move) return danceAlong(*partner);
        if (!two.move) return;
        const int lead = (colorOf(*two.move) - colorOf(*one.move) + 3) % 3;  // 1: red on green on blue on red
        const zantalia::DanceResult result{
            {danced(from.id(), one, lead == 1, lead == 2), danced(one.partner, two, lead == 2, lead == 1)}};
        const auto news = messageWith(MsgTag::kTagMessageDanceOffResult, result);
        send(from.id(), *news);
        send(one.partner, *news);
        one.move = two.move = nullptr;
        for (const zantalia::DancedMove& move : result.moves) {
            if (move.reward) gainExperience(world_, *world_.accounts().find(move.userid), move.reward);
        }
    }

    zantalia::DanceRecord recordOf(int user) {
        const std::vector<Cell> today{user, dayNow()};
        const auto count = [&](const char* what) {
            const std::string question = std::string("SELECT ") + what + " FROM duels WHERE player = ? AND day = ?";
            return int(world_.store().one(question, today).number());
        };
        return {user, count("won"), count("won + lost"), winsToLeaderboard(world_, user)};
    }

private:
    int partnerOf(int user) const {
        const auto dancer = dancers_.find(user);
        return dancer == dancers_.end() ? 0 : dancer->second.partner;
    }

    // Townspeople go without a word: somebody has asked them along.
    bool isLeftAlone(const Person& dancer) const {
        const Person* partner = world_.person(partnerOf(dancer.id()));
        return partner && partner->room() != dancer.room();
    }

    void ask(const Person& from, const Person& to) {
        if (!mayReach(world_, from.id(), to.id(), Way::Meet).fSuccess()) {
            return tell(from.id(), to.id(), DanceAction::kRefuse);
        }
        for (const Person* one : {&from, &to}) {
            if (isLeftAlone(*one)) end(one->id());
        }
        if (partnerOf(to.id())) return tell(from.id(), to.id(), DanceAction::kBusy);
        if (world_.asked().accepted({Asked::Duel, to.id(), from.id()})) return begin(from.id(), to.id());
        world_.asked().ask({Asked::Duel, from.id(), to.id()});
        if (!to.fPlayer) return makeUpHisMind(to.id(), from.id());
        tell(to.id(), from.id(), DanceAction::kAsk);
    }

    // A townsperson stays for as long as he dances.
    void begin(int a, int b) {
        world_.asked().done(Asked::Duel, a, b);  // both may have asked
        for (const Asked::Question& other : world_.asked().open(Asked::Duel, a, 0)) {
            world_.asked().end(other, Asked::End::TakenBack);
        }
        for (const auto& [one, other] : {std::pair(b, a), std::pair(a, b)}) {
            dancers_[one] = {other};
            world_.inhabitants().keepStill(one, true);
            tell(one, other, DanceAction::kStart);
        }
    }

    void over(const Asked::Question& question, Asked::End how) const {
        if (how == Asked::End::No || how == Asked::End::Gone) tell(question.from, question.to, DanceAction::kRefuse);
        if (how == Asked::End::TakenBack || how == Asked::End::Anew) {
            tell(question.to, question.from, DanceAction::kRefuse);
        }
    }

    // Townspeople dance with whoever asks, most of the time, and always with one who never has.
    void makeUpHisMind(int inhabitant, int asked) {
        constexpr double kThinking = 1500, kWilling = 0.85;
        const bool fFirst = world_.store().one("SELECT 1 FROM duels WHERE player = ?", {asked}).isNull();
        const int answer = Chance::part() < kWilling || fFirst ? DanceAction::kAccept : DanceAction::kRefuse;
        runtime::Loop::get().callAt(
            runtime::Clock::now() + kThinking,
            {this, [this, inhabitant, asked, answer] {
                 const Person* who = world_.person(inhabitant);
                 if (who) heard(*who, asked, answer);
             }});
    }
    void danceAlong(const Person& inhabitant) {
        constexpr double kThinking = 1200;
        std::vector<int> moves;
        for (const auto& [id, item] : world_.catalogue().items()) {
            if (item.category == "a" && colorOf(item) && item.wear & inhabitant.account.bodyType()) moves.push_back(id);
        }
        if (moves.empty()) return;
        const int move = Chance::oneOf(moves);
        runtime::Loop::get().callAt(runtime::Clock::now() + kThinking, {this, [this, who = inhabitant.id(), move] {
                                                                            if (const Person* one = world_.person(who))
                                                                                moved(*one, move);
                                                                        }});
    }

    static int colorOf(const Item& move) {
        return move.type.size() == 1 ? int(std::string_view("rgb").find(move.type[0]) + 1) : 0;
    }

    bool owns(int user, const Item& move) const {
        return std::ranges::any_of(
            world_.accounts().owned(user), [&](const Owned& thing) { return thing.item == &move; });
    }

    void send(int to, const Message& message) const {
        const Person* person = world_.person(to);
        if (person && person->town) person->town->send(message);
    }

    void tell(int to, int about, int action) const {
        send(to, *messageWith(MsgTag::kTagMessageDanceOffStatus, UserAction{about, action}));
    }

    // The first wins of a day bring experience.
    zantalia::DancedMove danced(int user, const Dancer& dancer, bool fWon, bool fLost) {
        constexpr int kReward = 5, kRewardsADay = 10;
        if (fWon || fLost) {
            world_.store().run(
                "INSERT INTO duels (player, day, won, lost) VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO "
                "UPDATE SET won = won + ?3, lost = lost + ?4",
                {user, dayNow(), int(fWon), int(fLost)});
        }
        const bool fPays = fWon && world_.accounts().find(user) && recordOf(user).won <= kRewardsADay;
        return {user, dancer.move->url, fWon, fPays ? kReward : 0, colorOf(*dancer.move)};
    }

    World& world_;
    std::map<int, Dancer> dancers_;
};

// Somebody to dance with, as long as a player is there.
static const World::Entry kRegularsAnswers([](World& world) {
    static constexpr char kStation[] = "districts/beat_street/battle_station";
    static constexpr int kRegulars[] = {96142, 96143};
    static constexpr std::int64_t kLongestEvening = 2 * kHours;
    world.onArrival([&world](Person& player) {
        if (player.room()->path() != kStation) return;
        const double until = runtime::Clock::now() + kLongestEvening;
        for (int who : kRegulars) world.inhabitants().goOut(who, Ref<Room>(player.room()), until);
    });
    world.onDeparture([&world](Person&, Room& room) {
        const auto isPlayer = [](const Ref<Person>& person) { return person->fPlayer; };
        if (room.path() != kStation || std::ranges::any_of(room.people(), isPlayer)) return;
        for (int who : kRegulars) {
            if (room.person(who)) world.inhabitants().comeHome(who);
        }
    });
});

}  // namespace

static const World::Entry kDanceOffsAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS duels (player INTEGER, day INTEGER, won INTEGER, PRIMARY KEY (player, day))");
    world.store().addColumn("duels", "lost");
    const auto floor = runtime::make<DanceFloor>(world);
    world.on(MsgTag::kTagMessageDanceOffStatus, [floor](Connection& by, const Question<UserAction>& asked) {
        floor->heard(*by.person(), asked.userid, asked.action);
    });
    world.onDeparture([floor](const Person& who, Room&) { floor->end(who.id()); });
    world.on(MsgTag::kTagMessageDanceOffMove, [floor](Connection& by, const Question<DanceOffMove>& asked) {
        floor->moved(*by.person(), asked.itemid);
    });
    world.on(MsgTag::kTagMessageGetTopPlayerRecord,
             [floor](Connection& by, const Message& asked) { by.answer(asked, floor->recordOf(by.person()->id())); });
});

}  // namespace localworld
