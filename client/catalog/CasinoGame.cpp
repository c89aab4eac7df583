/*
 * Builds the table of casino games for the running edition and answers from it which games exist,
 * who may play them and how to get there. Games.def is expanded twice below, first into members of
 * one Rows object, then into the static functions that return them. A row enters itself in a
 * shared registry as it is constructed, if its editions include the current one. Lookups go
 * through registered(), which builds the table before it reads the registry. reset() drops both
 * together, so the next call builds them anew, and pointers taken from the registry must not be
 * kept across it.
 */
#include "client/catalog/CasinoGame.h"

#include <algorithm>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/CacheGames.h"
#include "client/model/KunlockGroup.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/model/Props.h"
#include "client/shell/Shell.h"
#include "client/videopoker/VideoPokerHands.h"

namespace zantalia {

// --- the table ---

static CasinoGame::List& registry() {
    // Made on first use and not destroyed at exit, so rows can be entered however early they are
    // constructed.
    static auto& all = *new CasinoGame::List;
    return all;
}

// The category is kept as a reference and must outlive the row. The editions are filled in before
// the last line looks for the current one among them.
CasinoGame::CasinoGame(const Game* game, const CasinoGameCat& cat, Options options)
    : game_(game), cat_(cat), options_(std::move(options)) {
    if (options_.rgkdazmora.empty()) {
        options_.rgkdazmora = {&Kdazmora::Default};
        if (cat != CasinoGameCat::kSlots()) {
            options_.rgkdazmora = {&Kdazmora::Default, &Kdazmora::Bexmoor, &Kdazmora::Quessex, &Kdazmora::Tumblegate,
                                   &Kdazmora::Pemberlit};
        }
    }
    // These two lines can only take a permission away: a row whose options already say false stays
    // that way.
    if (!game || (game->isFuture() && !Future::fEnabled())) options_.fEnabled = false;
    if (isMultislot() && !Plat::current().fMultiSlotGamesEnabled()) options_.fShownInMenu = false;
    if (options_.stfolder == "tenspin") fUnlocked_ = true;
    // The registry holds bare pointers and doesn't own them. Its order is that of construction,
    // which for the table means the order of Games.def.
    if (std::ranges::count(options_.rgkdazmora, &Kdazmora::current())) registry().push_back(this);
}

namespace {

// Members are initialised in the order of their declaration, so these values must stay above the
// include for the rows below to use them.
struct Rows {
    const bool dev = Future::fEnabled(), desktop = !Plat::current().fTablet();
    // usual stays empty, which makes the CasinoGame constructor choose the editions by category.
    const CasinoGame::Editions usual, standard{&Kdazmora::Default},
        dqp{&Kdazmora::Default, &Kdazmora::Quessex, &Kdazmora::Pemberlit},
        three{&Kdazmora::Default, &Kdazmora::Bexmoor, &Kdazmora::Pemberlit},
        four{&Kdazmora::Default, &Kdazmora::Bexmoor, &Kdazmora::Quessex, &Kdazmora::Pemberlit};

    static RoomDetails with(const char* details) { return RoomDetails::parse(details); }
    // A folder given in the options wins over the name, while room and editions replace whatever
    // the options held.
    static Ref<CasinoGame> make(int id, const char* name, const char* room, const CasinoGameCat& cat,
                                const CasinoGame::Editions& editions, CasinoGame::Options options) {
        if (options.stfolder.empty()) options.stfolder = name;
        options.room = room;
        options.rgkdazmora = editions;
        return runtime::make<CasinoGame>(Game::getGameByID(id), cat, std::move(options));
    }
// Six of the fixed columns are used here: row, id, name, room, cat and editions. The arguments
// after bets become the braces that initialise Options, so designated ones must follow the order
// of its members.
#define CASINO(                                                                                                \
    row, id, flags, world, table, name, icon, status, multiplier, rank, room, cat, editions, level, bets, ...) \
    Ref<CasinoGame> row = make(id, name, room, CasinoGameCat::cat(), editions, {__VA_ARGS__});
#define AGAIN(row, id, room, cat, editions, ...) \
    Ref<CasinoGame> row = make(id, "", room, CasinoGameCat::cat(), editions, {__VA_ARGS__});
#include "client/model/Games.def"
    Rows() {
        // Needs the finished rows, hence the constructor's body. The list holds bare pointers to
        // rows that this same object owns, and addSubGames replaces the list, so all five go in at
        // once.
        kSlotNsfwGroup->addSubGames({kSlotNsfwConstruction.get(), kSlotNsfwCop.get(), kSlotNsfwCowboy.get(),
                                     kSlotNsfwDoctor.get(), kSlotNsfwSailor.get()});
    }
};

}  // namespace

