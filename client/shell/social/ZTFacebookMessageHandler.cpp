#include "client/shell/social/ZTFacebookMessageHandler.h"

#include "client/core/helpers/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Kserror.h"

namespace zantalia {

int SocialFriend::sortLastName(const SocialFriend& a, const SocialFriend& b) {
    const auto key = [](const SocialFriend& one) { return lowerCase(one.lastName) + " " + lowerCase(one.firstName); };
    return key(a).compare(key(b));
}

void ZTFacebookMessageHandler::close() {
    if (getSocket()) getSocket()->quit();
}

// --- asking ---

void ZTFacebookMessageHandler::manage(Action action, const std::string& id,
                                      std::function<void(int, const std::string&)> answered) {
    waiting_[action] = std::move(answered);
    auto message = createMessage(MsgTag::kTagMessageManagePartnerID);
    message->addInteger(Tag::kTagPartner, kFacebook);
    message->addInteger(Tag::kDBAction, int(action));
    if (!id.empty()) message->addString(Tag::kTagID, id);
    const bool fOnlyAsks = action == kActionGetFBID || action == kActionCheckFBIDInUse;
    fOnlyAsks ? ask(*message) : void(sendMessage(*message));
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
        receivedPartner(message);
    } else if (message.getTag() == MsgTag::kTagMessageFriends) {
        receivedFriends(message);
    } else {
        return false;
    }
    return true;
}

void ZTFacebookMessageHandler::receivedPartner(const Message& message) {
    if (message.getInteger(Tag::kTagPartner) != kFacebook) return;
    const auto waiting = waiting_.extract(message.getInteger(Tag::kTagAction));
    if (waiting) waiting.mapped()(message.getInteger(Tag::kTagStatus), message.getString(Tag::kTagID));
}

void ZTFacebookMessageHandler::receivedFriends(const Message& message) {
    Faceplayers players;
    for (const MessageBody* child : message.children()) {
        const std::string picture = child->getString(Tag::kDBFBPicUrl);
        const Faceplayer player{child->getInteger(Tag::kDBFriendID),
                                child->getLong(Tag::kDBFacebookID),
                                child->getString(Tag::kDBFBFirstName),
                                child->getString(Tag::kDBFBLastName),
                                picture,
                                picture};
        const bool fKnown = !player.stNameFirst.empty() && !player.stNameLast.empty() && !picture.empty();
        if (fKnown) players[player.userid] = player;
    }
    friends_(players);
}

}  // namespace zantalia
