#include "client/condo/CondoTownMessageHandler.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/core/helpers/HelperString.h"
#include "client/diag/Output.h"
#include "client/model/RoomMessages.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

static constexpr std::string_view kReleaseSlot = "releaseSlot ", kDisableSlot = "disableSlot ",
                                  kEnableSlot = "enableSlot", kFurnitureUpdate = "furniture-update",
                                  kReload = "updateFurniture";

CondoTownMessageHandler::CondoTownMessageHandler(Condo& condo, Ref<WorldClientInterface> world)
    : m_condo(&condo), m_world(std::move(world)) {
    m_world->listen(WorldEvent::RECEIVED_MESSAGE, this, &CondoTownMessageHandler::onMessage);
}

void CondoTownMessageHandler::close() {
    m_world->removeEventListener(WorldEvent::RECEIVED_MESSAGE, {this, &CondoTownMessageHandler::onMessage});
    m_condo = nullptr;
}

void CondoTownMessageHandler::onMessage(WorldEvent& event) {
    if (event.getMessage()) receivedMessage(*event.getMessage());
}

void CondoTownMessageHandler::receivedMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (!m_condo) return;
    if (kind == MsgTag::kTagMessageTownStatus) m_world->ask(*Message::makeMessage(MsgTag::kTagMessageGetSlots));
    if (kind == MsgTag::kTagMessageGetSlots) receivedSlots(readRecord<SlotList>(message).slots);
    if (kind == MsgTag::kTagMessageSlotChange) receivedSlotChange(readRecord<SlotChange>(message));
    if (kind == MsgTag::kTagMessageEcho) receivedEcho(readRecord<FurnitureEcho>(message));
    if (kind == MsgTag::kTagMessageChat) receivedChat(readRecord<RoomChat>(message));
}

// --- seats ---

bool CondoTownMessageHandler::isMine(int slot) const {
    const auto mine = m_slots.getSlotsOwned(m_condo->getUserID());
    return std::ranges::find(mine, slot) != mine.end();
}

void CondoTownMessageHandler::sendSlotChange(std::int32_t user, int slot, bool fTake) {
    if (!m_pending.insert(slot).second) return Output::trace("already sent slot change");
    if (!m_world->answer(MsgTag::kTagMessageSlotChange, SlotChange{slot, user, fTake}, fTake)) m_pending.erase(slot);
}

bool CondoTownMessageHandler::requestSlot(std::int32_t user, int slot) {
    if (user != m_condo->getUserID()) {
        throw std::logic_error("requesting slot for another user? " + std::to_string(user));
    }
    if (!m_slots.isSlotAvailable(slot)) return false;
    sendSlotChange(user, slot, true);
    return true;
}

void CondoTownMessageHandler::releaseSlot(int slot) {
    if (isMine(slot)) return sendSlotChange(m_condo->getUserID(), slot, false);
    sendEcho(m_condo->getUserID(), std::string(kReleaseSlot) + std::to_string(slot));
}

void CondoTownMessageHandler::releaseSlotForUser(std::int32_t user, bool fOnlyTaken) {
    for (int slot : m_slots.getSlotsOwned(user)) {
        if (!fOnlyTaken || m_slots.isSlotTaken(slot)) sendSlotChange(user, slot, false);
    }
}

void CondoTownMessageHandler::disableSlot(std::int32_t user, int slot) {
    const bool fMine = isMine(slot);
    m_slots.disableSlot(slot);
    m_disabled.insert(slot);
    sendEcho(user, std::string(kDisableSlot) + std::to_string(slot));
    if (fMine) sendSlotChange(m_condo->getUserID(), slot, false);
}

void CondoTownMessageHandler::enableSlot(int slot) {
    m_slots.enableSlot(slot);
    if (m_disabled.erase(slot)) {
        sendEcho(m_condo->getUserID(), std::string(kEnableSlot) + " " + std::to_string(slot));
    }
}

void CondoTownMessageHandler::enableSlotsOf(std::int32_t user) {
    std::erase_if(m_disabledBy, [&](const auto& disabled) {
        if (disabled.second == user) m_slots.enableSlot(disabled.first);
        return disabled.second == user;
    });
}

bool CondoTownMessageHandler::takeSlot(int slot, std::int32_t user) {
    if (m_slots.getSlotOwner(slot) != user) {
        throw std::logic_error("attempt to take slot not owned " + std::to_string(user));
    }
    if (m_slots.isSlotTaken(slot)) return false;
    m_slots.takeSlot(slot, user);
    return true;
}

void CondoTownMessageHandler::receivedSlotChange(const SlotChange& change) {
    const bool fTaken = change.fTaken.value_or(false);
    m_pending.erase(change.slot);
    m_slots.releaseSlot(change.slot);
    if (fTaken) m_slots.reserveSlot(change.slot, change.userid);
    m_condo->updateSlot(change.userid, change.slot, fTaken);
}

