#pragma once
#include "client/protocol/MessageHandler.h"
#include "runtime/Callback.h"

namespace zantalia {

// Asks the game server which country the player is in.
class MessageHandlerCountry : public MessageHandler {
public:
    using Function = runtime::Callback<void(const std::string& country)>;

    explicit MessageHandlerCountry(const Function& onCountry);
    void getPlayerCountry();
    bool receivedMessage(Message& message) override;

private:
    const Function onCountry_;
};

}  // namespace zantalia
