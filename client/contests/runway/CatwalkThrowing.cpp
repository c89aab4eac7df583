#include "client/contests/runway/CatwalkThrowing.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/contests/runway/Catwalk.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldInput.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr std::string_view kBuyRoom = "buyroom:";
static constexpr double kHalfIcon = 15, kAboveFinger = 40, kSideways = 50;

CatwalkThrowing::CatwalkThrowing(Catwalk& catwalk, const Labels& labels)
    : m_catwalk(catwalk), m_labels(labels), m_inventory(make<CatwalkInventory>()) {
    m_inventory->listen(RoomInventory::kEventUseItem, this, &CatwalkThrowing::onUse);
    m_inventory->listen(RoomInventory::kEventBuyItem, this, &CatwalkThrowing::onBuy);
    constexpr int kLayer = 61;  // in front of the people
    catwalk.world().addItemToRoomXY(m_inventory, -495, 135, 0, kLayer);
}

CatwalkThrowing::~CatwalkThrowing() = default;

void CatwalkThrowing::askForItems() {
    m_catwalk.world().keep(MsgTag::kTagMessageItemInfo, m_inventory->itemInfoWish());
}

void CatwalkThrowing::end() { letGo(); }

void CatwalkThrowing::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    const bool fMine = readRecord<SentFrom>(message).source == MsgSource::kSourceCatwalk;
    if (kind == MsgTag::kTagMessageItemInfo && fMine) m_inventory->readItemInfo(readRecord<Goods>(message));
    if (kind == MsgTag::kTagMessageBuyItems && fMine) onBought(readRecord<StatusReply>(message).kserror);
    if (kind == MsgTag::kTagMessageEcho) onRoomBuys(readRecord<Echo>(message));
    const bool fMe = kind == MsgTag::kTagMessagePlayerInfo && m_catwalk.isMe(readRecord<AboutUser>(message).userid);
    if (fMe && m_buying) Pcache::ensurePlayer({m_catwalk.myId()}, {this, [this](auto&&...) { lookIntoPurse(); }}, true);
}

// --- throwing ---

static double abovePointer() { return Plat::current().fTablet() ? kAboveFinger : 0; }

void CatwalkThrowing::onUse() {
    letGo();
    m_itemToThrow = m_inventory->getSelectedItem();
    m_cursor = stage2d()->addChild(ArtLibrary::create(m_itemToThrow->art));
    m_cursor->setTouchable(false);
    const Point pointer = stage2d()->globalToLocal(stage2d()->stage()->pointer());
    m_pointTouch = {pointer.x - kHalfIcon, pointer.y - kHalfIcon};
    m_fArmed = false;
    carry(pointer);
    const auto fThere = [this](const DisplayObject& pressed) {
        return WorldInput::isInRoom(pressed) && !m_inventory->contains(&pressed);
    };
    m_hand = make<InHand>(InHand::Function(this, &CatwalkThrowing::carry),
                          InHand::Function(this, &CatwalkThrowing::release), InHand::Takes(this, fThere));
    m_hand->takePress();
}

void CatwalkThrowing::carry(Point at) {
    m_cursor->setPosition(at.x - kHalfIcon, at.y - kHalfIcon - abovePointer());
    m_fArmed = m_fArmed || std::abs(at.x - kHalfIcon - m_pointTouch.x) > kSideways;
}

// Who only tapped the icon still holds the thing; a tap somewhere else throws it.
void CatwalkThrowing::release(Point at) {
    if (!m_fArmed) return;
    const bool fOverBar = m_inventory->hitTestPoint(stage2d()->localToGlobal(at), true);
    const Ref<WorldCharacter> me = fOverBar ? nullptr : m_catwalk.world().getCharacter(m_catwalk.myId());
    if (me && m_catwalk.world().canSend()) {
        m_inventory->change(*m_itemToThrow, -1);
        me->throwItem(m_itemToThrow->url, {at.x, at.y - abovePointer()});
        m_inventory->showMinimized();
    }
    letGo();
}

void CatwalkThrowing::letGo() {
    if (m_hand) std::exchange(m_hand, nullptr)->stop();
    if (m_cursor) std::exchange(m_cursor, nullptr)->removeFromParent();
    m_itemToThrow = nullptr;
}

// --- buying: first the server takes the gems, then the room is told ---

// Who has left before the answer comes has paid all the same. So he has the pack at once, and gives it back if refused.
void CatwalkThrowing::onBuy() {
    const Ref<RoomItem> item = m_inventory->getSelectedItem();
    const BuyItems wish{
        .source = MsgSource::kSourceCatwalk, .method = KshoppingMethod::PopupStore, .items = {{item->id}}};
    if (!m_catwalk.world().insist(MsgTag::kTagMessageBuyItems, wish)) return;
    m_buying = item;
    m_gems = Pcache::playerMe()->getGems();
    m_inventory->setCanBuy(false);
    m_inventory->change(*item, item->minBuyQuantity);
}

// With some servers the gems alone tell that it went well.
void CatwalkThrowing::lookIntoPurse() {
    if (m_buying && Pcache::playerMe()->getGems() < m_gems) onBought(Kserror::Success);
}

void CatwalkThrowing::onBought(Kserror kserror) {
    const Ref<RoomItem> item = std::exchange(m_buying, nullptr);
    if (!item) return;
    m_inventory->setCanBuy(true);
    if (!kserror.fSuccess()) {
        m_inventory->change(*item, -item->minBuyQuantity);
        const bool fPoor = kserror == Kserror::InsufficientMoney;
        make<DialogMessageBox>(
            fPoor ? LS("catwalk.not_enough_gems.title") : LS("store.market.buy_error.title"),
            fPoor ? LS("catwalk.not_enough_gems.text", item->getNamePlural()) : HelperBuyItem::getErrorMessage(kserror))
            ->showModal();
        return;
    }
    if (item->fBuyForAll) m_catwalk.sendEcho(std::string(kBuyRoom) + std::to_string(item->id));
}

void CatwalkThrowing::onRoomBuys(const Echo& echo) {
    if (!echo.text.starts_with(kBuyRoom)) return;
    const int userid = echo.userid;
    const Ref<RoomItem> item = m_inventory->getItemByID(std::atoi(echo.text.c_str() + kBuyRoom.size()));
    if (!item) return;
    if (!m_catwalk.isMe(userid)) m_inventory->change(*item, item->minBuyQuantity);
    SystemLink::toast(LS("catwalk.toast", m_catwalk.world().getName(userid), item->getNamePlural()).toString());
    addBuyItemToNameLabel(userid, *item);
}

void CatwalkThrowing::addBuyItemToNameLabel(int userid, const RoomItem& item) {
    constexpr int kMostIcons = 4;
    const auto label = m_labels.find(userid);
    if (label == m_labels.end()) return;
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
