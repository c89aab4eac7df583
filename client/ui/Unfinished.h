#pragma once
#include <string>

#include "runtime/Callback.h"

namespace runtime {
class DisplayObject;
class TextField;
}  // namespace runtime

namespace zantalia {

// What the player has typed or chosen, and neither sent nor thrown away. It outlives the page or window in which he
// wrote, and the program: whoever is sent out of the room meanwhile, asked to save himself, or called on a phone that
// then ends what lies in the background, finds it there when he comes back.
class Unfinished {
public:
    // `what` says which text it is, and about whom, as "comment 1002". One without letters is finished.
    static void keep(const std::string& what, const std::string& text);
    static std::string read(const std::string& what);
    static std::string take(const std::string& what);
    // The same for whoever calls `keep` in the end: until then it lies there still, whatever ends the program.
    static std::string goOn(const std::string& what);
    // `keep` is called every few seconds, when the page leaves the screen, and when the program goes to the background or
    // ends.
    static void watch(runtime::DisplayObject& page, const runtime::Callback<void()>& keep);
    // The box begins with what was left in it, and keeps what differs from its usual text. Whoever sends or throws away
    // what it says empties it.
    static void goOnIn(runtime::TextField& box, const std::string& what);
};

}  // namespace zantalia
