// Who wants whom gone from the room, and which parties and photos.
#include <map>

#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Account.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

// So many different people must want somebody out.
constexpr std::size_t kFlagsToBoot = 3;
constexpr int kFlagsADay = 10;  // of one player: nobody clears the town with two friends
constexpr std::int64_t kStaysAway = 30 * kMinutes;

// Anybody makes three guests in a minute: all on one other device have one voice together.
std::string voiceOf(const Connection& by) { return by.from.empty() ? std::to_string(by.person()->id()) : by.from; }

struct Flags : runtime::Shared {
    std::map<int, std::map<std::string, int>> by;  // who flagged whom, in the room where he is, with which voice
};

// False: he has none left for today.
bool takeFlag(World& world, const Person& player) {
    constexpr const char* kFlags = "flags";
    if (today(player.account, kFlags) >= kFlagsADay) return false;
    world.accounts().change(player.account, [](Account& changed) { addToday(changed, kFlags, 1); });
    return true;
}

void flag(World& world, Flags& flags, const Connection& by, int user) {
    Person& from = *by.person();
    const Person* to = from.room() ? from.room()->person(user) : nullptr;
    // At home one's word is enough for a townsperson.
    if (to && !to->fPlayer && from.room()->owner() == from.id()) {
        world.did(from, "sendHome(" + std::to_string(user) + ")");
        return world.inhabitants().comeHome(user);
    }
    if (!to || !to->town || to == &from) return;
    std::map<std::string, int>& people = flags.by[user];
    // He doesn't disturb them any more.
    std::erase_if(people, [&](const auto& one) { return !from.room()->person(one.second); });
    const bool fHost = from.room()->owner() == from.id();
    if (!fHost && !people.contains(voiceOf(by)) && !takeFlag(world, from)) {
        return world.tell(
            from.id(),
            *messageWith(MsgTag::kTagMessageBootFlag, BootFlagReply{.userid = user, .fromPlayer = from.id()}));
    }
    people[voiceOf(by)] = from.id();
    const bool fEnough = people.size() >= kFlagsToBoot;
    // He hears it by his own line: the room's is over for him, also if he is out of the network now.
    world.tell(
        user, *messageWith(MsgTag::kTagMessageBootFlag,
                           BootFlagReply{.fStatus = true,
                                         .userid = user,
                                         .fromPlayer = from.id(),
                                         .total = int(people.size()),
                                         .fAction = fEnough}));
    const Room& room = *from.room();
    if (fHost) return world.leave(*world.person(user));
    if (!fEnough || room.owner() == user) return;
    world.store().run("INSERT OR REPLACE INTO sentAway VALUES (?, ?, ?, ?)",
                      {user, room.path(), room.owner(), runtime::Clock::date() + kStaysAway});
    world.leave(*world.person(user));
}

bool isSentAway(World& world, int user, const std::string& room, int owner) {
    return !world.store()
                .one("SELECT 1 FROM sentAway WHERE player = ? AND room = ? AND owner = ? AND until > ?",
                     {user, room, owner, runtime::Clock::date()})
                .isNull();
}

// Nobody waits for an answer.
void report(World& world, Connection& by, const Question<ReportThis>& asked) {
    constexpr int kParty = 1, kContestEntry = 2;
    const int kind = asked.type;
    const std::int64_t target = asked.target.to64();
    if (kind != kParty && kind != kContestEntry) return;
    Store& store = world.store();
    store.run("INSERT OR IGNORE INTO reports (kind, target, player) VALUES (?, ?, ?)", {kind, target, voiceOf(by)});
    const std::int64_t people =
        store.one("SELECT count(*) FROM reports WHERE kind = ? AND target = ?", {kind, target}).number();
    if (people < std::int64_t(kFlagsToBoot)) return;
    const bool fParty = kind == kParty;
    const std::string which = fParty ? "parties WHERE id = ?" : "contestEntries WHERE id = ? AND picture NOT NULL";
    const Cell whose = store.one((fParty ? "SELECT host FROM " : "SELECT player FROM ") + which, {target});
    if (whose.isNull()) return;
    store.run("DELETE FROM " + which, {target});
    tellNews(world, int(whose.number()), fParty ? "shell.events.reported" : "contests.reported", {});
}

// Reports are for whoever looks after this world. Each is kept: who is bothered again has more to say. Nobody fills the
// disk with them.
void reportPlayer(World& world, Connection& by, const Question<ReportPlayer>& asked) {
    constexpr int kMostADay = 100;
    constexpr const char* kReports = "reports";
    Account* from = &by.person()->account;
    const Account* about = world.account(asked.userid);
    if (!about || about == from || today(*from, kReports) >= kMostADay) return;
    world.accounts().change(*from, [](Account& changed) { addToday(changed, kReports, 1); });
    const std::string date = std::to_string(runtime::Clock::date());
    sendOutside(world, "#" + std::to_string(about->id) + " by #" + std::to_string(from->id) + " " + date,
                from->name + " about " + about->name + ", " + std::to_string(asked.category.value_or(0)) + ":\n" +
                    upTo(zantalia::kLongestLetter, asked.text));
}

}  // namespace

// Where somebody goes who has been voted out of that room a short while ago: into the first street where he may still
// be. Empty: he may come in.
static std::string insteadOf(World& world, int user, const Room& room) {
    constexpr int kVelvetHill = 120, kPier = 106, kSparkLane = 130, kMeadow = 140, kGloamingHill = 150, kDrumRow = 170;
    if (!isSentAway(world, user, room.path(), room.owner())) return {};
    std::string street = world.firstRoom();
    for (int next : {kVelvetHill, kPier, kSparkLane, kMeadow, kGloamingHill, kDrumRow}) {
        if (isSentAway(world, user, street, 0)) street = world.texts().placePath(next);
    }
    return street;
}

static const World::Entry kFlagsAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS sentAway (player INTEGER, room TEXT, owner INTEGER, until INTEGER,"
        " PRIMARY KEY (player, room, owner))");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS reports (kind INTEGER, target INTEGER, player INTEGER,"
        " PRIMARY KEY (kind, target, player))");
    world.onSentAway([&world](const Person& person, const Room& room) { return insteadOf(world, person.id(), room); });
    world.on(MsgTag::kTagMessageReportThis, &report);
    world.on(MsgTag::kTagMessageSendEmail, &reportPlayer);
    auto flags = runtime::make<Flags>();
    world.onArrival([flags](Person& person) { flags->by.erase(person.id()); });
    world.on(MsgTag::kTagMessageBootFlag, [&world, flags](Connection& by, const Question<AboutUser>& asked) {
        flag(world, *flags, by, asked.userid);
    });
});

}  // namespace localworld
