#pragma once

namespace zantalia {

// A few words at the top of the screen while the connection is lost and being made anew. The world stays in sight.
class ConnectionNotice {
public:
    static void show();
    static void hide();
};

}  // namespace zantalia
