// The prize centre: what tokens buy at the wheel and in the bubbles. The program shows what it is told here.
#include <algorithm>
#include <map>
#include <set>

#include "client/model/PrizeMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/games/PrizeGoods.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;
using runtime::Clock;

namespace {

using runtime::Json;

// Why there is no prize.
enum Refusal { kNone, kClothingFull, kFurnitureFull, kBothFull, kOther = -1 };

// A card of somebody's wheel. Once it was turned up, he sees what is on it.
struct Card {
    Won won;
    bool fShown = false;
};

class PrizeCentre : public runtime::Shared {
public:
    explicit PrizeCentre(World& world) : world_(world), goods_(world) {}

    void left(const Person& person);
    void wheel(Connection& by, const Message& asked);
    void spin(Connection& by, const Message& asked);
    void bubbles(Connection& by, const Question<PopulatePrizeBubbler>& asked);
    void open(Connection& by, const Question<OpenPrizeBubble>& asked);

private:
    std::vector<Card> keptCards(const Account& account) const;
    std::vector<Card> cardsOf(Account& account, bool fToday);
    static void keep(Account& account, const std::vector<Card>& cards, std::int64_t day);
    void opened(Person& person);
    Refusal refusal(const Account& account, const std::vector<Won>& things, int tokens) const;
    void pay(Person& person, int tokens, const std::vector<Won>& things);

