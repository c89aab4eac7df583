// The tasks that inhabitants give: who has taken which, how far he has come, what he gets.
#include <algorithm>

#include "client/model/Kearnitem.h"
#include "client/model/UIFlag.h"
#include "client/quests/QuestMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Achievements.h"
#include "localworld/answers/Treats.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::QuestAction;
using zantalia::QuestOffer;
using zantalia::QuestStatus;
using zantalia::QuestWish;

constexpr const char* kActive = "activeQuest";

// What a player has taken. Legs count from 1; the one after the last is the way back for the reward.
struct Taken {
    int quest = 0, leg = 0, status = 0;
    std::int64_t done = 0;  // when; before that the leg that he has done ahead of its turn, if that counts
};

class QuestBook : public runtime::Shared {
public:
    explicit QuestBook(World& world) : world_(world), quests_(world.plan("quests")) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS quests (player INTEGER, quest INTEGER, leg INTEGER, status INTEGER, "
            "done INTEGER, PRIMARY KEY (player, quest))");
    }

    void tellAvailable(Connection& by, const Message& asked) { by.answer(asked, offersTo(*by.person())); }
    void describe(Connection& by, const Question<QuestDetails>& asked);
    void tellStatus(Connection& by, const Question<zantalia::QuestProgressWish>& asked);
    void act(Connection& by, const Question<zantalia::QuestWishes>& asked);
    void hear(Connection& by, const Question<zantalia::QuestDeed>& asked);
    void happened(Person& person, const std::string& deed);
    void signedUp(Person& person);
    void earn(Connection& by, const Question<zantalia::EarnItem>& asked);
    bool hasTask(int giver, const Person& player);
    void arrived(Person& person);

private:
    const Json* quest(int id) const;
    std::vector<Taken> taken(int player);
    Taken taken(int player, int quest);
    void write(int player, const Taken& taken);
    bool fOffered(const Account& account, const Json& quest, const std::vector<Taken>& taken) const;
    bool fOpenTo(const Account& account, const Json& quest, const std::vector<Taken>& taken) const;  // guest or not
    int legsOf(const Json& quest) const { return int(quest["legs"].size()); }
    std::string rewardHere(const Json& reward) const;
    std::pair<const Item*, int> thingsOf(const std::string& reward) const;  // and how many of them
    zantalia::QuestOffers offersTo(const Person& person);

    void accept(Person& person, const Json& quest);
    void drop(Person& person, const Json& dropped);
    void activate(Person& person, int quest);
    void pay(Person& person, const Json& quest);
    void finishLeg(Person& person, const Json& quest, Taken taken);
    void startLeg(const Person& person, const Json& quest, int leg);
    void follow(Person& person);
    void setActive(Account& account, int quest);
    // The program's own part hears it and passes it on to the room's.
    void tell(const Person& person, const zantalia::QuestNews& news) const {
        world_.tell(person.id(), *messageWith(MsgTag::kTagMessageQuestEvent, news));
    }

    World& world_;
    const Json quests_;
};

// --- who has taken what ---

const Json* QuestBook::quest(int id) const {
    for (const Json& quest : quests_) {
        if (quest["id"].integer() == id) return &quest;
    }
    return nullptr;
}

std::vector<Taken> QuestBook::taken(int player) {
    std::vector<Taken> all;
    for (const auto& [quest, leg, status, done] : world_.store().rows<int, int, int, std::int64_t>(
             "SELECT quest, leg, status, done FROM quests WHERE player = ? ORDER BY rowid", {player})) {
        all.push_back({quest, leg, status, done});
    }
    return all;
}

Taken QuestBook::taken(int player, int quest) {
    for (const Taken& one : taken(player)) {
        if (one.quest == quest) return one;
    }
    return {};
}

std::string QuestBook::rewardHere(const Json& reward) const {
    constexpr std::string_view kCoins = "coins ";
    const std::string text = reward.text();
    if (!text.starts_with(kCoins)) return text;
    return std::string(kCoins) + std::to_string(coinsHere(world_, std::atoi(text.c_str() + kCoins.size())));
}

std::pair<const Item*, int> QuestBook::thingsOf(const std::string& reward) const {
    constexpr std::string_view kItem = "item(";
    constexpr int kToThrow = 10;
    if (!reward.starts_with(kItem)) return {};
    const Item* item = world_.catalogue().item(std::atoi(reward.c_str() + kItem.size()));
    return {item, !item ? 0 : item->fCounted() ? kToThrow : 1};
}

void QuestBook::write(int player, const Taken& taken) {
    world_.store().run("INSERT OR REPLACE INTO quests VALUES (?, ?, ?, ?, ?)",
                       {player, taken.quest, taken.leg, taken.status, taken.done});
}

