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

    DialogVisualPurchaseConformation(const Ref<Item>& item, const FString& stTitle, const Price& price,
                                     Answer functionOnComplete);

    // How many stars its luck is worth: 1 to 5.
    static int starrate(int gems, bool fFoodBox);

private:
    void showPicture(LoaderItem& picture);
    void addWords();
    void addPrice(const Price& price);
    void answer(bool fYes);

    const Ref<Item> item_;
    Answer complete_;
    Ref<LoaderItem> picture_;
};

}  // namespace zantalia
