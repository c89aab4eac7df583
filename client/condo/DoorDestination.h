#pragma once
#include <array>
#include <optional>
#include <string>

#include "client/core/localization/LString.h"

namespace zantalia {

// Where a door leads, and the number by which its piece of furniture remembers it.
struct DoorDestination {
    static constexpr int kCondo = 1001;
    static constexpr std::array kDoorIslands = {103, 106, 122, 134, 111, 147, 154, 162};

    explicit DoorDestination(int placeid = 0, int ownerid = 0) : placeid(placeid), ownerid(ownerid) {}
    static DoorDestination fromState(int state);
    int toState() const;

    bool isOwnerNeeded() const { return placeid == kCondo && !ownerid; }
    bool isRoomInCurrentCondo() const;
    // None: it leads nowhere, or the name is not known yet.
    std::optional<FString> getDisplayName() const;
    std::string getLink() const;  // empty: nowhere

    int placeid;
    int ownerid;
};

}  // namespace zantalia
