// The list of all furniture of a home: how it comes, how others' changes are taken in, and how the owner's are kept.

#include "client/avatar/OutfitMessages.h"
#include "client/boot/Interface.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoDrawer.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoGiftToolTip.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/condo/CondoToolBar.h"
#include "client/condo/CondoTownMessageHandler.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/ui/ask.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr double kDropViewsAfter = 120000, kSaveSizeAfter = 1000, kExtendAfter = 700;
static constexpr std::uint32_t kHatched = 3;

static Ref<FurnitureItem> withRank(const std::vector<Ref<FurnitureItem>>& items, std::int32_t rank) {
    auto found = std::ranges::find(items, rank, [](const Ref<FurnitureItem>& item) { return item->m_rank; });
    return found == items.end() ? nullptr : *found;
}

// Nests, with what is in them, and flowers stay where they are.
static bool isPlanted(const FurnitureItem& item) { return item.isNest() || item.isHatchling() || item.isFlower(); }
// And records play on whatever jukebox there is.
static bool isArranged(const FurnitureItem& item) { return !isPlanted(item) && !item.isStereoMusic(); }

// --- loading ---

void Condo::requestFurniture(bool fRoomOnly, bool fReadRoom) {
    Output::info("RequestFurniture roomOnly " + std::string(fRoomOnly ? "true" : "false"));
    if (fReadRoom) {
        if (auto items = readRoomFurniture(); !items.empty()) onReceivedFurniture(std::move(items));
    }
    if (CondoInfo::ownerID() > 0 && m_infoHandler) {
        m_infoHandler->requestFurniture(CondoInfo::ownerID(), fRoomOnly ? CondoInfo::getCurrentRoom() : -1);
    }
}

// What is built into the room: the farthest first, and themes before all.
std::vector<Ref<FurnitureItem>> Condo::readRoomFurniture() const {
    const Xml list = m_world->getRoomXML().child("Condo").child("Furniture");
    const double back = list.number("bgdepth", INFINITY), front = list.number("fgdepth", -INFINITY);
    std::vector<Ref<FurnitureItem>> items;
    int rank = 0;
    for (const Xml& element : list.children("Item")) {
        --rank;
        if (CondoInfo::isClubhouse() && element["clubhouse"] == "false") continue;
        const Ref<FurnitureItem> item = FurnitureItem::readFromXML(element);
        item->setRoom(CondoInfo::getCurrentRoom());
        item->m_rank = rank;
        const bool fStays = element["forceload"] == "true" || item->m_type == "door";
        if (fStays || (front < item->m_b && item->m_b < back)) items.push_back(item);
    }
    std::ranges::stable_sort(items, [](const Ref<FurnitureItem>& one, const Ref<FurnitureItem>& other) {
        return std::pair(!one->isTheme(), -one->m_b) < std::pair(!other->isTheme(), -other->m_b);
    });
    return items;
}

void Condo::showItem(const Ref<FurnitureItem>& item, bool fReplace) {
    if (item->shouldPlaceInRoom(CondoInfo::getCurrentRoom())) m_editor->addFurnitureItem(item, false, fReplace);
}

// In his own home, what the owner has just moved wins over what the server still believes; what somebody has in hand
// stays there.
void Condo::mergeKnown(FurnitureItem& known, FurnitureItem& now) {
    FurnitureObject* held = m_editor->getPlacingFurniture();
    if (held && m_editor->getFurnitureItemForObject(held).get() == &known) return;
    const bool fHatches = known.isHatchling() && known.getState() == 0 && now.getState() == kHatched;
    if (CondoInfo::isMyCondo() && (known.isSold() || (!known.isGift() && !fHatches))) {
        now.m_status = known.m_status;
        now.m_state = known.m_state;
        now.m_facing = known.m_facing;
        now.m_a = known.m_a;
        now.m_b = known.m_b;
        now.m_c = known.m_c;
        now.m_room = known.m_room;
    }
    const bool fReplace = known.getBaseURL() != now.getBaseURL();
    const bool fLeaves = known.m_status == FurnitureItem::kHome && now.m_status != FurnitureItem::kHome;
    const Ref<FurnitureItem> item(&known);
    if (fLeaves) m_editor->removeFurnitureItem(item);
    known.copyFrom(now);
    showItem(item, fReplace);
}

