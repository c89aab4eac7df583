#include "client/chat/FriendGroup.h"

#include <algorithm>
#include <utility>

#include "client/chat/Friends.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/core/localization/LString.h"
#include "client/ui/ShellButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

FriendGroup::FriendGroup(Friends& bar, std::string name) : bar_(bar) {
    setName(std::move(name));
    setMouseEnabled(false);
}

void FriendGroup::setPlayers(const List& players) {
    players_ = players;
    refresh();
}

Friend* FriendGroup::getPlayer(int userid) const {
    auto found = std::ranges::find_if(players_, [=](const auto& entry) { return entry->getUserID() == userid; });
    return found == players_.end() ? nullptr : found->get();
}

std::vector<int> FriendGroup::getPlayerIds() const {
    std::vector<int> ids;
    for (const Ref<Friend>& entry : players_) ids.push_back(entry->getUserID());
    return ids;
}

void FriendGroup::remove(int userid) {
    std::erase_if(players_, [=](const auto& entry) { return entry->getUserID() == userid; });
    refresh();
}

FriendImageHolder* FriendGroup::getPane(int userid) const {
    auto found = std::ranges::find_if(panes_, [=](const auto& pane) { return pane->getUserID() == userid; });
    return found == panes_.end() ? nullptr : found->get();
}

void FriendGroup::refresh() {
    std::vector<Ref<FriendImageHolder>> panes;
    for (const Ref<Friend>& entry : players_) {
        Ref<FriendImageHolder> pane(getPane(entry->getUserID()));
        if (pane) {
            pane->setFriend(entry);
        } else {
            pane = make<FriendImageHolder>(bar_, entry);
        }
        panes.push_back(pane);
    }
    for (const Ref<FriendImageHolder>& pane : panes_) {
        if (std::ranges::find(panes, pane) == panes.end()) pane->close();
    }
    panes_ = std::move(panes);
    double x = 0;
    for (const Ref<FriendImageHolder>& pane : panes_) {
        pane->setPosition(x, 0);
        addChild(pane);
        x += bar_.spacing();
    }
    if (!leave_) return;
    leave_->setVisible(!panes_.empty());
    // On phones heads are far apart, and the arrow that scrolls them would cover the key.
    leave_->setPosition(x - (bar_.spacing() - bar_.imageWidth()) / 3, 4);
}

void FriendGroup::swap(FriendImageHolder& one, FriendImageHolder& other) {
    auto place = [&](const FriendImageHolder& pane) {
        return std::ranges::find_if(players_, [&](const auto& entry) { return entry == pane.getFriend(); });
    };
    std::iter_swap(place(one), place(other));
    refresh();
}

void FriendGroup::addLeaveButton(const char* event, const char* tipKey) {
    leave_ = addChild(ShellButtonUtils::makeGroupBreakButton());
    leave_->setVisible(false);
    leave_->listen("click", this, [this, event] { dispatchEvent(ShellFriendEvent(event)); });
    ToolTip::addTooltipToObject(leave_.get(), LString(tipKey), ToolTip::kAlignBotCenter);
}

double FriendGroup::width() const {
    return panes_.empty() ? 0 : double(panes_.size()) * bar_.spacing() + (leave_ ? 26 : 0);
}

void FriendGroup::updatePanes() {
    for (const Ref<FriendImageHolder>& pane : panes_) pane->updateX();
}

void FriendGroup::closeChatBubbles() {
    for (const Ref<FriendImageHolder>& pane : panes_) pane->dismissChat();
}

void FriendGroup::close() {
    players_.clear();
    refresh();
}

// --- kinds ---

GroupGroup::GroupGroup(Friends& bar) : FriendGroup(bar, "group") {
    addLeaveButton(ShellFriendEvent::LEAVE_GROUP, "shell.friends.leavegroup");
}

HelpGroup::HelpGroup(Friends& bar) : FriendGroup(bar, "help") {
    addLeaveButton(ShellFriendEvent::LEAVE_HELP, "shell.friends.leavehelp");
}

OnlineFriendsGroup::OnlineFriendsGroup(Friends& bar) : FriendGroup(bar, "onlineFriends") {}

// Whoever hides keeps his list, and sees only the way back.
void OnlineFriendsGroup::setStealthMode(bool fStealth) {
    if (unhide_) std::exchange(unhide_, nullptr)->removeFromParent();
    if (fStealth) {
        unhide_ = make<SpriteButtonText>(
            Kbutton::Small(), LS(TextHelper::isOnPhone() ? "shell.friends.unhide.phone" : "shell.friends.unhide"),
            Btncontrol::Function(this, [this] { dispatchEvent(ShellFriendEvent(ShellFriendEvent::UNHIDE)); }));
    }
    refresh();
}

void OnlineFriendsGroup::refresh() {
    FriendGroup::refresh();
    for (const Ref<FriendImageHolder>& pane : panes_) pane->setVisible(!unhide_);
    if (!unhide_) return;
    unhide_->setPosition(0, 2);
    addChild(unhide_);
}

void OnlineFriendsGroup::add(const Ref<Friend>& entry) {
    if (isUserInGroup(entry->getUserID())) return;
    players_.push_back(entry);
    refresh();
}

FriendImageHolder* OnlineFriendsGroup::addStealthyFriend(const Ref<Friend>& entry) {
    add(entry);
    return getPane(entry->getUserID());
}

}  // namespace zantalia
