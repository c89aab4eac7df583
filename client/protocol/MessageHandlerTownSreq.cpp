#include "client/protocol/MessageHandlerTownSreq.h"

#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"

namespace zantalia {

MessageHandlerTownSreq::MessageHandlerTownSreq() : queue_(MsgSource::kSourceSreqTown) {
    ClientSocket::addLostListener({this, &MessageHandlerTownSreq::onLost});
}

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

void MessageHandlerTownSreq::sendSreqMessage(Sreq& request, Message& message) {
    queue_.send(request, message, send_);
}

void MessageHandlerTownSreq::onReceivedMessage(MessageEvent& event) {
    dispatchEvent(*event.clone());
    if (event.getMessage()) queue_.receive(*event.getMessage());
}

void MessageHandlerTownSreq::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeTown) queue_.failAll();
}

}  // namespace zantalia
