#pragma once
#include <array>

#include "client/model/PlayingCard.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// How the machine and the server talk: what the tags of games mean here.
struct VideoPokerMessages {
    static constexpr int kActionDeal = 1, kActionExchange = 2, kActionMinigameStart = 3, kActionMinigameFinish = 4;
    static inline const MsgTag kTagMessageDealCards = MsgTag::kTagMessageCustomGame1,
                               kTagMessageMinigame = MsgTag::kTagMessageCustomGame2;
    // A trial that the server plays alone.
    static inline const MsgTag kTagMessageRunTest = MsgTag::kTagMessageCustomGame3;

    static constexpr int kMostCredits = 5;  // a hand
    // What one credit may cost.
    static std::array<int, 3> creditPrices(bool fDazmora) {
        return fDazmora ? std::array{1000, 10000, 100000} : std::array{100, 1000, 10000};
    }
};

inline namespace messages {

// Cards for a bet, others for those that he doesn't hold, or treats for the puppy.
struct VideoPokerWish {
    int action = 0, bet = 0, gameID = 0, chipsPerCredit = 0;
    std::vector<PlayingCard> gone = {};
    void fields(const auto& field) {
        field(Tag::kTagAction, action);
        field.ifSet(Tag::kTagMoney, bet, Tag::kTagGameID, gameID, Tag::kDBChips, chipsPerCredit);
        field(Tag::kTagCustomGame3, gone);
    }
};

// What the cards are worth. Marked is what to hold after a deal, and what has won after an exchange.
struct VideoPokerResult {
    int result = 0, chipsWon = 0;
    std::vector<PlayingCard> marked = {};
    void fields(const auto& field) {
        field(Tag::kTagResult, result, Tag::kTagMoney, chipsWon);
        field.anyTag(Tag::kTagCustomGame3, marked);
    }
};
struct VideoPokerCards {
    int action = 0, gameID = 0;
    std::vector<PlayingCard> cards = {};
    std::optional<VideoPokerResult> result = {};
    std::optional<int> vesk = {};
    int minigameProgress = 0;  // percent
    Kserror kserror = Kserror::Success;
    void fields(const auto& field) {
        field(Tag::kTagAction, action);
        field.ifSet(Tag::kTagGameID, gameID);
        field(Tag::kTagCustomGame3, cards, Tag::kTagResult, result, Tag::kTagVesk, vesk);
        field.ifSet(Tag::kTagCustomGame4, minigameProgress);
        field(Tag::kTagStatus, kserror);
    }
};

struct VideoPokerTreats {
    int action = 0;
    std::vector<int> treats = {};
    int total = 0;
    Kserror kserror = Kserror::Success;
    void fields(const auto& field) {
        field(Tag::kTagAction, action);
        field.eachAnyTag(Tag::kTagResult, Tag::kTagMoney, treats);
        field(Tag::kTagMoney, total, Tag::kTagStatus, kserror);
    }
};

RECORD(VideoPokerTrial, (int, hands, kTagCustomGame5), (int, betPerHand, kTagCustomGame6),
       (bool, fBonus, kTagCustomGame7), (int, gameID, kTagGameID), (int, chipsPerCredit, kDBChips))
RECORD(VideoPokerTrialResult, (int, hands, kTagCustomGame5), (std::string, text, kTagText))

}  // namespace messages
}  // namespace zantalia
