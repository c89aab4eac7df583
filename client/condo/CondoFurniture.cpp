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
#include "client/core/helpers/stageGlobal.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/ui/ask.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr double kDropViewsAfter = 2 * kMinutes, kSaveSizeAfter = 1000, kExtendAfter = 700;
static constexpr std::uint32_t kHatched = 3;

static Ref<FurnitureItem> withRank(const std::vector<Ref<FurnitureItem>>& items, int rank) {
    auto found = std::ranges::find(items, rank, [](const Ref<FurnitureItem>& item) { return item->rank_; });
    return found == items.end() ? nullptr : *found;
}

// Nests, with what is in them, and flowers stay where they are.
static bool isPlanted(const FurnitureItem& item) { return item.isNest() || item.isHatchling() || item.isFlower(); }
// What is planted stays where it is, and records play on whatever jukebox there is.
static bool isArranged(const FurnitureItem& item) { return !isPlanted(item) && !item.isStereoMusic(); }

// --- loading ---

void Condo::requestFurniture(bool fRoomOnly, bool fReadRoom) {
    Output::info("RequestFurniture roomOnly " + std::string(fRoomOnly ? "true" : "false"));
    if (fReadRoom) {
        if (auto items = readRoomFurniture(); !items.empty()) onReceivedFurniture(std::move(items));
    }
    if (CondoInfo::ownerID() > 0 && infoHandler_) {
        infoHandler_->requestFurniture(CondoInfo::ownerID(), fRoomOnly ? CondoInfo::getCurrentRoom() : -1);
    }
}

// What is built into the room: the farthest first, and themes before all.
std::vector<Ref<FurnitureItem>> Condo::readRoomFurniture() const {
    const Xml list = world_->getRoomXML().child("Condo").child("Furniture");
    const double back = list.number("bgdepth", INFINITY), front = list.number("fgdepth", -INFINITY);
    std::vector<Ref<FurnitureItem>> items;
    int rank = 0;
    for (const Xml& element : list.children("Item")) {
        --rank;
        if (CondoInfo::isClubhouse() && element["clubhouse"] == "false") continue;
        const Ref<FurnitureItem> item = FurnitureItem::readFromXML(element);
        item->setRoom(CondoInfo::getCurrentRoom());
        item->rank_ = rank;
        const bool fStays = element["forceload"] == "true" || item->type_ == "door";
        if (fStays || (front < item->b_ && item->b_ < back)) items.push_back(item);
    }
    std::ranges::stable_sort(items, [](const Ref<FurnitureItem>& one, const Ref<FurnitureItem>& other) {
        return std::pair(!one->isTheme(), -one->b_) < std::pair(!other->isTheme(), -other->b_);
    });
    return items;
}

void Condo::showItem(const Ref<FurnitureItem>& item, bool fReplace) {
    if (item->shouldPlaceInRoom(CondoInfo::getCurrentRoom())) editor_->addFurnitureItem(item, false, fReplace);
}

// In his own home, what the owner has just moved wins over what the server still believes; what somebody has in hand
// stays there.
void Condo::mergeKnown(FurnitureItem& known, FurnitureItem& now) {
    FurnitureObject* held = editor_->getPlacingFurniture();
    if (held && editor_->getFurnitureItemForObject(held).get() == &known) return;
    const bool fHatches = known.isHatchling() && known.getState() == 0 && now.getState() == kHatched;
    if (CondoInfo::isMyCondo() && (known.isSold() || (!known.isGift() && !fHatches))) {
        now.status_ = known.status_;
        now.state_ = known.state_;
        now.facing_ = known.facing_;
        now.a_ = known.a_;
        now.b_ = known.b_;
        now.c_ = known.c_;
        now.room_ = known.room_;
    }
    const bool fReplace = known.getBaseURL() != now.getBaseURL();
    const bool fLeaves = known.status_ == FurnitureItem::kHome && now.status_ != FurnitureItem::kHome;
    const Ref<FurnitureItem> item(&known);
    if (fLeaves) editor_->removeFurnitureItem(item);
    known.copyFrom(now);
    showItem(item, fReplace);
}

