#include "client/roomgames/jobs/music/ZirudorezIreruv.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/roomgames/jobs/HoverList.h"
#include "client/ui/Palette.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldEvent.h"
#include "runtime/InputEvents.h"
#include "runtime/LastTap.h"
#include "runtime/StateButton.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::Xml;

static constexpr int kLoungePlaceID = 129, kKeysOfConsole = 9;
static constexpr char kBehindDesk[] = "behindDesk";
static constexpr double kDeckHeight = 125;
enum LoungePopup { kWelcomeDJ, kTurnIsOver, kOneTurnAVisit };

ZirudorezIreruv::ZirudorezIreruv() : JobRoom(kLoungePlaceID, FS("Zirudorez Ireruv")) {}
ZirudorezIreruv::~ZirudorezIreruv() = default;

void ZirudorezIreruv::onStart() {
    JobRoom::onStart();
    for (const Xml& set : world().getRoomXML().child("SampleSets").children("SampleSet")) {
        SampleSet& samples = sampleSets_.emplace_back(set["name"]);
        for (const Xml& track : set.children("Track")) samples.addTrack(track["name"]);
    }
    promptHelpWanted_ =
        make<JobSign>(LS("starlight.djopen"), runtime::Callback<void()>(this, &ZirudorezIreruv::requestForDJ));
    put(promptHelpWanted_, "sign");
    buildConsole();
    iceRink_ = addChild(make<IceRink>(*this));
    hear(WorldEvent::CHARACTER_CHANGED,
         {this, [this](WorldEvent& event) { iceRink_->checkWearingSkates(event.getUserID()); }});
    stage2d()->listen("keyDown", this, &ZirudorezIreruv::onKey);
    openFloor(kBehindDesk, false);
}

void ZirudorezIreruv::onLoaded() {
    if (RoomObject* records = world().getItemInRoom("records_DJ")) records->setVisible(false);
    // Whoever stands there and tries his records stays.
    for (const char* thing : {"desk", "records_DJ"}) {
        watchItem(thing, {this, [this] {
                              const bool fFree = freeSlot("DJ");
                              if (fFree) requestForDJ();
                              return fFree || isDJ();
                          }});
    }
}

// He may have come to his desk on a line that was dead already.
void ZirudorezIreruv::onReturn() { Delayer::call(kAnswered, {this, &ZirudorezIreruv::tellAgain}); }

void ZirudorezIreruv::tellAgain() {
    constexpr double kAtDesk = 60;
    const Slot* deck = slotOf(myId(), "DJ");
    const std::optional<Position> here = world().getCharacterLocation(myId());
    if (!isHere() || !deck || fAtDesk_ || !here || !here->isNearTo(deck->PersonPosition(), kAtDesk)) return;
    sendEcho("TryOnDJClothes:" + std::to_string(deck->SlotNum()));
}

void ZirudorezIreruv::onMyExit() {
    stage2d()->removeEventListener("keyDown", {this, &ZirudorezIreruv::onKey});
    iceRink_->end();
    JobRoom::onMyExit();
}

void ZirudorezIreruv::onEntry(int userid) {
    JobRoom::onEntry(userid);
    iceRink_->checkWearingSkates(userid);
}
void ZirudorezIreruv::onExit(int userid) {
    iceRink_->forget(userid);
    JobRoom::onExit(userid);
}

// --- the turn ---

void ZirudorezIreruv::onSlotMade(Slot& slot) {
    if (slot.Type() == "DJ") addJob(slot, promptHelpWanted_.get());
}

void ZirudorezIreruv::requestForDJ() {
    const Slot* deck = freeSlot("DJ");
    if (!deck) return;
    if (fHasWorked_) return showPopUpBox(kOneTurnAVisit, 5000);
    claim(*deck);
}

void ZirudorezIreruv::onTaken(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->takeJob(userid, Job::kShift);
    if (!isMe(userid)) return;
    fHasWorked_ = true;
    sendVeskInformationToServer(0, "becomeDJ");
    leavePlace();
    const std::string word = "TryOnDJClothes:" + std::to_string(slot.SlotNum());
    walkToWork(slot, kBehindDesk, {this, [this, word] { sendEcho(word); }});
}

