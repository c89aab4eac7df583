#pragma once
#include "client/assets/ImageLoadHelper.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/model/ActionItem.h"
#include "runtime/Sprite.h"

namespace zantalia {

// An item of the action bar to tap or to drag, with how many there are or from which level on.
class ActionButton : public runtime::Sprite {
public:
    ActionButton(Ref<ActionItem> item, double size);

    const Ref<ActionItem>& getActionItem() const { return item_; }
    int getItemID() const { return item_->getItemID(); }
    Ref<ActionButton> clone(double size) const { return runtime::make<ActionButton>(item_, size); }
    void enable(bool fOn);  // off: pale, and nothing happens
    void updateCount();
    static bool isLocked(const ActionItem& item);  // the player's level is too low
    double width() const override { return size_; }
    double height() const override { return size_; }

private:
    void onPicture();

    Ref<ActionItem> item_;
    double size_;
    Ref<DisplayObject> tile_;
    Ref<ImageLoadHelper> loader_;
    Ref<LocaleTextField> count_;
    bool fEnabled_ = true;
};

}  // namespace zantalia