void Condo::onReceivedFurniture(std::vector<Ref<FurnitureItem>> items) {
    if (!editor_) return;
    Output::info("Condo: received furniture");
    std::erase_if(items, [this](const Ref<FurnitureItem>& item) { return soldRanks_.contains(item->rank_); });
    const std::vector<Ref<FurnitureItem>> before = items_;
    for (auto known = before.rbegin(); known != before.rend(); ++known) {
        auto now = std::ranges::find((items), (*known)->rank_, [](const auto& item) { return item->rank_; });
        if (now != items.end()) {
            // The egg that he has put into a nest may be a critter by now.
            const bool fHatchable = (*known)->isFull() && !withRank(items, int((*known)->getState()));
            if (fHatchable && withRank(items, int((*now)->getState()))) (*known)->setState((*now)->getState());
            if ((*known)->isHatchling()) (*known)->timeAdded_ = (*now)->timeAdded_;  // it may have waited for him
            if (!(*now)->equals(**known)) mergeKnown(**known, **now);
            *now = *known;
        } else if ((*known)->rank_ >= 0) {
            editor_->removeFurnitureItem(*known);
        } else {
            items.push_back(*known);  // built in
        }
    }
    items_ = items;
    for (const Ref<FurnitureItem>& item : items) {
        if (std::ranges::find(before, item) != before.end()) continue;
        showItem(item);
        const bool fGiven = item->isGift() && item->status_ != FurnitureItem::kHome;
        if (!fGiven || CondoInfo::isMyCondo() || item->getGiftGiver() != userID_) continue;
        newGift_ = item;
        if (item->itemID_ == newGiftItemID_ && enableGiftEdit(item)) newGiftItemID_ = 0;
    }
    furnitureChanged();
    if (std::exchange(firstList_, false)) removeDeadFlowers();
}

void Condo::onReceivedFurnitureUpdate(const std::vector<Ref<FurnitureItem>>& updates) {
    if (!editor_) return;
    for (const Ref<FurnitureItem>& update : updates) {
        const Ref<FurnitureItem> known = withRank(items_, update->rank_);
        if (!known) {
            if (soldRanks_.contains(update->rank_)) continue;
            update->enableEdit(CondoInfo::canEdit());
            items_.push_back(update);
            showItem(update);
            continue;
        }
        if (CondoInfo::isMyCondo() && known->isSold()) continue;
        const bool fReplace = known->getBaseURL() != update->getBaseURL();
        const bool fLeaves = known->status_ == FurnitureItem::kHome && update->status_ != FurnitureItem::kHome;
        if (fLeaves) editor_->removeFurnitureItem(known);
        known->copyFrom(*update);
        known->update();  // whoever moved it has saved it
        showItem(known, fReplace);
    }
    furnitureChanged();
}

void Condo::furnitureChanged() {
    if (drawer_) drawer_->setItems(items_);
    updateMusicPacks();
    if (garden_) garden_->updateFurniture(items_);
}

// --- saving ---

void Condo::updateFurniture(bool fBroadcast) {
    if (!infoHandler_) return;
    std::vector<Ref<FurnitureItem>> changes;
    bool fSeen = false;
    for (auto item = items_.rbegin(); item != items_.rend(); ++item) {
        FurnitureItem& record = **item;
        if (soldRanks_.contains(record.rank_) || !record.hasChanged()) continue;
        const bool fHatched = record.isHatchling() && record.getState() == kHatched;
        const bool fMay = CondoInfo::canEdit() || (!record.isSold() && (record.canEdit() || fHatched));
        fSeen = fSeen || record.status_ == FurnitureItem::kHome || record.originalStatus_ == FurnitureItem::kHome;
        if (fMay && record.itemID_ != 0) changes.push_back(*item);
    }
    if (changes.empty()) return;
    infoHandler_->updateFurniture(CondoInfo::ownerID(), changes);
    for (const Ref<FurnitureItem>& item : changes) {
        item->update();
        if (item->isSold()) soldRanks_.insert(item->rank_);
    }
    std::erase_if(items_, [this](const Ref<FurnitureItem>& item) { return soldRanks_.contains(item->rank_); });
    if (fSeen && fBroadcast && users_.size() > 1) {
        townHandler_->broadcastFurnitureUpdate(CondoInfo::ownerID(), changes);
    }
}

void Condo::setItemStatus(FurnitureItem& item, const std::string& status) {
    item.setStatusDoNotUse(status);
    if (drawer_) drawer_->setItemStatus(item, item.status_);
    if (garden_) garden_->updateItemStatus(item);
}

// A record counts as put up while there is a jukebox to play it.
void Condo::updateMusicPacks() {
    const std::string status = JukeboxInterface::isJukeboxInRoom() ? FurnitureItem::kHome : FurnitureItem::kAttic;
    bool fAny = false;
    for (const Ref<FurnitureItem>& item : items_) {
        if (!item->isStereoMusic() || item->isSold() || item->status_ == status) continue;
        setItemStatus(*item, status);
        fAny = true;
    }
    if (!fAny) return;
    if (drawer_) drawer_->updateWearingIndicators();
    if (CondoInfo::canEdit()) updateFurniture();
}

