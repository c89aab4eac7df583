#pragma once
#include "client/mail/referral/SpriteReferralPanel.h"
#include "client/ui/PeopleChoice.h"

namespace zantalia {

// Somebody in the player's address book, and who he is here if he plays.
struct ReferralContact {
    std::string name, email;
    int userID = 0;
    std::string avatarName = {}, imageURL = {};
};
using ReferralContacts = std::vector<ReferralContact>;

// For players who are connected to the social network.
class PanelFacebookInvite : public SpriteReferralPanel {
public:
    PanelFacebookInvite(int width, SpriteFindFriends& parentFrame);
};

// The mailbox whose address book shall be looked into.
class PanelEmailInvite : public SpriteReferralPanel {
public:
    PanelEmailInvite(int width, SpriteFindFriends& parentFrame);
    void onUnload() override { password_->setText(""); }

private:
    Ref<LocaleTextField> address_, password_;
};

// Shows those of his contacts who play already.
class PanelSelectFriends : public SpriteReferralPanel {
public:
    PanelSelectFriends(int width, SpriteFindFriends& parentFrame);
    void setContacts(const ReferralContacts& contacts);
    void selectAll() { people_->chooseAll(true); }
    int getNumContacts() const { return int(people_->people().size()); }

private:
    Ref<PeopleChoice> people_;
};

// A letter to all others.
class PanelInviteFriends : public SpriteReferralPanel {
public:
    PanelInviteFriends(int width, SpriteFindFriends& parentFrame, bool fCrew);
    void setContacts(const ReferralContacts& contacts);
    int getNumContacts() const { return ccontact_; }
    void setInvitationsSent(int count);
    void onSent(const std::vector<std::string>& emails);  // and gone from the screen
    void onLost(const std::string& email);

private:
    std::vector<std::string> addresses() const;
    std::string unfinished(const LocaleTextField& field) const { return field.name() + (fCrew_ ? " crew" : ""); }

    const bool fCrew_;
    Ref<LocaleTextField> asked_, to_, message_;
    int ccontact_ = 0;
};

class PanelInviteComplete : public SpriteReferralPanel {
public:
    PanelInviteComplete(int width, SpriteFindFriends& parentFrame);
    void setNumInvitationsSent(int count);

private:
    Ref<LocaleTextField> sent_;
};

}  // namespace zantalia
