#pragma once
#include <optional>

#include "client/core/localization/LString.h"
#include "client/model/GiftConstantsQV.h"
#include "runtime/Xml.h"

namespace zantalia {

class Kmascot;

// What the food menu of the casino world offers where the player is: the room's own, that of a home's party set, or
// the usual.
class BuyFood {
public:
    using Items = GiftConstantsQV::Items;

    static void setRgitemidFoodRoom(std::optional<Items> items);
    static void setKmascotRoom(const Kmascot* mascot);
    static void setStmessageRoom(std::optional<LString> message);
    // The root of a room's description: its name and its FoodCharms.
    static void readFromXML(const runtime::Xml& room);
    static void resetFoodRoom();  // the player leaves

    static Items rgitemidToShow();
    static const Kmascot& kmascotToShow();
    static LString stmessage();
    static bool fHighlightPartyCharms();  // the list is not the room's own
};

}  // namespace zantalia
