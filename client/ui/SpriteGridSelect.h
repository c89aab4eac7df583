#pragma once
#include <functional>

#include "client/core/data_structures/Value.h"
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Colours (0xRRGGBB) or other things to choose from, in a small panel. Raises "selected" when the player picks one, and
// "upsell" for one that is kept for members.
class SpriteGridSelect : public runtime::Sprite {
public:
    using Items = std::vector<Value>;
    using ImageFunction = std::function<Ref<DisplayObject>(const Value&)>;

    SpriteGridSelect(Items items, int ccol, const FString& title, Items itemsPremium = {}, int dxCell = 24,
                     int dyCell = 24, ImageFunction makeImage = nullptr);

    void select(const Value& value);  // without an event
    const Value& getSelected() const { return selected_; }
    Ref<DisplayObject> getSelectedImage() const;  // none while nothing is chosen
    void setItems(Items items);
    void close() { removeFromParent(); }
    // Whether the player may use what is kept for members.
    void setFPremiumAllowed(bool fAllowed);

private:
    void build();
    double addRows(const Items& items, double y, bool fLocked);
    Ref<DisplayObject> image(const Value& value) const;

    Items items_, premium_;
    int columns_, dxCell_, dyCell_;
    FString title_;
    ImageFunction makeImage_;
    Value selected_;
    bool fPremiumAllowed_ = false;
};

}  // namespace zantalia
