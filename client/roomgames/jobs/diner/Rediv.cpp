#include "client/roomgames/jobs/diner/Rediv.h"

#include "client/boot/ComponentFactory.h"
#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::make;
using runtime::Xml;

static constexpr int kDinerPlaceID = 113;
static constexpr char kDinersCounter[] = "behindCounter";
enum DinerPopup { kWelcomeServer, kGuestWaits, kServersShiftOver, kOneServingAVisit, kOthersDoItAll };

Rediv::Rediv() : JobRoom(kDinerPlaceID, FS("Tansy's Diner")) {}
Rediv::~Rediv() = default;

void Rediv::onStart() {
    JobRoom::onStart();
    for (const Xml& item : world().getRoomXML().child("FoodMenu").children("MenuItem")) foods_.emplace_back(item);
    prompt_ = make<JobSign>(LS("vinyl.helpwanted"), runtime::Callback<void()>(this, [this] { onDoor(); }));
    put(prompt_, "sign");
    for (const FoodItem& food : foods_) {
        Machine& machine = machines_[food.name];
        put(machine.lamp = make<runtime::Sprite>(), food.name);
        put(machine.dish = make<runtime::Sprite>(), "dish" + food.name);
        machine.lamp->setTouchable(false);
        machine.dish->setMouseChildren(false);
        machine.dish->setButtonMode(true);
        machine.dish->listen("click", this, [this, name = food.name] { onMachine(name); });
    }
    openFloor(kDinersCounter, false);
}

void Rediv::onLoaded() {
    watchItem("Kitchen_door", {this, &Rediv::onDoor});
    for (int table = 1; world().getItemInRoom("menu" + std::to_string(table)); ++table) {
        const std::string card = "menu" + std::to_string(table);
        watchItem(card, {this, [this, card] { return openMenu(card); }});
    }
    for (const FoodItem& food : foods_) {
        std::string thing = food.name;
        thing[0] = char(std::tolower(thing[0]));
        takeTapsAllOver(thing);
        watchItem(thing, {this, [this, name = food.name] {
                              onMachine(name);
                              return isServer(myId());
                          }});
    }
    if (RoomObject* door = world().getItemInRoom("Kitchen_door")) door->stopAnimation();
}

void Rediv::onMyExit() {
    closeMenu();
    for (const Ref<Cancellable>& waiting : {lapse_, dismissal_}) {
        if (waiting) waiting->cancel();
    }
    serverTimers_.clear();
    eating_ = nullptr;
    for (const Ref<Plate>& plate : plates_) plate->clear();
    JobRoom::onMyExit();
}

void Rediv::onSlotMade(Slot& slot) {
    if (slot.Type() == "server") addJob(slot, prompt_.get());
    if (slot.Type() == "seat") plates_.push_back(make<Plate>(*this, slot.SlotNum()));
}

void Rediv::onEntry(int userid) {
    JobRoom::onEntry(userid);
    if (!isMe(userid)) tellMyOrder(userid);
}

// The seat of whoever goes is free again.
void Rediv::onExit(int userid) {
    JobRoom::onExit(userid);
    if (!isMe(userid)) world().ask(*Message::makeMessage(MsgTag::kTagMessageGetSlots));
}

void Rediv::onReceivedStart(const WorkStarted& news) {
    if (isMe(news.userid)) jobID_ = news.jobID.value_or(0);
}

void Rediv::onControls() {
    const bool fMine = isServer(myId());
    prompt_->setVisible(fMine || freeSlot("server"));
    prompt_->setText(LS(fMine ? "vinyl.clockout" : "vinyl.helpwanted"));
    timeMyOrder();
    updateKitchen();
}

// --- the job ---

bool Rediv::onDoor() {
    if (isServer(myId())) return quit(), true;
    const Slot* job = freeSlot("server");
    if (!job) return false;
    if (fHasWorked_) return showPopUpBox(kOneServingAVisit, 10000), true;
    if (claim(*job)) sendVeskInformationToServer(0, "becomeServer");
    return true;
}

void Rediv::endShift() {
    const Slot* slot = slotOf(myId(), "server");
    if (!slot) return;
    request(*slot, false);
    world().keep(MsgTag::kTagMessageEnd, EndWork{.jobID = jobID_});
}

