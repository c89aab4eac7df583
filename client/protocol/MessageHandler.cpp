#include "client/protocol/MessageHandler.h"

#include <cmath>

#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Questions.h"
#include "runtime/Clock.h"

namespace zantalia {

MessageHandler::MessageHandler(Ref<ClientSocket> socket) : socket_(std::move(socket)) {}
MessageHandler::~MessageHandler() = default;

MessageHandler& MessageHandler::nobody() {
    struct Nobody : MessageHandler {};
    static const auto& nobody = *new Ref<MessageHandler>(runtime::make<Nobody>());
    return *nobody;
}

void MessageHandler::setSocket(Ref<ClientSocket> socket) { socket_ = std::move(socket); }

void MessageHandler::joinLine() { setSocket(ClientSocket::cloneInfoSocket(*this)); }

void MessageHandler::close() {
    if (socket_) socket_->quit();
}

bool MessageHandler::receivedMessage(Message&) {
    Output::trace("ERROR: This receivedMessage method should be overridden");
    return false;
}

void MessageHandler::onClose() { Output::trace("Socket has closed"); }

bool MessageHandler::passToNextHandler(Message& message) {
    Ref<MessageHandler> next = nextMessageHandler_.lock();
    if (next) next->receivedMessage(message);
    return bool(next);
}

bool MessageHandler::sendMessage(Message& message) {
    if (socket_ && socket_->isConnected()) return socket_->sendMessage(message);
    Output::trace("ERROR: Writing message to socket that's not connected");
    if (socket_) Output::trace("Socket state was " + socket_->getState());
    Output::trace("msg is : " + message.toString());
    return false;
}

// --- the line ---

double ServerLine::refusedAt_ = -INFINITY;

bool ServerLine::refuse() {
    refusedAt_ = runtime::Clock::now();
    if (tellRefused) tellRefused();
    return false;
}

bool ServerLine::isJustRefused() {
    constexpr double kAfterwards = 100;  // callers hear on the next frame that no answer will come
    return std::abs(runtime::Clock::now() - refusedAt_) < kAfterwards;
}

bool MessageHandler::hasWay(const Message&) const { return socket_ && socket_->hasWay(); }

bool MessageHandler::canSend() const { return (socket_ && socket_->hasWay()) || refuse(); }

void MessageHandler::keep(Message& deed) {
    if (hasWay(deed)) {
        const Deeds::Sending sending(Deeds::Kind::Lasting);
        sendMessage(deed);
    } else {
        hold(deed);
    }
}

bool MessageHandler::send(Message& deed) {
    const Deeds::Sending sending(Deeds::Kind::Once);
    return hasWay(deed) ? sendMessage(deed) : refuse();
}

void MessageHandler::report(Message& news) {
    if (socket_ && socket_->isConnected()) sendMessage(news);
}

void MessageHandler::hold(Message& deed) {
    MessageHandler& shell = ClientSocket::info();
    if (type_ == ClientSocket::kTypeInfo && &shell != this) return shell.keep(deed);
    Output::trace("Nobody keeps " + deed.toString());
}

void MessageHandler::ask(Message& question) { Questions::ask(*this, question); }

void MessageHandler::sendLogMessage(std::string_view text, std::string_view statType, std::int32_t timingVal) {
    report(MsgTag::kTagMessageLog, LogLine(std::string(text), std::string(statType), timingVal));
}

}  // namespace zantalia
