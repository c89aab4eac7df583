#pragma once
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// Who runs out of coins on his first day in the casino world gets some, once.
class SpriteFirstOutOfCoins : public SpriteModal {
public:
    using Function = runtime::Callback<void()>;
    // Every game that finds the player short of coins asks here first; onNotShown is its own dialog.
    static void show(const Function& onNotShown = nullptr, const Function& onShow = nullptr);

    SpriteFirstOutOfCoins(int coin, Function callback);
    void showModal(runtime::Container* dobcParent = nullptr, std::uint32_t colorOverlay = 0, double alphaOverlay = 0.5,
                   int widthModal = -1, int heightModal = -1) override;

private:
    void coverAllButCoins();
    void onContinue();
    void onEscape() override { onContinue(); }

    int coin_;
    Function onContinue_;
    Ref<SpriteButtonText> button_;
};

}  // namespace zantalia