// A flower that was picked has its looks still; a seed that waits in the drawer has none yet.
void Condo::removeDeadFlowers() {
    if (!CondoInfo::isMyCondo()) return;
    std::vector<Ref<FurnitureItem>> dead;
    for (const Ref<FurnitureItem>& item : items_) {
        if (item->isFlower() && item->status_ != FurnitureItem::kHome && item->getState() != 0) dead.push_back(item);
    }
    if (dead.empty()) return;
    infoHandler_->deleteItems(dead);
    for (const Ref<FurnitureItem>& flower : dead) forgetItem(flower);
}

// --- what the editor reports ---

void Condo::takePlace(FurnitureItem& item, const FurnitureObject& piece) const {
    const Position at = piece.getGoal();
    item.a_ = int(at.a);
    item.b_ = int(at.b);
    item.c_ = int(at.c);
    item.setRoom(CondoInfo::getCurrentRoom());
    item.setState(std::uint32_t(piece.getState()));
    item.setView(std::max(0, piece.getView()));
    item.setScaleAdjust(piece.getScale() - piece.kDefaultScale());
    if (auto* decal = dynamic_cast<const DecalFurnitureObject*>(&piece)) item.setPlaneIndex(decal->getPlaneIndex());
}

void Condo::onFurnitureObjectPlaced(CondoEditorEvent& event) {
    if (drawer_) drawer_->updateWearingIndicators();
    const auto piece = as<FurnitureObject>(event.getFurnitureObject());
    if (!piece) onSurfaceChanged();
    const bool fCanEdit = CondoInfo::canEdit();
    if (piece && fCanEdit) piece->setShiftCursor("wrench");
    if (piece && piece.get() != editor_->getPlacingFurniture()) {  // others put theirs down, whatever he has in hand
        enableSlots(*piece);
        piece->deleteExtraViews(kDropViewsAfter);
    }
    if (editor_->isEditing()) {
        // What a finger has taken out stands there already: the next piece is a tap away.
        const bool fStands = stageGlobal()->fingerSize() > 0 && editor_->isNewInHand();
        if (toolBar_ && !fStands) toolBar_->showRemove(true, {editor_.get(), &CondoEditor::remove});
        if (piece && piece.get() == editor_->getPlacingFurniture()) showToOthers(*piece);
    } else {
        updateFurniture();
    }
    if (piece) {
        const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(piece.get());
        if (item && !hideUI_) piece->addEventListener("click", {this, &Condo::onClickToBuy}, false, 100);
        if (fCanEdit) piece->listen(FurnitureEvent::CHANGED_STATE, this, &Condo::onFurnitureChangeState);
        if (item && garden_ && !garden_->addPiece(piece)) {
            Output::info("unable to add nest, removing " + item->toXML().write());
            setItemStatus(*item, FurnitureItem::kAttic);
            editor_->removeFurnitureItem(item);
        }
    }
    updateMusicPacks();
}

// What a finger has taken out seems to stand there already, though its next tap still moves it. So it does for all.
// A seed is planted once it is put down.
void Condo::showToOthers(FurnitureObject& inHand) {
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(&inHand);
    const bool fByFinger = stageGlobal()->fingerSize() > 0;
    if (!fByFinger || !item || isPlanted(*item) || !editor_->canPlace(inHand)) return;
    takePlace(*item, inHand);
    updateFurniture();
}

void Condo::onFurnitureObjectRemoved(CondoEditorEvent& event) {
    const auto piece = as<FurnitureObject>(event.getFurnitureObject());
    if (!piece) onSurfaceChanged();
    if (piece && CondoInfo::canEdit()) disableSlots(*piece);
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(event.getFurnitureObject().get());
    if (item && item->status_ == FurnitureItem::kHome) setItemStatus(*item, FurnitureItem::kAttic);
    if (drawer_) drawer_->updateWearingIndicators();
    if (piece && garden_) garden_->removePiece(*piece);
    if (piece) {
        piece->setScale(piece->kDefaultScale());
        piece->removeEventListener("click", {this, &Condo::onClickToBuy});
        piece->removeEventListener(FurnitureEvent::CHANGED_STATE, {this, &Condo::onFurnitureChangeState});
        if (auto seats = as<SittableFurnitureObject>(piece)) {
            letStandUp(*seats);
            seats->freeSlots();
        }
    }
    if (toolBar_) toolBar_->showRemove(false);
    updateMusicPacks();
}