void Condo::onReceivedFurniture(std::vector<Ref<FurnitureItem>> items) {
    if (!m_editor) return;
    Output::info("Condo: received furniture");
    std::erase_if(items, [this](const Ref<FurnitureItem>& item) { return m_soldRanks.contains(item->m_rank); });
    const std::vector<Ref<FurnitureItem>> before = m_items;
    for (auto known = before.rbegin(); known != before.rend(); ++known) {
        auto now = std::ranges::find((items), (*known)->m_rank, [](const auto& item) { return item->m_rank; });
        if (now != items.end()) {
            // The egg that he has put into a nest may be a critter by now.
            const bool fHatchable = (*known)->isFull() && !withRank(items, std::int32_t((*known)->getState()));
            if (fHatchable && withRank(items, std::int32_t((*now)->getState()))) (*known)->setState((*now)->getState());
            if ((*known)->isHatchling()) (*known)->m_timeAdded = (*now)->m_timeAdded;  // it may have waited for him
            if (!(*now)->equals(**known)) mergeKnown(**known, **now);
            *now = *known;
        } else if ((*known)->m_rank >= 0) {
            m_editor->removeFurnitureItem(*known);
        } else {
            items.push_back(*known);  // built in
        }
    }
    m_items = items;
    for (const Ref<FurnitureItem>& item : items) {
        if (std::ranges::find(before, item) != before.end()) continue;
        showItem(item);
        const bool fGiven = item->isGift() && item->m_status != FurnitureItem::kHome;
        if (!fGiven || CondoInfo::isMyCondo() || item->getGiftGiver() != m_userID) continue;
        m_newGift = item;
        if (item->m_itemID == m_newGiftItemID && enableGiftEdit(item)) m_newGiftItemID = 0;
    }
    furnitureChanged();
    if (std::exchange(m_firstList, false)) removeDeadFlowers();
}

void Condo::onReceivedFurnitureUpdate(const std::vector<Ref<FurnitureItem>>& updates) {
    if (!m_editor) return;
    for (const Ref<FurnitureItem>& update : updates) {
        const Ref<FurnitureItem> known = withRank(m_items, update->m_rank);
        if (!known) {
            if (m_soldRanks.contains(update->m_rank)) continue;
            update->enableEdit(CondoInfo::canEdit());
            m_items.push_back(update);
            showItem(update);
            continue;
        }
        if (CondoInfo::isMyCondo() && known->isSold()) continue;
        const bool fReplace = known->getBaseURL() != update->getBaseURL();
        const bool fLeaves = known->m_status == FurnitureItem::kHome && update->m_status != FurnitureItem::kHome;
        if (fLeaves) m_editor->removeFurnitureItem(known);
        known->copyFrom(*update);
        known->update();  // whoever moved it has saved it
        showItem(known, fReplace);
    }
    furnitureChanged();
}

void Condo::furnitureChanged() {
    if (m_drawer) m_drawer->setItems(m_items);
    updateMusicPacks();
    if (m_garden) m_garden->updateFurniture(m_items);
}

// --- saving ---

void Condo::updateFurniture(bool fBroadcast) {
    if (!m_infoHandler) return;
    std::vector<Ref<FurnitureItem>> changes;
    bool fSeen = false;
    for (auto item = m_items.rbegin(); item != m_items.rend(); ++item) {
        FurnitureItem& record = **item;
        if (m_soldRanks.contains(record.m_rank) || !record.hasChanged()) continue;
        const bool fHatched = record.isHatchling() && record.getState() == kHatched;
        const bool fMay = CondoInfo::canEdit() || (!record.isSold() && (record.canEdit() || fHatched));
        fSeen = fSeen || record.m_status == FurnitureItem::kHome || record.m_originalStatus == FurnitureItem::kHome;
        if (fMay && record.m_itemID != 0) changes.push_back(*item);
    }
    if (changes.empty()) return;
    m_infoHandler->updateFurniture(CondoInfo::ownerID(), changes);
    for (const Ref<FurnitureItem>& item : changes) {
        item->update();
        if (item->isSold()) m_soldRanks.insert(item->m_rank);
    }
    std::erase_if(m_items, [this](const Ref<FurnitureItem>& item) { return m_soldRanks.contains(item->m_rank); });
    if (fSeen && fBroadcast && m_users.size() > 1) {
        m_townHandler->broadcastFurnitureUpdate(CondoInfo::ownerID(), changes);
    }
}

