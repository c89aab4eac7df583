#pragma once
#include <map>
#include <string>
#include <string_view>

#include "client/boot/Kworld.h"
#include "runtime/Xml.h"

namespace zantalia {

// The world's settings file: the default room, what activities earn, animations of the avatars, and texts.
class WorldSettings {
public:
    static constexpr int worldWidth_ = 990, worldHeight_ = 658;
    static constexpr std::string_view kFirstRoom = Kworld::kFirstRoom;
    static constexpr std::string_view defaultWrapper_ = "gamewrappers/generic";
    // The file's, if it names one.
    static inline std::string defaultRoom_{kFirstRoom};

    explicit WorldSettings(const runtime::Xml& root);

    // Of the children of the element "world". The root itself without a name.
    runtime::Xml getElement(std::string_view name = {}) const;
    std::vector<runtime::Xml> getElementList(std::string_view name) const;
    bool doesElementExist(std::string_view name) const;
    std::string getString(std::string_view name) const;  // "" when there is none
    int getActivityVesk(std::string_view activity) const;

private:
    runtime::Xml root_;
    std::map<std::string, int, std::less<>> points_;
};

}  // namespace zantalia
