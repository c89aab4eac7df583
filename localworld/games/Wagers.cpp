#include "localworld/games/Wagers.h"

#include "client/core/text/StringUtils.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/World.h"

namespace localworld {

// "races 3001497" is one of the tracks.
static std::string_view gameOf(const std::string& table) { return std::string_view(table).substr(0, table.find(' ')); }

Wagers::Wagers(World& world) : world_(world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS wagers (player INTEGER REFERENCES players(id), place TEXT, "
        "coins INTEGER CHECK (coins >= 0), PRIMARY KEY (player, place))");
}

void Wagers::giveBack() {
    for (const auto& [player, place, coins] :
         world_.store().rows<int, std::string, int>("SELECT player, place, coins FROM wagers")) {
        world_.store().together([&] {
            pay(player, place, coins);
            tellNews(world_, player, "wagers.told", {zantalia::StringUtils::formatInteger(coins, ",")});
        });
    }
}

bool Wagers::take(int player, const std::string& table, int coins) {
    Account* account = world_.accounts().find(player);
    if (!account || coins <= 0 || account->coins < coins) return false;
    world_.store().together([&] {
        world_.store().run(
            "INSERT INTO wagers VALUES (?, ?, ?) ON CONFLICT (player, place) DO UPDATE SET coins = coins + "
            "excluded.coins",
            {player, table, coins});
        changePurse(world_, *account, -coins, 0, gameOf(table));
    });
    return true;
}

int Wagers::lying(int player, const std::string& table) const {
    return int(world_.store().one("SELECT coins FROM wagers WHERE player = ? AND place = ?", {player, table}).number());
}

void Wagers::note(const std::string& table, const std::map<int, int>& coins) {
    world_.store().together([&] {
        for (const auto& [player, amount] : coins) {
            world_.store().run("DELETE FROM wagers WHERE player = ? AND place = ?", {player, table});
            if (amount > 0) world_.store().run("INSERT INTO wagers VALUES (?, ?, ?)", {player, table, amount});
        }
    });
}

void Wagers::pay(int player, const std::string& table, int coins) {
    Account* account = world_.accounts().find(player);
    if (!account) return;
    world_.store().together([&] {
        world_.store().run("DELETE FROM wagers WHERE player = ? AND place = ?", {player, table});
        changePurse(world_, *account, coins, 0, gameOf(table));
    });
}

}  // namespace localworld
