#pragma once
#include "client/garden/GameState.h"
#include "client/shopping/DialogBuyItemsBase.h"

namespace zantalia {

class SpriteBuyItems;

// The nests that the player may buy at his level, and how many his garden has room for.
class DialogBuyNest : public DialogBase2 {
public:
    static constexpr int kWidth = 465, kHeight = 484;
    using Bought = runtime::Callback<void(const Ref<Item>&)>;

    DialogBuyNest(Player& player, const std::vector<int>& nests, Bought onBought, const Ref<GameState>& gameState);
    void close() override;

private:
    void showCapacity(const Ref<GameState>& gameState);
    void onNest(EventBuyItemComplete& event);

    Bought onBought_;
    bool boughtSomething_ = false;
};

// Offers room for more nests.
class DialogBuyNestCapacity : public DialogBuyItemsBase {
public:
    explicit DialogBuyNestCapacity(const Ref<GameState>& gameState);

private:
    void onBuyItemComplete(EventBuyItemComplete& event) override;

    Ref<GameState> gameState_;
};

}  // namespace zantalia
