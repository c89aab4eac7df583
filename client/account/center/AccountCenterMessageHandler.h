#pragma once
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

// What the account centre says to the game server and hears from it, on the shared connection. Each operation tells
// whether its message went out.
class AccountCenterMessageHandler : public InfoMessageHandler {
public:
    explicit AccountCenterMessageHandler(Accepted onAcceptedConnection = nullptr);

    bool requestCharacterDetail(int userid);
    bool requestNameChange(const std::string& newName, int gemCost);
    bool useCoupon(const std::string& coupon, bool isToolbar, bool isNewsletter);
    bool deleteAccount();
    bool getEmailing();

    // Nothing answers these.
    void setEmailing(bool val);
    void setUserRight(int kpermission, int kaccess);  // Player's numbers
    void setPreference(int kPref, bool val);
    void setGiftNotify(bool val);
    void setMemberAds(bool val);
    void setFlags(std::uint32_t val);
    void setLanguage(const std::string& lang);
    void setTranslateLanguage(const std::string& lang);

    bool receivedMessage(Message& message) override;
};

}  // namespace zantalia
