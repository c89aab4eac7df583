#pragma once
#include "client/protocol/PlaceMessages.h"
#include "runtime/Ref.h"

namespace zantalia {

constexpr int kMostInGroup = 8;

// Who asks somebody into his group.
RECORD(AskIntoGroup, (int, userid, kTagUser), (int, type, kTagType))

// An invitation to join another player's group where it is, the answer to it, and what came of that.
struct GroupNews : Whereabouts {
    int type = 1;
    bool fElsewhere = false;  // than who reads it
    bool fDone = false;       // he is in the group
    void fields(const auto& field) {
        Whereabouts::fields(field);
        field.ifSet(Tag::kTagType, type, Tag::kTagNew, fElsewhere, Tag::kTagStatus, fDone);
    }
};

RECORD(GroupMembers, (std::vector<AboutUser>, people, kTagPerson, anyTag))

// One that waits for its answer.
struct GroupInvite : runtime::Shared, GroupNews {
    explicit GroupInvite(GroupNews news = {}) : GroupNews(std::move(news)) {}
    GroupNews answer(bool fYes) const {
        return {{.userid = userid, .fJoin = fYes, .room = room, .owner = owner, .details = details}, type};
    }
    std::string senderName;
};

}  // namespace zantalia
