#include "client/slots/SlotMessages.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"

namespace zantalia {

std::vector<int> betsOfTournament(double fee) {
    constexpr int kMost = 5;
    const int least = fee >= 5000000 ? 1000 : fee >= 500000 ? 100 : fee >= 100000 ? 10 : 1;
    std::vector<int> bets;
    for (int times = 1; times <= kMost; ++times) bets.push_back(least * times);
    return bets;
}

std::vector<std::vector<int>> SlotMachineDetails::fullReels() const {
    constexpr int kMostStops = 1000;
    std::vector<std::vector<int>> reels(numReels());
    for (const FullReelEntry& entry : fullReelEntries) {
        if (entry.reel < 0 || entry.reel >= int(reels.size()) || entry.position < 0 || entry.position >= kMostStops)
            continue;
        std::vector<int>& reel = reels[entry.reel];
        if (entry.position >= int(reel.size())) reel.resize(entry.position + 1);
        reel[entry.position] = entry.symbol;
    }
    return reels;
}

std::vector<std::vector<int>> SlotMachineDetails::betRanges() const {
    std::vector<std::vector<int>> ranges;
    if (betRangesText.empty()) return ranges;
    for (const std::string& range : HelperString::split(betRangesText, '|')) {
        std::vector<int>& bets = ranges.emplace_back();
        for (const std::string& bet : HelperString::split(range, ',')) bets.push_back(Parsing::leadingInteger(bet));
    }
    return ranges;
}

}  // namespace zantalia