    World& world_;
    PrizeGoods goods_;
    std::set<int> inside_;  // players whose program shows the prize centre, and hears of new levels
    std::map<int, std::pair<double, Won>> turning_;           // whose wheel still turns: until when, and for what
    std::map<int, std::vector<PrizeGoods::Bubble>> bubbles_;  // also of who is away: his program still shows them
};

// --- who is there ---

void PrizeCentre::opened(Person& person) {
    if (inside_.insert(person.id()).second) tellMissedLevel(world_, person.account);
}

void PrizeCentre::left(const Person& person) {
    if (inside_.erase(person.id())) forgetMissedLevel(world_, person.account);
    const auto turn = turning_.extract(person.id());
    if (!turn || Clock::now() > turn.mapped().first) return;
    const Texts& texts = world_.texts(person.id());
    tellNews(world_, person.id(), "prizewheel.unseen", {texts.text(turn.mapped().second.name(texts))});
}

// --- paying ---

Refusal PrizeCentre::refusal(const Account& account, const std::vector<Won>& things, int tokens) const {
    if (account.tokens() < tokens) return kOther;
    const zantalia::Invcap room = roomForThings(world_, account);
    const auto has = [&](bool (Item::*kind)() const) {
        return std::ranges::any_of(things, [&](const Won& won) { return won.item && (won.item->*kind)(); });
    };
    const bool fClothes = room.citemPersonalUsed >= room.citemPersonalMax;
    const bool fFurniture = room.citemCondoUsed >= room.citemCondoMax;
    if (!(fClothes && has(&Item::fClothes)) && !(fFurniture && has(&Item::fFurniture))) return kNone;
    return fClothes && fFurniture ? kBothFull : fClothes ? kClothingFull : kFurnitureFull;
}

void PrizeCentre::pay(Person& person, int tokens, const std::vector<Won>& things) {
    spendTokens(world_, person.account, tokens);
    for (const Won& won : things) giveWon(world_, person.account, won);
}

// --- the wheel ---

// The account keeps them as [coins or item, how many, turned up].
std::vector<Card> PrizeCentre::keptCards(const Account& account) const {
    std::vector<Card> cards;
    for (const Json& card : account.facts["wheel"]["cards"]) {
        const int what = int(card[0].integer()), count = int(card[1].integer());
        const Item* item = count ? world_.catalogue().item(what) : nullptr;
        if (count && !item) return {};  // the goods have changed
        cards.push_back({item ? Won{.item = item, .count = count} : Won{.coins = what}, card[2].flag()});
    }
    return cards;
}

// A program that shows yesterday's goes on with it until it asks for today's.
std::vector<Card> PrizeCentre::cardsOf(Account& account, bool fToday) {
    const std::int64_t day = dayNow();
    std::vector<Card> cards;
    if (!fToday || account.facts["wheel"]["day"].integer() == day) cards = keptCards(account);
    if (!cards.empty()) return cards;
    for (const Won& won : goods_.wheel(account)) cards.push_back({won});
    world_.accounts().change(account, [&](Account& changed) { keep(changed, cards, day); });
    return cards;
}

void PrizeCentre::keep(Account& account, const std::vector<Card>& cards, std::int64_t day) {
    Json list = Json::list();
    for (const Card& card : cards) {
        const Won& won = card.won;
        list.append(Json::list({won.item ? won.item->id : won.coins, won.item ? won.count : 0, card.fShown}));
    }
    account.facts.set("wheel", Json::object({{"day", day}, {"cards", list}}));
}

void PrizeCentre::wheel(Connection& by, const Message&) {
    Person& person = *by.person();
    zantalia::WheelCards wheel;
    for (const Card& card : cardsOf(person.account, true)) {
        if (card.fShown) {
            wheel.cards.push_back({card.won.record(world_.texts(person.id())), Tag::kDBItems});
        } else {
            wheel.cards.push_back({{.category_ = card.won.category()}});
        }
    }
    by.send(*messageWith(MsgTag::kTagMessageWheel, wheel));
    opened(person);
}

// The won card gets another prize of its kind. Its two neighbours turn up, and stay so.
void PrizeCentre::spin(Connection& by, const Message&) {
    Person& person = *by.person();
    Account& account = person.account;
    std::vector<Card> cards = cardsOf(account, false);
    const int count = int(cards.size()), number = Chance::below(count);
    const Won won = cards[std::size_t(number)].won;
    zantalia::Spin spin{.userid = person.id()};
    if (const Refusal why = refusal(account, {won}, zantalia::kTokensForSpin)) {
        spin.fRefused = true;
        spin.why = why;
        by.send(*messageWith(MsgTag::kTagMessageSpin, spin));
        return tellMeter(world_, person, true);
    }
    spin.won = {number, won.record(world_.texts(person.id()))};
    for (const int beside : {(number + count - 1) % count, (number + 1) % count}) {
        Card& card = cards[std::size_t(beside)];
        if (!std::exchange(card.fShown, true))
            spin.revealed.push_back({beside, card.won.record(world_.texts(person.id()))});
    }
    pay(person, zantalia::kTokensForSpin, {won});
    world_.store().putsBack(turning_);
    turning_[person.id()] = {Clock::now() + zantalia::kWheelTurns, won};
    cards[std::size_t(number)] = {goods_.another(won.category(), account)};
    const std::int64_t day = account.facts["wheel"]["day"].integer();
    world_.accounts().change(account, [&](Account& changed) { keep(changed, cards, day); });
    spin.tokens = account.tokens();
    by.send(*messageWith(MsgTag::kTagMessageSpin, spin));
    tellMeter(world_, person, true);
}

// --- the bubbles ---

void PrizeCentre::bubbles(Connection& by, const Question<PopulatePrizeBubbler>& asked) {
    Person& person = *by.person();
    zantalia::BubblePrizes reply;
    for (const PrizeGoods::Bubble& bubble : bubbles_[person.id()] = goods_.bubbles(person.account, asked.fCoins)) {
        zantalia::BubblePrize& prize = reply.prizes.emplace_back(int(reply.prizes.size()), bubble.tokens);
        for (const Won& won : bubble.things) {
            const zantalia::ItemRecord item = won.record(world_.texts(person.id()));
            prize.things.push_back({item.itemID_, item.nameBase_, item.url_, item.sellPriceCoins_});
        }
    }
    by.answer(asked, reply);
    opened(person);
}

void PrizeCentre::open(Connection& by, const Question<OpenPrizeBubble>& asked) {
    Person& person = *by.person();
    std::vector<PrizeGoods::Bubble>& bubbles = bubbles_[person.id()];
    const bool fThere = asked.position >= 0 && asked.position < int(bubbles.size());
    PrizeGoods::Bubble* bubble = fThere ? &bubbles[std::size_t(asked.position)] : nullptr;
    const bool fFits =
        bubble && !bubble->things.empty() && bubble->tokens == asked.vesk && bubble->things[0].id() == asked.id;
    const Refusal why = fFits ? refusal(person.account, bubble->things, bubble->tokens) : kOther;
    if (why == kNone) {
        world_.store().putsBack(bubbles_);
        const PrizeGoods::Bubble burst = std::exchange(*bubble, {});
        pay(person, burst.tokens, burst.things);
    }
    const int left = why == kNone ? person.account.tokens() : 0;
    by.answer(asked, zantalia::BubbleOpened{why != kNone, why, left});
    tellMeter(world_, person, true);
}

}  // namespace

static const World::Entry kPrizesAnswers([](World& world) {
    const auto centre = runtime::make<PrizeCentre>(world);
    world.on(MsgTag::kTagMessageRequestWheel, centre, &PrizeCentre::wheel);
    world.on(MsgTag::kTagMessageRequestSpin, centre, &PrizeCentre::spin);
    world.on(MsgTag::kTagMessagePopulatePrizeBubbler, centre, &PrizeCentre::bubbles);
    world.on(MsgTag::kTagMessageOpenPrizeBubble, centre, &PrizeCentre::open);
    world.onPresence([centre](Person& person, bool fHere) {
        if (!fHere) centre->left(person);
    });
});

}  // namespace localworld
