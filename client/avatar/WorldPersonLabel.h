#pragma once
#include "client/model/Player.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The name below somebody's feet, with the marks he has earned.
class WorldPersonLabel : public runtime::Sprite {
public:
    static constexpr double kTop = 5, kBottom = 24;  // below toes and shadow

    WorldPersonLabel(Ref<Player> player, bool fMe, bool fNPC);

    void refresh(const Ref<Player>& player, const std::string& name = {});
    void showHelperIcon(bool fVisible);
    void showBetAccuracy(bool fVisible);

private:
    void build();

    Ref<Player> player_;
    std::string name_;  // in place of the player's own
    bool fMe_, fNPC_;
    bool fHelper_ = false, fBetAccuracy_ = false;
};

}  // namespace zantalia
