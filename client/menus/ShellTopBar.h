#pragma once
#include "client/menus/DropDownMenu.h"
#include "client/menus/SpriteTopBar.h"
#include "client/menus/TopBarRow.h"
#include "client/model/VeskBoost.h"

namespace zantalia {

class AccountMenu;
class CoinsMenu;
class DialogGetHelp;
class GemChoiceMenu;
class LevelMenu;
class NamedValues;
class NumberButton;
class Shell;

// The top bar of this world: where the player is and can go, who he is, how far he has come and what he has.
class ShellTopBar : public SpriteTopBar {
public:
    ShellTopBar(Shell& shell, ShellMenuParent& menus);
    ~ShellTopBar() override;

    // With the letters that the window of now needs. Place and numbers have to be told again; an open menu stays.
    void fitLetters();
    void setGoButton(const FString& placeName, const std::string& icon = "Nav_Places_Icon2");
    // "coinupdate" and "gemupdate" at "false" keep the number that shows; "hatchlings" adds to the daily income.
    void update(const Ref<NamedValues>& options = nullptr) override;
    // All such news so far, for the bar that takes its place.
    const Ref<NamedValues>& told() const { return told_; }
    void addAlbum();
    // On the row of that name in the profile menu. Gives the number it showed before.
    int updateCount(const std::string& name, int count);
    void setVeskBoost(const Ref<VeskBoost>& boost);
    void setRezuriCoinsPerDay(int coins);
    void onClickHelp();
    void showGemCentral();
    void showCoins();

private:
    void fill(DropDownMenu& menu, const std::vector<TopBarRow>& rows);
    void build();
    void makeMenus();
    void fillMenus();
    void leaveMenus();
    void makeButtons();
    void listen();
    void answerQuestHints();
    std::vector<Ref<DropDownMenu>> menus() const;
    std::vector<Ref<TopBarButton>> buttons() const;
    void onAccount();
    void onClickGems(runtime::Event& event);
    void updateProfileBadge();
    void updateMenus(const Player& me);
    void remember(const NamedValues& options);
    void offerCrew(int crewID);
    void upgrade();
    void onClickHelpPage();
    void openHelpPage();
    void onSendHelp();
    void onAboutLiveHelp();

    Shell& shell_;
    Ref<NamedValues> told_;
    Ref<TopBarButton> mainButton_, gamesButton_, profileButton_, accountButton_, levelButton_;
    Ref<NumberButton> gemsButton_, coinsButton_;
    Ref<DropDownMenu> mainMenu_, profileMenu_, gamesMenu_, saveMenu_;
    Ref<AccountMenu> accountMenu_;
    Ref<GemChoiceMenu> gemsMenu3_;
    Ref<CoinsMenu> coinsMenu_;
    Ref<LevelMenu> levelMenu_;
    Ref<ItemCounter> badge_;
    Ref<DialogGetHelp> helpDialog_;
};

}  // namespace zantalia
