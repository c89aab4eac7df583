#pragma once
#include "client/core/localization/LString.h"
#include "client/model/Item.h"
#include "client/prizes/LevelItem.h"
#include "runtime/Sprite.h"

namespace zantalia {

inline constexpr runtime::Point kMiddleOfBurst{315, 232};  // as it is drawn: that of the prizes' frame

// Rays and stars that burst once and then hang in the air.
void addBurst(runtime::Sprite& dialog, runtime::Point middle = kMiddleOfBurst, double scale = 1);

// What a new level has brought. It takes itself away.
class LevelUpDialog : public runtime::Sprite {
public:
    LevelUpDialog();

    // `everLocked`: the features that the player once lacked. Only those count as new.
    void show(int width, int height, const Player& player, int coins, const Item::List& items, Long everLocked);
    void hide() { removeFromParent(); }

private:
    std::vector<const LevelItem*> opened(int level, const Player& player) const;
    void addTitle(int level, bool fAlone);
    void addButtons(const Player& player);
    void share();
    void layoutPanels(const std::vector<Ref<runtime::Sprite>>& panels);

    Long everLocked_;
};

}  // namespace zantalia
