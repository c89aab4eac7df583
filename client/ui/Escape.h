#pragma once
#include <vector>

namespace runtime {
class DisplayObject;
class Stage;
}  // namespace runtime

namespace zantalia {

// Escape closes one thing: whatever lies uppermost on the screen and listens for "escape". Nothing below hears the key.
// So a window, list or drawer of any class needs that listener, and no other order of what is open:
//
//     listen("escape", this, &CondoMap::close);
//
// What has no way out still listens, and does nothing.
class Escape {
public:
    static void watch(runtime::Stage& stage);
    static std::vector<runtime::DisplayObject*> open(const runtime::Stage& stage);  // the uppermost first
};

}  // namespace zantalia