void Condo::onEnterEditMode() {
    FurnitureObject* piece = editor_->getPlacingFurniture();
    if (!piece) return;
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(piece);
    if (!CondoInfo::canEdit() && (!item || item->getGiftGiver() != userID_)) {
        throw std::logic_error("editing condo that doesn't own??");
    }
    disableSlots(*piece);
    CondoGiftToolTip::hide();
    if (toolBar_) toolBar_->showRemove(true, {editor_.get(), &CondoEditor::remove});
}

void Condo::onFurnitureObjectChanged(CondoEditorEvent& event) {
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(event.getFurnitureObject().get());
    if (!item) return Output::info("error: item doesn't exist for " + event.getFurnitureObject()->getURL());
    if (const auto piece = as<FurnitureObject>(event.getFurnitureObject())) {
        // The piece has fallen. Whoever may move it keeps that; for guests the next list would lift it again.
        if (!item->canEdit() && piece.get() != editor_->getPlacingFurniture()) return;
        takePlace(*item, *piece);
        // An older list may have come while it was on its way into his hand.
        if (item->status_ == FurnitureItem::kAttic) setItemStatus(*item, FurnitureItem::kHome);
        enableSlots(*piece);
        piece->deleteExtraViews(kDropViewsAfter);
        if (questHintActive_ && CondoInfo::isMyCondo()) SystemLink::questEvent("do(1001, furnish)");
        if (garden_) garden_->putDown(piece);
        if (!editor_->isEditing()) updateFurniture();  // it has fallen by itself
    } else if (const auto texture = as<TextureFurnitureObject>(event.getFurnitureObject())) {
        item->setScaleAdjust(texture->getScale() - TextureFurnitureObject::kDefaultScale);
        if (saveSoon_) saveSoon_->cancel();  // more keys may follow
        saveSoon_ = Delayer::call(kSaveSizeAfter, {this, [this] { updateFurniture(); }});
        onSurfaceChanged();
    }
}

// Walls and floors go on beside the stage.
void Condo::onSurfaceChanged() {
    const auto extend = [this] {
        if (world_ && world_->getRoom()) world_->getRoom()->extendEnds();
    };
    if (extendSoon_) extendSoon_->cancel();
    extendSoon_ = Delayer::call(kExtendAfter, {this, extend});
}

void Condo::onFurnitureRefused(CondoRefusedEvent& event) {
    setItemStatus(*event.item, FurnitureItem::kAttic);
    if (drawer_) drawer_->updateWearingIndicators();
    if (event.fByHand) showPopup(event.item->getName(), event.reason, {300, 200});
}

void Condo::onExitEditMode() {
    if (toolBar_) toolBar_->showRemove(false);
    for (const Ref<FurnitureItem>& item : items_) {
        auto* piece = dynamic_cast<FurnitureObject*>(editor_->getFurnitureObjectForItem(*item));
        const bool fStands = piece && piece->parent() && !editor_->isGliding(*piece);
        if (fStands && item->canEdit()) takePlace(*item, *piece);
    }
    updateFurniture();  // the others see it move at once
    removeDeadFlowers();
}

void Condo::onFurnitureChangeState(FurnitureEvent& event) {
    if (!editor_) return;  // the player has left
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(event.getFurnitureObject());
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
    if (item->status_ == FurnitureItem::kAttic) takeInHand(item);
    if (!item->isTexture()) drawer_->close();
    if (questHintActive_ && CondoInfo::isMyCondo() && item->isGift()) {
        SystemLink::questEvent("do(1001,inventory-gift)");
    }
}

FString Condo::lostWith(const FurnitureItem& item) const {
    const auto* piece = dynamic_cast<FurnitureObject*>(editor_->getFurnitureObjectForItem(item));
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
    ask(LS("condo.putaway"), lost, {this, putAway}, this);
}

void Condo::onFurnitureItemSell(EventInventoryItemAction& event) {
    if (!CondoInfo::canEdit()) throw std::logic_error("do not have permission to edit");
    if (!event.item) return;
    if (event.item->status_ == FurnitureItem::kHome) removeFurnitureItem(event.item);
    setItemStatus(*event.item, FurnitureItem::kSell);
    updateFurniture();
}

