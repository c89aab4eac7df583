#include "client/roomgames/jobs/JobRoom.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject3D.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldEvent.h"
#include "runtime/StateButton.h"
#include "runtime/System.h"

namespace zantalia {

using runtime::Event;
using runtime::make;
using runtime::Xml;

void JobRoom::onStart() {
    const Xml room = world().getRoomXML();
    for (const Xml& slot : room.child("Slots").children("Slot")) plans_.emplace_back(slot);
    for (const Xml& activity : room.child("VeskActivity").children("Activity")) {
        points_[activity["name"]] = activity.number("points", 0);
    }
    for (const Xml& popup : room.child("Popups").children("Popup")) popups_.push_back(popup["message"]);
    hear(WorldEvent::WALK_STOP, {this, &JobRoom::onWalkStop});
    hear(WorldEvent::CHARACTER_CHANGED, {this, [this](WorldEvent& event) { onChanged(event.getUserID()); }});
    hear(WorldEvent::CARD, {this, [this](WorldEvent& event) {
                                if (myJob()) myJob()->makeWayFor(event.getDialog());
                            }});
}

void JobRoom::onMyExit() {
    for (const Ref<Slot>& slot : slots_) {
        if (isMe(slot->UserID())) request(*slot, false);
    }
    holdInHand(myId(), "");
    resumePointer();
    closePopUp();
    for (const auto& [slot, job] : jobs_) job->destroy();
    jobs_.clear();
    slots_.clear();
}

// --- messages ---

void JobRoom::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    const int userid = readRecord<AboutUser>(message).userid;
    if (kind == MsgTag::kTagMessageGetSlots) return onReceivedGetSlotsMessage(readRecord<SlotList>(message));
    if (kind == MsgTag::kTagMessageSlotChange) return onSlotChange(readRecord<SlotChange>(message));
    if (kind == MsgTag::kTagMessageEcho) {
        const Words words = HelperString::split(readRecord<Echo>(message).text, ':');
        if (!slots_.empty()) return onEchoMessage(userid, words);
        early_.emplace_back(userid, words);
        return;
    }
    if (kind == MsgTag::kTagMessageStart) return onReceivedStart(readRecord<WorkStarted>(message));
    if (!isMe(userid)) return;
    if (kind == MsgTag::kTagMessagePowerball) score_ = 0;
    if (kind == MsgTag::kTagMessageRoomActivity) score_ = readRecord<RoomActivity>(message).score.value_or(score_);
    if (kind == MsgTag::kTagMessageSkip && myJob()) myJob()->applyPenalty();
    if (kind == MsgTag::kTagMessageEnd && myJob()) onReceivedEnd();
    if (kind == MsgTag::kTagMessageMove) {
        const Destination to = readRecord<MoveNews>(message).to;
        goal_ = {double(to.x), double(to.y)};
        onMyMove(goal_);
    }
}

void JobRoom::sendRoomChat(int id) { world().keep(MsgTag::kTagMessageRoomChat, RoomLine{myId(), id}); }

void JobRoom::requestClothes(int userid) {
    if (!world().getCharacter(userid)) return;
    world().ask(*messageWith(MsgTag::kTagMessageClothes, UserFields{userid, "location"}));
}

void JobRoom::sendVeskInformationToServer(double points, const std::string& activity) {
    if (const auto found = points_.find(activity); !activity.empty())
        points = found == points_.end() ? 0 : found->second;
    score_ += points;
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = int(score_)});
}

// --- slots ---

void JobRoom::onReceivedGetSlotsMessage(const SlotList& list) {
    const std::size_t count = std::min(list.slots.size(), plans_.size());
    for (std::size_t i = 0; i < count; ++i) {
        if (i == slots_.size()) makeSlot(plans_[i]);
        const int before = slots_[i]->UserID();
        const int now = list.slots[i].fStatus ? list.slots[i].userid : 0;
        slots_[i]->setHolder(now, now ? world().getName(now) : "");
        if (before == now) continue;
        if (now) onAnswer(*slots_[i]);
        if (before) onFreed(*slots_[i], before);
        Job* job = jobAt(int(i));
        if (job && isMe(before)) forgetShift(*slots_[i]);
        if (job && now && !isMe(now)) job->takeJob(now);
        if (job && isMe(now)) onTaken(*slots_[i], now);  // the answer to that was lost
        if (now && world().getCharacter(now)) dress(now);
    }
    armSeats();
    for (const auto& [userid, words] : std::exchange(early_, {})) onEchoMessage(userid, words);
    onControls();
}

