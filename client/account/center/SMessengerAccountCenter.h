#pragma once
#include "client/account/AccountMessages.h"
#include "client/account/center/AccountCenterMessageHandler.h"
#include "client/model/Player.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class ParamsReceivedCharacterDetails : public Params {
public:
    explicit ParamsReceivedCharacterDetails(const MessageBody& body);
    const Ref<Player> player;  // the account centre's own
};
class ParamsNameChange : public ParamsOf<NameReply> {
public:
    enum { kDone, kFailed, kInvalid, kTaken };
    using ParamsOf::ParamsOf;
};
using ParamsReceiveUseCoupon = ParamsOf<CouponReply>;
using ParamsGetEmailing = ParamsOf<SetEmailing>;

// Pairs what the account centre asks with the answers: each completes the oldest question of its kind. Callbacks get
// none when no answer will come. There is one at a time: a new messenger forgets what an earlier one waits for.
class SMessengerAccountCenter : public SMessengerBase {
public:
    template <class Answer>
    using Function = Callback<void(Answer*)>;
    using Sent = Callback<void()>;

    explicit SMessengerAccountCenter(InfoMessageHandler::Accepted onAcceptedConnection = nullptr);

    void sendRequestCharacterDetails(int userid, Function<ParamsReceivedCharacterDetails> callback);
    void sendRequestNameChange(const std::string& newName, int gemCost, Function<ParamsNameChange> callback);
    void sendUseCoupon(const std::string& coupon, bool isToolbar, bool isNewsletter,
                       Function<ParamsReceiveUseCoupon> callback);
    void sendGetEmailing(Function<ParamsGetEmailing> callback);
    void sendDeleteAccount(Function<ParamsGetEmailing> callback);

    // Nothing answers these: they call back once they are sent.
    void sendSetUserRight(int kpermission, int kaccess, const Sent& callback = nullptr);
    void sendSetFlags(std::uint32_t val, const Sent& callback = nullptr);
    void sendSetLanguage(const std::string& lang, const Sent& callback = nullptr);
    void sendSetTranslateLanguage(const std::string& lang, const Sent& callback = nullptr);
    void sendSetMemberAds(bool fValue, const Sent& callback = nullptr);
    void sendSetGiftNotify(bool fValue, const Sent& callback = nullptr);
    void sendSetPreference(int kPref, bool fValue, const Sent& callback = nullptr);
    void sendSetEmailing(bool fValue, const Sent& callback = nullptr);

    // The message handler calls these.
    static void receivedCharacterDetails(const Ref<ParamsReceivedCharacterDetails>& params);
    static void receivedNameChange(const Ref<ParamsNameChange>& params);
    static void receivedUseCoupon(const Ref<ParamsReceiveUseCoupon>& params);
    static void receivedGetEmailing(const Ref<ParamsGetEmailing>& params);
    static void receivedDeleteAccount(const Ref<ParamsGetEmailing>& params);
};

}  // namespace zantalia
