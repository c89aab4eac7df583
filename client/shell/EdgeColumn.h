#pragma once
#include <vector>

#include "runtime/DisplayObject.h"

namespace zantalia {

// What stands at the left edge, over the room: where it was first put, or as near as nothing is pressed. Where there is
// no such place, it is hidden (OverRoom).
struct EdgeColumn {
    static void add(runtime::DisplayObject& column) {
        std::erase_if(all(), [](const EdgeColumn& other) { return !other.column; });
        all().push_back({&column, column.position()});
    }
    static std::vector<EdgeColumn>& all() {
        static auto& columns = *new std::vector<EdgeColumn>;
        return columns;
    }

    runtime::Weak<runtime::DisplayObject> column;
    runtime::Point usual;
};

}  // namespace zantalia
