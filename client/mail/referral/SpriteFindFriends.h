#pragma once
#include "client/mail/referral/ReferralPanels.h"
#include "client/profile/ProfileEvents.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class AvatarChatBubble;
class Profile;
class ProfileMessageHandler;
class WaitBox;

// The ways to bring friends here: over the social network, out of an address book, by letter. One panel shows at a
// time; the postman says something to each. Raises "close" when the player has had enough.
class SpriteFindFriends : public runtime::Sprite {
public:
    enum Kind { kFriends, kCrew };
    SpriteFindFriends(int dxwidth, Profile& profile, Kind kind = kFriends);
    ~SpriteFindFriends() override;

    void setChatBubble(const std::string& chat, const Ref<runtime::DisplayObject>& dob = nullptr);
    void loadFBInvite();
    void loadFindFriends() { loadEmailForm(); }
    void loadEmailForm();
    void loadEmailInvite();
    void loadSelectFriends();
    void loadPanelComplete();
    void goBack();
    void inviteMore();

    void onFbInvite();
    // Who of a mailbox's contacts plays already? The password is used once.
    void findContacts(const std::string& email, const std::string& password);
    void invitePlayers(const std::vector<int>& toInvite);
    void sendEmailInvites(const std::vector<std::string>& emails, const std::string& message);

    int getNumContactsInGame() const { return select_->getNumContacts(); }
    bool hasEmailContacts() const { return invite_->getNumContacts() > 0; }
    int getNumInvitationsSent() const { return cinvitationsSent; }

private:
    void loadPanel(const Ref<SpriteReferralPanel>& panel);
    void loadMascot();
    void loadGift();
    void offerPresent();
    void onContacts(runtime::Event& event);
    void onNoContacts();
    void onAddressBook(EventReceivedAddressBook& event);
    void tellProblem(const char* key, DialogBase2::Dlbs buttons);
    // Goes on once it is known what friends call the player.
    void withName(const Callback<void()>& goOn);
    void sendTo(const std::vector<std::string>& emails, const std::string& message, const std::string& crewPass = {},
                int crewID = 0);
    void onCrewPass(EventCrewInvitation& event);
    void onLost(const std::string& email);

    Profile& profile_;
    ProfileMessageHandler& msghandler;
    const Kind kind_;
    const int width_, giftID;  // the present that travels with every invitation from here
    std::string nameIRL;
    int cinvitationsSent = 0;
    ReferralContacts contacts_;
    std::vector<std::string> waiting_;  // for the crew's pass
    std::string message_;
    Ref<runtime::DisplayObject> gift_;
    Ref<WaitBox> wait_;
    Ref<PanelFacebookInvite> network_;
    Ref<PanelEmailInvite> email_;
    Ref<PanelSelectFriends> select_;
    Ref<PanelInviteFriends> invite_;
    Ref<PanelInviteComplete> complete_;
    Ref<SpriteReferralPanel> shown_;
    Ref<AvatarChatBubble> bubble_;
};

}  // namespace zantalia
