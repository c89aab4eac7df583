#pragma once
#include <vector>

#include "client/world/WorldClientInterface.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A shaft with a platform and its gear under everybody who rides. It moves nobody: it follows them. The player's own
// platform stays in the shaft.
class Lift : public runtime::Sprite {
public:
    explicit Lift(Ref<WorldClientInterface> world);

    void start(int userid, bool fUp);  // in place of an earlier ride
    void stop(int userid);
    bool isRiding(int userid) const;
    void rest(bool fUp);  // the player's own, when nobody moves it
    void end();

private:
    struct Rider {
        int userid;
        Ref<DisplayObject> platform, gear;
    };
    Rider make(int userid);
    static void place(const Rider& rider, double y);
    void follow();

    Ref<WorldClientInterface> world_;
    Ref<runtime::Sprite> gears_;
    Rider mine_;
    std::vector<Rider> riders_;
};

}  // namespace zantalia