void Rediv::onTaken(Slot& slot, int userid) {
    if (slot.Type() == "plate") {
        if (!isMe(userid)) return;
        const int seat = slot.SlotNum() - firstSlot("plate")->SlotNum();
        return bringTo(slot.PersonPosition(), {this, [this, seat] { serve(seat); }});
    }
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->takeJob(userid, Job::kShift);
    moveDoor(true);
    if (!isMe(userid)) return;
    delivered_ = missed_ = othersInARow_ = 0;
    openFloor(kDinersCounter, true);
    job->showJobClock(world());
    pausePointer();
    goBehindDoor();
}

void Rediv::onFreed(Slot& slot, int userid) {
    if (slot.Type() == "seat") {
        if (Plate* plate = plateOf(std::to_string(slot.SlotNum()))) plate->clear();
    }
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->leaveJob();
    moveDoor(true);
    if (!isMe(userid)) return;
    fHasWorked_ = true;
    closePopUp();
    pausePointer();
    goBehindDoor();
}

// --- behind the kitchen door: each who changes does it for himself ---

void Rediv::goBehindDoor() {
    walkMe(spot("kitchen"), {this, [this] { sendEcho("onWalkArrivedBehindDoor"); }});
}

void Rediv::moveDoor(bool fOpen) {
    if (RoomObject* door = world().getItemInRoom("Kitchen_door")) door->playAnimation(!fOpen);
}

void Rediv::dress(int userid) {
    const Slot* slot = slotOf(userid, "server");
    if (slot) jobAt(slot->SlotNum())->wearUniform(world(), uniformOf("Barista", userid));
}

void Rediv::changeClothes(int userid) {
    constexpr double kDoorCloses = 500, kChanges = 2500;
    moveDoor(false);
    world().setCharacterVisible(userid, false);
    Delayer::call(kDoorCloses, {this, [this, userid] {
                                    if (!isHere()) return;
                                    if (isServer(userid)) return dress(userid);
                                    holdInHand(userid, "");
                                    requestClothes(userid);
                                }});
    if (!isMe(userid)) return;
    if (changing_) changing_->cancel();  // his shift has ended while he changed
    changing_ = Delayer::call(kChanges, {this, [this] {
                                             if (isHere()) sendEcho("OpenDoor");
                                         }});
}

void Rediv::comeOut(int userid) {
    moveDoor(true);
    world().setCharacterVisible(userid, true);
    if (!isMe(userid)) return;
    resumePointer();
    const Slot* slot = slotOf(userid, "server");
    if (slot) {
        world().keep(MsgTag::kTagMessageStart, StartWork{.time = int(Job::kShift), .jobID = 0});
        showPopUpBox(kWelcomeServer, 8000);
    } else {
        showPopUpBox(kServersShiftOver, 10000, {FS(std::to_string(delivered_)), FS(std::to_string(missed_))});
        closeOnceLeft(kDinersCounter);
    }
    walkMe(slot ? slot->PersonPosition() : wayOut(), {this, [this] { sendEcho("onWalkArrivedOutsideDoor"); }});
}

void Rediv::onEchoMessage(int userid, const Words& words) {
    if (words[0] == "onWalkArrivedBehindDoor") return changeClothes(userid);
    if (words[0] == "OpenDoor") return comeOut(userid);
    if (words[0] == "onWalkArrivedOutsideDoor") return moveDoor(false);
    if (words[0] == "PenalizeServer" && words.size() > 2) {
        const bool fMe = isMe(std::atoi(words[1].c_str())) && isServer(myId()) && !isMe(userid);
        if (fMe) penalizeMe(kGuestWaits, {FS(words[2])});
        return;
    }
    if (words.size() > 1) onOrderEcho(userid, words);
}

void Rediv::noteDelivery(int server) {
    constexpr double kReadsIt = 8000;
    if (!isServer(myId())) return;
    othersInARow_ = isMe(server) ? 0 : othersInARow_ + 1;
    if (isMe(server)) ++delivered_;
    if (othersInARow_ < kTooManyInARow) return;
    showPopUpBox(kOthersDoItAll, kReadsIt);
    dismissal_ = Delayer::call(kReadsIt, {this, &Rediv::quit});
}

static const Components::Entry<Rediv> kRedivModule("vinyl");

}  // namespace zantalia
