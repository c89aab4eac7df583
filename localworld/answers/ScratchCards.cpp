// Scratch cards of the sister world. Everybody has one a day, and may send one to each friend, who sends one back.
#include <algorithm>
#include <map>

#include "client/core/text/StringUtils.h"
#include "client/model/PlayerDetails.h"
#include "client/prizes/scratch/ScratchCard.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Rates.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Json;
using zantalia::ScratchCard;

// What lies under the silver, and of how many cards one wins it.
struct Prize {
    int coins, inThousand;
};
constexpr const char *kDay = "cards.day", *kWaiting = "cards.waiting", *kUsed = "cards.used", *kSent = "cards.sent";
constexpr const char* kOwed = "cards.owed";  // by whom of the town, who scratches his first
constexpr int kMostSent = 20;

class ScratchCards : public runtime::Shared {
public:
    explicit ScratchCards(World& world) : world_(world) {
        const auto prizes = world.plan("prizes");
        for (const Json& prize : prizes["scratchCards"]) {
            prizes_.push_back({int(prize["coins"].integer()), int(prize["inThousand"].integer())});
        }
    }

    void arrived(Person& person);
    void scratch(Connection& by, const Message& asked);
    void send(Connection& by, const Question<zantalia::SendScratchCards>& asked);
    void awaitOwed(const Account& player);
    void left(const Person& person);

private:
    // The last card, whose silver may be there still.
    struct Scratching {
        int won = 0;
        double since = 0;
    };
    void awaitFrom(int neighbour, int player);
    void give(const Account& from, int to);
    void tell(int player, zantalia::ScratchCardNews news);
    int draw();
    std::vector<int> lay(int won);

    World& world_;
    std::vector<Prize> prizes_;
    std::map<int, Scratching> scratching_;  // by player
};

// With the first visit of a day. Who comes back finds coins, too: nobody has to stay without any.
void ScratchCards::arrived(Person& person) {
    const std::int64_t today = dayNow();
    if (!world_.isDazmora() || person.account.facts[kDay].integer() == today) return;
    const int coins = person.account.facts[kDay].isNull() ? 0 : rates().comingBack.sisterCoins;
    world_.store().together([&] {
        world_.accounts().change(person.account, [&](Account& account) {
            account.facts.set(kDay, today);
            account.facts.set(kUsed, 0);
            account.facts.set(kSent, Json::list());
            account.facts.set(kWaiting, account.facts[kWaiting].integer() + 1);
        });
        if (coins) changePurse(world_, person.account, coins, 0, "coming back");
    });
    constexpr double kLookingRound = 8000;
    runtime::Loop::get().callAt(runtime::Clock::now() + kLookingRound,
                                {this, [this, coins, player = person.id()] { tell(player, {.coins = coins}); }});
}

// A card without a sender is the day's own.
void ScratchCards::tell(int player, zantalia::ScratchCardNews news) {
    const Account* account = world_.accounts().find(player);
    news.count = account ? int(account->facts[kWaiting].integer()) : 0;
    if (!news.count && !news.coins) return;  // he has scratched it by now
    world_.tell(player, *messageWith(MsgTag::kTagMessageGiftReceived, news));
}

int ScratchCards::draw() {
    int drawn = Chance::below(1000);
    for (const Prize& prize : prizes_) {
        if ((drawn -= prize.inThousand) < 0) return prize.coins;
    }
    return 0;
}

// The won amount three times, and no other more than twice.
std::vector<int> ScratchCards::lay(int won) {
    std::vector<int> others, card(won ? ScratchCard::kSame : 0, won);
    for (const Prize& prize : prizes_) {
        if (prize.coins != won) others.insert(others.end(), ScratchCard::kSame - 1, prize.coins);
    }
    const auto take = [&](std::vector<int>& from) {
        const auto one = from.begin() + Chance::below(std::ssize(from));
        const int coins = *one;
        from.erase(one);
        return coins;
    };
    while (card.size() < ScratchCard::kFields) card.push_back(take(others));
    std::vector<int> mixed;
    while (!card.empty()) mixed.push_back(take(card));
    return mixed;
}

void ScratchCards::scratch(Connection& by, const Message& asked) {
    arrived(*by.person());  // the day may have begun while he sat here
    Account& account = by.person()->account;
    ScratchCard card{.kserror = Kserror::Missing};
    const int waiting = int(account.facts[kWaiting].integer());
    if (world_.isDazmora() && waiting > 0) {
        card = {.won = draw(), .left = waiting - 1};
        card.coins = lay(card.won);
        world_.accounts().change(account, [&](Account& changed) {
            changed.facts.set(kWaiting, card.left);
            changed.facts.set(kUsed, changed.facts[kUsed].integer() + 1);
        });
        if (card.won) changePurse(world_, account, card.won, 0, "scratch cards");
        world_.store().putsBack(scratching_);
        scratching_[account.id] = {card.won, runtime::Clock::now()};
    }
    by.answer(asked, card);
}

