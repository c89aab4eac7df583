#include "client/menus/GamesMenu2.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/model/Game.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kColumns = 3;
static constexpr double kTile = 112, kFirstRow = 46, kGamesMargin = 14,
                        kGamesWidth = kColumns * kTile + 2 * kGamesMargin;

static std::vector<std::string> machinesOfTheHall() {
    std::vector<std::string> names;
    Game::forEachGame([&](const Game& game) {
        const bool fHere = game.kworld() && game.kworld()->fZantalia();
        if (fHere && game.getName().starts_with("slotmachine/")) names.push_back(game.getName());
    });
    return names;
}

// Rows with a feature at their end stand here only where the device has it: on phones the map leads to the crab races.
const std::vector<GamesMenu2::Row>& GamesMenu2::exclusives() {
    static const std::vector<Row> rows = {
        {.games = {"videopoker"}},
        {"Slot Machine", "i/world/slotmachine/icon", machinesOfTheHall()},
        {"Zuvorud Evedo", "i/world/districts/pier/the_races/logo", {"districts/pier/the_races"}, "Zuvorud Evedo"},
        {"", "i/world/card_game/icon", {"card_game"}},
        {"Zedo 'r Uviv", "i/world/pool_game/icon", {"pool_game_8ball", "pool_game_9ball"}, "Pool"},
        {"Duruv Adazuv", "i/world/dance_game/icon", {"dance_game", "dance_game/multiplayer"}, "Duruv Adazuv"},
        {"", "i/world/voririzezor/icon", {"voririzezor"}, "voririzezor"}};
    return rows;
}

const std::vector<GamesMenu2::Row>& GamesMenu2::slotMachines() {
    static const std::vector<Row> rows = {{.games = machinesOfTheHall()}, {.games = {"videopoker"}}};
    return rows;
}

const std::vector<GamesMenu2::Row>& GamesMenu2::dazmoraGames() {
    static const std::vector<Row> rows = {{.games = {std::begin(Game::DazmoraGames), std::end(Game::DazmoraGames)}}};
    return rows;
}

// A game is one of the catalogue, or a place.
static std::optional<FString> nameOfGame(const std::string& game, const FString& title) {
    if (const Game* known = Game::getGameByName(game)) {
        return known->fCanBePlayed() ? std::optional(FS(known->getDisplayName())) : std::nullopt;
    }
    const Place* place = Places::getPlace(game);
    if (!place || (place->isFuture() && !ShellSettings::isFutureOn())) return std::nullopt;
    return title.length() > 0 ? title : place->getDisplayName();
}

// Those that can be played here and now.
static bool fHasGames(const std::vector<GamesMenu2::Row>& rows) {
    return std::ranges::any_of(rows, [](const GamesMenu2::Row& row) {
        return (row.feature.empty() || Plat::current().fSupportsFeature(row.feature)) &&
               std::ranges::any_of(
                   row.games, [&](const std::string& game) { return nameOfGame(game, row.title).has_value(); });
    });
}

GamesMenu2::GamesMenu2(std::string id, const FString& title, const std::vector<Row>& rows)
    : NavMenu(kGamesWidth, kFirstRow, Background::Popup, Align::Center), id_(std::move(id)) {
    setName("games" + id_);
    auto heading = TextHelper::buildDialogText(title, kTitleTextFormat);
    heading->setPosition(kGamesMargin, 12);
    addChild(heading);
    for (const Row& row : rows) {
        if (!row.feature.empty() && !Plat::current().fSupportsFeature(row.feature)) continue;
        for (const std::string& game : row.games) addTile(game, row);
    }
    resize(kGamesWidth, kFirstRow + (tiles_ + kColumns - 1) / kColumns * kTile + kGamesMargin);
}

void GamesMenu2::addTile(const std::string& game, const Row& row) {
    const bool fPhone = TextHelper::isOnPhone();  // its words take more of the tile
    const int picture = fPhone ? 42 : 60, top = fPhone ? 8 : 12;
    const std::optional<FString> name = nameOfGame(game, row.title);
    if (!name) return;
    auto tile = addChild(make<Sprite>());
    tile->setName(game);
    tile->setButtonMode(true);
    tile->setMouseChildren(false);
    DrawUtils::fillRoundRect(tile->graphics(), 4, 4, kTile - 8, kTile - 8, Colors::White, 12, 0.08);
    const std::string icon = row.icon.empty() ? "i/world/" + game + "/icon" : row.icon;
    tile->addChild(make<SpriteLoader>(picture, picture, Interface::imagePathOffset() + icon + ".svg"))
        ->setPosition((kTile - picture) / 2, top);
    auto label =
        TextHelper::buildCenteredLabel(TextHelper::setFormat(12, Klocalefont::BOLD, Colors::Cream), *name, kTile - 8);
    label->setPosition(4, top + picture + (fPhone ? 2 : 6));
    tile->addChild(label);
    tile->setPosition(kGamesMargin + tiles_ % kColumns * kTile, kFirstRow + tiles_ / kColumns * kTile);
    ++tiles_;
    TouchButtonHelper::addClickSound(tile.get());
    tile->listen("click", this, [this, game](Event& event) {
        event.stopPropagation();
        selected_ = game;
        itemSelected();
    });
}

// --- by name ---

// A game of the catalogue is played in its wrapper, any other is a place.
static void playGame(Shell& shell, const std::string& game) {
    if (Game::getGameByName(game)) return shell.gotoGame(game);
    shell.gotoPlace({.room = game});
}

static ShellMenus::Menu gamesPanel(const char* id, const FString& title,
                                   const std::vector<GamesMenu2::Row>& (*rows)()) {
    const auto make = [=](Shell& shell) -> Ref<NavMenu> {
        auto panel = runtime::make<GamesMenu2>(id, title, rows());
        GamesMenu2* games = panel.get();
        games->listen(NavMenu::MENU_SELECT, &shell, [&shell, games] { playGame(shell, games->getSelectedGame()); });
        return panel;
    };
    return {.make = make, .fReady = [rows] { return fHasGames(rows()); }, .fMadeAnew = true};
}

static const ShellMenus::Entry kGamesPanels[] = {
    {"zantalia", gamesPanel("zantalia", LS("shell.game.exclusive"), &GamesMenu2::exclusives)},
    {"dazmora", gamesPanel("Dazmora", LS("shell.game.casino"), &GamesMenu2::dazmoraGames)},
    {"slots", gamesPanel("slots", FS("Dedira Rurodo"), &GamesMenu2::slotMachines)},
};

}  // namespace zantalia
