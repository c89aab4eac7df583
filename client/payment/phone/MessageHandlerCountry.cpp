#include "client/payment/phone/MessageHandlerCountry.h"

#include "client/protocol/ClientSocket.h"

namespace zantalia {

MessageHandlerCountry::MessageHandlerCountry(const Function& onCountry) : onCountry_(onCountry) {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

void MessageHandlerCountry::close() {
    if (getSocket()) getSocket()->quit();
}

void MessageHandlerCountry::getPlayerCountry() {
    ask(MsgTag::kTagMessageCountryLookup);
}

bool MessageHandlerCountry::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageCountryLookup) return false;
    onCountry_(message.getBody().getString(Tag::kDBCountry));
    return true;
}

}  // namespace zantalia
