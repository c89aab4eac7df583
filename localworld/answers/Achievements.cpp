// What players reach by playing on: each step pays coins, opens the next one, and may be worn as a title.
#include "localworld/answers/Achievements.h"

#include <ranges>

#include "client/model/PlayerDetails.h"
#include "client/profile/achievements/Achievement.h"
#include "client/quests/QuestMessages.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::QuestAction;
using zantalia::QuestStatus;

constexpr const char* kTitle = "title";  // that he wears

// A line of content/achievements.json.
struct Achievement {
    int id = 0, game = 0;
    std::string what, name;  // of the tally; of its texts
    int times = 0, coins = 0;
    int before = 0;  // the one that opens it
    bool fSisterOnly = false;

    std::string title() const { return "achievement." + name; }
    std::string about() const { return "achievement." + what + (times == 1 ? ".once" : ".about"); }
};

class AchievementBook : public runtime::Shared {
public:
    explicit AchievementBook(World& world);
    void describe(Connection& by, const Message& asked) const;
    void describeAsRecords(Connection& by, const Message& asked);
    void tellStatus(Connection& by, const Message& asked);
    void changeTitle(Connection& by, const Question<ChangeProperty>& asked);
    void counted(Person& person, const std::string& what);

private:
    auto shown() const {
        return all_ |
               std::views::filter([this](const Achievement& one) { return !one.fSisterOnly || world_.isDazmora(); });
    }
    bool hasReached(int player, int id);
    void reach(Person& person, const Achievement& achievement);

    World& world_;
    std::vector<Achievement> all_;
};

AchievementBook::AchievementBook(World& world) : world_(world) {
    const Json games = world.plan("achievements");
    for (const Json& game : games) {
        int before = 0;
        const bool fSisterOnly = game["world"].text() == "dazmora";  // its coins are those of the sister world
        for (const Json& step : game["steps"]) {
            const std::int64_t times = step["times"].integer(1);
            all_.push_back(
                {.id = int(step["id"].integer()),
                 .game = int(game["game"].integer()),
                 .what = step["what"].isNull() ? game["what"].text() : step["what"].text(),
                 .name = step["name"].text(),
                 .times = int(game["what"].text() == "coins" ? coinsHere(world, times) : times),
                 .coins = int(fSisterOnly ? step["coins"].integer() : coinsHere(world, step["coins"].integer())),
                 .before = game["anyOrder"].flag() ? 0 : before,
                 .fSisterOnly = fSisterOnly});
            before = all_.back().id;
        }
    }
    world.store().run(
        "CREATE TABLE IF NOT EXISTS achievements (player INTEGER, achievement INTEGER, since INTEGER, "
        "PRIMARY KEY (player, achievement))");
}

bool AchievementBook::hasReached(int player, int id) {
    return !world_.store()
                .one("SELECT 1 FROM achievements WHERE player = ? AND achievement = ?", {player, id})
                .isNull();
}

// --- what the program asks ---

// The program reads achievements as quests of one step.
void AchievementBook::describe(Connection& by, const Message& asked) const {
    zantalia::AchievementList list;
    for (const Achievement& one : shown()) {
        const std::string action = "reward-end coins " + std::to_string(one.coins);
        list.quests.push_back(
            {{.id_ = one.id,
              .name_ = one.name,
              .title_ = one.title(),
              .questidPreceding_ = one.before,
              .gameID_ = one.game},
             {{.id_ = 1, .summary_ = one.about(), .action_ = action, .times_ = one.times}}});
    }
    by.answer(asked, list);
}

// The sister world's form.
void AchievementBook::describeAsRecords(Connection& by, const Message& asked) {
    zantalia::AchievementList list;
    for (const Achievement& one : shown()) {
        list.records.push_back({one.id, one.game, one.before, one.title(), one.about(), one.coins, one.times});
        if (hasReached(by.person()->id(), one.id)) list.reached.push_back(one.id);
    }
    by.answer(asked, list);
}

// What is still locked has no status.
void AchievementBook::tellStatus(Connection& by, const Message& asked) {
    const int player = by.person()->id();
    zantalia::QuestProgressReply reply{.kind = zantalia::QuestKind::Achievements};
    for (const Achievement& one : shown()) {
        const bool fReached = hasReached(player, one.id);
        if (!fReached && one.before && !hasReached(player, one.before)) continue;
        const int status = fReached ? QuestStatus::kCompleted : QuestStatus::kReceived;
        reply.quests.push_back({.id = one.id, .status = status, .legs = {{1, status}}});
    }
    by.answer(asked, reply);
}

// Only what one has reached is worn.
void AchievementBook::changeTitle(Connection& by, const Question<ChangeProperty>& asked) {
    Account& account = by.person()->account;
    const auto wished = std::ranges::find(all_, asked.value, &Achievement::id);
    const bool fGood =
        asked.id == Tag::kDBTitle.getValue() && wished != all_.end() && hasReached(account.id, wished->id);
    if (fGood) {
        world_.accounts().change(account, [&](Account& changed) { changed.facts.set(kTitle, wished->title()); });
        tellOthers(world_, *by.person());
    }
    by.answer(asked, StatusReply{fGood ? Kserror::Success : Kserror::NotPossible});
}

// --- what changes ---

void AchievementBook::counted(Person& person, const std::string& what) {
    for (const Achievement& one : all_) {
        if (one.what != what || hasReached(person.id(), one.id)) continue;
        if (one.before && !hasReached(person.id(), one.before)) continue;
        if (timesDone(world_, person.id(), what) >= one.times) reach(person, one);
    }
}

void AchievementBook::reach(Person& person, const Achievement& achievement) {
    world_.store().together([&] {
        world_.store().run(
            "INSERT INTO achievements VALUES (?, ?, ?)", {person.id(), achievement.id, runtime::Clock::date()});
        changePurse(world_, person.account, achievement.coins, 0, "achievements");
    });
    world_.tell(
        person.id(),
        *messageWith(
            MsgTag::kTagMessageQuestEvent,
            zantalia::QuestNews{.action = QuestAction::kCompleted, .id = achievement.id, .gameID = achievement.game}));
}

}  // namespace

static const World::Entry kAchievementsAnswers([](World& world) {
    enum { kAsQuests, kAsRecords };
    auto book = runtime::make<AchievementBook>(world);
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool) {
        details.title = account.facts[kTitle].text();
    });
    world.on(MsgTag::kTagMessageGetAchievements, [book](Connection& by, const Question<GetAchievements>& asked) {
        asked.type == kAsRecords ? book->describeAsRecords(by, asked) : book->describe(by, asked);
    });
    world.on(MsgTag::kTagMessageChangeProperty, book, &AchievementBook::changeTitle);
    world.onDeed("counted", [book](Person& person, const std::string& what) { book->counted(person, what); });
});

void tellAchievements(World& world, Connection& by, const Message& asked) {
    runtime::make<AchievementBook>(world)->tellStatus(by, asked);
}

}  // namespace localworld
