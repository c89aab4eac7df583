/*
 * Offers static calls that each start one post to the web server and keep no state of their own.
 * Outcomes come back through the handlers, not through a return value.
 */
#pragma once
#include <string>
#include <vector>

#include "client/protocol/Long.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

// A forward declaration is enough, as only a pointer to it appears here.
class Player;

// Posts to the web server that several screens share.
class JspPosts {
public:
    using Function = WebserverRequest::Function;

    // The one errorHandler serves both failure places of the request.
    static void sendPasscodeRequest(const std::string& email, Function responseHandler = nullptr,
                                    Function errorHandler = nullptr);
    static void getGemOffer(Function responseHandler = nullptr, Function errorHandler = nullptr);
    static void markGemCampaignSeen(const std::string& campaignID, Function callback = nullptr);
    // Failures are shown to the player by the call itself.
    static void removeQuickBuy(Function responseHandler = nullptr);
    // player may be null; the question is then sent with a note that there is no player data.
    static void sendQuestion(const std::string& email, const std::string& question, const Player* player, int userid);
    // `lost` gives the player back what he has written: the line was away.
    static void sendAlbumPhotos(const std::vector<Long>& rgphotoid, const std::string& email,
                                const std::string& message, int crewID = 0, const Function& lost = nullptr);
    // An empty giftID means an invitation without a gift.
    static void sendFriendInvite(const std::string& nameFrom, const std::string& email, const std::string& message,
                                 const std::string& giftID = {}, const Function& lost = nullptr);
    static void sendCrewInvite(const std::string& nameFrom, const std::string& email, const std::string& message,
                               int crewID, const std::string& crewInvitaionID, const Function& lost = nullptr);
};

}  // namespace zantalia
