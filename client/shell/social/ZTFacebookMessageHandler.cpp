#include "client/shell/social/ZTFacebookMessageHandler.h"

#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Kserror.h"

namespace zantalia {

int SocialFriend::sortLastName(const SocialFriend& a, const SocialFriend& b) {
    const auto key = [](const SocialFriend& one) { return lowerCase(one.lastName) + " " + lowerCase(one.firstName); };
    return key(a).compare(key(b));
}

// --- asking ---

void ZTFacebookMessageHandler::manage(Action action, const std::string& id,
                                      std::function<void(int, const std::string&)> answered) {
    waiting_[action] = std::move(answered);
    const PartnerWish wish{kFacebook, int(action), id};
    const bool fOnlyAsks = action == kActionGetFBID || action == kActionCheckFBIDInUse;
    fOnlyAsks ? ask(MsgTag::kTagMessageManagePartnerID, wish) : keep(MsgTag::kTagMessageManagePartnerID, wish);
}

void ZTFacebookMessageHandler::getFBID(Callback<void(int, const std::string&)> callback) {
    manage(kActionGetFBID, {}, callback);
}

void ZTFacebookMessageHandler::setFBID(const std::string& id, Callback<void()> callback) {
    manage(kActionSetFBID, id, [callback](int, const std::string&) { callback(); });
}

void ZTFacebookMessageHandler::unlinkFBAccount(Callback<void()> callback) {
    manage(kActionUnlinkFBAccount, {}, [callback](int, const std::string&) { callback(); });
}

void ZTFacebookMessageHandler::checkFBIDInUse(const std::string& id, Callback<void(bool)> callback) {
    manage(kActionCheckFBIDInUse, id,
           [callback](int status, const std::string&) { callback(status == Kserror::InUse.code()); });
}

void ZTFacebookMessageHandler::requestFriends(int userid, Callback<void(const Faceplayers&)> callback) {
    friends_ = std::move(callback);
    Output::trace("Profile: Requesting friends for user " + std::to_string(userid));
    ask(MsgTag::kTagMessageFriends, UserFields(userid, "all"));
}

// --- answers ---

bool ZTFacebookMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    if (message.getTag() == MsgTag::kTagMessageManagePartnerID) {
        receivedPartner(readRecord<PartnerReply>(message));
    } else if (message.getTag() == MsgTag::kTagMessageFriends) {
        receivedFriends(readRecord<FriendList>(message));
    } else {
        return false;
    }
    return true;
}

void ZTFacebookMessageHandler::receivedPartner(const PartnerReply& reply) {
    if (reply.partner != kFacebook) return;
    const auto waiting = waiting_.extract(reply.action);
    if (waiting) waiting.mapped()(reply.kserror.code(), reply.id);
}

void ZTFacebookMessageHandler::receivedFriends(const FriendList& list) {
    Faceplayers players;
    for (const FriendRecord& one : list.friends) {
        if (one.firstName.empty() || one.lastName.empty() || one.socialPicture.empty()) continue;
        players[one.userid] = {
            one.userid, one.socialID, one.firstName, one.lastName, one.socialPicture, one.socialPicture};
    }
    std::exchange(friends_, nullptr)(players);  // other parts of the program ask for lists, too
}

}  // namespace zantalia
