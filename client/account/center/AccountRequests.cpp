#include "client/account/center/AccountRequests.h"

#include "client/boot/Interface.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

SreqChangeName::SreqChangeName(const std::string& stNewName, int gemCost)
    : SreqFor(MsgTag::kTagMessageChangeName, Ksocket::Info) {
    msg().addString(Tag::kTagNew, stNewName);
    msg().addInteger(Tag::kDBGems, gemCost);
}

SreqUseCoupon::SreqUseCoupon(const std::string& stCoupon, bool isNewsletter)
    : SreqFor(MsgTag::kTagMessageCoupon, Ksocket::Info) {
    constexpr int kNewsletter = 16;
    msg().addString(Tag::kTagText, stCoupon);
    msg().addInteger(Tag::kTagSpecial, isNewsletter ? kNewsletter : 0);
}

template <class Fill>
static void send(MsgTag kind, const Fill& fill) {
    auto message = Message::makeMessage(kind);
    fill(*message);
    ClientSocket::sendInfoSocketMessage(*message);
}

void sendSetUserRight(int kpermission, int kaccess) {
    send(MsgTag::kTagMessageSetUserRights, [&](Message& message) {
        message.addString(Tag::kTagPassword, "");
        message.addInteger(Tag::kTagUser, Interface::userID());
        MessageBody& update = message.createChild(Tag::kTagUpdate);
        update.addInteger(Tag::kTagCategory, kpermission);
        update.addInteger(Tag::kTagValue, kaccess);
    });
}

void sendSetFlags(std::uint32_t flags) {
    send(MsgTag::kTagMessageSetProperty,
         [&](Message& message) { message.addInteger(Tag::kDBFlags, std::int32_t(flags)); });
}

void sendSetLanguage(const std::string& locale) {
    send(MsgTag::kTagMessageSetProperty, [&](Message& message) { message.addString(Tag::kDBLocale, locale); });
}

void sendSetPreference(int dbvalue, bool fOn) {
    send(MsgTag::kTagMessageNotifyPreferences, [&](Message& message) {
        message.addInteger(Tag::kDBNotify, dbvalue);
        message.addBoolean(Tag::kDBState, fOn);
    });
}

void sendSetEmailing(bool fOn) {
    send(MsgTag::kTagMessageSetEmailing, [&](Message& message) { message.addBoolean(Tag::kTagStatus, fOn); });
}

}  // namespace zantalia
