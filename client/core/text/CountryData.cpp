/*
 * Answers questions about countries from one constant table, which is searched row by row.
 * findCountry gives null for an unknown code; callers then either throw through countryOr or fall
 * back to the ZTF row. The lists of codes for choosers and outfits are separate strings, split at
 * each call and not checked against the table. Flag addresses are built from the code alone,
 * without a look at the table.
 */
#include "client/core/text/CountryData.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Version.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"

namespace zantalia {

namespace {

// The views point to string literals, so a row owns nothing and stays valid for the whole run.
struct Country {
    std::string_view code, threeLetters;
    int number;
    std::string_view nameWord;
};

// The macro puts quotes around the codes and the name word, so Countries.def lists them bare.
constexpr Country countries[] = {
#define COUNTRY(code, threeLetters, number, nameWord) {#code, #threeLetters, number, #nameWord},
#include "client/core/text/Countries.def"
#undef COUNTRY
};

// The order is the one shown, with US ahead of the alphabet. The pieces join into one string, so
// each line but the last must end in a space, or two codes would run together.
constexpr char kChooserOrder[] =
    "US AF AL DZ AS AD AO AI AQ AG AR AM AW AU AT AZ BS BH BD BB BY BE BZ BJ BM BT BO BA BW BR IO VG BN BG BF "
    "BI KH CM CA CV KY CF TD CL CN CX CC CO KM CD CG CK CR CI CU CY CZ DK DJ DM DO TL EC EG SV GQ ER EE ET FO "
    "FK FJ FI FR GF PF TF GA GM GE DE GH GI GR GL GD GP GU GT GN GW GY HT VA HN HK HR HU IS IN ID IR IQ IE IL "
    "IT JM JP JO KZ KE KI KP KR KW KG LA LV LB LS LR LY LI LT LU MO MK MG MW MY MV ML MT MH MQ MR MU YT MX FM "
    "MD MC MN ME MS MA MZ MM NA NR NP NL AN NZ NI NE NG NU NF MP NO OM PK PW PS PA PG PY PE PH PN PL PT PR QA "
    "RE RO RU RW WS SM ST SA SN RS CS SC SL SG SK SI SB SO ZA GS ES LK SH KN LC PM VC SD SR SZ SE CH SY TW TJ "
    "TZ TH TG TK TO TT TN TR TM TC TV VI UG UA AE GB UY UZ VU VE VN WF EH YE ZM ZW";
constexpr char kOutfitOrder[] =
    "US AB AF AL DZ AD AO AG AR AM AU AT AZ BS BH BD BB BY BE BZ BJ BT BO BA BW BR BN BG BF BI KH CM CA CV CF "
    "TD CL CN CO CD CG CR CK CI HR CU CY CZ DK DJ DM DO TL EC EG SV GQ ER EE ET FJ FI FR GA GE DE GH GR GD GT "
    "GN GW GY HT HN HU IS IN ID IR IQ IE IL IT JM JP JO KA KZ KE KI KP KR XK KW KG LA LV LB LS LR LY LI LT LU "
    "MK MG MW MY MV ML MT MH MU MR MX FM MD MC MN ME MA MZ MM NA NR NL NZ NI NE NG NU NC NO OM PK PS PW PA PG "
    "PY PE PH PL PT QA RO RU RW KN LC VC SW SB WS SM ST SA SN RS SC SL SG SK SI SO SX ZA OS SS ES LK SD SR SE "
    "CH SY TW TJ TZ TG TO TA TT TN TR TM TV UG UA AE GB UY UZ VU VE VN YE ZM ZW";
// The position of a code decides its item numbers in getOlympicItemIDs. Inserting, removing or
// moving a code shifts the items of those after it.
constexpr char kOutfitItemOrder[] =
    "AB AF AL DZ AD AO AG AR AM AU AT AZ BH BD BB BY BE BZ BJ BT BO BA BW BR BN BG BF BI KH CM CA CV TD CL CO "
    "CR CI HR CU CY DK DJ DM TL EC EG SV GQ ER EE ET FJ FI FR GA GE DE GH GD GT GN GW GY HT HN HU IS IN ID IR "
    "IQ IE IL IT JM JP JO KA KZ KE KI XK KW KG LA LV LS LR LY LI LT LU MK MG MW MY MV ML MT MU MR MX MD MC MN "
    "ME MA MZ MM GR LB NA NR NZ NE NG NU KP NO OM PK PS PW PA PG PY PE PL PT QA RO RU RW KN LC VC WS SM ST SA "
    "SN RS SC SL SG SK SI SO SX ZA KR OS SS ES LK SD SR SE SY TJ TZ BS CF CK DO FM MH NL CN PH CG SW SB NC AE "
    "GB TG TO TA TT TN TR TM TV UG UA US UY UZ VU VE VN YE ZM ZW NI CD TW CZ CH";

// Ignores case. The pointer leads into the constant table and may be kept.
const Country* findCountry(std::string_view code) {
    std::string upper = upperCase(code);
    for (const Country& country : countries) {
        if (country.code == upper) return &country;
    }
    return nullptr;
}

// The fallback stands in for an empty code only; an unknown one throws.
const Country& countryOr(std::string_view code, std::string_view fallback) {
    const Country* country = findCountry(code.empty() ? fallback : code);
    if (!country) throw std::invalid_argument("Unknown country code " + std::string(code));
    return *country;
}

}  // namespace

std::string CountryData::get3CharCode(std::string_view code) {
    return std::string(countryOr(code, "ZTF").threeLetters);
}

int CountryData::getIntCode(std::string_view code) { return countryOr(code, "ZTF").number; }

bool CountryData::isValidCode(std::string_view code) { return findCountry(code); }

LString CountryData::getName(std::string_view code) {
    const Country* country = findCountry(code);
    // An unknown code is named like ZTF instead of throwing. The fallback is read without a check,
    // so the table must keep its ZTF row.
    return LS("profile.country." + std::string((country ? country : findCountry("ZTF"))->nameWord));
}

std::string CountryData::getCodeForInt(int intcode) {
    for (const Country& country : countries) {
        // Negative numbers match no row, and of rows with the same number the first wins.
        if (country.number == intcode && intcode >= 0) return std::string(country.code);
    }
    return "ZTF";
}

std::string CountryData::zeroPad(int number, int width) { return HelperString::padLeft(number, width); }

std::vector<std::string> CountryData::getAlphaCountryCodes() { return HelperString::split(kChooserOrder, ' '); }

std::vector<std::string> CountryData::getOlympicCountryCodes() { return HelperString::split(kOutfitOrder, ' '); }

std::array<int, 3> CountryData::getOlympicItemIDs(std::string_view countryCode, bool fMale) {
    std::vector<std::string> codes = HelperString::split(kOutfitItemOrder, ' ');
    // Compares exactly, unlike findCountry: a lower-case code throws.
    auto found = std::find(codes.begin(), codes.end(), countryCode);
    if (found == codes.end()) throw std::invalid_argument("Invalid country code");
    // Six numbers per country, three male and then three female. AB, at position 0, has 2038175 to
    // 2038177 for men and 2038178 to 2038180 for women; AF starts at 2038181.
    int base = 2038175 + 6 * int(found - codes.begin());
    // These three have fixed numbers whatever their position, yet must stay in the list to get
    // past the check above. CZ for women gives 2039717 to 2039719.
    if (countryCode == "TW") base = 2039720;
    if (countryCode == "CZ") base = 2039714;
    if (countryCode == "CH") base = 2039708;
    if (!fMale) base += 3;
    return {base, base + 1, base + 2};
}

std::string CountryData::getFlagURL(std::string_view countrycode) {
    std::string code(countrycode);
    // In two environments QVW shows another flag. The new code is also in the list below, so it
    // still gets ".svg".
    if (code == "QVW" && Kenv::current() == Kenv::Bexmoor) code = "BXF";
    if (code == "QVW" && Kenv::current() == Kenv::QuessexCasino) code = "Quessex";
    bool fMovie = false;
    // The comparison is exact, so a code in lower case would get ".png".
    for (std::string_view movie : {"ZTF", "QUOR", "NIM", "HXR", "QVW", "ORH", "TLM", "BXF", "Quessex", "PBL"}) {
        fMovie = fMovie || code == movie;
    }
    return Interface::imagePathOffset() + "i/t/web2/flags2/" + code + (fMovie ? ".svg" : ".png") +
           "?v=" + Version::getVersion();
}

std::string CountryData::getLanguageFlagURL(std::string_view languageCode) {
    std::string code = lowerCase(languageCode);
    // Languages whose flag has another code than their own. Others are taken as a country code:
    // "de" leads to DE, while "pt" leads to BR.
    for (auto [language, country] : {std::pair("en", "US"), {"pt", "BR"}, {"el", "GR"}, {"xx", "ZTF"}}) {
        if (code == language) return getFlagURL(country);
    }
    return getFlagURL(upperCase(code));
}

}  // namespace zantalia
