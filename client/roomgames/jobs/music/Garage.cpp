#include "client/roomgames/jobs/music/Garage.h"

#include <cmath>

#include "client/boot/ComponentFactory.h"
#include "client/roomgames/jobs/HoverList.h"
#include "client/rooms/Room.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldEvent.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::make;
using runtime::Xml;

static constexpr int kGaragePlaceID = 114;
static constexpr double kGarageNotice = 8000;
enum GaragePopup { kChooseATune, kBandIsOver, kPlayAnotherFirst };
// The things of the room that stand for the instruments.
static const std::map<std::string, std::string> kThings = {
    {"redguitar", "garage_guitar_red"},
    {"whiteguitar", "garage_guitar_white"},
    {"drum", "drums"},
    {"keyboard", "keyboard"}};

Garage::Garage() : JobRoom(kGaragePlaceID, FS("Garage")) {}
Garage::~Garage() = default;

void Garage::onStart() {
    JobRoom::onStart();
    for (const Xml& instrument : world().getRoomXML().child("Instruments").children("Instrument")) {
        instruments_.emplace_back(instrument);
    }
    constexpr std::size_t kLowersGuitar = 4;
    const std::vector<Xml> movements = world().getRoomXML().child("CharacterAnimations").children("Animation");
    if (movements.size() > kLowersGuitar) lowersGuitar_ = movements[kLowersGuitar]["name"];
    hear(WorldEvent::WALK_STOP, {this, [this](WorldEvent& event) {
                                     if (!isMe(event.getUserID()) || !playOn(true)) return;
                                     world().rotateTo(myId(), 0, true);
                                 }});
}

void Garage::onLoaded() {
    for (const auto& [instrument, thing] : kThings) {
        if (instrument.ends_with("guitar")) takeTapsAllOver(thing);
        watchItem(thing, {this, [this, name = instrument] { return askFor(name); }});
    }
}

// Starts those who played before the player came: until now the room had no sounds.
void Garage::onReveal() {
    for (const auto& [userid, tune] : std::exchange(playing_, {})) play(userid, tune);
}

// What he did on a line that was dead already reached nobody.
void Garage::onReturn() { Delayer::call(kAnswered, {this, &Garage::tellAgain}); }

void Garage::tellAgain() {
    const MusicInstrument* mine = instrumentOf(myId());
    if (!isHere() || !mine) return;
    if (!fPlays_ && isAt(*firstSlot(mine->name))) sendEcho("pickUpInstrument:" + mine->name);
    if (!tune_.empty() && !playing_.contains(myId())) sendEcho("PlaySound:" + tune_);
}

void Garage::onMyExit() {
    if (playing_.contains(myId())) sendEcho("StopSound:" + playing_[myId()]);
    closeList();
    for (const auto& [userid, tune] : std::map(playing_)) stop(userid);
    JobRoom::onMyExit();
}

const MusicInstrument* Garage::instrumentOf(int userid) const {
    for (const MusicInstrument& instrument : instruments_) {
        if (userid && holderOf(instrument.name) == userid) return &instrument;
    }
    return nullptr;
}

// --- instruments ---

void Garage::onSlotMade(Slot& slot) {
    if (slot.Type() != "seat") addJob(slot, nullptr);
}

bool Garage::askFor(const std::string& instrument) {
    const Slot* slot = firstSlot(instrument);
    if (!slot) return false;
    if (isMe(slot->UserID())) return releaseSlot(), true;
    if (slot->Status()) return true;  // nobody leaves his place for one that isn't free
    if (had_.contains(instrument)) return showPopUpBox(kPlayAnotherFirst, kGarageNotice), true;
    claim(*slot);
    return true;
}

void Garage::releaseSlot() {
    const MusicInstrument* mine = instrumentOf(myId());
    if (mine) request(*firstSlot(mine->name), false);
}

void Garage::onTaken(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->takeJob(userid, Job::kShift);
    if (!isMe(userid)) return;
    if (!fPlays_) leavePlace();  // else he comes from another instrument
    openFloor("behindDrums", true);
    const std::string word = "pickUpInstrument:" + slot.Type();
    walkToWork(slot, "behindKeys", {this, [this, word] { sendEcho(word); }});
}

