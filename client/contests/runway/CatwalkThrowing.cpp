#include "client/contests/runway/CatwalkThrowing.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/contests/runway/Catwalk.h"
#include "client/core/helpers/SystemLink.h"
#include "client/protocol/MsgSource.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr std::string_view kBuyRoom = "buyroom:";
static constexpr double kHalfIcon = 15, kAboveFinger = 40, kSideways = 50;

CatwalkThrowing::CatwalkThrowing(Catwalk& catwalk, const Labels& labels)
    : catwalk_(catwalk), labels_(labels), inventory_(make<CatwalkInventory>()) {
    inventory_->addEventListener(RoomInventory::USE_ITEM, {this, &CatwalkThrowing::onUse});
    inventory_->addEventListener(RoomInventory::BUY_ITEM, {this, &CatwalkThrowing::onBuy});
    constexpr int kLayer = 61;  // in front of the people
    catwalk.world().addItemToRoomXY(inventory_, -495, 135, 0, kLayer);
}

CatwalkThrowing::~CatwalkThrowing() = default;

void CatwalkThrowing::askForItems() {
    catwalk_.world().sendMessage(*inventory_->makeItemInfoMessage());
}

void CatwalkThrowing::end() {
    letGo();
    inventory_->save();
}

void CatwalkThrowing::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    const bool fMine = message.getInteger(Tag::kTagSource) == MsgSource::kSourceCatwalk;
    if (kind == MsgTag::kTagMessageItemInfo && fMine) inventory_->readItemInfoMessage(message);
    if (kind == MsgTag::kTagMessageBuyItems && fMine) onBought(message);
    if (kind == MsgTag::kTagMessageEcho) onRoomBuys(message);
}

// --- throwing ---

static double abovePointer() {
    return Plat::current().fTablet() ? kAboveFinger : 0;
}

void CatwalkThrowing::onUse() {
    letGo();
    itemToThrow_ = inventory_->getSelectedItem();
    cursor_ = stage2d()->addChild(ArtLibrary::create(itemToThrow_->art));
    cursor_->setTouchable(false);
    const Point pointer = stage2d()->globalToLocal(stage2d()->stage()->pointer());
    pointTouch_ = {pointer.x - kHalfIcon, pointer.y - kHalfIcon};
    fArmed_ = false;
    carry(pointer);
    grab_ = make<PointerGrab>(PointerGrab::Until::Release, PointerGrab::Function(this, &CatwalkThrowing::carry),
                              PointerGrab::Function(this, &CatwalkThrowing::release));
}

void CatwalkThrowing::carry(Point at) {
    cursor_->setPosition(at.x - kHalfIcon, at.y - kHalfIcon - abovePointer());
    fArmed_ = fArmed_ || std::abs(at.x - kHalfIcon - pointTouch_.x) > kSideways;
}

// Who only tapped the icon still holds the thing; the next tap throws it.
void CatwalkThrowing::release(Point at) {
    if (!fArmed_) {
        fArmed_ = true;
        grab_ = make<PointerGrab>(PointerGrab::Until::NextPress, PointerGrab::Function(this, &CatwalkThrowing::carry),
                                  PointerGrab::Function(this, &CatwalkThrowing::release));
        return;
    }
    const bool fOverBar = inventory_->hitTestPoint(stage2d()->localToGlobal(at), true);
    const Ref<WorldCharacter> me = fOverBar ? nullptr : catwalk_.world().getCharacter(catwalk_.myId());
    if (me) {
        itemToThrow_->add(-1);
        inventory_->refresh();
        me->throwItem(itemToThrow_->url, {at.x, at.y - abovePointer()});
    }
    letGo();
}

void CatwalkThrowing::letGo() {
    if (grab_) std::exchange(grab_, nullptr)->stop();
    if (cursor_) std::exchange(cursor_, nullptr)->removeFromParent();
    itemToThrow_ = nullptr;
}

// --- buying: first the server takes the gems, then the room is told ---

void CatwalkThrowing::onBuy() {
    buying_ = inventory_->getSelectedItem();
    inventory_->setCanBuy(false);
    constexpr int kMethod = 2;
    auto message = Message::makeMessage(MsgTag::kTagMessageBuyItems);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceCatwalk);
    message->addInteger(Tag::kTagGift, 0);
    message->addInteger(Tag::kTagMethod, kMethod);
    message->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, buying_->id);
    if (!catwalk_.world().sendMessage(*message)) inventory_->setCanBuy(true);
}

void CatwalkThrowing::onBought(const Message& message) {
    inventory_->setCanBuy(true);
    const Ref<RoomItem> item = std::exchange(buying_, nullptr);
    if (!item) return;
    const Kserror kserror = message.getBody().getKserror();
    if (!kserror.fSuccess()) {
        make<DialogMessageBox>(LS("catwalk.not_enough_gems.title"),
                               LS("catwalk.not_enough_gems.text", item->getNamePlural()))
            ->showModal();
        return;
    }
    item->add(item->minBuyQuantity);
    inventory_->refresh();
    if (item->fBuyForAll) catwalk_.sendEcho(std::string(kBuyRoom) + std::to_string(item->id));
}

void CatwalkThrowing::onRoomBuys(const Message& message) {
    const std::string text = message.getString(Tag::kTagText);
    if (!text.starts_with(kBuyRoom)) return;
    const int userid = message.getInteger(Tag::kTagUser);
    const Ref<RoomItem> item = inventory_->getItemByID(std::atoi(text.c_str() + kBuyRoom.size()));
    if (!item) return;
    if (!catwalk_.isMe(userid)) {
        item->add(item->minBuyQuantity);
        inventory_->refresh();
    }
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
        icon.setPosition(20 * i - 10 * icons, -icon.height());
    }
}

}  // namespace zantalia
