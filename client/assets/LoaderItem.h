/*
 * Declares a loader that holds on to the item it shows for its whole life and reports success and
 * failure through two optional functions.
 */
#pragma once
#include "client/assets/SADLoader.h"

namespace zantalia {

class Item;

// The picture of one item.
class LoaderItem : public SADLoader {
public:
    using Function = runtime::Callback<void(LoaderItem&)>;

    explicit LoaderItem(Item& itemShown, Function onLoaded = nullptr, Function onError = nullptr,
                        bool fPreview = false);
    ~LoaderItem() override;

    const Ref<Item> item;

private:
    void onLoaded();

    Function loaded_, error_;
};

}  // namespace zantalia
