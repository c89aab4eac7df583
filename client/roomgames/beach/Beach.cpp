#include "client/roomgames/beach/Beach.h"

#include <algorithm>
#include <numbers>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/roomgames/beach/DiveSelectionUI.h"
#include "client/roomgames/beach/PoolPerson.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldEvent.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using runtime::make;
using runtime::Pixels;
using runtime::Point;

PoolPlan::PoolPlan(const runtime::Xml& room) {
    const runtime::Xml beach = room.child("Beach"), dive = beach.child("Dive");
    const runtime::Xml board = dive.child("Board"), finish = dive.child("Finish"), surface = dive.child("Surface"),
                       mask = dive.child("Mask");
    diveVesk = dive.integer("vesk");
    fToxic = beach["toxic"] == "true";
    fResidentsOnly = beach.child("residentonly").text() == "true";
    exit = beach["exit"];
    boardMin = {board.number("minX", 0), board.number("minY", 0), board.number("z", 0)};
    boardMax = {board.number("maxX", 0), board.number("maxY", 0), board.number("z", 0)};
    diveFinish = {finish.number("x", 0), finish.number("y", 0), finish.number("z", 0)};
    surfaceY = surface.integer("y");
    surfaceMinY = surface.integer("minY");
    surfaceMaxY = surface.integer("maxY");
    diveMask = {mask.number("x", 0), mask.number("y", 0), mask.number("width", 0), mask.number("height", 0)};
}

Beach::Beach() = default;
Beach::~Beach() = default;

void Beach::onStart() {
    plan_ = std::make_unique<PoolPlan>(world().getRoomXML());
    const auto swimmer = [this](void (PoolPerson::*what)(const WorldEvent&)) {
        return runtime::Listener(this, [this, what](WorldEvent& event) {
            if (PoolPerson* one = find(event.getUserID())) (one->*what)(event);
        });
    };
    hear(WorldEvent::WALK_START, swimmer(&PoolPerson::onWalkStart));
    hear(WorldEvent::WALK_STOP, swimmer(&PoolPerson::onWalkStop));
    hear(WorldEvent::CHARACTER_VISIBLE, {this, [this](WorldEvent& event) { onVisible(event.getUserID()); }});
    hear(WorldEvent::CHARACTER_CHANGED, {this, [this](WorldEvent& event) { onChanged(event.getUserID()); }});
    enableDivingBoard(false);
}

void Beach::onMyExit() {
    world().setCharacterLocation(myId(), nullptr, 0, 300);
    for (const auto& [id, one] : std::exchange(poolUsers_, {})) one->destroy();
    light(false);
}

PoolPerson* Beach::find(int userid) const {
    const auto found = poolUsers_.find(userid);
    return found == poolUsers_.end() ? nullptr : found->second.get();
}

bool Beach::isToxic(int userid) const {
    const PoolPerson* one = find(userid);
    return one && one->isToxic();
}

// --- who is there ---

void Beach::onEntry(int userid) {
    if (PoolPerson* one = find(userid)) one->userLoaded();
    if (!isMe(userid) && isToxic(userid)) colorPerson(userid);
}

void Beach::onMyEntry() {
    constexpr double kLanding = 1500;
    if (RoomObject* hit = world().getItemInRoom("dive_hit")) {
        hit->listen("rollOver", this, [this] { light(true); });
        hit->listen("rollOut", this, [this] { light(false); });
    }
    Delayer::call(kLanding, {this, &Beach::fallDown});
}

void Beach::light(bool fOn) {
    for (const char* name : {"dive_board", "dive_sign"}) {
        RoomObject* thing = world().getItemInRoom(name);
        if (!thing) continue;
        if (fOn) {
            FilterHelper::setFiltersFor(thing, {runtime::Filter::glow(Colors::White, 1, 10, 10, 1)});
        } else {
            FilterHelper::removeFiltersFor(thing);
        }
    }
}

// Whoever comes from above.
void Beach::fallDown() {
    constexpr double kHigh = 1000;
    constexpr unsigned kFalling = 25000;
    const std::optional<Position> at = isHere() ? world().getCharacterLocation(myId()) : std::nullopt;
    if (!at || at->c <= kHigh) return;
    const auto landed = [this](int) {
        const std::optional<Position> now = isHere() ? world().getCharacterLocation(myId()) : std::nullopt;
        if (!now) return;
        const Position floor(now->a, now->b, 0);
        world().setCharacterLocation(myId(), &floor);
    };
    world().walkTo(myId(), {at->a, at->b, 1}, {this, landed}, kFalling);
}

void Beach::readPeople(const People& people) {
    std::uint32_t seed = 1;
    std::map<int, Ref<PoolPerson>> before = std::exchange(poolUsers_, {});
    std::vector<int> arrived;
    for (const PersonInfo& person : people) {
        const int userid = person.userid;
        seed += std::uint32_t(userid);
        Ref<PoolPerson>& one = poolUsers_[userid];
        if (const auto known = before.find(userid); known != before.end()) {
            one = known->second;
            before.erase(known);
        } else {
            one = make<PoolPerson>(userid, *this);
            if (isMe(userid)) arrived.push_back(userid);
        }
    }
    random_.setSeed(seed);
    for (const auto& [id, one] : before) one->destroy();
    for (const int userid : arrived) find(userid)->userLoaded();
    if (plan_->fResidentsOnly && !mayStay(myId(), people, group_)) world().gotoPlace(plan_->exit);
}

