#pragma once
#include "client/account/center/Acsetting.h"

namespace zantalia {

class Player;

// The sign beside the player's name: the present one, and a button that sells another.
class AcsettingActionNameIcon : public AcsettingAction {
public:
    explicit AcsettingActionNameIcon(Ref<Player> player);

private:
    void buildIcon();
    void onClick();

    const Ref<Player> player_;
    Ref<runtime::DisplayObject> icon_;
};

}  // namespace zantalia
