#pragma once
#include <optional>
#include <string>

#include "client/world/RoomRequest.h"
#include "runtime/Json.h"

namespace zantalia {

// Where a device begins the program anew in place of itself, the player goes on as who he was, and where he was, as he
// does with a phone that slept. The last program leaves word of it.
class GoesOn {
public:
    struct Last {
        RoomRequest room;
        bool fJustNow = false;  // he has hardly been away
    };

    static void begin(const std::string& word);  // as the last one left it
    // Who played. 0: he had signed out. None: the program begins for itself.
    static std::optional<int> player();
    // Once, if it was this player.
    static std::optional<Last> take();

    // As the program ends, or nobody looks at it any more; and once somebody does.
    static void putAside();
    static void takeBack();
    // What he was just about to say. Whoever shows that sets it before, and takes it.
    static inline runtime::Json line;
};

}  // namespace zantalia
