#pragma once

namespace zantalia {

// A few words at the top of the screen while the connection is lost and being made anew. The world stays in sight.
class ConnectionNotice {
public:
    static void show();
    static void hide();
    // What the player has just done needs the connection: the words say so for a moment, however often he tries.
    static void refuse();
    // Back again: what he did last didn't arrive.
    static void tellUnheard(bool fCertain);
};

}  // namespace zantalia
