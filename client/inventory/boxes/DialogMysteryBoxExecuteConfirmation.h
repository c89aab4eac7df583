#pragma once
#include "client/assets/LoaderItem.h"
#include "client/inventory/list/ItemListEvents.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Clip.h"

namespace zantalia {

class Player;
struct ParamsGetItemInfo;

// A box that was just bought shall be opened.
class EventMysteryBoxOpened : public OneItemEvent<EventMysteryBoxOpened> {
public:
    static constexpr char EVENT[] = "box_opened";
    using OneItemEvent::OneItemEvent;
};

// A mystery box on its stage: it opens with a burst, and what the server says was inside stands there.
class DialogMysteryBoxExecuteConfirmation : public DialogBase2 {
public:
    using Confirmed = runtime::Callback<void(const Ref<Item>&)>;
    DialogMysteryBoxExecuteConfirmation(Ref<Item> item, Confirmed onDialogExecuteConfirmation);

    void onOpenBox();
    // What was inside. The close function is called when it shows.
    void addItem(const Ref<Item>& itemMysteryBox, int itemid, runtime::Callback<void()> onClose,
                 const Ref<Player>& player);

    Ref<Item> itemBox;

private:
    void showBox();
    void onReward(ParamsGetItemInfo* info);
    void showReward(LoaderItem& picture);
    Layr::List makeButtons();
    void buyAnother();

    Confirmed confirmed_;
    runtime::Callback<void()> onClose_;
    Ref<Player> player_;
    Ref<Item> itemMysteryBoxReward_;
    Ref<runtime::Clip> reveal_;
    Ref<LoaderItem> picture_;
    Ref<runtime::Sprite> below_;  // the name and the button of a box that is still shut
};

}  // namespace zantalia
