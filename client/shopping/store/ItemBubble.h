#pragma once
#include "client/model/Item.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

struct LoadedFile;

// A thing as large as it can be; furniture from all its sides.
class SpriteItemInBubble : public runtime::Sprite {
public:
    SpriteItemInBubble(const Ref<Item>& item, int size);
    ~SpriteItemInBubble() override;
    void turn(int by);
    const Item& item() const { return *item_; }

private:
    void onDescription(const LoadedFile& file);
    void show(const std::string& url);
    void sway();  // what is enchanted never hangs still

    const Ref<Item> item_;
    const int size_;
    std::vector<std::string> sides_;
    int side_ = 1;  // as its picture shows it
    Ref<DisplayObject> picture_;
};

// Where a store shows what nobody can wear. The arrows turn it, on the screen and on the keyboard.
class ItemBubble : public runtime::Sprite {
public:
    ItemBubble(runtime::Point center, int size);
    void setArrows(const Ref<DisplayObject>& left, const Ref<DisplayObject>& right);
    void showArrows();                   // if there is something to turn
    void setNote(const FString& words);  // until there is something to see
    void showItem(const Ref<Item>& item);
    void rotate(int by);
    static bool itemSupportsRotation(const Item& item);

private:
    void setListening(bool fListen);
    void onKey(runtime::KeyboardEvent& event);

    const runtime::Point center_;
    const int size_;
    Ref<SpriteItemInBubble> shown_;
    std::vector<Ref<DisplayObject>> arrows_;
    Ref<DisplayObject> note_;
};

// With an arrow to the "Left" or "Right": turns what the bubble shows, or a figure.
Ref<SpriteButton> makeSpinButton(const std::string& side, Btncontrol::Function onClick);

}  // namespace zantalia
