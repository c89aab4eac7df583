#include "client/protocol/MsgTag.h"

#include <algorithm>
#include <map>
#include <stdexcept>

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

// Of the features' own kinds.
auto& ownNames() {
    static auto& all = *new std::map<int, std::string>;
    return all;
}

std::string nameOf(int value) {
    if (value > kLastMsgTag) {
        const auto own = ownNames().find(value);
        return own == ownNames().end() ? "" : own->second;
    }
    const char* name = value >= 1 ? kMsgTagNames[std::size_t(value)] : nullptr;
    return name ? name : "";
}

}  // namespace

// A number that follows from the name, above the table's and as large as a message can say.
MsgTag MsgTag::named(const std::string& name) {
    constexpr unsigned kFirst = 1024, kLast = 32767;
    unsigned number = 0;
    for (const char c : name) number = number * 31 + static_cast<unsigned char>(c);
    const int value = int(kFirst + number % (kLast - kFirst + 1));
    if (ownNames().emplace(value, name).first->second != name) throw std::logic_error(name + " needs another name");
    return MsgTag(value);
}

MsgTag MsgTag::makeTag(int value) {
    if (value < kMinTag.getValue()) return kInvalidMsgTag;
    if (value > kLastMsgTag) return ownNames().contains(value) ? MsgTag(value) : MsgTag();
    return kMsgTagNames[std::size_t(value)] ? MsgTag(value) : MsgTag();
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

std::string MsgTag::toString() const {
    return !*this ? "null" : "[MsgTag " + std::to_string(getValue()) + "]";
}

std::string MsgTag::toDebugString() const {
    if (*this == kInvalidMsgTag) return "kInvalidMsgTag";
    const std::string name = nameOf(getValue());
    return name.empty() ? toString() : name;
}

}  // namespace zantalia
