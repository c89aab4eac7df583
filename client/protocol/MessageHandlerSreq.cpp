#include "client/protocol/MessageHandlerSreq.h"

#include "client/diag/Serverlog.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/SreqLog.h"

namespace zantalia {

namespace {

Ref<MessageHandlerSreq>& sreqInstance() {
    static auto& instance = *new Ref<MessageHandlerSreq>;
    return instance;
}

}  // namespace

MessageHandlerSreq::MessageHandlerSreq() : queue_(MsgSource::kSourceSreqInfo) {
    m_type = ClientSocket::kTypeInfo;
}

MessageHandlerSreq& MessageHandlerSreq::instance() {
    Ref<MessageHandlerSreq>& instance = sreqInstance();
    if (!instance) {
        instance = runtime::make<MessageHandlerSreq>();
        ClientSocket::addLostListener({instance, &MessageHandlerSreq::onLost});
        instance->setSocket(ClientSocket::cloneInfoSocket(*instance));
        Serverlog::init(&MessageHandlerSreq::sendServerLog);
    }
    return *instance;
}

void MessageHandlerSreq::sendServerLog(std::string_view stLog, std::string_view stTimeStat, int dtickStat) {
    runtime::make<SreqLog>(stLog, stTimeStat, dtickStat)->send();
}

void MessageHandlerSreq::sendSreqMessage(Sreq& request, Message& message) {
    queue_.send(request, message, [this](Message& ready) { return sendMessage(ready); });
}

bool MessageHandlerSreq::receivedMessage(Message& message) {
    return queue_.receive(message);
}

void MessageHandlerSreq::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) queue_.failAll();
}

void MessageHandlerSreq::close() {
    const Ref<MessageHandlerSreq> keep(this);
    if (getSocket()) getSocket()->quit();
    queue_.failAll();
    if (sreqInstance() == this) sreqInstance() = nullptr;
}

}  // namespace zantalia
