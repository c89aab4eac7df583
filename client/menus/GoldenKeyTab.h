#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/core/tweening/ValueTween.h"
#include "client/menus/ActionPanels.h"
#include "client/menus/SpriteActionBar.h"

namespace zantalia {

using runtime::DisplayObject;

// The key that the player has found, on a tab of its own. In the key's dungeon it can be thrown at a chest.
class GoldenKeyTab : public runtime::Shared {
public:
    GoldenKeyTab(Ref<SpriteActionBar> tabs, Ref<ThrowWindow> throwing)
        : tabs_(std::move(tabs)), throw_(std::move(throwing)) {}

    // As the key is now. A picture of it that is on the screen flies to the tab.
    void update(std::optional<Date> serverTime, const Ref<DisplayObject>& picture = nullptr);
    void remove();
    int getID() const { return id_; }  // 0: there is none

private:
    void onTab();
    void fly(const Ref<DisplayObject>& picture);

    Ref<SpriteActionBar> tabs_;
    Ref<ThrowWindow> throw_;
    Ref<ActionItem> item_;
    Ref<ValueTween> flight_;
    Ref<Cancellable> ripens_;  // the key opens nothing before
    int id_ = 0;
    bool fUsable_ = false;
};

}  // namespace zantalia
