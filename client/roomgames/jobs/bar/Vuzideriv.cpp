#include "client/roomgames/jobs/bar/Vuzideriv.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/ask.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;

static constexpr int kPlaceID = 168;
static constexpr char kEchoCarrying[] = "carries-drink", kEchoEmpty[] = "empty-glass";
static constexpr char kBehindBar[] = "barFloor", kDrink[] = "drink";
enum BarLine { kYourDrink = 1, kPouring, kCheers };

Vuzideriv::Vuzideriv() : JobRoom(kPlaceID, LS("dazmora.hired")) {}
Vuzideriv::~Vuzideriv() = default;

void Vuzideriv::onStart() {
    JobRoom::onStart();
    const auto sign = [&](const char* key, const char* spotName, void (Vuzideriv::*click)()) {
        auto made = make<JobSign>(LS(key), runtime::Callback<void()>(this, click));
        made->setName(key);
        put(made, spotName);
        return made;
    };
    spriteHelpWanted_ = sign("dazmora.helpwanted", "sign", &Vuzideriv::onHelpWanted);
    spritePourDrink_ = sign("dazmora.makedrink", "sign", &Vuzideriv::pourDrink);
    spriteLeaveJob_ = sign("dazmora.leavejob", "leaveJob", &Vuzideriv::leaveJob);
    makeDrink();
    openFloor(kBehindBar, false);
}

void Vuzideriv::onLoaded() {
    watchItem("soda_hit", {this, [this] {
                               pourDrink();
                               return isBartender();
                           }});
}

void Vuzideriv::onMyExit() {
    if (drinkTimer_) drinkTimer_->cancel();
    flight_ = nullptr;
    JobRoom::onMyExit();
}

void Vuzideriv::onSlotMade(Slot& slot) {
    if (slot.Type() == "waiter") addJob(slot, spriteHelpWanted_.get());
}

void Vuzideriv::onTaken(Slot& slot, int userid) {
    if (slot.Type() == "waiter") hireBartender(slot, userid);
    if (slot.Type() == kDrink && isMe(userid)) pickUpDrink(slot);
}

void Vuzideriv::onFreed(Slot& slot, int userid) {
    if (slot.Type() == "waiter") retireBartender(slot, userid);
    if (slot.Type() != kDrink) return;
    fKnowsBar_ = true;
    // The guest has the drink in his hand now, and so everybody sees it there.
    if (isDrinkOnBar() && world().getCharacter(userid) && !slotOf(userid, "waiter")) carryDrink(userid);
    removeDrinkFromBar();
}

void Vuzideriv::onControls() {
    const bool fMine = isBartender();
    spriteHelpWanted_->setVisible(!holderOf("waiter"));
    spritePourDrink_->setVisible(fMine && !isDrinkOnBar() && !flight_);
    spriteLeaveJob_->setVisible(fMine);
    if (RoomObject* machine = world().getItemInRoom("soda_hit")) {
        machine->setCursor(spritePourDrink_->visible() ? "hand" : "");
    }
    drink_->setCursor(fMine || !hasDrink(myId()) ? "hand" : "");
}

// --- the job ---

void Vuzideriv::onHelpWanted() {
    const Slot* job = freeSlot("waiter");
    if (!job) return;
    if (fHasWorked_) return inform(LS("dazmora.job"), LS("dazmora.job_msg"));
    claim(*job);
}

void Vuzideriv::hireBartender(Slot& slot, int userid) {
    constexpr double kReadsIt = 15000;
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    removeDrink(userid);
    job->takeJob(userid, 1000 * world().getRoomXML().child("Waiter").number("timelimit", 0));
    dress(userid);
    if (!isMe(userid)) return;
    walkToWork(slot, kBehindBar, {this, [this] {
                                      isBehindBar_ = true;
                                      world().rotateTo(myId(), 0, true);  // to his guests
                                      showPopUpBox(0, kReadsIt);
                                  }});
    job->sendJobStartMessage(world());
    job->showJobClock(world());
    sendVeskInformationToServer(0, "becomeWaiter");
}

void Vuzideriv::retireBartender(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    requestClothes(userid);
    job->leaveJob();
    fHasWorked_ = isMe(userid);  // until somebody else has poured
    if (!isMe(userid)) return;
    isBehindBar_ = false;
    closePopUp();
    world().rotateTo(myId(), 0);
    leaveWork(kBehindBar);
}

void Vuzideriv::leaveJob() {
    if (const Slot* slot = slotOf(myId(), "waiter")) request(*slot, false);
}

void Vuzideriv::dress(int userid) {
    const Slot* slot = slotOf(userid, "waiter");
    if (slot) jobAt(slot->SlotNum())->wearUniform(world(), uniformOf("Waiter", userid));
}

void Vuzideriv::onMyMove(const Position& to) {
    if (isBehindBar_ && !spot(kBehindBar).contains(to)) leaveJob();
}

// --- the drink on the bar ---

void Vuzideriv::makeDrink() {
    constexpr double kSize = 0.5;
    const Ref<DisplayObject> glass = ArtLibrary::create(Kworld::current().fDazmora() ? "MC_Tankard" : "MC_Drink");
    auto holder = make<Sprite>();
    holder->setName(kDrink);
    const runtime::Rect bounds = glass->bounds(glass.get());
    glass->setScale(kSize);
    glass->setPosition(-(bounds.x + bounds.width / 2) * kSize, -(bounds.y + bounds.height) * kSize);
    holder->addChild(glass);
    holder->setButtonMode(true);
    holder->setMouseChildren(false);
    SpriteHelper::keepTaps(*holder);
    holder->listen("click", this, &Vuzideriv::requestPickUpDrink);
    drink_ = runtime::as<RoomObject3D>(world().addItemToRoom(holder, spot("drink1")));
    drink_->enableScaling(false);
    drink_->setVisible(false);
}

