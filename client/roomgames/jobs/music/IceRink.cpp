#include "client/roomgames/jobs/music/IceRink.h"

#include "client/avatar/ClothingManager.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/world/WorldCharacter.h"

namespace zantalia {

using runtime::make;

static constexpr const char* kSkatePatterns[] = {
    "ministores_vehicles/skate/skate_012", "ministores_vehicles/skate/skate_013", "ministores_vehicles/skate/skate_014",
    "ministores_vehicles/skate/skate_015"};
static constexpr unsigned kSkatesOnFloor = 6000, kWithoutSkates = 9000;

IceRink::IceRink(JobRoom& room) : room_(room) {
    for (int piece = 1; piece <= room.numberOf("ice"); ++piece)
        ice_.push_back(room.spot("ice" + std::to_string(piece)));
    robotChatBubble_ = make<AddOnBubble>();
    EnterFrameHelper::addListener({this, &IceRink::onFrame}, false);
    stage2d()->listen("click", this, &IceRink::onClick);
    room.watchItem("kettle", {this, &IceRink::drinkCocoa});
}

IceRink::~IceRink() = default;

void IceRink::end() {
    EnterFrameHelper::removeListener({this, &IceRink::onFrame}, false);
    stage2d()->removeEventListener("click", {this, &IceRink::onClick});
    skaters_.clear();
}

bool IceRink::isOnIce(const Position& at) const {
    return std::ranges::any_of(ice_, [&](const RoomSpot& piece) { return piece.contains(at); });
}

void IceRink::checkWearingSkates(int userid) {
    const Ref<WorldCharacter> skater = room_.world().getCharacter(userid);
    if (!skater) return;
    bool fSkates = false;
    for (const char* skates : kSkatePatterns) {
        fSkates = fSkates || skater->isWearingItem(room_.fileOf(std::string("i/avatars/") + skates));
    }
    if (fSkates) {
        skaters_.insert(userid);
    } else if (skaters_.erase(userid)) {
        skater->setWalkSpeed(kWithoutSkates);
    }
    if (!room_.isMe(userid)) return;
    if (!fSkates && isOnIce(skater->getLocation())) room_.world().walkTo(userid, room_.spot("boots"));
    for (const RoomSpot& piece : ice_) {
        room_.world().setWalkableArea(piece, {piece.a + piece.width, piece.b + piece.height}, fSkates);
    }
    room_.world().startAction("robot1");  // he looks what the player has on
}

void IceRink::onFrame() {
    for (const int userid : skaters_) {
        const Ref<WorldCharacter> skater = room_.world().getCharacter(userid);
        if (skater) skater->setWalkSpeed(isOnIce(skater->getLocation()) ? kSpeedOnIce : kSkatesOnFloor);
    }
}

void IceRink::onClick(runtime::MouseEvent& event) {
    static constexpr const char* kRobotChats[] = {"starlight.chat1", "starlight.chat2", "starlight.chat3"};
    if (!room_.isHere() || skaters_.contains(room_.myId())) return;
    const runtime::Point at = stage2d()->globalToLocal(event.stagePosition());
    const std::optional<Position> floor = room_.world().stageToWorldCoordinates(int(at.x), int(at.y));
    if (!floor || !isOnIce(*floor)) return;
    const runtime::Point robot = room_.world().worldToStageCoordinates(room_.spot("robotBubble"));
    robotChatBubble_->say(room_, LS(kRobotChats[line_++ % 3]), SpriteStage2d::mapCoordToLocal(&room_, robot));
}

// A cup from the kettle keeps a skater's hands warm.
bool IceRink::drinkCocoa() {
    constexpr int kCocoaLasts = 2 * kMinutes;
    if (!skaters_.contains(room_.myId())) return false;
    room_.world().walkTo(
        room_.myId(), room_.spot("cocoa"),
        {this, [this](int) {
             room_.world().wearSpecialItem(
                 room_.myId(), room_.fileOf("i/avatars/clothes/coffee_001"), "hand", kCocoaLasts);
         }});
    return true;
}

}  // namespace zantalia
