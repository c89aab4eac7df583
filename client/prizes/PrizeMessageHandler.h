#pragma once
#include "client/model/ItemRecord.h"
#include "client/model/Jackpot.h"
#include "client/protocol/InfoMessageHandler.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

class PrizeDispenser;

// What the prize centre says to the game server, on the player's own connection: it hears every message there, asked
// for or not, and passes all of them on to the mechanism in use.
class PrizeMessageHandler : public InfoMessageHandler {
public:
    PrizeMessageHandler(PrizeDispenser& module, std::string sessionID, Accepted onAccepted);

    bool receivedMessage(Message& message) override;
    [[nodiscard]] bool tryForJackpot() { return send(MsgTag::kTagMessageJackpotTry); }
    void requestJackpotStatus() { ask(MsgTag::kTagMessageJackpotStatus); }

private:
    void receivedLevelUp(const LevelUp& news);
    void receivedJackpotStatus(const Jackpots& news);
    void receivedJackpotTry(const JackpotTried& result);
    void trackConversion();

    PrizeDispenser& module_;  // its owner
    Ref<runtime::HttpRequest> tracking_;
};

}  // namespace zantalia
