#pragma once
#include <vector>

#include "client/catalog/CasinoGameCat.h"
#include "client/catalog/GameLock.h"
#include "client/model/Game.h"
#include "client/ui/SpriteLoader.h"
#include "runtime/Sound.h"

namespace zantalia {

class Shell;
class VideoPokerGameType;

// A game of the casino world as it is played: the game of the catalogue with its category, its pictures, where it is,
// and who may play it. In the main world there are none.
class CasinoGame : public runtime::Shared {
public:
    using List = std::vector<CasinoGame*>;
    using Editions = CasinoGameCat::Editions;
    struct Options {
        std::string stfolder = {};  // of its pictures; the game's name unless given
        RoomDetails details = {};   // that select it inside its place
        std::string stplace = {};
        bool fEnabled = true, fShownInMenu = true;
        Editions rgkdazmora = {};  // slots: the default edition, all others: all
        List rgcasinogameSub = {};
        std::string room = {};         // where it is played here, when that isn't its own place
        RoomDetails roomDetails = {};  // that select it there
        std::string lobby = {};        // a module that asks for the stake first
        bool fOpen = false;            // to whoever builds it, at any level
        bool fOpensCategory = true;    // not when it is the bonus of another game
    };
    CasinoGame(const Game* game, const CasinoGameCat& cat, Options options);
    CasinoGame(const CasinoGame&) = delete;

#define CASINO(row, ...) static CasinoGame& row();
#define AGAIN CASINO
#include "client/model/Games.def"

    // Those that the server has opened for the player, in the table's order.
    static List rgcasinogameAll();
    // The first of that name or number, whether open or not; none in another edition.
    static CasinoGame* getCasinoGameByID(int gameid);
    static CasinoGame* getCasinoGameByName(std::string_view name);
    static List getRgCasinoGameByID(int gameid);
    static List getGamesByCategory(const CasinoGameCat& cat, bool fSort = false);
    static List getGamesInMenuByCategory(const CasinoGameCat& cat, bool fSort = false);
    static List getSlotsNotDeprecated(bool fSort = false);
    static List getSlotsDeprecated();
    static void reset();  // another edition runs

    const Game* getGame() const { return game_; }
    bool fHasGame() const { return game_; }
    const std::string& gamename() const { return game_->getName(); }
    int gameid() const { return game_->getID(); }
    std::string name() const { return game_ ? game_->getName() : "No Name"; }
    std::string displayName() const { return game_ ? game_->getDisplayName() : "No Name"; }
    std::string title() const;  // "Bo & Biscuit: Deuces Wild"
    std::string description() const;
    const CasinoGameCat& cat() const { return cat_; }
    bool enabled() const { return options_.fEnabled; }
    bool fShownInMenu() const { return options_.fShownInMenu; }
    const RoomDetails& details() const { return options_.details; }
    const RoomDetails& roomDetails() const { return options_.roomDetails; }
    const Editions& rgkdazmora() const { return options_.rgkdazmora; }
    const List& rgcasinogameSub() const { return options_.rgcasinogameSub; }
    void addSubGames(List games) { options_.rgcasinogameSub = std::move(games); }
    bool fHasSubGames() const { return !options_.rgcasinogameSub.empty(); }
    const std::string& stplace() const { return options_.stplace.empty() ? options_.stfolder : options_.stplace; }
    bool isMultislot() const { return options_.stfolder.find("multislot") != std::string::npos; }
    bool fBexmoorOnly() const;
    std::string getFolderPath() const;
    std::string urlIcon() const;
    std::string getUrlMenuIcon() const;
    const FString& getStBetTitle() const { return cat_.getStBetTitle(); }
    bool fShowVipUpsell() const { return game_ && game_->fVipOnly(); }
    bool fVipLocked() const;

    // The server has opened it.
    bool fUnlockedBackend() const;
    void setFUnlockedBackend() { fUnlocked_ = true; }
    bool opensItsCategory() const { return options_.fOpensCategory && fUnlockedBackend(); }
    bool fShowInAchievements() const;
    bool fUnlockedLevel() const;
    void setFUnlockedLevel(bool fUnlocked) { fUnlockedLevel_ = fUnlocked; }
    bool isLocked(const Player& player) const;
    bool isBetLimitLocked(const Player& player) const;
    std::vector<const BetRange*> getBetRanges() const;
    const BetRange* getBetRangeMax() const;  // the largest that the player's purse bears; none without ranges
    // Goes to the room where it is played, for that stake.
    void enter(Shell& shell, const BetRange* range = nullptr) const;

    std::string getLink() const { return "menu/casino?submenu=game," + name(); }
    void link() const;

    // --- pictures ---
    Ref<runtime::Sound> getMusic();
    Ref<runtime::Sprite> makeIcon(const runtime::Callback<void(Ref<runtime::Sprite>)>& callback = nullptr);
    void makeBigIcon(const runtime::Callback<void(Ref<SpriteLoader>)>& callback,
                     const runtime::Callback<void(SADLoader&)>& onLoaded = nullptr);
    Ref<SpriteLoader> makeIconGameLogo(int width, int height, bool fForceNew = false);
    Ref<SpriteLoader> makeIconAchievement(int width = 64, int height = 64) const;
    Ref<SpriteLoader> getSpriteLoaderMenuIcon(
        int width, int height, const runtime::Callback<void()>& onClick = nullptr,
        const Ref<Qloadmgr>& qloadmgr = nullptr, bool fSmallStrip = false, bool fAutoUnlocked = false) const;

private:
    bool isLevelLocked(const Player& player) const;
    const VideoPokerGameType* puppyGame() const;
    const GameLock* lock() const { return game_ ? GameLock::fromGameid(game_->getID()) : nullptr; }
    void addBetStrip(runtime::Container& tile, int width, int tileHeight, double height) const;
    void addLockCaption(SpriteLoader& tile, int width, int height, bool fLevel) const;

    const Game* game_;
    const CasinoGameCat& cat_;
    Options options_;
    bool fUnlocked_ = false, fUnlockedLevel_ = false;
    Ref<SpriteLoader> spriteGameLogo_, spriteIconBig_;
    Ref<runtime::Sound> sound_;
};

// From which level a game is open.
class KslotUnlock {
public:
    static int getLevelUnlocked(const CasinoGame& game);
};

}  // namespace zantalia
