#include "client/account/SaveRules.h"

#include <algorithm>

#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/Utf.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

#define FORM "save_character.emailSignIn."

SaveRules::Fault SaveRules::name(const std::string& name) {
    if (name.empty()) return {FORM "labelNameError"};
    if (std::count(name.begin(), name.end(), ' ') > 2) return {FORM "tooManyWords"};
    if (name.size() < 2) return {FORM "tooShort"};
    return int(name.size()) > kLongestPlayerName ? Fault{FORM "tooLong"} : Fault();
}

SaveRules::Fault SaveRules::email(const std::string& email) {
    return HelperString::isEmailValid(email) ? Fault() : Fault{FORM "labelEmailError.invalid"};
}

// Two forms have these rules, each with its own words.
enum class PasswordFault { None, Missing, TooShort, TooLong, HasName, NoSmallLetter };

static PasswordFault faultOf(const std::string& password, const std::string& name) {
    const int length = utf16Length(password);
    if (password.empty()) return PasswordFault::Missing;
    if (length < 6) return PasswordFault::TooShort;
    if (length > 16) return PasswordFault::TooLong;
    if (!name.empty() && lowerCase(password).find(lowerCase(name)) != std::string::npos) return PasswordFault::HasName;
    const bool fNumber = HelperString::toNumber(HelperString::trim(password)).has_value();
    return password == upperCase(password) && !fNumber ? PasswordFault::NoSmallLetter : PasswordFault::None;
}

SaveRules::Fault SaveRules::password(const std::string& password, const std::string& confirmation,
                                     const std::string& name) {
    static constexpr const char* kWords[] = {nullptr,
                                             FORM "labelPasswordError",
                                             FORM "labelPasswordError.tooShort",
                                             FORM "labelPasswordError.tooLong",
                                             FORM "labelPasswordError.containsName",
                                             FORM "labelPasswordError.allUppercase"};
    if (const char* key = kWords[int(faultOf(password, name))]) return {key};
    if (confirmation.empty()) return {FORM "labelPasswordConfirmError", true};
    return password == confirmation ? Fault() : Fault{FORM "labelPasswordError.mustMatch", true};
}

const char* SaveRules::newPassword(const std::string& password, const std::string& name) {
    static constexpr const char* kWords[] = {nullptr,
                                             "fx.login.password.enter_new",
                                             "fx.login.password.enter_longer",
                                             "fx.login.password.enter_shorter",
                                             "fx.login.password.invalid.name",
                                             "fx.login.password.invalid.uppercase"};
    return kWords[int(faultOf(password, name))];
}

}  // namespace zantalia
