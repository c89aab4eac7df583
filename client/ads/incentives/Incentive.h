#pragma once
#include "client/protocol/Sreq.h"

namespace zantalia {

// What a banner can ask for.
struct IncentiveAction {
    static constexpr int ACTION_ID_LINK = -2, ACTION_ID_CLOSE = -1, ACTION_ID_INVALID = 0, ACTION_ID_REGISTER = 1,
                         ACTION_ID_UPGRADE = 2, ACTION_ID_VERIFY_EMAIL = 3, ACTION_ID_FACE_BOOK_CONNECT = 4,
                         ACTION_ID_FIND_FRIENDS = 5, ACTION_ID_BUY_GEMS = 8, ACTION_ID_CHARM_PARTY = 9;
};

// What an action brings.
struct ActionData {
    int actionId = IncentiveAction::ACTION_ID_INVALID;
    int dCoins = 0, dGems = 0;
    std::string charm = {};

    std::string stActionType() const {
        if (actionId == IncentiveAction::ACTION_ID_CLOSE) return "close";
        if (actionId == IncentiveAction::ACTION_ID_LINK) return "link";
        return dCoins ? "coins" : dGems ? "gems" : !charm.empty() ? "charm" : "other";
    }
};

// The banner that is due for a player.
struct Incentive {
    static constexpr int kJumpDirectly = 2;

    Kserror kserror = Kserror::Success;  // Missing: none is due
    std::int64_t longIncentiveId = 0;
    std::string bannerId = {};  // of its description, in the client's own file
    int actionId = IncentiveAction::ACTION_ID_INVALID, coins = 0;
    std::int64_t expireDate = 0;  // 0: it stays
    int showing = 0;

    bool fJumpDirectly() const { return showing == kJumpDirectly; }  // to the action, without a banner
    void fields(const auto& field) {
        field(Tag::kTagStatus, kserror, Tag::kDBID, longIncentiveId, Tag::kDBBanner, bannerId, Tag::kDBType, actionId);
        field(Tag::kDBCoins, coins, Tag::kDBEnd, expireDate, Tag::kDBAction, showing);
    }
};
RECORD(IncentiveWish, (int, action, kTagAction), (std::int64_t, id, kDBID, ifSet))
using SretvalIncentiveBanners = SretvalOf<Incentive>;

class SreqIncentiveBanners : public SreqFor<SretvalIncentiveBanners> {
public:
    enum Kaction { KactionRequestCurrent = 1, KactionClickThrough, KactionClickClose };

    explicit SreqIncentiveBanners(Kaction kaction, std::int64_t idIncentive = 0)
        : SreqFor(MsgTag::kTagMessageIncentiveActions, Ksocket::Info,
                  kaction == KactionClickClose ? Repeat::UntilSent : repeatIf(kaction == KactionRequestCurrent)) {
        write(IncentiveWish(int(kaction), idIncentive));
    }
};

}  // namespace zantalia
