#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// Somebody asks somebody else out, and sends a present with it.
struct Meeting {
    static constexpr int LOVE_HOTEL_PLACE_ID = 201;

    int itemid = 0, gems = 0;
    int to = 0, from = 0;
    bool operator==(const Meeting&) const = default;
};

struct MeetingInvite : Meeting {
    enum Action { LOVE_HOTEL_INVITE = 1, LOVE_HOTEL_CANCEL = 2 };
    int action = LOVE_HOTEL_INVITE, placeid = LOVE_HOTEL_PLACE_ID;

    void fields(const auto& field) {
        field(Tag::kDBItemID, itemid, Tag::kDBGems, gems, Tag::kDBTo, to, Tag::kDBFrom, from, Tag::kDBAction, action);
        field(Tag::kDBPlaceID, placeid);
    }
};

// An answer keeps who asked and who was asked, whoever sends it.
struct MeetingReply : Meeting {
    int placeid = LOVE_HOTEL_PLACE_ID;
    bool fAccepted = false;
    std::optional<Kserror> kserror;  // only the server says how it went

    void fields(const auto& field) {
        field(Tag::kDBItemID, itemid, Tag::kDBGems, gems, Tag::kDBTo, to, Tag::kDBFrom, from, Tag::kDBPlaceID, placeid);
        field(Tag::kDBReplied, fAccepted, Tag::kTagStatus, kserror);
    }
};

}  // namespace zantalia
