#include "client/rooms/addons/Randomizer.h"

#include <stdexcept>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/ClothingRandomizer.h"
#include "client/avatar/OutfitRequests.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/model/CacheInventory.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/ToolTip.h"
#include "client/ui/WaitBox.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static constexpr double kShortestChange = 4000;  // milliseconds behind the closed door
static constexpr double kAnswerTime = 15000;
static constexpr char kCloseDoor[] = "randomizer-close-door";

Randomizer::Randomizer() : m_inventory(make<CacheInventory>()) {
    m_dialogTimer = make<Timer>(kAnswerTime, 1, Listener(this, &Randomizer::onNobodyAnswered));
}

Randomizer::~Randomizer() = default;

void Randomizer::onStart() {
    const std::vector<Xml> slots = world().getRoomXML().child("Slots").children("Slot");
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (slots[i]["type"] != "booth") continue;
        m_slotBooth = int(i);
        m_positionBooth = Position(slots[i].number("x", 0), slots[i].number("y", 0), slots[i].number("z", 0));
    }
    m_spriteBooth = world().getItemInRoom("booth");
    m_roBoothDoor = world().getItemInRoom("randomizer door");
    m_roBoothAnimation = world().getItemInRoom("randomizer_closed");
    m_fBoothDoorOpen = true;
    if (m_roBoothDoor) m_roBoothDoor->stopAnimation();
    if (!m_spriteBooth) return;
    m_spriteBooth->setMouseEnabled(true);
    m_spriteBooth->setTouchable(true);
    m_spriteBooth->listen("click", this, &Randomizer::onClickBooth);
}

// The question goes on. What he has answered may have been lost; but the server may still have news of it.
void Randomizer::onReturn() {
    constexpr double kNewsComeFirst = 1000;
    Delayer::call(kNewsComeFirst, {this, &Randomizer::lookRound});
}

void Randomizer::lookRound() {
    const bool fAnswered = holdsBooth() && m_dialog && !m_dialog->stage();
    if (std::exchange(m_isPaying, false))
        return Pcache::ensurePlayer({myId()}, {this, &Randomizer::lookIntoPurse}, true);
    if (fAnswered && m_fBoothDoorOpen) giveBack();
}

// Whether the question got lost or its answer: who has paid gets his outfit.
void Randomizer::lookIntoPurse(ParamsGetPlayerInfo* info) {
    if (!isHere()) return;
    const bool fPaid = info && info->player() && info->player()->money.toNumber() < m_coinsBefore;
    if (fPaid && holdsBooth() && m_isInBooth && m_randomizer) return putOn();
    giveBack();
    WaitBox::tell(m_dialogTimer->isRunning() ? WaitBox::End::ConnectionLost : WaitBox::End::TooLate);
}

void Randomizer::onMyExit() {
    m_dialogTimer->stop();
    if (m_isPaying) dress();  // the answer was slow, and he didn't wait for it
}

bool Randomizer::holdsBooth() const { return isHere() && m_useridBooth != 0 && isMe(m_useridBooth); }

// --- messages ---

void Randomizer::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageTownStatus) requestFee();
    if (kind == MsgTag::kTagMessageGetSlots) receivedSlots(readRecord<SlotList>(message));
    if (kind == MsgTag::kTagMessageSlotChange) receivedSlotChange(readRecord<SlotChange>(message));
    if (kind == MsgTag::kTagMessagePayFee) receivedPayFee(readRecord<StatusReply>(message));
    if (kind == MsgTag::kTagMessageEcho) receivedEcho(readRecord<Echo>(message));
    if (kind == MsgTag::kTagMessageChangedClothes) receivedChangedClothes(readRecord<AboutUser>(message));
}

void Randomizer::requestFee() {
    Mcache::getItemInfo({kItemidFee}, {this, [this](ParamsGetItemInfo* answer) {
                                           if (answer) m_itemFee = answer->item();
                                       }});
}

