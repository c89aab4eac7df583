#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// By how many percent a player earns more, and where it comes from.
RECORD(BoostParts, (int, total, kTagTotal), (int, personal, kTagPlayer, ifSet), (int, group, kTagGroup, ifSet),
       (int, groupAll, kTagAll), (int, resident, kTagResident), (int, partner, kTagPartner, ifSet),
       (int, family, kDBFamily, ifSet))
RECORD(BoostNews, (std::optional<BoostParts>, tokens, kTagVeskBoost),
       (std::optional<BoostParts>, experience, kDBExperience), (std::optional<BoostParts>, coins, kDBCoins))

constexpr int kExperienceOfToken = 10;  // that one spends

// How many prize tokens somebody has.
RECORD(TokenNews, (int, userid, kTagUser), (int, tokens, kTagToken))

class VeskBoost : public runtime::Shared, public BoostParts {
public:
    explicit VeskBoost(const BoostParts& parts = {}) : BoostParts(parts) {}

    // The player has left his group.
    void resetGroupBoost() {
        groupAll = 0;
        total = personal + resident + group + partner + family;
    }
    // The coin boost that belongs to an experience boost.
    const Ref<VeskBoost>& getCoinBoost() const { return coinBoost_; }
    void setCoinBoost(Ref<VeskBoost> boost) { coinBoost_ = std::move(boost); }

private:
    Ref<VeskBoost> coinBoost_;
};

}  // namespace zantalia
