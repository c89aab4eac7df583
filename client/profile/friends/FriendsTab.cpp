#include "client/profile/friends/FriendsTab.h"

#include <algorithm>

#include "client/account/PlayerSave.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/mail/referral/SpriteFindFriends.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ToolTip.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kFriendsPage("friends", [](Profile& profile) { return make<FriendsTab>(profile); });

static constexpr int kStripMargin = 8, kPaneGap2 = 6, kFindWidth = 200, kFindHeight = 26;

FriendsTab::FriendsTab(Profile& profile) : SpriteProfileContent("profile.path.friends"), profile_(profile) {
    strip_ = addChild(make<ScrollableTabPane>(
        ProfileSettings::kContentWidth - 2 * kStripMargin, ProfileSettings::contentHeight() - 2 * kStripMargin,
        ScrollableTabPane::Options{.fScroll = true, .hScroll = true, .topMargin = 4, .bottomMargin = 4, .alpha = 0}));
    strip_->setPosition(kStripMargin, kStripMargin);
    strip_->listen(ScrollableTabPane::SCROLLPOS_CHANGED, this, &FriendsTab::loadImages);
    DialogBase2::addLoadingText(
        *strip_, ProfileSettings::kContentWidth / 2, ProfileSettings::contentHeight() / 2, Colors::Cream);
    buildSearch();
    if (!profile.isMe(profile.getUserID())) return;
    CacheFriends::changed().registerObserver({this, [this] {
                                                  if (!referral_) compare(CacheFriends::myFriends());
                                              }});
}

void FriendsTab::visit(const Ref<Npath>& npath, const Npath*) {
    find_->setText(LS("profile.find_a_friend"));  // in place of whom he looked for the last time
    fHint_ = true;
    inviteFriends(npath->npeTail() == ProfilePages::npe("friends.invite").get());
    load();
}

void FriendsTab::load() { profile_.requestFriendList(); }

// Unless one looks for somebody else just now.
void FriendsTab::lookAgain() {
    const auto look = [this](ParamsEnsureFriendList& list) {
        if (!referral_) compare(list.rgfriend);
    };
    CacheFriends::ensureFriendList(profile_.getUserID(), profile_.playerProfilee->isCrew(), {this, look}, true);
}

void FriendsTab::compare(const Friend::List& now) {
    if (shown_ == friends_) updateFriends(now, !profile_.playerProfilee->isCrew());
}

// --- bringing friends here ---

// First somebody must be found again by those whom he asks.
void FriendsTab::inviteFriends(bool fInvite) {
    const bool fGuest = fInvite && Pcache::playerMe()->isGuest;
    if (fGuest) PlayerSave::save();
    showReferral(nullptr);  // what he has begun to write there goes over
    showReferral(fInvite && !fGuest ? make<SpriteFindFriends>(ProfileSettings::kContentWidth, profile_) : nullptr);
}

void FriendsTab::showReferral(const Ref<Sprite>& ways) {
    if (referral_) referral_->removeFromParent();
    referral_ = ways;
    strip_->setVisible(!ways);
    if (ways) addChild(ways);
}

ProfileSubnav::Items FriendsTab::getSubNavMap() {
    return {{.itemId = 0, .title = "profile.path.friends", .selected = !referral_},
            {.itemId = 1, .title = "profile.friends.findfriends", .selected = referral_ != nullptr}};
}

void FriendsTab::handleSubNavClick(EventSubnavClick& event) {
    if (event.subnavItem.itemId == 0 && shown_ != friends_) updateFriends(friends_);  // in place of who was found
    inviteFriends(event.subnavItem.itemId == 1);
    getDisplay()->syncDisplay();
}

// --- search ---

void FriendsTab::buildSearch() {
    search_ = make<Sprite>();
    DrawUtils::fillRoundRect(search_->graphics(), 0, 0, kFindWidth, kFindHeight, Colors::Paper, 13);
    find_ = make<LocaleTextField>();
    find_->setName("findFriend");
    find_->setDefaultTextFormat(TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Violet));
    find_->setType(TextField::Type::Input);
    const double line = std::max(kFindHeight - 6.0, 1.2 * TextHelper::legible(13) + 4);  // letters are larger on phones
    find_->setSize(kFindWidth - 20, line);
    find_->setPosition(10, (kFindHeight - line) / 2);
    search_->addChild(find_);
    ToolTip::addTooltipToObject(search_.get(), LS("profile.find_tip"));
    // The hint goes at the first touch, and only then.
    find_->listen("focusIn", this, [this] {
        if (std::exchange(fHint_, false)) find_->setText("");
    });
    find_->listen("keyDown", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == key::Enter) search();
    });
    findButton_ = make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("profile.search_names"), Btncontrol::Function(this, &FriendsTab::search), 80, 24);
    findButton_->setName("findFriendButton");
}

