#pragma once
#include "client/model/CrewRanks.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class Friend;

// What members of a crew do with each other, with the questions and refusals that belong to it.
class HelperCrews {
public:
    // Asks first. Calls back once the server has answered.
    static void bootMember(int userid, const std::string& name, Callback<void(int userid, Kserror)> function);
    // Opens the box for a member's rank. Calls back with each new one.
    static void changeRank(const Friend& member, Callback<void(int rank)> function);
    // The player's rank doesn't let him do that any more.
    static void tellNoRight(runtime::DisplayObject& owner);
};

}  // namespace zantalia