void JobRoom::makeSlot(const Slot::Plan& plan) {
    const Ref<Slot> slot = slots_.emplace_back(make<Slot>(plan, int(slots_.size())));
    if (plan.type == "seat") {
        constexpr int kBehindSitter = 1;  // whose card opens by a tap on him
        world().addItemToRoomXY(slot, int(plan.tap.x), int(plan.tap.y), int(plan.person.b) + kBehindSitter);
        SpriteHelper::keepTaps(*slot);
        slot->listen("click", this, [this, seat = slot.get()] { onSeatClick(*seat); });
    }
    onSlotMade(*slot);
}

void JobRoom::onSlotChange(const SlotChange& news) {
    const Ref<Slot> slot(slotAt(news.slot));
    if (!slot) return;
    const int userid = news.userid;
    const bool fTaken = news.fTaken.value_or(false);
    if (!fTaken && slot->UserID() != userid) return;
    slot->setHolder(fTaken ? userid : 0, fTaken ? world().getName(userid) : "");
    armSeats();
    const bool fWaits = pause_ && asked_ == slot->SlotNum() && slot->Type() != "seat";
    if (fTaken) onAnswer(*slot);
    const Slot* other = fWaits && fTaken && !isMe(userid) ? freeSlot(slot->Type()) : nullptr;
    if (other) claim(*other);  // two want to at once, and there is room for both
    const bool fMyJobEnds = !fTaken && isMe(userid) && jobAt(slot->SlotNum());
    if (fMyJobEnds && asked_ < 0) resumePointer();  // he may still have been on his way there
    if (fTaken && isMe(userid)) releaseOldSlot(*slot);
    fTaken ? onTaken(*slot, userid) : onFreed(*slot, userid);
    onControls();
}

// The player has the place, or somebody else was quicker. To a seat he goes first.
void JobRoom::onAnswer(const Slot& slot) {
    if (asked_ != slot.SlotNum() || (slot.Type() == "seat" && isMe(slot.UserID()))) return;
    asked_ = -1;
    resumePointer();
}

bool JobRoom::request(const Slot& slot, bool fTake) {
    return world().answer(MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot.SlotNum(), .fTake = fTake}, fTake);
}

bool JobRoom::claim(const Slot& slot) {
    if (!request(slot, true)) return false;
    asked_ = slot.SlotNum();
    pausePointer();
    return true;
}

// One place at a time. A plate or a drink that he is on his way to is none.
void JobRoom::releaseOldSlot(const Slot& kept) {
    const auto isPlace = [this](const Slot& slot) { return slot.Type() == "seat" || jobAt(slot.SlotNum()); };
    if (!isPlace(kept)) return;
    for (const Ref<Slot>& slot : slots_) {
        if (slot != &kept && isMe(slot->UserID()) && isPlace(*slot)) request(*slot, false);
    }
}

Slot* JobRoom::slotAt(int number) const {
    return number >= 0 && number < int(slots_.size()) ? slots_[std::size_t(number)].get() : nullptr;
}
Slot* JobRoom::slotOf(int userid, const std::string& type) const {
    const auto isIt = [&](const Ref<Slot>& slot) {
        return slot->UserID() == userid && (type.empty() || slot->Type() == type);
    };
    const auto found = std::ranges::find_if(slots_, isIt);
    return found == slots_.end() ? nullptr : found->get();
}
Slot* JobRoom::freeSlot(const std::string& type) const { return slotOf(0, type); }
Slot* JobRoom::firstSlot(const std::string& type) const {
    const auto found = std::ranges::find_if(slots_, [&](const Ref<Slot>& slot) { return slot->Type() == type; });
    return found == slots_.end() ? nullptr : found->get();
}
int JobRoom::holderOf(const std::string& type) const {
    const auto isIt = [&](const Ref<Slot>& slot) { return slot->Status() && slot->Type() == type; };
    const auto found = std::ranges::find_if(slots_, isIt);
    return found == slots_.end() ? 0 : (*found)->UserID();
}

// --- seats: the world itself walks there and sits down ---

void JobRoom::armSeats() {
    for (const Ref<Slot>& slot : slots_) {
        if (slot->Type() != "seat") continue;
        // Through somebody else's chair he would tap the floor, and go and stand on him.
        slot->enable(maySit() && !isMe(slot->UserID()), slot->Status() ? "" : "chair");
    }
}

