#include "client/model/CacheGames.h"

#include <optional>

#include "client/core/PlayerReset.h"
#include "client/model/GameMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

namespace {

std::optional<std::vector<int>>& unlockedGames() {
    static auto& games = *new std::optional<std::vector<int>>;
    return games;
}

class SreqGames : public SreqFor<SretvalOf<OpenGames>> {
public:
    explicit SreqGames(CacheGames::Function callback)
        : SreqFor(MsgTag::kTagMessageGames, Ksocket::Info, Repeat::AfterReconnect), function(std::move(callback)) {}
    void ask() {
        send({this, [this](SretvalOf<OpenGames>* reply) {
                  if (reply) unlockedGames() = reply->games;
                  function(reply ? reply->games : std::vector<int>());
              }});
    }
    CacheGames::Function function;
};

const PlayerReset::Entry kForgetGames(&CacheGames::reset);

}  // namespace

void CacheGames::ensure(Function callback) {
    if (unlockedGames()) return callback(*unlockedGames());
    runtime::make<SreqGames>(std::move(callback))->ask();
}

bool CacheGames::fUnlocked(int gameid) {
    const auto& games = unlockedGames();
    return games && std::find(games->begin(), games->end(), gameid) != games->end();
}

void CacheGames::reset() { unlockedGames().reset(); }

}  // namespace zantalia
