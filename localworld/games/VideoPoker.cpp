// The puppy's machine: deals, exchanges, scores and pays. Each player has a deck of his own.
#include <numeric>

#include "client/core/text/StringUtils.h"
#include "client/videopoker/VideoPokerMessages.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Players.h"
#include "localworld/games/Deck.h"
#include "localworld/games/VideoPokerRules.h"
#include "localworld/games/Wagers.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

namespace {

using Messages = zantalia::VideoPokerMessages;
using Winning = zantalia::VideoPokerWinningHand;

constexpr char kMachineRoom[] = "videopoker", kMachine[] = "videopoker";
constexpr int kHandsToTreats = 25, kMostCredits = Messages::kMostCredits;

struct MachineHand {
    const VideoPokerGameType* type = nullptr;
    int bet = 0, price = 1;
    int luck = 0;        // that his charms bring
    bool fFree = false;  // for chips that are worth nothing
    Deck deck;
    std::vector<PlayingCard> cards;

    bool isFor(const VideoPokerGameType& game, int coins, int credit, bool fForNothing) const {
        return type == &game && bet == coins && price == credit && fFree == fForNothing;
    }
};

class VideoPokerMachines : public runtime::Shared {
public:
    explicit VideoPokerMachines(World& world) : world_(world) {}

    void onCards(Connection& by, const Question<VideoPokerWish>& asked) {
        VideoPokerCards reply{.action = asked.action};
        world_.store().putsBack(hands_);
        reply.kserror =
            asked.action == Messages::kActionDeal
                ? deal(*by.person(), asked, reply)
                : exchange(*by.person(), asked, reply);
        by.answer(asked, reply);
    }

    void onTreats(Connection& by, const Question<VideoPokerWish>& asked) {
        VideoPokerTreats reply{.action = asked.action};
        std::vector<int>& treats = treats_[by.person()->id()];
        const bool fStart = asked.action == Messages::kActionMinigameStart;
        // Asked once more, they are the same, and paid already: the first answer was lost.
        if (const std::vector<int> fresh = fStart ? feed(*by.person()) : treats; !fresh.empty()) treats = fresh;
        if (fStart) reply.treats = treats;
        reply.total = std::accumulate(treats.begin(), treats.end(), 0);
        if (treats.empty()) reply.kserror = Kserror::NotPossible;
        if (!fStart) treats.clear();
        by.answer(asked, reply);
    }

    // For developers: so many hands, as somebody plays them who follows the suggestions.
    void onTrial(Connection& by, const Question<VideoPokerTrial>& asked) {
        constexpr int kMostHands = 100000;
        const VideoPokerGameType* type = VideoPokerGameType::fromValue(asked.gameID);
        const int hands = std::clamp(asked.hands, 0, kMostHands), price = asked.chipsPerCredit;
        if (!world_.isDeveloper(by) || !type || price <= 0) return;
        const int credits = std::clamp(asked.betPerHand / price, 1, kMostCredits);
        MachineHand hand{.type = type, .bet = credits * price, .price = price};
        std::int64_t won = 0;
        for (int i = 0; i < hands; ++i) {
            hand.deck.shuffle();
            hand.cards = hand.deck.draw(5);
            exchangeAsSuggested(hand);
            won += wonBy(hand, VideoPokerScore::of(*type, hand.cards));
        }
        // Treats are half a bet for each walk of the puppy.
        if (asked.fBonus) won += std::int64_t(hands / kHandsToTreats) * hand.bet / 2;
        const double part = 100.0 * double(won) / (std::max(1, hands) * double(hand.bet));
        by.answer(asked, VideoPokerTrialResult{hands, std::to_string(part) + " % of the bets came back"});
    }

    // Who goes between the deal and the exchange, or whose program ends there, has paid for both: cards that pay
    // already stay, others are exchanged for him.
    void left(const Person& player) {
        const auto found = hands_.find(player.id());
        if (found == hands_.end()) return;
        MachineHand& hand = found->second;
        if (!VideoPokerScore::of(*hand.type, hand.cards).result) exchangeAsSuggested(hand);
        payFor(player);
    }

private:
    static void exchangeAsSuggested(MachineHand& hand) {
        const VideoPokerGameType& type = *hand.type;
        auto held = VideoPokerScore::holds(type, hand.cards);
        const int dealt = VideoPokerScore::of(type, hand.cards).result;
        if (type.id == VideoPokerGameType::kDeucesWild.id)
            held = zantalia::holdDeuces(Winning::fromResult(type, dealt), hand.cards, held);
        for (PlayingCard& card : hand.cards) {
            if (std::ranges::find(held, card) == held.end()) card = hand.deck.draw();
        }
    }

    // Ends a hand as it lies there.
    void payFor(const Person& player) {
        const auto found = hands_.find(player.id());
        if (found == hands_.end()) return;
        const MachineHand& hand = found->second;
        const int won = hand.fFree ? 0 : wonBy(hand, VideoPokerScore::of(*hand.type, hand.cards));
        if (!hand.fFree) world_.wagers().pay(player.id(), kMachine, won);
        hands_.erase(found);
        if (won) tellNews(world_, player.id(), "vpoker.told", {zantalia::StringUtils::formatInteger(won, ",")});
    }

    static int wonBy(const MachineHand& hand, const VideoPokerScore& score) {
        const int credits = Winning::fromResult(*hand.type, score.result).getPayout(*hand.type, hand.bet / hand.price);
        return int(withLuck(std::int64_t(credits) * hand.price, hand.luck));
    }

    static void addResult(VideoPokerCards& reply, const MachineHand& hand, const VideoPokerScore& score,
                          const std::vector<PlayingCard>& marked) {
        reply.gameID = hand.type->id;
        reply.cards = hand.cards;
        reply.result = {score.result, wonBy(hand, score), marked};
    }

