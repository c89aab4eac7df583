#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// An achievement of the sister world.
struct Achievement {
    int m_id = 0, m_gameID = 0, m_unlockID = 0;
    std::string m_title, m_summary;  // keys of texts
    int m_coinReward = 0;

    void fields(const auto& field) {
        field(Tag::kDBID, m_id, Tag::kDBGameID, m_gameID, Tag::kDBTitle, m_title, Tag::kDBDescription, m_summary);
        field(Tag::kDBCoins, m_coinReward, Tag::kDBUnlocks, m_unlockID);
    }
};

}  // namespace zantalia
