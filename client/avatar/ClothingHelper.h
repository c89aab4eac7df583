#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

// Where items sit on the body, and what their addresses tell. Places are codes of up to four letters.
class ClothingHelper {
public:
    using Urls = std::map<std::string, std::string, std::less<>>;  // by place; below the path of images

    // Whether two items cannot be worn together.
    static bool compareLocations(std::string_view worn, std::string_view other);
    static const std::vector<std::string> kMustWear;  // never bare
    static const std::vector<std::string> kFace;
    static bool isLocationStackable(std::string_view location) { return getStackableLimit(location) > 1; }
    static int getStackableLimit(std::string_view location);
    static bool isTattooLocation(std::string_view location);
    static bool isVehicleLocation(std::string_view location);

    static bool isSkin(std::string_view url, std::string_view location);
    static bool isUnderwearURL(std::string_view url);
    static std::string getDefaultUnderwearURL(bool fMale, std::string_view location);  // empty: none
    static const Urls MaleUnderwearURLs, FemaleUnderwearURLs;
    static const Urls SkinDeepMaleUnderwearURLs, SkinDeepFemaleUnderwearURLs;
    static const Urls MaleNPCMarkerURLs, FemaleNPCMarkerURLs;  // "quest" and "help"
    static bool isVehicleURL(std::string_view url);
    static bool isNPCMarker(std::string_view url);

    // Beards are drawn for a head type: "beard002_001" is the second beard for the first head.
    static std::string getHeadType(std::string_view headURL);
    static std::string getBeardType(std::string_view beardURL);  // empty: for any head
    static std::string getBeardBaseURL(std::string_view beardURL);
    static std::string buildBeardURL(std::string_view beardURL, std::string_view headType);
    // The same thing in another colour.
    static bool isColorVariation(std::string_view url, std::string_view other);
};

}  // namespace zantalia