void Condo::setItemStatus(FurnitureItem& item, const std::string& status) {
    item.setStatusDoNotUse(status);
    if (m_drawer) m_drawer->setItemStatus(item, item.m_status);
    if (m_garden) m_garden->updateItemStatus(item);
}

// A record counts as put up while there is a jukebox to play it.
void Condo::updateMusicPacks() {
    const std::string status = JukeboxInterface::isJukeboxInRoom() ? FurnitureItem::kHome : FurnitureItem::kAttic;
    bool fAny = false;
    for (const Ref<FurnitureItem>& item : m_items) {
        if (!item->isStereoMusic() || item->isSold() || item->m_status == status) continue;
        setItemStatus(*item, status);
        fAny = true;
    }
    if (!fAny) return;
    if (m_drawer) m_drawer->updateWearingIndicators();
    if (CondoInfo::canEdit()) updateFurniture();
}

// A flower that was picked has its looks still; a seed that waits in the drawer has none yet.
void Condo::removeDeadFlowers() {
    if (!CondoInfo::isMyCondo()) return;
    std::vector<Ref<FurnitureItem>> dead;
    for (const Ref<FurnitureItem>& item : m_items) {
        if (item->isFlower() && item->m_status != FurnitureItem::kHome && item->getState() != 0) dead.push_back(item);
    }
    if (dead.empty()) return;
    m_infoHandler->deleteItems(dead);
    for (const Ref<FurnitureItem>& flower : dead) forgetItem(flower);
}

// --- what the editor reports ---

void Condo::takePlace(FurnitureItem& item, const FurnitureObject& piece) const {
    const Position at = piece.getGoal();
    item.m_a = int(at.m_a);
    item.m_b = int(at.m_b);
    item.m_c = int(at.m_c);
    item.setRoom(CondoInfo::getCurrentRoom());
    item.setState(std::uint32_t(piece.getState()));
    item.setView(std::max(0, piece.getView()));
    item.setScaleAdjust(piece.getScale() - piece.kDefaultScale());
    if (auto* decal = dynamic_cast<const DecalFurnitureObject*>(&piece)) item.setPlaneIndex(decal->getPlaneIndex());
}

void Condo::onFurnitureObjectPlaced(CondoEditorEvent& event) {
    if (m_drawer) m_drawer->updateWearingIndicators();
    const auto piece = as<FurnitureObject>(event.getFurnitureObject());
    if (!piece) onSurfaceChanged();
    const bool fCanEdit = CondoInfo::canEdit();
    if (piece && fCanEdit) piece->setShiftCursor("wrench");
    if (piece && piece.get() != m_editor->getPlacingFurniture()) {  // others put theirs down, whatever he has in hand
        enableSlots(*piece);
        piece->deleteExtraViews(kDropViewsAfter);
    }
    if (m_editor->isEditing()) {
        // What a finger has taken out stands there already: the next piece is a tap away.
        const bool fStands = stageGlobal()->fingerSize() > 0 && m_editor->isNewInHand();
        if (m_toolBar && !fStands) m_toolBar->showRemove(true, {m_editor.get(), &CondoEditor::remove});
        if (piece && piece.get() == m_editor->getPlacingFurniture()) showToOthers(*piece);
    } else {
        updateFurniture();
    }
    if (piece) {
        const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(piece.get());
        if (item && !m_hideUI && (item->canInspect() || item->isGift())) {
            piece->addEventListener("click", {this, &Condo::onClickToBuy}, false, 100);
        }
        if (fCanEdit) piece->listen(FurnitureEvent::CHANGED_STATE, this, &Condo::onFurnitureChangeState);
        if (item && m_garden && !m_garden->addPiece(piece)) {
            Output::info("unable to add nest, removing " + item->toXML().write());
            setItemStatus(*item, FurnitureItem::kAttic);
            m_editor->removeFurnitureItem(item);
        }
    }
    updateMusicPacks();
}

