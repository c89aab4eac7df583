#pragma once
#include "client/chat/FriendImageHolder.h"

namespace zantalia {

// A strip of heads on the friends bar.
class FriendGroup : public runtime::Sprite {
public:
    using List = Friend::List;
    FriendGroup(Friends& bar, std::string name);

    virtual void setPlayers(const List& players);
    const List& getPlayers() const { return players_; }
    Friend* getPlayer(int userid) const;
    bool isUserInGroup(int userid) const { return getPlayer(userid); }
    std::vector<int> getPlayerIds() const;
    void remove(int userid);
    // The panes as the list is now. Their owners keep theirs.
    virtual void refresh();
    void swap(FriendImageHolder& one, FriendImageHolder& other);
    FriendImageHolder* getPane(int userid) const;
    const std::vector<Ref<FriendImageHolder>>& getPanes() const { return panes_; }
    int getNumPanes() const { return int(panes_.size()); }
    FriendImageHolder* getPaneAt(int index) const { return panes_.at(index).get(); }
    void updatePanes();
    void closeChatBubbles();
    void close();
    double width() const override;

protected:
    void addLeaveButton(const char* event, const char* tipKey);

    Friends& bar_;
    List players_;
    std::vector<Ref<FriendImageHolder>> panes_;
    Ref<DisplayObject> leave_;  // behind the last pane
};

// Who goes around with the player. Raises "leaveGroup".
class GroupGroup : public FriendGroup {
public:
    explicit GroupGroup(Friends& bar);
};

// Raises "unhide" while the player hides.
class OnlineFriendsGroup : public FriendGroup {
public:
    explicit OnlineFriendsGroup(Friends& bar);
    void setStealthMode(bool fStealth);
    void add(const Ref<Friend>& entry);
    // Somebody who hides, and whispers all the same.
    FriendImageHolder* addStealthyFriend(const Ref<Friend>& entry);
    void refresh() override;

private:
    Ref<DisplayObject> unhide_;  // while he hides
};

// Who helps the player, or whom he helps. Raises "leaveHelp".
class HelpGroup : public FriendGroup {
public:
    explicit HelpGroup(Friends& bar);
    void setHelper(bool fHelper) { fHelper_ = fHelper; }
    bool isHelper() const { return fHelper_; }

private:
    bool fHelper_ = false;
};

}  // namespace zantalia