    Kserror deal(const Person& player, const VideoPokerWish& asked, VideoPokerCards& reply) {
        const VideoPokerGameType* type = VideoPokerGameType::fromValue(asked.gameID);
        const int bet = asked.bet, price = asked.chipsPerCredit;
        const auto prices = Messages::creditPrices(world_.isDazmora());
        if (!type || std::ranges::find(prices, price) == prices.end()) return Kserror::NotPossible;
        if (bet < price || bet > kMostCredits * price || bet % price) return Kserror::NotPossible;
        const bool fFree = !mayGamble(world_, player.account);
        // Asked once more, the cards are the same, and paid already: the first answer was lost.
        const auto open = hands_.find(player.id());
        if (open == hands_.end() || !open->second.isFor(*type, bet, price, fFree)) {
            payFor(player);
            if (!fFree && !world_.wagers().take(player.id(), kMachine, bet)) return Kserror::InsufficientMoney;
            MachineHand& fresh = hands_[player.id()];
            fresh.type = type;
            fresh.bet = bet;
            fresh.price = price;
            fresh.fFree = fFree;
            fresh.luck = luckOf(world_, player.account);
            deck_.shuffle();
            fresh.deck = deck_;
            fresh.cards = fresh.deck.draw(5);
        }
        const MachineHand& hand = hands_[player.id()];
        addResult(reply, hand, VideoPokerScore::of(*type, hand.cards), VideoPokerScore::holds(*type, hand.cards));
        return Kserror::Success;
    }

    Kserror exchange(Person& player, const VideoPokerWish& asked, VideoPokerCards& reply) {
        const auto found = hands_.find(player.id());
        if (found == hands_.end()) return Kserror::NotPossible;
        MachineHand& hand = found->second;
        // Each card once: a new one stays, whatever the message names.
        const std::vector<PlayingCard> dealt = hand.cards;
        for (std::size_t i = 0; i < dealt.size(); ++i) {
            if (std::ranges::count(asked.gone, dealt[i])) hand.cards[i] = hand.deck.draw();
        }
        const VideoPokerScore score = VideoPokerScore::of(*hand.type, hand.cards);
        const int won = wonBy(hand, score);
        addResult(reply, hand, score, score.cards);
        if (hand.fFree) {
            const int before = player.account.tokens();
            earnToken(world_, player, won / hand.price);
            reply.vesk = player.account.tokens() - before;
        } else {
            world_.wagers().pay(player.id(), kMachine, won);
        }
        reply.minigameProgress = walk(player, hand);
        hands_.erase(found);
        return Kserror::Success;
    }

    // Each hand brings the puppy nearer to its bowl. What free chips have brought is worth no coins later.
    int walk(const Person& player, const MachineHand& hand) {
        Account& account = *world_.accounts().find(player.id());
        runtime::Json puppy = account.facts["puppy"];
        if (puppy["free"].flag() != hand.fFree) puppy = {};
        const auto hands = std::min<std::int64_t>(puppy["hands"].integer() + 1, kHandsToTreats);
        const auto bets = puppy["bets"].integer() + hand.bet;
        puppy = runtime::Json::object({{"hands", hands}, {"bets", bets}});
        if (hand.fFree) puppy.set("free", true);
        world_.accounts().change(account, [&](Account& changed) { changed.facts.set("puppy", puppy); });
        return int(100 * hands / kHandsToTreats);
    }

    // Half of the average bet comes back, in two to five picks.
    std::vector<int> feed(const Person& player) {
        constexpr int kFewest = 2, kMost = 5;
        Account& account = *world_.accounts().find(player.id());
        const runtime::Json puppy = account.facts["puppy"];
        if (puppy["hands"].integer() < kHandsToTreats) return {};
        const int picks = kFewest + Chance::below(kMost + 1 - kFewest);
        int left = std::max(picks, int(puppy["bets"].integer() / kHandsToTreats / 2));
        const int sum = left;
        std::vector<int> treats;
        for (int i = picks; i > 1; --i) {
            treats.push_back(std::max(1, int(left * Chance::between(0.5, 1.5) / i)));
            left -= treats.back();
        }
        treats.push_back(std::max(0, left));
        world_.accounts().change(account, [](Account& changed) { changed.facts.set("puppy", {}); });
        if (mayGamble(world_, account) && !puppy["free"].flag()) changePurse(world_, account, sum, 0, "videopoker");
        return treats;
    }

    World& world_;
    Deck deck_;
    std::map<int, MachineHand> hands_;
    std::map<int, std::vector<int>> treats_;
};

}  // namespace

static const World::Entry kVideoPokerAnswers([](World& world) {
    const auto machines = runtime::make<VideoPokerMachines>(world);
    world.onRoom(kMachineRoom, &World::asWished);
    world.on(kMachineRoom, Messages::kTagMessageDealCards, machines, &VideoPokerMachines::onCards);
    world.on(kMachineRoom, Messages::kTagMessageMinigame, machines, &VideoPokerMachines::onTreats);
    world.on(kMachineRoom, Messages::kTagMessageRunTest, machines, &VideoPokerMachines::onTrial);
    // The operator lets the machines in that room play by themselves.
    world.onCommand("vptest", [](Person& person, const std::string&) {
        constexpr int kOperator = 2;
        if (person.room())
            person.room()->tell(*messageWith(MsgTag::kTagMessageChat, GameChatNews{kOperator, "vptest"}));
    });
    world.onDeparture([machines](Person& player, Room&) { machines->left(player); });
});

}  // namespace localworld
