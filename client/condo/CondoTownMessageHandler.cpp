#include "client/condo/CondoTownMessageHandler.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/model/RoomMessages.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

static constexpr std::string_view kReleaseSlot = "releaseSlot ", kDisableSlot = "disableSlot ",
                                  kEnableSlot = "enableSlot", kFurnitureUpdate = "furniture-update",
                                  kReload = "updateFurniture";

CondoTownMessageHandler::CondoTownMessageHandler(Condo& condo, Ref<WorldClientInterface> world)
    : condo_(&condo), world_(std::move(world)) {
    world_->listen(WorldEvent::RECEIVED_MESSAGE, this, &CondoTownMessageHandler::onMessage);
}

void CondoTownMessageHandler::close() {
    world_->removeEventListener(WorldEvent::RECEIVED_MESSAGE, {this, &CondoTownMessageHandler::onMessage});
    condo_ = nullptr;
}

void CondoTownMessageHandler::onMessage(WorldEvent& event) {
    if (event.getMessage()) receivedMessage(*event.getMessage());
}

void CondoTownMessageHandler::receivedMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (!condo_) return;
    if (kind == MsgTag::kTagMessageTownStatus) world_->ask(*Message::makeMessage(MsgTag::kTagMessageGetSlots));
    if (kind == MsgTag::kTagMessageGetSlots) receivedSlots(readRecord<SlotList>(message).slots);
    if (kind == MsgTag::kTagMessageSlotChange) receivedSlotChange(readRecord<SlotChange>(message));
    if (kind == MsgTag::kTagMessageEcho) receivedEcho(readRecord<FurnitureEcho>(message));
    if (kind == MsgTag::kTagMessageChat) receivedChat(readRecord<RoomChat>(message));
}

// --- seats ---

bool CondoTownMessageHandler::isMine(int slot) const {
    const auto mine = slots_.getSlotsOwned(condo_->getUserID());
    return std::ranges::find(mine, slot) != mine.end();
}

void CondoTownMessageHandler::sendSlotChange(int userid, int slot, bool fTake) {
    if (!pending_.insert(slot).second) return Output::trace("already sent slot change");
    if (!world_->answer(MsgTag::kTagMessageSlotChange, SlotChange{slot, userid, fTake}, fTake)) pending_.erase(slot);
}

bool CondoTownMessageHandler::requestSlot(int userid, int slot) {
    if (userid != condo_->getUserID()) {
        throw std::logic_error("requesting slot for another user? " + std::to_string(userid));
    }
    if (!slots_.isSlotAvailable(slot)) return false;
    sendSlotChange(userid, slot, true);
    return true;
}

void CondoTownMessageHandler::releaseSlot(int slot) {
    if (isMine(slot)) return sendSlotChange(condo_->getUserID(), slot, false);
    sendEcho(condo_->getUserID(), std::string(kReleaseSlot) + std::to_string(slot));
}

void CondoTownMessageHandler::releaseSlotForUser(int userid, bool fOnlyTaken) {
    for (int slot : slots_.getSlotsOwned(userid)) {
        if (!fOnlyTaken || slots_.isSlotTaken(slot)) sendSlotChange(userid, slot, false);
    }
}

void CondoTownMessageHandler::disableSlot(int userid, int slot) {
    const bool fMine = isMine(slot);
    slots_.disableSlot(slot);
    disabled_.insert(slot);
    sendEcho(userid, std::string(kDisableSlot) + std::to_string(slot));
    if (fMine) sendSlotChange(condo_->getUserID(), slot, false);
}

void CondoTownMessageHandler::enableSlot(int slot) {
    slots_.enableSlot(slot);
    if (disabled_.erase(slot)) {
        sendEcho(condo_->getUserID(), std::string(kEnableSlot) + " " + std::to_string(slot));
    }
}

void CondoTownMessageHandler::enableSlotsOf(int userid) {
    std::erase_if(disabledBy_, [&](const auto& disabled) {
        if (disabled.second == userid) slots_.enableSlot(disabled.first);
        return disabled.second == userid;
    });
}

bool CondoTownMessageHandler::takeSlot(int slot, int userid) {
    if (slots_.getSlotOwner(slot) != userid) {
        throw std::logic_error("attempt to take slot not owned " + std::to_string(userid));
    }
    if (slots_.isSlotTaken(slot)) return false;
    slots_.takeSlot(slot, userid);
    return true;
}

void CondoTownMessageHandler::receivedSlotChange(const SlotChange& change) {
    const bool fTaken = change.fTaken.value_or(false);
    pending_.erase(change.slot);
    slots_.releaseSlot(change.slot);
    if (fTaken) slots_.reserveSlot(change.slot, change.userid);
    condo_->updateSlot(change.userid, change.slot, fTaken);
}

