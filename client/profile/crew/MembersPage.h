#pragma once
#include "client/model/CrewRanks.h"
#include "client/profile/friends/FriendsTab.h"

namespace zantalia {

struct ParamsEnsureFriendList;

// Who belongs to a crew, each with his rank. What the viewer may do there depends on his own. "crew.invite" leads to
// the part where he asks his friends to join.
class MembersPage : public FriendsTab {
public:
    explicit MembersPage(Profile& profile);

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    std::vector<TabItem> getTabMap() override;
    bool fUsesSubNav() const override { return false; }

private:
    bool fMine() const { return userRank_ > 0; }  // the viewer belongs to this crew
    bool fMay(const char* right) const { return fMine() && ranks_->getBooleanProperty(userRank_, right); }
    void load() override;
    void onRanks(ParamsCrewRanks* all);
    void onOwnRank(ParamsCrewRanks* mine);
    void showTabs();
    void compare(const Friend::List& members) override;
    void decorate(FriendPane& pane) override;
    const char* wordsForNobody() const override;
    void addInvitation(FriendPane& pane);
    void showInvitation(bool fInvite);
    void showFriends(ParamsEnsureFriendList& members);
    void turn();  // to the friends who may be invited, and back
    void inviteByMail();
    void manageRanks();
    void writeToAll();
    void writeTo(int members);

    Ref<CrewRanks> ranks_;
    int userRank_ = 0;
    bool fInvite_ = false;
    Ref<SpriteButtonText> manage_, write_, invite_, mail_;
};

}  // namespace zantalia
