#include "client/protocol/MessageHandlerTownSreq.h"

#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"

namespace zantalia {

MessageHandlerTownSreq::MessageHandlerTownSreq() : queue_(runtime::make<ServerRequestQueue>(ClientSocket::kTypeTown)) {}

MessageHandlerTownSreq& MessageHandlerTownSreq::instance() {
    static auto& instance = *new Ref<MessageHandlerTownSreq>(runtime::make<MessageHandlerTownSreq>());
    return *instance;
}

void MessageHandlerTownSreq::init(Ref<runtime::EventDispatcher> worldinterface, Send send) {
    const runtime::Listener listener(this, &MessageHandlerTownSreq::onReceivedMessage);
    if (worldinterface_) worldinterface_->removeEventListener("receivedMessage", listener);
    worldinterface_ = worldinterface;
    send_ = std::move(send);
    if (worldinterface) worldinterface->addEventListener("receivedMessage", listener);
}

void MessageHandlerTownSreq::sendSreqMessage(Sreq& request) {
    request.waitIn(*queue_, MsgSource::kSourceSreqTown, [this](Message& ready) { return send_(ready); });
}

void MessageHandlerTownSreq::onReceivedMessage(MessageEvent& event) {
    dispatchEvent(*event.clone());
    if (event.getMessage()) Sreq::receive(*queue_, MsgSource::kSourceSreqTown, *event.getMessage());
}

}  // namespace zantalia
