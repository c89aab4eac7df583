#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// What visitors think of a home: one's own vote on its way to the server, or the average that comes back.
struct HomeRating {
    static constexpr std::int32_t kHomes = 1;
    std::int32_t owner = 0;
    std::optional<std::int32_t> hundredths;  // of a star
    std::int32_t target = kHomes;
    void fields(const auto& field) {
        field(Tag::kTagUser, owner, Tag::kTagRating, hundredths, Tag::kTagTarget, target);
    }
};

}  // namespace zantalia
