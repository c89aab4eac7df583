#include "client/profile/badges/Bditem.h"

#include <algorithm>

#include "runtime/Chance.h"

namespace zantalia {

namespace {

struct Family {
    std::string_view type, art;
};
constexpr Family kFamilies[] = {
    {"act", "badge_games"},   {"arc", "badge_games"},   {"gam", "badge_games"},
    {"mat", "badge_games"},   {"puz", "badge_games"},   {"str", "badge_games"},
    {"exp", "badge_explore"}, {"tut", "badge_generic"}, {"cont", "badge_generic"}};
struct Tier {
    int level;
    std::string_view art;
};
constexpr Tier kTiers[] = {{10, "bronze"}, {20, "silver"}, {30, "gold"}};

constexpr double kPart = 10000, kHundredth = 100, kLicenceScale = 0.75, kLeastPart = 0.1;

}  // namespace

double Bditem::anyPart() { return runtime::Chance::part(); }

Bditem::Bditem(const ItemRecord& badge, const std::string& imagePath) {
    itemid = badge.itemID_;
    uid = badge.rank_;
    urlIcon = imagePath + badge.url_;
    status = badge.status_;
    description = LS(badge.description_.empty() ? badge.nameBase_ : badge.description_);
    pctX = badge.a_ / kPart;
    pctY = badge.b_ / kPart;
    w = badge.c_;
    rotation = badge.facing_;
    scale = badge.state_ / kHundredth;
    if (badge.type_ == "tran") {
        kbadge = KbadgeLicense;
        urlBadge = getUrlIcon();
        if (scale == 0) scale = kLicenceScale;
        fDirty = true;
        return;
    }
    const auto family = std::ranges::find(kFamilies, badge.type_, &Family::type);
    const auto tier = std::ranges::find(kTiers, badge.maxStatGenerationLevel_, &Tier::level);
    fBadgeUrlIsInvalid = family == std::end(kFamilies) || tier == std::end(kTiers);
    const std::string art =
        fBadgeUrlIsInvalid ? "badge_games_bronze" : std::string(family->art) + "_" + std::string(tier->art);
    urlBadge = imagePath + "i/badges/" + art + ".svg";
    urlBadgeFx = imagePath + "i/badges/fx_" + art + ".svg";
    if (scale != 0) return;
    scale = 0.5 + anyPart() / 2;
    fDirty = true;
}

BadgeLayout Bditem::layout() const {
    return {itemid, uid, status, int(pctX * kPart), int(pctY * kPart), w, rotation, int(scale * kHundredth + 0.5)};
}

void Bditem::place(double x, double y) {
    pctX = x == 0 ? kLeastPart : x;
    pctY = y == 0 ? kLeastPart : y;
}

}  // namespace zantalia
