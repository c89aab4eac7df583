#include "client/protocol/Sreq.h"

#include <stdexcept>

#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/MessageHandlerTownSreq.h"

namespace zantalia {

Sreq::Sreq(MsgTag msgtag, Ksocket ksocket) : msg_(Message::makeMessage(msgtag)), msgtag_(msgtag), ksocket_(ksocket) {}

void Sreq::sendOnce() {
    if (std::exchange(fSent_, true)) throw std::logic_error("Cannot send the same Sreq more than once");
    if (ksocket_ == Ksocket::Info) {
        MessageHandlerSreq::instance().sendSreqMessage(*this, *msg_);
    } else {
        MessageHandlerTownSreq::instance().sendSreqMessage(*this, *msg_);
    }
}

void Sreq::receive(MessageBody* body) {
    if (std::exchange(fReceived_, true)) throw std::logic_error("Sreq received same message more than once");
    if (!fCancel) answer(body);
}

std::string Sreq::toString() const {
    return "[Message: " + msg_->toString() + "MsgTag: " + msgtag_.toString() + "]";
}

}  // namespace zantalia