// What a finger has taken out seems to stand there already, though its next tap still moves it. So it does for all.
// A seed is planted once it is put down.
void Condo::showToOthers(FurnitureObject& inHand) {
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(&inHand);
    const bool fByFinger = stageGlobal()->fingerSize() > 0;
    if (!fByFinger || !item || isPlanted(*item) || !m_editor->canPlace(inHand)) return;
    takePlace(*item, inHand);
    updateFurniture();
}

void Condo::onFurnitureObjectRemoved(CondoEditorEvent& event) {
    const auto piece = as<FurnitureObject>(event.getFurnitureObject());
    if (!piece) onSurfaceChanged();
    if (piece && CondoInfo::canEdit()) disableSlots(*piece);
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(event.getFurnitureObject().get());
    if (item && item->m_status == FurnitureItem::kHome) setItemStatus(*item, FurnitureItem::kAttic);
    if (m_drawer) m_drawer->updateWearingIndicators();
    if (piece && m_garden) m_garden->removePiece(*piece);
    if (piece) {
        piece->setScale(piece->kDefaultScale());
        piece->removeEventListener("click", {this, &Condo::onClickToBuy});
        piece->removeEventListener(FurnitureEvent::CHANGED_STATE, {this, &Condo::onFurnitureChangeState});
        if (auto seats = as<SittableFurnitureObject>(piece)) {
            letStandUp(*seats);
            seats->freeSlots();
        }
    }
    if (m_toolBar) m_toolBar->showRemove(false);
    updateMusicPacks();
}

void Condo::onEnterEditMode() {
    FurnitureObject* piece = m_editor->getPlacingFurniture();
    if (!piece) return;
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(piece);
    if (!CondoInfo::canEdit() && (!item || item->getGiftGiver() != m_userID)) {
        throw std::logic_error("editing condo that doesn't own??");
    }
    disableSlots(*piece);
    CondoGiftToolTip::hide();
    if (m_toolBar) m_toolBar->showRemove(true, {m_editor.get(), &CondoEditor::remove});
}

void Condo::onFurnitureObjectChanged(CondoEditorEvent& event) {
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(event.getFurnitureObject().get());
    if (!item) return Output::info("error: item doesn't exist for " + event.getFurnitureObject()->getURL());
    if (const auto piece = as<FurnitureObject>(event.getFurnitureObject())) {
        // It has fallen. Whoever may move it keeps that; for guests the next list would lift it again.
        if (!item->canEdit() && piece.get() != m_editor->getPlacingFurniture()) return;
        takePlace(*item, *piece);
        // An older list may have come while it was on its way into his hand.
        if (item->m_status == FurnitureItem::kAttic) setItemStatus(*item, FurnitureItem::kHome);
        enableSlots(*piece);
        piece->deleteExtraViews(kDropViewsAfter);
        if (m_questHintActive && CondoInfo::isMyCondo()) SystemLink::questEvent("do(1001, furnish)");
        if (m_garden) m_garden->putDown(piece);
        if (!m_editor->isEditing()) updateFurniture();  // it has fallen by itself
    } else if (const auto texture = as<TextureFurnitureObject>(event.getFurnitureObject())) {
        item->setScaleAdjust(texture->getScale() - TextureFurnitureObject::kDefaultScale);
        if (m_saveSoon) m_saveSoon->cancel();  // more keys may follow
        m_saveSoon = Delayer::call(kSaveSizeAfter, {this, [this] { updateFurniture(); }});
        onSurfaceChanged();
    }
}

