#pragma once
#include <string>

#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlaceMessages.h"
#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;

// Base of every handler on an info connection: says who connects, answers the heartbeat, and tells when the server has
// accepted.
class InfoMessageHandler : public MessageHandler {
public:
    using Accepted = Callback<void(InfoMessageHandler&)>;

    // Without a session or private id, those of the launch are taken. A connection given here is attached by its
    // caller once the handler is set up.
    explicit InfoMessageHandler(Ref<ClientSocket> socket = nullptr, Accepted onAcceptedConnection = nullptr,
                                std::string sessionID = {}, int privateID = -1);

    bool receivedMessage(Message& message) override;
    void onClose() override;

    // Caches and services start with the first acceptance; later calls must do nothing.
    static void addAcceptedStep(void (*step)());

protected:
    void sendAlive();
    virtual void sendInitializeMessage();
    // What every handshake of an info connection carries.
    Handshake handshake() const;

    std::string userPassHash_ = "quf";  // a placeholder: no credential travels here
    std::string sessionID_;
    Accepted onAcceptedConnection_;
    int privateID_;
    int timeConnected_ = 0;

private:
    void accepted(const AboutUser& news);
};

}  // namespace zantalia
