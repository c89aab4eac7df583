#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/shopping/store/SpriteStore.h"

namespace zantalia {

class SpriteButtonText;
class WorldEvent;

// A store that one walks into: its window lies over the left of the room, and the player himself tries things on,
// behind a screen, until he shows the others. What nobody wears hangs in a bubble.
class Store2 : public RoomAddOn, public StoreHost {
protected:
    void onStart() override;
    void onMyEntry() override;
    void onMyExit() override;

private:
    StoreSettings readSettings() const;
    void buildBubble();
    void buildScreen();
    void raiseScreen();
    void undress();
    void wearOwn();
    void showOutfit();

    ItemBubble* itemBubble() override { return bubble_.get(); }
    void rotatePlayer(double angle) override;
    void onChangingClothes() override;
    void onOwnClothes() override;
    void onCharacterChanged(WorldEvent& event);
    void onDesnrChanged(int iddesigner) override;
    void leaveStore() override {}

    Ref<Outft> outft_;
    Ref<runtime::Clip> ground_;  // one for each designer
    Ref<SpriteStore> window_;
    Ref<ItemBubble> bubble_;
    Ref<runtime::Clip> screen_;
    Ref<SpriteButtonText> show_, reset_;
    bool fScreenUp_ = false, fOwnClothes_ = false;
};

}  // namespace zantalia
