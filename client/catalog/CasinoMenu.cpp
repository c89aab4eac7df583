// The casino world's games by category, and each game's stakes.
#include "client/catalog/CasinoGame.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/menus/NavMenu.h"
#include "client/model/CacheGames.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMenus.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

// The height is only the least: both pages grow past it through resize when their rows need more
// room.
constexpr double kCasinoWidth = 904, kCasinoHeight = 330, kCasinoMargin = 16, kCasinoTop = 50, kTileWidth = 130,
                 kTileHeight = 210, kTileGap = 14;

// Two pages share one sprite, page_: showGames and showStakes each empty it, fill it anew and fit
// the height to what they drew. shown_ tells which page stands, null for the games, else the game
// whose stakes are listed. A tap on a tile leads to showStakes, and a tap on an open stake to
// enter.
class CasinoMenu : public NavMenu {
public:
    explicit CasinoMenu(Shell& shell)
        : NavMenu(kCasinoWidth, kCasinoHeight, Background::Popup, Align::Center),
          shell_(shell),
          page_(addChild(make<Sprite>())) {
        setName("casinoMenu");
        resize(kCasinoWidth, kCasinoHeight);
        line(LS("shell.menu.casino"), 20, Colors::Cream, kCasinoMargin, 12);
        line(LS("dialog.processing_text"), 15, Colors::Lilac, kCasinoMargin, kCasinoTop);
        // The answer replaces the waiting text. If showSubmenu has put a game's stakes on the page
        // before it comes, those are drawn again instead of giving way to the list.
        CacheGames::ensure({this, [this](const std::vector<int>&) { shown_ ? showStakes(*shown_) : showGames(); }});
    }

    // Its own ground takes the taps beside what can be tapped.
    void resize(double width, double height) override {
        // The old ground is cleared first, or that of a taller page would stay and go on taking
        // taps below a shorter one.
        NavMenu::resize(width, height);
        graphics().clear();
        DrawUtils::fillRect(graphics(), 0, 0, width, height, 0, 0);
    }

    void open(bool fAnimate) override {
        NavMenu::open(fAnimate);
        // The flag is taken down as it is read, so that a wish noted before the opening shows the
        // dialog once and not at every later opening.
        if (std::exchange(fTourneys_, false)) shell_.showDialog("tournaments");
    }

