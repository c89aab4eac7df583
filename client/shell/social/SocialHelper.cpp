#include "client/shell/social/SocialHelper.h"

#include "client/core/localization/LString.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/social/ZTFacebook.h"

namespace zantalia {

using runtime::Json;

namespace {

// Tells the game server whether the player is connected: at every change, and when it asks.
class SocialHelperMessageHandler : public InfoMessageHandler {
public:
    SocialHelperMessageHandler() = default;

    void sendConnectedStatus() {
        ignoreCallback_ = true;
        report(MsgTag::kTagMessageConnectedStatus,
               ConnectedStatus(ZTFacebookMessageHandler::kFacebook, SocialHelper::isConnected()));
    }
    bool receivedMessage(Message& message) override {
        if (InfoMessageHandler::receivedMessage(message)) return true;
        if (message.getTag() != MsgTag::kTagMessageConnectedStatus) return false;
        if (!ignoreCallback_) sendConnectedStatus();
        ignoreCallback_ = false;
        return true;
    }

private:
    bool ignoreCallback_ = false;  // the next one only says that the last was heard
};

Ref<SocialHelperMessageHandler>& msghandler() {
    static Ref<SocialHelperMessageHandler> handler;
    return handler;
}

}  // namespace

bool SocialHelper::isConnected() { return ZTFacebook::getInstance().fLoggedIn(); }

void SocialHelper::updateConnectedStatus() {
    if (!msghandler()) {
        msghandler() = runtime::make<SocialHelperMessageHandler>();
        msghandler()->joinLine();
    }
    msghandler()->sendConnectedStatus();
}

void SocialHelper::reset() {
    if (msghandler() && msghandler()->getSocket()) msghandler()->getSocket()->quit();
    msghandler().reset();
}

bool SocialHelper::publishTouch(const Touch& touch) {
    if (!isConnected()) return true;
    const std::string caption = touch.caption.empty() ? LS("share.facebook.caption").toString() : touch.caption;
    ZTFacebook::getInstance().publishFeed(
        {.title = touch.title,
         .caption = caption,
         .description = touch.description,
         .linkArgs = touch.linkArgs,
         .picture = touch.imgUrl,
         .recipient = touch.toID,
         .action = touch.action,
         .trackingTag = touch.trackingTag},
        touch.callback);
    return true;
}

void SocialHelper::sendNotificationToFriends(
    const std::string& title, const std::string& message, const std::string& trackingTag, const Friend::List& rgfriends,
    const runtime::Callback<void(bool)>& callback) {
    std::vector<std::string> ids;
    for (const auto& one : rgfriends) {
        if (one->getFBID() != Long()) ids.push_back(std::to_string(one->getFBID().to64()));
    }
    if (!isConnected() || ids.empty()) return callback(false);
    ZTFacebook& network = ZTFacebook::getInstance();
    network.sendAppRequest(
        title, message, trackingTag, ids,
        {&network, [callback](const Json& answer) { callback(!answer.isNull() && !answer.has("error_code")); }});
}

}  // namespace zantalia