void Condo::removeFurnitureItem(const Ref<FurnitureItem>& item) {
    if (item->status_ == FurnitureItem::kHome) editor_->removeFurnitureItem(item);  // perhaps it still loads
    item->a_ = item->b_ = item->c_ = item->facing_ = item->room_ = 0;
    setItemStatus(*item, FurnitureItem::kAttic);
    editor_->dropWhatHangs();
    if (CondoInfo::canEdit()) updateFurniture();
}

// --- arrangements ---

bool Condo::isOutfitEmpty() const {
    return std::ranges::none_of(items_, [](const auto& item) { return item->status_ == FurnitureItem::kHome; });
}

static bool isOf(const FurnitureItem& item, const OutfitEntry& entry) {
    return item.getBaseURL() == Interface::imagePathOffset() + entry.url;
}

// A seat's state tells which numbers it has here.
static bool standsAs(const FurnitureItem& item, const OutfitEntry& entry) {
    return isOf(item, entry) && item.getPosition() == Position(entry.a, entry.b, entry.c) &&
           item.facing_ == entry.facing && (item.sittable() || item.getState() == std::uint32_t(entry.state));
}

void Condo::wearOutfit(const std::vector<OutfitEntry>& entries) {
    const int room = CondoInfo::getCurrentRoom();
    setMode(kModeNormal);
    std::vector<OutfitEntry> missing;
    std::ranges::copy_if(
        entries, std::back_inserter(missing), [&](const OutfitEntry& entry) { return entry.room == room; });
    // What stands there already stays: somebody may sit on it.
    for (const Ref<FurnitureItem>& item : std::vector(items_)) {
        const bool fHere = item->status_ == FurnitureItem::kHome && item->getRoom() == room && item->rank_ >= 0;
        if (!fHere || !isArranged(*item)) continue;
        const auto same =
            std::ranges::find_if(missing, [&](const OutfitEntry& entry) { return standsAs(*item, entry); });
        if (same == missing.end()) {
            setItemStatus(*item, FurnitureItem::kAttic);
            editor_->removeFurnitureItem(item);
        } else {
            missing.erase(same);
        }
    }
    for (const OutfitEntry& entry : missing) {
        auto free = std::ranges::find_if(items_, [&](const Ref<FurnitureItem>& item) {
            return isArranged(*item) && isOf(*item, entry) && item->status_ == FurnitureItem::kAttic &&
                   !(drawer_ && drawer_->isForSale(*item));
        });
        if (free == items_.end()) continue;
        FurnitureItem& item = **free;
        item.a_ = entry.a;
        item.b_ = entry.b;
        item.c_ = entry.c;
        item.facing_ = entry.facing;
        item.setState(std::uint32_t(entry.state));
        item.setRoom(room);
        setItemStatus(item, FurnitureItem::kHome);
        showItem(*free);
    }
    if (drawer_) {
        drawer_->updateWearingIndicators();
        drawer_->close();
    }
    updateFurniture();
    if (garden_) garden_->updateFurniture(items_);
    removeDeadFlowers();
}

void Condo::removeAll(bool fSave) {
    for (const Ref<FurnitureItem>& item : std::vector(items_)) {
        const bool fHere = item->status_ == FurnitureItem::kHome && item->getRoom() == CondoInfo::getCurrentRoom();
        const bool fStays = item->isNest() || item->subtype_ == "hatc" || item->isStereoMusic();
        if (!fHere || item->rank_ < 0 || fStays) continue;
        setItemStatus(*item, FurnitureItem::kAttic);
        editor_->removeFurnitureItem(item);
    }
    if (fSave) {
        if (drawer_) drawer_->updateWearingIndicators();
        updateFurniture();
    }
    removeDeadFlowers();
    if (garden_) garden_->reset();
}

void Condo::forgetItem(const Ref<FurnitureItem>& item) {
    const Ref<FurnitureItem> keep = item;
    std::erase(items_, keep);
    editor_->removeFurnitureItem(keep);
    if (!drawer_) return;
    drawer_->setItems(items_);
    drawer_->askAnew();
}

// --- for developers ---

void Condo::placeAllItemsInRoom(const std::optional<Position>& position) {
    for (const Ref<FurnitureItem>& item : items_) {
        if (item->status_ == FurnitureItem::kHome) continue;
        const Position to = position.value_or(Position(Chance::between(-2450, 2450), Chance::between(1000, 4000)));
        item->a_ = int(to.a);
        item->b_ = int(to.b);
        item->c_ = int(to.c);
        item->status_ = FurnitureItem::kHome;
        editor_->addFurnitureItem(item);
    }
}

}  // namespace zantalia