void Randomizer::receivedSlots(const SlotList& list) {
    const bool fKnown = m_slotBooth >= 0 && m_slotBooth < int(list.slots.size());
    const UserStatus slot = fKnown ? list.slots[std::size_t(m_slotBooth)] : UserStatus();
    const bool fWasMine = holdsBooth();
    setOccupant(slot.fStatus ? slot.userid : 0);
    if (fWasMine && !holdsBooth()) loseBooth();
    if (!fWasMine && holdsBooth()) enter();
}

// A server may give it away while the connection is lost.
void Randomizer::loseBooth() {
    m_dialogTimer->stop();
    if (m_dialog && m_dialog->stage()) m_dialog->close();
    m_isInBooth = false;
    openDoor();
    walkOut();
}

void Randomizer::receivedSlotChange(const SlotChange& change) {
    if (m_slotBooth < 0 || change.slot != m_slotBooth) return;
    if (change.fTaken.value_or(false)) {
        setOccupant(change.userid);
        openDoor();
        if (holdsBooth()) enter();
        return;
    }
    openDoor();
    if (holdsBooth()) Delayer::call(1000, {this, &Randomizer::walkOut});
    m_isInBooth = false;
    setOccupant(0);
}

void Randomizer::setOccupant(int userid) {
    m_useridBooth = userid;
    if (!userid && m_tooltip) m_tooltip->hide();  // it says that somebody is in there
}

void Randomizer::receivedEcho(const Echo& echo) {
    if (echo.text == kCloseDoor && m_useridBooth != 0 && echo.userid == m_useridBooth) closeDoor();
}

void Randomizer::receivedChangedClothes(const AboutUser& news) {
    if (news.userid == m_useridBooth) Output::info("randomizer: other clothes");
}

void Randomizer::takeSlot(bool fTake) {
    (void)world().answer(MsgTag::kTagMessageSlotChange, SlotChange{.slot = m_slotBooth, .fTake = fTake}, fTake);
}

void Randomizer::giveBack() {
    if (holdsBooth()) takeSlot(false);
}

// --- in and out ---

void Randomizer::onClickBooth() {
    if (!isHere()) return;
    if (holdsBooth()) {
        Output::info("request slot but already have");
    } else if (m_useridBooth != 0) {
        if (!m_tooltip) m_tooltip = make<ToolTip>(stage2d(), 120, 0);
        const Rect booth = m_spriteBooth->bounds(stage2d());
        m_tooltip->show(
            m_spriteBooth.get(), booth.center().x, booth.y, LS("randomizer.inUse"), ToolTip::kAlignBotCenter);
    } else {
        takeSlot(true);
    }
}

// Anew each time: he may have sold something since.
void Randomizer::requestInventory() {
    const auto choose = [this](ParamsInventory* answer) {
        if (answer && m_isInBooth && holdsBooth() && !m_dialog) startRandomizer(*answer->rgitem);
    };
    m_inventory->requestInventory(Kinventory::Personal, false, myId(), {this, choose});
}

void Randomizer::enter() {
    m_dialog = nullptr;
    world().enableMouse(false);
    walkMe(m_positionBooth, {this, &Randomizer::onArrived});
}

void Randomizer::onArrived() {
    if (!holdsBooth()) return walkOut();
    world().rotateTo(myId(), 0);
    m_isInBooth = true;
    requestInventory();
}

void Randomizer::walkOut() {
    if (!isHere()) return;
    const double a = Chance::between(400, 1000);
    walkMe(Position(a, 1200));
    world().enableMouse(true);
}

// --- a new outfit ---

void Randomizer::startRandomizer(const ItemList& things) {
    if (!holdsBooth() || !m_isInBooth) throw std::logic_error("user not in booth?");
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (!me || !me->getClothingManager_ZT()) return giveBack();
    m_randomizer = make<ClothingRandomizer>(Ref<ClothingManager>(me->getClothingManager_ZT()));
    for (int attempt = 0; attempt < 3; ++attempt) {
        m_randomizer->selectRandomOutfit(things, int(me->getLevel()));
        if (m_randomizer->isOutfitDifferentFromCurrent()) return askForFee();
    }
    showError("randomizer.outfits.more");
}

