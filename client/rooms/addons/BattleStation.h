#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

class WorldEvent;

// The Battle Station, where people duel with moves, has two buttons: to the best dancers, and to the rules, which come
// by themselves on the first visit.
class BattleStation : public RoomAddOn {
protected:
    void onStart() override;
    void onMyEntry() override;

private:
    void onClickHelp();
    void onCard(WorldEvent& event);

    Ref<runtime::Sprite> buttons_;
    Ref<SpriteModal> help_;
    int cardOf_ = 0;  // whose card is open
};

}  // namespace zantalia
