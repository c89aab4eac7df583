#pragma once
#include "client/assets/LoaderItem.h"
#include "client/model/Kcurrency.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// The last question before something is bought: the thing, large, and a button that says what it costs.
class DialogVisualPurchaseConformation : public DialogBase2 {
public:
    using Answer = runtime::Callback<void(bool fYes)>;
    struct Price {
        const Kcurrency& kcurrency;
        int amount, before;  // the second is struck out when it was more
    };

    // A charm: how much luck it brings, and what comes with it today.
    struct Charm {
        bool fIsCharmTotem = false, f2for1Charm = false;
        int coinJackpotBonus = 0;
    };

    DialogVisualPurchaseConformation(const Ref<Item>& item, const FString& title, const Price& price,
                                     const Charm& charm, Answer onComplete);

private:
    void showPicture(LoaderItem& picture);
    void addWords(const Charm& charm);
    void addPrice(const Price& price, const Charm& charm);
    void addExtras(double right, double middle, const Charm& charm);
    void addCashBack();
    void answer(bool fYes);

    const Ref<Item> item_;
    Answer complete_;
    Ref<LoaderItem> picture_;
};

}  // namespace zantalia
