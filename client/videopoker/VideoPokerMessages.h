#pragma once
#include <array>

#include "client/protocol/Message.h"

namespace zantalia {

// How the machine and the server talk: what the tags of games mean here.
struct VideoPokerMessages {
    static constexpr int kActionDeal = 1, kActionExchange = 2, kActionMinigameStart = 3, kActionMinigameFinish = 4;
    static inline const Tag kTagCard = Tag::kTagCustomGame3, kTagMinigameProgress = Tag::kTagCustomGame4;
    static inline const MsgTag kTagMessageDealCards = MsgTag::kTagMessageCustomGame1,
                               kTagMessageMinigame = MsgTag::kTagMessageCustomGame2;
    // A trial that the server plays alone.
    static inline const MsgTag kTagMessageRunTest = MsgTag::kTagMessageCustomGame3;
    static inline const Tag kTagNumHands = Tag::kTagCustomGame5, kTagBetPerHand = Tag::kTagCustomGame6,
                            kTagTestBonus = Tag::kTagCustomGame7;

    // What one credit may cost.
    static std::array<int, 3> creditPrices(bool fDazmora) {
        return fDazmora ? std::array{1000, 10000, 100000} : std::array{100, 1000, 10000};
    }
};

}  // namespace zantalia
