#pragma once
#include "client/payment/wizard/SpriteOption.h"

namespace zantalia {

// One step of the wizard: a title over a column of tiles, one of which can be chosen.
class SpritePanel : public runtime::Sprite {
public:
    using Function = runtime::Callback<void()>;
    static constexpr int dxWidth = 240, dyHeight = 500;

    SpritePanel(const FString& titleActive, const FString& titleInactive, const Function& onSelection = nullptr);

    bool fActive() const { return fActive_; }
    virtual void setFActive(bool fActive);  // the step that the player is at
    virtual void setFEnabled(bool fEnabled);
    SpriteOption* spriteSelected() const;
    void selectOption(SpriteOption* option);  // none: no longer

protected:
    static constexpr int kTilesTop = 52, kTileLeft = (dxWidth - SpriteOption::dxWidth) / 2, kTileGap = 5;

    void setSpriteOptions(const std::vector<Ref<SpriteOption>>& options);
    const std::vector<Ref<SpriteOption>>& rgspriteOption() const { return options_; }
    virtual void layout();
    double yBelowTiles() const;
    virtual void onSelection() { onSelection_(); }

private:
    void showBackground(bool fFade);
    void showTitle();

    const FString titleActive_, titleInactive_;
    const Function onSelection_;
    bool fActive_ = false;
    Ref<runtime::DisplayObject> background_;
    Ref<LocaleTextField> title_;
    std::vector<Ref<SpriteOption>> options_;
};

}  // namespace zantalia
