#pragma once
#include <optional>
#include <set>

#include "client/model/FacebookSingleton.h"
#include "client/shell/social/SocialSdk.h"
#include "client/shell/social/ZTFacebookMessageHandler.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class GraphAlbum;
class GraphMe;
class SpriteButton;

// Where the upload of photos to the social network stands.
struct ParamsFacebook {
    std::string msg;  // empty at first, then UPLOAD_PENDING and UPLOAD_COMPLETE; anything else: it failed
    std::vector<std::shared_ptr<runtime::Pixels>> thumbs;
    Ref<GraphAlbum> graphAlbum;
};

// The one link to the outside social network (SocialSdk): who is signed in there, and which account there belongs to
// the player. Where there is no network, nobody ever is. Raises "change" whenever either of both changes.
class ZTFacebook : public runtime::EventDispatcher, public IFacebook {
public:
    static constexpr char UPLOAD_PENDING[] = "uploadpending", UPLOAD_COMPLETE[] = "uploadComplete";
    static std::string ALBUM_NAME();  // of the program's album there
    static std::string ALBUM_DESCRIPTION();

    // It exists at any time, but begins with init().
    static ZTFacebook& getInstance();
    static void init();
    static void reset();
    // At once, or as soon as it is known whether somebody is signed in.
    static void waitForInit(const Callback<void()>& callback);

    ZTFacebook();
    ~ZTFacebook() override;

    const std::string& fbID() const { return login_.uid; }  // these are empty without a login
    const std::string& fbToken() const { return login_.accessToken; }
    const std::string& fbSignedRequest() const { return login_.signedRequest; }
    const std::string& linkedFBID() const { return linkedFBID_; }
    bool fLinked() const { return !linkedFBID_.empty(); }
    bool fHasSession() const { return !login_.uid.empty(); }
    bool fLoggedIn() const override { return fInitialized_ && fHasSession() && linkedFBID_ == login_.uid; }
    Json mpMe() const;  // what it tells about the player

    std::string stName() const;  // of the network, for texts
    std::string urlApp() const;
    std::string urlFacebookApp() const { return urlApp(); }
    std::string urlGoMobile() const override;
    std::string urlGraph() const;
    std::string urlMyPic() const { return getUrlFriendPic("me"); }
    std::string getUrlFriendPic(const std::string& socialID) const;

    // False: that account there belongs to another player here.
    void loginAndLinkAccount(const Callback<void(bool fLinked)>& callback);
    void linkAccount(const std::string& socialID, const Callback<void()>& callback) override;
    void unlinkAccount();
    void logout();
    // Asks for what is missing, once. Without it the callback is never called.
    void ensurePermission(const std::vector<std::string>& permissions, const Callback<void()>& callback,
                          bool fAsk = true);

    bool fLikes(const Klike& klike) const override;
    bool fLikesId(const std::string& id) const override;
    void like(const Klike& klike) override;

    using Faceplayers = ZTFacebookMessageHandler::Faceplayers;
    std::optional<Faceplayers> mpuserid_faceplayer;  // the last answer
    void setFacebookPic(Player& player) override;
    void requestFriends(int userid, const Callback<void(const Faceplayers&)>& callback = nullptr);
    using Friends = std::vector<SocialFriend>;
    void getFriends(const Callback<void(const Friends&)>& callback);
    void getInvitableFriends(const Callback<void(const Friends&)>& callback);

    // The first step of the way of photos into the album there: GraphAlbum has the others.
    void uploadImage(const Callback<void(const ParamsFacebook&)>& callback, const std::string& trackingTag = {});
    static Ref<SpriteButton> getSpriteImageUploadButton(const Callback<void(runtime::MouseEvent&)>& onPress);

    struct Story {
        std::string title, caption, description, linkArgs, picture, recipient, action, trackingTag;
    };
    using Answer = SocialSdk::Answer;
    void publishFeed(const Story& story, const Answer& callback = nullptr);
    void showInvite(const std::string& title, const std::string& message, const std::string& arguments = {},
                    const std::string& recipient = {}, const std::string& trackingTag = {});
    void sendAppRequest(const std::string& title, const std::string& message, const std::string& trackingTag,
                        const std::vector<std::string>& ids, const Answer& callback = nullptr);

    void pay(const std::string& orderID, const std::string& urlProduct, bool fSubscription,
             const Answer& onComplete = nullptr);
    void getUsersCurrency(const Callback<void(const Json&)>& callback);

private:
    struct FriendList {
        std::string path;
        std::optional<Friends> friends = {};
    };

    void start();
    void onAccepted();
    void startSdk();
    void startLogin(const SocialLogin& login);
    void onPlayerMe();
    void report();
    void forgetLogin();
    void updateStatus();
    void onStatus(const std::string& status);
    void linkLogin(const SocialLogin& login, const Callback<void(bool)>& callback);
    void countConversions();
    void getLikes();
    void onFriends();
    void getFriendList(FriendList& list, const Callback<void(const Friends&)>& callback);
    void graph(const std::string& path, const Answer& callback, const runtime::FormVariables& parameters = {},
               runtime::HttpMethod method = runtime::HttpMethod::Get);
    void showDialog(const std::string& name, const Json& parameters, const std::string& trackingTag,
                    const Answer& callback);

    bool fStarted_ = false, fInitialized_ = false;
    Ref<ZTFacebookMessageHandler> handler_;
    SocialLogin login_;
    std::string linkedFBID_;
    Ref<GraphMe> me_;
    Ref<GraphAlbum> album_;  // of the last upload
    std::vector<std::string> likes_;
    FriendList friends_{"/me/friends"}, invitable_{"/me/invitable_friends"};
    std::set<int> missing_;  // whose picture no answer had yet
    bool fAsksFriends_ = false;
};

}  // namespace zantalia
