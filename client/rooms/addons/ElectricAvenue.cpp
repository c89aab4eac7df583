#include "client/rooms/addons/ElectricAvenue.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/model/RoomMessages.h"
#include "client/shell/ModuleSlot.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldEvent.h"
#include "runtime/LastTap.h"

namespace zantalia {

using runtime::Clip;
using runtime::make;
using runtime::MouseEvent;
using runtime::Point;
using runtime::Rect;

static constexpr char kPlaying[] = "piano_001";  // the movement that everybody hears as a note
static constexpr double kFoot = 16, kHandDown = 500;
static constexpr int kPointsForNote = 50;

ElectricAvenue::ElectricAvenue() : poolMenu_(make<ModuleSlot>("pool_menu")) {}
ElectricAvenue::~ElectricAvenue() = default;

void ElectricAvenue::onLoaded() {
    keyboard_ = world().getItemInRoom("keyboard");
    const DisplayObject* first = SpriteHelper::getByName(keyboard_.get(), "key1");
    if (!first) return Output::error("Missing keyboard");
    keys_ = first->parent()->children();
    for (const Key& key : keys_) key->setVisible(false);
    keyboard_->setVisible(true);
    keyboard_->setMouseEnabled(true);
    keyboard_->listen("mouseMove", this, &ElectricAvenue::onRollOver);
    keyboard_->listen("rollOut", this, [this] { keyboard_->setCursor(WorldCursor::ST_CURSOR_POINTER); });
    hear(WorldEvent::WALK_STOP, {this, &ElectricAvenue::onWalkStop});
}

// --- who is here ---

void ElectricAvenue::onEntry(int userid) {
    if (std::ranges::find(present_, userid) == present_.end()) present_.push_back(userid);
}
void ElectricAvenue::onExit(int userid) { std::erase(present_, userid); }

void ElectricAvenue::onMyEntry() {
    if (!note_) {
        note_ = make<SpriteButton>(make<KbuttonTimeline>(ArtLibrary::create<Clip>("MusicNote_Btn")),
                                   Btncontrol::Function(this, &ElectricAvenue::playNote));
        countEachTap(*note_);
    }
    EnterFrameHelper::addListener({this, &ElectricAvenue::onFrame}, false);
    world().addEventListenerToCharacter(myId(), "click", {this, &ElectricAvenue::onClickMe});
}

void ElectricAvenue::onMyExit() { EnterFrameHelper::removeListener({this, &ElectricAvenue::onFrame}, false); }

// --- keys ---

void ElectricAvenue::onFrame() {
    placeButton();
    highlightKeys();
}

void ElectricAvenue::placeButton() {
    if (!isOnPiano(myId())) return note_->removeFromParent();
    if (height_ == 0) height_ = world().getCharacterBounds(myId(), this).value_or(Rect()).height;
    const Point feet = SpriteStage2d::mapCoordToLocal(this, *world().getCharacterStageLocation(myId()));
    constexpr double kAboveHead = 20;
    note_->setPosition(feet.x - note_->width() / 2, feet.y - height_ - kAboveHead - note_->height());
    if (!note_->parent()) addChild(note_);
}

void ElectricAvenue::highlightKeys() {
    for (const Key& key : keys_) key->setVisible(false);
    mine_ = nullptr;
    for (const int userid : present_) {
        const Key key = isOnPiano(userid) ? keyUnder(userid) : nullptr;
        if (key) key->setVisible(true);
        if (isMe(userid)) mine_ = key;
    }
}

static std::optional<Rect> footOf(const WorldClientInterface& world, int userid) {
    const std::optional<Point> at = world.getCharacterStageLocation(userid);
    if (!at) return {};
    return Rect{at->x - kFoot / 2, at->y - kFoot / 2, kFoot, kFoot};
}

bool ElectricAvenue::isOnPiano(int userid) const {
    const std::optional<Rect> foot = footOf(world(), userid);
    return foot && !keys_.empty() && keys_[0]->parent() && keys_[0]->parent()->bounds(stage2d()).intersects(*foot);
}

ElectricAvenue::Key ElectricAvenue::keyUnder(int userid) const {
    const std::optional<Rect> foot = footOf(world(), userid);
    if (!foot) return nullptr;
    const auto hit = [&](const Key& key) { return key->bounds(stage2d()).intersects(*foot); };
    const auto found = std::ranges::find_if(keys_, hit);
    return found == keys_.end() ? nullptr : *found;
}

// --- notes ---

void ElectricAvenue::onWalkStop(WorldEvent& event) {
    if (isMe(event.getUserID()) && keyUnder(myId())) playNote();
}

void ElectricAvenue::onClickMe(MouseEvent& event) {
    if (event.shiftKey() && isOnPiano(myId())) playNote();
}

void ElectricAvenue::playNote() {
    if (!isHere()) return;
    world().startAnimation(myId(), kPlaying, false, true, 0);
    activity_ += kPointsForNote;
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{myId(), activity_});
    soundSoon(myId());
}

void ElectricAvenue::soundSoon(int userid) {
    Delayer::call(kHandDown, {this, [this, userid] {
                                  const Key key = isHere() ? keyUnder(userid) : nullptr;
                                  if (key) world().playSound(key->name());
                              }});
}

void ElectricAvenue::onMessage(const Message& message) {
    if (message.getTag() == MsgTag::kTagMessageRoomActivity) {
        const auto activity = readRecord<RoomActivity>(message);
        if (isMe(activity.userid.value_or(0))) activity_ = activity.score.value_or(0);
    } else if (message.getTag() == MsgTag::kTagMessageStartAnimation) {
        const auto move = readRecord<StartAnimation>(message);
        if (!isMe(move.userid) && move.animation == kPlaying) soundSoon(move.userid);
    }
}

void ElectricAvenue::onRollOver(MouseEvent& event) {
    const bool fMine = mine_ && mine_->bounds(nullptr).contains(event.stagePosition());
    keyboard_->setCursor(fMine ? WorldCursor::ST_CURSOR_MUSIC : WorldCursor::ST_CURSOR_POINTER);
}

// --- the pool table ---

void ElectricAvenue::onAction(const std::string& target) {
    if (target != "pool_menu") return;
    const auto show = [this](DisplayObject& menu) {
        menu.setScale(1);
        const Ref<RoomObject> holder =
            world().addItemToRoomXY(Ref<DisplayObject>(&menu), 0, 0, 0, WorldClientInterface::UI_LAYER);
        if (!holder) return;
        holder->setPosition(0, 80);
        holder->setX(SpriteStage2d::designWidth / 2 - menu.bounds(holder->parent()).center().x);
    };
    poolMenu_->use({this, show});
}

static const Components::Entry<ElectricAvenue> kElectricAvenueModule("electricavenue");

}  // namespace zantalia