// The main world has rows too, for whoever names one; none of them is registered there.
static Rows*& rowsHeld() {
    // Returned by reference, so that rows() can fill the pointer and reset() can take it back.
    static Rows* rows = nullptr;
    return rows;
}
static Rows& rows() {
    // The pointer is set after the constructor has finished. Building a row must therefore not ask
    // for another through its static function: that would find null here and start a second table.
    if (!rowsHeld()) rowsHeld() = new Rows;
    return *rowsHeld();
}

void CasinoGame::reset() {
    // Emptied first, so that the registry doesn't point to deleted rows. Whatever was set on the
    // old rows, such as fUnlocked_, is gone with them.
    registry().clear();
    delete std::exchange(rowsHeld(), nullptr);
}

#define CASINO(row, ...) \
    CasinoGame& CasinoGame::row() { return *rows().row; }
#define AGAIN CASINO
#include "client/model/Games.def"

static const CasinoGame::List& registered() {
    // Called for its effect: the first call constructs the rows, which fill the registry. Without
    // it, a lookup made before that would find nothing.
    rows();
    return registry();
}

// --- looking up ---

template <class Test>
static CasinoGame::List rowsThat(Test test) {
    // A copy in registry order, so callers may erase from it and sort it without touching the
    // registry.
    CasinoGame::List found;
    std::ranges::copy_if(registered(), std::back_inserter(found), test);
    return found;
}

CasinoGame::List CasinoGame::rgcasinogameAll() {
    return rowsThat([](const CasinoGame* row) { return row->fUnlockedBackend(); });
}

CasinoGame::List CasinoGame::getRgCasinoGameByID(int gameid) {
    // Several rows can share one number, as AGAIN makes further rows for an id. Rows without a
    // game don't match.
    return rowsThat([=](const CasinoGame* row) { return row->game_ && row->game_->getID() == gameid; });
}

static CasinoGame* firstOf(const CasinoGame::List& found, const std::string& asked) {
    if (!found.empty()) return found.front();
    Output::trace("No CasinoGame for " + asked + " in this platform");
    return nullptr;
}

CasinoGame* CasinoGame::getCasinoGameByID(int gameid) {
    return firstOf(getRgCasinoGameByID(gameid), "id " + std::to_string(gameid));
}

CasinoGame* CasinoGame::getCasinoGameByName(std::string_view name) {
    return firstOf(rowsThat([=](const CasinoGame* row) { return row->game_ && row->game_->getName() == name; }),
                   "name " + std::string(name));
}

CasinoGame::List CasinoGame::getGamesByCategory(const CasinoGameCat& cat, bool fSort) {
    List games = rgcasinogameAll();
    // Categories are equal only if they are the same object; the same value is not enough.
    std::erase_if(games, [&](const CasinoGame* row) { return row->cat_ != cat; });
    // Stable, so equal ranks keep the table's order: A, B, C with ranks 2, 1, 2 become B, A, C.
    if (fSort) std::ranges::stable_sort(games, {}, [](const CasinoGame* row) { return row->game_->getMenuRank(); });
    return games;
}

CasinoGame::List CasinoGame::getGamesInMenuByCategory(const CasinoGameCat& cat, bool fSort) {
    // Video poker keeps the table's order even when sorting is asked for.
    List games = getGamesByCategory(cat, fSort && cat != CasinoGameCat::kVideoPoker());
    std::erase_if(games, [](const CasinoGame* row) { return !row->fShownInMenu(); });
    return games;
}

CasinoGame::List CasinoGame::getSlotsNotDeprecated(bool fSort) {
    List games = getGamesInMenuByCategory(CasinoGameCat::kSlots(), fSort);
    std::erase_if(games, std::mem_fn(&CasinoGame::isMultislot));
    return games;
}

CasinoGame::List CasinoGame::getSlotsDeprecated() {
    // Starts from the opened games of every category and doesn't ask fShownInMenu, so a multislot
    // that the constructor hid from the menu is still found.
    List games = rgcasinogameAll();
    std::erase_if(games, [](const CasinoGame* row) { return !row->isMultislot(); });
    return games;
}

// --- one game ---

std::string CasinoGame::description() const {
    return game_ && game_->getID() ? game_->getDescription().toString() : "";
}

// Compares the whole list: Default together with Bexmoor gives false.
bool CasinoGame::fBexmoorOnly() const { return options_.rgkdazmora == Editions{&Kdazmora::Bexmoor}; }

// The puppy's machine plays three games.
const VideoPokerGameType* CasinoGame::puppyGame() const {
    return VideoPokerGameType::fromValue(options_.roomDetails.getInteger(Tag::kTagGameID));
}

std::string CasinoGame::title() const {
    const VideoPokerGameType* puppy = puppyGame();
    return displayName() + (puppy ? ": " + puppy->name : "");
}

std::string CasinoGame::getFolderPath() const {
    return Interface::imagePathOffset() + "i/qv/world/" + options_.stfolder + "/";
}

