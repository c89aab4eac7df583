#include "client/shell/social/ZTFacebook.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/social/GraphAlbum.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static const PlayerReset::Entry kForgetNetwork(&ZTFacebook::reset);

static Ref<ZTFacebook>& theLink() {
    static Ref<ZTFacebook> link;
    return link;
}

// --- the one link ---

ZTFacebook& ZTFacebook::getInstance() {
    if (!theLink()) theLink() = make<ZTFacebook>();
    return *theLink();
}

void ZTFacebook::init() {
    if (!std::exchange(getInstance().fStarted_, true)) getInstance().start();
}

// The next player has nothing of the last one's.
void ZTFacebook::reset() {
    theLink().reset();
    SocialHelper::reset();
}

ZTFacebook::ZTFacebook() { FacebookSingleton::instance = this; }

ZTFacebook::~ZTFacebook() {
    if (handler_) handler_->close();
    if (FacebookSingleton::instance == this) FacebookSingleton::instance = nullptr;
}

void ZTFacebook::waitForInit(const Callback<void()>& callback) {
    constexpr double kLookAgain = 100;
    if (getInstance().fInitialized_) return callback();
    Delayer::queueAt(kLookAgain, [callback] { waitForInit(callback); });
}

void ZTFacebook::start() {
    if (!SocialSdk::installed() || !Kenv::current().fIncludeSocialNetworks()) {
        fInitialized_ = true;
        return;
    }
    SocialSdk::installed()->onStatusChange({this, &ZTFacebook::onStatus});
    handler_ = make<ZTFacebookMessageHandler>(InfoMessageHandler::Accepted(this, &ZTFacebook::onAccepted));
    const Ref<ClientSocket> socket = ClientSocket::cloneInfoSocket(*handler_);
    if (!socket) return startSdk();
    handler_->setSocket(socket);
}

// Whenever the connection is there again: the account may have been linked elsewhere.
void ZTFacebook::onAccepted() {
    if (Kenv::current() != Kenv::Home) return startSdk();
    const auto onLinked = [this](int status, const std::string& id) {
        if (status == Kserror::Success.code()) linkedFBID_ = id;
        startSdk();
    };
    // The socket is not this handler's yet when the first acceptance comes.
    Delayer::nextFrame({this, [this, onLinked] { handler_->getFBID({this, onLinked}); }});
}

void ZTFacebook::startSdk() {
    SocialSdk::installed()->init({this, [this](const SocialLogin* login) {
                                      fInitialized_ = true;
                                      if (login) startLogin(*login);
                                  }});
}

// --- who is signed in ---

void ZTFacebook::startLogin(const SocialLogin& login) {
    Output::hide(login.accessToken);
    Output::hide(login.signedRequest);
    login_ = login;
    fInitialized_ = true;
    if (Kenv::current().fIsFacebookEnv()) linkedFBID_ = login_.uid;  // the account here is the one there
    countConversions();
    me_ = make<GraphMe>(SpriteFBGraph::Me);
    me_->loadDisplay(true, SpriteFBGraph::KProfileDefault);
    getLikes();
    Pcache::waitForPlayerMe({this, &ZTFacebook::onPlayerMe});
}

void ZTFacebook::onPlayerMe() {
    if (!fHasSession()) return;
    Player* me = Pcache::playerMe();
    // Whoever is new here is better known by the face that friends have there.
    if (!SharedObjectHelper::hasValue("useFacebookIcon")) Props::Social::setFUseFacebookIcon(me->level == 1);
    me->fbPicUrl = urlMyPic();
    requestFriends(Interface::userID());
    WebserverRequest::kFacebookData.send(
        {{"signed_request", fbSignedRequest()},
         {"oauth_token", fbToken()},
         {"expires_in", std::to_string(login_.expireDate)}},
        {this, &ZTFacebook::updateStatus});
}

void ZTFacebook::onStatus(const std::string& status) {
    const bool fKnown = status == "connected" || status == "not_authorized";
    if (Kenv::current() == Kenv::Home && fHasSession() && !fKnown) forgetLogin();
}

void ZTFacebook::forgetLogin() {
    login_ = {};
    updateStatus();
}

void ZTFacebook::updateStatus() {
    SpriteHeadshot::updateAllHeadshots();
    SocialHelper::updateConnectedStatus();
    dispatchEvent(Event("change"));
}

