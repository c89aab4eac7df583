#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "client/inventory/list/SpriteItem.h"

namespace zantalia {

class EventTweenItemDeleteFinished : public ItemListEvent<EventTweenItemDeleteFinished> {
public:
    static constexpr char EVENT[] = "event_tween_item_delete_finished";
    explicit EventTweenItemDeleteFinished(Ref<SpriteItem> cell) : ItemListEvent(EVENT), spriteItem(std::move(cell)) {}
    Ref<SpriteItem> spriteItem;
};

// Fades a cell out, which takes no input any more. Lives by itself until it has raised its event.
class TweenerItemDelete : public runtime::EventDispatcher {
public:
    explicit TweenerItemDelete(Ref<SpriteItem> spriteItem) : spriteItem_(std::move(spriteItem)) {}

    void start() {
        self_ = this;
        spriteItem_->setMouseEnabled(false);
        spriteItem_->setMouseChildren(false);
        runtime::make<TweenHelper>(spriteItem_, "alpha", 1, 0, 400)
            ->start(0, false, {this, [this] {
                                   const auto self = std::move(self_);
                                   dispatchEvent(EventTweenItemDeleteFinished(spriteItem_));
                               }});
    }

private:
    Ref<SpriteItem> spriteItem_;
    Ref<TweenerItemDelete> self_;
};

}  // namespace zantalia
