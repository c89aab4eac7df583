#pragma once
#include "client/garden/GameState.h"
#include "client/shopping/SpriteBuyItems.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// What a nest is worth: what its critters sell for, and how often rare ones come.
struct NestStat {
    explicit NestStat(const Item& nest);  // throws when it is none

    double pctRegular, pctBlack, pctWhite, pctMutant;
    int level;
    double salebonus;
    double pctRare() const { return pctBlack + pctWhite + pctMutant; }
};

// Makes a nest a better one: asks, pays, and tells once how it went. Nothing happens when the player says no.
class HelperUpgradeItem : public runtime::Shared {
public:
    using Function = runtime::Callback<void(const ParamsNestUpgrade&)>;

    static void upgradeItem(const Ref<Item>& from, int rank, const Ref<Item>& to, const Function& onDone);
};

// The eggs that can be bought for a nest, and beside them the next better nest. One dialog serves all nests, as long as
// the eggs stay the same.
class DialogNestShop : public SpriteModal {
public:
    using Bought = runtime::Callback<void(const Ref<Item>&)>;
    struct Options {
        runtime::Weak<GameState> rules;
        std::vector<int> eggs;
        int nestRank, nestItem;
        int upgradeItem;         // 0: there is none
        double progress;         // to the next new egg
        std::string nextEggURL;  // none: there is no next one
        FString nextEgg;         // what is said of it
        Bought onEgg;
        HelperUpgradeItem::Function onUpgrade;
    };

    static void shop(const Options& options);
    static void updateNest(int rank, int nestItem, int upgradeItem);
    static void leave();  // for the garden

    explicit DialogNestShop(std::vector<int> eggs);

private:
    void open(const Options& options);
    void fillList();
    void buildNestTitle(const Ref<Item>& nest);
    void showUpgrade(int rank, int nestItem, int upgradeItem);
    void showNextEgg(const Options& options);
    void requestNest(int nestItem);
    void onEggPurchase(EventBuyItemComplete& event);
    void onClickClose();
    void onEscape() override { onClickClose(); }

    static inline Ref<DialogNestShop> dialogSingleton;

    runtime::Weak<GameState> rules_;
    std::vector<int> eggs_;
    Ref<SpriteBuyItems> list_;
    Ref<runtime::Sprite> upgrade_, title_, nextEgg_;
    Bought onEgg_;
    HelperUpgradeItem::Function onUpgrade_;
};

}  // namespace zantalia