void CondoTownMessageHandler::receivedSlots(const std::vector<UserStatus>& list) {
    int lost = -1;
    m_pending.clear();  // their answers won't come any more
    m_slots.setSlotCount(int(list.size()));
    for (int slot = 0; slot < int(list.size()); ++slot) {
        const auto& [user, fOccupied] = list[std::size_t(slot)];
        if (fOccupied && !m_slots.isEnabled(slot)) {  // its seat is being moved
            if (user == m_condo->getUserID()) sendSlotChange(user, slot, false);
            m_slots.releaseSlot(slot);
        } else if (fOccupied && !m_slots.isSlotTaken(slot)) {
            // He himself goes there first, or he would get up from it with his first step.
            user == m_condo->getUserID() ? m_slots.reserveSlot(slot, user) : m_slots.setSlot(slot, user, true);
            m_condo->updateSlot(user, slot, true);
        } else if (!fOccupied && !m_slots.isSlotAvailable(slot)) {
            if (isMine(slot)) lost = slot;
            m_slots.releaseSlot(slot);
            m_condo->updateSlot(m_slots.getSlotOwner(slot), slot, false);
        }
    }
    if (lost >= 0) requestSlot(m_condo->getUserID(), lost);  // the server had forgotten him with the connection
}

// --- echoes ---

void CondoTownMessageHandler::sendEcho(std::int32_t user, const std::string& text) {
    m_world->keep(MsgTag::kTagMessageEcho, Echo{user, text});
}

void CondoTownMessageHandler::broadcastFurnitureUpdate(
    std::int32_t owner, const std::vector<Ref<FurnitureItem>>& items) {
    FurnitureEcho echo{m_condo->getUserID(), owner, std::string(kFurnitureUpdate)};
    for (const Ref<FurnitureItem>& item : items) {
        echo.items.push_back(item->toRecord());
        m_movedByOthers.erase(item->m_rank);
    }
    m_world->keep(MsgTag::kTagMessageEcho, echo);
}

// All hear of all moves in one order. His own shows already, unless somebody else's has come in between.
void CondoTownMessageHandler::receivedFurnitureUpdate(const FurnitureEcho& echo) {
    if (echo.owner != CondoInfo::ownerID()) return;
    std::vector<Ref<FurnitureItem>> items;
    for (const FurnitureRecord& record : echo.items) {
        if (echo.userid != m_condo->getUserID()) m_movedByOthers.insert(record.m_rank);
        if (m_movedByOthers.contains(record.m_rank)) items.push_back(FurnitureItem::fromRecord(record));
    }
    if (!items.empty()) m_condo->onReceivedFurnitureUpdate(items);
}

void CondoTownMessageHandler::receivedEcho(const FurnitureEcho& echo) {
    const std::string& text = echo.text;
    if (echo.userid == m_condo->getUserID() && text != kFurnitureUpdate) return;
    const auto slotAfter = [&](std::size_t length) {
        return int(HelperString::toWholeNumber(text.substr(std::min(length, text.size()))).value_or(0));
    };
    if (text == kFurnitureUpdate) {
        receivedFurnitureUpdate(echo);
    } else if (text.starts_with(kReleaseSlot) || text.starts_with(kDisableSlot)) {
        const int slot = slotAfter(kReleaseSlot.size());
        if (isMine(slot)) sendSlotChange(m_condo->getUserID(), slot, false);
        if (!text.starts_with(kDisableSlot)) return;
        m_slots.disableSlot(slot);
        m_disabledBy[slot] = echo.userid;
    } else if (text.starts_with(kEnableSlot)) {
        const int slot = slotAfter(kEnableSlot.size() + 1);
        m_slots.enableSlot(slot);
        m_disabledBy.erase(slot);
    } else if (text == kReload) {
        m_condo->onHomeChanged();
    }
}

// --- for developers ---

void CondoTownMessageHandler::receivedChat(const RoomChat& chat) {
    const bool fMay = m_world->isFutureEnabled() || Interface::hostPathOffset().find("playtest") != std::string::npos;
    if (chat.userid != m_condo->getUserID() || !fMay) return;
    const std::string& text = chat.text;
    static constexpr std::string_view kPlaceAll = "place-all";
    static constexpr std::string_view kHatch = "hatch-";
    if (text.starts_with(kHatch) && m_condo->getGarden()) m_condo->getGarden()->doCheat(text.substr(kHatch.size()));
    if (text == "condo-edit") {
        m_condo->enableEdit(true);
    } else if (text == kPlaceAll) {
        m_condo->placeAllItemsInRoom();
    } else if (text.starts_with(kPlaceAll)) {
        std::vector<std::string> parts = HelperString::split(text.substr(kPlaceAll.size() + 1), ',');
        parts.resize(3);
        const auto part = [&](std::size_t i) { return HelperString::toNumber(parts[i]).value_or(0); };
        m_condo->placeAllItemsInRoom(Position(part(0), part(1), part(2)));
    }
}

}  // namespace zantalia
