#include "client/account/center/AccountCenterMessageHandler.h"

#include "client/account/AccountMessages.h"
#include "client/account/center/SMessengerAccountCenter.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

AccountCenterMessageHandler::AccountCenterMessageHandler(Accepted onAcceptedConnection)
    : InfoMessageHandler(nullptr, std::move(onAcceptedConnection), Interface::sessionID()) {
    joinLine();
}

// --- asking ---

bool AccountCenterMessageHandler::requestCharacterDetail(int userid) {
    return sendMessage(*messageWith(MsgTag::kTagMessageMyDetails, AboutUser(userid)));
}

bool AccountCenterMessageHandler::requestNameChange(const std::string& newName, int gemCost) {
    return send(MsgTag::kTagMessageChangeName, ChangeName(newName, gemCost));
}

bool AccountCenterMessageHandler::useCoupon(const std::string& coupon, bool isToolbar, bool isNewsletter) {
    constexpr int kToolbar = 1, kNewsletter = 16;
    Output::hide(coupon);
    return send(
        MsgTag::kTagMessageCoupon, Coupon(coupon, (isToolbar ? kToolbar : 0) | (isNewsletter ? kNewsletter : 0)));
}

bool AccountCenterMessageHandler::deleteAccount() {
    return send(MsgTag::kTagMessageEnableAccount, EnableAccount(false));
}

bool AccountCenterMessageHandler::getEmailing() { return sendMessage(*createMessage(MsgTag::kTagMessageGetEmailing)); }

// --- choices ---

void AccountCenterMessageHandler::setEmailing(bool val) { keep(MsgTag::kTagMessageSetEmailing, SetEmailing(val)); }

void AccountCenterMessageHandler::setUserRight(int kpermission, int kaccess) {
    keep(MsgTag::kTagMessageSetUserRights, UserRightsWish("", Interface::userID(), RightChange(kpermission, kaccess)));
}

void AccountCenterMessageHandler::setPreference(int kPref, bool val) {
    keep(MsgTag::kTagMessageNotifyPreferences, NotifyPreferences(kPref, val));
}

void AccountCenterMessageHandler::setGiftNotify(bool val) { setPreference(1, val); }

void AccountCenterMessageHandler::setMemberAds(bool val) { setPreference(2, val); }

void AccountCenterMessageHandler::setFlags(std::uint32_t val) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.flags = std::uint32_t(val)});
}

void AccountCenterMessageHandler::setLanguage(const std::string& lang) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.locale = lang});
}

void AccountCenterMessageHandler::setTranslateLanguage(const std::string& lang) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.translationLocale = lang});
}

// --- answers ---

bool AccountCenterMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    // Caches ask for the player's details as well; their requests carry a source.
    if (message.getSender()) return false;
    const MsgTag kind = message.getTag();
    const MessageBody& body = message.getBody();
    const auto took = [&]<class Answer>(MsgTag wanted, void (*receive)(const Ref<Answer>&)) {
        if (kind != wanted) return false;
        Output::trace("Received AccountCenter message " + std::to_string(kind.getValue()) + " " + body.toString());
        receive(runtime::make<Answer>(body));
        return true;
    };
    using Messenger = SMessengerAccountCenter;
    return took(MsgTag::kTagMessageMyDetails, &Messenger::receivedCharacterDetails) ||
           took(MsgTag::kTagMessageChangeName, &Messenger::receivedNameChange) ||
           took(MsgTag::kTagMessageCoupon, &Messenger::receivedUseCoupon) ||
           took(MsgTag::kTagMessageEnableAccount, &Messenger::receivedDeleteAccount) ||
           took(MsgTag::kTagMessageGetEmailing, &Messenger::receivedGetEmailing);
}

}  // namespace zantalia
