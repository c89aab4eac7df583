#include "client/mail/referral/SpriteFindFriends.h"

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/RandomSeed.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/mail/album/DialogSendPhotos.h"
#include "client/mail/referral/AvatarChatBubble.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfileSettings.h"
#include "client/protocol/JspPosts.h"
#include "client/protocol/WebserverRequest.h"
#include "client/quests/NpcProperties.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/SocialShare.h"
#include "client/ui/CleanText.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmascot.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/WaitBox.h"
#include "runtime/Clock.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPanelWidth = 534;

static int anyGift() {
    RandomSeed chance{std::uint32_t(Clock::date())};
    chance.getRandom();  // the first one says little but the time
    return ProfileSettings::rgInviteGiftID[chance.nextIntRange(int(std::size(ProfileSettings::rgInviteGiftID)))];
}

SpriteFindFriends::SpriteFindFriends(int dxwidth, Profile& profile, Kind kind)
    : profile_(profile), msghandler(profile.getMessageHandler()), kind_(kind), width_(dxwidth), giftID(anyGift()) {
    if (Pcache::playerMe()->isYoung()) nameIRL = Pcache::playerMe()->getName();
    DrawUtils::fillRect(graphics(), 0, 0, width_, ProfileSettings::contentHeight(), 0, 0.01);
    network_ = make<PanelFacebookInvite>(kPanelWidth, *this);
    email_ = make<PanelEmailInvite>(kPanelWidth, *this);
    select_ = make<PanelSelectFriends>(kPanelWidth, *this);
    invite_ = make<PanelInviteFriends>(kPanelWidth, *this, kind == kCrew);
    complete_ = make<PanelInviteComplete>(kPanelWidth, *this);
    loadMascot();
    bubble_ = addChild(make<AvatarChatBubble>());
    bubble_->setPosition(width_ - AvatarChatBubble::WIDTH - 10, 10);
    loadGift();
    if (kind == kCrew) {
        loadEmailInvite();
    } else if (SocialHelper::isConnected()) {
        loadFBInvite();
    } else {
        loadFindFriends();
    }
}

SpriteFindFriends::~SpriteFindFriends() = default;

// --- the postman and his present ---

void SpriteFindFriends::loadMascot() {
    constexpr int kWidth = 300, kHeight = 320;
    const std::string picture =
        Kworld::current().fDazmora()
            ? Kmascot::style3.getFilename() + ".svg"
            : "i/quests/" + std::to_string(NpcProperties::kPostman) + ".svg";
    const auto mascot = addChild(make<SpriteLoader>(kWidth, kHeight, Interface::imagePathOffset() + picture));
    mascot->setTouchable(false);
    mascot->setScaleX(-1);  // he looks at what the player does
    mascot->setPosition(width_ - 10, ProfileSettings::contentHeight() - kHeight);
}

void SpriteFindFriends::loadGift() {
    Mcache::getItemInfo({giftID}, {this, [this](ParamsGetItemInfo* items) {
                                       if (!items || !items->item()) return;  // not every world knows it
                                       gift_ = make<SpriteLoader>(50, 50, items->item()->getInventoryImageURL());
                                       if (shown_ == email_ || shown_ == invite_) offerPresent();
                                   }});
}

// An invitation to a crew brings none.
void SpriteFindFriends::offerPresent() {
    if (kind_ == kCrew) return setChatBubble(LS("profile.friends.invite.mascot.1").toString());
    setChatBubble(LS("profile.friends.invite.new.mascot").toString(), gift_);
}

void SpriteFindFriends::setChatBubble(const std::string& chat, const Ref<DisplayObject>& dob) {
    bubble_->show(chat, dob);
}

// --- one panel after the other ---

void SpriteFindFriends::loadPanel(const Ref<SpriteReferralPanel>& panel) {
    if (panel == shown_) return;
    if (shown_) {
        shown_->onUnload();
        shown_->removeFromParent();
    }
    shown_ = panel;
    addChildAt(panel, 0);
    panel->setPosition(10, 10);
    panel->onLoad();
}

