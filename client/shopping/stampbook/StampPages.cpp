#include "client/shopping/stampbook/StampPages.h"

#include <algorithm>
#include <map>

#include "client/boot/Kdazmora.h"
#include "client/core/time/Time.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

// --- months ---

// By the player's own calendar.
static std::optional<int> monthOf(const Stampitem& stamp) {
    if (!stamp.dateEnd || *stamp.dateEnd <= 0) return std::nullopt;
    const auto number = [&](const char* part) { return std::atoi(Time::formatDate(*stamp.dateEnd, part).c_str()); };
    return number("YYYY") * 12 + number("M") - 1;
}

// Looks of one thing stay together, in the order of their numbers.
static void place(std::vector<Stampitem>& group, const Stampitem& stamp) {
    const auto sameLook = [&](const Stampitem& one) { return one.colorVariation == stamp.colorVariation; };
    auto at = stamp.colorVariation ? std::ranges::find_if(group, sameLook) : group.end();
    while (at != group.end() && sameLook(*at) && at->itemid < stamp.itemid) ++at;
    group.insert(at, stamp);
}

std::vector<StampGroup> StampLayout::byMonth(const std::vector<Stampitem>& all) {
    std::map<int, std::vector<Stampitem>> months;
    for (const Stampitem& stamp : all) {
        if (const auto month = monthOf(stamp)) place(months[*month], stamp);
    }
    std::vector<StampGroup> groups;
    for (auto& [month, stamps] : months) {
        const std::string name = TextHelper::getMonthStringFromIndex(month % 12).value_or("");
        groups.push_back({FS(name + " " + std::to_string(month / 12)), std::move(stamps)});
    }
    return groups;
}

// --- charms ---

namespace {

struct KCatTotem {
    const char *key, *label;
    bool fBexmoorOnly = false;
};
constexpr KCatTotem kKinds[] = {
    {"cs", "shell.stamp.charm_classic"}, {"cu", "shell.stamp.charm_cute"},
    {"sx", "shell.stamp.charm_sexy"},    {"fa", "shell.stamp.charm_fantasy"},
    {"od", "shell.stamp.charm_oddball"}, {"fd", "shell.stamp.party_favor"},
    {"gi", "shell.stamp.gift"},          {"le", "shell.stamp.charm_limited"},
    {"mo", "shell.stamp.charm_monthly"}, {"bx", "shell.stamp.charm_bexmoor", true}};

bool isShown(const KCatTotem& kind) {
    const Kdazmora& edition = Kdazmora::current();
    if (kind.fBexmoorOnly) return edition == Kdazmora::Bexmoor;
    return edition == Kdazmora::Default || edition == Kdazmora::Bexmoor || edition == Kdazmora::Pemberlit;
}

}  // namespace

std::vector<StampGroup> StampLayout::byKind(const std::vector<Stampitem>& all) {
    std::vector<StampGroup> groups;
    for (const KCatTotem& kind : kKinds) {
        if (!isShown(kind)) continue;
        StampGroup group{LS(kind.label)};
        for (const Stampitem& stamp : all) {
            const bool fNew = !std::ranges::count(group.stamps, stamp.name, &Stampitem::name);
            if (stamp.category == kind.key && fNew) group.stamps.push_back(stamp);
        }
        std::ranges::stable_sort(group.stamps, {}, &Stampitem::upgrade);
        if (!group.stamps.empty()) groups.push_back(std::move(group));
    }
    return groups;
}

// --- pages ---

double StampBlock::height() const {
    constexpr double kRow = 50, kHeading = 50, kNoHeading = 24;
    const std::size_t rows = (stamps.size() + StampLayout::kColumns - 1) / StampLayout::kColumns;
    return (fFirst ? kHeading : kNoHeading) + kRow * double(rows);
}

std::vector<StampPage> StampLayout::pages(const std::vector<StampGroup>& groups, const OwnedTest& fOwned) {
    constexpr std::size_t kMostInBlock = kColumns * kRowsMax;
    std::vector<StampPage> pages;
    double left = kSideHeight, right = kSideHeight;  // how far the last page is filled
    for (const auto& [title, stamps] : groups) {
        const std::size_t owned = std::size_t(std::ranges::count_if(stamps, fOwned));
        for (std::size_t first = 0; first < stamps.size(); first += kMostInBlock) {
            const std::size_t end = std::min(stamps.size(), first + kMostInBlock);
            const StampBlock block{
                title, {stamps.begin() + long(first), stamps.begin() + long(end)}, first == 0, stamps.size(), owned};
            if (left + block.height() > kSideHeight && right + block.height() > kSideHeight) {
                pages.emplace_back();
                left = right = 0;
            }
            // A side that was left is not filled any more, or the groups would be out of order.
            const bool fLeft = pages.back().right.empty() && left + block.height() <= kSideHeight;
            (fLeft ? pages.back().left : pages.back().right).push_back(block);
            (fLeft ? left : right) += block.height();
        }
    }
    return pages;
}

}  // namespace zantalia