void CondoTownMessageHandler::receivedSlots(const std::vector<UserStatus>& list) {
    int lost = -1;
    pending_.clear();  // their answers won't come any more
    slots_.setSlotCount(int(list.size()));
    for (int slot = 0; slot < int(list.size()); ++slot) {
        const auto& [user, fOccupied] = list[std::size_t(slot)];
        if (fOccupied && !slots_.isEnabled(slot)) {  // its seat is being moved
            if (user == condo_->getUserID()) sendSlotChange(user, slot, false);
            slots_.releaseSlot(slot);
        } else if (fOccupied && !slots_.isSlotTaken(slot)) {
            // The player himself goes to the seat first, or he would get up from it with his first step.
            user == condo_->getUserID() ? slots_.reserveSlot(slot, user) : slots_.setSlot(slot, user, true);
            condo_->updateSlot(user, slot, true);
        } else if (!fOccupied && !slots_.isSlotAvailable(slot)) {
            if (isMine(slot)) lost = slot;
            slots_.releaseSlot(slot);
            condo_->updateSlot(slots_.getSlotOwner(slot), slot, false);
        }
    }
    if (lost >= 0) requestSlot(condo_->getUserID(), lost);  // the server had forgotten him with the connection
}

// --- echoes ---

void CondoTownMessageHandler::sendEcho(int userid, const std::string& text) {
    world_->keep(MsgTag::kTagMessageEcho, Echo{userid, text});
}

void CondoTownMessageHandler::broadcastFurnitureUpdate(int owner, const std::vector<Ref<FurnitureItem>>& items) {
    FurnitureEcho echo{condo_->getUserID(), owner, std::string(kFurnitureUpdate)};
    for (const Ref<FurnitureItem>& item : items) {
        echo.items.push_back(item->toRecord());
        movedByOthers_.erase(item->rank_);
    }
    world_->keep(MsgTag::kTagMessageEcho, echo);
}

// All hear of all moves in one order. His own shows already, unless somebody else's has come in between.
void CondoTownMessageHandler::receivedFurnitureUpdate(const FurnitureEcho& echo) {
    if (echo.owner != CondoInfo::ownerID()) return;
    std::vector<Ref<FurnitureItem>> items;
    for (const FurnitureRecord& record : echo.items) {
        if (echo.userid != condo_->getUserID()) movedByOthers_.insert(record.rank_);
        if (movedByOthers_.contains(record.rank_)) items.push_back(FurnitureItem::fromRecord(record));
    }
    if (!items.empty()) condo_->onReceivedFurnitureUpdate(items);
}

void CondoTownMessageHandler::receivedEcho(const FurnitureEcho& echo) {
    const std::string& text = echo.text;
    if (echo.userid == condo_->getUserID() && text != kFurnitureUpdate) return;
    const auto slotAfter = [&](std::size_t length) {
        return int(HelperString::toWholeNumber(text.substr(std::min(length, text.size()))).value_or(0));
    };
    if (text == kFurnitureUpdate) {
        receivedFurnitureUpdate(echo);
    } else if (text.starts_with(kReleaseSlot) || text.starts_with(kDisableSlot)) {
        const int slot = slotAfter(kReleaseSlot.size());
        if (isMine(slot)) sendSlotChange(condo_->getUserID(), slot, false);
        if (!text.starts_with(kDisableSlot)) return;
        slots_.disableSlot(slot);
        disabledBy_[slot] = echo.userid;
    } else if (text.starts_with(kEnableSlot)) {
        const int slot = slotAfter(kEnableSlot.size() + 1);
        slots_.enableSlot(slot);
        disabledBy_.erase(slot);
    } else if (text == kReload) {
        condo_->onHomeChanged();
    }
}

// --- for developers ---

void CondoTownMessageHandler::receivedChat(const RoomChat& chat) {
    const bool fMay = world_->isFutureEnabled() || Interface::hostPathOffset().find("playtest") != std::string::npos;
    if (chat.userid != condo_->getUserID() || !fMay) return;
    const std::string& text = chat.text;
    static constexpr std::string_view kPlaceAll = "place-all";
    static constexpr std::string_view kHatch = "hatch-";
    if (text.starts_with(kHatch) && condo_->getGarden()) condo_->getGarden()->doCheat(text.substr(kHatch.size()));
    if (text == "condo-edit") {
        condo_->enableEdit(true);
    } else if (text == kPlaceAll) {
        condo_->placeAllItemsInRoom();
    } else if (text.starts_with(kPlaceAll)) {
        std::vector<std::string> parts = HelperString::split(text.substr(kPlaceAll.size() + 1), ',');
        parts.resize(3);
        const auto part = [&](std::size_t i) { return HelperString::toNumber(parts[i]).value_or(0); };
        condo_->placeAllItemsInRoom(Position(part(0), part(1), part(2)));
    }
}

}  // namespace zantalia
