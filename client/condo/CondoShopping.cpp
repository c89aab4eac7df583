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
    if (event.shiftKey() || m_mode == kModeEdit || m_editor->isEditing()) return false;
    return m_mode == kModeInspect || event.ctrlKey();
}

void Condo::onClickToBuy(MouseEvent& event) {
    const Ref<FurnitureObject> piece(event.targetAs<FurnitureObject>());
    if (!piece || !isInspecting(event)) return;
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(piece.get());
    if (!item) return;
    Ref<DisplayObject> shop;
    if (item->canInspect()) {
        shop = m_world->shop(
            "quick", m_userID, {item->m_itemID},
            {this, [this](const Ref<Item>& bought) { onBuyFromQuickShop(bought); }},
            CondoInfo::isMyCondo() ? FString() : LS("condo.quickshop.title"));
    }
    if (item->isGift()) showGiver(*item, piece, as<DialogBase2>(shop));
    event.stopImmediatePropagation();
}

void Condo::showGiver(const FurnitureItem& item, const Ref<FurnitureObject>& piece, const Ref<DialogBase2>& shop) {
    const std::int32_t giver = item.getGiftGiver();
    const auto show = [=, name = item.getName()](ParamsGetPlayerInfo* info) {
        if (!info || (shop && !shop->stage())) return;  // he may look at another piece by now
        Player& who = *info->player();
        const FString text = LS("condo.gift.tooltip", who.getImageUrl(), name, who.getName());
        const auto tip = CondoGiftToolTip::show(text, piece.get(), giver, true);
        if (!shop) return tip->closeOnMouseOut();
        shop->addChild(tip);
        // Beside it, as far as the window goes: it would lie over a price.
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
    for (DisplayObject* object : static_cast<Container*>(m_room.get())->objectsUnderPoint(event.stagePosition())) {
        location =
            CondoEditor::isTheme(object) ? "them"
            : m_editor->isFloor(object)  ? "floo"
            : m_editor->isWall(object)
                ? "wall"
                : "";
        if (!location.empty()) break;
    }
    std::vector<std::int32_t> ids;
    for (const Ref<FurnitureItem>& item : m_items) {
        const bool fHere = item->m_status == FurnitureItem::kHome && item->getRoom() == CondoInfo::getCurrentRoom();
        if (fHere && item->m_location == location && item->m_itemID) ids.push_back(item->m_itemID);
    }
    if (location.empty() || ids.empty()) return;
    m_world->shop("quick", m_userID, ids, {this, [this](const Ref<Item>& bought) { onBuyFromQuickShop(bought); }});
    event.stopImmediatePropagation();
}

// --- purchases ---

void Condo::takeInHand(const Ref<FurnitureItem>& item) {
    removePopupDialogs();
    m_editor->letGo();
    item->setRoom(CondoInfo::getCurrentRoom());
    setItemStatus(*item, FurnitureItem::kHome);
    item->enableEdit(true);
    m_editor->addFurnitureItem(item, true);
    m_editor->enableInteractiveEdit(true, *m_room);
}

void Condo::onBuyFromQuickShop(const Ref<Item>& item, bool fPlace) {
    auto known = std::ranges::find_if(m_items, [&](const Ref<FurnitureItem>& record) {
        return record->m_itemID == item->m_ItemID && (record->m_rank == 0 || record->m_rank == item->m_Rank);
    });
    if (known == m_items.end()) {
        known = m_items.insert(m_items.end(), FurnitureItem::fromItem(*item));
    } else {
        (*known)->m_rank = item->m_Rank;
    }
    const Ref<FurnitureItem> record = *known;
    if (!fPlace || !CondoInfo::isMyCondo()) return;
    if (m_mode == kModeInspect) setMode(kModeNormal);
    takeInHand(record);
}

void Condo::onBuyItems() {
    if (CondoInfo::canEdit() && m_toolBar && m_toolBar->isShopOpen()) requestFurniture();
}

// --- presents ---

void Condo::openGiftShop() {
    // By finger the first one stands there already. One that can't would go to its owner's drawer.
    FurnitureObject* first = m_editor->getPlacingFurniture();
    if (first && stageGlobal()->fingerSize() > 0 && m_editor->canPlace(*first)) m_editor->letGo();
    if (m_editor->getPlacingFurniture()) return;
    setMode(kModeNormal);
    m_newGift = nullptr;
    m_newGiftItemID = 0;
    m_world->shop(CondoInfo::isGarden() ? "gardengift" : "condogift", CondoInfo::ownerID(), {},
                  {this, [this](const Ref<Item>& item) { onBuyGift(item); }});
}

void Condo::onBuyGift(const Ref<Item>& item) {
    if (item->isExecutable()) return;  // a box, which stands nowhere
    m_newGiftItemID = item->getItemID();
    if (m_newGift && m_newGift->m_itemID == m_newGiftItemID) {
        enableGiftEdit(m_newGift);
    } else if (!CondoInfo::canEdit() || !m_toolBar || !m_toolBar->isShopOpen()) {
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
    if (m_toolBar) {
        m_toolBar->addEditButton();
        m_toolBar->show();
    }
    m_newGiftItemID = 0;
    return true;
}

}  // namespace zantalia
