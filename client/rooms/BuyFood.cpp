/*
 * Remembers what the present room says about its food menu and answers the menu's questions from
 * that, with a fallback for whatever the room leaves open. Reading a room's description sets only
 * the parts it names, so the others keep their old values until resetFoodRoom clears them all. The
 * state is one for the whole program.
 */
#include "client/rooms/BuyFood.h"

#include <algorithm>

#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/ui/Kmascot.h"

namespace zantalia {

using runtime::Xml;

// An unset list means the room has none of its own, which is not the same as an empty list: that
// one would be shown as it is.
struct FoodOfRoom {
    std::optional<BuyFood::Items> items;
    const Kmascot* mascot = nullptr;
    std::optional<LString> message;
};

// Built on first use, so it doesn't matter in which order the files' static objects are set up.
static FoodOfRoom& foodOfRoom() {
    static FoodOfRoom room;
    return room;
}

void BuyFood::setRgitemidFoodRoom(std::optional<Items> items) { foodOfRoom().items = std::move(items); }
void BuyFood::setKmascotRoom(const Kmascot* mascot) { foodOfRoom().mascot = mascot; }
void BuyFood::setStmessageRoom(std::optional<LString> message) { foodOfRoom().message = std::move(message); }
void BuyFood::resetFoodRoom() { foodOfRoom() = {}; }
static const PlayerReset::Entry kForgetFood(&BuyFood::resetFoodRoom);

// In Harrowfield a list kept under the room's name goes before the ids in the description. No ids
// at all give no list, and the caller then leaves the present one alone.
static std::optional<BuyFood::Items> foodIn(const Xml& room) {
    const bool fClub = Kenv::current() == Kenv::Harrowfield;
    if (const auto* own = fClub ? GiftConstantsHF::getFoodOfRoom(room["name"]) : nullptr) return *own;
    BuyFood::Items items;
    for (const Xml& item : room.select("FoodCharms/item")) items.push_back(item.integer("id"));
    if (items.empty()) return {};
    if (Kenv::current() == Kenv::QuessexCasino) GiftConstantsQV::replaceAdultFood(items);
    return items;
}

static const Kmascot* mascotIn(const Xml& room) {
    const std::vector<Xml> wanted = room.select("FoodCharms/mascot");
    if (wanted.empty()) return nullptr;
    const auto isMeant = [&](const Kmascot* mascot) {
        return std::any_of(
            wanted.begin(), wanted.end(), [&](const Xml& one) { return one["url"] == mascot->getFilename(); });
    };
    // Searches from the back, so when several mascots match, the last in rg wins, whatever their
    // order in the description.
    const auto found = std::find_if(Kmascot::rg.rbegin(), Kmascot::rg.rend(), isMeant);
    if (found != Kmascot::rg.rend()) return *found;
    std::string urls;
    for (const Xml& one : wanted) urls += one["url"];
    Output::warn("Food dialog mascot initialized in room xml but url does not match any current kmascot: " + urls);
    // An unknown address still gives a mascot, the last one; rg must not be empty here.
    return Kmascot::rg.back();
}

void BuyFood::readFromXML(const Xml& room) {
    if (auto items = foodIn(room)) setRgitemidFoodRoom(std::move(items));
    if (const Kmascot* mascot = mascotIn(room)) setKmascotRoom(mascot);
    // With several labels the last one stays.
    for (const Xml& label : room.select("FoodCharms/label")) setStmessageRoom(LString(label["key"]));
}

BuyFood::Items BuyFood::rgitemidToShow() {
    // Set before the list is chosen, so it holds for a room's own food as well.
    if (Kenv::current() == Kenv::QuessexCasino) GiftConstantsQV::fPlain = true;
    if (foodOfRoom().items) return *foodOfRoom().items;
    const Player* me = Pcache::playerMe();
    // Before the player is known, the charms of the party set None are offered.
    return (me ? *me->kpartysetInCondo : Kpartyset::None).rgitemidCharm();
}
const Kmascot& BuyFood::kmascotToShow() { return foodOfRoom().mascot ? *foodOfRoom().mascot : Kmascot::style4; }
LString BuyFood::stmessage() { return foodOfRoom().message.value_or(LString("buy_food_charms.message")); }
bool BuyFood::fHighlightPartyCharms() { return !foodOfRoom().items; }

}  // namespace zantalia
