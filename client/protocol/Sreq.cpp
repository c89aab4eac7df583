/*
 * Sends typed requests over the info or town connection and hands each reply to the oldest one on
 * its way. sendOnce() picks the dispatcher, waitIn() puts the request in a queue, and the static
 * receive() takes it out again and checks that the reply's tag fits.
 */
#include "client/protocol/Sreq.h"

#include <stdexcept>

#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/MessageHandlerTownSreq.h"

namespace zantalia {

Sreq::Sreq(MsgTag msgtag, Ksocket ksocket, Repeat repeat)
    : msg_(Message::makeMessage(msgtag)), msgtag_(msgtag), ksocket_(ksocket), repeat_(repeat) {}

void Sreq::sendOnce() {
    if (std::exchange(fSent_, true)) throw std::logic_error("Cannot send the same Sreq more than once");
    // Who has left asks nobody. A handler made for him would have no line, and the next player would ask there, too.
    if (ksocket_ == Ksocket::Info && !ClientSocket::getInfoMaster()) return;
    if (ksocket_ == Ksocket::Info) {
        MessageHandlerSreq::instance().sendSreqMessage(*this);
    } else {
        MessageHandlerTownSreq::instance().sendSreqMessage(*this);
    }
}

void Sreq::waitIn(ServerRequestQueue& queue, int source, const std::function<bool(Message&)>& send) {
    msg_->setSender(source);
    // The bare `this` holds because the queue's entry keeps a reference to the request beside this
    // function.
    queue.ask(Ref<ServerRequest>(this), [this, send] { return send(*msg_); }, repeat_);
}

// False when the message answers none of the queue's requests.
bool Sreq::receive(ServerRequestQueue& queue, int source, Message& message) {
    // Checked before take(), so that a message for another source leaves the queue untouched.
    if (message.getHeader().getSender() != source) return false;
    const Ref<Sreq> request = queue.take<Sreq>();
    if (!request) return false;
    const int received = message.getBody().getTagValue();
    if (received != request->msgtag().getValue()) {
        // The request has already left the queue, so it must be told here that it gets no answer.
        Delayer::queue([request] { request->doCallback(nullptr); });
        Output::error("Tag mismatch between message received (" + std::to_string(received) +
                      ") and message in our queue (" + std::to_string(request->msgtag().getValue()) + ")");
        return false;
    }
    request->receive(&message.getBody());
    return true;
}

void Sreq::receive(MessageBody* body) {
    // Also reached through call() with no body when the request fails, so an answer and a failure
    // cannot both get through.
    if (std::exchange(fReceived_, true)) throw std::logic_error("Sreq received same message more than once");
    if (!fCancel) answer(body);
}

std::string Sreq::toString() const { return "[Message: " + msg_->toString() + "MsgTag: " + msgtag_.toString() + "]"; }

}  // namespace zantalia
