#include "client/roomgames/jobs/bakery/ViraVarur.h"

#include "client/boot/ComponentFactory.h"
#include "client/quests/QuestHint.h"
#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::Xml;

static constexpr int kBakeryPlaceID = 119;
static constexpr char kBehindCakes[] = "behindCounter";
enum BakeryPopup { kWelcomeBaker, kNobodyWantsIt, kWaitsTooLong, kBakersShiftOver, kOneBakingAVisit };

ViraVarur::ViraVarur() : JobRoom(kBakeryPlaceID, FS("Vira Varur")) {}
ViraVarur::~ViraVarur() = default;

void ViraVarur::onStart() {
    JobRoom::onStart();
    for (const Xml& shape : world().getRoomXML().child("CakeMenu").children("CakeShape")) shapes_.emplace_back(shape);
    bakerWanted_ = wordedButton("Btn_BakerWanted_Other", LS("cake.wanted"), {this, [this] { askForJob(false); }});
    leaveJob_ = wordedButton("btn_LeaveJob", LS("cake.leavejob"), {this, &ViraVarur::quit});
    bakerWanted_->setName("bakerWanted");
    leaveJob_->setName("leaveJob");
    put(bakerWanted_, "sign");
    put(leaveJob_, "sign");
    put(oven_ = make<Sprite>(), "oven_cake");
    put(table_ = make<Sprite>(), "frosting_cake");
    put(poof_ = make<Sprite>(), "frosting_poof");
    poof_->setTouchable(false);
    for (const CakeShape& shape : shapes_) {
        constexpr double kFinger = 46;
        const Ref<Sprite> button = cakeButtons_.emplace_back(tapArea(shape.name, kFinger, kFinger));
        button->listen("click", this, [this, name = shape.name] { sendEcho("PrepareCake:" + name); });
        put(button, shape.name);
    }
    openFloor(kBehindCakes, false);
}

void ViraVarur::onLoaded() {
    frosting_ = make<FrostingStation>(world().getItemInRoom("frosting"),
                                      runtime::Callback<void(const std::string&)>(this, &ViraVarur::chooseFrosting));
    watchItem("menu_card", {this, &ViraVarur::openMenu});
    QuestHint::register_("order(119)", world().getItemInRoom("menu_card"));
}

void ViraVarur::onMyExit() {
    QuestHint::unregister(HintPattern("order(119)"), world().getItemInRoom("menu_card"));
    closeMenu();
    clearCounter();
    if (orderInfo_) orderInfo_->cancel();
    for (const auto& [userid, order] : std::exchange(orders_, {})) order.destroy();
    JobRoom::onMyExit();
}

void ViraVarur::onEntry(int userid) {
    visible_.insert(userid);
    JobRoom::onEntry(userid);
}

// On the card one finds out how to order.
bool ViraVarur::isWorkedWith(const runtime::Rect& box, const DisplayObject& space) const {
    const RoomObject* card = world().getItemInRoom("menu_card");
    return card && !card->bounds(&space).intersected(box).isEmpty();
}

// --- the job ---

void ViraVarur::onSlotMade(Slot& slot) {
    if (slot.Type() != "baker") return;
    addJob(slot, bakerWanted_.get());
    constexpr double kWidth = 90, kHeight = 90, kAboveCounter = 150;
    auto place = make<Sprite>();
    place->addChild(place_ = tapArea("baker", kWidth, kHeight))->setPosition(-kWidth / 2, -kAboveCounter);
    place_->listen("click", this, [this] { askForJob(true); });
    put(place, slot.PersonPosition());
}

// Whoever goes to the baker's place means it, also a second time.
void ViraVarur::askForJob(bool fAgain) {
    const Slot* job = freeSlot("baker");
    if (!job) return;
    if (fHasWorked_ && !fAgain) return showPopUpBox(kOneBakingAVisit, 5000);
    claim(*job);
}

void ViraVarur::onTaken(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->takeJob(userid, Job::kShift);
    if (!isMe(userid)) return;
    if (orders_.contains(userid)) sendEcho("RemoveOrder");
    closeMenu();
    walkToWork(slot, kBehindCakes, {this, [this] { sendEcho("TryOnBakerClothes"); }});
    sendVeskInformationToServer(0, "becomeBaker");
}

