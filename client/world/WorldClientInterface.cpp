#include "client/world/WorldClientInterface.h"

#include "client/avatar/WorldPerson.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/quests/QuestManager.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/shell/SmallShop.h"
#include "client/world/RoomObject.h"
#include "client/world/RoomSound.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldSounds.h"

namespace zantalia {

WorldMessageHandler* WorldClientInterface::handler() const { return world_ ? world_->getMessageHandler() : nullptr; }

// --- the room ---

Room* WorldClientInterface::getRoom() const { return world_ ? world_->getRoom() : nullptr; }
std::string WorldClientInterface::getPathOffset() const { return Interface::imagePathOffset(); }
std::string WorldClientInterface::getRoomURL() const { return getRoom() ? getRoom()->getURL() : ""; }
int WorldClientInterface::getRoomOwner() const { return getRoom() ? getRoom()->getOwner() : 0; }
runtime::Xml WorldClientInterface::getRoomXML() const { return getRoom() ? getRoom()->getXML() : runtime::Xml(); }
const RoomRequest* WorldClientInterface::getRoomRequest() const {
    return world_ ? world_->getHistory().getCurrentPlace() : nullptr;
}
const RoomRequest* WorldClientInterface::getPreviousRoomRequest() const {
    return world_ ? world_->getHistory().getPreviousPlace() : nullptr;
}
void WorldClientInterface::gotoPlace(const std::string& place, const RoomDetails* details) {
    if (world_) world_->requestRoom(place, details);
}
void WorldClientInterface::trackExit() { TrackHelperExitButton::send(getItemInRoom("exit_button")); }

// --- things and places in the room ---

Ref<RoomObject> WorldClientInterface::addItemToRoom(const Ref<DisplayObject>& item, const Position& location,
                                                    int layer) {
    return getRoom() ? getRoom()->addItem(item, location, 1, layer) : nullptr;
}
Ref<RoomObject> WorldClientInterface::addItemToRoomXY(
    const Ref<DisplayObject>& item, int x, int y, int depth, int layer) {
    return getRoom() ? getRoom()->addItemXY(item, x, y, depth, layer) : nullptr;
}
RoomObject* WorldClientInterface::getItemInRoom(const std::string& name) const {
    return getRoom() ? getRoom()->getItemByName(name) : nullptr;
}
void WorldClientInterface::startAction(const std::string& name) {
    if (getRoom()) getRoom()->startAction(name);
}
void WorldClientInterface::scroll(const Position& position, int threshold, int speed) {
    if (getRoom()) getRoom()->scroll(position, threshold, speed);
}

std::optional<Position> WorldClientInterface::screenToWorldCoordinates(int x, int y, int depth) const {
    return getRoom() ? std::optional(getRoom()->screen2Dto3D(x, y, depth)) : std::nullopt;
}
std::optional<Position> WorldClientInterface::stageToWorldCoordinates(int x, int y, int height) const {
    return getRoom() ? std::optional(getRoom()->stageToWorld(x, y, height)) : std::nullopt;
}
std::optional<runtime::Point> WorldClientInterface::worldToScreenCoordinates(const Position& position) const {
    return getRoom() ? std::optional(getRoom()->worldToScreen(position)) : std::nullopt;
}
runtime::Point WorldClientInterface::worldToStageCoordinates(const Position& position) const {
    return WorldCamera::getCam()->getStageCoords(position.a, position.b, position.c);
}

void WorldClientInterface::setWalkableArea(const Position& min, const Position& max, bool fEnable, bool fUpdatePeople) {
    RoomGrid* grid = getRoom() ? getRoom()->getGrid(int(min.c)) : nullptr;
    if (!grid) return;
    grid->setGridSquareRectState(min.a, min.b, max.a, max.b, fEnable ? RoomGrid::kFree : RoomGrid::kBlocked);
    if (fEnable || !fUpdatePeople) return;
    walkOut(*grid, [&](const Position& p) { return min.a <= p.a && p.a < max.a && min.b <= p.b && p.b < max.b; });
}

void WorldClientInterface::setWalkableAreaPoly(const std::vector<runtime::Point>& vertices, bool fEnable,
                                               bool fUpdatePeople) {
    RoomGrid* grid = getRoom() ? getRoom()->getGrid() : nullptr;
    if (!grid) return;
    grid->setGridSquarePolyState(vertices, fEnable ? RoomGrid::kFree : RoomGrid::kBlocked);
    if (fEnable || !fUpdatePeople) return;
    walkOut(*grid, [&](const Position& p) { return RoomGrid::isPointInPoly(p.a, p.b, vertices); });
}

// The player; at his home also the inhabitants, whom nobody else moves there.
void WorldClientInterface::walkOut(const RoomGrid& grid, const std::function<bool(const Position&)>& isInside) {
    for (const Ref<WorldPerson>& who : WorldClient::People(world_->getPeople())) {
        if (!who->isMe() && !(who->isInhabitant() && world_->getRoomOwner())) continue;
        Position here = who->getPosition();
        std::optional<Position> out = isInside(here) ? grid.getClosestLegalPosition(here) : std::nullopt;
        if (out && *out != here) who->walkTo(*out);
    }
}

// --- messages and chat ---

bool WorldClientInterface::sendMessage(Message& message) {
    if (!world_) {
        Output::error("WorldClientInterface::sendMessage unable to send msg: " + message.toString() +
                      " m_worldInterface is null.");
    }
    return handler() && handler()->sendMessageToServer(message);
}
void WorldClientInterface::keep(Message& deed) {
    if (handler()) handler()->keep(deed);
}
bool WorldClientInterface::send(Message& deed) { return handler() && handler()->send(deed); }
void WorldClientInterface::report(Message& news) {
    if (handler()) handler()->report(news);
}
bool WorldClientInterface::canSend() const { return handler() && handler()->canSend(); }
void WorldClientInterface::ask(Message& question) {
    if (handler()) handler()->ask(question);
}
void WorldClientInterface::sendChat(int userid, const std::string& text, const std::string& format) {
    if (handler()) handler()->sendChat(userid, text, format);
}
void WorldClientInterface::resetMessageCount() {
    if (handler()) handler()->setMessageCount(0);
}
void WorldClientInterface::configureChatBubbles(bool fEnable, int layer, bool fAllowOverlap) {
    WorldChatBubble::enableChatBubbles(fEnable, fAllowOverlap);
    if (getRoom()) getRoom()->setChatBubbleLayer(layer);
}

// --- sounds ---

Ref<RoomSound> WorldClientInterface::addSound(const std::string& name, const std::string& url, int duration,
                                              bool fLoadNow) {
    return getRoom() ? getRoom()->addSound(name, url, duration, fLoadNow) : nullptr;
}
Ref<RoomSound> WorldClientInterface::playSound(const std::string& urlOrName, int loops, double volume) {
    return getRoom() ? getRoom()->playSound(urlOrName, 0, loops ? loops : RoomSound::kEndless, volume) : nullptr;
}
void WorldClientInterface::stopSound(const std::string& urlOrName) {
    if (getRoom()) getRoom()->stopSound(urlOrName);
}
bool WorldClientInterface::isSoundPlaying(const std::string& urlOrName) const {
    return getRoom() && getRoom()->isSoundPlaying(urlOrName);
}
bool WorldClientInterface::isSoundEnabled() const { return WorldSounds::enabled(); }
void WorldClientInterface::showRadioSelector() {
    if (getRoom()) getRoom()->showRadioSelector();
}

// --- input, dialogs, shell ---

void WorldClientInterface::enableMouse(bool fEnable) {
    if (world_) world_->enableMouseEvents(fEnable);
}
void WorldClientInterface::setCursor(const std::string& cursor) {
    if (getRoom()) getRoom()->setDefaultCursor(cursor);
}
void WorldClientInterface::setCursor(const Ref<DisplayObject>& picture) {
    if (getRoom()) getRoom()->setDefaultCursor(picture);
}

Ref<DisplayObject> WorldClientInterface::shop(const std::string& type, int forUser, const std::vector<int>& itemIDs,
                                              const ItemBought& onBuy, const FString& title) {
    const int userid = forUser ? forUser : getMyUserID();
    const WorldPerson* who = person(userid);
    const Ref<Player> player(who ? who->getPlayer() : Pcache::getPlayer(userid));
    return player ? SmallShop::open({type, player, itemIDs, onBuy, title}) : nullptr;
}
void WorldClientInterface::showQuestDetails(int questID) {
    QuestManager* quests = world_ ? world_->getQuestManager() : nullptr;
    if (quests) quests->showQuestDetails(questID);
}
void WorldClientInterface::takePicture(const runtime::Rect& stage) {
    std::string link = "photo?rect=";
    for (double side : {stage.x, stage.y, stage.width, stage.height}) link += std::to_string(int(side)) + ",";
    link.pop_back();
    SystemLink::navigateTo(link);
}
void WorldClientInterface::hideTopBar(bool fHide) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->hideTopBar(fHide);
}
std::string WorldClientInterface::getString(const std::string& key, const std::vector<std::string>& args) const {
    return LString(key, std::vector<FString>(args.begin(), args.end())).toString();
}
double WorldClientInterface::getFrameRate() const { return world_ ? world_->getFPS() : 0; }
bool WorldClientInterface::isFutureEnabled() const { return Future::fEnabled(); }

}  // namespace zantalia
