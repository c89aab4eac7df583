// Puts a world together, and does nothing else: its parts know the world, which doesn't know them.
#include <filesystem>

#include "client/boot/Kworld.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/Market.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Friends.h"
#include "localworld/games/Wagers.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace localworld {

// All that follows counts with them.
static std::string withRates(std::string content) {
    readRates(content);
    return content;
}

World::World(std::string content, const std::string& memory, Town town, std::string page)
    : town_(town),
      page_(std::move(page)),
      content_(withRates(std::move(content))),
      folder_(std::filesystem::path(memory).parent_path().string()),
      store_(memory),
      catalogue_(std::make_unique<Catalogue>(content_, int(coinsHere(*this, 1)))),
      accounts_(std::make_unique<Accounts>(store_, *catalogue_)),
      texts_(std::make_unique<Texts>(content_, edition().stringPrefix(), isAlone())),
      words_(std::make_unique<Words>(content_)),
      homes_(std::make_unique<Homes>(*this)),
      shop_(std::make_unique<Shop>(*this)),
      market_(std::make_unique<Market>(*this)) {
    catalogue_->sellFor(isDazmora());
    if (isDazmora()) accounts_->newcomersCoins = rates().newcomers.sisterCoins;
    if (runtime::Clock::isTestTime()) runtime::Chance::begin(1);  // the same in every world, whatever ran before
    wagers_ = std::make_unique<Wagers>(*this);
    asked_ = std::make_unique<Asked>(*this);
    // On his own line he would come to a room that he doesn't leave with it.
    on(MsgTag::kTagMessageChangeRoom, [this](Connection& by, const Question<RoomWish>& asked) {
        if (by.isTown()) arrive(by, asked);
    });
    enterFeatures();
    inhabitants_ = std::make_unique<Inhabitants>(*this);
    makeOldFriends(*this);
    wagers_->giveBack();
    store_.run("CREATE TABLE IF NOT EXISTS heard (player INTEGER PRIMARY KEY, program INTEGER, last INTEGER)");
    store_.run("CREATE TABLE IF NOT EXISTS unheard (player INTEGER, frame TEXT)");
    for (const auto& [player, frame] :
         store_.rows<int, std::string>("SELECT player, frame FROM unheard ORDER BY rowid")) {
        unheard_[player].push_back({frame});
    }
    heartbeat_ = runtime::make<runtime::Timer>(kHeartbeat, 0, runtime::Listener(this, &World::checkAlive));
    lastBeat_ = runtime::Clock::now();
    heartbeat_->start();
}

World::~World() {
    // Rooms and their people hold each other.
    for (const auto& [id, person] : people_) person->room_ = person->left = nullptr;
    for (const Ref<Connection>& connection : connections_) {
        connection->line_ = {};
        connection->person_ = nullptr;
    }
}

}  // namespace localworld
