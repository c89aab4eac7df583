#include "client/menus/GamesMenu.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/model/Game.h"
#include "client/model/GameMessages.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/GameMenuResources.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRowHeight = 58, kContentX = 188, kContentY = 58, kContentLeft = 32;
static constexpr std::size_t kMostNewGames = 100, kMostFeatured = 3;
static constexpr double kMenusRest = 2000;  // after a choice
static constexpr int kPagingWidth = 50;

static bool shouldIncludeOnMenu(const Game& game) {
    if (game.shouldExcludeFromMenu() || !game.fCanBePlayed()) return false;
    const Place* place = Places::getPlace(game.getName());
    if (place && place->excludeFromMenu()) return false;  // nor does the map offer it
    if (game.isFuture() && !ShellSettings::isFutureOn()) return false;
    return !game.hasExternalLink() || ShellSettings::getInstance()->externalLinksEnabled();
}

static std::vector<Game*> shown(std::vector<Game*> games) {
    std::erase_if(games, [](const Game* game) { return !shouldIncludeOnMenu(*game); });
    return games;
}

static FString titleOf(int category) {
    return category == GamesMenu::kNewGames
               ? LS("shell.game.new")
               : LS(std::string("shell.game.") + Games::getCategoryName(category));
}

bool GamesMenu::fHasGames() {
    for (int category = 0; category < Games::kCategories; ++category) {
        if (!shown(Game::getGamesByCategory(category)).empty()) return true;
    }
    return false;
}

// In the lower corner, where only long lists reach.
static Ref<DisplayObject> makeGround(double width, double height) {
    constexpr double kEdge = 3;
    auto fair = ArtLibrary::create("GamesMenu_Fair");
    fair->setTouchable(false);
    fair->setPosition(width - fair->width() - kEdge, height - fair->height() - kEdge);
    return fair;
}

GamesMenu::GamesMenu(double width, double height)
    : NavMenu(width, height, Background::NavMenu, Align::Center),
      menu_(addChild(make<Sprite>())),
      tip_(make<ToolTip>(this, 200)) {
    setName("gamesMenu");
    addChildAt(makeGround(width, height), childIndex(menu_.get()));
    menu_->setPosition(kContentX - kContentLeft, kContentY);
    setTop(0);
    createTopLevelMenu();
    addTitleBar(FS(ShellSettings::getDisplayName()), LS("shell.game.title"));
}

void GamesMenu::createTopLevelMenu() {
    createNewGames();
    double x = 0;
    for (int category = 0; category < Games::kCategories; ++category) {
        List games = shown(Game::getGamesByCategory(category));
        std::erase_if(games, [](const Game* game) { return game->isFeatured(); });
        if (games.empty()) continue;
        std::ranges::sort(games, [](const Game* a, const Game* b) { return Game::comparePopularity(*a, *b) < 0; });
        createGameMenu(category, games, titleOf(category), x, 0, 1, true);
        x += kColumnWidth;
    }
}

// --- games ---

void GamesMenu::createNewGames() {
    constexpr double kPanelWidth = 145, kPanelHeight = 520, kCellWidth = 128, kFirstCell = 38, kFoot = 40, kGap = 12;
    newGames_ = addChild(make<Sprite>());
    newGames_->setPosition(15, 50);
    auto draw = [panel = newGames_.get()](double alpha) {
        panel->graphics().clear();
        DrawUtils::fillRoundRect(panel->graphics(), 0, 0, kPanelWidth, kPanelHeight, Colors::White, 12, alpha);
    };
    draw(0.08);
    newGames_->listen("rollOver", this, [=] { draw(0.14); });
    newGames_->listen("rollOut", this, [=] { draw(0.08); });
    auto label = [](double size, const char* font, std::uint32_t color, const FString& text) {
        return TextHelper::buildCenteredLabel(TextHelper::setFormat(size, font, color), text, kCellWidth);
    };
    newGames_->addChild(label(16, Klocalefont::BOLD, Colors::Gold, LS("shell.game.newgames")))->setPosition(8, 12);
    List games = shown(Game::getFeaturedGames());
    if (games.size() > kMostFeatured) games.resize(kMostFeatured);
    std::vector<Ref<Sprite>> cells;
    double height = 0;
    for (const Game* game : games) {
        constexpr double kPicture = 60;
        auto cell = cells.emplace_back(make<Sprite>());
        cell->setName(game->getName());
        cell->addChild(GameMenuResources::getIcon(*game, kPicture))->setX((kCellWidth - kPicture) / 2);
        auto name = cell->addChild(
            label(TextHelper::legible(13), Klocalefont::BOLD, Colors::Cream, FS(game->getDisplayName())));
        name->setY(kPicture);
        auto words =
            cell->addChild(label(TextHelper::legible(11), Klocalefont::NORMAL, Colors::Lilac, game->getDescription()));
        words->setY(name->y() + name->height());
        height += cell->height() + kGap;
        cell->setMouseChildren(false);
        cell->setButtonMode(true);
        TouchButtonHelper::addClickAndHighlight(cell.get(), {this, [this, game] { selectGame(*game); }});
    }
    // The letters of phones leave no room for what is said of them.
    const bool fWords = kFirstCell + height <= kPanelHeight - kFoot;
    double y = kFirstCell;
    for (const Ref<Sprite>& cell : cells) {
        if (!fWords) cell->removeChildAt(cell->numChildren() - 1);
        newGames_->addChild(cell)->setPosition(8, y);
        y += cell->height() + kGap;
    }
    auto more = make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.more"), Btncontrol::Function(this, [this] { gotoCategory(kNewGames); }));
    more->setName("more9");
    more->setPosition((kPanelWidth - more->width()) / 2, kPanelHeight - kFoot);
    newGames_->addChild(more);
}