std::vector<TabItem> FriendsTab::getTabMap() {
    return referral_ ? std::vector<TabItem>() : std::vector<TabItem>{{findButton_}, {search_}};
}

void FriendsTab::search() {
    const std::string name = fHint_ ? "" : HelperString::trim(getFindText());
    if (name.empty()) return stage()->setFocus(find_.get());
    stage()->setFocus(nullptr);  // a phone's keyboard would lie over those who are found
    profile_.getMessageHandler().findFriend(name);
}

// --- the row ---

void FriendsTab::updateFriends(Friend::List friends, bool fFriends, bool tempUpdate) {
    DialogBase2::removeLoadingText(*strip_);
    if (fFriends) {
        std::ranges::stable_sort(friends, {}, [](const Ref<Friend>& who) { return lowerCase(who->getName()); });
    }
    if (!tempUpdate && shown_ == friends_ && fShows(friends)) {
        for (const Ref<FriendPane>& pane : panes_) decorate(*pane);
        return;
    }
    shown_ = friends;
    if (!tempUpdate) friends_ = std::move(friends);
    const int position = tempUpdate ? 0 : strip_->getScrollPosition();
    strip_->clear();
    panes_.clear();
    if (shown_.empty()) return showNobody();
    for (const Ref<Friend>& one : shown_) addPane(one);
    placePanes();
    strip_->scrollTo(position);
    loadImages();
}

bool FriendsTab::fShows(const Friend::List& friends) const {
    const auto same = [](const Ref<FriendPane>& pane, const Ref<Friend>& who) { return pane->fShows(*who); };
    return !friends.empty() && std::ranges::equal(panes_, friends, same);
}

bool FriendsTab::takeOut(const std::function<bool(const Friend&)>& fGone) {
    if (!std::erase_if(shown_, [&](const Ref<Friend>& one) { return fGone(*one); })) return false;
    std::erase_if(panes_, [&](const Ref<FriendPane>& pane) {
        if (!fGone(*pane->getFriend())) return false;
        strip_->remove(pane);
        return true;
    });
    if (panes_.empty()) return showNobody(), true;
    placePanes();
    loadImages();
    return true;
}

void FriendsTab::placePanes() {
    constexpr int kStep = FriendPane::kWidth + kPaneGap2;
    for (int i = 0; i < int(panes_.size()); ++i) panes_[std::size_t(i)]->setPosition(i * kStep, 2);
    strip_->updateScrollBar(int(panes_.size()) * kStep);
}

const char* FriendsTab::wordsForNobody() const {
    return profile_.isMe(profile_.getUserID()) ? "profile.me_no_friends" : "profile.you_no_friends";
}

void FriendsTab::showNobody() {
    const Player& player = *profile_.playerProfilee;
    const char* key = wordsForNobody();
    const auto empty = buildEmpty("Friends_Empty", LS(key, player.getName()), ProfileSettings::kContentWidth - 160);
    empty->setPosition(72, 50);
    strip_->insert(empty);
    strip_->updateScrollBar(0);
}

void FriendsTab::addPane(const Ref<Friend>& who) {
    const auto isHim = [&who](const Ref<Friend>& one) { return one->getUserID() == who->getUserID(); };
    const bool fMine = profile_.isMe(profile_.getUserID()) && std::ranges::any_of(friends_, isHim);
    auto pane = make<FriendPane>(who, fMine);
    pane->listen(FriendPane::VISIT, this, [this, userid = who->getUserID()] { profile_.switchUser(userid); });
    pane->listen(FriendPane::REMOVE, this, [this, one = pane.get()] { askToRemove(*one); });
    strip_->insert(pane);
    panes_.push_back(pane);
    decorate(*pane);
}

void FriendsTab::loadImages() {
    constexpr int kStep = FriendPane::kWidth + kPaneGap2, kAhead = 3;
    const int first = strip_->getScrollPosition() / kStep, seen = strip_->getWidth() / kStep + 1;
    for (int i = std::max(0, first - kAhead); i < std::min(int(panes_.size()), first + seen + kAhead); ++i) {
        panes_[std::size_t(i)]->loadBody();
    }
}

// --- going apart ---

void FriendsTab::askToRemove(FriendPane& pane) {
    const Friend& who = *pane.getFriend();
    Profile::askToRemoveFriend(who.getName(), {this, [this, userid = who.getUserID()] { remove(userid); }});
}

// By number: two friends may have one name. Others whom a search has found stay.
void FriendsTab::remove(int userid) {
    if (!std::erase_if(friends_, [userid](const Ref<Friend>& who) { return who->getUserID() == userid; })) return;
    profile_.removeFriend(userid);
    takeOut([userid](const Friend& who) { return who.getUserID() == userid; });
    if (shown_.empty()) updateFriends(friends_);
}

}  // namespace zantalia