void Garage::dress(int userid) {
    const MusicInstrument* instrument = instrumentOf(userid);
    if (instrument) holdInHand(userid, instrument->name);
}

std::string Garage::thingFor(int userid, const std::string& type) const {
    const auto instrument = std::ranges::find(instruments_, type, &MusicInstrument::name);
    if (instrument == instruments_.end()) return "";
    return world().isFemale(userid) ? instrument->heldByWomen : instrument->heldByMen;
}

void Garage::onFreed(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->leaveJob();
    stop(userid);
    holdInHand(userid, "");
    if (!isMe(userid)) return;
    const bool fStays = fPlays_ && !isAt(slot);  // with his guitar he has gone where he likes it
    const bool fWalksOff = std::exchange(fWalksOff_, false);
    fPlays_ = false;
    tune_.clear();
    closeList();
    closeNotice(kChooseATune);
    if (instrumentOf(myId())) return;  // he has taken another one
    world().rotateTo(myId(), 0);
    if (slot.Type().ends_with("guitar")) world().startAnimation(myId(), lowersGuitar_, false, true);
    if (!fWalksOff && !fStays && !slotOf(myId(), "seat")) comeBack();
}

void Garage::onControls() {
    for (const auto& [instrument, thing] : kThings) {
        RoomObject* item = world().getItemInRoom(thing);
        const int holder = holderOf(instrument);
        if (!item) continue;
        item->setCursor(holder ? "" : "music");
        if (instrument.ends_with("guitar")) item->setVisible(!holder);
    }
}

void Garage::onJobTimerExpire(Job&) {
    releaseSlot();
    showPopUpBox(kBandIsOver, kGarageNotice);
}

static constexpr double kAtInstrument = 60;

bool Garage::isAt(const Slot& slot) const {
    const std::optional<Position> here = world().getCharacterLocation(myId());
    return !here || here->isNearTo(slot.PersonPosition(), kAtInstrument);
}

// Guitars come along. Who gets up from the others has played enough.
void Garage::onMyMove(const Position& to) {
    const MusicInstrument* mine = fPlays_ ? instrumentOf(myId()) : nullptr;
    if (!mine || mine->isGuitar() || to.isNearTo(firstSlot(mine->name)->PersonPosition(), kAtInstrument)) return;
    fWalksOff_ = true;
    releaseSlot();
}

void Garage::onEntry(int userid) {
    JobRoom::onEntry(userid);
    const MusicInstrument* mine = fPlays_ ? instrumentOf(myId()) : nullptr;
    if (!isMe(userid) && mine) sendEcho("pickUpInstrument:" + mine->name + ":" + tune_);
}

void Garage::onEchoMessage(int userid, const Words& words) {
    const MusicInstrument* instrument = instrumentOf(userid);
    if (!instrument || words.size() < 2) return;
    if (words[0] == "PlaySound") play(userid, words[1]);
    if (words[0] == "StopSound") stop(userid);
    if (words[0] != "pickUpInstrument") return;
    holdInHand(userid, instrument->name);
    if (words.size() > 2) {
        if (isMe(userid)) {
            playOn(true);  // the newcomer sees it, too
        } else if (!words[2].empty()) {
            play(userid, words[2]);
        }
        return;
    }
    if (!isMe(userid)) return;
    fPlays_ = true;
    had_.insert(instrument->name);
    world().rotateTo(myId(), 0, true);
    sendVeskInformationToServer(
        0, instrument->isGuitar()       ? "selectGuitar"
           : instrument->name == "drum" ? "selectDrum"
                                        : "selectKeyboard");
    showPopUpBox(kChooseATune, kGarageNotice);
    myJob()->showJobClock(world());
    showList(*instrument);
}

// After a dance the player's figure goes on playing by itself.
void Garage::onMessage(const Message& message) {
    JobRoom::onMessage(message);
    if (message.getTag() != MsgTag::kTagMessageStartAnimation) return;
    const auto news = readRecord<StartAnimation>(message);
    if (!isMe(news.userid)) return;
    const std::string& dance = news.animation;
    const bool fIdle = dance.empty() || news.type.starts_with("idle");
    const bool fPlays = std::ranges::find(instruments_, dance, &MusicInstrument::animation) != instruments_.end();
    if (!fIdle && !fPlays) playOn(false);
}

// --- tunes ---

