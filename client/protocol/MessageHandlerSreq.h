#pragma once
#include "client/protocol/MessageHandler.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// Sends typed requests on the shared info connection and matches their replies.
class MessageHandlerSreq : public MessageHandler {
public:
    // Made on first use.
    static MessageHandlerSreq& instance();
    static void sendServerLog(std::string_view log, std::string_view timeStat = {}, int dtickStat = 0);

    MessageHandlerSreq();

    void sendSreqMessage(Sreq& request);
    bool receivedMessage(Message& message) override;
    // Leaves the connection; the next use makes a new dispatcher.
    void close();

private:
    Ref<ServerRequestQueue> queue_;
};

}  // namespace zantalia