std::string CasinoGame::urlIcon() const {
    return URLHelper::urlWithVersion(getFolderPath() + (isMultislot() ? "multislot_icon.svg" : "menuicon.svg"));
}

std::string CasinoGame::getUrlMenuIcon() const {
    return URLHelper::urlWithVersion(getFolderPath() + "menuicon.svg");  // one drawing serves every size
}

void CasinoGame::link() const { SystemLink::navigateTo(getLink()); }

// --- who may play ---

bool CasinoGame::fUnlockedBackend() const { return fUnlocked_ || (game_ && CacheGames::fUnlocked(game_->getID())); }

bool CasinoGame::fShowInAchievements() const {
    // A row reached by its static function need not be in the registry, so the edition is asked
    // again here.
    return fUnlockedBackend() && std::ranges::count(options_.rgkdazmora, &Kdazmora::current());
}

bool CasinoGame::fVipLocked() const {
    const Player* me = Pcache::playerMe();
    return fShowVipUpsell() && me && !me->isMember && !me->isPlatinum;
}

static bool isOpenSlot(const CasinoGame& game) {
    const Player* me = Pcache::playerMe();
    return game.cat() == CasinoGameCat::kSlots() && me && me->unlockGroup() == &KunlockGroup::AllUnlocked;
}

bool CasinoGame::isLocked(const Player& player) const {
    // Both exceptions come before the lock. isOpenSlot looks at the player in Pcache, not at the
    // one passed in.
    if (options_.fOpen || isOpenSlot(*this)) return false;
    const GameLock* lock = this->lock();
    return lock && lock->isLocked(cat_, player);
}

bool CasinoGame::isBetLimitLocked(const Player& player) const {
    const GameLock* lock = this->lock();
    return lock && lock->isBetLimitLocked(player);
}

bool CasinoGame::isLevelLocked(const Player& player) const {
    const GameLock* lock = this->lock();
    return !isOpenSlot(*this) && lock && lock->isLevelLocked(player);
}

bool CasinoGame::fUnlockedLevel() const {
    const Player* me = Pcache::playerMe();
    // True for a game that the server hasn't opened, whatever the level. An opened one needs the
    // flag set, a known player and no lock by level.
    return !fUnlockedBackend() || (fUnlockedLevel_ && me && !isLevelLocked(*me));
}

std::vector<const BetRange*> CasinoGame::getBetRanges() const {
    const GameLock* lock = this->lock();
    const Player* me = Pcache::playerMe();
    return lock && me ? lock->getBetRanges(*me) : std::vector<const BetRange*>();
}

const BetRange* CasinoGame::getBetRangeMax() const {
    const std::vector<const BetRange*> ranges = getBetRanges();
    if (ranges.empty()) return nullptr;
    // There is a player here, since getBetRanges() returns nothing without one.
    const Player& me = *Pcache::playerMe();
    // Tries the ranges from the last down to the second and returns the first one untested if none
    // fits: of four, it tests 3, 2 and 1, then falls back to 0. The test by money gets a twentieth
    // of the purse, so 1000 coins are asked about as 50.
    for (std::size_t i = ranges.size() - 1; i > 0; --i) {
        if (ranges[i]->isLockedByMoney(me.money.toNumber() / 20) && !ranges[i]->isLocked(CasinoGameCat::kSlots(), me)) {
            return ranges[i];
        }
    }
    return ranges.front();
}

int KslotUnlock::getLevelUnlocked(const CasinoGame& game) {
    // Without a game or a lock the level is 1, so callers need no case of their own.
    const GameLock* lock = game.fHasGame() ? GameLock::fromGameid(game.gameid()) : nullptr;
    return lock ? lock->getMinLevel() : 1;
}

// --- going there ---

// The rooms of the main world have the machines; some rows name rooms of their own that nobody has built.
void CasinoGame::enter(Shell& shell, const BetRange* range) const {
    // A lobby replaces the journey: its module is opened, the shell isn't moved and range goes
    // unused.
    if (!options_.lobby.empty()) {
        auto params = runtime::make<NamedValues>();
        params->set("fShowMenu", true);
        return ComponentFactory::createComponent(Interface::cdnPathOffset() + "games/info/" + options_.lobby, params);
    }
    const bool fHere = !options_.room.empty();
    // Room and details belong together: roomDetails go with room, details with stplace(). This is
    // a copy, so the stake added below doesn't stay in the row for the next visit.
    RoomDetails details = fHere ? options_.roomDetails : options_.details;
    if (const GameLock* lock = this->lock(); lock && range) {
        if (const auto detail = lock->detailOf(*range)) details.add(*detail);
    }
    shell.gotoPlace({.room = fHere ? options_.room : stplace(), .details = details});
}

}  // namespace zantalia
