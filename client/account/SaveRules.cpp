#include "client/account/SaveRules.h"

#include <algorithm>

#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

#define FORM "save_character.emailSignIn."

SaveRules::Fault SaveRules::name(const std::string& name) {
    if (name.empty()) return {FORM "labelNameError"};
    if (lowerCase(name).starts_with("guest")) return {FORM "guestName"};
    if (std::count(name.begin(), name.end(), ' ') >= kMostWords) return {FORM "tooManyWords", kMostWords};
    if (int(name.size()) < kShortestPlayerName) return {FORM "tooShort", kShortestPlayerName};
    return int(name.size()) > kLongestPlayerName ? Fault{FORM "tooLong", kLongestPlayerName} : Fault();
}

SaveRules::Fault SaveRules::email(const std::string& email) {
    return HelperString::isEmailValid(email) ? Fault() : Fault{FORM "labelEmailError.invalid"};
}

// Two forms have these rules, each with its own words.
struct PasswordWords {
    const char *missing, *tooShort, *tooLong, *hasName, *noSmallLetter;
};

static SaveRules::Fault faultOf(const std::string& password, const std::string& name, const PasswordWords& words) {
    const int length = utf16Length(password);
    if (password.empty()) return {words.missing};
    if (length < kShortestPassword) return {words.tooShort, kShortestPassword};
    if (length > kLongestPassword) return {words.tooLong, kLongestPassword};
    if (!name.empty() && lowerCase(password).find(lowerCase(name)) != std::string::npos) return {words.hasName};
    const bool fNumber = HelperString::toNumber(HelperString::trim(password)).has_value();
    return password == upperCase(password) && !fNumber ? SaveRules::Fault{words.noSmallLetter} : SaveRules::Fault();
}

SaveRules::Fault SaveRules::password(const std::string& password, const std::string& confirmation,
                                     const std::string& name) {
    static constexpr PasswordWords kWords = {
        FORM "labelPasswordError", FORM "labelPasswordError.tooShort", FORM "labelPasswordError.tooLong",
        FORM "labelPasswordError.containsName", FORM "labelPasswordError.allUppercase"};
    if (const Fault fault = faultOf(password, name, kWords)) return fault;
    if (confirmation.empty()) return {FORM "labelPasswordConfirmError", 0, true};
    return password == confirmation ? Fault() : Fault{FORM "labelPasswordError.mustMatch", 0, true};
}

SaveRules::Fault SaveRules::newPassword(const std::string& password, const std::string& name) {
    static constexpr PasswordWords kWords = {
        "fx.login.password.enter_new", "fx.login.password.enter_longer", "fx.login.password.enter_shorter",
        "fx.login.password.invalid.name", "fx.login.password.invalid.uppercase"};
    return faultOf(password, name, kWords);
}

}  // namespace zantalia
