// Buying what one sees in a home, and presents that visitors put up there themselves.
#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoGiftToolTip.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoToolBar.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/model/CacheFriends.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr int kEveryone = 5, kFriends = 3;
static constexpr double kBesideShop = 6, kTipBelow = 5;

// --- what is this? ---

bool Condo::isInspecting(const MouseEvent& event) const {
    if (event.shiftKey() || mode_ == kModeEdit || editor_->isEditing()) return false;
    return mode_ == kModeInspect || event.ctrlKey();
}

void Condo::onClickToBuy(MouseEvent& event) {
    const Ref<FurnitureObject> piece(event.targetAs<FurnitureObject>());
    if (!piece || !isInspecting(event)) return;
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(piece.get());
    if (!item) return;
    Ref<DisplayObject> shop;
    if (item->canInspect()) {
        shop = world_->shop(
            "quick", userID_, {item->itemID_}, {this, [this](const Ref<Item>& bought) { onBuyFromQuickShop(bought); }},
            CondoInfo::isMyCondo() ? FString() : LS("condo.quickshop.title"));
    }
    if (item->isGift()) showGiver(*item, piece, as<DialogBase2>(shop));
    event.stopImmediatePropagation();
}

void Condo::showGiver(const FurnitureItem& item, const Ref<FurnitureObject>& piece, const Ref<DialogBase2>& shop) {
    const int giver = item.getGiftGiver();
    const auto show = [=, name = item.getName()](ParamsGetPlayerInfo* info) {
        if (!info || (shop && !shop->stage())) return;  // he may look at another piece by now
        Player& who = *info->player();
        const FString text = LS("condo.gift.tooltip", who.getImageUrl(), name, who.getName());
        const auto tip = CondoGiftToolTip::show(text, piece.get(), giver, true);
        if (!shop) return tip->closeOnMouseOut();
        shop->addChild(tip);
        // The tip lies beside the shop, as far as the window goes: on it, it would hide a price.
        const double edge = shop->globalToLocal({stageGlobal()->stageWidth(), 0}).x - tip->width();
        tip->setPosition(std::min(shop->width() / shop->scaleX() + kBesideShop, edge),
                         shop->yTop() + shop->dyHeightInner() - tip->height() - kTipBelow);
    };
    Pcache::ensurePlayer({giver}, Pcache::Function(this, show));
}

// A tap on a wall or the floor asks for what covers it.
void Condo::onClickRoom(MouseEvent& event) {
    if (!isInspecting(event) || event.targetAs<FurnitureObject>()) return;
    removePopupDialogs();
    std::string location;
    for (DisplayObject* object : static_cast<Container*>(room_.get())->objectsUnderPoint(event.stagePosition())) {
        location =
            CondoEditor::isTheme(object) ? "them"
            : editor_->isFloor(object)   ? "floo"
            : editor_->isWall(object)
                ? "wall"
                : "";
        if (!location.empty()) break;
    }
    std::vector<int> ids;
    for (const Ref<FurnitureItem>& item : items_) {
        const bool fHere = item->status_ == FurnitureItem::kHome && item->getRoom() == CondoInfo::getCurrentRoom();
        if (fHere && item->location_ == location && item->itemID_) ids.push_back(item->itemID_);
    }
    if (location.empty() || ids.empty()) return;
    world_->shop("quick", userID_, ids, {this, [this](const Ref<Item>& bought) { onBuyFromQuickShop(bought); }});
    event.stopImmediatePropagation();
}

// --- purchases ---

void Condo::takeInHand(const Ref<FurnitureItem>& item) {
    removePopupDialogs();
    editor_->letGo();
    item->setRoom(CondoInfo::getCurrentRoom());
    setItemStatus(*item, FurnitureItem::kHome);
    item->enableEdit(true);
    editor_->addFurnitureItem(item, true);
    editor_->enableInteractiveEdit(true, *room_);
}

void Condo::onBuyFromQuickShop(const Ref<Item>& item, bool fPlace) {
    auto known = std::ranges::find_if(items_, [&](const Ref<FurnitureItem>& record) {
        return record->itemID_ == item->itemID_ && (record->rank_ == 0 || record->rank_ == item->rank_);
    });
    if (known == items_.end()) {
        known = items_.insert(items_.end(), FurnitureItem::fromItem(*item));
    } else {
        (*known)->rank_ = item->rank_;
    }
    const Ref<FurnitureItem> record = *known;
    if (!fPlace || !CondoInfo::isMyCondo()) return;
    if (mode_ == kModeInspect) setMode(kModeNormal);
    takeInHand(record);
}

void Condo::onBuyItems() {
    if (CondoInfo::canEdit() && toolBar_ && toolBar_->isShopOpen()) requestFurniture();
}

// --- presents ---

void Condo::openGiftShop() {
    // By finger the piece in hand stands there already. A present that can't stand would go to its owner's drawer.
    FurnitureObject* first = editor_->getPlacingFurniture();
    if (first && stageGlobal()->fingerSize() > 0 && editor_->canPlace(*first)) editor_->letGo();
    if (editor_->getPlacingFurniture()) return;
    setMode(kModeNormal);
    newGift_ = nullptr;
    newGiftItemID_ = 0;
    world_->shop(CondoInfo::isGarden() ? "gardengift" : "condogift", CondoInfo::ownerID(), {},
                 {this, [this](const Ref<Item>& item) { onBuyGift(item); }});
}

void Condo::onBuyGift(const Ref<Item>& item) {
    if (item->isExecutable()) return;  // a box, which stands nowhere
    newGiftItemID_ = item->getItemID();
    if (newGift_ && newGift_->itemID_ == newGiftItemID_) {
        enableGiftEdit(newGift_);
    } else if (!CondoInfo::canEdit() || !toolBar_ || !toolBar_->isShopOpen()) {
        requestFurniture();  // it comes with the next list
    }
}

bool Condo::enableGiftEdit(const Ref<FurnitureItem>& item) {
    const Player* owner = CondoInfo::getOwner();
    const int level = owner ? owner->whoCanPlaceGiftsInMyCondo() : 0;
    const bool fMay = CondoInfo::canEdit() || level == kEveryone ||
                      (level >= kFriends && CacheFriends::fMyFriend(CondoInfo::ownerID()));
    if (!fMay || !item->canPlaceAsGift()) {
        showPopup(item->getName(), LS("condo.gift.message", owner ? owner->getName() : ""), {500, 200});
        return false;
    }
    takeInHand(item);
    if (toolBar_) {
        toolBar_->addEditButton();
        toolBar_->show();
    }
    newGiftItemID_ = 0;
    return true;
}

}  // namespace zantalia
