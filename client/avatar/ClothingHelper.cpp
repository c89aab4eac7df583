#include "client/avatar/ClothingHelper.h"

#include <algorithm>

#include "client/avatar/PersonPart.h"

namespace zantalia {

using Codes = std::vector<std::string_view>;

static bool isOneOf(std::string_view code, const Codes& codes) {
    return std::find(codes.begin(), codes.end(), code) != codes.end();
}
static bool has(std::string_view url, std::string_view word) {
    return PersonPart::itemPath(url).find(word) != std::string_view::npos;
}

const std::vector<std::string> ClothingHelper::kMustWear = {"body", "top", "bott"};
const std::vector<std::string> ClothingHelper::kFace = {"head", "eyes", "brow", "nose", "mout"};

// --- places ---

bool ClothingHelper::compareLocations(std::string_view worn, std::string_view other) {
    if (worn.empty() || other.empty()) return false;
    if (worn == other) return !isLocationStackable(worn);
    if (worn == "all" || other == "all") return worn != "npc" && other != "npc";
    static const std::vector<std::pair<std::string_view, Codes>> meetings = {
        {"full", {"top", "bott"}},
        {"cost", {"top", "bott", "coat", "full", "big", "belu", "belb"}},
        {"big", {"top", "bott", "coat", "full", "belu", "belb"}},
        {"belu", {"top", "bott", "coat", "full", "belb"}},
        {"belb", {"top", "bott", "coat", "full", "shoe"}},
        {"bell", {"bott", "full", "cost", "big", "belu", "belb"}},
        {"hat", {"hats"}},
        {"hold", {"holl", "holr"}},
    };
    return std::any_of(meetings.begin(), meetings.end(), [&](const auto& meeting) {
        return (worn == meeting.first && isOneOf(other, meeting.second)) ||
               (other == meeting.first && isOneOf(worn, meeting.second));
    });
}

int ClothingHelper::getStackableLimit(std::string_view location) {
    return isOneOf(location, {"misc", "broo", "potg"}) ? 3 : 1;
}

bool ClothingHelper::isTattooLocation(std::string_view location) {
    return location.size() == 4 && location.starts_with("ta") && location[2] >= '0' && location[2] <= '9';
}

bool ClothingHelper::isVehicleLocation(std::string_view location) {
    return isOneOf(location, {"vehi", "scoo", "hove", "boar", "jetp"});
}

// Beards and moustaches are none: like hair out of a shop they come and go.
bool ClothingHelper::isSkin(std::string_view, std::string_view location) {
    return isOneOf(location, {"head", "eyes", "brow", "nose", "mout", "body"});
}

// --- underwear and marks ---

const ClothingHelper::Urls ClothingHelper::MaleUnderwearURLs = {
    {"body", "i/avatars/male/body_001"},
    {"top", "i/avatars/clothes/under_top_001"},
    {"bott", "i/avatars/clothes/under_001"}};
const ClothingHelper::Urls ClothingHelper::FemaleUnderwearURLs = {
    {"body", "i/avatars/female/body_001"},
    {"top", "i/avatars/clothes/under_top_001"},
    {"bott", "i/avatars/clothes/under_001"}};
const ClothingHelper::Urls ClothingHelper::SkinDeepFemaleUnderwearURLs = {
    {"top", "i/avatars/clothes/under_skindeep_top_001"}, {"bott", "i/avatars/clothes/under_skindeep_001"}};
const ClothingHelper::Urls ClothingHelper::SkinDeepMaleUnderwearURLs = SkinDeepFemaleUnderwearURLs;
const ClothingHelper::Urls ClothingHelper::MaleNPCMarkerURLs = {
    {"quest", "i/avatars/npc_marker/quest"}, {"help", "i/avatars/npc_marker/help"}};
const ClothingHelper::Urls ClothingHelper::FemaleNPCMarkerURLs = MaleNPCMarkerURLs;

bool ClothingHelper::isUnderwearURL(std::string_view url) { return has(url, "under") || has(url, "/body_"); }

std::string ClothingHelper::getDefaultUnderwearURL(bool fMale, std::string_view location) {
    const Urls& urls = fMale ? MaleUnderwearURLs : FemaleUnderwearURLs;
    auto found = urls.find(location);
    return found == urls.end() ? "" : found->second;
}

bool ClothingHelper::isVehicleURL(std::string_view url) { return has(url, "vehicle") || has(url, "skates"); }

bool ClothingHelper::isNPCMarker(std::string_view url) { return has(url, "/npc_marker/"); }

// --- heads and beards ---

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

static std::string_view digitsAt(std::string_view text, std::size_t at) {
    std::size_t end = at;
    while (end < text.size() && isDigit(text[end])) ++end;
    return text.substr(std::min(at, text.size()), end - std::min(at, end));
}

std::string ClothingHelper::getHeadType(std::string_view headURL) {
    std::size_t at = headURL.rfind("head");
    if (at == std::string_view::npos) return {};
    at += 4;
    if (at < headURL.size() && headURL[at] == '_') ++at;
    return std::string(digitsAt(headURL, at));
}

// Where the head type begins in "beard002_001"; none for "beard_001".
static std::size_t beardTypeAt(std::string_view url) {
    const std::size_t at = url.rfind("beard");
    if (at == std::string_view::npos) return at;
    const std::size_t underscore = at + 5 + digitsAt(url, at + 5).size();
    const bool fBuilt = underscore > at + 5 && underscore < url.size() && url[underscore] == '_' &&
                        !digitsAt(url, underscore + 1).empty();
    return fBuilt ? underscore + 1 : std::string_view::npos;
}

std::string ClothingHelper::getBeardType(std::string_view beardURL) {
    const std::size_t at = beardTypeAt(beardURL);
    return at == std::string_view::npos ? "" : std::string(digitsAt(beardURL, at));
}

std::string ClothingHelper::getBeardBaseURL(std::string_view beardURL) {
    const std::size_t at = beardTypeAt(beardURL);
    return std::string(at == std::string_view::npos ? beardURL : beardURL.substr(0, at - 1));
}

std::string ClothingHelper::buildBeardURL(std::string_view beardURL, std::string_view headType) {
    const std::string base = getBeardBaseURL(beardURL);
    const std::size_t at = base.rfind("beard");
    const bool fForOneHead = at != std::string::npos && at + 5 < base.size() && isDigit(base[at + 5]);
    return fForOneHead ? base + "_" + std::string(headType) : base;
}

bool ClothingHelper::isColorVariation(std::string_view url, std::string_view other) {
    const auto stem = [](std::string_view item) {
        const std::size_t end = item.rfind('_');
        return end == std::string_view::npos || end < item.rfind('/') + 1 ? item : item.substr(0, end);
    };
    return url != other && stem(url) == stem(other);
}

}  // namespace zantalia
