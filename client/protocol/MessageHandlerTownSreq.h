#pragma once
#include "client/protocol/SocketEvent.h"
#include "client/protocol/Sreq.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// Sends typed requests on the town connection, through the world client's interface, and matches their replies. Raises
// the interface's "receivedMessage" events again for its own listeners.
class MessageHandlerTownSreq : public runtime::EventDispatcher {
public:
    using Send = Callback<bool(Message&)>;

    static MessageHandlerTownSreq& instance();

    MessageHandlerTownSreq();

    // The world client's interface raises "receivedMessage" (a MessageEvent) for each message of its connection.
    void init(Ref<runtime::EventDispatcher> worldinterface, Send send);
    runtime::EventDispatcher* worldinterface() const { return worldinterface_.get(); }
    void sendSreqMessage(Sreq& request);

private:
    void onReceivedMessage(MessageEvent& event);

    runtime::Weak<runtime::EventDispatcher> worldinterface_;
    Send send_;
    Ref<ServerRequestQueue> queue_;
};

}  // namespace zantalia