void SpriteFindFriends::loadFBInvite() {
    setChatBubble(LS("profile.friends.invite.mascot.1").toString());
    loadPanel(network_);
}
void SpriteFindFriends::loadEmailForm() {
    offerPresent();
    loadPanel(email_);
}
void SpriteFindFriends::loadEmailInvite() {
    offerPresent();
    loadPanel(invite_);
}
void SpriteFindFriends::loadSelectFriends() {
    setChatBubble(LS("profile.friends.invite.select.mascot").toString());
    loadPanel(select_);
}
void SpriteFindFriends::loadPanelComplete() {
    complete_->setNumInvitationsSent(cinvitationsSent);
    setChatBubble(LS("profile.friends.invite.complete.mascot.text").toString());
    loadPanel(complete_);
}

void SpriteFindFriends::goBack() {
    if (kind_ == kFriends) return loadEmailForm();
    dispatchEvent(Event("close"));
}
void SpriteFindFriends::inviteMore() { kind_ == kCrew ? loadEmailInvite() : loadFindFriends(); }

void SpriteFindFriends::onFbInvite() { SocialInvite::inviteZantalia(); }

// --- an address book ---

void SpriteFindFriends::tellProblem(const char* key, DialogBase2::Dlbs buttons) {
    make<DialogMessageBox>(
        LS("profile.friends.dialog.import_addresses.message.problem.title"), LS(key), std::move(buttons))
        ->showFor(*this);
}

void SpriteFindFriends::findContacts(const std::string& email, const std::string& password) {
    if (!HelperString::isEmailListValid(email, false)) {
        make<DialogInvalidEmail>(false)->showFor(*this);
        return;
    }
    if (!URLHelper::fKeepsSecrets(WebserverRequest::kContactsLookup.url())) return onNoContacts();
    Output::hide(password);
    wait_ = WaitBox::open(
        {.text = LS("profile.friends.dialog.import_addresses.message.please_wait"), .fGame = false, .fAtOnce = true});
    const WebserverRequest::Function failed(this, &SpriteFindFriends::onNoContacts);
    WebserverRequest::kContactsLookup.send(
        {{"email", email},
         {"password", password},
         {"sessionID", Interface::sessionID()},
         {"userID", std::to_string(Interface::userID())}},
        {this, &SpriteFindFriends::onContacts}, failed, failed);
}

void SpriteFindFriends::onNoContacts() {
    if (wait_ && !wait_->end(WaitBox::End::Answered)) return;
    tellProblem("profile.friends.dialog.import_addresses.message.problem", {DialogBase2::createDlbClose()});
}

void SpriteFindFriends::onContacts(Event& event) {
    const Json answer = Json::parse(event.targetAs<HttpRequest>()->text());
    if (!answer.isObject()) return onNoContacts();
    if (!wait_->end(WaitBox::End::Answered)) return;
    const std::string error = answer["error"].text();
    if (error == "Login failed") {
        return tellProblem("profile.friends.dialog.import_addresses.message.badinfo", {DialogBase2::createDlbClose()});
    }
    if (error == "No provider") {
        const auto skip = DialogBase2::createDlbNegative(
            LS("profile.friends.dialog.import_addresses.skip"), {this, &SpriteFindFriends::loadEmailInvite});
        return tellProblem("profile.friends.dialog.import_addresses.message.unsupported",
                           {make<Dlb>(LS("profile.friends.dialog.import_addresses.tryagain")), skip});
    }
    if (!error.empty()) return;
    contacts_.clear();
    AddressBook book{Pcache::playerMe()->getName()};
    for (const Json& contact : answer["contacts"]) {
        contacts_.push_back({contact["name"].text(), contact["email"].text()});
        book.contacts.push_back({contacts_.back().email, contacts_.back().name});
    }
    wait_ =
        WaitBox::open({.text = LS("profile.friends.dialog.import_addresses.message.checking", int(contacts_.size())),
                       .fGame = false});
    msghandler.listen(EventReceivedAddressBook::RECEIVED_ADDRESS_BOOK, this, &SpriteFindFriends::onAddressBook);
    msghandler.sendAddressBook(book);
}

