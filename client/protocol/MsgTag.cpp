#include "client/protocol/MsgTag.h"

#include <algorithm>

namespace zantalia {

namespace {

constexpr int kLastMsgTag = std::max({
#define MSG_TAG(name, value, marks) value,
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
});

struct Row {
    const char* name = nullptr;
    int marks = MsgTag::Plain;
};

// By value; without a name where the table has a gap.
constexpr auto kRows = [] {
    using enum MsgTag::Mark;
    constexpr int Free = Plain;  // tools/tags finds those that somebody has taken
    std::array<Row, kLastMsgTag + 1> rows{};
    rows[1].name = "kMinTag";
#define MSG_TAG(name, value, marks) rows[value] = {#name, marks};
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
    return rows;
}();

Row rowOf(int value) { return value >= 1 && value <= kLastMsgTag ? kRows[std::size_t(value)] : Row(); }

}  // namespace

MsgTag MsgTag::makeTag(int value) {
    if (value < kMinTag.getValue()) return kInvalidMsgTag;
    return rowOf(value).name ? MsgTag(value) : MsgTag();
}

bool MsgTag::is(Mark mark) const { return (rowOf(getValue()).marks & mark) != 0; }

const std::vector<MsgTag>& MsgTag::getMessagesToCheck() {
    static const std::vector<MsgTag> all = {
        kInvalidMsgTag,
        kMinTag,
#define MSG_TAG(name, value, marks) name,
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
    };
    return all;
}

std::string MsgTag::toString() const { return !*this ? "null" : "[MsgTag " + std::to_string(getValue()) + "]"; }

std::string MsgTag::toDebugString() const {
    if (*this == kInvalidMsgTag) return "kInvalidMsgTag";
    const char* name = rowOf(getValue()).name;
    return name ? name : toString();
}

}  // namespace zantalia
