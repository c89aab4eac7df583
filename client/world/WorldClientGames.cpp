#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/rooms/GameWrapperEvent.h"
#include "client/rooms/Room.h"
#include "client/shell/ShellConnection.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"

namespace zantalia {

void WorldClient::onShowGame(bool fShow, const std::string& game, bool fForceChange) {
    if (!handler_) return;
    bool fChanged = game != game_ || fForceChange || fShowGame_;
    if (!game.empty()) game_ = game;
    handler_->setGame(game);
    fShowGame_ = !room_ || room_->getType() != RoomType::kGame;
    if (fShowGame_) return;
    if (!fShow) {
        Interface::sendGameToBack();
        return raise(GameWrapperEvent(GameWrapperEvent::HIDE_GAME));
    }
    if (!game.empty() && fChanged) {
        Interface::call("switchToGame", game);
        handler_->sendChangeGame(game);
        if (ShellCommands* shell = ShellConnection::shell()) shell->setGame(game);
    }
    WorldPerson* me = getMe();
    if (me && !game.empty()) me->setGamePlaying(game);
    raise(GameWrapperEvent(GameWrapperEvent::SHOW_GAME, game));
}

}  // namespace zantalia
