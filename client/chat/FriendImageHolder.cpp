#include "client/chat/FriendImageHolder.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/chat/DialogGroupInvite.h"
#include "client/chat/Friends.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Player.h"
#include "client/shell/Shell.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/ToolTip.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

FriendImageHolder::FriendImageHolder(Friends& bar, Ref<Friend> entry)
    : bar_(bar),
      friend_(std::move(entry)),
      bubble_(bar.bubbleOf(friend_->getUserID())),
      tip_(make<ToolTip>(stage2d())) {
    setButtonMode(true);
    setName(friend_->getName());
    // Fingers may come down anywhere in the pane, and have wider ones.
    const double beside = (bar.spacing() - bar.imageWidth()) / 2;
    DrawUtils::fillRect(graphics(), -beside, -8, bar.spacing(), bar.imageHeight() + 8, 0, 0);
    head_ = addChild(make<RoundHead>(bar.imageWidth() / 2 + std::min(beside / 2, 4.0)));
    head_->setPosition(bar.imageWidth() / 2, bar.imageHeight() / 2 - 5);
    setMouseChildren(false);
    setFriend(friend_);
    listen("click", this, &FriendImageHolder::onTap);
    listen("rollOver", this, &FriendImageHolder::showTip);
    bubble_->setName("bubble");
    for (const char* answer : {"button:yes", "button:no"}) {
        bubble_->listen(answer, this, &FriendImageHolder::onAnswer);
    }
    for (const char* change : {ChatBubble::DRAW_BUBBLE, ChatBubble::HIDE_BUBBLE}) {
        bubble_->listen(change, this, [this] {
            placeBubble();
            markCrewInvite();
        });
    }
    bubble_->listen(ChatBubble::HIDE_BUBBLE, this, [this] {
        bubble_->removeFromParent();
        bar_.letNextSpeak();
    });
    if (crewInvite()) watchCrewInvite();  // he has asked when he stood elsewhere on the bar
    markCrewInvite();
}

FriendImageHolder::~FriendImageHolder() {
    if (!fClosed_) bubble_->removeFromParent();
}

void FriendImageHolder::setFriend(Ref<Friend> entry) {
    friend_ = std::move(entry);
    head_->show(RoundHead::urlOf(*friend_));
    head_->setOnline(friend_->isOnline());
}

void FriendImageHolder::setCardOpen(bool fOpen) {
    fCardOpen_ = fOpen;
    head_->setRing(fOpen ? Colors::Gold : Colors::VioletLight);
}

// Where his card or his bubble stands, that says who he is.
void FriendImageHolder::showTip() {
    if (fCardOpen_ || isChatOpen()) return;
    const Point top = SpriteStage2d::mapCoordToGlobal(this, {bar_.imageWidth() / 2, 0});
    tip_->show(this, top.x, top.y, FS(friend_->getName()), ToolTip::kAlignBotCenter);
}

void FriendImageHolder::hideTip() { tip_->hide(); }

// --- what he says ---

bool FriendImageHolder::isChatOpen() const { return bubble_->parent() && bubble_->visible(); }

void FriendImageHolder::receivedWhisperChat(const std::string& chat, bool fInView, bool) {
    std::string line = friend_->getName() + ":\n" + chat;
    if (groupInvite_) {
        bubble_->queueWhisperChat(line);  // it comes once he has answered that
        if (isChatOpen()) return;
    } else if (fInView) {
        bubble_->show(line, false, ChatBubble::kChatTypeWhisper);
    } else {
        bubble_->queueWhisperChat(line);
        mark("FriendNotice_Whisper");
    }
    showBubble(fInView);
}

void FriendImageHolder::receivedGroupRequest(const Ref<GroupInvite>& invite, bool fInView) {
    groupInvite_ = invite;
    OpenQuestions::add(OpenQuestions::Group, invite->userid, {this, [this] {
                                                                  if (std::exchange(groupInvite_, nullptr))
                                                                      closeQuestion();
                                                              }});
    DialogGroupInvite::ask(*bubble_, DialogGroupInvite::questionOf(*invite, friend_->getName()).toHtml(),
                           {this, [this] { answer(false); }});
    if (!fInView) mark("FriendNotice_Group");
    showBubble(fInView);
}

void FriendImageHolder::receivedCrewInvite(bool fInView) {
    watchCrewInvite();
    if (groupInvite_) return;  // it can wait
    askAboutCrew();
    showBubble(fInView);
    markCrewInvite();
}

CrewInvite* FriendImageHolder::crewInviteFrom(int userid) {
    const Shell* shell = ShellSingleton::shell();
    return shell ? shell->getCrewInviteManager().waitingFrom(userid) : nullptr;
}