void ZTFacebook::loginAndLinkAccount(const Callback<void(bool)>& callback) {
    if (fLoggedIn()) return callback(true);
    if (!SocialSdk::installed()) return;
    SocialSdk::installed()->login(
        {"public_profile", "user_friends", "email"},
        {this, [this, callback](const SocialLogin* login) {
             if (!login) return forgetLogin();
             linkLogin(*login, callback);
         }});
}

// An account there belongs to one player here only.
void ZTFacebook::linkLogin(const SocialLogin& login, const Callback<void(bool)>& callback) {
    const auto begin = [this, login, callback] {
        startLogin(login);
        callback(true);
    };
    if (fLinked()) return begin();
    handler_->checkFBIDInUse(login.uid, {this, [this, login, begin, callback](bool fInUse) {
                                             if (fInUse) return callback(false);
                                             linkAccount(login.uid, {this, begin});
                                         }});
}

void ZTFacebook::linkAccount(const std::string& socialID, const Callback<void()>& callback) {
    if (!handler_) return callback();
    linkedFBID_ = socialID;
    handler_->setFBID(socialID, callback);
}

void ZTFacebook::unlinkAccount() {
    if (!handler_) return;
    handler_->unlinkFBAccount({this, [this] {
                                   linkedFBID_.clear();
                                   updateStatus();
                                   const auto reload = [] { SystemLink::navigateTo("reset"); };
                                   const auto box = make<DialogMessageBox>(
                                       LS("facebook.unlinked.title", stName()), LS("facebook.unlinked.body", stName()));
                                   box->listen("close", this, reload);
                                   box->showModal();
                               }});
}

void ZTFacebook::logout() {
    if (!SocialSdk::installed()) return;
    SocialSdk::installed()->logout({this, [this] {
                                        forgetLogin();
                                        inform(LS("facebook.logout.title"), LS("facebook.logout.body"));
                                    }});
}

// --- what the network tells ---

void ZTFacebook::graph(const std::string& path, const Answer& callback, const FormVariables& parameters,
                       HttpMethod method) {
    if (SocialSdk* sdk = SocialSdk::installed()) return sdk->graph(path, callback, parameters, method);
    callback({});
}

static bool isGood(const Json& answer) { return !answer.isNull() && !answer.has("error"); }

void ZTFacebook::ensurePermission(const std::vector<std::string>& permissions, const Callback<void()>& callback,
                                  bool fAsk) {
    const auto onPermissions = [this, permissions, callback, fAsk](const Json& answer) {
        if (answer.isNull()) return;
        const auto has = [&](const std::string& permission) {
            return std::any_of(
                answer.begin(), answer.end(), [&](const Json& one) { return one["permission"].text() == permission; });
        };
        if (std::ranges::all_of(permissions, has)) return callback();
        if (!fAsk) return;
        SocialSdk::installed()->login(permissions, {this, [this, permissions, callback](const SocialLogin* login) {
                                                        if (login) ensurePermission(permissions, callback, false);
                                                    }});
    };
    graph("/me/permissions", {this, onPermissions});
}

Json ZTFacebook::mpMe() const { return me_ ? me_->getData() : Json(); }

std::string ZTFacebook::stName() const { return SocialSdk::installed() ? SocialSdk::installed()->name() : ""; }
std::string ZTFacebook::urlApp() const { return SocialSdk::installed() ? SocialSdk::installed()->urlApp() : ""; }
std::string ZTFacebook::urlGraph() const { return SocialSdk::installed() ? SocialSdk::installed()->urlGraph() : ""; }
std::string ZTFacebook::urlGoMobile() const {
    return urlApp() +
           "plugins/send_to_mobile.php?app_id=" + (SocialSdk::installed() ? SocialSdk::installed()->appID() : "");
}
std::string ZTFacebook::getUrlFriendPic(const std::string& socialID) const {
    return urlGraph() + "/" + socialID + "/picture?type=large&access_token=" + fbToken();
}

// --- friends and their pictures ---

void ZTFacebook::requestFriends(int userid, const Callback<void(const Faceplayers&)>& callback) {
    if (!handler_) return;
    fAsksFriends_ = true;
    handler_->requestFriends(userid, {this, [this, callback](const Faceplayers& friends) {
                                          mpuserid_faceplayer = friends;
                                          onFriends();
                                          callback(friends);
                                      }});
}

// Whoever has come since the last answer is found with the next one. Who isn't there is drawn again and again: for him
// nobody asks twice.
void ZTFacebook::setFacebookPic(Player& player) {
    if (!fLoggedIn() || !mpuserid_faceplayer) return;
    const auto found = mpuserid_faceplayer->find(player.getUserID());
    if (found != mpuserid_faceplayer->end()) {
        player.fbPicUrl = getUrlFriendPic(std::to_string(found->second.faceid.to64()));
    } else if (missing_.insert(player.getUserID()).second && !fAsksFriends_) {
        requestFriends(Interface::userID());
    }
}

