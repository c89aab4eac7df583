#pragma once
#include "client/protocol/Sreq.h"

namespace zantalia {

// A card with amounts under silver: whoever finds one of them often enough has won it. What it is worth has been
// paid by then.
struct ScratchCard {
    static constexpr int kFields = 9, kSame = 3;

    Kserror kserror = Kserror::Success;  // Missing: none is left today
    std::vector<int> coins = {};         // one a field
    int won = 0;
    int left = 0;  // cards after this one

    void fields(const auto& field) {
        field(Tag::kTagStatus, kserror, Tag::kTagCard, coins, Tag::kDBCoins, won, Tag::kDBCount, left);
    }
};

// A present of cards. Each friend takes one a day.
RECORD(SendScratchCards, (int, count, kDBCount), (std::vector<int>, to, kTagUser))
struct ScratchCardsSent {
    Kserror kserror = Kserror::Success;  // TooSoon: all have had theirs
    std::vector<int> to = {};            // who has got some

    void fields(const auto& field) { field(Tag::kTagStatus, kserror, Tag::kTagUser, to); }
};

// Unasked: cards wait for the player, from somebody or the day's own.
struct ScratchCardNews {
    int from = 0, count = 0;
    std::string name = {};
    int coins = 0;  // that the house gives with the day's own

    void fields(const auto& field) {
        field(Tag::kTagUser, from, Tag::kTagName, name, Tag::kDBCount, count, Tag::kDBCoins, coins);
    }
};

class SreqScratchCard : public SreqFor<SretvalOf<ScratchCard>> {
public:
    SreqScratchCard() : SreqFor(MsgTag::kTagMessageSpinPrizeWheel, Ksocket::Info) {}
};

class SreqSendScratchCards : public SreqFor<SretvalOf<ScratchCardsSent>> {
public:
    SreqSendScratchCards(int ccard, const std::vector<int>& rguserid)
        : SreqFor(MsgTag::kTagMessageSendSocialGift, Ksocket::Info) {
        write(SendScratchCards{ccard, rguserid});
    }
};

}  // namespace zantalia
