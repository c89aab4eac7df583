#pragma once
#include "client/account/center/AccountCenterMessageHandler.h"
#include "client/model/Player.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class ParamsReceivedCharacterDetails : public Params {
public:
    explicit ParamsReceivedCharacterDetails(Ref<Player> player) : player(std::move(player)) {}
    const Ref<Player> player;  // the account centre's own
};

class ParamsNameChange : public Params {
public:
    ParamsNameChange(bool fAccepted, int result) : fAccepted(fAccepted), result(result) {}
    enum { kDone, kFailed, kInvalid, kTaken };
    const bool fAccepted;
    const int result;
};

class ParamsReceiveUseCoupon : public Params {
public:
    ParamsReceiveUseCoupon(bool fAccepted, std::string stMessage)
        : fAccepted(fAccepted), stMessage(std::move(stMessage)) {}
    const bool fAccepted;
    const std::string stMessage;  // for the player, as it is
};

class ParamsGetEmailing : public Params {
public:
    explicit ParamsGetEmailing(bool fEmailing) : fEmailing(fEmailing) {}
    const bool fEmailing;
};

// Pairs what the account centre asks with the answers: each completes the oldest question of its kind. Callbacks get
// none when no answer will come. There is one at a time: a new messenger forgets what an earlier one waits for.
class SMessengerAccountCenter : public SMessengerBase {
public:
    template <class Answer>
    using Function = Callback<void(Answer*)>;
    using Sent = Callback<void()>;

    explicit SMessengerAccountCenter(InfoMessageHandler::Accepted onAcceptedConnection = nullptr);

    void sendRequestCharacterDetails(int userid, Function<ParamsReceivedCharacterDetails> functionCallback);
    void sendRequestNameChange(const std::string& stNewName, int gemCost, Function<ParamsNameChange> functionCallback);
    void sendUseCoupon(const std::string& stCoupon, bool isToolbar, bool isNewsletter,
                       Function<ParamsReceiveUseCoupon> functionCallback);
    void sendGetEmailing(Function<ParamsGetEmailing> functionCallback);
    void sendDeleteAccount(Function<ParamsGetEmailing> functionCallback);

    // Nothing answers these: they call back once they are sent.
    void sendSetUserRight(int kpermission, int kaccess, const Sent& functionCallback = nullptr);
    void sendSetFlags(std::uint32_t val, const Sent& functionCallback = nullptr);
    void sendSetLanguage(const std::string& stLang, const Sent& functionCallback = nullptr);
    void sendSetTranslateLanguage(const std::string& stLang, const Sent& functionCallback = nullptr);
    void sendSetMemberAds(bool fValue, const Sent& functionCallback = nullptr);
    void sendSetGiftNotify(bool fValue, const Sent& functionCallback = nullptr);
    void sendSetPreference(int kPref, bool fValue, const Sent& functionCallback = nullptr);
    void sendSetEmailing(bool fValue, const Sent& functionCallback = nullptr);

    // For the handler.
    static void receivedCharacterDetails(Ref<Player> player);
    static void receivedNameChange(bool fAccepted, int result);
    static void receivedUseCoupon(bool fAccepted, std::string stMessage);
    static void receivedGetEmailing(bool fEmailing);
    static void receivedDeleteAccount(bool fDone);
};

}  // namespace zantalia
