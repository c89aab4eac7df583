#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/localization/LString.h"

namespace zantalia {

// Countries by their two-letter code, and some flags of the world's own. Countries.def holds the table.
class CountryData {
public:
    static std::string get3CharCode(std::string_view code);  // "ZTF" for an empty one
    static int getIntCode(std::string_view code);            // 3 for an empty one
    static bool isValidCode(std::string_view code);
    static LString getName(std::string_view code);
    static std::string getCodeForInt(int intcode);
    static std::string zeroPad(int number, int width);

    static std::vector<std::string> getAlphaCountryCodes();  // as choosers show them
    static std::vector<std::string> getOlympicCountryCodes();
    // The three items of a country's outfit.
    static std::array<int, 3> getOlympicItemIDs(std::string_view countryCode, bool fMale);

    static std::string getFlagURL(std::string_view countrycode);
    static std::string getLanguageFlagURL(std::string_view languageCode);
};

}  // namespace zantalia
