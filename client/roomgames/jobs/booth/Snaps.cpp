#include "client/roomgames/jobs/booth/Snaps.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/quests/QuestHint.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::make;
using runtime::Rect;
using runtime::Sprite;
using runtime::Xml;

static constexpr int kBoothPlaceID = 110;
static constexpr Rect kViewRectangle{54, 162, 386, 288}, kPictureRectangle{54, 162, 384, 288};
static constexpr char kGate[] = "gate", kEntrance[] = "kBoothEntrance", CURSOR_SNAPS[] = "cursor_snaps";

static void showBoothCursor(bool fShow) {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (cursor) fShow ? cursor->show(CURSOR_SNAPS) : cursor->hide();
}

// An arrow of bulbs that points at the curtain, and what to do there.
static Ref<Sprite> makeEnterSign() {
    constexpr double kBesideArrow = 78, kMargin = 10;
    auto sign = make<Sprite>();
    sign->setName("enter");
    sign->setMouseChildren(false);
    sign->setButtonMode(true);
    const Ref<DisplayObject> arrow = sign->addChild(ArtLibrary::create("Enter_Sign"));
    auto words = TextHelper::buildDialogText(
        LS("snaps.enter"), TextHelper::setFormat(TextHelper::legible(16), Klocalefont::BOLD, Colors::Cream));
    words->setPosition(kBesideArrow + kMargin, (arrow->height() - words->height()) / 2);
    DrawUtils::fillRoundRect(sign->graphics(), kBesideArrow, words->y() - 5, words->width() + 2 * kMargin,
                             words->height() + 10, Colors::Plum, 9);
    sign->addChild(words);
    DrawUtils::fillRect(sign->graphics(), 0, 0, sign->width(), arrow->height(), 0, 0);  // a tap between the two counts
    return sign;
}

Snaps::Snaps() : JobRoom(kBoothPlaceID, FString()) {}
Snaps::~Snaps() = default;

void Snaps::onStart() {
    JobRoom::onStart();
    const Xml room = world().getRoomXML();
    for (const Xml& one : room.child("Backgrounds").children("Background")) urls_.push_back(one["url"]);
    for (const Xml& places : room.child("CharPositions").children("CharPosition")) {
        std::vector<Position>& arrangement = arrangements_.emplace_back();
        for (const Xml& at : places.children("pos")) {
            arrangement.emplace_back(at.number("x", 0), at.number("y", 0), at.number("z", 0));
        }
    }
    background_ = addChild(tapArea("bg", kViewRectangle.width, kViewRectangle.height));
    background_->setPosition(kViewRectangle.x + 1, kViewRectangle.y);
    background_->setMouseChildren(false);
    background_->setButtonMode(false);  // it has a pointer of its own
    background_->listen("click", this, &Snaps::onClickOnFrame);
    background_->listen("mouseMove", this, [this] {
        if (!isUserInBooth(myId())) showBoothCursor(true);
    });
    background_->listen("rollOut", this, [] { showBoothCursor(false); });
    if (WorldCursor* cursor = WorldCursor::getInstance()) {
        cursor->setCustomCursor(ArtLibrary::create("Cursor_Snaps"), CURSOR_SNAPS);
    }
    enterSign_ = addChild(makeEnterSign());
    enterSign_->setPosition(550, 312);
    enterSign_->listen("click", this, &Snaps::onClickOnFrame);
    loader_ = addChild(ArtLibrary::create("Progress_Indicator"));
    loader_->setPosition(kViewRectangle.x + kViewRectangle.width / 2, kViewRectangle.y + kViewRectangle.height / 2);
    constexpr double kLoadsAtMost = 20000;  // somebody may hold a place and never show up
    Delayer::call(kLoadsAtMost, {this, &Snaps::removeLoader});
    floor_ = addChild(tapArea("floor", 530, 530));  // all that is beside window and panel
    floor_->setPosition(460, 60);
    floor_->setTouchable(false);
    floor_->listen("click", this, &Snaps::leave);

    constexpr double kPanelX = 28, kPreviewsY = 80, kSnapX = 180, kSnapY = 514;
    chooser_ =
        addChild(make<BackgroundPreview>(*this, urls_, runtime::Callback<void(int)>(this, &Snaps::changeBackground)));
    chooser_->setPosition(kPanelX + 10, kPreviewsY);
    panel_ = addChild(make<PhotoPreview>(runtime::Callback<void()>(this, &Snaps::updateCharacterPositionsInBooth)));
    panel_->setPosition(kPanelX + 18, TextHelper::isOnPhone() ? 474 : 484);  // a finger that zooms takes no picture
    snap_ = addChild(wordedButton("SnapBTN", LS("snaps.takephoto"), {this, &Snaps::takeSnap}));
    snap_->setName("snap");
    snap_->setPosition(kSnapX, kSnapY);
    QuestHint::register_(QuestHint::kHintCameraSnaps, snap_.get());
    hear(WorldEvent::WALK_STOP, {this, &Snaps::onSomebodyStops});
    hear(WorldEvent::CHARACTER_CHANGED, {this, &Snaps::updateCharacterPositionsInBooth});
    openFloor(kGate, false);
}

