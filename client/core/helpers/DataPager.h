#pragma once
#include <vector>

namespace zantalia {

// Says which entries of a long list should have their pictures loaded now: those in view first.
class DataPager {
public:
    DataPager(int centry, int centryInView, int centryBefore, int centryAfter, int ientryFirst)
        : centry_(centry),
          before_(std::max(centryBefore, centryInView)),
          after_(std::max(centryAfter, centryInView)),
          first_(ientryFirst) {}

    // Nearest to the position first.
    std::vector<int> requestPosition(int position) const {
        std::vector<int> entries;
        for (int distance = 0; distance <= std::max(before_, after_); ++distance) {
            for (int entry : {position + distance, position - distance}) {
                bool fNear = entry >= position - before_ && entry <= position + after_;
                if (fNear && entry >= first_ && entry < centry_) entries.push_back(entry);
                if (distance == 0) break;
            }
        }
        return entries;
    }

private:
    int centry_, before_, after_, first_;
};

}  // namespace zantalia
