// The prize centre: what tokens buy at the wheel and in the bubbles. The program shows what it is told here.
#include <algorithm>
#include <map>
#include <set>

#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "localworld/games/PrizeGoods.h"

namespace localworld {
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
    void bubbles(Connection& by, const Message& asked);
    void open(Connection& by, const Message& asked);

private:
    std::vector<Card> keptCards(const Account& account) const;
    std::vector<Card> cardsOf(Account& account, bool fToday);
    static void keep(Account& account, const std::vector<Card>& cards, std::int64_t day);
    void opened(Person& person);
    Refusal refusal(const Account& account, const std::vector<Won>& things, int tokens) const;
    void pay(Person& person, int tokens, const std::vector<Won>& things);

    World& world_;
    PrizeGoods goods_;
    Dice chance_;
    std::set<int> inside_;  // players whose program shows the prize centre, and hears of new levels
    std::map<int, std::vector<PrizeGoods::Bubble>> bubbles_;
};

// --- who is there ---

void PrizeCentre::opened(Person& person) {
    if (inside_.insert(person.id()).second) tellMissedLevel(world_, person.account);
}

void PrizeCentre::left(const Person& person) {
    if (inside_.erase(person.id())) forgetMissedLevel(world_, person.account);
    bubbles_.erase(person.id());
}

// --- paying ---

Refusal PrizeCentre::refusal(const Account& account, const std::vector<Won>& things, int tokens) const {
    if (account.facts["tokens"].integer() < tokens) return kOther;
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
    const std::int64_t day = runtime::Clock::date() / kDays;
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
    auto reply = Message::makeMessage(MsgTag::kTagMessageWheel);
    for (const Card& card : cardsOf(person.account, true)) {
        if (card.fShown) {
            card.won.addTo(reply->createChild(Tag::kDBItems), world_);
        } else {
            reply->createChild(Tag::kTagCard).addString(Tag::kDBCategory, card.won.category());
        }
    }
    by.send(*reply);
    opened(person);
}

// The won card gets another prize of its kind. Its two neighbours turn up, and stay so.
void PrizeCentre::spin(Connection& by, const Message&) {
    Person& person = *by.person();
    Account& account = person.account;
    std::vector<Card> cards = cardsOf(account, false);
    const int count = int(cards.size()), number = int(chance_.between(0, count));
    const Won won = cards[std::size_t(number)].won;
    auto reply = Message::makeMessage(MsgTag::kTagMessageSpin);
    reply->addInteger(Tag::kTagUser, person.id());
    if (const Refusal why = refusal(account, {won}, 1)) {
        reply->addBoolean(Tag::kTagInvalid, true);
        reply->addInteger(Tag::kTagDetails, int(why));
        by.send(*reply);
        return tellMeter(world_, person, true);
    }
    const auto addCard = [&](Tag tag, int card) {
        MessageBody& body = reply->createChild(tag);
        body.addInteger(Tag::kTagCard, card);
        cards[std::size_t(card)].won.addTo(body.createChild(Tag::kTagItem), world_);
    };
    addCard(Tag::kTagPrize, number);
    for (const int beside : {(number + count - 1) % count, (number + 1) % count}) {
        if (std::exchange(cards[std::size_t(beside)].fShown, true)) continue;
        addCard(Tag::kTagReplace, beside);
    }
    pay(person, 1, {won});
    cards[std::size_t(number)] = {goods_.another(won.category(), account)};
    const std::int64_t day = account.facts["wheel"]["day"].integer();
    world_.accounts().change(account, [&](Account& changed) { keep(changed, cards, day); });
    reply->addInteger(Tag::kTagToken, account.facts["tokens"].integer());
    by.send(*reply);
    tellMeter(world_, person, true);
}

// --- the bubbles ---

void PrizeCentre::bubbles(Connection& by, const Message& asked) {
    Person& person = *by.person();
    const std::vector<PrizeGoods::Bubble>& bubbles = bubbles_[person.id()] =
        goods_.bubbles(person.account, asked.getBoolean(Tag::kDBCoins));
    auto reply = by.reply(asked);
    for (std::size_t i = 0; i < bubbles.size(); ++i) {
        MessageBody& prize = reply->createChild(Tag::kTagPrize);
        prize.addInteger(Tag::kTagPosition, int(i));
        prize.addInteger(Tag::kTagVesk, bubbles[i].tokens);
        for (const Won& won : bubbles[i].things) {
            MessageBody& thing = prize.createChild(Tag::kTagItem);
            thing.addInteger(Tag::kTagID, won.id());
            thing.addString(Tag::kTagName, won.name(world_));
            thing.addString(Tag::kTagURL, won.item ? won.item->url : "i/money/" + std::to_string(won.coins));
            thing.addInteger(Tag::kTagPrice, won.item ? won.item->sell : 0);
        }
    }
    by.send(*reply);
    opened(person);
}

void PrizeCentre::open(Connection& by, const Message& asked) {
    Person& person = *by.person();
    std::vector<PrizeGoods::Bubble>& bubbles = bubbles_[person.id()];
    const int position = asked.getInteger(Tag::kTagPosition);
    PrizeGoods::Bubble* bubble =
        position >= 0 && position < int(bubbles.size()) ? &bubbles[std::size_t(position)] : nullptr;
    const bool fFits = bubble && !bubble->things.empty() && bubble->tokens == asked.getInteger(Tag::kTagVesk) &&
                       bubble->things[0].id() == asked.getInteger(Tag::kTagID);
    const Refusal why = fFits ? refusal(person.account, bubble->things, bubble->tokens) : kOther;
    auto reply = by.reply(asked);
    reply->addBoolean(Tag::kTagInvalid, why != kNone);
    if (why == kNone) {
        world_.store().putsBack(bubbles_);
        const PrizeGoods::Bubble burst = std::exchange(*bubble, {});
        pay(person, burst.tokens, burst.things);
        reply->addInteger(Tag::kTagToken, person.account.facts["tokens"].integer());
    } else {
        reply->addInteger(Tag::kTagDetails, int(why));
    }
    by.send(*reply);
    tellMeter(world_, person, true);
}

}  // namespace

void addPrizes(World& world) {
    const auto centre = runtime::make<PrizeCentre>(world);
    const auto answer = [&](MsgTag kind, void (PrizeCentre::*method)(Connection&, const Message&)) {
        world.on(kind, [centre, method](Connection& by, const Message& asked) { (*centre.*method)(by, asked); });
    };
    answer(MsgTag::kTagMessageRequestWheel, &PrizeCentre::wheel);
    answer(MsgTag::kTagMessageRequestSpin, &PrizeCentre::spin);
    answer(MsgTag::kTagMessagePopulatePrizeBubbler, &PrizeCentre::bubbles);
    answer(MsgTag::kTagMessageOpenPrizeBubble, &PrizeCentre::open);
    world.onPresence([centre](Person& person, bool fHere) {
        if (!fHere) centre->left(person);
    });
}

}  // namespace localworld