int GamesMenu::createGameMenu(int category, const List& games, const FString& title, double x, double y, int maxCols,
                              bool isTopMenu) {
    constexpr double kTitleWidth = 150, kAir = 4, kMost = kTitleWidth - kPagingWidth - kAir;
    constexpr double kFirstRow = 42, kSmallest = 12;
    auto heading = TextHelper::buildDialogText(title, TextHelper::setFormat(16, Klocalefont::BOLD, Colors::White));
    TextHelper::shrinkToWidth(*heading, kMost, kSmallest);
    if (heading->width() > kMost) heading = TextHelper::buildDialogText(title, heading->textFormat(), {}, 1, kMost);
    heading->setPosition(x - 20, y);
    menu_->addChild(heading);
    int left = int(games.size()) - 1;
    for (int column = 0; column < maxCols; ++column) {
        for (int row = 0; row < kMaxRows && left >= 0; ++row, --left) {
            addCell(*games[left], x - 20 + column * kColumnWidth, y + kFirstRow + row * kRowHeight);
        }
    }
    double buttonX = heading->x() + heading->width() + 6;
    if (!isTopMenu) buttonX = addPagingButton("back", category, buttonX, y);
    if (left >= 0 || isTopMenu) addPagingButton("more", category, buttonX, y);
    return left;
}

void GamesMenu::addCell(const Game& game, double x, double y) {
    constexpr double kCellWidth = 150;
    auto cell = menu_->addChild(make<Sprite>());
    cell->setName(game.getName());
    cell->setPosition(x, y);
    cell->setButtonMode(true);
    cell->setMouseChildren(false);
    DrawUtils::fillRect(cell->graphics(), 0, 0, kCellWidth, kIconHeight, Colors::White, 0);
    cell->addChild(GameMenuResources::getIcon(game, kIconWidth));
    if (game.isNew()) cell->addChild(ArtLibrary::create("IconNew"))->setPosition(-8, -6);
    auto name = make<LocaleTextField>();
    name->setDefaultTextFormat(TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::White));
    name->setMultiline(true);
    name->setWordWrap(true);
    name->setWidth(kCellWidth - 52);
    name->setText(FS(game.getDisplayName()));
    name->setAutoSize(TextField::AutoSize::Left);
    name->setKeepWordsWhole(true);
    TextHelper::shrinkToHeightByChangingFont(*name, int(kRowHeight), 1);
    name->setPosition(52, (kIconHeight - name->height()) / 2);
    cell->addChild(name);
    cell->listen("rollOver", this, [this, &game, cell = cell.get()](MouseEvent& event) {
        if (event.buttonDown()) return;  // it has only come along below the finger that turns the page
        const Rect place = cell->bounds(this);
        setHighlight(place.x - 5, place.y - 4, kColumnWidth, kRowHeight);
        const bool fRight = place.x + 250 > background_->width();
        tip_->show(cell, place.x + (fRight ? 0 : 50), place.y + 20, game.getDescription(),
                   fRight ? ToolTip::kAlignRight : ToolTip::kAlignLeft);
    });
    cell->listen("rollOut", this, [this] { clearHighlight(); });
    TouchButtonHelper::addClickAndHighlight(cell.get(), {this, [this, &game] { selectGame(game); }});
}

void GamesMenu::selectGame(const Game& game) {
    selectedGame_ = &game;
    tip_->hide();
    itemSelected();
    disabled_ = true;
    Delayer::queueAt(kMenusRest, [] { disabled_ = false; });
}

// --- pages ---