void ZTFacebook::onFriends() {
    fAsksFriends_ = false;
    if (!missing_.empty()) SpriteHeadshot::updateAllHeadshots();
}

void ZTFacebook::getFriends(const Callback<void(const Friends&)>& callback) { getFriendList(friends_, callback); }
void ZTFacebook::getInvitableFriends(const Callback<void(const Friends&)>& callback) {
    getFriendList(invitable_, callback);
}

// Those with a picture of their own come first.
void ZTFacebook::getFriendList(FriendList& list, const Callback<void(const Friends&)>& callback) {
    if (list.friends) return callback(*list.friends);
    const auto onList = [&list, callback](const Json& answer) {
        Friends friends;
        for (const bool fSilhouette : {false, true}) {
            for (const Json& one : answer) {
                const Json& picture = one["picture"]["data"];
                if (picture["is_silhouette"].flag() != fSilhouette) continue;
                friends.push_back(
                    {one["id"].text(), one["first_name"].text(), one["last_name"].text(), picture["url"].text()});
            }
        }
        list.friends = friends;
        callback(friends);
    };
    graph(list.path, {this, onList}, {{"fields", "id, first_name, last_name, picture"}});
}

// --- likes ---

bool ZTFacebook::fLikesId(const std::string& id) const { return std::ranges::count(likes_, id) > 0; }
bool ZTFacebook::fLikes(const Klike& klike) const {
    return SocialSdk::installed() && fLikesId(SocialSdk::installed()->appName() + ":" + klike.openGraphName());
}

// Pages and things that the program made there, in one list.
void ZTFacebook::getLikes() {
    likes_.clear();
    graph("/me/likes", {this, [this](const Json& answer) {
                            for (const Json& one : answer) likes_.push_back(one["id"].text());
                        }});
    graph("/me/og.likes", {this, [this](const Json& answer) {
                               for (const Json& one : answer) likes_.push_back(one["data"]["object"]["type"].text());
                           }});
}

void ZTFacebook::like(const Klike& klike) {
    if (!SocialSdk::installed()) return;
    const std::string kind = SocialSdk::installed()->appName() + ":" + klike.openGraphName();
    const std::string key = "dazmora_like." + klike.openGraphName();
    const Json object = Json::object(
        {{"app_id", SocialSdk::installed()->appID()},
         {"url", urlApp()},
         {"title", LS(key + ".title").toString()},
         {"image", Interface::imagePathOffset() + "i/qv/facebook/share_logo.png"},
         {"description", LS(key + ".description").toString()}});
    const auto onMade = [this, kind](const Json& made) {
        if (!isGood(made)) return;
        const auto onLiked = [this, kind](const Json& answer) {
            if (!answer.isNull()) likes_.push_back(kind);
        };
        graph("/me/og.likes", {this, onLiked}, {{"object", made["id"].text()}}, HttpMethod::Post);
    };
    ensurePermission({"publish_actions"},
                     {this, [this, kind, object, onMade] {
                          graph("/me/objects/" + kind, {this, onMade}, {{"object", object.write()}}, HttpMethod::Post);
                      }});
}

// --- photos ---

std::string ZTFacebook::ALBUM_NAME() { return LS("profile.album.fbalbum.name").toString(); }

std::string ZTFacebook::ALBUM_DESCRIPTION() {
    const std::string text = LS("profile.album.fbalbum.description").toString();
    if (!Kenv::current().fIsFacebookEnv()) return text;
    const std::size_t link = text.find("http:");
    std::string address = getInstance().urlApp();
    if (address.ends_with('/')) address.pop_back();
    return text.substr(0, link == text.npos ? 0 : link) + address;
}

void ZTFacebook::uploadImage(const Callback<void(const ParamsFacebook&)>& callback, const std::string& trackingTag) {
    album_ = make<GraphAlbum>(SpriteFBGraph::Me);
    album_->fetchData({this, [this, callback](const Json&) { callback({{}, {}, album_}); }});
    GoogleTrack::track((trackingTag.empty() ? "uploadImage" : trackingTag) + "_Sent");
}

Ref<SpriteButton> ZTFacebook::getSpriteImageUploadButton(const Callback<void(MouseEvent&)>& onPress) {
    auto button = make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS("share.facebook.short"), onPress, 90, 24);
    button->setName("shareOnNetwork");
    return button;
}

