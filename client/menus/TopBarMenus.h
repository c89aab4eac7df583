#pragma once
#include "client/menus/DropDownMenu.h"
#include "client/model/VeskBoost.h"
#include "runtime/Xml.h"

namespace zantalia {

class Player;
class Shell;

// Settings, help, sound and the way out.
class AccountMenu : public DropDownMenu {
public:
    AccountMenu(bool fSignOut, bool fPlatinumPurchase, const runtime::Xml& helpOptions);
    bool isSoundOn() const;
    void update(const Player& me);

private:
    bool fPlatinumPurchase_;
};

// What the player has, what comes in by itself, and below that how to earn more.
class CoinsMenu : public DropDownMenu {
public:
    static constexpr char kEarn[] = "earn";

    CoinsMenu();
    void update(const Player& me);
    void addHatchlingIncome(int coins);  // more than so far
    void setRezuriIncome(int coins);

private:
    void showIncome(const char* name, const char* text, int coins);

    int hatchlings_ = 0;
};

class LevelMenu : public DropDownMenu {
public:
    LevelMenu();
    void setVeskToLevelUp(int experience, int tokens, bool fHighest);
    void setVeskBoost(const Ref<VeskBoost>& boost);
};

// How to come by gems, from the settings; a row's name is the link to follow. A way that leads nowhere yet is left out.
class GemChoiceMenu : public DropDownMenu {
public:
    explicit GemChoiceMenu(bool fShowFree);
    void update(const Player& me);  // the young don't see all of them
    // The partners' best offer takes the top place where the settings want that.
    void showBestOffer(const std::string& title, int gems);
    static inline void (*onOpened)() = [] {};  // whoever knows offers looks for the best one then
    // The town's own picture, below all rows.
    void showHouseAd(const Ref<runtime::DisplayObject>& ad);

private:
    std::vector<std::string> forGrownUps_;
    Ref<runtime::Sprite> houseAd_;
};

}  // namespace zantalia