void Garage::showList(const MusicInstrument& instrument) {
    constexpr double kWidth = 220, kRow = 34, kMargin = 10, kTitle = 34, kX = 24, kY = 70;
    closeList();
    std::vector<HoverList::Row> rows;
    for (const std::string& tune : instrument.tunes) rows.push_back({LS(tune)});
    panel_ = make<runtime::Sprite>();
    panel_->setName("tunes");
    list_ = panel_->addChild(
        make<HoverList>(HoverList::Look{kWidth, kRow, 14}, rows, HoverList::Chosen(this, &Garage::choose)));
    list_->setY(kTitle);
    auto title =
        TextHelper::buildDialogText(LS(instrument.header), TextHelper::setFormat(17, Klocalefont::BOLD, Colors::Gold));
    panel_->addChild(title)->setPosition(8, (kTitle - title->height()) / 2);
    const auto showIcon = [panel = panel_.get()](const Ref<DisplayObject>& icon) {
        panel->addChild(icon);
        SpriteHelper::scaleToFit(*icon, 2 * kTitle, kTitle - 4);
        const runtime::Rect box = icon->bounds(panel);
        icon->setPosition(kWidth - box.width - box.x, (kTitle - box.height) / 2 - box.y);
    };
    if (!instrument.icon.empty()) loadPicture(instrument.icon, {panel_.get(), showIcon});
    const double height = kTitle + kRow * double(rows.size());
    auto leave = panel_->addChild(wordedButton("btn_LeaveBand", LS("garage.leave"), {this, &Garage::releaseSlot}));
    leave->setName("leaveBand");
    leave->setPosition((kWidth - leave->width()) / 2, height + kMargin);
    DrawUtils::fillRoundRect(panel_->graphics(), -kMargin, -kMargin, kWidth + 2 * kMargin,
                             height + leave->height() + 3 * kMargin, Colors::PlumDeep, 20, 0.96);
    putOnScreen(panel_, kX, kY, kRow);
}

void Garage::closeList() {
    list_ = nullptr;
    if (const Ref<runtime::Sprite> panel = std::exchange(panel_, nullptr)) panel->removeFromParent();
}

void Garage::choose(int tune) {
    const MusicInstrument* mine = instrumentOf(myId());
    if (!mine || !fPlays_) return;
    list_->mark(tune, Colors::Gold);
    std::erase_if(had_, [&](const std::string& one) { return one != mine->name; });
    if (playing_.contains(myId())) sendEcho("StopSound:" + playing_[myId()]);
    world().startAnimation(myId(), mine->animation, true, true, 0);
    tune_ = mine->tunes[std::size_t(tune)];
    sendEcho("PlaySound:" + tune_);
    sendVeskInformationToServer(0, "selectMusic");
}

// The player moves to his tune as long as it lasts, whatever he did in between.
bool Garage::playOn(bool fInterrupt) {
    const MusicInstrument* mine = fPlays_ && playing_.contains(myId()) ? instrumentOf(myId()) : nullptr;
    if (mine) world().startAnimation(myId(), mine->animation, true, fInterrupt, 0);
    return mine;
}

// The tune goes on without end, and in time with whoever began.
void Garage::play(int userid, const std::string& tune) {
    if (playing_[userid] == tune) return;
    stop(userid);
    const double now = runtime::Clock::now();
    if (playing_.empty()) firstTune_ = now;
    playing_[userid] = tune;
    if (!world().getRoom()->isRevealed()) return;
    const double wait = kBarOfMusic - std::fmod(now - firstTune_, kBarOfMusic);
    Delayer::call(wait < kBarOfMusic ? wait : 0,
                  {this,
                   [this, userid, tune] {
                       const auto music = playing_.find(userid);
                       const bool fStill = music != playing_.end() && music->second == tune;
                       const double volume = world().getRoomXML().child("Instruments").number("volume", 100);
                       if (isHere() && fStill) world().playSound(tune, 0, volume / 100);
                   }});
}

void Garage::stop(int userid) {
    const auto music = playing_.find(userid);
    if (music == playing_.end()) return;
    if (!music->second.empty()) world().stopSound(music->second);
    playing_.erase(music);
}

static const Components::Entry<Garage> kGarageModule("garage");

}  // namespace zantalia
