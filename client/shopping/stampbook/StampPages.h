#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/model/PlayerRequests.h"

namespace zantalia {

using Stampitem = Stamp;

// What belongs together: the things of a month, or charms of a kind.
struct StampGroup {
    FString title;
    std::vector<Stampitem> stamps = {};
};

// The stamps of one group, or the rest of them.
struct StampBlock {
    FString title;
    std::vector<Stampitem> stamps;
    bool fFirst = true;  // has the title above it
    std::size_t total = 0, owned = 0;

    double height() const;
};

// Two sides that lie open together.
struct StampPage {
    std::vector<StampBlock> left, right;
};

struct StampLayout {
    static constexpr int kColumns = 5, kRowsMax = 8, kSideHeight = 540;
    using OwnedTest = std::function<bool(const Stampitem&)>;

    // Month after month. What has no end of its sale belongs to none.
    static std::vector<StampGroup> byMonth(const std::vector<Stampitem>& all);
    // The sister world's charms, as far as the edition has their kind; each name once, the best ones last.
    static std::vector<StampGroup> byKind(const std::vector<Stampitem>& all);
    static std::vector<StampPage> pages(const std::vector<StampGroup>& groups, const OwnedTest& fOwned);
};

}  // namespace zantalia