void JobRoom::onSeatClick(const Slot& seat) {
    const Slot* asked = slotAt(asked_);
    const bool fOnWayToWork = pause_ && !(asked && asked->Type() == "seat");
    if (seat.Status() || !maySit() || fOnWayToWork) return;
    if (claim(seat)) sendVeskInformationToServer(0, "sit");
}

void JobRoom::leavePlace() {
    const Slot* seat = slotOf(myId(), "seat");
    leftSeat_ = seat ? seat->SlotNum() : -1;
    leftPlace_ = world().getCharacterLocation(myId()).value_or(spot("exit"));
}

void JobRoom::comeBack() {
    if (myJob() || jobAt(asked_)) return;  // he has taken it on the way, or is about to
    const Slot* seat = slotAt(std::exchange(leftSeat_, -1));
    if (seat && !seat->Status()) return void(claim(*seat));
    walkMe(seat ? wayOut() : leftPlace_);
}

void JobRoom::bringTo(const Position& guest, const runtime::Callback<void()>& onThere) {
    fBrings_ = true;
    walkMe(guest, {this, [this, onThere] {
                       fBrings_ = false;
                       onThere();
                       if (std::exchange(fQuits_, false)) endShift();
                   }});
}

void JobRoom::quit() {
    fQuits_ = fBrings_;
    if (!fQuits_) endShift();
}

// By chance, and as far from those who stand there as a few tries find.
Position JobRoom::wayOut() const {
    constexpr int kTries = 8;
    const RoomSpot exit = spot("exit");
    Position best;
    double farthest = -1;
    for (int i = 0; i < kTries; ++i) {
        const Position place = exit.somewhere();
        double nearest = exit.width;
        for (const Ref<DisplayObject>& one : world().getRoom()->getSorted().children()) {
            const auto* person = dynamic_cast<const RoomPerson*>(one.get());
            if (!person || person->isMe() || !exit.contains(person->getPosition())) continue;
            nearest = std::min(nearest, std::abs(person->getPosition().a - place.a));
        }
        if (nearest <= farthest) continue;
        farthest = nearest;
        best = place;
    }
    return best;
}

void JobRoom::onWalkStop(WorldEvent& event) {
    constexpr double kSitsDown = 1000;
    if (isMe(event.getUserID())) closeBehindMe();
    if (isMe(event.getUserID()) && popUp_) placePopUp();  // the room has scrolled with him
    if (!isMe(event.getUserID()) || asked_ < 0 || !slotOf(myId(), "seat")) return;
    asked_ = -1;
    pause_ = Delayer::call(kSitsDown, {this, &JobRoom::resumePointer});
}

void JobRoom::pausePointer() {
    constexpr double kLongestPause = 10000;
    world().enableMouse(false);
    if (pause_) pause_->cancel();
    pause_ = Delayer::call(kLongestPause, {this, &JobRoom::resumePointer});
}

void JobRoom::resumePointer() {
    if (const Ref<Cancellable> pause = std::exchange(pause_, nullptr)) {
        pause->cancel();
        world().enableMouse(true);
    }
}

// --- people ---

void JobRoom::onEntry(int userid) {
    if (const auto held = hands_.find(userid); held != hands_.end()) {
        held->second.fOverGloves = true;  // he had no hands yet: nobody knows what was on them
        world().wearItem(userid, held->second.url, "hand");
    }
    for (const auto& [number, job] : jobs_) {
        if (isMe(userid) || slots_[std::size_t(number)]->UserID() != userid) continue;
        if (job->getOccupant() != userid) job->takeJob(userid);
        dress(userid);
    }
    onControls();
}

void JobRoom::onExit(int userid) {
    if (!isMe(userid)) hands_.erase(userid);
    onControls();
}

// Whoever changes clothes at work puts on again what belongs to it.
void JobRoom::onChanged(int userid) {
    constexpr double kDressesAgain = 1000;  // it may not have come yet: asked for at once, it would be without end
    const auto lostUniform = [this, userid] {
        return std::ranges::any_of(jobs_, [&](const auto& one) {
            return one.second->getOccupant() == userid && one.second->hasLostUniform(world());
        });
    };
    const auto lostThing = [this, userid] {
        const auto held = hands_.find(userid);
        return held != hands_.end() && world().hasLostItem(userid, held->second.url);
    };
    if (!lostUniform() && !lostThing()) return;
    Delayer::call(kDressesAgain, {this, [=, this] {
                                      if (!isHere()) return;
                                      if (lostUniform()) dress(userid);
                                      if (!lostThing()) return;
                                      hands_[userid].fOverGloves = true;  // he has put on others
                                      world().wearItem(userid, hands_[userid].url, "hand");
                                  }});
}

