#pragma once
#include <string>
#include <vector>

#include "client/protocol/Entry.h"

namespace zantalia {

// The kind of a game-server message. MsgTags.def is the table.
class MsgTag : public Entry<MsgTag> {
public:
    using Entry::Entry;

    // What a message is, as its row says.
    enum Mark { Plain = 0, His = 1, SignOfLife = 2, Said = 4 };
    bool is(Mark mark) const;

    static const MsgTag kInvalidMsgTag, kMinTag;
#define MSG_TAG(name, value, marks) static const MsgTag name;
#include "client/protocol/MsgTags.def"
#undef MSG_TAG

    // None when no entry has the value; kInvalidMsgTag below 1.
    static MsgTag makeTag(int value);
    // The whole table: the invalid and the smallest entry, then the kinds by value.
    static const std::vector<MsgTag>& getMessagesToCheck();

    std::string toString() const;
    std::string toDebugString() const;  // its name
};

inline constexpr MsgTag MsgTag::kInvalidMsgTag{-1};
inline constexpr MsgTag MsgTag::kMinTag{1};
#define MSG_TAG(name, value, marks) inline constexpr MsgTag MsgTag::name{value};
#include "client/protocol/MsgTags.def"
#undef MSG_TAG

}  // namespace zantalia
