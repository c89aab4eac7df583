#pragma once
#include <vector>

#include "client/menus/NavMenu.h"
#include "client/quests/IQuestHintDisplay.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

class Game;

// All games that can be played: some for tonight, the most popular of each category, and page after page of a category.
// Raises "select".
class GamesMenu : public NavMenu, public IQuestHintDisplay {
public:
    static constexpr int kIconWidth = 50, kIconHeight = 50, kColumnWidth = 160, kMaxRows = 8, kMaxCols = 5,
                         kHeaderHeight = 50, kDefaultWidth = 980, kDefaultHeight = 580;
    static constexpr int kNewGames = 9;  // the category of those that came last

    explicit GamesMenu(double width = kDefaultWidth, double height = kDefaultHeight);

    // The first page of a category, or of the new games; without topPage the next one of the list that shows.
    void gotoCategory(int category, bool topPage = true);
    void selectGame(const Game& game);
    const Game* getSelectedGame() const { return selectedGame_; }

    void showSubmenu(const std::string& submenu) override;
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;
    // Whether there is any game to show.
    static bool fHasGames();

private:
    using List = std::vector<Game*>;
    void createTopLevelMenu();
    void createNewGames();
    int createGameMenu(int category, const List& games, const FString& title, double x, double y = 0, int maxCols = 1,
                       bool isTopMenu = false);
    void addCell(const Game& game, double x, double y);
    double addPagingButton(const char* name, int category, double x, double y);
    void goBack();
    void scrollTo(double y);
    void setTop(double y);
    double top() const { return menu_->scrollRect()->y; }
    double pageHeight() const { return background_->height() - 58; }

    Ref<runtime::Sprite> menu_, newGames_;
    Ref<ToolTip> tip_;
    Ref<ValueTween> scrolling_;
    std::vector<int> menuPage_;  // of each page below the top: the last game that found no room, -1 for none
    std::size_t pageIndex_ = 0;
    const Game* selectedGame_ = nullptr;
};

}  // namespace zantalia