// An item without a gender is for everybody.
static bool isFor(const Xml& item, bool fFemale) {
    return !item.has("gender") || (item["gender"] != "male") == fFemale;
}

Uniform JobRoom::uniformOf(const std::string& element, int userid) const {
    const bool fFemale = world().isFemale(userid);
    Uniform uniform;
    for (const Xml& item : world().getRoomXML().child(element).children("URL")) {
        if (isFor(item, fFemale)) uniform.emplace_back(fileOf(item["value"]), item["locationstring"]);
    }
    return uniform;
}

std::string JobRoom::thingFor(int userid, const std::string& type) const {
    const bool fFemale = world().isFemale(userid);
    for (const Xml& item : world().getRoomXML().child("Handgloves").children("URL")) {
        if (item["type"] == type && isFor(item, fFemale)) return item["value"];
    }
    return "";
}

// The wearer's gloves make way for the thing, or his ghost's sheet, and come back.
void JobRoom::holdInHand(int userid, const std::string& type, bool fShowsRoom) {
    const Ref<WorldCharacter> who = world().getCharacter(userid);
    const ClothingManager* clothes = who ? who->getClothingManager_ZT() : nullptr;
    bool fOverGloves = clothes && clothes->getClothingItemWornAtLocation("hand", false);
    const auto held = hands_.find(userid);
    if (held != hands_.end()) {
        if (held->second.type == type) return;
        fOverGloves = held->second.fOverGloves;
        world().removeItem(userid, held->second.url);
        hands_.erase(held);
    } else if (type.empty()) {
        return;
    }
    const std::string thing = thingFor(userid, type);
    if (!thing.empty()) {
        hands_[userid] = {type, fileOf(thing), fOverGloves};
        if (who) who->wearItem(hands_[userid].url, "hand", 0, 0, fShowsRoom);
    } else if (fOverGloves && isHere()) {
        requestClothes(userid);
    }
}

std::string JobRoom::inHandOf(int userid) const {
    const auto held = hands_.find(userid);
    return held == hands_.end() ? "" : held->second.type;
}

// --- jobs ---

Job& JobRoom::addJob(const Slot& slot, DisplayObject* button) {
    const Ref<Job> job = make<Job>(slot.SlotNum(), placeID_, button);
    job->listen(Job::JOB_TIMER, this, [this, job = job.get()] { onJobTimerExpire(*job); });
    jobs_[slot.SlotNum()] = job;
    return *job;
}

Job* JobRoom::jobAt(int slot) const {
    const auto found = jobs_.find(slot);
    return found == jobs_.end() ? nullptr : found->second.get();
}

Job* JobRoom::myJob() const {
    for (const auto& [slot, job] : jobs_) {
        if (isMe(job->getOccupant())) return job.get();
    }
    return nullptr;
}

void JobRoom::openFloor(const std::string& spotName, bool fOpen) {
    const RoomSpot floor = spot(spotName);
    world().setWalkableArea(floor, {floor.a + floor.width, floor.b + floor.height}, fOpen);
}

void JobRoom::walkToWork(const Slot& slot, const std::string& floor, const runtime::Callback<void()>& onThere) {
    closing_.clear();
    openFloor(floor, true);
    pausePointer();
    walkMe(slot.PersonPosition(), {this, [this, onThere, number = slot.SlotNum()] {
                                       if (!isMe(slotAt(number)->UserID())) return;
                                       resumePointer();
                                       world().rotateTo(myId(), 0);
                                       if (onThere) onThere();
                                   }});
}

// Whoever is on his way out already goes on, and so does who has taken a seat.
void JobRoom::leaveWork(const std::string& floor) {
    closeOnceLeft(floor);
    if (way_) way_->cancel();
    if (spot(floor).contains(goal_) && !slotOf(myId(), "seat")) walkMe(wayOut());
}

