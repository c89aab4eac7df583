#pragma once
#include <string>
#include <vector>

#include "client/model/Friend.h"
#include "runtime/Callback.h"
#include "runtime/Json.h"

namespace zantalia {

// Whether the player is connected to the outside social network, and the way to tell a story there. Buttons that share
// something are shown to connected players only.
class SocialHelper {
public:
    static bool isConnected();

    // A story on the player's page there, with a link back: "?act=profile|97001" is where it leads.
    struct Touch {
        std::string trackingTag, title, description;
        std::string linkArgs = {}, imgUrl = {};
        std::string toID = {};     // the friend on whose page it goes, instead
        std::string action = {};   // what the link is called
        std::string caption = {};  // unless it is the usual one
        runtime::Callback<void(const runtime::Json&)> callback = {};
    };
    // Nothing happens when he is not connected.
    static bool publishTouch(const Touch& touch);
    static std::string linkToProfile(int userid) { return "?act=profile|" + std::to_string(userid); }

    // Friends without an account there are left out. Called back once: whether the message went out.
    static void sendNotificationToFriends(
        const std::string& title, const std::string& message, const std::string& trackingTag,
        const Friend::List& rgfriends, const runtime::Callback<void(bool fSent)>& callback);

    // The game server wants to know.
    static void updateConnectedStatus();
    static void reset();
};

}  // namespace zantalia
