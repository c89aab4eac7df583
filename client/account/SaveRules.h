#pragma once
#include <string>
#include <string_view>

#include "client/protocol/Kserror.h"

namespace zantalia {

// What a guest's name, address and password must be like before he can be saved. The server looks at the name again.
struct SaveRules {
    static constexpr int kMostWords = 3;    // of a name
    static constexpr int kAdult = 18;       // years old, for Dazmora, and to play for coins
    static constexpr int kChildBelow = 13;  // who is younger is saved as a child
    struct Fault {
        const char* key = nullptr;  // of the text that says it
        int limit = 0;              // that the text names
        bool fConfirmation = false;
        explicit operator bool() const { return key; }
    };
    static Fault name(const std::string& name);
    static Fault email(const std::string& email);
    // For an account that exists already; that form has its own words.
    static Fault newPassword(const std::string& password, const std::string& name);
    static Fault password(const std::string& password, const std::string& confirmation, const std::string& name);
};

}  // namespace zantalia