// Whose program ends while he scratches has the coins all the same, and hears of them.
void ScratchCards::left(const Person& person) {
    constexpr double kLongest = 10000;  // after that he has read it there
    const auto card = scratching_.find(person.id());
    if (card == scratching_.end()) return;
    world_.store().putsBack(scratching_);
    const auto [won, since] = card->second;
    scratching_.erase(card);
    if (!won || person.lineEnded - since > kLongest) return;
    tellNews(world_, person.id(), "scratchcard.told", {zantalia::StringUtils::formatInteger(won)});
}

void ScratchCards::give(const Account& from, int to) {
    Account* account = world_.accounts().find(to);
    if (!account) return;
    world_.accounts().change(
        *account, [](Account& changed) { changed.facts.set(kWaiting, changed.facts[kWaiting].integer() + 1); });
    tell(to, {.from = from.id, .name = from.name});
}

void ScratchCards::awaitFrom(int neighbour, int player) {
    constexpr double kScratching = 40000;
    const auto sendBack = [this, neighbour, player] {
        const Account* from = world_.account(neighbour);
        Account* to = world_.accounts().find(player);
        if (!from || !to) return;
        std::vector<Json> owed(to->facts[kOwed].begin(), to->facts[kOwed].end());
        const auto card = std::ranges::find_if(owed, [&](const Json& by) { return by.integer() == neighbour; });
        if (card == owed.end()) return;  // he has it
        owed.erase(card);
        world_.store().together([&] {
            world_.accounts().change(*to, [&](Account& changed) { changed.facts.set(kOwed, Json::list(owed)); });
            give(*from, player);
        });
    };
    runtime::Loop::get().callAt(runtime::Clock::now() + kScratching, {this, sendBack});
}

// The world may have stood still meanwhile.
void ScratchCards::awaitOwed(const Account& player) {
    for (const Json& neighbour : player.facts[kOwed]) awaitFrom(int(neighbour.integer()), player.id);
}

void ScratchCards::send(Connection& by, const Question<zantalia::SendScratchCards>& asked) {
    Person& from = *by.person();
    arrived(from);
    Json sent = from.account.facts[kSent];
    if (!sent.size()) sent = Json::list();
    zantalia::ScratchCardsSent reply{.kserror = Kserror::NotPossible};
    for (const int to : asked.to) {
        if (!world_.isDazmora() || to == from.id() || !world_.account(to)) continue;
        if (const Kserror reached = mayReach(world_, from.id(), to, Way::Meet); !reached.fSuccess()) {
            if (reply.to.empty()) reply.kserror = reached;
            continue;
        }
        const bool fHadOne = std::ranges::any_of(sent, [&](const Json& one) { return one.integer() == to; });
        if (fHadOne || int(sent.size()) >= kMostSent) {
            if (reply.to.empty()) reply.kserror = Kserror::TooSoon;
            continue;
        }
        sent.append(to);
        reply.to.push_back(to);
        reply.kserror = Kserror::Success;
    }
    world_.accounts().change(from.account, [&](Account& account) { account.facts.set(kSent, sent); });
    for (const int to : reply.to) {
        give(from.account, to);
        world_.did(from, "card(send)");
        const Person* neighbour = world_.person(to);
        if (!neighbour || neighbour->fPlayer) continue;
        world_.accounts().change(from.account, [to](Account& account) {
            Json owed = account.facts[kOwed];
            owed.append(to);
            account.facts.set(kOwed, owed);
        });
        awaitFrom(to, from.id());
    }
    by.answer(asked, reply);
}

}  // namespace

static const World::Entry kScratchCardsAnswers([](World& world) {
    const auto cards = runtime::make<ScratchCards>(world);
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (!fOwn) return;
        details.spinGiftsUsedToday = account.facts[kUsed].integer();
        details.gifts.push_back({.count = int(account.facts[kWaiting].integer())});
    });
    world.onDay([cards](Person& person) { cards->arrived(person); });
    world.onPresence([cards](const Person& person, bool fHere) {
        fHere ? cards->awaitOwed(person.account) : cards->left(person);
    });
    world.on(MsgTag::kTagMessageSpinPrizeWheel, cards, &ScratchCards::scratch);
    world.on(MsgTag::kTagMessageSendSocialGift, cards, &ScratchCards::send);
});

}  // namespace localworld
