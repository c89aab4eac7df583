#pragma once
#include "client/inventory/SpriteSimpleItemList.h"
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class ClothingManager;
class LocaleTextField;
class Person;
class Player;
class SpriteButton;
class SpriteButtonText;
class SpriteOutfitSlots;

// Beside one's own things: what one wears, outfits that are kept, and a way to take all off. Raises EventClickItem for
// a garment in the list.
class SpriteOutfits : public SpriteProfileContent {
public:
    SpriteOutfits(int width, int height, Player& player, const Ref<ClothingManager>& clothes, const Ref<Person>& person,
                  bool fProfileLook = false);
    ~SpriteOutfits() override;

    // All that he has, and what runs out on him; none empties it.
    void updateWearing(const ItemList* list, const Item::List& running = {});

private:
    enum Tab { Wearing, Outfits };
    void addTab(Tab tab, const char* key, int x);
    void show(Tab tab);
    void takeAllOff();

    Ref<ClothingManager> clothes_;
    Ref<SpriteSimpleItemList> wearing_;
    Ref<SpriteOutfitSlots> slots_;
    Ref<runtime::DisplayObject> active_;
    Ref<runtime::DisplayObject> buttons_[2], labels_[2];
};

}  // namespace zantalia