void Snaps::onLoaded() {
    if (RoomObject* example = world().getItemInRoom("picture")) example->setVisible(false);
    if (!urls_.empty()) changeBackground(0);
}

void Snaps::onMyExit() {
    QuestHint::unregister(QuestHint::kHintCameraSnaps, snap_.get());
    world().enableMiniProfile(myId(), true);
    JobRoom::onMyExit();
}

void Snaps::changeBackground(int index) {
    loadPicture("/" + urls_[std::size_t(index)], {this, [this, index](const Ref<DisplayObject>& picture) {
                                                      if (index != chooser_->getCurrentSelection()) return;
                                                      background_->removeChildren();
                                                      background_->addChild(picture);
                                                  }});
}

// The tap may close a phone's keyboard: then the words above him rise from his face first.
void Snaps::takeSnap() {
    Delayer::nextFrame({this, [this] { world().takePicture(matrixTo(stage2d()) * kPictureRectangle); }});
}

// --- in and out ---

std::vector<int> Snaps::holders() const {
    std::vector<int> all;
    for (int i = 0; const Slot* slot = slotAt(i); ++i) {
        if (slot->Status()) all.push_back(slot->UserID());
    }
    return all;
}

bool Snaps::isUsersInBoothLoaded() const {
    return std::ranges::all_of(holders(), [this](int one) { return world().getCharacter(one) != nullptr; });
}

bool Snaps::isInside(int userid) const {
    const std::optional<Position> at = world().getCharacterLocation(userid);
    return at && at->a <= spot(kEntrance).a;
}

void Snaps::onClickOnFrame() {
    const Slot* place = slotOf(0);
    if (!place || isUserInBooth(myId())) return;
    claim(*place);
    showBoothCursor(false);
}

void Snaps::leave(runtime::MouseEvent& event) {
    constexpr double kFloorBegins = 450;
    const runtime::Point at = stage2d()->globalToLocal(event.stagePosition());
    leaveFor(world().stageToWorldCoordinates(int(at.x), int(std::max(at.y, kFloorBegins))));
}

void Snaps::leaveFor(const std::optional<Position>& place) {
    const Slot* mine = slotOf(myId());
    if (!mine) return;
    goesTo_ = place;
    floor_->setTouchable(false);
    request(*mine, false);
}

// Wide windows show more boards. From in here the world finds no way there.
void Snaps::onMyMove(const Position&) {
    if (floor_->touchable()) leaveFor({});
}

void Snaps::onMessage(const Message& message) {
    JobRoom::onMessage(message);
    if (message.getTag() != MsgTag::kTagMessageAFK) return;
    const auto away = readRecord<UserStatus>(message);
    const Slot* mine = away.fStatus && isMe(away.userid) ? slotOf(myId()) : nullptr;
    if (mine) request(*mine, false);
}

void Snaps::onTaken(Slot&, int userid) {
    if (!isMe(userid)) return;
    openFloor(kGate, true);
    pausePointer();
    walkMe(spot(kEntrance), {this, [this] { resumePointer(); }});
    world().enableMiniProfile(myId(), false);
}

