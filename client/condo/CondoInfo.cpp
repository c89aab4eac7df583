#include "client/condo/CondoInfo.h"

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/rooms/Room.h"

namespace zantalia {

namespace {

std::uint32_t s_owner = 0;
CondoRoomInfo* s_current = nullptr;
bool s_canEdit = false;
std::vector<int> s_owned{0}, s_forSale;

bool fHas(const std::vector<int>& rooms, int index) { return std::ranges::find(rooms, index) != rooms.end(); }

int ofRoom(int index, int CondoRoomInfo::* field) {
    const CondoRoomInfo* room = CondoRoomInfo::getRoomByIndex(index);
    return room ? room->*field : 0;
}

}  // namespace

void CondoInfo::init(const Room& room) { init(std::uint32_t(room.getOwner()), room.getURL()); }

void CondoInfo::init(std::uint32_t owner, const std::string& url) {
    resetPlayerCounts();
    s_owned = {0};
    s_forSale.clear();
    s_canEdit = false;
    s_owner = owner;
    setCurrentRoom(url);
}

int CondoInfo::ownerID() { return int(s_owner); }
Player* CondoInfo::getOwner() { return s_owner ? Pcache::getPlayer(ownerID()) : nullptr; }
bool CondoInfo::isMyCondo() { return ownerID() == Interface::userID(); }
bool CondoInfo::isClubhouse() {
    const Player* owner = getOwner();
    return owner && owner->isCrew();
}
bool CondoInfo::isMyClubhouse() {
    const Player* me = Pcache::playerMe();
    return me && ownerID() == me->crewID;
}

int CondoInfo::getCurrentRoom() { return s_owner && s_current ? s_current->index : 0; }
int CondoInfo::getType() { return s_current ? s_current->type : 0; }
bool CondoInfo::isGarden() { return s_current == &CondoRoomInfo::kGarden; }
bool CondoInfo::isHome() {
    return s_current == &CondoRoomInfo::kStandardLivingRoom || s_current == &CondoRoomInfo::kMondoLivingRoom;
}
void CondoInfo::setCurrentRoom(const std::string& url) { s_current = CondoRoomInfo::getRoomByURL(url); }
bool CondoInfo::canEdit() { return s_canEdit; }
void CondoInfo::enableEdit(bool fEnable) { s_canEdit = fEnable; }

std::vector<int> CondoInfo::getRooms() { return isClubhouse() ? std::vector<int>{0} : s_owned; }

// In Zantalia everybody has a garden.
void CondoInfo::updateRoomsOwned() {
    const Player* owner = getOwner();
    if (!owner) return;
    const auto garden = std::uint32_t(CondoRoomInfo::kGarden.bit);
    auto bits = std::uint32_t(owner->condoType);
    bits = !isClubhouse() && Kworld::current().fZantalia() ? bits | garden : bits & ~garden;
    s_owned.clear();
    for (std::uint32_t bit = 1; bit; bit <<= 1) {
        const CondoRoomInfo* room = bits & bit ? CondoRoomInfo::getRoomByBit(int(bit)) : nullptr;
        if (room) s_owned.push_back(room->index);
    }
}

void CondoInfo::addRoom(int index) { s_owned.push_back(index); }
const std::vector<int>& CondoInfo::getRoomsForSale() { return s_forSale; }

void CondoInfo::addRoomForSale(int itemid, const std::string&, int price) {
    CondoRoomInfo* room = CondoRoomInfo::getRoomByID(itemid);
    if (!room || fHas(s_owned, room->index)) return;
    room->priceInGems = price;
    s_forSale.push_back(room->index);
}

void CondoInfo::addRoomByItemID(int itemid) {
    CondoRoomInfo* room = CondoRoomInfo::getRoomByID(itemid);
    if (!room) return;
    if (!fHas(s_owned, room->index)) s_owned.push_back(room->index);
    room->priceInGems = 0;
    if (Player* owner = getOwner()) owner->condoType |= room->bit;
}

std::optional<std::string> CondoInfo::getRoomURL(int index) {
    const CondoRoomInfo* room = CondoRoomInfo::getRoomByIndex(index);
    const Player* owner = getOwner();
    if (index == 0 && owner && owner->condoType & CondoRoomInfo::kMondoLivingRoom.bit) {
        room = &CondoRoomInfo::kMondoLivingRoom;
    }
    return room ? std::optional(std::string(room->url)) : std::nullopt;
}

std::optional<FString> CondoInfo::getRoomName(int index) {
    const CondoRoomInfo* room = CondoRoomInfo::getRoomByIndex(index);
    return room ? std::optional(room->getName()) : std::nullopt;
}

int CondoInfo::getRoomBuyPrice(int index) { return ofRoom(index, &CondoRoomInfo::priceInGems); }
int CondoInfo::getRoomPlaceID(int index) { return ofRoom(index, &CondoRoomInfo::placeid); }
int CondoInfo::getRoomItemID(int index) { return ofRoom(index, &CondoRoomInfo::itemid); }

// People in the large living room count for the row that the number finds.
void CondoInfo::setNumPlayers(int placeid, int count) {
    CondoRoomInfo* room = CondoRoomInfo::getRoomByPlaceID(placeid);
    if (!room) return;
    room->numPlayers = count;
    CondoRoomInfo::getRoomByIndex(room->index)->numPlayers = count;
}
int CondoInfo::getNumPlayers(int index) { return ofRoom(index, &CondoRoomInfo::numPlayers); }
void CondoInfo::resetPlayerCounts() {
    for (int index : s_owned) CondoRoomInfo::getRoomByIndex(index)->numPlayers = 0;
}

}  // namespace zantalia
