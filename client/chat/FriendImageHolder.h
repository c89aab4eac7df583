#pragma once
#include "client/chat/ChatBubble.h"
#include "client/model/Friend.h"
#include "client/model/GroupInvite.h"
#include "client/shellui/CrewInviteManager.h"

namespace zantalia {

class Friends;
class RoundHead;
class ToolTip;

// One person on the friends bar: his head, and over it what he whispers or asks.
class FriendImageHolder : public runtime::Sprite {
public:
    FriendImageHolder(Friends& bar, Ref<Friend> entry);
    ~FriendImageHolder() override;

    const Ref<Friend>& getFriend() const { return friend_; }
    void setFriend(Ref<Friend> entry);
    int getUserID() const { return friend_->getUserID(); }

    ChatBubble& bubble() const { return *bubble_; }
    bool isChatOpen() const;  // its bubble shows
    bool hasChat() const { return bubble_->hasQueuedChat(); }
    // Out of view, a mark says that there is something; the bubble shows once he is scrolled in.
    void receivedWhisperChat(const std::string& chat, bool fInView, bool fHelp);
    void receivedGroupRequest(const Ref<GroupInvite>& invite, bool fInView);
    void receivedCrewInvite(bool fInView);
    static CrewInvite* crewInviteFrom(int userid);  // until he has answered
    void dismissChat();
    void closeRead(bool fInWindow);
    void hideNotificationBubble() { closeRead(true); }
    void setCardOpen(bool fOpen);
    void hideTip();

    void updateX();  // the pane moved: its bubble follows
    void moveX(double) { updateX(); }
    // What he has said stands there until it is read, or until he is back.
    void close();

private:
    void showTip();
    void showBubble(bool fInView);
    void placeBubble();
    void onAnswer(runtime::Event& event);
    void answer(bool fYes);
    void closeQuestion();
    CrewInvite* crewInvite() const { return crewInviteFrom(getUserID()); }
    void watchCrewInvite();
    void onTap();
    void askAboutCrew();
    void askWhetherToWait();
    void mark(const char* art);
    void markCrewInvite();

    Friends& bar_;
    Ref<Friend> friend_;
    Ref<RoundHead> head_;
    Ref<ChatBubble> bubble_;
    Ref<DisplayObject> mark_;
    Ref<ToolTip> tip_;
    Ref<GroupInvite> groupInvite_;
    bool fCardOpen_ = false, fClosed_ = false, fAsks_ = false;
};

}  // namespace zantalia