bool QuestBook::fOffered(const Account& account, const Json& quest, const std::vector<Taken>& taken) const {
    return fOpenTo(account, quest, taken) && (!quest["guests"].flag() || account.isGuest());
}

bool QuestBook::fOpenTo(const Account& account, const Json& quest, const std::vector<Taken>& taken) const {
    if (world_.isDazmora()) return false;  // there people only talk
    bool fBefore = quest["after"].isNull();
    for (const Taken& one : taken) {
        if (one.quest == quest["id"].integer()) return false;
        if (one.quest == quest["after"].integer() && one.status == QuestStatus::kCompleted) fBefore = true;
    }
    const bool fTime = account.day() >= quest["day"].integer(1);
    return fBefore && fTime && account.level >= quest["level"].integer(1);
}

// What the program shows over his head.
bool QuestBook::hasTask(int giver, const Person& player) {
    const std::vector<Taken> mine = taken(player.id());
    return std::ranges::any_of(quests_, [&](const Json& quest) {
        const auto isBack = [&](const Taken& one) {
            return one.quest == quest["id"].integer() && one.status == QuestStatus::kAchieved;
        };
        return quest["giver"].integer() == giver &&
               (fOffered(player.account, quest, mine) || std::ranges::any_of(mine, isBack));
    });
}

void QuestBook::arrived(Person& person) {
    for (const Json& quest : quests_) {
        const int giver = int(quest["giver"].integer());
        const bool fHere = world_.inhabitants().homeOf(giver) == person.room()->path();
        if (fHere && hasTask(giver, person)) world_.inhabitants().lookedFor(giver);
    }
    // Whoever has gone on before he was received, or whose program ended meanwhile, isn't waited for.
    if (!person.account.isExpected() || !taken(person.id()).empty()) return;
    const auto seen = std::uint32_t(person.account.property(Tag::kDBUIVisible).integer());
    const bool fAsked = !world_.isDazmora() && zantalia::UIFlag::ZorIntro.test(seen);
    if (fAsked || person.room()->path() != world_.firstRoom()) endReception(world_, person);
}

// --- what the program asks ---

zantalia::QuestOffers QuestBook::offersTo(const Person& person) {
    const std::vector<Taken> mine = taken(person.id());
    zantalia::QuestOffers offers;
    for (const Json& quest : quests_) {
        if (!fOffered(person.account, quest, mine)) continue;
        offers.all.push_back(QuestOffer::by(int(quest["giver"].integer())));
        offers.all.push_back(QuestOffer::of(int(quest["id"].integer())));
    }
    for (const Taken& one : mine) {
        if (one.status == QuestStatus::kCompleted) continue;
        offers.all.push_back({.tag = Tag::kDBQuestStatus, .taken = one.quest, .status = one.status});
    }
    return offers;
}

void QuestBook::describe(Connection& by, const Question<QuestDetails>& asked) {
    const Json* found = quest(asked.id);
    if (!found) return by.answer(asked, zantalia::QuestDescriptions());
    const Json& quest = *found;
    const std::string key = "quest." + quest["name"].text();
    const int giver = int(quest["giver"].integer());
    zantalia::QuestDescription told{
        {int(quest["id"].integer()), quest["name"].text(), key + ".title", quest["icon"].text(), key + ".text",
         key + ".intro", int(quest["level"].integer(1)), int(quest["after"].integer()), true, giver, giver}};
    for (int leg = 1; leg <= legsOf(quest) + 1; ++leg) {
        const bool fReward = leg > legsOf(quest);
        const std::string npc = std::to_string(giver), own = key + ".leg" + std::to_string(leg);
        const Json& said = quest["legs"][leg - 1];
        told.legs.push_back({leg, fReward, fReward ? "npc(" + npc + ",reward)" : said["objective"].text(),
                             fReward ? "npc(" + npc + ")" : said["hint"].text(), fReward ? "quest.back." + npc : own,
                             fReward ? "" : own + ".said"});
    }
    for (const Json& reward : quest["rewards"]) {
        const int rows = std::max(1, thingsOf(reward.text()).second);  // one for each thing
        told.rewards.insert(told.rewards.end(), std::size_t(rows), {1, rewardHere(reward)});
    }
    told.giverPlaces = told.rewarderPlaces = {world_.texts().placeId(world_.inhabitants().homeOf(giver))};
    by.answer(asked, zantalia::QuestDescriptions{{told}});
}

