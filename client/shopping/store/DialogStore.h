#pragma once
#include "client/shopping/store/SpriteStore.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

class SpriteAvatar;

// A store in a window, wherever the player is: its shelves, and beside them his figure, or whoever gets the present.
class DialogStore : public SpriteModal, public StoreHost {
public:
    DialogStore(const StoreSettings& store, Ref<Player> playerGiftTo);

private:
    void buildFigure();
    void placeFigure();
    void turn(int by);
    void showTree();

    ItemBubble* itemBubble() override { return fWorn_ ? nullptr : bubble_.get(); }
    void rotatePlayer(double angle) override;
    void showSet(const Item& set) override;
    void hideSet();
    void onTreeChanged(const CategoryDef& tree) override;
    void leaveStore() override;
    void onEscape() override { leaveStore(); }

    const StoreSettings store_;
    const Ref<Player> player_, receiver_;
    Ref<Sprite> preview_;
    Ref<SpriteAvatar> avatar_;
    Ref<ItemBubble> bubble_;
    Ref<Outft> outft_;
    Ref<SpriteStore> window_;
    Ref<SpriteButton> reset_;
    std::vector<Ref<SpriteButton>> arrows_;
    Ref<Sprite> set_;    // whose clothes are still loading
    bool fWorn_ = true;  // what is on the shelves now
};

// The store with more presents of that kind, for him.
void showGiftStore(const Kgift& kgift, Player& playerTo, const Callback<void(const Ref<Item>&)>& sent);

}  // namespace zantalia
