// Once a day a key lies where the player is. It opens a chest in its own cellar.
#include <algorithm>

#include "client/model/GoldenKeyValues.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using runtime::Json;
using Key = zantalia::GoldenKeyValues;
using zantalia::ChestOpened;
using zantalia::KeyNews;
using zantalia::KeyPrize;

constexpr double kLook = 5000;
constexpr double kFirst = 5 * kMinutes, kFirstUntil = 15 * kMinutes, kLies = 5 * kMinutes, kNext = 20 * kMinutes;
constexpr std::int64_t kOpensAfter = 2 * kMinutes, kOpensFor = 36 * kHours;  // also in his next evening

struct KindOfKey {
    int item;
    const char *name, *cellar;
};
constexpr KindOfKey kKinds[] = {
    {Key::kGoldenKey, "golden", "districts/nevermore/goldenkey_dungeon"},
    {Key::kDiamondKey, "crystal", "districts/nevermore/crystalkey_dungeon"},
    {Key::kObsidianKey, "obsidian", "districts/nevermore/obsidian_dungeon"},
};

// What the chests hold, and how often it is the one that is opened.
struct Prize {
    int type, count, percent;
};
constexpr std::pair<const char*, int> kPrizes[] = {
    {"coins", Key::kTypeCoins},
    {"experience", Key::kTypeExperience},
    {"tokens", Key::kTypeVesk},
    {"hats", Key::kTypeItem},
    {"gems", Key::kTypeGems}};

const KindOfKey& kindOfToday() {
    const std::int64_t day = dayNow() % 7;
    return kKinds[day < 5 ? 0 : day - 4];
}

// An account's key is its fact "key".
const Json& keyOf(const Account& account) { return account.facts["key"]; }
void changeKey(World& world, Account& account, const char* name, const Json& value) {
    Json key = keyOf(account);
    key.set(name, value);
    world.accounts().change(account, [&](Account& changed) { changed.facts.set("key", key); });
}

std::vector<Prize> prizesHere(const World& world) {
    const Json& chests = world.plan("prizes")["chests"];
    std::vector<Prize> prizes;
    for (const auto& [name, type] : kPrizes) {
        const int count = int(chests[name]["count"].integer());
        prizes.push_back({type, type == Key::kTypeCoins ? int(coinsHere(world, count)) : count,
                          int(chests[name]["percent"].integer())});
    }
    return prizes;
}

KeyPrize recordOf(const Prize& prize, int hat) {
    return {prize.type, prize.count, prize.type == Key::kTypeItem ? hat : 0};
}

KeyNews newsOf(const World& world, const Account& account) {
    const Json& key = keyOf(account);
    if (key["id"].integer() == 0) return {};
    const std::int64_t start = key["start"].integer(), end = key["end"].integer();
    const int status = int(key["status"].integer());
    const bool fOver = end <= Clock::date() && status <= Key::kStatusPickedUp;
    KeyNews news{zantalia::KeyRecord{Long::from64(key["id"].integer()), fOver ? int(Key::kStatusExpired) : status,
                                     int(key["item"].integer()), start, start, end},
                 {}};
    for (const Prize& prize : prizesHere(world)) news.prizes.push_back(recordOf(prize, int(key["hat"].integer())));
    return news;
}

class Keys : public runtime::Shared {
public:
    explicit Keys(World& world)
        : world_(world), timer_(runtime::make<runtime::Timer>(kLook, 0, runtime::Listener(this, &Keys::look))) {
        timer_->start();
    }

    void arrived(Person& person) {
        Waiting& waiting =
            players_.try_emplace(person.id(), Waiting{Clock::now() + Chance::between(kFirst, kFirstUntil)})
                .first->second;
        if (waiting.liesBeside(person)) return show(person);
        const bool fMaybeShown = keyOf(person.account)["status"].integer() == Key::kStatusAvailable;
        if (fMaybeShown) takeAway(person);  // since he left
    }

    void tell(Connection& by, const Message& asked) {
        const Person& person = *by.person();
        by.answer(asked, newsOf(world_, person.account));
        const auto waiting = players_.find(person.id());
        if (waiting != players_.end() && waiting->second.liesBeside(person)) show(person);
    }

