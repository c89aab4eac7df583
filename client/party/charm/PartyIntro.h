#pragma once
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

class SpriteModal;

// The charm hall, where everybody's first charm party is: the bouncer tells how it goes. A second time there is none.
class PartyIntro : public RoomAddOn {
protected:
    void onReveal() override;
    void onMyExit() override;

private:
    Ref<SpriteModal> lesson_;
};

}  // namespace zantalia