void SpriteFindFriends::onAddressBook(EventReceivedAddressBook& event) {
    msghandler.removeEventListener(
        EventReceivedAddressBook::RECEIVED_ADDRESS_BOOK, {this, &SpriteFindFriends::onAddressBook});
    if (!wait_->end(WaitBox::End::Answered)) return;
    for (const KnownContact& account : event.accounts) {
        const auto found = std::ranges::find(contacts_, account.email, &ReferralContact::email);
        if (found == contacts_.end()) continue;
        found->userID = account.userID;
        found->avatarName = account.avatarName;
        found->imageURL = account.imageURL;
    }
    invite_->setContacts(contacts_);
    select_->setContacts(contacts_);
    if (!select_->getNumContacts()) return loadEmailInvite();
    select_->selectAll();
    loadSelectFriends();
}

// --- inviting ---

void SpriteFindFriends::withName(const Callback<void()>& goOn) {
    if (!nameIRL.empty()) return goOn();
    make<DialogGetNameIRL>(Callback<void(const std::string&)>(this, [this, goOn](const std::string& name) {
        nameIRL = name;
        goOn();
    }))->showFor(*this);
}

void SpriteFindFriends::invitePlayers(const std::vector<int>& toInvite) {
    if (!profile_.checkOkayToAddFriends()) return;
    const auto write = [this, toInvite] {
        const std::string name = Pcache::playerMe()->getName();
        const char* key = nameIRL == name ? "profile.find_friend.message.same" : "profile.find_friend.message";
        for (int userid : toInvite) {
            const Player* player = Pcache::getPlayer(userid);
            if (!player) continue;
            const FString words = LS(key, player->getName(), nameIRL, name);
            if (!msghandler.requestAddFriend(userid, LS("profile.find_friend.subject").toString(), words.toString()))
                return;
        }
        cinvitationsSent += int(toInvite.size());
        invite_->setInvitationsSent(int(toInvite.size()));
        loadEmailInvite();
    };
    withName({this, [this, toInvite, write] { Pcache::ensurePlayer(toInvite, Pcache::Function(this, write)); }});
}

void SpriteFindFriends::sendEmailInvites(const std::vector<std::string>& emails, const std::string& message) {
    std::vector<std::string> valid;
    for (const std::string& email : emails) {
        if (HelperString::isEmailListValid(email, false)) valid.push_back(email);
    }
    if (valid.empty()) {
        make<DialogInvalidEmail>()->showFor(*this);
        return;
    }
    const auto send = [this, valid, message] {
        if (kind_ != kCrew) return sendTo(valid, message);
        if (!msghandler.requestCrewInvitation(int(valid.size()))) return;
        waiting_ = valid;
        message_ = message;
        msghandler.listen(EventCrewInvitation::CREW_INVITATION_SUCCESS, this, &SpriteFindFriends::onCrewPass);
    };
    CleanText::whenClean(message, {this, [this, send] { withName({this, send}); }});
}

void SpriteFindFriends::onCrewPass(EventCrewInvitation& event) {
    msghandler.removeEventListener(
        EventCrewInvitation::CREW_INVITATION_SUCCESS, {this, &SpriteFindFriends::onCrewPass});
    sendTo(waiting_, message_, event.invitationID, event.crewID);
}

void SpriteFindFriends::sendTo(const std::vector<std::string>& emails, const std::string& message,
                               const std::string& crewPass, int crewID) {
    for (const std::string& email : emails) {
        const JspPosts::Function lost(
            Pcache::playerMe(), [keep = Ref<SpriteFindFriends>(this), email] { keep->onLost(email); });
        if (crewID) {
            JspPosts::sendCrewInvite(nameIRL, email, message, crewID, crewPass, lost);
        } else {
            JspPosts::sendFriendInvite(nameIRL, email, message, std::to_string(giftID), lost);
        }
    }
    cinvitationsSent += int(emails.size());
    loadPanelComplete();
    invite_->onSent(emails);
}

// He has read that the line was away, and finds there what he had written.
void SpriteFindFriends::onLost(const std::string& email) {
    --cinvitationsSent;
    invite_->onLost(email);
    if (shown_ == complete_) loadEmailInvite();
}

}  // namespace zantalia
