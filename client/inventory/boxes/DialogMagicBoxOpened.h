#pragma once
#include "client/assets/LoaderItem.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Shows what came out of a box.
class DialogMagicBoxOpened : public DialogBase2 {
public:
    DialogMagicBoxOpened(const Ref<Item>& item, const FString& title, bool fShowReturnMessage);

private:
    void onLoaded(LoaderItem& picture);

    Ref<LoaderItem> picture_;
    Ref<runtime::Sprite> words_;
};

}  // namespace zantalia
