/*
 * Runs the client's side of an info connection, driven by the messages that arrive. A new
 * connection is answered with the handshake, acceptance runs the callback and then the registered
 * steps, and a check is answered with the time since connecting. An error text is stored, and
 * onClose can show it later.
 */
#include "client/protocol/InfoMessageHandler.h"

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Role.h"
#include "runtime/Clock.h"

namespace zantalia {

// A local static is built on first use, so steps can be registered while other files' globals are
// still being initialised.
static std::vector<void (*)()>& acceptedSteps() {
    static std::vector<void (*)()> steps;
    return steps;
}

// The same function is kept once, however often it is added.
void InfoMessageHandler::addAcceptedStep(void (*step)()) {
    auto& steps = acceptedSteps();
    if (std::find(steps.begin(), steps.end(), step) == steps.end()) steps.push_back(step);
}

InfoMessageHandler::InfoMessageHandler(Ref<ClientSocket> socket, Accepted onAcceptedConnection, std::string sessionID,
                                       int privateID)
    : MessageHandler(std::move(socket)),
      sessionID_(sessionID.empty() ? Interface::sessionID() : std::move(sessionID)),
      onAcceptedConnection_(std::move(onAcceptedConnection)),
      privateID_(privateID == -1 ? Interface::getPrivateID() : privateID) {}

static int clientMilliseconds() { return HelperNumber::toInt32(runtime::Clock::now()); }

bool InfoMessageHandler::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageNewConnection) {
        sendInitializeMessage();
        // The starting point for the duration that sendAlive reports.
        timeConnected_ = clientMilliseconds();
    } else if (kind == MsgTag::kTagMessageAcceptedConnection) {
        accepted(readRecord<AboutUser>(message));
    } else if (kind == MsgTag::kTagMessageCheckAlive) {
        // Without a socket, or when it is not the owner, the check counts as handled but gets no
        // answer.
        if (getSocket() && getSocket()->isSocketOwner()) sendAlive();
    } else if (kind == MsgTag::kTagMessageError) {
        setLastError(readRecord<TextNews>(message).text);
    } else {
        // False tells the caller that this kind was not handled here.
        return false;
    }
    return true;
}

Handshake InfoMessageHandler::handshake() const {
    return {.program = ClientSocket::idConnectionLinking(),
            .session = sessionID_,
            .password = userPassHash_,
            .platform = Plat::current().id(),
            .id = -1,
            .heard = ClientSocket::heard(ClientSocket::kTypeInfo),
            .wish = {.role = Role::kInfo.getValue()}};
}

void InfoMessageHandler::sendInitializeMessage() {
    Output::trace("Sending initialize message session " + sessionID_);
    Handshake hello = handshake();
    // handshake() leaves the private id out, so it is added here.
    hello.privateID = privateID_;
    report(MsgTag::kTagMessageInitializeConnection, hello);
}

void InfoMessageHandler::accepted(const AboutUser& news) {
    // Set before the callback and the steps, so they already see the new default user.
    if (privateID_ > 0 && news.userid) Interface::setDefaultUserID(news.userid);
    onAcceptedConnection_(*this);
    // Loops over a copy, since a step that registers another could reallocate the list. The new
    // one runs at the next acceptance.
    for (void (*step)() : std::vector(acceptedSteps())) step();
    MessageHandlerSreq::instance();
}

void InfoMessageHandler::sendAlive() { report(MsgTag::kTagMessageAlive, Alive(clientMilliseconds() - timeConnected_)); }

void InfoMessageHandler::onClose() {
    if (showAlertOnDisconnect_) ErrorReporter::disconnectError(getLastError());
}

}  // namespace zantalia
