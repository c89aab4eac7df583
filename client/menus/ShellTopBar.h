#pragma once
#include "client/menus/DropDownMenu.h"
#include "client/menus/SpriteTopBar.h"
#include "client/model/VeskBoost.h"

namespace zantalia {

class DialogGetHelp;
class GamesMenu2;
class Shell;

// The top bar of this world: where the player is and can go, who he is, how far he has come and what he has.
class ShellTopBar : public SpriteTopBar {
public:
    ShellTopBar(Shell& shell, ShellMenuParent& menus);
    ~ShellTopBar() override;

    void setGoButton(const FString& placeName);
    void update() override;
    void addAlbum();
    // On the row of that name in the profile menu. Gives the number it showed before.
    int updateCount(const std::string& name, int count);
    void setVeskBoost(const Ref<VeskBoost>& boost);
    void setRezuriCoinsPerDay(int coins);
    void onClickHelp();
    void showGemCentral();
    // Panels of games.
    void showZantaliaExclusives();
    void showDazmoraGames();
    void showSlotmachines();

private:
    struct Row;
    void fill(DropDownMenu& menu, const std::vector<Row>& rows);
    void answerQuestHints();
    Ref<TopBarButton> addButton(double width, const char* icon, const Ref<DropDownMenu>& menu);
    void onMain();
    void onProfile();
    void onAccount();
    void onGames();
    void showGames(const Ref<GamesMenu2>& panel);
    void onGems();
    void updateProfileBadge();
    void updateSound();
    void openDialog(const std::string& type);
    void onClickHelpPage();
    void onSendHelp();
    void onAboutLiveHelp();

    Shell& _shell;
    Ref<TopBarButton> _mainButton, _gamesButton, _profileButton, _accountButton, _gemsButton, _coinsButton,
        _levelButton;
    Ref<DropDownMenu> _mainMenu, _profileMenu, _accountMenu, _gemsMenu, _coinsMenu, _levelMenu, _gamesMenu;
    Ref<GamesMenu2> gamesPanel_;
    Ref<ItemCounter> badge_;
    Ref<DialogGetHelp> _helpDialog;
};

}  // namespace zantalia
