/*
 * Carries a player's request to whoever listens: the event type says what is asked, and the two
 * fields say whom or which invitation it concerns.
 */
#pragma once
#include "client/model/GroupInvite.h"
#include "runtime/Event.h"

namespace zantalia {

using runtime::Ref;

// What the player asks for on the friends bar or the chat bar.
class ShellFriendEvent : public runtime::Event {
public:
    static constexpr char SHOW_MINI_PROFILE[] = "showMiniProfile", LEAVE_GROUP[] = "leaveGroup",
                          JOIN_GROUP[] = "joinGroup", NOT_JOIN_GROUP[] = "notjoinGroup",
                          SAVE_CHARACTER[] = "saveCharacter", UNHIDE[] = "unhide", LEAVE_HELP[] = "leaveHelp",
                          REFRESH[] = "refresh";

    // Both details may be left out, so a listener can meet userid 0 or a null invite.
    explicit ShellFriendEvent(runtime::EventType type, int userid = 0, Ref<GroupInvite> groupInvite = nullptr)
        : Event(type), userID_(userid), groupInvite_(std::move(groupInvite)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ShellFriendEvent>(*this); }

    int userID_;
    // A clone refers to the same invite, not to a copy of it.
    Ref<GroupInvite> groupInvite_;
};

}  // namespace zantalia
