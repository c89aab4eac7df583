#include "client/profile/crew/MembersPage.h"

#include "client/mail/post/EmailWindow.h"
#include "client/mail/referral/SpriteFindFriends.h"
#include "client/model/CacheFriends.h"
#include "client/model/NativeProperties.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/profile/crew/ManageRankDisplay.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kMembersPage("members", [](Profile& profile) { return make<MembersPage>(profile); });

static constexpr int kStripWidth = FriendPane::kWidth - 8, kStripHeight = 26, kCrewLeader = 1;
static constexpr double kButton = 20, kButtonBelow = 32;

MembersPage::MembersPage(Profile& profile) : FriendsTab(profile) {
    title = "profile.path.members";
    const auto button = [this](const char* key, const char* name, void (MembersPage::*action)()) {
        auto made =
            make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS(key), Btncontrol::Function(this, action), 120, 24);
        made->setName(name);
        return made;
    };
    manage_ = button("profile.manage_ranks", "manageRanks", &MembersPage::manageRanks);
    write_ = button("profile.send_crew_message", "writeToCrew", &MembersPage::writeToAll);
    invite_ = button("profile.friends.getmembers", "inviteToCrew", &MembersPage::turn);
    mail_ = button("profile.sharing.emailfriends", "inviteByMail", &MembersPage::inviteByMail);
}

void MembersPage::visit(const Ref<Npath>& npath, const Npath*) {
    fInvite_ = npath->npeTail() == ProfilePages::npe("crew.invite").get();
    load();
}

// --- ranks first, then the members ---

void MembersPage::load() { CacheCrewRanks::ensureMyRanks(profile_.getUserID(), {this, &MembersPage::onRanks}, true); }

void MembersPage::onRanks(ParamsCrewRanks* all) {
    ranks_ = all ? all->crewRanks : nullptr;
    CacheCrewRanks::ensureUserRankAndCrew({this, &MembersPage::onOwnRank});
}

void MembersPage::onOwnRank(ParamsCrewRanks* mine) {
    const bool fOurs = ranks_ && mine && mine->crewRanks && mine->crewRanks->crewID == profile_.getUserID();
    userRank_ = fOurs ? mine->userRank : 0;
    manage_->setLabel(LS(userRank_ == kCrewLeader ? "profile.manage_ranks" : "profile.view_ranks"));
    showTabs();
    showInvitation(fInvite_ && fMay(CrewRanks::INVITE));
}

void MembersPage::showTabs() {
    const bool fShown = profile_.getContents() && profile_.getContents()->shown() == this;
    if (fShown && stage()) profile_.getDisplay()->syncDisplay();
}

std::vector<TabItem> MembersPage::getTabMap() {
    std::vector<TabItem> tabs;
    if (!fMine()) return tabs;
    tabs.push_back({manage_});
    if (userRank_ == kCrewLeader) tabs.push_back({write_});
    if (fMay(CrewRanks::INVITE)) tabs.push_back({invite_});
    if (fInvite_ && fMay(CrewRanks::INVITE)) tabs.push_back({mail_});
    return tabs;
}

// --- a member ---

void MembersPage::decorate(FriendPane& pane) {
    if (fInvite_) return addInvitation(pane);
    const Friend& member = *pane.getFriend();
    const bool fOther = fMine() && !member.isMe(), fMayBoot = fOther && fMay(CrewRanks::BOOT_MEMBERS);
    const bool fMayChange = fOther && ranks_->getPromotableRanks(userRank_, member.getCrewRank()).size() > 1;
    auto strip = make<Sprite>();
    DrawUtils::fillRoundRect(strip->graphics(), 0, 0, kStripWidth, kStripHeight, Colors::Ink, 9, 0.5);
    const std::string title = ranks_ ? ranks_->getName(member.getCrewRank()) : "";
    auto label = strip->addChild(
        TextHelper::buildDialogText(FS(title), TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Cream)));
    label->setTouchable(false);
    label->setScale(std::min(1.0, (kStripWidth - 8) / label->width()));
    label->setPosition(4, (kStripHeight - label->height()) / 2);
    // With larger letters they have no room beside it: below it they stand apart, for a finger.
    const bool fBelow = label->width() > kStripWidth - 8 - (fMayChange + fMayBoot) * (kButton + 3);
    double right = kStripWidth - 4;
    const auto add = [&](const Ref<Kbutton>& look, const char* name, const char* tip, Btncontrol::Function action) {
        auto button = strip->addChild(make<SpriteButton>(look, std::move(action)));
        button->setName(name);
        const double size = fBelow ? kButtonBelow : kButton;
        SpriteHelper::scaleToFit(*button, size, size);
        right -= button->width();
        button->setPosition(right, fBelow ? kStripHeight + 4 : (kStripHeight - button->height()) / 2);
        right = fBelow ? 4 + button->width() : right - 3;
        ToolTip::addTooltipToObject(button.get(), LS(tip));
    };
    strip->setName(title + (fMayChange ? "*" : "") + (fMayBoot ? "-" : ""));
    if (fMayChange) {
        add(Kbutton::EditSmall(), "changeRank", "profile.crewrank.change_generic",
            Btncontrol::Function(this, [this, &pane] { HelperCrews::changeRank(*pane.getFriend(), {this, [] {}}); }));
    }
    if (fMayBoot) {
        add(Kbutton::DeleteFriend(), "bootMember", "profile.crew_boot.title", Btncontrol::Function(this, [this, &pane] {
                const Friend& who = *pane.getFriend();
                HelperCrews::bootMember(who.getUserID(), who.getName(), {this, [] {}});
            }));
    }
    pane.setStrip(strip);
}