void Randomizer::askForFee() {
    if (!m_itemFee) {  // its price is still on its way
        requestFee();
        Delayer::call(500, {this, [this] {
                                if (m_isInBooth && holdsBooth()) askForFee();
                            }});
        return;
    }
    const auto buy = make<Dlb>(LS("randomizer.buy"), Dlb::Function(this, &Randomizer::onBuy));
    const auto cancel = DialogBase2::createDlbNegative(
        LS("randomizer.cancel"), {this, [this] {
                                      m_dialogTimer->stop();
                                      giveBack();
                                  }});
    m_dialog = make<DialogMessageBox>(
        LS("randomizer.booth.title"), LS("randomizer.outfit.text", m_itemFee->getBuyPriceCoins()),
        DialogBase2::Dlbs{buy, cancel});
    m_dialog->showFor(*this);
    waitForAnswer(kAnswerTime);
}

// The player's, and then the server's.
void Randomizer::waitForAnswer(double patience) {
    m_dialogTimer->setDelay(patience);
    m_dialogTimer->reset();
    m_dialogTimer->start();
}

void Randomizer::onNobodyAnswered() {
    if (m_isPaying) return lookRound();
    if (!m_dialog || !m_dialog->stage()) return;
    m_dialog->close();
    giveBack();
}

void Randomizer::onBuy() {
    m_dialogTimer->stop();
    const Player* me = Pcache::playerMe();
    if (!me || me->money.toNumber() < m_itemFee->getBuyPriceCoins()) {
        return showError("store.market.buy_error.message_insufficient_coins");
    }
    const PayFee fee(kItemidFee, m_itemFee->getBuyPriceCoins(), m_itemFee->getBuyPriceGems());
    if (!world().send(MsgTag::kTagMessagePayFee, fee)) return askForFee();
    m_isPaying = true;
    m_coinsBefore = me->money.toNumber();
    waitForAnswer(WaitBox::kPatience);
    sendEcho(kCloseDoor);
}

void Randomizer::receivedPayFee(const StatusReply& reply) {
    constexpr int kNotEnoughMoney = 3;
    m_dialogTimer->stop();
    m_isPaying = false;
    if (reply.kserror.fSuccess()) return putOn();
    showError(reply.kserror.code() == kNotEnoughMoney
                  ? "store.market.buy_error.message_insufficient_coins"
                  : "store.market.buy_error.message_unexpected");
}

void Randomizer::putOn() {
    if (!holdsBooth() || !m_isInBooth || !m_randomizer) throw std::logic_error("user not in booth?");
    closeDoor();
    m_timeStarted = Clock::now();
    Delayer::call(300, {this, &Randomizer::dress});
}

void Randomizer::dress() {
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (!me || !me->getClothingManager_ZT()) return;
    m_randomizer->wearOutfit({this, &Randomizer::onDressed});
    world().keep(MsgTag::kTagMessageUpdateClothes, changesToSave(*me->getClothingManager_ZT(), myId()));
}

void Randomizer::onDressed() {
    const double left = kShortestChange - (Clock::now() - m_timeStarted);
    if (left > 0) {
        Delayer::call(left, {this, &Randomizer::onDressed});
    } else {
        giveBack();
    }
}

// --- the door ---

void Randomizer::openDoor() {
    if (std::exchange(m_fBoothDoorOpen, true)) return;
    if (m_roBoothDoor) m_roBoothDoor->playAnimation(true, false, 0);
    if (m_roBoothAnimation) {
        m_roBoothAnimation->stopAnimation();
        m_roBoothAnimation->setVisible(false);
    }
    world().playSound("reveal");
}

void Randomizer::closeDoor() {
    if (!std::exchange(m_fBoothDoorOpen, false)) return;
    if (m_roBoothDoor) m_roBoothDoor->playAnimation(false, true, 2);
    if (m_roBoothAnimation) {
        m_roBoothAnimation->playAnimation(false, true, 1);
        m_roBoothAnimation->setVisible(true);
    }
    world().playSound("randomizer");
}

void Randomizer::showError(const char* text, const char* title) {
    giveBack();
    make<DialogMessageBox>(LS(title), LS(text))->showModal();
}

static const Components::Entry<Randomizer> kRandomizerModule("randomizer");

}  // namespace zantalia
