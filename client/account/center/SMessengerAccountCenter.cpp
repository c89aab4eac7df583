#include "client/account/center/SMessengerAccountCenter.h"

#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

using runtime::make;

namespace {

using Handler = AccountCenterMessageHandler;
using Messenger = SMessengerAccountCenter;

// Its answer looks like that of the newsletter's question.
class DeleteAccountRequest : public ServerRequestFor<ParamsGetEmailing> {
public:
    using ServerRequestFor::ServerRequestFor;
};

struct AccountLine {
    Ref<ServerRequestQueue> rgserverrequest = make<ServerRequestQueue>(ClientSocket::kTypeInfo);
    Ref<Handler> msghandler;
};
AccountLine& line() {
    static auto& line = *new AccountLine;
    return line;
}

template <class... Wanted>
void tell(const Messenger::Sent& callback, void (Handler::*set)(Wanted...),
          const std::type_identity_t<Wanted>&... wanted) {
    (line().msghandler.get()->*set)(wanted...);
    if (callback) Delayer::queue([callback] { callback(); });
}

const PlayerReset::Entry kForgetAccountLine([] {
    if (line().msghandler) line().msghandler->close();
    line() = {};
});

}  // namespace

ParamsReceivedCharacterDetails::ParamsReceivedCharacterDetails(const MessageBody& body)
    : player(make<Player>(readRecord<AboutUser>(body).userid)) {
    if (const MessageBody* details = body.getChild(0)) player->readFromMessage(*details);
}

Messenger::SMessengerAccountCenter(InfoMessageHandler::Accepted onAcceptedConnection)
    : SMessengerBase((line() = {}).rgserverrequest) {
    line().msghandler = make<Handler>(std::move(onAcceptedConnection));
}

void Messenger::sendRequestCharacterDetails(int userid, Function<ParamsReceivedCharacterDetails> callback) {
    ask(std::move(callback), [=] { return line().msghandler->requestCharacterDetail(userid); }, Repeat::AfterReconnect);
}

void Messenger::sendRequestNameChange(const std::string& newName, int gemCost, Function<ParamsNameChange> callback) {
    ask(std::move(callback), [=] { return line().msghandler->requestNameChange(newName, gemCost); });
}

void Messenger::sendUseCoupon(const std::string& coupon, bool isToolbar, bool isNewsletter,
                              Function<ParamsReceiveUseCoupon> callback) {
    ask(std::move(callback), [=] { return line().msghandler->useCoupon(coupon, isToolbar, isNewsletter); });
}

void Messenger::sendGetEmailing(Function<ParamsGetEmailing> callback) {
    ask(std::move(callback), [] { return line().msghandler->getEmailing(); }, Repeat::AfterReconnect);
}

void Messenger::sendDeleteAccount(Function<ParamsGetEmailing> callback) {
    addServerRequest(
        make<DeleteAccountRequest>(std::move(callback)), [] { return line().msghandler->deleteAccount(); });
}

// --- choices ---

void Messenger::sendSetUserRight(int kpermission, int kaccess, const Sent& callback) {
    tell(callback, &Handler::setUserRight, kpermission, kaccess);
}

void Messenger::sendSetFlags(std::uint32_t val, const Sent& callback) { tell(callback, &Handler::setFlags, val); }

void Messenger::sendSetLanguage(const std::string& lang, const Sent& callback) {
    tell(callback, &Handler::setLanguage, lang);
}

void Messenger::sendSetTranslateLanguage(const std::string& lang, const Sent& callback) {
    tell(callback, &Handler::setTranslateLanguage, lang);
}

void Messenger::sendSetMemberAds(bool fValue, const Sent& callback) { tell(callback, &Handler::setMemberAds, fValue); }

void Messenger::sendSetGiftNotify(bool fValue, const Sent& callback) {
    tell(callback, &Handler::setGiftNotify, fValue);
}

void Messenger::sendSetPreference(int kPref, bool fValue, const Sent& callback) {
    tell(callback, &Handler::setPreference, kPref, fValue);
}

void Messenger::sendSetEmailing(bool fValue, const Sent& callback) { tell(callback, &Handler::setEmailing, fValue); }

// --- answers ---

void Messenger::receivedCharacterDetails(const Ref<ParamsReceivedCharacterDetails>& params) {
    line().rgserverrequest->complete(params);
}

void Messenger::receivedNameChange(const Ref<ParamsNameChange>& params) { line().rgserverrequest->complete(params); }

void Messenger::receivedUseCoupon(const Ref<ParamsReceiveUseCoupon>& params) {
    line().rgserverrequest->complete(params);
}

void Messenger::receivedGetEmailing(const Ref<ParamsGetEmailing>& params) { line().rgserverrequest->complete(params); }

void Messenger::receivedDeleteAccount(const Ref<ParamsGetEmailing>& params) {
    Output::trace("delete heard");
    line().rgserverrequest->complete<ParamsGetEmailing, DeleteAccountRequest>(params);
}

}  // namespace zantalia
