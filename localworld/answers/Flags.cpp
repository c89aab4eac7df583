// Who wants whom gone from the room, and which parties and photos.
#include <set>

#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

// So many different people must want it.
constexpr std::size_t kFlagsToBoot = 3;

struct Flags : runtime::Shared {
    std::map<int, std::set<int>> by;  // who flagged whom, in the room where he is
};

void flag(World& world, Flags& flags, const Person& from, int user) {
    const Person* to = from.room() ? from.room()->person(user) : nullptr;
    // At home one's word is enough for a townsperson.
    if (to && !to->fPlayer && from.room()->owner() == from.id()) return world.inhabitants().comeHome(user);
    if (!to || !to->town || to == &from) return;
    std::set<int>& people = flags.by[user];
    people.insert(from.id());
    to->town->send(*messageWith(MsgTag::kTagMessageBootFlag, BootFlagReply{.fStatus = true,
                                                                           .userid = user,
                                                                           .fromPlayer = from.id(),
                                                                           .total = int(people.size()),
                                                                           .fAction = people.size() >= kFlagsToBoot}));
}

// Nobody waits for an answer.
void report(World& world, Connection& by, const Question<ReportThis>& asked) {
    constexpr int kParty = 1, kContestEntry = 2;
    const int kind = asked.type;
    const std::int64_t target = asked.target.to64();
    if (kind != kParty && kind != kContestEntry) return;
    Store& store = world.store();
    store.run("INSERT OR IGNORE INTO reports (kind, target, player) VALUES (?, ?, ?)",
              {kind, target, by.person()->id()});
    const std::int64_t people =
        store.one("SELECT count(*) FROM reports WHERE kind = ? AND target = ?", {kind, target}).number();
    if (people < std::int64_t(kFlagsToBoot)) return;
    store.run(kind == kParty ? "DELETE FROM parties WHERE id = ?"
                             : "DELETE FROM contestEntries WHERE id = ? AND picture NOT NULL",
              {target});
}

}  // namespace

static const World::Entry kFlagsAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS reports (kind INTEGER, target INTEGER, player INTEGER,"
        " PRIMARY KEY (kind, target, player))");
    world.on(MsgTag::kTagMessageReportThis, &report);
    auto flags = runtime::make<Flags>();
    world.onArrival([flags](Person& person) { flags->by.erase(person.id()); });
    world.on(MsgTag::kTagMessageBootFlag, [&world, flags](Connection& by, const Question<AboutUser>& asked) {
        flag(world, *flags, *by.person(), asked.userid);
    });
});

}  // namespace localworld