// The one for his slot, or all where there is one outfit.
Uniform ZirudorezIreruv::clothesOf(const Slot& slot, int userid) const {
    const Uniform all = uniformOf("DJ", userid);
    const auto own = std::size_t(slot.SlotNum());
    return own < all.size() ? Uniform{all[own]} : all;
}

// Behind the desk he stands higher than the floor, and the records turn.
void ZirudorezIreruv::dress(int userid) {
    const Slot* slot = slotOf(userid, "DJ");
    if (!slot) return;
    jobAt(slot->SlotNum())->wearUniform(world(), clothesOf(*slot, userid), true);
    const Position deck = slot->PersonPosition();
    world().setCharacterLocation(userid, isMe(userid) ? nullptr : &deck, kDeckHeight);
    world().rotateTo(userid, 0, true);
    world().setIdleAnimation(userid, "dj_00", 0, -1, true);
    if (RoomObject* records = world().getItemInRoom("records_DJ")) {
        records->setVisible(true);
        records->playAnimation(false, true);
    }
}

void ZirudorezIreruv::onFreed(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->leaveJob();
    for (const auto& [url, location] : clothesOf(slot, userid)) world().removeItem(userid, url);
    requestClothes(userid);  // his own hat
    world().setIdleAnimation(userid, "", {}, -1);
    world().rotateTo(userid, 0);
    world().setCharacterLocation(userid, nullptr, 0);
    if (RoomObject* records = world().getItemInRoom("records_DJ")) {
        records->stopAnimation();
        records->setVisible(false);
    }
    if (!isMe(userid)) return;
    fAtDesk_ = false;
    console_->setVisible(false);
    closeNotice(kWelcomeDJ);
    closeOnceLeft(kBehindDesk);
    if (!std::exchange(fWalksOff_, false) && !slotOf(myId(), "seat")) comeBack();
}

void ZirudorezIreruv::onControls() { promptHelpWanted_->setVisible(!holderOf("DJ")); }

void ZirudorezIreruv::leave() {
    if (const Slot* deck = slotOf(myId(), "DJ")) request(*deck, false);
}
void ZirudorezIreruv::onJobTimerExpire(Job&) {
    leave();
    showPopUpBox(kTurnIsOver, 8000);
}
void ZirudorezIreruv::onMyMove(const Position&) {
    if (!fAtDesk_) return;
    fWalksOff_ = true;
    leave();
}

// --- the console ---

void ZirudorezIreruv::buildConsole() {
    constexpr double kX = 24, kY = 60, kKey = 38;
    console_ = make<Sprite>();
    console_->setName("console");
    djDrumMachine_ = console_->addChild(ArtLibrary::create("DJ_drummachine"));
    const auto part = [this](const std::string& name) { return SpriteHelper::getByName(djDrumMachine_.get(), name); };
    for (const char* hidden : {"bg_ComboBox", "combobox_item_mouseover"}) {
        if (part(hidden)) part(hidden)->setVisible(false);
    }
    if (auto* label = dynamic_cast<runtime::TextField*>(part("leavejob"))) {
        LocaleTextField::replaceTextField(label, LS("starlight.leavejob"))->setTouchable(false);
    }
    if (auto* label = dynamic_cast<runtime::TextField*>(part("Item_text"))) {
        setName_ = LocaleTextField::replaceTextField(label, FString());
        setName_->setTouchable(false);
    }
    if (part("btn_LeaveJob")) part("btn_LeaveJob")->listen("click", this, &ZirudorezIreruv::leave);
    if (part("btn_Combo")) part("btn_Combo")->listen("click", this, [this] { showSets(!sets_); });
    for (int key = 1; key <= kKeysOfConsole; ++key) {
        DisplayObject* pad = part("num" + std::to_string(key));
        if (!pad) continue;
        countEachTap(*pad);
        pad->listen("click", this, [this, key] { playSample(key); });
    }
    putOnScreen(console_, kX, kY, kKey);
    console_->setVisible(false);
    selectSampleSet(0);
}

