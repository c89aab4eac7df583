#pragma once
#include "client/model/Item.h"
#include "client/model/Kinventory.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

// The way of all caches to the server: sends what they ask on the shared info connection, and reads each reply and
// hands it to the cache that it is for. What each of them waits for lies in the caches' own queues.
class MessageHandlerCaches : public MessageHandler {
public:
    // Made on first use.
    static MessageHandlerCaches& instance();
    // Every caller of a cache hears that no answer will come. For the shell, when the connection is given up and at
    // its tear-down.
    static void giveUp();
    static void destroy();
    static int useridMe();

    MessageHandlerCaches();

    bool receivedMessage(Message& message) override;
    void close();

    // False when nothing could be sent.
    template <class Record = Nothing>
    static bool tell(MsgTag kind, const Record& record = {}, int source = 0) {
        return instance().send(kind, record, source);
    }
    // For the caches' queues: asks what a cache waits for.
    template <class Record = Nothing>
    static ServerRequestQueue::Send asking(MsgTag kind, Record record = {}) {
        return [=] { return askFor(*messageWith(kind, record)); };
    }

protected:
    bool sendMessage(Message& message) override;

private:
    static bool askFor(Message& question);
    void attach();
    void onLost(const std::string& type);

    bool fReady_ = false;  // the server has accepted the connection
};

inline Ref<ServerRequestQueue> makeCacheQueue() {
    return runtime::make<ServerRequestQueue>(ClientSocket::kTypeInfo);
}

}  // namespace zantalia
