#include "client/prizes/wheel/PrizeWheelMessageHandler.h"

#include "client/diag/Output.h"
#include "client/prizes/PrizeWheelError.h"
#include "client/prizes/wheel/PrizeWheel.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Clock.h"

namespace zantalia {

static int now() {
    return int(runtime::Clock::now());
}

PrizeWheelMessageHandler::PrizeWheelMessageHandler(Ref<ClientSocket> socket, PrizeWheel* wheel, int userID)
    : MessageHandler(std::move(socket)), wheel_(wheel), userID_(userID) {}
PrizeWheelMessageHandler::~PrizeWheelMessageHandler() = default;

void PrizeWheelMessageHandler::requestWheel() {
    timeOfWheelRequest_ = now();
    sendMessage(*createMessage(MsgTag::kTagMessageRequestWheel));
}

void PrizeWheelMessageHandler::sendSpinRequest() {
    timeOfSpinRequest_ = now();
    sendMessage(*createMessage(MsgTag::kTagMessageRequestSpin));
}

bool PrizeWheelMessageHandler::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageWheel) {
        receivedWheel(message.getBody());
    } else if (kind == MsgTag::kTagMessageSpin) {
        receivedSpin(message.getBody());
    } else {
        return false;
    }
    return true;
}

void PrizeWheelMessageHandler::receivedWheel(const MessageBody& body) {
    sendLogMessage("Prize Wheel: receive wheel", "message time", now() - timeOfWheelRequest_);
    if (Ref<PrizeWheel> wheel = wheel_.lock()) wheel->readFromMessage(body);
}

void PrizeWheelMessageHandler::receivedSpin(const MessageBody& body) {
    const int user = body.getInteger(Tag::kTagUser);
    Output::trace("PrizeWheel: Received spin for user " + std::to_string(user) + " " + body.toString());
    sendLogMessage("Prize Wheel: receive spin", "message time", now() - timeOfSpinRequest_);
    Ref<PrizeWheel> wheel = wheel_.lock();
    if (user != userID_ || !wheel) return;
    for (const MessageBody* child : body.children()) Output::trace(child->toString());
    if (body.getBoolean(Tag::kTagInvalid)) {
        return wheel->spinInvalid(PrizeWheelError::fromValue(body.getInteger(Tag::kTagDetails)));
    }
    wheel->readPrizeFromMessage(body);
    wheel->spinWheel();
}

}  // namespace zantalia
