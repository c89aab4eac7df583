#include "client/mail/referral/ReferralPanels.h"

#include "client/boot/Interface.h"
#include "client/core/text/HelperString.h"
#include "client/mail/referral/SpriteFindFriends.h"
#include "client/model/CacheFriends.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLine = 26, kButtonRow = 44;

PanelFacebookInvite::PanelFacebookInvite(int width, SpriteFindFriends& parentFrame)
    : SpriteReferralPanel(width, LS("profile.friends.invite.network.title"), parentFrame) {
    addText("profile.friends.invite.network.text");
    addButton("profile.friends.invite.network.button", &SpriteFindFriends::onFbInvite);
    addButton("profile.friends.invite.network.email", &SpriteFindFriends::loadFindFriends);
}

PanelEmailInvite::PanelEmailInvite(int width, SpriteFindFriends& parentFrame)
    : SpriteReferralPanel(width, LS("profile.friends.invite.email.title"), parentFrame) {
    addButton("profile.friends.invite.email.write", &SpriteFindFriends::loadEmailInvite);
    addText("profile.friends.invite.email.book");
    address_ = addField("profile.friends.invite.email.address", "mailboxAddress", buildTextEntry(innerWidth(), kLine));
    password_ = addField("profile.friends.invite.email.password", "mailboxPassword",
                         buildTextEntry(innerWidth(), kLine, false, nullptr, true));
    addText("profile.friends.invite.email.note");
    const auto look = [this] { this->parentFrame.findContacts(address_->text(), password_->text()); };
    addButton("profile.friends.invite.email.look", {this, look});
}

PanelSelectFriends::PanelSelectFriends(int width, SpriteFindFriends& parentFrame)
    : SpriteReferralPanel(width, LS("profile.friends.invite.select.title"), parentFrame,
                          {&parentFrame, &SpriteFindFriends::loadEmailForm}) {
    people_ = add(make<PeopleChoice>(innerWidth(), freeHeight() - kButtonRow));
    const auto ask = [this] {
        std::vector<int> ids;
        for (const std::string& id : people_->chosen()) ids.push_back(std::atoi(id.c_str()));
        if (!ids.empty()) this->parentFrame.invitePlayers(ids);
    };
    addButton("profile.friends.invite.select.button", {this, ask});
}

void PanelSelectFriends::setContacts(const ReferralContacts& contacts) {
    std::vector<PeopleChoice::Person> people;
    for (const ReferralContact& contact : contacts) {
        if (!contact.userID || CacheFriends::fMyFriend(contact.userID)) continue;
        people.push_back({std::to_string(contact.userID), contact.avatarName, contact.email,
                          Interface::cdnDynamicPersonal() + contact.imageURL + "/head.png"});
    }
    people_->show(std::move(people));
}

PanelInviteFriends::PanelInviteFriends(int width, SpriteFindFriends& parentFrame, bool fCrew)
    : SpriteReferralPanel(width, LS(fCrew ? "profile.friends.invite.write.crew" : "profile.friends.invite.write.title"),
                          parentFrame, {&parentFrame, &SpriteFindFriends::goBack}),
      fCrew_(fCrew) {
    asked_ =
        add(TextHelper::buildDialogText(FS(" "), TextHelper::setFormat(13, Klocalefont::BOLD, Colors::GoldLight)), 2);
    to_ = addField("profile.friends.invite.write.to", "inviteAddresses", buildTextEntry(innerWidth(), 50, true));
    message_ = addField("profile.friends.invite.write.message", "inviteMessage",
                        buildTextEntry(innerWidth(), 70, true, "profile.friends.invite.write.default"));
    for (const auto& field : {to_, message_}) Unfinished::goOnIn(*field, unfinished(*field));
    const auto send = [this] { this->parentFrame.sendEmailInvites(addresses(), message_->text()); };
    addButton("profile.friends.invite.write.send", {this, send});
}

std::vector<std::string> PanelInviteFriends::addresses() const {
    std::vector<std::string> addresses;
    for (const std::string& written : HelperString::split(to_->text(), ',')) {
        if (const std::string address = HelperString::trim(written); !address.empty()) addresses.push_back(address);
    }
    return addresses;
}

// Who plays is asked in town. What he has written there himself stays.
void PanelInviteFriends::setContacts(const ReferralContacts& contacts) {
    std::vector<std::string> addresses = this->addresses();
    ccontact_ = 0;
    for (const ReferralContact& contact : contacts) {
        if (contact.userID) continue;
        if (!std::ranges::count(addresses, contact.email)) addresses.push_back(contact.email);
        ++ccontact_;
    }
    to_->setText(HelperString::join(addresses, ", "));
}

// The next ones may get the same words, but not on another day: they may greet somebody by his name. An address that is
// none stays, for him to put right.
void PanelInviteFriends::onSent(const std::vector<std::string>& emails) {
    std::vector<std::string> left = addresses();
    std::erase_if(left, [&emails](const std::string& address) { return std::ranges::count(emails, address) > 0; });
    to_->setText(HelperString::join(left, ", "));
    for (const auto& field : {to_, message_}) Unfinished::take(unfinished(*field));
}

// He can send the invitation again, also another time.
void PanelInviteFriends::onLost(const std::string& email) {
    to_->setText(to_->text() + (to_->text().empty() ? "" : ", ") + email);
    for (const auto& field : {to_, message_}) Unfinished::keep(unfinished(*field), field->text());
}

void PanelInviteFriends::setInvitationsSent(int count) {
    asked_->setText(LS("profile.friends.invite.write.asked", count));
}

PanelInviteComplete::PanelInviteComplete(int width, SpriteFindFriends& parentFrame)
    : SpriteReferralPanel(width, LS("profile.friends.invite.complete.title"), parentFrame) {
    sent_ = add(TextHelper::buildDialogText(FS(" "), TextHelper::setFormat(18, Klocalefont::BOLD, Colors::Cream)), 16);
    addButton("profile.friends.invite.complete.more", &SpriteFindFriends::inviteMore);
}

void PanelInviteComplete::setNumInvitationsSent(int count) {
    sent_->setText(LS("profile.friends.invite.complete.sent", count));
}

}  // namespace zantalia
