#pragma once
#include <map>
#include <string>

namespace localworld {

class World;

// Coins that players have put on a table, a track or into a machine. They lie in the store until the game pays: if the
// world ends first, they are back in their owners' purses at the next start.
//
//     if (!world.wagers().take(player, "races", 20)) return refuse();
//     world.wagers().pay(player, "races", 50);
class Wagers {
public:
    explicit Wagers(World& world);
    // What lay there when the world ended.
    void giveBack();

    // From the purse to what lies there already. False when he hasn't that much.
    bool take(int player, const std::string& table, int coins);
    int lying(int player, const std::string& table) const;
    // What lies there now, by player: after a hand of cards it has changed owners.
    void note(const std::string& table, const std::map<int, int>& coins);
    // Ends his game: what he put there goes, and so much comes into his purse.
    void pay(int player, const std::string& table, int coins);

private:
    World& world_;
};

}  // namespace localworld
