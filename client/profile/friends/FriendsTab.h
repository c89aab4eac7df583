#pragma once
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/friends/FriendPane.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class Profile;

// Everybody's friends, or the members of a crew, in a row; and a search for people by name.
class FriendsTab : public SpriteProfileContent {
public:
    explicit FriendsTab(Profile& profile);

    // Somebody's friends or members; or what a search has found, which stays until the list comes again.
    void updateFriends(Friend::List friends, bool fFriends = true, bool tempUpdate = false);
    std::string getFindText() const { return find_->text(); }

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    bool fResizeable() const override { return false; }
    std::vector<TabItem> getTabMap() override;
    bool fUsesSubNav() const override { return true; }
    ProfileSubnav::Items getSubNavMap() override;
    void handleSubNavClick(EventSubnavClick& event) override;

protected:
    virtual void load();
    void lookAgain();
    virtual void compare(const Friend::List& now);                  // who belongs to them by now
    bool takeOut(const std::function<bool(const Friend&)>& fGone);  // of the row; false when there was none
    virtual void decorate(FriendPane&) {}
    virtual const char* wordsForNobody() const;
    // The ways to bring friends here, in place of the row; none closes them.
    void showReferral(const Ref<runtime::Sprite>& ways);

    Profile& profile_;
    std::vector<Ref<FriendPane>> panes_;

private:
    void inviteFriends(bool fInvite);
    void buildSearch();
    void search();
    void showNobody();
    void addPane(const Ref<Friend>& who);
    bool fShows(const Friend::List& friends) const;
    void placePanes();
    void loadImages();
    void askToRemove(FriendPane& pane);
    void remove(int userid);

    Friend::List friends_, shown_;
    Ref<ScrollableTabPane> strip_;
    Ref<runtime::Sprite> referral_;
    Ref<runtime::Sprite> search_;
    Ref<LocaleTextField> find_;
    bool fHint_ = true;  // stands in it
    Ref<SpriteButtonText> findButton_;
    StaysTrue true_{*this, {this, &FriendsTab::lookAgain}};
};

}  // namespace zantalia
