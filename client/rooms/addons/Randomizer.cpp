#include "client/rooms/addons/Randomizer.h"

#include <stdexcept>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/ClothingRandomizer.h"
#include "client/avatar/OutfitRequests.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/CacheInventory.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/ToolTip.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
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

Randomizer::Randomizer() : inventory_(make<CacheInventory>()) {
    dialogTimer_ = make<Timer>(kAnswerTime, 1, Listener(this, &Randomizer::onNobodyAnswered));
}

Randomizer::~Randomizer() = default;

void Randomizer::onStart() {
    const std::vector<Xml> slots = world().getRoomXML().child("Slots").children("Slot");
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (slots[i]["type"] != "booth") continue;
        slotBooth_ = int(i);
        positionBooth_ = Position(slots[i].number("x", 0), slots[i].number("y", 0), slots[i].number("z", 0));
    }
    spriteBooth_ = world().getItemInRoom("booth");
    roBoothDoor_ = world().getItemInRoom("randomizer door");
    roBoothAnimation_ = world().getItemInRoom("randomizer_closed");
    fBoothDoorOpen_ = true;
    if (roBoothDoor_) roBoothDoor_->stopAnimation();
    if (!spriteBooth_) return;
    spriteBooth_->setMouseEnabled(true);
    spriteBooth_->setTouchable(true);
    spriteBooth_->listen("click", this, &Randomizer::onClickBooth);
}

// The question goes on. What he has answered may have been lost; but the server may still have news of it.
void Randomizer::onReturn() {
    constexpr double kNewsComeFirst = 1000;
    Delayer::call(kNewsComeFirst, {this, &Randomizer::lookRound});
}

void Randomizer::lookRound() {
    const bool fAnswered = holdsBooth() && dialog_ && !dialog_->stage();
    if (std::exchange(isPaying_, false))
        return Pcache::ensurePlayer({myId()}, {this, &Randomizer::lookIntoPurse}, true);
    if (fAnswered && fBoothDoorOpen_) giveBack();
}

// Whether the question got lost or its answer: who has paid gets his outfit.
void Randomizer::lookIntoPurse(ParamsGetPlayerInfo* info) {
    if (!isHere()) return;
    const bool fPaid = info && info->player() && info->player()->money.toNumber() < coinsBefore_;
    if (fPaid && holdsBooth() && isInBooth_ && randomizer_) return putOn();
    giveBack();
    WaitBox::tell(dialogTimer_->isRunning() ? WaitBox::End::ConnectionLost : WaitBox::End::TooLate);
}

void Randomizer::onMyExit() {
    dialogTimer_->stop();
    if (isPaying_) dress();  // the answer was slow, and he didn't wait for it
}

bool Randomizer::holdsBooth() const { return isHere() && useridBooth_ != 0 && isMe(useridBooth_); }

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
                                           if (answer) itemFee_ = answer->item();
                                       }});
}

void Randomizer::receivedSlots(const SlotList& list) {
    const bool fKnown = slotBooth_ >= 0 && slotBooth_ < int(list.slots.size());
    const UserStatus slot = fKnown ? list.slots[std::size_t(slotBooth_)] : UserStatus();
    const bool fWasMine = holdsBooth();
    setOccupant(slot.fStatus ? slot.userid : 0);
    if (fWasMine && !holdsBooth()) loseBooth();
    if (!fWasMine && holdsBooth()) enter();
}

// A server may give it away while the connection is lost.
void Randomizer::loseBooth() {
    dialogTimer_->stop();
    if (dialog_ && dialog_->stage()) dialog_->close();
    isInBooth_ = false;
    openDoor();
    walkOut();
}

void Randomizer::receivedSlotChange(const SlotChange& change) {
    if (slotBooth_ < 0 || change.slot != slotBooth_) return;
    if (change.fTaken.value_or(false)) {
        setOccupant(change.userid);
        openDoor();
        if (holdsBooth()) enter();
        return;
    }
    openDoor();
    if (holdsBooth()) Delayer::call(1000, {this, &Randomizer::walkOut});
    isInBooth_ = false;
    setOccupant(0);
}

void Randomizer::setOccupant(int userid) {
    useridBooth_ = userid;
    if (!userid && tooltip_) tooltip_->hide();  // it says that somebody is in there
}

void Randomizer::receivedEcho(const Echo& echo) {
    if (echo.text == kCloseDoor && useridBooth_ != 0 && echo.userid == useridBooth_) closeDoor();
}

void Randomizer::receivedChangedClothes(const AboutUser& news) {
    if (news.userid == useridBooth_) Output::info("randomizer: other clothes");
}

void Randomizer::takeSlot(bool fTake) {
    (void)world().answer(MsgTag::kTagMessageSlotChange, SlotChange{.slot = slotBooth_, .fTake = fTake}, fTake);
}

void Randomizer::giveBack() {
    if (holdsBooth()) takeSlot(false);
}

// --- in and out ---

void Randomizer::onClickBooth() {
    if (!isHere()) return;
    if (holdsBooth()) {
        Output::info("request slot but already have");
    } else if (useridBooth_ != 0) {
        if (!tooltip_) tooltip_ = make<ToolTip>(stage2d(), 120, 0);
        const Rect booth = spriteBooth_->bounds(stage2d());
        tooltip_->show(spriteBooth_.get(), booth.center().x, booth.y, LS("randomizer.inUse"), ToolTip::kAlignBotCenter);
    } else {
        takeSlot(true);
    }
}

