#include "client/protocol/Tag.h"

namespace zantalia {

namespace {

struct TagRow {
    std::string_view name;
    int value;
};

constexpr TagRow kTagRows[] = {
    {"kInvalidTag", -1},
    {"kMinTag", 1},
#define TAG(name, value) {#name, value},
#include "client/protocol/Tags.def"
#undef TAG
};

}  // namespace

constinit const std::array<bool, 1024> Tag::declared_ = [] {
    std::array<bool, 1024> declared{};
    for (const TagRow& row : kTagRows) {
        if (row.value > 0) declared[std::size_t(row.value)] = true;
    }
    return declared;
}();

Tag Tag::makeTagFromName(std::string_view name) {
    static const std::unordered_map<std::string_view, int> values = [] {
        std::unordered_map<std::string_view, int> map;
        for (const TagRow& row : kTagRows) map.emplace(row.name, row.value);
        return map;
    }();
    auto found = values.find(name);
    return found == values.end() ? Tag() : Tag(found->second);
}

std::string Tag::toString() const { return !*this ? "null" : "[Tag " + std::to_string(getValue()) + "]"; }

std::string Tag::toDebugString() const {
    static const std::unordered_map<int, std::string_view> names = [] {
        std::unordered_map<int, std::string_view> map;
        for (const TagRow& row : kTagRows) map[row.value] = row.name;
        return map;
    }();
    auto found = names.find(getValue());
    return found == names.end() ? toString() : std::string(found->second);
}

}  // namespace zantalia
