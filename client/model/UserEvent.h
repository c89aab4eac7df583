#pragma once
#include "client/protocol/Fields.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// A party or a talk that a player gives, as its own page tells it.
struct UserEvent {
    struct Answer {
        std::string text;
        bool operator==(const Answer&) const = default;
        void fields(const auto& field) { field(Tag::kDBText, text); }
    };

    bool fInviteCrew = false, fInviteFriends = false, fResidentOnly = false;
    int placeid = 0, useridOwner = 0, levelMin = 0, levelMax = 0, eventtype = 0;
    std::int64_t dateStart = 0;
    std::string title, description;
    std::vector<Answer> rgstAnswer;

    void fields(const auto& field) {
        field(Tag::kDBCrew, fInviteCrew, Tag::kDBFriends, fInviteFriends, Tag::kDBResident, fResidentOnly);
        field(Tag::kDBPlaceID, placeid, Tag::kDBOwnerID, useridOwner, Tag::kDBMinimumLevel, levelMin);
        field(Tag::kDBMaxLevel, levelMax, Tag::kDBType, eventtype, Tag::kDBStart, dateStart, Tag::kDBTitle, title);
        field(Tag::kDBDescription, description, Tag::kDBAnswer, rgstAnswer);
    }
};

struct UserEventReply {
    int action = 0;
    Kserror kserror = Kserror::Success;
    Long eventid;
    std::optional<UserEvent> event;
    void fields(const auto& field) {
        field(Tag::kTagAction, action, Tag::kTagStatus, kserror, Tag::kDBEventID, eventid, Tag::kDBUserEvents, event);
    }
};
using SretvalUserEventManage = SretvalOf<UserEventReply>;

class SreqUserEventManage : public SreqFor<SretvalUserEventManage> {
public:
    enum Action { kAdd = 1, kEdit, kDelete, kDetails };
    SreqUserEventManage(Long eventid, Action action)
        : SreqFor(MsgTag::kTagMessageUserEventManage, Ksocket::Info,
                  action == kDelete ? Repeat::UntilSent : repeatIf(action == kDetails)) {
        write(UserEventManage(eventid, int(action)));
    }
};

}  // namespace zantalia
