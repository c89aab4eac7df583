#pragma once
#include <array>
#include <string>
#include <string_view>

#include "client/protocol/Entry.h"

namespace zantalia {

// What a field or child body of a message stands for. Tags.def is the table.
class Tag : public Entry<Tag> {
public:
    using Entry::Entry;

    static const Tag kInvalidTag, kMinTag;
#define TAG(name, value) static const Tag name;
#include "client/protocol/Tags.def"
#undef TAG

    // None when no entry has the value; kInvalidTag below 1.
    static Tag makeTag(int value) {
        if (value < 1) return Tag(-1);
        return std::size_t(value) < declared_.size() && declared_[std::size_t(value)] ? Tag(value) : Tag();
    }
    // Exactly as in the table, capitals too: places and links name tags. None for any other text.
    static Tag makeTagFromName(std::string_view name);

    std::string toString() const;
    std::string toDebugString() const;  // its name

private:
    static const std::array<bool, 1024> declared_;
};

inline constexpr Tag Tag::kInvalidTag{-1};
inline constexpr Tag Tag::kMinTag{1};
#define TAG(name, value) inline constexpr Tag Tag::name{value};
#include "client/protocol/Tags.def"
#undef TAG

}  // namespace zantalia