bool Beach::mayStay(int me, const People& people, const Group& group) {
    bool fListed = false, fWelcome = false;
    for (const PersonInfo& person : people) {
        const bool fResident = person.fMember.value_or(false);
        if (person.userid == me) {
            fListed = true;
            fWelcome |= fResident;
        } else {
            fWelcome |= !group || (fResident && std::ranges::count(*group, person.userid) > 0);
        }
    }
    return fWelcome || !fListed;
}

void Beach::onVisible(int userid) {
    PoolPerson* one = find(userid);
    if (!one) return;
    one->userVisible();
    if (!isMe(userid) && isToxic(myId())) sendEcho("toxic");
}

void Beach::onChanged(int userid) {
    constexpr double kDyesAgain = 1000;  // the green may not have come: asked for at once, it would be without end
    if (PoolPerson* one = find(userid)) one->userLoaded();
    const auto isPale = [this, userid] { return isToxic(userid) && world().hasLostItem(userid, greenSkin()); };
    if (!isPale()) return;
    Delayer::call(kDyesAgain, {this, [this, userid, isPale] {
                                   if (isHere() && isPale()) colorPerson(userid);
                               }});
}

// --- messages ---

void Beach::onMessage(const Message& message) {
    const int userid = readRecord<AboutUser>(message).userid;
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessagePeopleStatus) {
        if (const auto news = readRecord<PeopleList>(message); news.people) readPeople(news.people->list);
    } else if (kind == MsgTag::kTagMessageStartAnimation && !isMe(userid)) {
        const bool fDives = readRecord<StartAnimation>(message).animation.find("dive_") != std::string::npos;
        if (PoolPerson* one = fDives ? find(userid) : nullptr) one->onStartDiveAnimation();
    } else if (kind == MsgTag::kTagMessageRoomActivity && isMe(userid)) {
        veskPoints_ = readRecord<RoomActivity>(message).score.value_or(0);
    } else if (kind == MsgTag::kTagMessageGroup) {
        group_.emplace();
        for (const MessageBody* child : message.children()) group_->push_back(readRecord<AboutUser>(*child).userid);
    } else if (kind == MsgTag::kTagMessageEcho && !isMe(userid) && readRecord<Echo>(message).text == "toxic") {
        colorPerson(userid);
    }
}

// --- water ---

int Beach::isPointInWater(Point stage) {
    const RoomObject* mask = world().getItemInRoom("water_mask");
    if (!mask || mask->numChildren() == 0) return kDry;
    const runtime::DisplayObject& picture = *mask->childAt(0);
    if (!collision_) {
        const runtime::Rect box = picture.localBounds();
        collision_ = std::make_shared<Pixels>(int(box.right()), int(box.bottom()));
        runtime::PixelTools::draw(*collision_, picture);
    }
    const Point at = SpriteStage2d::mapCoordToLocal(&picture, stage);
    if (at.x < 0 || at.y < 0) return kDry;
    const std::uint32_t color = runtime::PixelTools::get(*collision_, int(at.x), int(at.y));
    return color == 0xFFFF0000 ? kDeep : color ? kWater : kDry;
}

Point Beach::getCharacterScreenLocation(int userid) const {
    const std::optional<Point> stage = world().getCharacterStageLocation(userid);
    return stage ? SpriteStage2d::mapCoordToLocal(this, *stage) : Point();
}

std::string Beach::greenSkin() const { return world().getRoomURL() + "/skin_color"; }

void Beach::colorPerson(int userid) {
    if (!plan_->fToxic) return;
    world().wearItem(userid, greenSkin(), "cans");
    if (PoolPerson* one = find(userid)) one->setToxic(true);
}

// --- the diving board ---

void Beach::enableDivingBoard(bool fEnable) { world().setWalkableArea(plan_->boardMin, plan_->boardMax, fEnable); }

void Beach::onAction(const std::string& target) {
    const PoolPerson* me = find(myId());
    if (me && me->isDiving()) return;
    if (target == "dive1") enableDivingBoard(true);
    if (target == "dive2") chooseDive();
}

void Beach::chooseDive() {
    // From the board's left end and the stage's top; the second is large, for fingers.
    constexpr Point kAbove{50, 80}, kBeside{165, 45};
    world().enableMouse(false);
    if (!ui_) ui_ = make<DiveSelectionUI>(world().getRoomXML(), DiveSelectionUI::Chosen(this, &Beach::dive));
    const RoomObject* board = world().getItemInRoom("dive_board");
    const bool fFinger = Plat::current().fSupportsTouchInput();
    const Point place = fFinger ? kBeside : kAbove;
    ui_->setPosition((board ? board->x() : 0) + place.x, SpriteStage2d::mapCoordToLocal(this, place).y);
    ui_->setScale(fFinger ? 2 : 1);
    addChild(ui_);
    enableDivingBoard(false);
}

void Beach::dive(const std::string& animation) {
    constexpr double kToTheRight = std::numbers::pi / 2;
    ui_->removeFromParent();
    world().startAnimation(myId(), animation, false, false, kToTheRight);
    if (PoolPerson* me = find(myId())) me->onStartDiveAnimation();
    if (plan_->diveVesk <= 0) return;
    veskPoints_ += plan_->diveVesk;
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = veskPoints_});
}

static const Components::Entry<Beach> kBeachModule("beach");

}  // namespace zantalia