void ZirudorezIreruv::showSets(bool fShow) {
    constexpr double kWidth = 170, kRow = 32, kX = 14, kY = 48;
    setsOpen_ = nullptr;
    for (const Ref<Sprite>& open : {std::exchange(sets_, nullptr), std::exchange(sheet_, nullptr)}) {
        if (open) open->removeFromParent();
    }
    if (!fShow) return;
    constexpr double kAllOver = 4000;  // the tap that closes the list doesn't walk him off
    sheet_ = tapArea("", kAllOver, kAllOver);
    sheet_->setButtonMode(false);
    sheet_->setPosition(-kAllOver / 2, -kAllOver / 2);
    console_->addChildAt(sheet_, 0);
    std::vector<HoverList::Row> rows;
    for (const SampleSet& set : sampleSets_) rows.push_back({LS("starlight." + set.Name())});
    sets_ = console_->addChild(make<Sprite>());
    sets_->graphics().beginFill(Palette::here(Colors::Ink));
    sets_->graphics().drawRoundRect(0, 0, kWidth, kRow * double(rows.size()), 16, 16);
    sets_->graphics().endFill();
    sets_->addChild(make<HoverList>(
        HoverList::Look{kWidth, kRow, 14}, rows, HoverList::Chosen(this, &ZirudorezIreruv::selectSampleSet)));
    sets_->setPosition(kX, kY);
    const auto close = [this] { showSets(false); };
    if (!Plat::current().fSupportsTouchInput()) sets_->listen("rollOut", this, close);
    if (DisplayObject* box = SpriteHelper::getByName(console_.get(), "btn_Combo")) {
        setsOpen_ = make<Popover>(*sets_, *box, Popover::Function(this, close));
    }
}

void ZirudorezIreruv::selectSampleSet(int set) {
    set_ = set;
    showSets(false);
    if (setName_ && set < int(sampleSets_.size())) {
        setName_->setText(LS("starlight." + sampleSets_[std::size_t(set)].Name()));
    }
}

void ZirudorezIreruv::onKey(runtime::KeyboardEvent& event) {
    constexpr int kKeypad = runtime::key::Keypad0;
    const int code = event.keyCode(), key = code > kKeypad ? code - kKeypad : code - '0';
    const bool fWrites = dynamic_cast<runtime::TextField*>(SpriteStage2d::focus());
    if (!isDJ() || key < 1 || key > kKeysOfConsole || fWrites) return;
    playSample(key);
    press(key);
}

// As if somebody tapped it.
void ZirudorezIreruv::press(int key) {
    constexpr double kStaysDown = 100;
    const std::string name = "num" + std::to_string(key);
    const Ref<runtime::StateButton> pad(SpriteHelper::getByName<runtime::StateButton>(djDrumMachine_.get(), name));
    if (!pad || pad->upState() == pad->downState()) return;
    const Ref<DisplayObject> up = pad->upState();
    pad->setUpState(pad->downState());
    Delayer::call(kStaysDown, {this, [pad, up] { pad->setUpState(up); }});
}

void ZirudorezIreruv::playSample(int key) {
    if (!isDJ() || !fAtDesk_ || set_ >= int(sampleSets_.size())) return;
    const std::string track = sampleSets_[std::size_t(set_)].getTrack(key - 1);
    if (track.empty()) return;
    world().playSound(track);
    sendEcho("PlaySound:" + track);
    world().startAnimation(myId(), "dj_0" + std::to_string(key), false, true, 0);
    sendVeskInformationToServer(0, "playSample");
}

void ZirudorezIreruv::onEchoMessage(int userid, const Words& words) {
    if (userid != holderOf("DJ") || words.size() < 2) return;
    if (words[0] == "StopSound") return world().stopSound(words[1]);
    if (words[0] == "PlaySound" && !isMe(userid)) world().playSound(words[1]);
    if (words[0] != "TryOnDJClothes") return;
    dress(userid);
    if (!isMe(userid)) return;
    fAtDesk_ = true;
    console_->setVisible(true);
    selectSampleSet(0);
    myJob()->showJobClock(world());
    showPopUpBox(kWelcomeDJ, 8000);
}

static const Components::Entry<ZirudorezIreruv> kZirudorezIreruvModule("starlight-lounge");

}  // namespace zantalia