void Snaps::onFreed(Slot&, int userid) {
    const Position entrance = spot(kEntrance);
    world().rotateTo(userid, 0);
    if (isInside(userid)) world().setCharacterLocation(userid, &entrance);
    removeMaskFromCharacter(userid);
    world().enableMiniProfile(userid, true);
    if (isMe(userid)) {
        floor_->setTouchable(false);
        const RoomSpot usual(Position(1100, 500));
        resumePointer();  // he may still have been on his way in
        walkMe(goesTo_.value_or(spot("exit", usual)));
        openFloor(kGate, false);
    }
}

void Snaps::onEntry(int userid) {
    JobRoom::onEntry(userid);
    if (isUserInBooth(userid)) maskCharacter(userid);
}

void Snaps::onSomebodyStops(WorldEvent& event) {
    const int userid = event.getUserID();
    if (!isUserInBooth(userid) || !isInside(userid)) return;
    settle(userid);
    updateCharacterPositionsInBooth();
}

// Whoever sits looks at the camera, and the boards outside let the player out.
void Snaps::settle(int userid) {
    world().rotateTo(userid, 0, true);
    if (isMe(userid)) floor_->setTouchable(true);
    maskCharacter(userid);
}

void Snaps::removeLoader() {
    if (const Ref<DisplayObject> loader = std::exchange(loader_, nullptr)) loader->removeFromParent();
}

void Snaps::onControls() {
    const std::vector<int> people = holders();
    const bool fLoaded = std::ranges::all_of(people, [this](int one) { return world().getCharacter(one) != nullptr; });
    if (fLoaded) removeLoader();
    enterSign_->setVisible(slotOf(0) && !isUserInBooth(myId()));
    for (int one : people) {  // who came before the player did, or while the line was broken
        if (isInside(one)) settle(one);
    }
    updateCharacterPositionsInBooth();
}

// --- who stands where, behind the window ---

void Snaps::maskCharacter(int userid) {
    if (masks_.contains(userid)) return;
    const Ref<Sprite> mask = masks_[userid] = addChild(make<Sprite>());
    mask->setTouchable(false);
    mask->graphics().beginFill(0);
    mask->graphics().drawRect(kViewRectangle.x, kViewRectangle.y, kViewRectangle.width, kViewRectangle.height);
    mask->graphics().endFill();
    world().setCharacterMask(userid, mask);
}

void Snaps::removeMaskFromCharacter(int userid) {
    const auto mask = masks_.find(userid);
    if (mask == masks_.end()) return;
    world().setCharacterMask(userid, nullptr);
    mask->second->removeFromParent();
    masks_.erase(mask);
}

void Snaps::updateCharacterPositionsInBooth() {
    constexpr double kNearest = 0.6, kStep = 1, kCrowdedStep = 0.6, kAcross = 0.248, kUp = 0.406;
    const std::vector<int> people = holders();
    if (people.empty() || people.size() > arrangements_.size()) return;
    const double preset = panel_->SliderPosition() ? panel_->SliderPosition() : kNearest;
    const double zoom = 1 + preset * (slotOf(0) ? kStep : kCrowdedStep);
    const WorldCamera& camera = *WorldCamera::getCam();
    for (std::size_t i = 0; i < people.size(); ++i) {
        if (!isInside(people[i])) continue;
        Position at = arrangements_[people.size() - 1][i];
        const double from = camera.getPosition().b, ratio = camera.getDistanceRatio(at.b);
        if (ratio <= 0) continue;
        const double nearer = from + camera.getFocalLength() / (ratio * zoom);
        at.c += (at.b - nearer) * kUp;
        at.a += (at.b - nearer) * kAcross;
        at.b = nearer;
        world().setCharacterLocation(people[i], &at);
        keepHeadInWindow(people[i], at, camera.getDistanceRatio(nearer));
        world().enableMiniProfile(people[i], false);
    }
}

void Snaps::keepHeadInWindow(int userid, Position at, double ratio) {
    constexpr double kTop = 200, kBottom = 420;
    const std::optional<Rect> head = world().getCharacterBounds(userid, this, "head");
    if (!head || head->isEmpty() || ratio <= 0) return;
    const double above = std::min(head->y - kTop, 0.0), below = std::max(head->bottom() - kBottom, 0.0);
    const double off = above < 0 ? above : below;
    if (off == 0) return;
    at.c += off / ratio;
    world().setCharacterLocation(userid, &at);
}

static const Components::Entry<Snaps> kSnapsModule("snaps");

}  // namespace zantalia