double GamesMenu::addPagingButton(const char* name, int category, double x, double y) {
    const bool fMore = std::string_view(name) == "more";
    auto button = make<SpriteButtonText>(
        Kbutton::Small(), LS("shell." + std::string(name)),
        Btncontrol::Function(this, [this, fMore, category] { fMore ? gotoCategory(category, false) : goBack(); }),
        kPagingWidth);
    button->setName(name + std::to_string(category));
    button->narrowTo(kPagingWidth + 8);
    button->setPosition(x, y);
    menu_->addChild(button);
    return x + button->width() + 6;
}

void GamesMenu::showSubmenu(const std::string& submenu) {
    const int category = std::atoi(submenu.c_str());
    if (category == kNewGames || Games::getCategoryName(category)) gotoCategory(category);
}

void GamesMenu::gotoCategory(int category, bool topPage) {
    if (topPage) pageIndex_ = 0;
    List games = shown(category == kNewGames ? Game::getNewGames(kMostNewGames) : Game::getGamesByCategory(category));
    std::ranges::sort(games, [](const Game* a, const Game* b) { return Game::compareTitle(*a, *b) < 0; });
    if (pageIndex_ == 0 || category == kNewGames) {
        for (int i = menu_->numChildren() - 1; i >= 0; --i) {
            if (menu_->childAt(i)->y() >= pageHeight() - 10) menu_->removeChildAt(i);
        }
        pageIndex_ = 1;
        menuPage_.clear();
    } else {
        int& last = menuPage_[pageIndex_ - 1];
        games.resize(last + 1);
        last = -1;
        ++pageIndex_;
    }
    const double y = pageHeight() * double(pageIndex_);
    menuPage_.resize(pageIndex_, -1);
    if (!games.empty()) menuPage_.back() = createGameMenu(category, games, titleOf(category), 0, y, kMaxCols);
    scrollTo(y);
}

void GamesMenu::goBack() {
    if (pageIndex_ > 0) --pageIndex_;
    scrollTo(pageHeight() * double(pageIndex_));
}

void GamesMenu::setTop(double y) {
    menu_->setScrollRect(Rect{-kContentLeft, y, background_->width() - kContentX + kContentLeft, pageHeight()});
}

void GamesMenu::scrollTo(double y) {
    constexpr double kScrollTime = 300;
    if (scrolling_) scrolling_->stop();
    clearHighlight();
    scrolling_ = make<ValueTween>(
        ValueTween::Function(this, &GamesMenu::setTop),
        ValueTween::Function(this,
                             [this](double at) {
                                 setTop(at);
                                 QuestHint::update(this);
                             }),
        top(), y, kScrollTime);
}

// --- hints ---

bool GamesMenu::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const std::vector<std::string> args = QuestHint::getArgs(text);
    const Game* game = args.empty() ? nullptr : Game::getGameByID(std::atoi(args[0].c_str()));
    if (!game || !stage() || !isOpen()) return false;
    const double top = pageIndex_ * pageHeight(), bottom = top + pageHeight();
    const auto onPage = [&](const std::string& name) -> DisplayObject* {
        for (int i = menu_->numChildren() - 1; i >= 0; --i) {
            DisplayObject* child = menu_->childAt(i);
            if (child->name() == name && child->y() >= top - 10 && child->y() < bottom - 10) return child;
        }
        return nullptr;
    };
    double offset = 5;
    DisplayObject* target = onPage(game->getName());
    if (!target) {
        offset = 60;
        target = onPage("more" + std::to_string(game->getCategory()));
    }
    if (!target && pageIndex_ > 0) {
        offset = -10;
        for (int category : {0, 1, 2, 3, 4, kNewGames}) {
            if (!target) target = onPage("back" + std::to_string(category));
        }
    }
    if (!target) return false;
    menu_->addChild(hint);
    hint->setPosition(target->x() + offset, target->y() + 12);
    return true;
}

// --- by name ---

static Ref<NavMenu> makeGamesMenu(Shell& shell) {
    auto menu = make<GamesMenu>();
    GamesMenu* games = menu.get();
    QuestHint::register_(QuestHint::kHintGame, games);
    games->listen(
        NavMenu::MENU_SELECT, &shell, [&shell, games] { shell.gotoGame(games->getSelectedGame()->getName()); });
    return menu;
}
static const ShellMenus::Entry kGamesMenu("games",
                                          {.make = &makeGamesMenu, .fReady = &GamesMenu::fHasGames, .fMadeAnew = true});

// What people here like.
static const ServerNews::Entry kPopularity(MsgTag::kTagMessagePopularityStats, [](Shell&, const MessageBody& body) {
    for (const auto& [id, visits] : readRecord<PopularGames>(body).result.games) {
        if (Game* game = Game::getGameByID(id)) game->setAverageTime(double(visits));
    }
});

}  // namespace zantalia
