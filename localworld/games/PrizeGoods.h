#pragma once
#include <string>
#include <vector>

#include "client/model/ItemRecord.h"
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace localworld {

class Texts;
class World;

// Something that can be won: coins, or so many of a thing.
struct Won {
    int coins = 0;
    const Item* item = nullptr;
    int count = 1;

    // Each amount of coins is a thing of its own.
    int id() const;
    std::string category() const;
    // The fields by which the program knows an item; the name tells how many.
    zantalia::ItemRecord record(const Texts& texts) const;
    std::string name(const Texts& texts) const;
};

// What the wheel and the bubbles are filled with. The shares lie in content/prizes.json.
class PrizeGoods {
public:
    explicit PrizeGoods(World& world);

    // All cards of a wheel, in any order.
    std::vector<Won> wheel(const Account& player);
    // Another one of that category.
    Won another(const std::string& category, const Account& player);

    struct Bubble {
        int tokens;
        std::vector<Won> things;
    };
    std::vector<Bubble> bubbles(const Account& player, bool fCoinsOnly);

private:
    // For sale at up to that price, and he can use it. Clothes: he lacks it.
    std::vector<const Item*> wares(const Account& player, int dearest, const std::string& category) const;
    const Item* anyOf(const std::vector<const Item*>& items);
    std::vector<Won> worth(int coins, const Account& player);
    int coinsOf(const runtime::Json& amount) const;

    World& world_;
    runtime::Json shares_;
};

// He has it, without a list of all his things: what he has won shows where it was won.
void giveWon(World& world, Account& account, const Won& won);
// The thing to throw that comes with a level.
Won giftOfLevel(const World& world, int level);

}  // namespace localworld
