#include "client/gallery/RoomPage.h"

#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/RoomTransition.h"
#include "client/rooms/ThrowManager.h"
#include "client/ui/Colors.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCursor.h"
#include "runtime/Bitmap.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Pictures.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

// The pictures of people are drawn at this part of their size in rooms.
static constexpr double kPictureScale = 0.44;
static constexpr const char* kFigures[] = {"female1", "male2", "nella", "marlo", "female3", "umber"};

static std::string roomContentFile(const std::string& path) { return Files::shippedFolder() + "/../content" + path; }

// --- people ---

RoomPageFigure::RoomPageFigure(int userid, const std::string& picture, Room& room)
    : userid_(userid), room_(room), shadow_(make<Sprite>()), lastTick_(Clock::now()) {
    auto pixels =
        decodePicture(Files::readAnywhere(roomContentFile("/personal/" + picture + "/body.png")).value_or(""));
    auto body = make<Bitmap>(pixels);
    body->setScale(1 / kPictureScale);
    body->setPosition(-body->width() / 2, -body->height());
    body_ = addChild(body);
    shadow_->graphics().beginFill(Colors::Ink, 0.3);
    shadow_->graphics().drawEllipse(-130, -38, 260, 76);
    setName(picture);
    setTicking(true);
}

void RoomPageFigure::setPosition(const Position& position) {
    position_ = position;
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point at = camera.getScreenCoords(position);
    for (Sprite* part : {static_cast<Sprite*>(this), shadow_.get()}) {
        part->DisplayObject::setPosition(at.x, at.y);
        part->setScale(camera.getDistanceRatio(position.b));
    }
}

bool RoomPageFigure::walkTo(const Position& position, unsigned speed, bool fQueue, const WalkDone&) {
    if (!fQueue) stop();
    for (int slot : room_.getSlots().getSlotsForUser(userid_, "seat")) room_.getSlots().setSlotStatus(slot, 0, false);
    way_.push_back(position);
    speed_ = speed / 10.0;
    if (isMe()) room_.scroll(position);
    return true;
}

bool RoomPageFigure::stop() {
    way_.clear();
    return true;
}

void RoomPageFigure::requestSlot(int slot) { room_.setSlotStatus(slot, userid_, true); }

Point RoomPageFigure::getStagePosition() const { return SpriteStage2d::mapCoordToGlobal(this, {}); }

void RoomPageFigure::tick() {
    const double now = Clock::now();
    double left = speed_ * (now - std::exchange(lastTick_, now)) / 1000;
    while (!way_.empty() && left > 0) {
        const Position& to = way_.front();
        const double da = to.a - position_.a, db = to.b - position_.b, dc = to.c - position_.c;
        const double distance = std::hypot(da, db, dc), part = distance > left ? left / distance : 1;
        setPosition(Position(position_.a + da * part, position_.b + db * part, position_.c + dc * part));
        left -= distance;
        if (part == 1) way_.erase(way_.begin());
    }
    if (way_.empty() && !isMe() && Chance::below(200) == 0) walkSomewhere();
}

void RoomPageFigure::walkSomewhere() {
    const Position middle = room_.getMiddle();
    const Position to(middle.a + Chance::between(-2000, 2000), middle.b + Chance::between(-450, 450));
    if (room_.canMoveTo(to)) room_.movePerson(*this, to);
}

// --- the page ---

RoomPage::RoomPage() {
    WorldCursor::init();
    listen("click", this, &RoomPage::onClick);
    listen("enterFrame", this, &RoomPage::onFrame);
    listen("removedFromStage", this, &RoomPage::leave);
    stage2d()->listen("keyDown", this, &RoomPage::onKey);
    throws_ = make<ThrowManager>(*this);
    transition_ = make<RoomTransition>();
    transition_->listen(RoomTransition::COMPLETE_IN, this, [this] { load(next_); });
    transition_->listen(RoomTransition::COMPLETE_OUT, this, [this] { transition_->removeFromParent(); });
    load("arcadia-boardwalk-exterior");
}

void RoomPage::leave() {
    for (Ref<Room>* room : {&room_, &loading_}) {
        if (*room) std::exchange(*room, nullptr)->destroy();
    }
}

RoomPerson* RoomPage::getPerson(int userid) const {
    for (const auto& person : people_) {
        if (person->getUserID() == userid) return person.get();
    }
    return nullptr;
}

std::vector<RoomPerson*> RoomPage::getPeople() const {
    std::vector<RoomPerson*> people;
    for (const auto& person : people_) people.push_back(person.get());
    return people;
}

void RoomPage::load(const std::string& name) {
    if (room_) {
        from_ = room_->name();
        room_->destroy();
        room_->removeFromParent();
    }
    people_.clear();
    room_ = nullptr;
    loading_ = make<Room>(*this, Interface::imagePathOffset() + "i/world/" + name, name);
    loading_->load();
}

void RoomPage::gotoPlace(const std::string& place) {
    next_ = place;
    stage2d()->addChild(transition_);
    transition_->startIn(*this);
}

void RoomPage::onFrame() {
    if (!loading_) return;
    if (!next_.empty()) transition_->setProgress(loading_->getLoadProgress());
    if (loading_->getLoadProgress() < 1 || (!next_.empty() && !transition_->isComplete())) return;
    reveal();
    if (!std::exchange(next_, {}).empty()) transition_->startOut();
}

void RoomPage::reveal() {
    room_ = std::exchange(loading_, nullptr);
    addChild(room_);
    room_->addedToStage();
    room_->extendEnds();
    int userid = 0;
    for (const char* figure : kFigures) {
        people_.push_back(make<RoomPageFigure>(++userid, figure, *room_));
        RoomPageFigure& person = *people_.back();
        room_->setEntryPosition(&person, from_);
        room_->addPerson(person, person.shadow());
        if (!person.isMe()) person.walkSomewhere();
    }
    room_->initializeSounds();
    room_->enableSounds(true);
}

void RoomPage::onClick(MouseEvent& event) {
    const Point at = SpriteStage2d::mapCoordToGlobal(this, globalToLocal(event.stagePosition()));
    if (room_ && !people_.empty()) room_->movePersonTo(*people_[0], int(at.x), int(at.y), 0, nullptr, true);
}

void RoomPage::throwSomething() {
    static constexpr const char* kThings[] = {
        "ministores_catwalk/tomato", "snowball", "waterballoon", "loveletter",
        "ministores_catwalk/rose",   "skull",    "paperplane",   "reverso"};
    static int next = 0;
    const Point at = SpriteStage2d::mapCoordToGlobal(this, globalToLocal(stage()->pointer()));
    throws_->throwItem(*people_[0], std::string("i/throwables/") + kThings[next++ % std::size(kThings)], at);
}

void RoomPage::throwItem(int userid, const std::string& url, Point stage, int count, const std::string&) {
    if (RoomPerson* person = getPerson(userid)) throws_->throwItem(*person, url, stage, count);
}

void RoomPage::onKey(KeyboardEvent& event) {
    if (!room_) return;
    if (event.keyCode() == 'T') throwSomething();
    if (event.keyCode() == key::Plus) room_->adjustScale(0.05);
    if (event.keyCode() == key::Minus) room_->adjustScale(-0.05);
    if (event.keyCode() == 'G') room_->toggleGridDraw();
}

}  // namespace zantalia