const char* MembersPage::wordsForNobody() const {
    return fInvite_ ? "profile.crew.invite.nobody" : "profile.empty_crew";
}

// --- those who could be one ---

void MembersPage::turn() { showInvitation(!fInvite_); }

void MembersPage::showInvitation(bool fInvite) {
    fInvite_ = fInvite;
    showReferral(nullptr);
    showTabs();
    invite_->setLabel(LS(fInvite ? "profile.path.members" : "profile.friends.getmembers"));
    if (!fInvite) {
        profile_.updateNumberOfCrewMembers();
        return profile_.requestFriendList();
    }
    CacheFriends::ensureFriendList(profile_.getUserID(), true, {this, &MembersPage::showFriends}, true);
}

static bool isIn(const Friend::List& friends, const Friend& who) {
    return std::ranges::count(friends, who.getUserID(), [](const auto& one) { return one->getUserID(); }) > 0;
}

// Who has joined meanwhile isn't asked any more; whom the player has asked stays marked. With another rank he may do
// other things, and so he may when the leader has just changed his.
void MembersPage::compare(const Friend::List& members) {
    if (fInvite_) return void(takeOut([&](const Friend& one) { return isIn(members, one); }));
    int rank = 0;
    for (const Ref<Friend>& one : members) rank = one->isMe() ? one->getCrewRank() : rank;
    const bool fSame = rank == userRank_ && (invite_->stage() != nullptr) == fMay(CrewRanks::INVITE);
    fSame ? FriendsTab::compare(members) : load();
}

// Those who aren't members yet.
void MembersPage::showFriends(ParamsEnsureFriendList& members) {
    const auto onFriends = [this, members = members.rgfriend](ParamsEnsureFriendList& list) {
        Friend::List others = list.rgfriend;
        std::erase_if(others, [&](const Ref<Friend>& one) { return isIn(members, *one); });
        if (fInvite_) updateFriends(others, true, true);
    };
    CacheFriends::ensureFriendList(Pcache::playerMe()->getUserID(), false, {this, onFriends}, true);
}

// Friends who don't play yet.
void MembersPage::inviteByMail() {
    showReferral(nullptr);
    const auto ways = make<SpriteFindFriends>(ProfileSettings::kContentWidth, profile_, SpriteFindFriends::kCrew);
    ways->listen("close", this, [this] { showReferral(nullptr); });
    showReferral(ways);
}

void MembersPage::addInvitation(FriendPane& pane) {
    auto ask = make<SpriteButtonText>(Kbutton::Positive(), LS("profile.crew.invite"), nullptr, kStripWidth, 28);
    ask->setName("inviteFriend");
    ask->listen("click", this, [this, ask = ask.get(), userid = pane.getFriend()->getUserID()] {
        if (!ShellSingleton::shell()->getMessageHandler().sendCrewInvite(userid)) return;
        ask->setFEnabled(false);
        ask->setLabel(LS("profile.crew.invited"));
        const auto answered = [this, button = Weak<SpriteButtonText>(ask)] {
            lookAgain();
            if (!button) return;
            button->setFEnabled(true);
            button->setLabel(LS("profile.crew.invite"));
        };
        OpenQuestions::add(OpenQuestions::Crew, userid, {this, answered});
    });
    pane.setStrip(ask);
}

// --- of the whole crew ---

void MembersPage::manageRanks() {
    CacheCrewRanks::ensureMyRanks(
        profile_.getUserID(),
        {this,
         [this](ParamsCrewRanks* all) {
             if (!all || !all->crewRanks) return;
             ManageRankDisplay::open(all->crewRanks, userRank_ == kCrewLeader, {this, &MembersPage::load});
         }},
        true);
}

void MembersPage::writeToAll() {
    CacheFriends::getFriendCount(
        profile_.getUserID(), true, {this, [this](ParamsGetFriendCount& members) { writeTo(members.cfriend); }});
}

void MembersPage::writeTo(int members) {
    const int fee = NativeProperties::ccoinCrewMessageFee;
    const bool fAlone = members < 2;
    if (!fAlone && Pcache::playerMe()->money.toNumber() >= fee) {
        EmailWindow::showEmailDialog(
            {.useridTo = profile_.getUserID(), .nameTo = LS("profile.crew_send_message.to").toString(), .fCrew = true});
        return;
    }
    make<DialogMessageBox>(
        LS("profile.send_crew_message"),
        fAlone ? LS("profile.crew_send_message.nobody") : LS("profile.crew_send_message.nomoney", fee),
        DialogBase2::Dlbs{DialogBase2::createDlbOkay()})
        ->showFor(*this);
}

}  // namespace zantalia
