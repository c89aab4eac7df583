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

MessageHandlerSreq::MessageHandlerSreq() : queue_(runtime::make<ServerRequestQueue>(ClientSocket::kTypeInfo)) {}

MessageHandlerSreq& MessageHandlerSreq::instance() {
    Ref<MessageHandlerSreq>& instance = sreqInstance();
    if (!instance) {
        instance = runtime::make<MessageHandlerSreq>();
        instance->joinLine();
        Serverlog::init(&MessageHandlerSreq::sendServerLog);
    }
    return *instance;
}

void MessageHandlerSreq::sendServerLog(std::string_view log, std::string_view timeStat, int dtickStat) {
    runtime::make<SreqLog>(log, timeStat, dtickStat)->send();
}

void MessageHandlerSreq::sendSreqMessage(Sreq& request) {
    request.waitIn(*queue_, MsgSource::kSourceSreqInfo, [this](Message& ready) { return sendMessage(ready); });
}

bool MessageHandlerSreq::receivedMessage(Message& message) {
    return Sreq::receive(*queue_, MsgSource::kSourceSreqInfo, message);
}

void MessageHandlerSreq::close() {
    const Ref<MessageHandlerSreq> keep(this);
    MessageHandler::close();
    queue_->failAll();
    if (sreqInstance() == this) sreqInstance() = nullptr;
}

}  // namespace zantalia
