#include "client/account/center/SMessengerAccountCenter.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/Delayer.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

using runtime::make;

namespace {

// Its answer looks like that of the newsletter's question.
class DeleteAccountRequest : public ServerRequestFor<ParamsGetEmailing> {
public:
    using ServerRequestFor::ServerRequestFor;
};

struct AccountLine {
    Ref<ServerRequestQueue> rgserverrequest;
    Ref<AccountCenterMessageHandler> msghandler;
};
AccountLine& line() {
    static auto& line = *new AccountLine;
    return line;
}

const Ref<ServerRequestQueue>& newQueue() {
    return line().rgserverrequest = make<ServerRequestQueue>(ClientSocket::kTypeInfo);
}

template <class Request>
void complete(const Ref<Params>& params, const std::function<bool(const Request&)>& fits = nullptr) {
    if (!line().rgserverrequest) return;
    if (const auto request = line().rgserverrequest->take<Request>(fits)) request->doCallback(params.get());
}

void sent(const SMessengerAccountCenter::Sent& functionCallback) {
    if (functionCallback) Delayer::queue([functionCallback] { functionCallback(); });
}

const PlayerReset::Entry kForgetAccountLine([] {
    if (line().msghandler) line().msghandler->close();
    line() = {};
});

}  // namespace

SMessengerAccountCenter::SMessengerAccountCenter(InfoMessageHandler::Accepted onAcceptedConnection)
    : SMessengerBase(newQueue()) {
    line().msghandler = make<AccountCenterMessageHandler>(std::move(onAcceptedConnection));
}

void SMessengerAccountCenter::sendRequestCharacterDetails(int userid,
                                                          Function<ParamsReceivedCharacterDetails> functionCallback) {
    addServerRequest(
        make<ServerRequestFor<ParamsReceivedCharacterDetails>>(std::move(functionCallback)),
        [userid] { return line().msghandler->requestCharacterDetail(userid); }, Repeat::AfterReconnect);
}

void SMessengerAccountCenter::sendRequestNameChange(const std::string& stNewName, int gemCost,
                                                    Function<ParamsNameChange> functionCallback) {
    addServerRequest(make<ServerRequestFor<ParamsNameChange>>(std::move(functionCallback)),
                     [=] { return line().msghandler->requestNameChange(stNewName, gemCost); });
}

void SMessengerAccountCenter::sendUseCoupon(const std::string& stCoupon, bool isToolbar, bool isNewsletter,
                                            Function<ParamsReceiveUseCoupon> functionCallback) {
    addServerRequest(make<ServerRequestFor<ParamsReceiveUseCoupon>>(std::move(functionCallback)),
                     [=] { return line().msghandler->useCoupon(stCoupon, isToolbar, isNewsletter); });
}

void SMessengerAccountCenter::sendGetEmailing(Function<ParamsGetEmailing> functionCallback) {
    addServerRequest(
        make<ServerRequestFor<ParamsGetEmailing>>(std::move(functionCallback)),
        [] { return line().msghandler->getEmailing(); }, Repeat::AfterReconnect);
}

void SMessengerAccountCenter::sendDeleteAccount(Function<ParamsGetEmailing> functionCallback) {
    addServerRequest(make<DeleteAccountRequest>(std::move(functionCallback)),
                     [] { return line().msghandler->deleteAccount(); });
}

// --- choices ---

void SMessengerAccountCenter::sendSetUserRight(int kpermission, int kaccess, const Sent& functionCallback) {
    line().msghandler->setUserRight(kpermission, kaccess);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetFlags(std::uint32_t val, const Sent& functionCallback) {
    line().msghandler->setFlags(val);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetLanguage(const std::string& stLang, const Sent& functionCallback) {
    line().msghandler->setLanguage(stLang);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetTranslateLanguage(const std::string& stLang, const Sent& functionCallback) {
    line().msghandler->setTranslateLanguage(stLang);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetMemberAds(bool fValue, const Sent& functionCallback) {
    line().msghandler->setMemberAds(fValue);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetGiftNotify(bool fValue, const Sent& functionCallback) {
    line().msghandler->setGiftNotify(fValue);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetPreference(int kPref, bool fValue, const Sent& functionCallback) {
    line().msghandler->setPreference(kPref, fValue);
    sent(functionCallback);
}

void SMessengerAccountCenter::sendSetEmailing(bool fValue, const Sent& functionCallback) {
    line().msghandler->setEmailing(fValue);
    sent(functionCallback);
}

// --- answers ---

void SMessengerAccountCenter::receivedCharacterDetails(Ref<Player> player) {
    complete<ServerRequestFor<ParamsReceivedCharacterDetails>>(make<ParamsReceivedCharacterDetails>(std::move(player)));
}

void SMessengerAccountCenter::receivedNameChange(bool fAccepted, int result) {
    complete<ServerRequestFor<ParamsNameChange>>(make<ParamsNameChange>(fAccepted, result));
}

void SMessengerAccountCenter::receivedUseCoupon(bool fAccepted, std::string stMessage) {
    complete<ServerRequestFor<ParamsReceiveUseCoupon>>(make<ParamsReceiveUseCoupon>(fAccepted, std::move(stMessage)));
}

void SMessengerAccountCenter::receivedGetEmailing(bool fEmailing) {
    using Request = ServerRequestFor<ParamsGetEmailing>;
    complete<Request>(make<ParamsGetEmailing>(fEmailing),
                      [](const Request& one) { return !dynamic_cast<const DeleteAccountRequest*>(&one); });
}

void SMessengerAccountCenter::receivedDeleteAccount(bool fDone) {
    complete<DeleteAccountRequest>(make<ParamsGetEmailing>(fDone));
}

}  // namespace zantalia
