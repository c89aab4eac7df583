// How often players have done what badges and achievements are given for.
#include "localworld/answers/Tally.h"

#include <algorithm>

#include "localworld/Dates.h"
#include "localworld/World.h"

namespace localworld {
namespace {

// Deeds that begin like this count under that name.
constexpr std::pair<std::string_view, const char*> kCounted[] = {
    {"quest(", "quests"},         {"game(", "games"},           {"party(", "parties"},
    {"contest(enter", "entries"}, {"contest(vote", "votes"},    {"contest(win", "wins"},
    {"throw(2026500)", "thrown"}, {"throw(2026502)", "thrown"},  // flowers, and plum cake
    {"card(send)", "cards"},
};

// What nobody tells the player. The square's cat is greeted by who taps her, and walks there, or speaks beside her. In
// the sister world she also looks at the goldfish.
bool greetsCat(const Person& person, const std::string& deed) {
    constexpr std::pair<std::string_view, Spot> kBeforeHer[] = {
        {"arcadia-boardwalk-exterior", {-277, 988, 0}}, {"districts/dazmora/exterior", {-1187, 850, 0}}};
    constexpr double kBeside = 450;
    if (deed == "walk(arcadia-boardwalk-exterior -277 988)") return true;
    return deed.starts_with("say(") && person.room() && std::ranges::any_of(kBeforeHer, [&](const auto& there) {
               return person.room()->path() == there.first && person.at().distance(there.second) < kBeside;
           });
}

// Tansy's board in the café has "coccoa". Whoever stands before it may also say what it should be.
bool findsWrongWord(const Person& person, const std::string& deed) {
    const auto says = [&](const char* word) { return deed.starts_with("say(") && deed.find(word) != deed.npos; };
    return says("coccoa") || (says("cocoa") && person.room() && person.room()->path() == "cafe");
}

void count(World& world, Person& person, const std::string& what) {
    if (!person.fPlayer) return;
    world.store().run("INSERT INTO tally VALUES (?, ?, 1) ON CONFLICT (player, what) DO UPDATE SET times = times + 1",
                      {person.id(), what});
    world.did(person, "counted(" + what + ")");
}

void hear(World& world, Person& person, const std::string& deed) {
    for (const auto& [begin, what] : kCounted) {
        if (deed.starts_with(begin)) count(world, person, what);
    }
    if (greetsCat(person, deed)) count(world, person, "cat");
    if (findsWrongWord(person, deed)) count(world, person, "word");
}

// The part of town where a street or square is; none for rooms.
std::string districtOf(const std::string& room) {
    constexpr std::string_view kDistricts = "districts/";
    if (room == "arcadia-boardwalk-exterior") return "boardwalk";
    if (room == "pier") return room;
    if (!room.starts_with(kDistricts)) return {};
    return room.substr(kDistricts.size(), room.find('/', kDistricts.size()) - kDistricts.size());
}

// Only the first time is new.
void countOnce(World& world, Person& person, const std::string& kind, const std::string& which) {
    if (!person.fPlayer || which.empty() || timesDone(world, person.id(), kind + "." + which)) return;
    world.store().run("INSERT INTO tally VALUES (?, ?, 1)", {person.id(), kind + "." + which});
    count(world, person, kind);
}

void countDeedsAway(World& world, Person& person) {
    const auto deeds =
        world.store().rows<std::string>("SELECT deed FROM deedsAway WHERE player = ? ORDER BY rowid", {person.id()});
    if (deeds.empty()) return;
    world.store().run("DELETE FROM deedsAway WHERE player = ?", {person.id()});
    for (const auto& [deed] : deeds) world.did(person, deed);
}

}  // namespace

void didPerhapsAway(World& world, int player, const std::string& deed) {
    if (Person* here = world.person(player)) return world.did(*here, deed);
    world.store().run("INSERT INTO deedsAway VALUES (?, ?)", {player, deed});
}

int timesDone(World& world, int player, const std::string& what) {
    if (what == "coins") {
        const Account* account = world.account(player);
        return account ? int(account->coinsEarned()) : 0;
    }
    return int(world.store().one("SELECT times FROM tally WHERE player = ? AND what = ?", {player, what}).number());
}

static const World::Entry kTallyAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS tally (player INTEGER, what TEXT, times INTEGER, PRIMARY KEY (player, what))");
    world.store().run("CREATE TABLE IF NOT EXISTS deedsAway (player INTEGER, deed TEXT)");
    world.onDeed([&world](Person& person, const std::string& deed) { hear(world, person, deed); });
    world.onArrival([&world](Person& person) {
        if (person.room()) countOnce(world, person, "districts", districtOf(person.room()->path()));
        if (person.fPlayer) countDeedsAway(world, person);
    });
    world.onDay([&world](Person& person) { countOnce(world, person, "evenings", std::to_string(dayNow())); });
    // Money comes from everywhere.
    world.onHeartbeat([&world] {
        const std::map<int, Ref<Person>> people = world.people();
        for (const auto& [id, person] : people) {
            if (person->fPlayer) world.did(*person, "counted(coins)");
        }
    });
});

}  // namespace localworld
