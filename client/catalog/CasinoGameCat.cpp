/*
 * Holds the fixed casino categories and answers whether one is open, whether it belongs in the
 * menu and what its icon is. They are members of one object, built on first use, and enter
 * themselves in a registry as they are constructed. Neither is ever destroyed, so references to
 * these categories stay valid until the program ends. A category is open through its own flag or
 * through one of its games, so asking can build the table of CasinoGame, whose rows refer back to
 * the categories.
 */
#include "client/catalog/CasinoGameCat.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/catalog/CasinoGame.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

using namespace runtime;

static std::vector<CasinoGameCat*>& registry() {
    static auto& all = *new std::vector<CasinoGameCat*>;
    return all;
}

CasinoGameCat::CasinoGameCat(int value, FString name, std::string icon, FString betTitle, Editions rgkdazmora)
    : value_(value),
      name_(std::move(name)),
      icon_(std::move(icon)),
      betTitle_(std::move(betTitle)),
      rgkdazmora_(std::move(rgkdazmora)) {
    // Quessex isn't among these, so a category without a list of its own is not shown in the menu
    // there, even if it has games for that edition.
    if (rgkdazmora_.empty()) {
        rgkdazmora_ = {&Kdazmora::Default, &Kdazmora::Bexmoor, &Kdazmora::Tumblegate, &Kdazmora::Pemberlit};
    }
    // Keeps the address, so a category made elsewhere must live as long as the registry is read.
    registry().push_back(this);
}

namespace {

struct Categories {
    // Texts and editions stand before the categories because members are initialised in this order
    // and the categories copy them.
    const FString usual = LS("shell.menu.bet_range"), bingo = LS("shell.menu.bet_range.bingo"),
                  sports = LS("tumblegatepoker.buyin");
    const CasinoGameCat::Editions standard{&Kdazmora::Default};
    // The order here, not the value, is the order in all(): slots with value 3 come before poker
    // with value 1.
    CasinoGameCat slots{3, LS("games.cat.slots"), "MC_Game_Slots"},
        videoPoker{2, LS("games.cat.video_poker"), "MC_Game_Video_Poker"},
        poker{1, LS("games.cat.multiplayer_poker"), "MC_Game_Multi", usual, standard},
        pokerGpu{15, FS("POKER GPU"), "MC_Game_Multi", usual, standard},
        blackjack{4, LS("games.cat.blackjack"), "MC_Game_Blackjack"}, pool{7, FS("Pool"), "MC_Game_Races"},
        bingo2{9, FS("Bingo"), "MC_Game_Bingo2", bingo, standard},
        bingo2Gpu{12, FS("BINGO GPU"), "MC_Game_Bingo2", bingo, standard},
        solitaire{8, FS("Solitaire"), "MC_QV_Solitaire"},
        tumblegate{14, FS("Sports"), "MC_QV_Store_Sports", sports, standard},
        lottery{16, FS("Lottery"), "MC_QV_Store_Sports", sports, standard};
};

Categories& categories() {
    static auto& all = *new Categories;
    return all;
}

}  // namespace

CasinoGameCat& CasinoGameCat::kSlots() { return categories().slots; }
CasinoGameCat& CasinoGameCat::kVideoPoker() { return categories().videoPoker; }
CasinoGameCat& CasinoGameCat::kPoker() { return categories().poker; }
CasinoGameCat& CasinoGameCat::kPokerGpu() { return categories().pokerGpu; }
CasinoGameCat& CasinoGameCat::kBlackjack() { return categories().blackjack; }
CasinoGameCat& CasinoGameCat::kPool() { return categories().pool; }
CasinoGameCat& CasinoGameCat::kBingo2() { return categories().bingo2; }
CasinoGameCat& CasinoGameCat::kBingo2Gpu() { return categories().bingo2Gpu; }
CasinoGameCat& CasinoGameCat::kSolitaire() { return categories().solitaire; }
CasinoGameCat& CasinoGameCat::kTumblegate() { return categories().tumblegate; }
CasinoGameCat& CasinoGameCat::kLottery() { return categories().lottery; }

const std::vector<CasinoGameCat*>& CasinoGameCat::all() {
    // Makes sure that the fixed categories are entered before the registry is handed out.
    categories();
    return registry();
}

CasinoGameCat* CasinoGameCat::fromValue(int value) {
    auto found = std::ranges::find(all(), value, &CasinoGameCat::value_);
    return found == all().end() ? nullptr : *found;
}

bool CasinoGameCat::fUnlockedBackend() const {
    // The flag spares the search. The games listed are already open ones; opensItsCategory() then
    // leaves out those that are the bonus of another game.
    return fUnlocked_ || std::ranges::any_of(CasinoGame::getGamesByCategory(*this), [](const CasinoGame* game) {
               return game->opensItsCategory();
           });
}

bool CasinoGameCat::fShownInMenu() const {
    return std::ranges::find(rgkdazmora_, &Kdazmora::current()) != rgkdazmora_.end() && fUnlockedBackend();
}

void CasinoGameCat::link() const { SystemLink::navigateTo(getLink()); }

void CasinoGameCat::makeIcon(const Callback<void(Ref<DisplayObject>)>& callback) const {
    // In each of the three cases the callback runs once, before this function returns. A drawing
    // of that name wins over a path.
    if (icon_.empty()) return callback(make<Sprite>());
    if (ArtLibrary::has(icon_)) return callback(ArtLibrary::create(icon_));
    callback(make<SpriteLoader>(32, 32, Interface::imagePathOffset() + icon_));
}

}  // namespace zantalia