    // "cat,2", "game,slotmachine/classic" or "tourney".
    void showSubmenu(const std::string& submenu) override {
        // Without a comma, substr(0, npos) takes the whole text, so "tourney" has an empty second
        // part. "game,slotmachine/classic" gives "game" and "slotmachine/classic".
        const std::size_t comma = submenu.find(',');
        const std::string what = submenu.substr(0, comma);
        const std::string which = comma == submenu.npos ? "" : submenu.substr(comma + 1);
        if (what == "tourney") {
            // Before the menu is open the wish is only noted, and open() acts on it.
            isOpen() ? shell_.showDialog("tournaments") : void(fTourneys_ = true);
        } else if (CasinoGame* game = what == "game" ? CasinoGame::getCasinoGameByName(which) : nullptr) {
            // When the lookup finds no game, the chain goes on to the test for "cat", which fails
            // too, and the page stays as it was.
            showStakes(*game);
        } else if (what == "cat") {
            // The filter outlasts this page: going back from a game's stakes shows the same single
            // category again. A null here means no filter.
            only_ = CasinoGameCat::fromValue(std::atoi(which.c_str()));
            showGames();
        }
    }

private:
    Ref<LocaleTextField> line(const FString& text, double size, std::uint32_t color, double x, double y) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, color));
        field->setPosition(x, y);
        return page_->addChild(field);
    }

    void button(const FString& text, double x, double y, Btncontrol::Function function) {
        page_->addChild(make<SpriteButtonText>(Kbutton::Small(), text, std::move(function)))->setPosition(x, y);
    }

    void showGames() {
        // From here on, an answer from CacheGames draws the list again and not the stakes that the
        // player has left.
        shown_ = nullptr;
        page_->removeChildren();
        line(LS("shell.menu.casino"), 20, Colors::Cream, kCasinoMargin, 12);
        // The button appears only where a dialog of that name can be found to open.
        if (ShellDialogs::find("tournaments")) {
            constexpr int kWidth = 150, kHeight = 30;
            auto tourneys = page_->addChild(make<SpriteButtonText>(
                Kbutton::BigOrange(), LS("shell.menu.tournaments"),
                Btncontrol::Function(this, [this] { shell_.showDialog("tournaments"); }), kWidth, kHeight));
            tourneys->setPosition(kCasinoWidth - kCasinoMargin - kWidth, 10);
        }
        // Categories stand side by side as long as there is room.
        constexpr double kHeading = 36, kRow = kHeading + kTileHeight + kTileGap;
        // x runs along a row, and y goes down by 36 + 210 + 14 = 260 for each new one. While x is
        // at the margin, nothing has been placed in the current row.
        double x = kCasinoMargin, y = kCasinoTop;
        const Player* me = Pcache::playerMe();
        const bool fByLevel = me && me->unlockGroup() == &KunlockGroup::ByLevel;
        for (const CasinoGameCat* cat : CasinoGameCat::all()) {
            const CasinoGame::List games = CasinoGame::getGamesInMenuByCategory(*cat, true);
            if (games.empty() || !cat->fShownInMenu() || (only_ && only_ != cat)) continue;
            // A tile takes 130 + 14 = 144. After a category of four, x is 16 + 576 = 592: one of
            // two still fits, as it ends at 880, but one of three would end at 1024 and starts a
            // new row. The test against the margin keeps a wide category from leaving an empty row
            // above it.
            if (x > kCasinoMargin && x + double(games.size()) * (kTileWidth + kTileGap) > kCasinoWidth) {
                x = kCasinoMargin;
                y += kRow;
            }
            // The icon may come when the loop has long moved on, so x and y are captured by value,
            // as they stand for this category.
            cat->makeIcon(
                {this, [=, this](Ref<DisplayObject> icon) { page_->addChild(icon)->setPosition(x + 16, y + 16); }});
            line(cat->name(), 15, Colors::Gold, x + 40, y + 6);
            for (CasinoGame* game : games) {
                auto tile = game->getSpriteLoaderMenuIcon(
                    kTileWidth, kTileHeight, {this, [this, game] { showStakes(*game); }}, nullptr, false, !fByLevel);
                tile->setPosition(x, y + kHeading);
                page_->addChild(tile);
                x += kTileWidth + kTileGap;
            }
        }
        // Each category that is shown has at least one game and moves x, so x is still at the
        // margin only if none was shown.
        if (x == kCasinoMargin) line(LS("shell.menu.keep_playing"), 15, Colors::Lilac, kCasinoMargin, y);
        // One row ends at 50 + 260 = 310 and keeps the least height of 330; two rows need 570.
        resize(kCasinoWidth, std::max(kCasinoHeight, y + kRow));
    }

    void showStakes(const CasinoGame& game) {
        constexpr double kRow = 52;
        const std::vector<const BetRange*> ranges = game.getBetRanges();
        // With one stake or none there is nothing to choose, so the game is entered at once
        // without a range, and this page is never drawn.
        if (ranges.size() < 2) return enter(game, nullptr);
        shown_ = &game;
        page_->removeChildren();
        line(FS(game.title()), 20, Colors::Cream, kCasinoMargin, 12);
        button(LS("shell.back"), kCasinoWidth - 110, 12, {this, [this] { showGames(); }});
        line(game.getStBetTitle(), 14, Colors::Gold, kCasinoMargin, kCasinoTop);
        const Player& me = *Pcache::playerMe();
        double y = kCasinoTop + 28;
        for (const BetRange* range : ranges) {
            const bool fOpen = !range->isLocked(game.cat(), me);
            auto row = page_->addChild(make<Sprite>());
            row->setName("stake" + std::to_string(range->min));
            row->setPosition(kCasinoMargin, y);
            DrawUtils::fillRoundRect(row->graphics(), 0, 0, kCasinoWidth - 2 * kCasinoMargin, kRow - 8, Colors::White,
                                     10, fOpen ? 0.12 : 0.05);
            auto words = TextHelper::buildDialogText(
                FS(StringUtils::formatInteger(range->min) + " - " + StringUtils::formatInteger(range->max)),
                TextHelper::setFormat(18, Klocalefont::BOLD, fOpen ? Colors::White : Colors::Lilac));
            words->setPosition(14, 10);
            row->addChild(words);
            if (fOpen) {
                row->setButtonMode(true);
                // The words on the row would otherwise be the target of a tap themselves; so the
                // whole row acts as one button.
                row->setMouseChildren(false);
                // The game is held by reference here and by address in shown_, so it must outlive
                // the page.
                TouchButtonHelper::addClickAndHighlight(
                    row.get(), {this, [this, &game, range] { enter(game, range); }});
            } else {
                auto why = TextHelper::buildDialogText(
                    LS("shell.menu.stake_from", StringUtils::formatInteger(range->coinsNeeded(game.cat()))),
                    TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Lilac));
                // Set from the right edge, which needs the width of the finished text.
                why->setPosition(kCasinoWidth - 2 * kCasinoMargin - why->width() - 14, 14);
                row->addChild(why);
            }
            y += kRow;
        }
        // Four stakes end at 78 + 208 + 16 = 302 and fit the least height; a fifth makes it 354.
        resize(kCasinoWidth, std::max(kCasinoHeight, y + kCasinoMargin));
    }

    void enter(const CasinoGame& game, const BetRange* range) {
        close();
        game.enter(shell_, range);
    }

    Shell& shell_;
    Ref<Sprite> page_;
    const CasinoGameCat* only_ = nullptr;
    const CasinoGame* shown_ = nullptr;  // none: all of them
    bool fTourneys_ = false;             // once it stands
};

// The edition is asked for whenever fReady is called, not when this entry is built, so the answer
// follows a change of edition.
const ShellMenus::Entry kCasinoMenu(
    "casino",
    {.make = [](Shell& shell) -> Ref<NavMenu> { return make<CasinoMenu>(shell); },
     .fReady =
         [] {
             const Kdazmora* edition = &Kdazmora::current();  // one has no games
             return edition != &Kdazmora::Not && edition != &Kdazmora::QuessexCasino;
         },
     .fMadeAnew = true});

}  // namespace

}  // namespace zantalia