void ViraVarur::dress(int userid) {
    const Slot* slot = slotOf(userid, "baker");
    if (slot) jobAt(slot->SlotNum())->wearUniform(world(), uniformOf("Baker", userid));
}

void ViraVarur::onReceivedStart(const WorkStarted& news) {
    if (isMe(news.userid) && myJob()) myJob()->showJobClock(world());
}

void ViraVarur::endShift() {
    const Slot* slot = slotOf(myId(), "baker");
    if (!slot) return;
    request(*slot, false);
    world().keep(MsgTag::kTagMessageEnd, EndWork{.jobID = 0});
}

void ViraVarur::onFreed(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    requestClothes(userid);
    job->leaveJob();
    holdInHand(userid, "");
    clearCounter();
    if (!isMe(userid)) return;
    sendEcho("BakerSlotEmpty");  // some programs put up their sign by that
    fHasWorked_ = true;
    showPopUpBox(kBakersShiftOver, 10000, {FS(std::to_string(completed_)), FS(std::to_string(lost_))});
    leaveWork(kBehindCakes);
}

void ViraVarur::onControls() {
    bakerWanted_->setVisible(!holderOf("baker"));
    if (place_) place_->setTouchable(!holderOf("baker"));
    leaveJob_->setVisible(isBaker());
    for (const Ref<Sprite>& button : cakeButtons_) button->setTouchable(isBaker());
    const bool fMayOrder = !isBaker() && !orders_.contains(myId());
    if (RoomObject* card = world().getItemInRoom("menu_card")) card->setCursor(fMayOrder ? "hand" : "");
}

// --- what happens on the counter: every program shows it, the baker's takes the taps ---

void ViraVarur::onEchoMessage(int userid, const Words& words) {
    const std::string &verb = words[0], &what = words.size() > 1 ? words[1] : words[0];
    const bool fBaker = userid == holderOf("baker");
    if (verb == "PlaceOrder" && words.size() > 2) showOrder(userid, words[1], words[2]);
    if (verb == "RequestOrderInfo") answerOrderInfo(userid);
    if (verb == "ShowOrder" && words.size() > 4 && isMe(std::atoi(what.c_str()))) {
        showOrder(userid, words[2], words[3], std::atof(words[4].c_str()));
    }
    if (verb == "RemoveOrder") {
        if (isBaker() && !isMe(userid)) ++lost_;
        removeOrder(userid);
    }
    const bool fCake = words.back().find(",cost") != std::string::npos;  // a sweet leaves a hat where it is
    if (verb == "wearSpecial" && fCake) takeOffAroundCake(userid);
    if (verb == "removeSpecial" && !fBaker) dressAfterCake(userid);  // the baker changes into his coat
    if (verb == "PenalizeBaker" && isBaker() && !isMe(userid)) penalizeMe(kWaitsTooLong, {FS(what)});
    if (!fBaker) return;
    if (verb == "TryOnBakerClothes") {
        dress(userid);
        if (isMe(userid)) {
            world().keep(MsgTag::kTagMessageStart, StartWork{.time = int(Job::kShift), .jobID = 0});
            showPopUpBox(kWelcomeBaker, 10000);
        }
    }
    if (verb == "OrderDelivered") onDelivered(userid, std::atoi(what.c_str()));
    if (verb == "PrepareCake") prepareCake(what);
    if (verb == "PickUpCake") pickUpCake(userid, what);
    if (verb == "StartFrosting") startFrosting(userid, what);
    if (verb == "PickUpFrostedCake") pickUpFrostedCake(userid);
}

void ViraVarur::showCake(const Ref<Sprite>& place, const std::string& picture, const std::string& name,
                         const runtime::Callback<void()>& onTap) {
    constexpr double kCakeScale = 0.5;
    place->removeChildren();
    auto cake = place->addChild(make<Sprite>());
    cake->setName(name);
    loadPicture(picture, {this, [cake](const Ref<DisplayObject>& art) { cake->addChild(art)->setScale(kCakeScale); }});
    if (!isBaker() || !onTap) return;
    cake->setButtonMode(true);
    cake->setMouseChildren(false);
    cake->listen("click", this, [onTap] { onTap(); });
}

