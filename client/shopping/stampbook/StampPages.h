#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/model/PlayerRequests.h"

namespace zantalia {

using Stampitem = SretvalGetItemList::Stamp;

// The stamps of one month, or the rest of them.
struct StampBlock {
    int month = 0;  // since the year 0
    std::vector<Stampitem> stamps;
    bool fFirst = true;  // has the month's name above it
    std::size_t total = 0, owned = 0;

    std::string title() const;
    double height() const;
};

// Two sides that lie open together.
struct StampPage {
    std::vector<StampBlock> left, right;
};

struct StampLayout {
    static constexpr int kColumns = 5, kRowsMax = 8, kSideHeight = 540;
    // Month after month. What has no end of its sale belongs to none.
    static std::vector<StampPage> pages(const std::vector<Stampitem>& all, const std::vector<int>& rgitemidOwned);
};

}  // namespace zantalia
