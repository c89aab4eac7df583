#include "client/account/SaveRules.h"

#include <gtest/gtest.h>

namespace zantalia {
namespace {

std::string keyEnd(const SaveRules::Fault& fault) {
    return fault ? std::string(fault.key).substr(std::string("save_character.emailSignIn.").size()) : "";
}

TEST(SaveRulesTest, NamesAddressesAndPasswords) {
    const std::pair<const char*, const char*> names[] = {
        {"Jo", ""},
        {"Anna del Mar", ""},
        {"", "labelNameError"},
        {"J", "tooShort"},
        {"GuestStar", "guestName"},
        {"Anna Maria del Mar", "tooManyWords"},
        {"Bartholomewandson", "tooLong"}};
    for (const auto& [name, fault] : names) EXPECT_EQ(keyEnd(SaveRules::name(name)), fault) << name;
    EXPECT_FALSE(SaveRules::email("anna.m+z@mail.example.com"));
    EXPECT_EQ(keyEnd(SaveRules::email("anna@example")), "labelEmailError.invalid");

    const std::pair<const char*, const char*> passwords[] = {
        {"marmalade", ""},
        {"12345678", ""},
        {"", "labelPasswordError"},
        {"plums", "labelPasswordError.tooShort"},
        {"plums and damsons", "labelPasswordError.tooLong"},
        {"iamANNA1", "labelPasswordError.containsName"},
        {"PLUMS123", "labelPasswordError.allUppercase"}};
    for (const auto& [password, fault] : passwords) {
        EXPECT_EQ(keyEnd(SaveRules::password(password, password, "Anna")), fault) << password;
    }
    EXPECT_TRUE(SaveRules::password("marmalade", "marmelade", "Anna").fConfirmation);
}

}  // namespace
}  // namespace zantalia
