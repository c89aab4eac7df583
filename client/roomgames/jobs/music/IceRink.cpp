#include "client/roomgames/jobs/music/IceRink.h"

#include "client/avatar/ClothingManager.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/world/WorldCharacter.h"

namespace zantalia {

using runtime::make;

static constexpr const char* kSkatePatterns[] = {
    "ministores_vehicles/skate/skate_012", "ministores_vehicles/skate/skate_013", "ministores_vehicles/skate/skate_014",
    "ministores_vehicles/skate/skate_015"};
static constexpr unsigned kSkatesOnFloor = 6000, kWithoutSkates = 9000;

IceRink::IceRink(JobRoom& room) : m_room(room) {
    for (int piece = 1; piece <= room.numberOf("ice"); ++piece)
        m_ice.push_back(room.spot("ice" + std::to_string(piece)));
    m_robotChatBubble = make<AddOnBubble>();
    EnterFrameHelper::addListener({this, &IceRink::onFrame}, false);
    stage2d()->listen("click", this, &IceRink::onClick);
    room.watchItem("kettle", {this, &IceRink::drinkCocoa});
}

IceRink::~IceRink() = default;

void IceRink::end() {
    EnterFrameHelper::removeListener({this, &IceRink::onFrame}, false);
    stage2d()->removeEventListener("click", {this, &IceRink::onClick});
    m_skaters.clear();
}

bool IceRink::isOnIce(const Position& at) const {
    return std::ranges::any_of(m_ice, [&](const RoomSpot& piece) { return piece.contains(at); });
}

void IceRink::checkWearingSkates(int userid) {
    const Ref<WorldCharacter> skater = m_room.world().getCharacter(userid);
    if (!skater) return;
    bool fSkates = false;
    for (const char* skates : kSkatePatterns) {
        fSkates = fSkates || skater->isWearingItem(m_room.fileOf(std::string("i/avatars/") + skates));
    }
    if (fSkates) {
        m_skaters.insert(userid);
    } else if (m_skaters.erase(userid)) {
        skater->setWalkSpeed(kWithoutSkates);
    }
    if (!m_room.isMe(userid)) return;
    if (!fSkates && isOnIce(skater->getLocation())) m_room.world().walkTo(userid, m_room.spot("boots"));
    for (const RoomSpot& piece : m_ice) {
        m_room.world().setWalkableArea(piece, {piece.m_a + piece.width, piece.m_b + piece.height}, fSkates);
    }
    m_room.world().startAction("robot1");  // he looks what the player has on
}

void IceRink::onFrame() {
    for (const int userid : m_skaters) {
        const Ref<WorldCharacter> skater = m_room.world().getCharacter(userid);
        if (skater) skater->setWalkSpeed(isOnIce(skater->getLocation()) ? kSpeedOnIce : kSkatesOnFloor);
    }
}

void IceRink::onClick(runtime::MouseEvent& event) {
    static constexpr const char* kRobotChats[] = {"starlight.chat1", "starlight.chat2", "starlight.chat3"};
    if (!m_room.isHere() || m_skaters.contains(m_room.myId())) return;
    const runtime::Point at = stage2d()->globalToLocal(event.stagePosition());
    const std::optional<Position> floor = m_room.world().stageToWorldCoordinates(int(at.x), int(at.y));
    if (!floor || !isOnIce(*floor)) return;
    const runtime::Point robot = m_room.world().worldToStageCoordinates(m_room.spot("robotBubble"));
    m_robotChatBubble->say(m_room, LS(kRobotChats[m_line++ % 3]), SpriteStage2d::mapCoordToLocal(&m_room, robot));
}

// A cup from the kettle keeps a skater's hands warm.
bool IceRink::drinkCocoa() {
    constexpr int kCocoaLasts = 120000;
    if (!m_skaters.contains(m_room.myId())) return false;
    m_room.world().walkTo(
        m_room.myId(), m_room.spot("cocoa"),
        {this, [this](int) {
             m_room.world().wearSpecialItem(
                 m_room.myId(), m_room.fileOf("i/avatars/clothes/coffee_001"), "hand", kCocoaLasts);
         }});
    return true;
}

}  // namespace zantalia
