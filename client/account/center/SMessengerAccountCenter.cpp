#include "client/account/center/SMessengerAccountCenter.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/Delayer.h"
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
void tell(const Messenger::Sent& functionCallback, void (Handler::*set)(Wanted...),
          const std::type_identity_t<Wanted>&... wanted) {
    (line().msghandler.get()->*set)(wanted...);
    if (functionCallback) Delayer::queue([functionCallback] { functionCallback(); });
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

void Messenger::sendRequestCharacterDetails(int userid, Function<ParamsReceivedCharacterDetails> functionCallback) {
    ask(
        std::move(functionCallback), [=] { return line().msghandler->requestCharacterDetail(userid); },
        Repeat::AfterReconnect);
}

void Messenger::sendRequestNameChange(const std::string& stNewName, int gemCost,
                                      Function<ParamsNameChange> functionCallback) {
    ask(std::move(functionCallback), [=] { return line().msghandler->requestNameChange(stNewName, gemCost); });
}

void Messenger::sendUseCoupon(const std::string& stCoupon, bool isToolbar, bool isNewsletter,
                              Function<ParamsReceiveUseCoupon> functionCallback) {
    ask(std::move(functionCallback), [=] { return line().msghandler->useCoupon(stCoupon, isToolbar, isNewsletter); });
}

void Messenger::sendGetEmailing(Function<ParamsGetEmailing> functionCallback) {
    ask(std::move(functionCallback), [] { return line().msghandler->getEmailing(); }, Repeat::AfterReconnect);
}

void Messenger::sendDeleteAccount(Function<ParamsGetEmailing> functionCallback) {
    addServerRequest(
        make<DeleteAccountRequest>(std::move(functionCallback)), [] { return line().msghandler->deleteAccount(); });
}

// --- choices ---

void Messenger::sendSetUserRight(int kpermission, int kaccess, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setUserRight, kpermission, kaccess);
}

void Messenger::sendSetFlags(std::uint32_t val, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setFlags, val);
}

void Messenger::sendSetLanguage(const std::string& stLang, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setLanguage, stLang);
}

void Messenger::sendSetTranslateLanguage(const std::string& stLang, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setTranslateLanguage, stLang);
}

void Messenger::sendSetMemberAds(bool fValue, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setMemberAds, fValue);
}

void Messenger::sendSetGiftNotify(bool fValue, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setGiftNotify, fValue);
}

void Messenger::sendSetPreference(int kPref, bool fValue, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setPreference, kPref, fValue);
}

void Messenger::sendSetEmailing(bool fValue, const Sent& functionCallback) {
    tell(functionCallback, &Handler::setEmailing, fValue);
}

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