void JobRoom::closeBehindMe() {
    const std::optional<Position> here = world().getCharacterLocation(myId());
    if (closing_.empty() || !here || spot(closing_).contains(*here)) return;
    openFloor(std::exchange(closing_, ""), false);
}

// --- things in the room ---

Ref<runtime::Sprite> JobRoom::wordedButton(const char* art, const FString& text,
                                           const runtime::Callback<void()>& onClick) {
    auto holder = make<runtime::Sprite>();
    const Ref<DisplayObject> button = holder->addChild(ArtLibrary::create(art));
    if (auto* looks = dynamic_cast<runtime::StateButton*>(button.get())) {
        for (const Ref<DisplayObject>& look : {looks->upState(), looks->overState(), looks->downState()}) {
            runtime::TextField* field = nullptr;
            SpriteHelper::visitAllChildren(look.get(), [&](DisplayObject* part) {
                if (!field) field = dynamic_cast<runtime::TextField*>(part);
            });
            if (!field) continue;
            const double middle = field->y() + field->height() / 2;
            auto words = LocaleTextField::replaceTextField(field, text);
            words->setAutoSize(runtime::TextField::AutoSize::Center);
            words->setYCenter(middle);
        }
    }
    holder->listen("click", this, [onClick] { onClick(); });
    return holder;
}

void JobRoom::watchItem(const std::string& name, const runtime::Callback<bool()>& onClick) {
    RoomObject* item = world().getItemInRoom(name);
    if (!item) return;
    item->setMouseEnabled(true);
    item->listen("click", this, [onClick](Event& event) {
        if (onClick()) event.stopPropagation();
    });
}

void JobRoom::takeTapsAllOver(const std::string& name) {
    RoomObject* item = world().getItemInRoom(name);
    if (!item) return;
    const runtime::Rect box = item->bounds(item);
    const Ref<runtime::Sprite> area = tapArea("", box.width, box.height);
    area->setButtonMode(false);
    area->setPosition(box.x, box.y);
    item->addChildAt(area, 0);
}

void JobRoom::glow(DisplayObject* thing, bool fGlows) {
    std::vector<runtime::Filter> light;
    if (fGlows) light.push_back(runtime::Filter::glow(Colors::GoldLight, 1, 14, 14));
    FilterHelper::setFiltersFor(thing, light);
}

Ref<runtime::Sprite> JobRoom::tapArea(const std::string& name, double width, double height) {
    auto area = make<runtime::Sprite>();
    area->setName(name);
    area->graphics().beginFill(0, 0);
    area->graphics().drawRect(0, 0, width, height);
    area->graphics().endFill();
    area->setButtonMode(true);
    return area;
}

Ref<runtime::Sprite> JobRoom::putButton(const char* art, const std::string& spotName,
                                        const runtime::Callback<void()>& onClick) {
    auto button = make<runtime::Sprite>();
    button->setName(spotName);
    button->addChild(ArtLibrary::create(art));
    button->setButtonMode(true);
    button->setMouseChildren(false);
    button->listen("click", this, [onClick] { onClick(); });
    put(button, spotName);
    return button;
}

Ref<RoomObject> JobRoom::put(const Ref<DisplayObject>& thing, const std::string& spotName, int layer) {
    if (thing->name().empty()) thing->setName(spotName);
    if (const Ref<JobSign> sign = runtime::as<JobSign>(thing)) signs_.push_back(sign);
    return put(thing, spot(spotName), layer);
}

Ref<RoomObject> JobRoom::put(const Ref<DisplayObject>& thing, const Position& at, int layer) {
    constexpr int kBeforeFurniture = 20;  // on which it stands
    const runtime::Point screen = world().worldToScreenCoordinates(at).value_or(runtime::Point());
    SpriteHelper::keepTaps(*thing);
    return world().addItemToRoomXY(
        thing, int(std::lround(screen.x)), int(std::lround(screen.y)), int(at.b) - kBeforeFurniture, layer);
}

Ref<RoomObject> JobRoom::putOnScreen(const Ref<DisplayObject>& thing, double x, double y, double row) {
    constexpr double kFinger = 28, kRight = 980, kBottom = 605;
    if (row > 0 && TextHelper::isOnPhone()) {
        const double scale = std::max(1.0, kFinger * runtime::System::sharpness() / (row * stage2d()->scaleX()));
        thing->setScale(scale);
        x = std::min(x, kRight - scale * thing->localBounds().right());
        y = std::min(y, kBottom - scale * thing->localBounds().bottom());
    }
    const Ref<RoomObject> holder = world().addItemToRoomXY(thing, 0, 0, 100, WorldClientInterface::UI_LAYER);
    SpriteHelper::keepTaps(*thing);
    if (holder) holder->setPosition(x, y);
    return holder;
}