    void lay(Person& person, const KindOfKey& kind) {
        Waiting& waiting = players_[person.id()];
        waiting.place = person.room()->path();
        waiting.due = Clock::now() + kLies;
        Json key;
        key.set("id", keyOf(person.account)["id"].integer() + 1);
        key.set("status", int(Key::kStatusAvailable));
        key.set("item", kind.item);
        key.set("day", dayNow());
        key.set("start", Clock::date() + kOpensAfter);
        key.set("end", Clock::date() + kOpensAfter + kOpensFor);
        key.set("hat", hatFor(person));
        world_.accounts().change(person.account, [&](Account& changed) { changed.facts.set("key", key); });
        world_.tell(person.id(), *messageWith(MsgTag::kTagMessageGetGoldenKey, newsOf(world_, person.account)));
        show(person);
    }

    void grab(Connection& by, const Question<GrabGoldenKey>& asked) {
        Person& person = *by.person();
        const auto waiting = players_.find(person.id());
        const bool fThere = waiting != players_.end() && waiting->second.liesBeside(person) &&
                            asked.id == keyOf(person.account)["id"].integer();
        if (fThere) {
            changeKey(world_, person.account, "status", int(Key::kStatusPickedUp));
            waiting->second = {Clock::now() + kNext};
        }
        by.answer(asked, GrabGoldenKeyReply{fThere ? Kserror::Success : Kserror::Missing, person.id()});
    }

private:
    struct Waiting {
        double due = 0;          // when the next key comes, or the present one goes
        std::string place = {};  // where it lies; an empty room is made anew for whoever comes back

        bool liesBeside(const Person& person) const { return person.room() && person.room()->path() == place; }
    };

    // Who is away for a while finds his key where it lay.
    void look() {
        std::erase_if(
            players_, [this](const auto& one) { return !world_.person(one.first) && Clock::now() >= one.second.due; });
        for (auto& [id, waiting] : players_) {
            Person* person = world_.person(id);
            if (person) forgetOld(*person);
            if (!person || !person->room() || Clock::now() < waiting.due) continue;
            if (!waiting.place.empty()) {
                takeAway(*person);
                waiting = {Clock::now() + kNext};
            } else if (hasHadHis(person->account)) {
                waiting.due = Clock::now() + kNext;
            } else if (person->room()->owner() == 0 && person->room()->plan().fKeyLies) {
                lay(*person, kindOfToday());
            }
        }
    }

    // What he carries opens its chest until his next evening only.
    void forgetOld(Person& person) const {
        const Json key = keyOf(person.account);
        if (key["status"].integer() != Key::kStatusPickedUp || Clock::date() < key["end"].integer()) return;
        changeKey(world_, person.account, "status", int(Key::kStatusExpired));
        world_.tell(person.id(), *messageWith(MsgTag::kTagMessageGetGoldenKey, newsOf(world_, person.account)));
        tellNews(world_, person.id(), "shell.goldenkey.over");
    }

    // Today's, or one from yesterday that still opens its chest.
    static bool hasHadHis(const Account& account) {
        const Json& key = keyOf(account);
        const std::int64_t status = key["status"].integer();
        const bool fToday = key["day"].integer() == dayNow(),
                   fCarried = status == Key::kStatusPickedUp && Clock::date() < key["end"].integer() &&
                              key["start"].integer() <= Clock::date() + kOpensAfter;
        return fCarried || (fToday && status >= Key::kStatusPickedUp);
    }

    static void show(const Person& person) {
        const GoldenKeyAvailableNews news{int(keyOf(person.account)["id"].integer())};
        if (person.town) person.town->send(*messageWith(MsgTag::kTagMessageGoldenKeyAvailable, news));
    }

    // Somebody else was quicker.
    static void takeAway(const Person& person) {
        if (person.town) person.town->send(*messageWith(MsgTag::kTagMessageGrabGoldenKey, GrabGoldenKeyReply{}));
    }

    int hatFor(const Person& person) {
        std::vector<int> hats;
        const std::vector<Owned> owned = world_.accounts().owned(person.id());
        for (const auto& [id, item] : world_.catalogue().items()) {
            const bool fHat = item.fClothes() && item.location == "hats" && item.fForSale() && item.gems == 0;
            const bool fFits = item.wear & person.account.bodyType();
            const bool fHas = std::ranges::any_of(owned, [&](const Owned& one) { return one.item == &item; });
            if (fHat && fFits && !fHas) hats.push_back(id);
        }
        return hats.empty() ? 0 : Chance::oneOf(hats);
    }

