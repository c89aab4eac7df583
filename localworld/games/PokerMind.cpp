#include "localworld/games/PokerMind.h"

#include <algorithm>

#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

double PokerMind::chanceToWin(const std::vector<PlayingCard>& own, const std::vector<PlayingCard>& table, int others) {
    constexpr int kDeals = 300;
    constexpr std::size_t kTable = 5;
    std::vector<PlayingCard> rest;
    for (int i = 0; i < PlayingCard::kCount; ++i) {
        if (std::ranges::count(own, PlayingCard{i}) + std::ranges::count(table, PlayingCard{i}) == 0)
            rest.push_back({i});
    }
    double won = 0;
    std::vector<PlayingCard> cards;
    for (int deal = 0; deal < kDeals; ++deal) {
        std::size_t next = 0;
        const auto draw = [&] {
            std::swap(rest[next], rest[next + Chance::below(rest.size() - next)]);
            return rest[next++];
        };
        std::vector<PlayingCard> shown = table;
        while (shown.size() < kTable) shown.push_back(draw());
        const auto handWith = [&](PlayingCard one, PlayingCard other) {
            cards = shown;
            cards.push_back(one);
            cards.push_back(other);
            return PokerHand::best(cards);
        };
        const PokerHand mine = handWith(own[0], own[1]);
        int equals = 1;
        for (int i = 0; i < others && equals; ++i) {
            const PlayingCard one = draw(), other = draw();
            const auto compared = handWith(one, other) <=> mine;
            if (compared > 0) equals = 0;
            if (compared == 0) ++equals;
        }
        if (equals) won += 1.0 / equals;
    }
    return won / kDeals;
}

std::optional<int> PokerMind::choose(const PokerRound& round) const {
    const int seat = round.turn().value();
    const PokerRound::Player& me = round.player(seat);
    const PokerRound::Limits may = round.limits();
    int others = 0;
    for (int i = 0; i < PokerRound::kSeats; ++i) others += i != seat && round.player(i).isPlaying();

    const double win = chanceToWin(me.cards, round.table(), others);
    const double share = 1.0 / (others + 1), price = double(may.call) / (round.pot() + may.call);
    // Whoever asks for much has something: the others' cards don't lie anyhow then.
    const double weight = double(may.call) / (may.call + me.chips);
    const bool fBluffs = Chance::part() < bluff * 0.12 && weight < 0.1;
    const double needed = price * (1 + 0.3 * care) + weight * (0.25 + 0.25 * care);
    if (may.call > 0 && win < needed && !fBluffs) return std::nullopt;

    const double eager = win / share - (1.75 - 0.45 * nerve) - 2 * weight;
    if (may.maxRaise == 0 || (eager < 0 && !fBluffs) || Chance::part() < 0.25) return 0;
    const double wanted = round.pot() * (0.3 + 0.4 * nerve + 0.3 * std::clamp(eager, 0.0, 1.0));
    // In whole blinds; only a very good hand is worth all he has.
    const int step = std::max(may.minRaise, 1);
    const int most = win > 0.85 ? may.maxRaise : std::min(may.maxRaise, std::max(step, me.chips / 3));
    return std::clamp(int(wanted) / step * step, std::min(step, most), most);
}

}  // namespace localworld
