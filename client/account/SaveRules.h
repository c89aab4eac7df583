#pragma once
#include <string>
#include <string_view>

#include "client/protocol/Kserror.h"

namespace zantalia {

// What a guest's name, address and password must be like before he can be saved. The server looks at the name again.
struct SaveRules {
    struct Fault {
        const char* key = nullptr;  // of the text that says it
        bool fConfirmation = false;
        explicit operator bool() const { return key; }
    };
    static Fault name(const std::string& name);
    static Fault email(const std::string& email);
    // The key of the text that says what is wrong with it, or none.
    static const char* newPassword(const std::string& password, const std::string& name);
    static Fault password(const std::string& password, const std::string& confirmation, const std::string& name);
};

}  // namespace zantalia
