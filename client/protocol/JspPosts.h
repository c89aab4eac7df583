#pragma once
#include <string>
#include <vector>

#include "client/protocol/Long.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

class Player;

// Posts to the web server that several screens share.
class JspPosts {
public:
    using Function = WebserverRequest::Function;

    static void sendPasscodeRequest(const std::string& stEmail, Function responseHandler = nullptr,
                                    Function errorHandler = nullptr);
    static void getGemOffer(Function responseHandler = nullptr, Function errorHandler = nullptr);
    static void markGemCampaignSeen(const std::string& campaignID, Function functionCallback = nullptr);
    static void removeQuickBuy(Function responseHandler = nullptr);
    static void sendQuestion(const std::string& stEmail, const std::string& stQuestion, const Player* player,
                             int userid);
    // `lost` gives the player back what he has written: the line was away.
    static void sendAlbumPhotos(const std::vector<Long>& rgphotoid, const std::string& stEmail,
                                const std::string& stMessage, int crewID = 0, const Function& lost = nullptr);
    static void sendFriendInvite(const std::string& stNameFrom, const std::string& stEmail,
                                 const std::string& stMessage, const std::string& giftID = {},
                                 const Function& lost = nullptr);
    static void sendCrewInvite(const std::string& stNameFrom, const std::string& stEmail, const std::string& stMessage,
                               int crewID, const std::string& crewInvitaionID, const Function& lost = nullptr);
};

}  // namespace zantalia
