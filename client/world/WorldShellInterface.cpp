#include "client/world/WorldShellInterface.h"

#include "client/avatar/WorldPerson.h"
#include "client/core/time/Delayer.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomUISettings.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldMessageHandler.h"

namespace zantalia {

static constexpr double kHoldTime = 10000;

WorldShellInterface::WorldShellInterface(WorldClient& world) : world_(world) { ShellConnection::setWorld(this); }

WorldShellInterface::~WorldShellInterface() {
    if (ShellConnection::world() == this) ShellConnection::setWorld(nullptr);
}

// --- to the shell ---

void WorldShellInterface::gotoRoom(const RoomRequest& request) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->gotoRoom(request);
}

void WorldShellInterface::showMiniProfile(const WorldPerson& person, ShellCommands::CardShown onShown) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->showMiniProfile(person.getUserID(), std::move(onShown));
}

void WorldShellInterface::hideMiniProfile() {
    if (ShellCommands* shell = ShellConnection::shell()) shell->hideMiniProfile();
}

void WorldShellInterface::enableUI() {
    ShellCommands* shell = ShellConnection::shell();
    if (shell && world_.getRoom()) shell->updateUI(world_.getRoom()->getUISettings());
}

void WorldShellInterface::disableUI() {
    Ref<RoomUISettings> nothing = runtime::make<RoomUISettings>();
    nothing->disableAll();
    if (ShellCommands* shell = ShellConnection::shell()) shell->updateUI(nothing);
}

void WorldShellInterface::sendToShell(Message& message) {
    if (fHolding_) {
        held_.emplace_back(&message);
        Delayer::call(kHoldTime, {this, &WorldShellInterface::passOldest});
    } else if (ShellCommands* shell = ShellConnection::shell()) {
        shell->receiveMessage(message);
    }
}

void WorldShellInterface::sendToServerFromShell(Message& message) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->sendMessage(message);
}

// Each waits for its own time, whatever became of the dig.
void WorldShellInterface::passOldest() {
    const Ref<Message> message = held_.front();
    held_.pop_front();
    ShellCommands* shell = ShellConnection::shell();
    if (message && shell) shell->receiveMessage(*message);
}

void WorldShellInterface::passOn() {
    fHolding_ = false;
    for (Ref<Message>& held : held_) {
        const Ref<Message> message = std::exchange(held, nullptr);
        if (message) sendToShell(*message);
    }
}

// --- from the shell ---

ServerLine& WorldShellInterface::town() {
    return world_.getMessageHandler() ? *world_.getMessageHandler() : MessageHandler::nobody();
}

void WorldShellInterface::receiveMessage(Message& message) {
    WorldMessageHandler* handler = world_.getMessageHandler();
    if (handler && ShellConnection::isForWorld(message.getTag())) handler->handleMessage(message, true);
}

void WorldShellInterface::dispatchToRoom(runtime::Event& event) {
    if (auto* room = world_.getInterface()) room->dispatchEvent(event);
}

void WorldShellInterface::putCharacterAt(int left, int right) {
    WorldPerson* me = world_.getMe();
    Room* room = world_.getRoom();
    if (!me || !room || !room->showPeople()) return;
    const double x = me->getStagePosition().x;
    const double scroll = room->getScrollX() + (x < left ? left - x : x > right ? right - x : 0);
    if (scroll != room->getScrollX() && room->canScrollToX(scroll)) room->setScrollX(scroll);
}

void WorldShellInterface::disconnect() {
    if (WorldMessageHandler* handler = world_.getMessageHandler()) handler->disconnect();
}
void WorldShellInterface::reconnect(const RoomRequest& room, bool fReload) { world_.reconnect(&room, fReload); }
void WorldShellInterface::switchRoom(const PlaceRequest& place) { world_.switchRoom(place); }
void WorldShellInterface::showGame(bool fShow, const std::string& game) { world_.onShowGame(fShow, game); }
void WorldShellInterface::pause(bool fPause) {
    if (fPause) {
        world_.pause();
    } else {
        world_.resume();
    }
}
void WorldShellInterface::cleanup() { world_.cleanup(); }
WorldClientInterface* WorldShellInterface::worldInterface() { return world_.getInterface(); }

}  // namespace zantalia
