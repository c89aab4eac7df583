#pragma once
#include "runtime/Event.h"

namespace zantalia {

// What the player wants of the one whose card he looks at.
class MiniProfileEvent : public runtime::Event {
public:
    static constexpr char STEVENT_BLOCK_PLAYER[] = "blockPlayer", STEVENT_VIEW_PROFILE[] = "viewProfile",
                          STEVENT_WHISPER_CHAT[] = "whisperChat", STEVENT_GROUP[] = "group",
                          STEVENT_DANCE_OFF[] = "danceOff", STEVENT_GIFT[] = "gift", STEVENT_LOCATE[] = "locate",
                          STEVENT_GOTO[] = "goto", STEVENT_CREW[] = "crew", STEVENT_FRIEND[] = "friend";

    MiniProfileEvent(runtime::EventType type, int userid, int groupType = 0)
        : Event(type), userID(userid), groupType(groupType) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<MiniProfileEvent>(*this); }

    const int userID, groupType;
};

}  // namespace zantalia
