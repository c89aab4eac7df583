#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/model/ItemRecord.h"
#include "localworld/Catalogue.h"
#include "localworld/Store.h"
#include "localworld/messages.h"

namespace localworld {

struct Owned;
class World;

// A thing that somebody sells on the marketplace: for coins, or for what others offer.
struct Listing {
    int rank = 0;
    const Item* item = nullptr;
    int seller = 0;
    int price = 0;     // 0: for trade
    std::string wish;  // what he would like for it
    std::int64_t until = 0;
    std::int64_t due = 0;  // an inhabitant looks at it; 0: never again

    bool fTrade() const { return price == 0; }
    zantalia::ItemRecord record() const;
};

// The marketplace. What lies there belongs to nobody until it is sold or comes back: so it can't be worn, placed or
// sold twice.
class Market {
public:
    explicit Market(World& world);

    std::vector<Listing> listings(int seller = 0);  // newest first; 0: everybody's
    void put(int seller, const Owned& thing, int price, const std::string& wish);
    // A thing that comes into the market with an inhabitant: they own nothing.
    void stock(int seller, const Item& item, int price, const std::string& wish, std::int64_t until);

    bool hasStalls();  // of inhabitants
    // An inhabitant looks at a player's thing once, 5 to 60 minutes after it came.
    std::vector<Listing> dueForALook();
    void lookAgain(const Listing& listing, std::int64_t at);

    // To its new owner, from the marketplace or from among the things of the old one. What an inhabitant gets is gone.
    // Throws when the old owner hasn't got it.
    void handOver(int rank, int from, int to);
    bool has(int owner, int rank);
    const Item* itemOf(int rank);

    void sold(const Listing& listing, int buyer);  // by a player
    int soldOn(int seller, std::int64_t day);      // to inhabitants
    // What it goes for, in coins. Without a sale, so much of the store's price; what costs gems is not traded.
    // Of a thing that players have not sold yet. Their sales don't move it.
    static int usualPrice(const Item& item) { return item.coins * 3 / 4; }
    int averagePrice(const Item& item);
    int lastPrice(const Item& item);
    zantalia::MarketPrice prices(const Item& item) { return {item.id, {averagePrice(item), lastPrice(item)}}; }

private:
    std::vector<Listing> read(const std::string& condition, const std::vector<Cell>& values);

    World& world_;
};

}  // namespace localworld