// Walls and floors go on beside the stage.
void Condo::onSurfaceChanged() {
    const auto extend = [this] {
        if (m_world && m_world->getRoom()) m_world->getRoom()->extendEnds();
    };
    if (m_extendSoon) m_extendSoon->cancel();
    m_extendSoon = Delayer::call(kExtendAfter, {this, extend});
}

void Condo::onFurnitureRefused(CondoRefusedEvent& event) {
    setItemStatus(*event.item, FurnitureItem::kAttic);
    if (m_drawer) m_drawer->updateWearingIndicators();
    if (event.fByHand) showPopup(event.item->getName(), event.reason, {300, 200});
}

void Condo::onExitEditMode() {
    if (m_toolBar) m_toolBar->showRemove(false);
    for (const Ref<FurnitureItem>& item : m_items) {
        auto* piece = dynamic_cast<FurnitureObject*>(m_editor->getFurnitureObjectForItem(*item));
        const bool fStands = piece && piece->parent() && !m_editor->isGliding(*piece);
        if (fStands && item->canEdit()) takePlace(*item, *piece);
    }
    updateFurniture();  // the others see it move at once
    removeDeadFlowers();
}

void Condo::onFurnitureChangeState(FurnitureEvent& event) {
    if (!m_editor) return;  // the player has left
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(event.getFurnitureObject());
    if (!item) return;
    item->setState(std::uint32_t(event.getState()));
    updateFurniture();
}

// --- what the drawer asks for ---

void Condo::onFurnitureItemPlace(EventInventoryItemAction& event) {
    const Ref<FurnitureItem>& item = event.item;
    if (!item) return;
    if (item->isHatchling()) return Output::info("tried to place hatchling?");
    if (item->isStereoMusic()) return showPopup(item->getName(), LS("condo.musicpack"), {300, 200});
    item->setRoom(CondoInfo::getCurrentRoom());
    if (item->m_status == FurnitureItem::kAttic) takeInHand(item);
    if (!item->isTexture()) m_drawer->close();
    if (m_questHintActive && CondoInfo::isMyCondo() && item->isGift()) {
        SystemLink::questEvent("do(1001,inventory-gift)");
    }
}

FString Condo::lostWith(const FurnitureItem& item) const {
    const auto* piece = dynamic_cast<FurnitureObject*>(m_editor->getFurnitureObjectForItem(item));
    return piece ? piece->lostWhenPutAway() : FString();
}

void Condo::onFurnitureItemRemove(EventInventoryItemAction& event) {
    if (!event.item) return;
    if (event.item->isStereoMusic()) return showPopup(event.item->getName(), LS("condo.musicpack"), {300, 200});
    const FString lost = lostWith(*event.item);
    if (!lost.length()) return removeFurnitureItem(event.item);
    const auto putAway = [this, item = event.item] {
        removeFurnitureItem(item);
        removeDeadFlowers();
    };
    ask(LS("condo.putaway"), lost, {this, putAway});
}

void Condo::onFurnitureItemSell(EventInventoryItemAction& event) {
    if (!CondoInfo::canEdit()) throw std::logic_error("do not have permission to edit");
    if (!event.item) return;
    if (event.item->m_status == FurnitureItem::kHome) removeFurnitureItem(event.item);
    setItemStatus(*event.item, FurnitureItem::kSell);
    updateFurniture();
}

void Condo::removeFurnitureItem(const Ref<FurnitureItem>& item) {
    if (item->m_status == FurnitureItem::kHome) m_editor->removeFurnitureItem(item);  // perhaps it still loads
    item->m_a = item->m_b = item->m_c = item->m_facing = item->m_room = 0;
    setItemStatus(*item, FurnitureItem::kAttic);
    m_editor->dropWhatHangs();
    if (CondoInfo::canEdit()) updateFurniture();
}

// --- arrangements ---

bool Condo::isOutfitEmpty() const {
    return std::ranges::none_of(m_items, [](const auto& item) { return item->m_status == FurnitureItem::kHome; });
}