void JobRoom::playClip(const Ref<runtime::Sprite>& holder, const std::string& file,
                       const runtime::Callback<void()>& onEnd) {
    constexpr char kAwaited[] = "awaited";
    if (DisplayObject* other = holder->childByName(kAwaited)) other->removeFromParent();
    const Ref<runtime::Sprite> awaited = holder->addChild(make<runtime::Sprite>());
    awaited->setName(kAwaited);
    loadPicture(file, {this, [holder, awaited, onEnd](const Ref<DisplayObject>& picture) {
                           if (awaited->parent() != holder.get()) return;  // it has been cleared away meanwhile
                           holder->removeChildren();
                           holder->addChild(picture);
                           runtime::Clip* moving = nullptr;
                           SpriteHelper::visitAllChildren(picture.get(), [&](DisplayObject* part) {
                               auto* clip = dynamic_cast<runtime::Clip*>(part);
                               if (!moving && clip && clip->totalFrames() > 1) moving = clip;
                           });
                           if (!moving) return onEnd ? onEnd() : void();
                           ClipHelper::playRealtime(moving, 1, moving->totalFrames(), -1, {}, onEnd);
                       }});
}

// --- notices ---

const std::string& JobRoom::popupKey(int popup) const {
    static const std::string none;
    return popup < int(popups_.size()) ? popups_[std::size_t(popup)] : none;
}

void JobRoom::penalizeMe(int popup, std::vector<FString> args) {
    constexpr double kStays = 5000;
    const WorkPenalty penalty{.duration = int(Job::kPenalty), .jobID = jobID_, .text = popupKey(popup)};
    world().keep(MsgTag::kTagMessageSkip, penalty);
    args.push_back(FS(std::to_string(int(Job::kPenalty / 1000))));
    showPopUpBox(popup, kStays, args);
}

void JobRoom::showPopUpBox(int popup, double time, const std::vector<FString>& args) {
    constexpr int kWidth = 250;
    closePopUp();
    if (!popUpHolder_) popUpPlace_ = putOnScreen(popUpHolder_ = make<runtime::Sprite>(), 0, 0);
    popUp_ = popUpHolder_->addChild(make<PopUpMessage>(kWidth));
    popUp_->show(title_, LString(popupKey(popup), args));
    placePopUp();
    shown_ = popup;
    popUpTimer_ = Delayer::call(time, {this, &JobRoom::closePopUp});
}

// Below the clock and off what people work with; on the other side where a sign hangs, as the room is scrolled now, or
// where a colleague takes over and thanks him.
void JobRoom::placePopUp() {
    constexpr double kRight = 728, kLeft = 12, kY = 125;
    const auto hidesSign = [this] {
        const runtime::Rect box = popUp_->bounds(stage2d());
        return std::ranges::any_of(signs_, [&](const Ref<JobSign>& sign) {
            return !sign->bounds(stage2d()).intersected(box).isEmpty();  // hidden ones come back
        });
    };
    const auto hidesThanks = [this] {
        constexpr double kHalfOfWords = 90;
        const runtime::Rect box = popUp_->bounds(stage2d());
        return !isAtWork() && std::ranges::any_of(jobs_, [&](const auto& job) {
            const double x = world().worldToStageCoordinates(slotAt(job.first)->PersonPosition()).x;
            return x > box.x - kHalfOfWords && x < box.right() + kHalfOfWords;
        });
    };
    if (!popUpPlace_) return;
    popUpPlace_->setPosition(kRight, kY);
    const bool fSign = hidesSign();
    if (!fSign && !hidesThanks()) return;
    popUpPlace_->setPosition(kLeft, kY);
    if (!fSign && hidesSign()) popUpPlace_->setPosition(kRight, kY);
}

void JobRoom::closeNotice(int popup) {
    if (shown_ == popup) closePopUp();
}

void JobRoom::closePopUp() {
    if (const Ref<Cancellable> timer = std::exchange(popUpTimer_, nullptr)) timer->cancel();
    if (const Ref<PopUpMessage> popUp = std::exchange(popUp_, nullptr)) popUp->close();
}

}  // namespace zantalia