void FriendImageHolder::watchCrewInvite() {
    OpenQuestions::add(OpenQuestions::Crew, getUserID(), {this, [this] {
                                                              if (!groupInvite_) closeQuestion();
                                                          }});
}

void FriendImageHolder::askAboutCrew() {
    const CrewInvite* invite = crewInvite();
    if (!invite) return;
    DialogGroupInvite::ask(*bubble_, LS("shell.crew.invite", friend_->getName(), invite->crewName).toHtml(),
                           {this, &FriendImageHolder::askWhetherToWait});
}

// He says neither yes nor no. As long as the invitation waits, its sender has a mark, and a tap there asks again.
void FriendImageHolder::askWhetherToWait() {
    const CrewInvite* invite = crewInvite();
    if (!invite) return;
    make<DialogCrewInvite>(
        invite->crewID, invite->crewName, friend_->getName(),
        DialogCrewInvite::Function(this,
                                   [this](DialogCrewInvite::Answer answer) {
                                       CrewInvite* asked = crewInvite();
                                       if (asked) asked->fPutAway = answer != DialogCrewInvite::kSave;
                                       markCrewInvite();
                                   }))
        ->showModal();
}

void FriendImageHolder::onTap() {
    if (!crewInvite() || hasChat()) return bar_.onPaneTap(*this);
    askAboutCrew();
    showBubble(true);
}

void FriendImageHolder::onAnswer(Event& event) { answer(event.type() == "button:yes"); }

void FriendImageHolder::answer(bool fYes) {
    if (auto invite = std::exchange(groupInvite_, nullptr)) return bar_.answerGroupInvite(invite, fYes);
    const CrewInvite* invite = crewInvite();
    if (invite) bar_.onCrewAnswer(CrewInvite(*invite), fYes);
    markCrewInvite();
}

void FriendImageHolder::closeQuestion() {
    bubble_->closeSystem();
    markCrewInvite();
}

void FriendImageHolder::dismissChat() {
    bubble_->removeQueuedChat();
    bubble_->hide(false);
    markCrewInvite();
}

void FriendImageHolder::closeRead(bool fInWindow) {
    bubble_->closeRead(fInWindow);
    if (!hasChat()) markCrewInvite();
}

// --- his bubble ---

void FriendImageHolder::mark(const char* art) {
    if (mark_) mark_->removeFromParent();
    mark_.reset();
    if (!art) return;
    mark_ = addChild(ArtLibrary::create(art));
    mark_->setPosition(bar_.imageWidth() / 2, -2);
}

void FriendImageHolder::markCrewInvite() {
    const bool fAsks = crewInvite();
    mark(fAsks && !isChatOpen() ? "FriendNotice_Crew" : nullptr);
    // Only his question may have kept him here.
    if (std::exchange(fAsks_, fAsks) && !fAsks) Delayer::nextFrame({&bar_, &Friends::updateFriends});
}

void FriendImageHolder::showBubble(bool fInView) {
    if (fInView) {
        mark(nullptr);  // else the bubble would make way for it
        if (!isChatOpen()) bar_.bubbles().addChildAt(bubble_, 0);
        if (!bubble_->visible()) bubble_->showNextQueuedChat();
        placeBubble();
        LastTap::opened(*bubble_);  // with her next line, too: whoever is about to tap "Reply" hasn't read it
    } else {
        bubble_->setVisible(false);  // once it comes into view it is drawn with this line, too
        bubble_->removeFromParent();
    }
    bar_.bringForward(getUserID());
}

void FriendImageHolder::placeBubble() {
    bubble_->setScale(ChatBubble::readableScale());
    bubble_->standOver(*this, {bar_.imageWidth() / 2, -2});
}

void FriendImageHolder::updateX() {
    const bool fInView = bar_.isFriendInView(*this);
    if (bubble_->parent() && !fInView) {
        bubble_->removeFromParent();
        if (hasChat()) mark("FriendNotice_Whisper");
    } else if (!bubble_->parent() && fInView && hasChat()) {
        showBubble(true);
    }
    placeBubble();
}

void FriendImageHolder::close() {
    fClosed_ = true;
    bubble_->closeSystem();
    const std::string waits = isChatOpen() ? "" : bubble_->unreadWhispers();
    isChatOpen() && hasChat() ? bar_.leaveUnread(getUserID(), bubble_) : bubble_->removeFromParent();
    if (!waits.empty()) bar_.whisperFromElsewhere(getUserID(), friend_->getName(), waits);
    removeFromParent();
    if (groupInvite_) DialogGroupInvite::askFromElsewhere(std::exchange(groupInvite_, nullptr));
}

}  // namespace zantalia
