/*
 * Links a card table to the room around it. Room events come in and go out again as poker events,
 * while the table's own text is wrapped and sent as a custom game message. worldClientInit
 * supplies world_, and most calls that need it do nothing before then. placed_ remembers who sits
 * at which spot: setCharacter adds to it, onUserFix uses it to put a person back, and onUserExit
 * and clear take people out.
 */
#include "client/poker/GatewayZantalia.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/RoomMessages.h"
#include "client/poker/PokerEvents.h"
#include "client/poker/PokerNews.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/rooms/Room.h"
#include "client/world/RoomObject.h"
#include "client/world/RoomRequest.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::Clip;

// The index is the spot, so callers must pass 0 to 5. Only setTorch also takes a negative one.
static constexpr Point kSpots[] = {{-355, 575}, {-210, 534}, {-64, 516}, {82, 516}, {241, 534}, {376, 575}};
static constexpr double kHeadAbove = 325, kVisibleBelowHead = 96;

GatewayZantalia::GatewayZantalia() : myId_(Interface::userID()) {}

void GatewayZantalia::setUIPoker(ZantaliaPokerGameUI* screen) {
    screen_ = screen;
    // pages_ lives as long as the gateway, not the screen, so what an earlier screen left in it
    // has to go.
    pages_->removeChildren();
    log("Gateway Initialized: " + std::to_string(myId_));
}

void GatewayZantalia::log(const std::string& line) const {
    // screen_ is weak: once the screen is gone, lines go to the trace instead.
    if (screen_) return screen_->addActivity(line);
    Output::trace(line);
}

void GatewayZantalia::worldClientInit(const Ref<WorldClientInterface>& wci) {
    constexpr int kBubbles = 69;  // above the table
    constexpr int kTableX = 32;
    world_ = wci;
    // Kept for leaveTable, which goes there unless the player came from the comet point.
    exitRoom_ = wci->getRoomXML().child("Poker").child("Exit")["room"];
    wci->configureChatBubbles(true, kBubbles, true);
    pages_->setMouseEnabled(false);
    wci->addItemToRoomXY(pages_, kTableX, 0, 0, WorldClientInterface::UI_LAYER);
}

void GatewayZantalia::sendPokerMessage(const std::string& text) {
    // The text must already be markup, since nothing is escaped here: "<a/>" becomes
    // "<messages><a/></messages>".
    const std::string wrapped = "<messages>" + text + "</messages>";
    if (screen_) {
        screen_->addMessaging(wrapped);
    } else {
        Output::trace("GatewayZantalia::sendPokerMessage::" + wrapped);
    }
    if (world_) (void)world_->send(MsgTag::kTagMessageCustomGame1, PokerText{wrapped});
}

void GatewayZantalia::onReceivedMessage(WorldEvent& event) {
    const Message& message = *event.getMessage();
    // The first custom tag carries game text both ways. The second is only received here, and
    // other tags are ignored.
    if (message.getTag() == MsgTag::kTagMessageCustomGame2) {
        dispatchEvent(PokerDebugMessageEvent(readRecord<PokerDebugText>(message).text));
    } else if (message.getTag() == MsgTag::kTagMessageCustomGame1) {
        dispatchEvent(PokerMessageReceivedEvent(readRecord<PokerText>(message).text));
    }
}

void GatewayZantalia::onUserEnter(WorldEvent& event) {
    const int userid = event.getUserID();
    log("GatewayZantalia::onUserEnter::" + std::to_string(userid));
    hideStanding(userid);
    dispatchEvent(ZantaliaUserEnterEvent(userid, world_->getName(userid)));
}

void GatewayZantalia::hideStanding(int userid) {
    // Somebody in placed_ is left as he is, so a seated player who enters again does not vanish.
    if (world_ && std::ranges::find(placed_, userid, &Placed::userid) == placed_.end())
        world_->setCharacterVisible(userid, false);
}

void GatewayZantalia::onUserExit(WorldEvent& event) {
    const int userid = event.getUserID();
    if (userid == myId_ && screen_) screen_->closeDialogs();
    log("GatewayZantalia::onUserExit::" + std::to_string(userid));
    std::erase_if(placed_, [&](const Placed& one) { return one.userid == userid; });
    dispatchEvent(ZantaliaUserExitEvent(userid));
}

void GatewayZantalia::onUserFix(WorldEvent& event) {
    // Only seated people are put back at their spot. For others the event is ignored.
    for (const Placed& one : placed_) {
        if (one.userid == event.getUserID()) return place(one.userid, one.spot);
    }
}

void GatewayZantalia::setCharacter(int userid, int spot) {
    constexpr double kBeforePlacing = 300;
    if (!world_) return;
    world_->setIdleAnimation(userid, "static", 0, 1);
    world_->rotateTo(userid, 0, true);
    // Recorded before the wait, so that hideStanding and onUserFix already count him as seated. He
    // is shown only after place has run, and so is not seen on his way.
    placed_.push_back({userid, spot});
    Delayer::call(kBeforePlacing, {this, [this, userid, spot] {
                                       place(userid, spot);
                                       world_->setCharacterVisible(userid, true);
                                   }});
}

