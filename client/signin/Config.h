#pragma once
#include <string>

#include "client/core/helpers/NamedValues.h"

namespace zantalia {

// config.xml in app storage: which server, which device, what was shown last.
class Config {
public:
    // The player's file, the shipped one where it is missing or broken.
    static Config load();
    void save() const;

    std::string server;  // name of the chosen one
    std::string url;     // its mobile server, used as it stands
    std::string env = "home";
    std::string lastMessage;  // id of the last message shown
    std::string storeName, storeUrl;
    std::string device = "android";
    NamedValues parameters;  // passed on as launch parameters

private:
    bool read(const std::string& text);
    std::string text_;
};

}  // namespace zantalia
