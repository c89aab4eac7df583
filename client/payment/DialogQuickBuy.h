#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

class QuickBuyInfo;

// For who has too few gems and keeps a card: some more in one step.
class DialogQuickBuy : public DialogMessageBox {
    struct OnlyOne {};

public:
    // Only for who has a card, by QuickBuyInfo.
    static void show();
    void close() override;

    explicit DialogQuickBuy(OnlyOne);

private:
    void load();
    void onModule(const Ref<runtime::DisplayObject>& module);

    Ref<QuickBuyInfo> card_;
    Ref<runtime::Sprite> sprite_ = runtime::make<runtime::Sprite>();
    Ref<runtime::DisplayObject> spriteQuickBuy_;
    Ref<LoadWaiter> waiter_;
};

}  // namespace zantalia
