#pragma once
#include <functional>
#include <map>

#include "client/model/FriendMessages.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

// A friend here who is on the social network, too.
struct Faceplayer {
    int userid = 0;
    Long faceid;
    std::string nameFirst, nameLast, urlProfile, urlPicSmall;
};

// A friend as the social network lists him.
struct SocialFriend {
    std::string socialNetworkUserID, firstName, lastName, picURL;
    bool appInstalled = false;

    // Below 0 when `a` comes first by last name, then by first name.
    static int sortLastName(const SocialFriend& a, const SocialFriend& b);
};

// What the game server knows of the social network: which account there belongs to the player, and who of his friends
// has one. Each question has one caller at a time: a new one takes the place of the last.
class ZTFacebookMessageHandler : public InfoMessageHandler {
public:
    static constexpr int kFacebook = 2;  // the partner's number
    enum Action { kActionGetFBID = 1, kActionSetFBID, kActionUnlinkFBAccount, kActionCheckFBIDInUse };
    using Faceplayers = std::map<int, Faceplayer>;  // by user id

    explicit ZTFacebookMessageHandler(Accepted onAccepted) : InfoMessageHandler(nullptr, std::move(onAccepted)) {}

    void getFBID(Callback<void(int status, const std::string& id)> callback);
    void setFBID(const std::string& id, Callback<void()> callback);
    void unlinkFBAccount(Callback<void()> callback);
    void checkFBIDInUse(const std::string& id, Callback<void(bool fInUse)> callback);
    void requestFriends(int userid, Callback<void(const Faceplayers&)> callback);

    bool receivedMessage(Message& message) override;

private:
    void manage(Action action, const std::string& id, std::function<void(int status, const std::string& id)> answered);
    void receivedPartner(const PartnerReply& reply);
    void receivedFriends(const FriendList& list);

    std::map<int, std::function<void(int status, const std::string& id)>> waiting_;
    Callback<void(const Faceplayers&)> friends_;
};

}  // namespace zantalia
