#include "client/avatar/WorldPerson.h"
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
    if (fShowGame_ || !fShow || game.empty()) return;
    if (fChanged) {
        handler_->sendChangeGame(game);
        if (ShellCommands* shell = ShellConnection::shell()) shell->setGame(game);
    }
    if (WorldPerson* me = getMe()) me->setGamePlaying(game);
}

}  // namespace zantalia
