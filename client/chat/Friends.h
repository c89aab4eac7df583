#pragma once
#include <array>

#include "client/chat/FriendGroup.h"
#include "client/core/tweening/ValueTween.h"
#include "runtime/Timer.h"

namespace zantalia {

class MiniProfile;

// The friends bar: who helps, who goes along, who is online. Their whispers and invitations show on their heads. Raises
// ShellFriendEvent, and the live-help event "finish".
class Friends : public runtime::Sprite {
public:
    enum Mode { kModeNormal, kModeGuest, kModeStealth };

    Friends(double width, double height, int buttonPlacement = 0, double scale = 0.5);
    ~Friends() override;

    // --- what the shell tells ---
    void update();  // the player's record changed
    void setGuest(bool fGuest);
    void setStealthMode(bool fStealth);
    bool isStealthMode() const { return mode_ == kModeStealth; }
    void updateFriends();
    void updateGroup();
    void updateFriendDetails(const Player& player);

    // These are true when the bar shows it.
    bool whisperChat(int userid, const std::string& chat, bool fHelp);
    // The whisper of somebody who stands nowhere; it shows until it is read.
    void whisperFromElsewhere(int userid, const std::string& name, const std::string& chat);
    bool groupRequest(const Ref<GroupInvite>& invite);
    bool crewInvite(const CrewInvite& invite);
    // Scrolled away, he trades places with somebody who has nothing to say.
    bool makeFriendVisible(int userid);

    void addHelpPlayer(Player& player, bool fHelper);
    void removeHelp(int userid);
    void onLeaveHelp();
    bool isHelping(int userid) const { return help_->isUserInGroup(userid); }

    // --- cards and bubbles ---
    void setMiniProfile(const Ref<MiniProfile>& card);
    MiniProfile* getMiniProfile() const { return card_.get(); }
    Friend* getSelectedFriend() const { return selected_.get(); }
    void setMinY(double y);
    double getMinY() const { return minY_; }
    void dismissChatBubble(int userid);
    void hideNotificationBubbleForChatModule(int userid);
    void hasAnswered(int userid, bool fInWindow);  // whoever shows on the bar, also in his group
    void closeAllChatBubbles();
    void showBubbles(bool fShow);  // or a window has their place
    bool hasChat() const;

    // --- questions ---
    Friend* getFriend(int userid, bool fIncludeOffline = false) const;
    bool isFriend(int userid) const;
    bool isFriendOnline(int userid) const;
    bool hasOnlineFriends() const { return !online_.empty(); }
    bool isInGroup(int userid) const { return group_->isUserInGroup(userid); }
    std::vector<int> getGroupIds() const { return group_->getPlayerIds(); }
    FriendGroup* getGroupForPlayer(int userid) const;
    FriendImageHolder* getPaneForUser(int userid) const;
    bool isFriendInView(const FriendImageHolder& pane) const;
    bool isOpen() const { return stage(); }

    void refresh();
    void fitLetters();  // as large as the window of now needs them
    void close();
    void enable(bool fOn) { setMouseChildren(fOn); }
    double width() const override { return width_; }
    double height() const override { return height_; }
    void setWidth(double width) override;
    double widthOfAll() const;  // that it would need to show everybody

    // --- for its strips and panes ---
    double imageWidth() const { return imageWidth_; }
    double imageHeight() const { return imageHeight_; }
    double spacing() const { return spacing_; }
    Container& bubbles() const { return *bubbles_; }  // over the bar
    Ref<ChatBubble> bubbleOf(int userid) const;       // a new one, or what he has said before his head came
    void leaveUnread(int userid, const Ref<ChatBubble>& bubble);
    void bringForward(int userid);  // once the others' words are read
    void letNextSpeak();            // a place on the bar may be free for somebody who has spoken out of view
    void onPaneTap(FriendImageHolder& pane);
    void answerGroupInvite(const Ref<GroupInvite>& invite, bool fAccept);
    runtime::Callback<void(const CrewInvite& invite, bool fAccept)> onCrewAnswer;

private:
    enum Direction { Left = -1, Right = 1 };
    std::array<FriendGroup*, 3> strips() const { return {group_.get(), onlineStrip_.get(), help_.get()}; }
    void leave(const std::string& what, const runtime::Callback<void()>& leaves);
    void layout();
    void updateArrows();
    double besideImage() const { return (spacing_ - imageWidth_) / 2; }
    bool allScroll() const;
    bool hidesAlone() const;
    double windowWidth() const;
    double lastOffset() const;
    double offset() const;
    void setOffset(double offset);
    Ref<DisplayObject> makeArrow(Direction direction);
    void scroll(Direction direction);
    void scrollTo(double target);
    void scrollTo(const FriendImageHolder& pane);
    void hold(Direction direction);
    void placeCard();
    ChatBubble* unreadOf(int userid) const;
    bool isAllRead(const ChatBubble& but) const;  // what shows over the bar
    void showNextWhoWaits();

    double width_, height_, imageWidth_, imageHeight_, spacing_;
    int visibleCount_ = 0;
    Mode mode_ = kModeNormal;
    Friend::List online_;
    Ref<GroupGroup> group_;
    Ref<OnlineFriendsGroup> onlineStrip_;
    Ref<HelpGroup> help_;
    Ref<runtime::Sprite> window_, bubbles_;
    Ref<DisplayObject> leftArrow_, rightArrow_;
    Ref<ValueTween> scroll_;
    double scrollEnd_ = 0;
    bool fScrolling_ = false;
    Ref<runtime::Timer> holdTimer_, nextTimer_;
    Direction held_ = Right;
    runtime::Weak<MiniProfile> card_;
    Ref<Friend> selected_;
    double minY_ = 0;
    double readSince_ = 0;  // what is in front of the others
};

}  // namespace zantalia
