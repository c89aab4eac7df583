#include "client/account/SaveRules.h"

#include <algorithm>

#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/Utf.h"

namespace zantalia {

#define FORM "save_character.emailSignIn."

SaveRules::Fault SaveRules::name(const std::string& name) {
    if (name.empty()) return {FORM "labelNameError"};
    if (std::count(name.begin(), name.end(), ' ') > 2) return {FORM "tooManyWords"};
    if (name.size() < 2) return {FORM "tooShort"};
    return name.size() > 16 ? Fault{FORM "tooLong"} : Fault();
}

SaveRules::Fault SaveRules::email(const std::string& email) {
    return HelperString::isEmailValid(email) ? Fault() : Fault{FORM "labelEmailError.invalid"};
}

SaveRules::Fault SaveRules::password(const std::string& password, const std::string& confirmation,
                                     const std::string& name) {
    const int length = utf16Length(password);
    if (password.empty()) return {FORM "labelPasswordError"};
    if (length < 6) return {FORM "labelPasswordError.tooShort"};
    if (length > 16) return {FORM "labelPasswordError.tooLong"};
    if (!name.empty() && lowerCase(password).find(lowerCase(name)) != std::string::npos)
        return {FORM "labelPasswordError.containsName"};
    if (password == upperCase(password) && !HelperString::toNumber(HelperString::trim(password))) {
        return {FORM "labelPasswordError.allUppercase"};
    }
    if (confirmation.empty()) return {FORM "labelPasswordConfirmError", true};
    return password == confirmation ? Fault() : Fault{FORM "labelPasswordError.mustMatch", true};
}

}  // namespace zantalia