void QuestBook::tellStatus(Connection& by, const Question<zantalia::QuestProgressWish>& asked) {
    if (asked.kind == zantalia::QuestKind::Achievements) return tellAchievements(world_, by, asked);
    const Account& account = by.person()->account;
    zantalia::QuestProgressReply reply{.active = int(account.facts[kActive].integer())};
    for (const Taken& one : taken(account.id)) {
        const Json* found = quest(one.quest);
        const bool fDone = one.status == QuestStatus::kCompleted;
        if (!found || (fDone && !asked.fDoneToo)) continue;
        zantalia::QuestProgress progress{.id = one.quest, .status = one.status, .done = fDone ? one.done : 0};
        for (int leg = 1; leg <= legsOf(*found) + 1; ++leg) {
            const bool fLegDone = fDone || leg < one.leg;
            progress.legs.push_back({leg, fLegDone ? QuestStatus::kCompleted : QuestStatus::kReceived});
        }
        reply.quests.push_back(progress);
    }
    by.answer(asked, reply);
}

void QuestBook::act(Connection& by, const Question<zantalia::QuestWishes>& asked) {
    const Json* found = quest(asked.wish.quest);
    by.answer(asked, StatusReply{found ? Kserror::Success : Kserror::NotPossible});
    if (!found) return;
    Person& person = *by.person();
    const int id = int((*found)["id"].integer());
    switch (asked.wish.action) {
        case QuestWish::kAccept:
            return accept(person, *found);
        case QuestWish::kDelete:
            return drop(person, *found);
        case QuestWish::kActivate:
            return activate(person, id);
        case QuestWish::kReward:
            return pay(person, *found);
    }
}

// --- what changes ---

void QuestBook::setActive(Account& account, int quest) {
    world_.accounts().change(account, [&](Account& changed) { changed.facts.set(kActive, quest); });
}

void QuestBook::startLeg(const Person& person, const Json& quest, int leg) {
    const bool fReward = leg > legsOf(quest);
    const std::string hint = fReward ? "npc(" + quest["giver"].text() + ")" : quest["legs"][leg - 1]["hint"].text();
    tell(person, {.action = QuestAction::kLegStarted, .id = int(quest["id"].integer()), .leg = leg, .hint = hint});
}

void QuestBook::accept(Person& person, const Json& quest) {
    const std::vector<Taken> mine = taken(person.id());
    const auto open = std::ranges::count_if(mine, [](const Taken& t) { return t.status != QuestStatus::kCompleted; });
    if (!fOffered(person.account, quest, mine) || open >= zantalia::kMostOpenQuests) return;
    const int id = int(quest["id"].integer());
    write(person.id(), {id, 1, QuestStatus::kStarted, 0});
    setActive(person.account, id);
    tell(person, {QuestAction::kActivated, id});
    startLeg(person, quest, 1);
    world_.did(person, "task(" + quest["name"].text() + ")");
}

// The player has thought better of the quest, or never wanted it.
void QuestBook::drop(Person& person, const Json& dropped) {
    if (dropped["guests"].flag() && !person.account.isGuest()) return;  // no second one: the reward waits for him
    const int quest = int(dropped["id"].integer());
    world_.store().run("DELETE FROM quests WHERE player = ? AND quest = ? AND status <> ?",
                       {person.id(), quest, int(QuestStatus::kCompleted)});
    endReception(world_, person);
    if (person.town) person.town->send(*messageWith(MsgTag::kTagMessageAvailableQuests, offersTo(person)));
    if (person.account.facts[kActive].integer() == quest) follow(person);
}

void QuestBook::activate(Person& person, int quest) {
    const Taken one = taken(person.id(), quest);
    const Json* found = this->quest(quest);
    if (!found || !one.quest || one.status == QuestStatus::kCompleted) return;
    setActive(person.account, quest);
    startLeg(person, *found, one.leg);
}

// The next open quest becomes the active one, if there is any.
void QuestBook::follow(Person& person) {
    for (const Taken& one : taken(person.id())) {
        if (one.status != QuestStatus::kCompleted) return activate(person, one.quest);
    }
    setActive(person.account, 0);
    tell(person, {QuestAction::kActivated});
}

// Said is what stands somewhere in a line, also as "Plumcake!"; everything else is done or not.
static bool fFulfils(const std::string& deed, const std::string& objective) {
    constexpr std::string_view kSay = "say(";
    if (!objective.starts_with(kSay) || !deed.starts_with(kSay)) return deed == objective;
    const auto lettersOf = [](std::string text) {
        std::erase_if(text, [](char c) { return !std::isalnum(std::uint8_t(c)); });
        return text;
    };
    return lettersOf(deed.substr(kSay.size())).find(lettersOf(objective.substr(kSay.size()))) != deed.npos;
}

