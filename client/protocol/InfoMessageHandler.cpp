#include "client/protocol/InfoMessageHandler.h"

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/Role.h"
#include "runtime/Clock.h"

namespace zantalia {

static std::vector<void (*)()>& acceptedSteps() {
    static std::vector<void (*)()> steps;
    return steps;
}

void InfoMessageHandler::addAcceptedStep(void (*step)()) {
    auto& steps = acceptedSteps();
    if (std::find(steps.begin(), steps.end(), step) == steps.end()) steps.push_back(step);
}

InfoMessageHandler::InfoMessageHandler(Ref<ClientSocket> socket, Accepted onAcceptedConnection, std::string sessionID,
                                       int privateID)
    : MessageHandler(std::move(socket)),
      m_SessionID(sessionID.empty() ? Interface::sessionID() : std::move(sessionID)),
      m_OnAcceptedConnection(std::move(onAcceptedConnection)),
      m_PrivateID(privateID == -1 ? Interface::getPrivateID() : privateID) {
    m_type = ClientSocket::kTypeInfo;
}

static int clientMilliseconds() {
    return HelperNumber::toInt32(runtime::Clock::now());
}

bool InfoMessageHandler::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageNewConnection) {
        sendInitializeMessage();
        m_TimeConnected = clientMilliseconds();
    } else if (kind == MsgTag::kTagMessageAcceptedConnection) {
        accepted(message.getBody());
    } else if (kind == MsgTag::kTagMessageCheckAlive) {
        if (getSocket() && getSocket()->isSocketOwner()) sendAlive();
    } else if (kind == MsgTag::kTagMessageError) {
        receivedErrorMessage(message.getBody());
    } else {
        return false;
    }
    return true;
}

Ref<Message> InfoMessageHandler::makeInitializeMessage() const {
    Ref<Message> message = createMessage(MsgTag::kTagMessageInitializeConnection);
    message->addLong(Tag::kDBSourceID, ClientSocket::idConnectionLinking());
    message->addInteger(Tag::kTagID, -1);
    message->addString(Tag::kTagType, "info");
    message->addString(Tag::kTagGameName, "info");
    message->addInteger(Tag::kTagRole, Role::kInfo.getValue());
    message->addString(Tag::kTagSessionID, m_SessionID);
    message->addString(Tag::kTagPassword, m_UserPassHash);
    message->addInteger(Tag::kDBPlatform, Plat::current().id());
    return message;
}

void InfoMessageHandler::sendInitializeMessage() {
    Output::trace("Sending initialize message session " + m_SessionID);
    Ref<Message> message = makeInitializeMessage();
    if (m_PrivateID != 0) message->addInteger(Tag::kTagPrivate, m_PrivateID);
    sendMessage(*message);
}

void InfoMessageHandler::accepted(const MessageBody& body) {
    if (m_PrivateID > 0 && body.containsTag(Tag::kTagUser)) {
        Interface::setDefaultUserID(body.getInteger(Tag::kTagUser));
    }
    m_OnAcceptedConnection(*this);
    for (void (*step)() : std::vector(acceptedSteps())) step();
    MessageHandlerSreq::instance();
}

void InfoMessageHandler::sendAlive() {
    Ref<Message> message = createMessage(MsgTag::kTagMessageAlive);
    message->addInteger(Tag::kTagTime, clientMilliseconds() - m_TimeConnected);
    sendMessage(*message);
}

void InfoMessageHandler::receivedErrorMessage(const MessageBody& body) {
    setLastError(body.getString(Tag::kTagText));
}

void InfoMessageHandler::onClose() {
    if (m_ShowAlertOnDisconnect) ErrorReporter::disconnectError(getLastError());
}

}  // namespace zantalia
