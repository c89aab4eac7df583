#include "client/shopping/stampbook/StampPages.h"

#include <algorithm>
#include <chrono>
#include <map>

#include "client/ui/TextHelper.h"

namespace zantalia {

static std::optional<int> monthOf(const Stampitem& stamp) {
    using namespace std::chrono;
    if (!stamp.dateEnd || *stamp.dateEnd <= 0) return std::nullopt;
    const year_month_day date(floor<days>(sys_time<milliseconds>(milliseconds(*stamp.dateEnd))));
    return int(date.year()) * 12 + int(unsigned(date.month())) - 1;
}

std::string StampBlock::title() const {
    return TextHelper::getMonthStringFromIndex(month % 12).value_or("") + " " + std::to_string(month / 12);
}

double StampBlock::height() const {
    constexpr double kRow = 50, kHeading = 50, kNoHeading = 24;
    const std::size_t rows = (stamps.size() + StampLayout::kColumns - 1) / StampLayout::kColumns;
    return (fFirst ? kHeading : kNoHeading) + kRow * double(rows);
}

// Looks of one thing stay together, in the order of their numbers.
static void place(std::vector<Stampitem>& group, const Stampitem& stamp) {
    const auto sameLook = [&](const Stampitem& one) { return one.colorVariation == stamp.colorVariation; };
    auto at = stamp.colorVariation ? std::ranges::find_if(group, sameLook) : group.end();
    while (at != group.end() && sameLook(*at) && at->itemid < stamp.itemid) ++at;
    group.insert(at, stamp);
}

std::vector<StampPage> StampLayout::pages(const std::vector<Stampitem>& all, const std::vector<int>& rgitemidOwned) {
    constexpr std::size_t kMostInBlock = kColumns * kRowsMax;
    std::map<int, std::vector<Stampitem>> months;
    for (const Stampitem& stamp : all) {
        if (const auto month = monthOf(stamp)) place(months[*month], stamp);
    }
    std::vector<StampPage> pages;
    double left = kSideHeight, right = kSideHeight;  // how far the last page is filled
    for (const auto& [month, stamps] : months) {
        const auto isOwned = [&](const Stampitem& stamp) {
            return std::ranges::count(rgitemidOwned, stamp.itemid) > 0;
        };
        const std::size_t owned = std::size_t(std::ranges::count_if(stamps, isOwned));
        for (std::size_t first = 0; first < stamps.size(); first += kMostInBlock) {
            const std::size_t end = std::min(stamps.size(), first + kMostInBlock);
            const StampBlock block{
                month, {stamps.begin() + long(first), stamps.begin() + long(end)}, first == 0, stamps.size(), owned};
            if (left + block.height() > kSideHeight && right + block.height() > kSideHeight) {
                pages.emplace_back();
                left = right = 0;
            }
            // A side that was left is not filled any more, or the months would be out of order.
            const bool fLeft = pages.back().right.empty() && left + block.height() <= kSideHeight;
            (fLeft ? pages.back().left : pages.back().right).push_back(block);
            (fLeft ? left : right) += block.height();
        }
    }
    return pages;
}

}  // namespace zantalia