void ViraVarur::prepareCake(const std::string& shape) {
    const CakeShape* cake = shapeNamed(shape);
    if (!cake) return;
    baking_ = shape;
    world().playSound("ovenrunning");
    const auto baked = [this, cake, shape] {
        if (baking_ != shape) return;
        world().stopSound("ovenrunning");
        playClip(oven_, cake->baking, nullptr);
        if (!isBaker()) return;
        constexpr double kWidth = 120, kHeight = 90;
        const Ref<Sprite> tap = tapArea("bakedCake", kWidth, kHeight);
        tap->listen("click", this, [this, shape] { sendEcho("PickUpCake:" + shape); });
        loadPicture(cake->baking, {this, [this, tap](const Ref<DisplayObject>&) { oven_->addChild(tap); }});
    };
    playClip(oven_, "animation/oven_cake_baking.svg", {this, baked});
    if (!isBaker()) return;
    const auto showColours = [this](int) { world().scroll(spot("frostingStation")); };  // needed next
    world().walkTo(myId(), spot("oven"), {this, showColours});
}

void ViraVarur::pickUpCake(int userid, const std::string& shape) {
    world().stopSound("ovenrunning");  // after a gap of the network he hears of all steps at once
    oven_->removeChildren();
    baking_.clear();
    carried_ = shape;
    holdInHand(userid, shape);
    if (!isBaker()) return;
    closeNotice(kWelcomeBaker);  // on phones it would lie on the colours
    disarmBubbles();
    frosting_->enable(true);
}

void ViraVarur::chooseFrosting(const std::string& color) {
    frosting_->enable(false);
    walkMe(spot("frostingStation"), {this, [this, color] {
                                         if (isBaker()) sendEcho("StartFrosting:" + color);
                                     }});
}

void ViraVarur::startFrosting(int userid, const std::string& color) {
    constexpr double kPutsItDown = 1000;
    const CakeShape* cake = shapeNamed(carried_);
    const CakeShape::Frosted* done = cake ? cake->inColor(color) : nullptr;
    holdInHand(userid, "");
    disarmBubbles();
    frosted_ = carried_;
    color_ = color;
    if (!done) return;
    showCake(table_, cake->icon, "plainCake", nullptr);
    const auto frosted = [this, done] {
        if (frosted_.empty()) return;
        world().stopSound("froster");
        poof_->removeChildren();
        showCake(table_, done->icon, "frostedCake", {this, [this] { sendEcho("PickUpFrostedCake"); }});
    };
    step_ = Delayer::call(kPutsItDown, {this, [this, frosted] {
                                            world().playSound("froster");
                                            playClip(poof_, "animation/vira_varur_poof.svg", {this, frosted});
                                        }});
}

void ViraVarur::pickUpFrostedCake(int userid) {
    if (step_) step_->cancel();
    world().stopSound("froster");
    for (const Ref<Sprite>& place : {table_, poof_}) place->removeChildren();
    holdInHand(userid, frosted_ + color_);
    if (!isBaker()) return;
    fReady_ = true;
    constexpr int kBakerAndHisGuest = 2;
    const bool fWrong = armBubbles() == 0 && !orders_.empty();
    if (fWrong && int(visible_.size()) > kBakerAndHisGuest) penalizeMe(kNobodyWantsIt);
}

void ViraVarur::clearCounter() {
    if (step_) step_->cancel();
    for (const char* sound : {"ovenrunning", "froster"}) world().stopSound(sound);
    for (const Ref<Sprite>& place : {oven_, table_, poof_}) place->removeChildren();
    baking_.clear();
    frosted_.clear();
    if (frosting_) frosting_->enable(false);
    disarmBubbles();
}

static const Components::Entry<ViraVarur> kViraVarurModule("viravarur");

}  // namespace zantalia