// --- stories and invitations ---

void ZTFacebook::showDialog(const std::string& name, const Json& parameters, const std::string& trackingTag,
                            const Answer& callback) {
    if (!SocialSdk::installed()) return;
    GoogleTrack::track(trackingTag);
    const auto onAnswer = [trackingTag, callback](const Json& answer) {
        const bool fSent = !answer.isNull() && !answer.has("error_code");
        GoogleTrack::track(trackingTag + (fSent ? "_Sent" : "_Canceled"));
        callback(answer);
    };
    SocialSdk::installed()->dialog(name, parameters, {this, onAnswer});
}

void ZTFacebook::publishFeed(const Story& story, const Answer& callback) {
    const std::string link = urlApp() + story.linkArgs + (story.linkArgs.find('?') == std::string::npos ? '?' : '&') +
                             "user_id=" + std::to_string(Interface::userID());
    const std::string action = story.action.empty() ? LS("share.facebook.button.play").toString() : story.action;
    Json parameters = Json::object(
        {{"name", story.title},
         {"caption", story.caption},
         {"description", story.description},
         {"link", link + "&touch=" + story.trackingTag},
         {"picture", story.picture},
         {"actions", Json::object({{"name", action}, {"link", link}})}});
    if (!story.recipient.empty()) parameters.set("to", story.recipient);
    showDialog("feed", parameters, story.trackingTag, callback);
}

void ZTFacebook::showInvite(const std::string& title, const std::string& message, const std::string& arguments,
                            const std::string& recipient, const std::string& trackingTag) {
    Json parameters = Json::object(
        {{"title", title}, {"message", message}, {"data", urlApp() + arguments + "&touch=" + trackingTag}});
    if (!recipient.empty()) parameters.set("to", Json::list({recipient}));
    showDialog("apprequests", parameters, trackingTag, nullptr);
}

void ZTFacebook::sendAppRequest(const std::string& title, const std::string& message, const std::string& trackingTag,
                                const std::vector<std::string>& ids, const Answer& callback) {
    const Json parameters = Json::object(
        {{"title", title},
         {"message", message},
         {"data", urlApp() + "&touch=" + trackingTag},
         {"to", Json::list({ids.begin(), ids.end()})}});
    showDialog("apprequests", parameters, trackingTag, callback);
}

// Which invitations have brought somebody here.
void ZTFacebook::countConversions() {
    graph("/me/apprequests", {this, [](const Json& answer) {
                                  constexpr std::string_view kTouch = "&touch=";
                                  for (const Json& request : answer) {
                                      const std::string data = request["data"].text();
                                      const std::size_t at = data.find(kTouch);
                                      if (at == data.npos) continue;
                                      const std::string tag = data.substr(at + kTouch.size());
                                      GoogleTrack::track(tag.substr(0, tag.find('&')) + "_Converted");
                                  }
                              }});
}

// --- paying there ---

void ZTFacebook::pay(const std::string& orderID, const std::string& urlProduct, bool fSubscription,
                     const Answer& onComplete) {
    if (!SocialSdk::installed()) return onComplete({});
    GoogleTrack::trackLowVolume("Payment_FacebookPayDialogOpen");
    const auto onAnswer = [onComplete](const Json& answer) {
        onComplete(answer);
        GoogleTrack::trackLowVolume("Payment_FacebookPayDialogClosed");
        if (answer.has("amount")) GoogleTrack::trackLowVolume("Payment_FacebookPaySuccess_" + answer["amount"].text());
        if (answer.has("error_code"))
            GoogleTrack::trackLowVolume("Payment_FacebookPayError_" + answer["error_code"].text());
    };
    SocialSdk::installed()->dialog(
        "pay",
        Json::object({{"action", fSubscription ? "create_subscription" : "purchaseitem"},
                      {"product", urlProduct},
                      {"quantity", 1},
                      {"request_id", orderID}}),
        {this, onAnswer});
}

void ZTFacebook::getUsersCurrency(const Callback<void(const Json&)>& callback) {
    const auto onAnswer = [callback](const Json& answer) {
        if (isGood(answer)) return callback(answer["currency"]);
        callback(Json::object(
            {{"user_currency", "USD"},
             {"currency_exchange", 10},
             {"currency_exchange_inverse", 0.1},
             {"currency_offset", 100}}));
    };
    graph("/me/", {this, onAnswer}, {{"fields", "currency"}});
}

}  // namespace zantalia