static bool isOf(const FurnitureItem& item, const OutfitEntry& entry) {
    return item.getBaseURL() == Interface::imagePathOffset() + entry.url;
}

// A seat's state tells which numbers it has here.
static bool standsAs(const FurnitureItem& item, const OutfitEntry& entry) {
    return isOf(item, entry) && item.getPosition() == Position(entry.a, entry.b, entry.c) &&
           item.m_facing == entry.facing && (item.sittable() || item.getState() == std::uint32_t(entry.state));
}

void Condo::wearOutfit(const std::vector<OutfitEntry>& entries) {
    const std::int32_t room = CondoInfo::getCurrentRoom();
    setMode(kModeNormal);
    std::vector<OutfitEntry> missing;
    std::ranges::copy_if(
        entries, std::back_inserter(missing), [&](const OutfitEntry& entry) { return entry.room == room; });
    // What stands there already stays: somebody may sit on it.
    for (const Ref<FurnitureItem>& item : std::vector(m_items)) {
        const bool fHere = item->m_status == FurnitureItem::kHome && item->getRoom() == room && item->m_rank >= 0;
        if (!fHere || !isArranged(*item)) continue;
        const auto same =
            std::ranges::find_if(missing, [&](const OutfitEntry& entry) { return standsAs(*item, entry); });
        if (same == missing.end()) {
            setItemStatus(*item, FurnitureItem::kAttic);
            m_editor->removeFurnitureItem(item);
        } else {
            missing.erase(same);
        }
    }
    for (const OutfitEntry& entry : missing) {
        auto free = std::ranges::find_if(m_items, [&](const Ref<FurnitureItem>& item) {
            return isArranged(*item) && isOf(*item, entry) && item->m_status == FurnitureItem::kAttic &&
                   !(m_drawer && m_drawer->isForSale(*item));
        });
        if (free == m_items.end()) continue;
        FurnitureItem& item = **free;
        item.m_a = entry.a;
        item.m_b = entry.b;
        item.m_c = entry.c;
        item.m_facing = entry.facing;
        item.setState(std::uint32_t(entry.state));
        item.setRoom(room);
        setItemStatus(item, FurnitureItem::kHome);
        showItem(*free);
    }
    if (m_drawer) {
        m_drawer->updateWearingIndicators();
        m_drawer->close();
    }
    updateFurniture();
    if (m_garden) m_garden->updateFurniture(m_items);
    removeDeadFlowers();
}

void Condo::removeAll(bool fSave) {
    for (const Ref<FurnitureItem>& item : std::vector(m_items)) {
        const bool fHere = item->m_status == FurnitureItem::kHome && item->getRoom() == CondoInfo::getCurrentRoom();
        const bool fStays = item->isNest() || item->m_subtype == "hatc" || item->isStereoMusic();
        if (!fHere || item->m_rank < 0 || fStays) continue;
        setItemStatus(*item, FurnitureItem::kAttic);
        m_editor->removeFurnitureItem(item);
    }
    if (fSave) {
        if (m_drawer) m_drawer->updateWearingIndicators();
        updateFurniture();
    }
    removeDeadFlowers();
    if (m_garden) m_garden->reset();
}

void Condo::forgetItem(const Ref<FurnitureItem>& item) {
    const Ref<FurnitureItem> keep = item;
    std::erase(m_items, keep);
    m_editor->removeFurnitureItem(keep);
    if (!m_drawer) return;
    m_drawer->setItems(m_items);
    m_drawer->askAnew();
}

// --- for developers ---

void Condo::placeAllItemsInRoom(const std::optional<Position>& position) {
    for (const Ref<FurnitureItem>& item : m_items) {
        if (item->m_status == FurnitureItem::kHome) continue;
        const Position to = position.value_or(Position(Chance::between(-2450, 2450), Chance::between(1000, 4000)));
        item->m_a = int(to.m_a);
        item->m_b = int(to.m_b);
        item->m_c = int(to.m_c);
        item->m_status = FurnitureItem::kHome;
        m_editor->addFurnitureItem(item);
    }
}

}  // namespace zantalia
