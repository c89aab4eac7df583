#include "localworld/games/HostedSlots.h"

#include <cstdio>

#include "client/slots/SlotLines.h"

namespace localworld {

std::string HostedSlots::details(const SlotRules& rules, const std::string& bets) {
    std::string symbols;
    for (const auto& [symbol, letter] : rules.letters()) symbols += letter;
    return "lines=" + std::to_string(zantalia::kSlotLines.size()) + "&coins=" + bets + "&symbols=" + symbols;
}

std::string HostedSlots::result(const SlotRules& rules, const SlotRules::Spin& spin, std::int64_t won, int left,
                                std::int64_t coins) {
    std::string reels = "|", hits;
    for (const auto& column : spin.window) {
        for (int symbol : column) reels += rules.letters().at(symbol);
        reels += "|";
    }
    const SlotRules::LineWin* best = nullptr;
    for (const SlotRules::LineWin& win : spin.lines) {
        if (!best || win.pays > best->pays) best = &win;
    }
    if (best) hits = std::to_string(best->line) + "," + std::to_string(best->length);
    char balance[40];
    std::snprintf(balance, sizeof balance, "%.2f", double(coins) / 100);
    return "iserr=0&reels=" + reels + "&hits=" + hits + "&cow=" + std::to_string(won) +
           "&frees=" + std::to_string(left) + "&bonus=" + (spin.fBonus ? "1" : "0") + "&bal=" + balance +
           "&gid=" + std::to_string(rules.game());
}

std::string HostedSlots::bonus(std::int64_t won, bool fMore) {
    return "win=" + std::to_string(won) + "&more=" + (fMore ? "1" : "0");
}

}  // namespace localworld
