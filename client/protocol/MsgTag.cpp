#include "client/protocol/MsgTag.h"

#include <algorithm>

namespace zantalia {

namespace {

constexpr int kLastMsgTag = std::max({
#define MSG_TAG(name, value) value,
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
});

// Names by value; none where the table has a gap.
constexpr auto kMsgTagNames = [] {
    std::array<const char*, kLastMsgTag + 1> names{};
    names[1] = "kMinTag";
#define MSG_TAG(name, value) names[value] = #name;
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
    return names;
}();

}  // namespace

MsgTag MsgTag::makeTag(int value) {
    if (value < kMinTag.getValue()) return kInvalidMsgTag;
    return value <= kLastMsgTag && kMsgTagNames[std::size_t(value)] ? MsgTag(value) : MsgTag();
}

const std::vector<MsgTag>& MsgTag::getMessagesToCheck() {
    static const std::vector<MsgTag> all = {
        kInvalidMsgTag,
        kMinTag,
#define MSG_TAG(name, value) name,
#include "client/protocol/MsgTags.def"
#undef MSG_TAG
    };
    return all;
}

std::string MsgTag::toString() const { return !*this ? "null" : "[MsgTag " + std::to_string(getValue()) + "]"; }

std::string MsgTag::toDebugString() const {
    if (*this == kInvalidMsgTag) return "kInvalidMsgTag";
    const char* name = getValue() >= 1 && getValue() <= kLastMsgTag ? kMsgTagNames[std::size_t(getValue())] : nullptr;
    return name ? name : toString();
}

}  // namespace zantalia