void QuestBook::happened(Person& person, const std::string& deed) {
    if (deed == "save()" && person.account.isGuest()) return;  // he only says so
    for (const Taken& one : taken(person.id())) {
        const Json* found = quest(one.quest);
        if (!found || one.status != QuestStatus::kStarted || one.leg > legsOf(*found)) continue;
        const Json &leg = (*found)["legs"][one.leg - 1], &next = (*found)["legs"][one.leg];
        if (fFulfils(deed, leg["objective"].text())) {
            finishLeg(person, *found, one);
        } else if (next["early"].flag() && fFulfils(deed, next["objective"].text())) {
            write(person.id(), {one.quest, one.leg, one.status, one.leg + 1});
        }
    }
}

// What is asked of guests counts as done also for who signs up without having said yes to it.
void QuestBook::signedUp(Person& person) {
    const std::vector<Taken> mine = taken(person.id());
    for (const Json& quest : quests_) {
        if (!quest["guests"].flag() || !fOpenTo(person.account, quest, mine)) continue;
        write(person.id(), {int(quest["id"].integer()), 1, QuestStatus::kStarted, 0});
    }
}

void QuestBook::finishLeg(Person& person, const Json& quest, Taken taken) {
    tell(person, {QuestAction::kLegCompleted, taken.quest, taken.leg});
    const bool fAll = ++taken.leg > legsOf(quest);
    if (fAll) taken.status = QuestStatus::kAchieved;
    write(person.id(), taken);
    setActive(person.account, taken.quest);
    if (fAll) tell(person, {QuestAction::kCompletedExceptReward, taken.quest});
    startLeg(person, quest, taken.leg);
    if (!fAll && taken.done == taken.leg) finishLeg(person, quest, taken);
}

void QuestBook::pay(Person& person, const Json& quest) {
    Taken one = taken(person.id(), int(quest["id"].integer()));
    if (one.status != QuestStatus::kAchieved) return;
    Account& account = person.account;
    int coins = 0, experience = 0, tokens = 0;
    world_.store().together([&] {
        for (const Json& reward : quest["rewards"]) {
            const std::string text = rewardHere(reward);
            const std::size_t number = text.find_first_of("0123456789");
            const int amount = number == text.npos ? 0 : std::atoi(text.c_str() + number);
            if (text.starts_with("coins")) coins += amount;
            if (text.starts_with("exp")) experience += amount;
            if (text.starts_with("vesk")) tokens += amount;
            if (const auto [item, count] = thingsOf(text); item) world_.accounts().give(account.id, *item, count);
        }
        changePurse(world_, account, coins, 0, "quests");
        gainExperience(world_, account, experience);
        earnTokens(world_, account, tokens);
        one.status = QuestStatus::kCompleted;
        one.done = runtime::Clock::date();
        write(account.id, one);
    });
    tell(person, {QuestAction::kCompleted, one.quest});
    endReception(world_, person);
    tellMeter(world_, person, true);
    follow(person);
    world_.did(person, "quest(" + quest["name"].text() + ")");
}

void QuestBook::hear(Connection& by, const Question<zantalia::QuestDeed>& asked) {
    std::string deed = asked.deed;
    std::erase(deed, ' ');
    happened(*by.person(), deed);
}

// Things that only quests give come with the reward, not before.
void QuestBook::earn(Connection& by, const Question<zantalia::EarnItem>& asked) {
    if (!earnTreat(world_, by, asked)) by.answer(asked, zantalia::EarnedItem{.itemid = asked.itemid});
}

}  // namespace

static const World::Entry kQuestsAnswers([](World& world) {
    auto book = runtime::make<QuestBook>(world);
    world.on(MsgTag::kTagMessageAvailableQuests, book, &QuestBook::tellAvailable);
    world.on(MsgTag::kTagMessageQuestDetails, book, &QuestBook::describe);
    world.on(MsgTag::kTagMessageQuestStatus, book, &QuestBook::tellStatus);
    world.on(MsgTag::kTagMessageQuestAction, book, &QuestBook::act);
    world.on(MsgTag::kTagMessageEarnItem, book, &QuestBook::earn);
    world.on(MsgTag::kTagMessageQuestEvent, book, &QuestBook::hear);
    world.onTask([book](int giver, const Person& player) { return book->hasTask(giver, player); });
    world.onArrival([book](Person& person) { book->arrived(person); });
    world.onDeed("save", [book](Person& person, const std::string&) { book->signedUp(person); });  // before it counts
    world.onDeed([book](Person& person, const std::string& deed) { book->happened(person, deed); });
});

}  // namespace localworld
