#pragma once
#include "client/condo/CondoDrawer.h"
#include "client/core/tweening/ValueTween.h"
#include "client/ui/Npath.h"

namespace zantalia {

class EventDeleteItem;
class EventTryOnTakeOff;
class Item;
class SpriteInventory2;
class SpriteNav;

// The drawer at the left edge of a home: all furniture by category. What its owner chooses there, the home places,
// takes away or sells.
class SpriteCondoInventory : public CondoDrawer {
public:
    // The saved arrangements beside the furniture, if homes have any.
    using Arrangements = Ref<runtime::DisplayObject> (*)(Condo& condo, int width, int height);
    static inline Arrangements arrangements = nullptr;

    SpriteCondoInventory();

    void setPlayer(Player& owner) override;
    void addOutfits(Condo& condo) override;
    void setItems(const std::vector<Ref<FurnitureItem>>& items) override { rgitem_ = items; }
    void setItemStatus(const FurnitureItem& item, const std::string& status) override;
    bool isForSale(const FurnitureItem& item) const override;
    void updateWearingIndicators() override;
    void askAnew() override;
    void navigateToNew() override;
    void open() override;
    void close(bool fAnimate = true) override;
    bool isOpen() const { return parent() != nullptr; }
    void destroy() override;

private:
    Ref<FurnitureItem> getFurnitureItemFromItem(const Item& item) const;
    Ref<Item> listed(const FurnitureItem& item) const;
    void onNavigation(EventNpathNav& event);
    void onTryOnTakeOff(EventTryOnTakeOff& event);
    void slide(double from, double to);
    void onSlid(double x);
    double leftEdge() const;  // of the stage
    void takeInput(bool fTake);

    std::vector<Ref<FurnitureItem>> rgitem_;
    Ref<SpriteNav> bar_;
    Ref<Npe> root_;
    Ref<SpriteInventory2> inventory_;
    Ref<runtime::DisplayObject> arrangements_;
    Ref<ValueTween> sliding_;
};

}  // namespace zantalia
