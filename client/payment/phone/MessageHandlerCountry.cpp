#include "client/payment/phone/MessageHandlerCountry.h"

#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

MessageHandlerCountry::MessageHandlerCountry(const Function& onCountry) : onCountry_(onCountry) { joinLine(); }

void MessageHandlerCountry::getPlayerCountry() { ask(MsgTag::kTagMessageCountryLookup); }

bool MessageHandlerCountry::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageCountryLookup) return false;
    onCountry_(readRecord<AdProvidersReply>(message).country);
    return true;
}

}  // namespace zantalia
