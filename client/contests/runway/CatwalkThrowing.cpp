#include "client/contests/runway/CatwalkThrowing.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/contests/runway/Catwalk.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/ask.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldInput.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr std::string_view kBuyRoom = "buyroom:";
static constexpr double kHalfIcon = 15, kAboveFinger = 40, kSideways = 50;

CatwalkThrowing::CatwalkThrowing(Catwalk& catwalk, const Labels& labels)
    : catwalk_(catwalk), labels_(labels), inventory_(make<CatwalkInventory>()) {
    inventory_->listen(RoomInventory::kEventUseItem, this, &CatwalkThrowing::onUse);
    inventory_->listen(RoomInventory::kEventBuyItem, this, &CatwalkThrowing::onBuy);
    constexpr int kLayer = 61;  // in front of the people
    catwalk.world().addItemToRoomXY(inventory_, -495, 135, 0, kLayer);
}

CatwalkThrowing::~CatwalkThrowing() = default;

void CatwalkThrowing::askForItems() { catwalk_.world().keep(MsgTag::kTagMessageItemInfo, inventory_->itemInfoWish()); }

void CatwalkThrowing::end() { letGo(); }

void CatwalkThrowing::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    const bool fMine = readRecord<SentFrom>(message).source == MsgSource::kSourceCatwalk;
    if (kind == MsgTag::kTagMessageItemInfo && fMine) inventory_->readItemInfo(readRecord<Goods>(message));
    if (kind == MsgTag::kTagMessageBuyItems && fMine) onBought(readRecord<StatusReply>(message).kserror);
    if (kind == MsgTag::kTagMessageEcho) onRoomBuys(readRecord<Echo>(message));
    const bool fMe = kind == MsgTag::kTagMessagePlayerInfo && catwalk_.isMe(readRecord<AboutUser>(message).userid);
    if (fMe && buying_) Pcache::ensurePlayer({catwalk_.myId()}, {this, [this](auto&&...) { lookIntoPurse(); }}, true);
}

// --- throwing ---

static double abovePointer() { return Plat::current().fTablet() ? kAboveFinger : 0; }

void CatwalkThrowing::onUse() {
    letGo();
    itemToThrow_ = inventory_->getSelectedItem();
    cursor_ = stage2d()->addChild(ArtLibrary::create(itemToThrow_->art));
    cursor_->setTouchable(false);
    const Point pointer = stage2d()->globalToLocal(stage2d()->stage()->pointer());
    pointTouch_ = {pointer.x - kHalfIcon, pointer.y - kHalfIcon};
    fArmed_ = false;
    carry(pointer);
    const auto fThere = [this](const DisplayObject& pressed) {
        return WorldInput::isInRoom(pressed) && !inventory_->contains(&pressed);
    };
    hand_ = make<InHand>(InHand::Function(this, &CatwalkThrowing::carry),
                         InHand::Function(this, &CatwalkThrowing::release), InHand::Takes(this, fThere));
    hand_->takePress();
}

void CatwalkThrowing::carry(Point at) {
    cursor_->setPosition(at.x - kHalfIcon, at.y - kHalfIcon - abovePointer());
    fArmed_ = fArmed_ || std::abs(at.x - kHalfIcon - pointTouch_.x) > kSideways;
}

// Who only tapped the icon still holds the thing; a tap somewhere else throws it.
void CatwalkThrowing::release(Point at) {
    if (!fArmed_) return;
    const bool fOverBar = inventory_->hitTestPoint(stage2d()->localToGlobal(at), true);
    const Ref<WorldCharacter> me = fOverBar ? nullptr : catwalk_.world().getCharacter(catwalk_.myId());
    if (me && catwalk_.world().canSend()) {
        inventory_->change(*itemToThrow_, -1);
        me->throwItem(itemToThrow_->url, {at.x, at.y - abovePointer()});
        inventory_->showMinimized();
    }
    letGo();
}

void CatwalkThrowing::letGo() {
    if (hand_) std::exchange(hand_, nullptr)->stop();
    if (cursor_) std::exchange(cursor_, nullptr)->removeFromParent();
    itemToThrow_ = nullptr;
}

// --- buying: first the server takes the gems, then the room is told ---

// Who has left before the answer comes has paid all the same. So he has the pack at once, and gives it back if refused.
void CatwalkThrowing::onBuy() {
    const Ref<RoomItem> item = inventory_->getSelectedItem();
    const BuyItems wish{
        .source = MsgSource::kSourceCatwalk, .method = KshoppingMethod::PopupStore, .items = {{item->id}}};
    if (!catwalk_.world().insist(MsgTag::kTagMessageBuyItems, wish)) return;
    buying_ = item;
    gems_ = Pcache::playerMe()->getGems();
    inventory_->setCanBuy(false);
    inventory_->change(*item, item->minBuyQuantity);
}

// With some servers the gems alone tell that it went well.
void CatwalkThrowing::lookIntoPurse() {
    if (buying_ && Pcache::playerMe()->getGems() < gems_) onBought(Kserror::Success);
}

void CatwalkThrowing::onBought(Kserror kserror) {
    const Ref<RoomItem> item = std::exchange(buying_, nullptr);
    if (!item) return;
    inventory_->setCanBuy(true);
    if (!kserror.fSuccess()) {
        inventory_->change(*item, -item->minBuyQuantity);
        const bool fPoor = kserror == Kserror::InsufficientMoney;
        inform(fPoor ? LS("catwalk.not_enough_gems.title") : LS("store.market.buy_error.title"),
               fPoor ? LS("catwalk.not_enough_gems.text", item->getNamePlural())
                     : HelperBuyItem::getErrorMessage(kserror));
        return;
    }
    if (item->fBuyForAll) catwalk_.sendEcho(std::string(kBuyRoom) + std::to_string(item->id));
}

void CatwalkThrowing::onRoomBuys(const Echo& echo) {
    if (!echo.text.starts_with(kBuyRoom)) return;
    const int userid = echo.userid;
    const Ref<RoomItem> item = inventory_->getItemByID(std::atoi(echo.text.c_str() + kBuyRoom.size()));
    if (!item) return;
    if (!catwalk_.isMe(userid)) inventory_->change(*item, item->minBuyQuantity);
    SystemLink::toast(LS("catwalk.toast", catwalk_.world().getName(userid), item->getNamePlural()).toString());
    addBuyItemToNameLabel(userid, *item);
}

void CatwalkThrowing::addBuyItemToNameLabel(int userid, const RoomItem& item) {
    constexpr int kMostIcons = 4;
    const auto label = labels_.find(userid);
    if (label == labels_.end()) return;
    Sprite& row = *label->second;
    if (row.numChildren() > kMostIcons) row.removeChildAt(1);
    row.addChild(ArtLibrary::create(item.art))->setScale(0.5);
    const int icons = row.numChildren() - 1;
    for (int i = 0; i < icons; ++i) {
        DisplayObject& icon = *row.childAt(i + 1);
        icon.setPosition(5 + 20 * i - 10 * icons, -icon.height());
    }
}

}  // namespace zantalia
