#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "client/chat/ChatFormat.h"

namespace zantalia {

// What the program knows of inhabitants before it meets them (NpcTable.def).
class NpcProperties {
public:
    // The local world reads in content/inhabitants.json who they are.
    static constexpr int kLamplighter = 97001;  // receives newcomers
    static constexpr int kPostman = 97004;

    static std::string getName(int userid);  // empty when there is no such inhabitant
    static bool isInhabitant(int userid);    // on duty or not
    static int getUserID(std::string_view name);
    static bool isQuestGiver(int userid);
    // How his words look; none: like everybody's.
    static std::optional<ChatFormat> getChatFormat(int userid);
};

}  // namespace zantalia