    World& world_;
    Ref<runtime::Timer> timer_;
    std::map<int, Waiting> players_;
};

Prize drawPrize(const World& world, bool fHat) {
    const std::vector<Prize> prizes = prizesHere(world);
    int points = Chance::below(100);
    for (const Prize& prize : prizes) {
        points -= prize.percent;
        if (points < 0 && (fHat || prize.type != Key::kTypeItem)) return prize;
    }
    return prizes[0];
}

void give(World& world, Person& person, const Prize& prize, int hat) {
    Account& account = person.account;
    if (prize.type == Key::kTypeCoins) changePurse(world, account, prize.count, 0, "chests");
    if (prize.type == Key::kTypeGems) changePurse(world, account, 0, prize.count, "chests");
    if (prize.type == Key::kTypeExperience) gainExperience(world, account, prize.count);
    if (prize.type == Key::kTypeItem) world.accounts().give(account.id, *world.catalogue().item(hat));
    if (prize.type != Key::kTypeVesk) return;
    earnTokens(world, account, prize.count);
    tellMeter(world, person, true);
}

void openChest(World& world, Connection& by, const Question<ClaimGoldenKeyPrize>& asked) {
    Person& person = *by.person();
    const Json key = keyOf(person.account);
    const auto kind = std::ranges::find(kKinds, int(key["item"].integer()), &KindOfKey::item);
    const std::int64_t now = Clock::date();
    const bool fGood =
        kind != std::end(kKinds) && person.room() && person.room()->path() == kind->cellar &&
        person.account.isResident() && key["status"].integer() == Key::kStatusPickedUp &&
        asked.keyID.to64() == key["id"].integer() && key["start"].integer() <= now && now < key["end"].integer();
    if (!fGood) return by.answer(asked, ChestOpened{Kserror::NotPossible, asked.keyID});
    const int hat = int(key["hat"].integer());
    const Prize prize = drawPrize(world, hat != 0);
    changeKey(world, person.account, "status", int(Key::kStatusPrizeClaimed));
    give(world, person, prize, hat);
    by.answer(asked, ChestOpened{Kserror::Success, asked.keyID, recordOf(prize, hat)});
}

// --- who minds them ---

bool isCellar(const Room& room) {
    return std::ranges::any_of(kKinds, [&](const KindOfKey& kind) { return room.path() == kind.cellar; });
}

// She goes down with whoever visits a cellar, and says what his key opens there.
void goAlong(World& world, const Person& visitor) {
    static constexpr Spot kByTheBench{-1250, 380};
    constexpr double kLongestVisit = 60 * kMinutes;
    if (!isCellar(*visitor.room())) return;
    world.inhabitants().goOut(
        Key::kMistress, Ref<Room>(visitor.room()), Clock::now() + kLongestVisit, &kByTheBench, true);
}

void goUpAgain(World& world, const Room& room) {
    const bool fVisited = std::ranges::any_of(room.people(), [](const Ref<Person>& one) { return one->fPlayer; });
    if (isCellar(room) && !fVisited) world.inhabitants().comeHome(Key::kMistress);
}

}  // namespace

static const World::Entry kKeysAnswers([](World& world) {
    const Ref<Keys> keys = runtime::make<Keys>(world);
    world.onArrival([&world, keys](Person& person) {
        keys->arrived(person);
        goAlong(world, person);
    });
    world.onDeparture([&world](Person&, Room& room) { goUpAgain(world, room); });
    world.on(MsgTag::kTagMessageGetGoldenKey, keys, &Keys::tell);
    world.on(MsgTag::kTagMessageGrabGoldenKey, keys, &Keys::grab);
    // The key was picked up in the room: that counts, not what the program says of it.
    world.on(MsgTag::kTagMessageUpdateGoldenKey, [](Connection&, const Message&) {});
    world.on(MsgTag::kTagMessageClaimGoldenKeyPrize, &openChest);
    world.onCommand("key", [keys](Person& person, const std::string& kind) {
        const auto found = std::ranges::find(kKinds, kind, &KindOfKey::name);
        keys->lay(person, found == std::end(kKinds) ? kindOfToday() : *found);
    });
});

}  // namespace localworld
