#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The Battle Station, where people duel with moves, has two buttons: to the best dancers, and to the rules, which come
// by themselves on the first visit.
class BattleStation : public RoomAddOn {
protected:
    void onStart() override;
    void onMyEntry() override;

private:
    void onClickHelp();

    Ref<runtime::Sprite> buttons_;
    Ref<SpriteModal> help_;
};

}  // namespace zantalia