// The drink stands on the bar once the word has come back, for him as for everybody.
void Vuzideriv::pourDrink() {
    if (!isBartender() || !spritePourDrink_->visible()) return;
    spritePourDrink_->setVisible(false);
    const int place = 1 + runtime::Chance::below(numberOf(kDrink));
    broadcastDrinkOnBar(spot(kDrink + std::to_string(place)), true);
    sendVeskInformationToServer(0, "pourDrink");
    sendRoomChat(kPouring);
}

void Vuzideriv::broadcastDrinkOnBar(const Position& place, bool fAnimation) {
    world().keep(MsgTag::kTagMessageEcho,
                 DrinkPoured{myId(), kBarRoom, kPourDrink, int(place.a), int(place.b), int(place.c), fAnimation});
}

void Vuzideriv::onMessage(const Message& message) {
    if (message.getTag() == MsgTag::kTagMessageEcho) {
        const auto drink = readRecord<DrinkPoured>(message);
        if (drink.room == kBarRoom && drink.text == kPourDrink) return addDrinkFromMessage(drink);
    }
    JobRoom::onMessage(message);
    if (message.getTag() == MsgTag::kTagMessageGetSlots) fKnowsBar_ = false;  // he has come, or come back
}

void Vuzideriv::addDrinkFromMessage(const DrinkPoured& drink) {
    if (std::exchange(fKnowsBar_, true) && !drink.fFresh) return;  // that was for a newcomer; it may be gone by now
    const Position place(drink.x, drink.y, drink.z);
    flight_ = nullptr;
    if (!drink.fFresh) {
        drink_->setPosition(place);
        drink_->setVisible(true);
        return onControls();
    }
    RoomObject* machine = world().getItemInRoom("soda");
    if (machine) machine->playAnimation(false, true);
    flight_ = make<DrinkAnimation>(drink_, spot("newDrink"), place, runtime::Callback<void()>(this, [this] {
                                       flight_ = nullptr;
                                       if (RoomObject* still = world().getItemInRoom("soda")) still->stopAnimation();
                                       onControls();
                                   }));
    onControls();
}

void Vuzideriv::removeDrinkFromBar() {
    flight_ = nullptr;
    drink_->setVisible(false);
}

void Vuzideriv::requestPickUpDrink() {
    if (isBartender()) return sendRoomChat(kYourDrink);
    const Slot* slot = freeSlot(kDrink);
    if (slot && !flight_ && !hasDrink(myId())) request(*slot, true);
}

// --- customers ---

std::optional<Position> Vuzideriv::getCharacterPositionForDrink() const {
    for (int place = 1; isDrinkOnBar() && place <= numberOf(kDrink); ++place) {
        const std::string number = std::to_string(place);
        if (spot(kDrink + number) == drink_->getPosition()) return spot("customer" + number);
    }
    return std::nullopt;
}

void Vuzideriv::pickUpDrink(const Slot& slot) {
    constexpr double kFirstSip = 1000;
    const std::optional<Position> bar = getCharacterPositionForDrink();
    if (!bar || hasDrink(myId())) return void(request(slot, false));
    leavePlace();
    walkMe(*bar, {this, [this, number = slot.SlotNum()] {
                      if (!slotAt(number) || !isMe(slotAt(number)->UserID())) return;
                      request(*slotAt(number), false);
                      sendRoomChat(kCheers);
                      Delayer::call(kFirstSip, {this, [this] {
                                                    if (isHere()) comeBack();
                                                }});
                  }});
}

bool Vuzideriv::hasDrink(int userid) const { return inHandOf(userid) == kDrink; }

void Vuzideriv::carryDrink(int userid) {
    constexpr double kLasts = 5 * kMinutes;
    holdInHand(userid, kDrink, true);
    if (!isMe(userid)) return;
    if (drinkTimer_) drinkTimer_->cancel();
    drinkTimer_ = Delayer::call(kLasts, {this, [this] {
                                             if (hasDrink(myId())) sendEcho(kEchoEmpty);
                                             removeDrink(myId());
                                             onControls();
                                         }});
}

void Vuzideriv::removeDrink(int userid) {
    if (hasDrink(userid)) holdInHand(userid, "");
}

// Newcomers learn what stands on the bar, and who has a glass.
void Vuzideriv::onEntry(int userid) {
    JobRoom::onEntry(userid);
    if (isMe(userid)) return;
    if (isBartender() && isDrinkOnBar() && !flight_) broadcastDrinkOnBar(drink_->getPosition(), false);
    if (hasDrink(myId())) sendEcho(kEchoCarrying);
}

void Vuzideriv::onEchoMessage(int userid, const Words& words) {
    if (words[0] == kEchoCarrying && !isMe(userid)) holdInHand(userid, kDrink);
    if (words[0] == kEchoEmpty && !isMe(userid)) removeDrink(userid);
}

static const Components::Entry<Vuzideriv> kVuziderivModule("shipwreck");

}  // namespace zantalia
