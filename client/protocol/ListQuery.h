#pragma once
#include <optional>
#include <vector>

#include "client/protocol/Fields.h"

namespace zantalia {

struct ValuesEnum {
    enum Sort { kUnsorted, kByRating, kByValue };
    enum Test { kEqual = 1, kNotEqual, kLessThan, kLessThanOrEqual, kGreaterThan, kGreaterThanOrEqual };
};

// A part of a long list, sorted, of those only that pass all tests. The reply holds the positions from `start` on.
struct ListQuery {
    struct Test {
        int field = 0;  // the number of a tag
        int value = 0;
        int test = ValuesEnum::kEqual;

        void fields(const auto& field_) { field_(Tag::kTagName, field, Tag::kTagValue, value, Tag::kTagTest, test); }
    };
    struct Filter {
        std::vector<Test> tests;
        void fields(const auto& field) { field(Tag::kTagFields, tests); }
    };

    Filter filter;
    int source = 1;
    int start = 0, size = 0;
    std::optional<int> sort;
    bool fSortDown = true;

    // What they compare that field with; none when they don't.
    std::optional<int> valueOf(Tag tag) const {
        for (const Test& one : filter.tests) {
            if (one.field == tag.getValue()) return one.value;
        }
        return std::nullopt;
    }

    void fields(const auto& field) {
        field(Tag::kTagFilter, filter, Tag::kTagSource, source, Tag::kTagStart, start, Tag::kTagSize, size);
        field(Tag::kTagSort, sort, Tag::kTagSortDown, fSortDown);
    }
};

}  // namespace zantalia