// Anew each time: he may have sold something since.
void Randomizer::requestInventory() {
    const auto choose = [this](ParamsInventory* answer) {
        if (answer && isInBooth_ && holdsBooth() && !dialog_) startRandomizer(*answer->rgitem);
    };
    inventory_->requestInventory(Kinventory::Personal, false, myId(), {this, choose});
}

void Randomizer::enter() {
    dialog_ = nullptr;
    world().enableMouse(false);
    walkMe(positionBooth_, {this, &Randomizer::onArrived});
}

void Randomizer::onArrived() {
    if (!holdsBooth()) return walkOut();
    world().rotateTo(myId(), 0);
    isInBooth_ = true;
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
    if (!holdsBooth() || !isInBooth_) throw std::logic_error("user not in booth?");
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (!me || !me->getClothingManager_ZT()) return giveBack();
    randomizer_ = make<ClothingRandomizer>(Ref<ClothingManager>(me->getClothingManager_ZT()));
    for (int attempt = 0; attempt < 3; ++attempt) {
        randomizer_->selectRandomOutfit(things, int(me->getLevel()));
        if (randomizer_->isOutfitDifferentFromCurrent()) return askForFee();
    }
    showError("randomizer.outfits.more");
}

void Randomizer::askForFee() {
    if (!itemFee_) {  // its price is still on its way
        requestFee();
        Delayer::call(500, {this, [this] {
                                if (isInBooth_ && holdsBooth()) askForFee();
                            }});
        return;
    }
    const auto buy = make<Dlb>(LS("randomizer.buy"), Dlb::Function(this, &Randomizer::onBuy));
    const auto cancel = DialogBase2::createDlbNegative(
        LS("randomizer.cancel"), {this, [this] {
                                      dialogTimer_->stop();
                                      giveBack();
                                  }});
    dialog_ = make<DialogMessageBox>(
        LS("randomizer.booth.title"), LS("randomizer.outfit.text", itemFee_->getBuyPriceCoins()),
        DialogBase2::Dlbs{buy, cancel});
    dialog_->showFor(*this);
    waitForAnswer(kAnswerTime);
}

// The player's, and then the server's.
void Randomizer::waitForAnswer(double patience) {
    dialogTimer_->setDelay(patience);
    dialogTimer_->reset();
    dialogTimer_->start();
}

void Randomizer::onNobodyAnswered() {
    if (isPaying_) return lookRound();
    if (!dialog_ || !dialog_->stage()) return;
    dialog_->close();
    giveBack();
}

void Randomizer::onBuy() {
    dialogTimer_->stop();
    const Player* me = Pcache::playerMe();
    if (!me || me->money.toNumber() < itemFee_->getBuyPriceCoins()) {
        return showError("store.market.buy_error.message_insufficient_coins");
    }
    const PayFee fee(kItemidFee, itemFee_->getBuyPriceCoins(), itemFee_->getBuyPriceGems());
    if (!world().send(MsgTag::kTagMessagePayFee, fee)) return askForFee();
    isPaying_ = true;
    coinsBefore_ = me->money.toNumber();
    waitForAnswer(WaitBox::kPatience);
    sendEcho(kCloseDoor);
}

void Randomizer::receivedPayFee(const StatusReply& reply) {
    constexpr int kNotEnoughMoney = 3;
    dialogTimer_->stop();
    isPaying_ = false;
    if (reply.kserror.fSuccess()) return putOn();
    showError(reply.kserror.code() == kNotEnoughMoney
                  ? "store.market.buy_error.message_insufficient_coins"
                  : "store.market.buy_error.message_unexpected");
}

void Randomizer::putOn() {
    if (!holdsBooth() || !isInBooth_ || !randomizer_) throw std::logic_error("user not in booth?");
    closeDoor();
    timeStarted_ = Clock::now();
    Delayer::call(300, {this, &Randomizer::dress});
}

void Randomizer::dress() {
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (!me || !me->getClothingManager_ZT()) return;
    randomizer_->wearOutfit({this, &Randomizer::onDressed});
    world().keep(MsgTag::kTagMessageUpdateClothes, changesToSave(*me->getClothingManager_ZT(), myId()));
}

void Randomizer::onDressed() {
    const double left = kShortestChange - (Clock::now() - timeStarted_);
    if (left > 0) {
        Delayer::call(left, {this, &Randomizer::onDressed});
    } else {
        giveBack();
    }
}

// --- the door ---

void Randomizer::openDoor() {
    if (std::exchange(fBoothDoorOpen_, true)) return;
    if (roBoothDoor_) roBoothDoor_->playAnimation(true, false, 0);
    if (roBoothAnimation_) {
        roBoothAnimation_->stopAnimation();
        roBoothAnimation_->setVisible(false);
    }
    world().playSound("reveal");
}

void Randomizer::closeDoor() {
    if (!std::exchange(fBoothDoorOpen_, false)) return;
    if (roBoothDoor_) roBoothDoor_->playAnimation(false, true, 2);
    if (roBoothAnimation_) {
        roBoothAnimation_->playAnimation(false, true, 1);
        roBoothAnimation_->setVisible(true);
    }
    world().playSound("randomizer");
}

void Randomizer::showError(const char* text, const char* title) {
    giveBack();
    inform(LS(title), LS(text));
}

static const Components::Entry<Randomizer> kRandomizerModule("randomizer");

}  // namespace zantalia