// His head comes to the spot, and what would be below the table's edge is cut off. People grow as they come nearer: the
// second time he is as tall as he stays.
void GatewayZantalia::place(int userid, int spot) {
    Room* room = world_->getRoom();
    const Point at = kSpots[spot];
    double height = 0;
    for (int i = 0; i < 2; ++i) {
        const auto head = world_->getCharacterBounds(userid, room, "head");
        const auto feet = world_->getCharacterStageLocation(userid);
        // If the room, the head or the feet can't be measured, it ends here without a new mask.
        // What the first pass moved stays moved.
        if (!room || !head || !feet) return;
        // The distance from head to feet in room coordinates. At spot 2 with a height of 200 the
        // feet go to 516 - 325 + 200 = 391, which brings the head to 191.
        height = SpriteStage2d::mapCoordToLocal(room, *feet).y - head->y;
        const auto place = world_->screenToWorldCoordinates(int(at.x), int(at.y - kHeadAbove + height), 0);
        if (place) world_->setCharacterLocation(userid, &*place);
    }
    const auto mask = ArtLibrary::create("classCharacterMask");
    const auto image = world_->getCharacterBounds(userid, room);
    // A width of 350 gives a scale of 2, while 70 would give 0.4 and is raised to 0.5. Without
    // bounds the width counts as 0.
    mask->setScaleX(std::max(0.5, (image ? image->width : 0) / 175));
    // Centres the mask whatever its own left edge is, so the scale must be set before. With a
    // height of 200 it goes to y = -104, which is 96 below the top of the head.
    mask->setPosition(-mask->width() / 2 - mask->localBounds().x * mask->scaleX(), kVisibleBelowHead - height);
    world_->setCharacterMask(userid, mask, "alpha");
    world_->configureCharacterChatBubble(userid, 0, 0, 0);
}

void GatewayZantalia::setTorch(int spot, const runtime::Callback<void()>& onDone) {
    RoomObject* torch = world_ ? world_->getItemInRoom("tikiTorch") : nullptr;
    if (torch) {
        // Moved only when the spot changes, and the new spot is remembered only if there is a
        // torch to move. Spot 3 gives (82 - 68, 516 - 400) = (14, 116).
        if (std::exchange(torchSpot_, spot) != spot) {
            const Point at = spot < 0 ? Point{-4000, 0} : kSpots[spot] - Point{68, 400};
            torch->setScreenPosition(int(at.x), int(at.y));
        }
        torch->setVisible(spot >= 0);
    }
    // Runs at once, with or without a torch, so that whoever waits for it can go on.
    onDone();
}

// Somewhere in what a room's object shows.
static Clip* clipIn(runtime::DisplayObject* object, const std::string& name) {
    // Looks at the object itself, then depth first through its children. A null object gives null,
    // so callers can pass on an item that the room doesn't have.
    auto* clip = dynamic_cast<Clip*>(object);
    if (clip && clip->name() == name) return clip;
    auto* parent = dynamic_cast<runtime::Container*>(object);
    for (int i = 0; parent && i < parent->numChildren(); ++i) {
        if (Clip* found = clipIn(parent->childAt(i), name)) return found;
    }
    return nullptr;
}

void GatewayZantalia::setTorchFrame(int frame) {
    Clip* clock = clipIn(world_ ? world_->getItemInRoom("tikiTorch") : nullptr, "timer_round");
    if (!clock) return Output::trace("GatewayZantalia::setTorchFrame - error while setting torch: no clock");
    clock->gotoAndStop(frame);
}

void GatewayZantalia::showVolcano() {
    constexpr int kX = -275, kY = 130;
    RoomObject* object = world_ ? world_->getItemInRoom("volcano") : nullptr;
    Clip* volcano = clipIn(object, "mcVolcano");
    // A call during an eruption is ignored. The script on the last frame clears the flag.
    if (!volcano || fVolcano_) return;
    runtime::DisplayObject* picture = object->childAt(0);
    fVolcano_ = true;
    object->setScreenPosition(kX, kY);
    object->setVisible(true);
    picture->setVisible(true);
    // Set before playing starts. The picture is held weakly because the room may drop it
    // meanwhile, and the flag is cleared even then.
    volcano->setFrameScript(volcano->totalFrames(), {this, [this, volcano, shown = runtime::Weak(picture)] {
                                                         volcano->stop();
                                                         if (shown) shown->setVisible(false);
                                                         fVolcano_ = false;
                                                     }});
    volcano->gotoAndPlay(1);
}

void GatewayZantalia::hideExitButton() {
    if (RoomObject* exit = world_ ? world_->getItemInRoom("exit_button") : nullptr) exit->setVisible(false);
}

void GatewayZantalia::playAnimation(const std::string& name, int userid) {
    if (world_) world_->startAnimation(userid, name);
}

void GatewayZantalia::playSound(const std::string& name) {
    if (world_) world_->playSound(name);
}

void GatewayZantalia::addVesk() {
    constexpr int kForAnAction = 250;
    // The running total is handed over, not the step: the third call gives 750. It grows even
    // while there is no world.
    score_ += kForAnAction;
    if (world_) world_->keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = score_});
}

void GatewayZantalia::clear() {
    // Only forgets the seats and hides the torch. Masks and visibility of the people stay as they
    // are.
    placed_.clear();
    setTorch(-1);
}

void GatewayZantalia::leaveTable() {
    constexpr char kCometPoint[] = "districts/dazmora";
    if (!world_) return;
    const RoomRequest* before = world_->getPreviousRoomRequest();
    // The name may stand anywhere in the previous room's path. With no previous request the exit
    // from the room's XML is used.
    const bool fFromThere = before && before->room().find(kCometPoint) != std::string::npos;
    world_->gotoPlace(fFromThere ? std::string(kCometPoint) + "/exterior" : exitRoom_);
}

}  // namespace zantalia
