#include "client/protocol/MessageHandler.h"

#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Questions.h"

namespace zantalia {

MessageHandler::MessageHandler(Ref<ClientSocket> socket) : m_Socket(std::move(socket)) {}
MessageHandler::~MessageHandler() = default;

void MessageHandler::setSocket(Ref<ClientSocket> socket) {
    m_Socket = std::move(socket);
}

bool MessageHandler::receivedMessage(Message&) {
    Output::trace("ERROR: This receivedMessage method should be overridden");
    return false;
}

void MessageHandler::onClose() {
    Output::trace("Socket has closed");
}

bool MessageHandler::passToNextHandler(Message& message) {
    Ref<MessageHandler> next = m_NextMessageHandler.lock();
    if (next) next->receivedMessage(message);
    return bool(next);
}

bool MessageHandler::sendMessage(Message& message) {
    if (m_Socket && m_Socket->isConnected()) return m_Socket->sendMessage(message);
    Output::trace("ERROR: Writing message to socket that's not connected");
    if (m_Socket) Output::trace("Socket state was " + m_Socket->getState());
    Output::trace("msg is : " + message.toString());
    return false;
}

void MessageHandler::ask(Message& question) {
    Questions::ask(*this, question);
}

void MessageHandler::sendLogMessage(std::string_view text, std::string_view statType, std::int32_t timingVal) {
    send(MsgTag::kTagMessageLog, LogLine(std::string(text), std::string(statType), timingVal));
}

}  // namespace zantalia
