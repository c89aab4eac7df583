#include "client/model/Game.h"

#include <algorithm>

#include "client/boot/Future.h"

namespace zantalia {

constinit const KgameStatus KgameStatus::Disabled{0};
constinit const KgameStatus KgameStatus::Enabled{1};
constinit const KgameStatus KgameStatus::QA{2};
constinit const KgameStatus KgameStatus::ComingSoon{3};
constinit const KgameStatus KgameStatus::VIPOnly{4};

Game::Game(int id, int gameWorld, int category, std::string name, std::string icon, const KgameStatus& status,
           std::string downloadURL, double scoreMultiplier, int iMenuRank)
    : id_(id & 0xFFFF),
      flags_(std::uint32_t(id) & 0xFFFF0000),
      name_(std::move(name)),
      category_(category),
      iconSymbol_(std::move(icon)),
      downloadURL_(std::move(downloadURL)),
      kworld_(Kworld::fromValue(gameWorld)),
      scoreMultiplier_(scoreMultiplier),
      iMenuRank_(iMenuRank),
      enabledStatus_(status) {}

bool Game::isDazmoraGame() const { return std::ranges::find(DazmoraGames, name_) != std::end(DazmoraGames); }

bool Game::shouldExcludeFromMenu() const {
    return (kworld_ && kworld_->fDazmora()) || name_.starts_with("slotmachine");
}

bool Game::fCanBePlayed() const {
    if (!isPlace() || !fPlaceIsOpen) return false;
    RoomDetails details;
    return fPlaceIsOpen(getPlaceAndDetails(details));
}

std::string Game::getWrapper() const {
    if (isDazmoraGame()) return "gamewrappers/slots";
    if (name_ == "viravarur" || name_ == "viravarur2") return "gamewrappers/viravarur";
    if (name_ == "dinerdash") return "gamewrappers/dinerdash";
    return "gamewrappers/generic";
}

// --- places ---

// Machines that the sister world has drawn anew. The first whose word a name contains counts.
struct NewMachine {
    std::string_view word, from, to;
};
static constexpr NewMachine kNewMachines[] = {
    {"classic", "slotmachine/classic", "slotmachine_gpu/fruit_shoot"},
    {"happyhour", "slotmachine/happyhour", "slotmachine_gpu/happy_hour"},
    {"hunk", "slotmachine/hunk", "slotmachine_gpu/pumped_up_payday"},
    {"jetsetters", "slotmachine/jetsetters", "slotmachine_gpu/jet_setters"},
    {"nsfw_construction", "slotmachine/nsfw_construction", "slotmachine_gpu/nsfw_construction"},
    {"nsfw_cop", "slotmachine/nsfw_cop", "slotmachine_gpu/nsfw_cop"},
    {"nsfw_cowboy", "slotmachine/nsfw_cowboy", "slotmachine_gpu/nsfw_cowboy"},
    {"nsfw_doctor", "slotmachine/nsfw_doctor", "slotmachine_gpu/nsfw_doctor"},
    {"nsfw_sailor", "slotmachine/nsfw_sailor", "slotmachine_gpu/nsfw_sailor"},
    {"shoebox4", "slotmachine/shoebox4", "slotmachine_gpu/shoebox_slots"},
    {"shoebox", "slotmachine/shoebox", "slotmachine_gpu/shoebox_slots"},
};

static void moveToNewMachine(std::string& name) {
    auto found = std::ranges::find_if(
        kNewMachines, [&](const NewMachine& machine) { return name.find(machine.word) != name.npos; });
    if (found == std::end(kNewMachines)) return;
    const std::size_t at = name.find(found->from);
    if (at != name.npos) name.replace(at, found->from.size(), found->to);
}

std::string Game::getPlaceAndDetails(RoomDetails& details) const {
    if (!isPlace()) return {};
    if (name_.starts_with("slotmachine/") || name_.starts_with("slotmachine_gpu/") || name_.starts_with("videopoker")) {
        if (Future::fEnabled() && kworld_ && kworld_->fDazmora()) moveToNewMachine(name_);
        const std::size_t slash = name_.find('/');
        if (slash == name_.npos) return name_;
        const std::string machine = name_.substr(slash + 1, name_.find('/', slash + 1) - slash - 1);
        details.add({Tag::kTagGameName, Types::STRING, machine});
        return name_.substr(0, slash);
    }
    if (name_ == "pool_game_8ball" || name_ == "pool_game_9ball") {
        details.add({Tag::kTagCustomGame23, Types::INTEGER, name_[10] - '0'});
        return "pool_game";
    }
    return name_;
}

// --- the catalogue ---

static std::vector<std::vector<Game>>& tables() {
    static auto& tables = *new std::vector<std::vector<Game>>;
    if (!tables.empty()) return tables;
    tables.resize(Games::kCategories);
#define GAME(id, flags, world, table, name, icon, status, multiplier, rank) \
    tables[Game::table].emplace_back(                                       \
        int((flags) | id), world, Game::table, name, icon, KgameStatus::status, "", multiplier, rank);
    constexpr std::uint32_t kNew = Game::kNew, kPlace = Game::kPlace, kFeatured = Game::kFeatured,
                            kExternalLink = Game::kExternalLink;
#define CASINO(row, id, flags, world, table, name, icon, status, multiplier, rank, ...) \
    GAME(id, flags, world, table, name, icon, status, multiplier, rank)
#include "client/model/Games.def"
    return tables;
}

std::vector<Game>* Games::getGames(int category) {
    return category >= 0 && category < kCategories ? &tables()[category] : nullptr;
}

Game* Games::getGame(std::string_view name) {
    for (std::vector<Game>& table : tables()) {
        auto found = std::ranges::find(table, name, &Game::getName);
        if (found != table.end()) return &*found;
    }
    return nullptr;
}

const char* Games::getCategoryName(int category) {
    return category >= 0 && category < kCategories ? Game::CategoryNames[category] : nullptr;
}

void Games::reset() { tables().clear(); }

void Game::forEachGame(const std::function<void(Game&)>& callback) {
    for (std::vector<Game>& table : tables()) std::ranges::for_each(table, callback);
}

template <class Test>
static std::vector<Game*> gamesThat(Test test) {
    std::vector<Game*> found;
    Game::forEachGame([&](Game& game) {
        if (test(game)) found.push_back(&game);
    });
    return found;
}

template <class Test>
static Game* lastThat(Test test) {
    const std::vector<Game*> found = gamesThat(test);
    return found.empty() ? nullptr : found.back();
}

Game* Game::getGameByName(std::string_view name) {
    return lastThat([=](const Game& game) { return game.name_ == name; });
}

Game* Game::getGameByID(int id) {
    return lastThat([=](const Game& game) { return game.id_ == id; });
}

std::vector<Game*> Game::getFeaturedGames() { return gamesThat(std::mem_fn(&Game::isFeatured)); }

std::vector<Game*> Game::getNewGames(std::size_t max) {
    std::vector<Game*> games = gamesThat(std::mem_fn(&Game::isNew));
    std::ranges::sort(games, std::greater(), &Game::id_);
    if (games.size() > max) games.resize(max);
    return games;
}

std::vector<Game*> Game::getGamesByCategory(int category) {
    return gamesThat([=](const Game& game) { return game.category_ == category; });
}

double Game::comparePopularity(const Game& a, const Game& b) {
    return a.averageTime_ == b.averageTime_ ? compareID(a, b) : a.averageTime_ - b.averageTime_;
}

int Game::compareTitle(const Game& a, const Game& b) { return b.getDisplayName().compare(a.getDisplayName()); }

}  // namespace zantalia
