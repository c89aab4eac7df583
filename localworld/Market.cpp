#include "localworld/Market.h"

#include <algorithm>
#include <stdexcept>

#include "client/model/Ksaletype.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/World.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

using zantalia::Ksaletype;

zantalia::ItemRecord Listing::record() const {
    zantalia::ItemRecord record = item->record();
    record.rank_ = rank;
    record.ownerID_ = seller;
    record.saleDate_ = until;
    record.saleType_ = (fTrade() ? Ksaletype::Trade : Ksaletype::Marketplace).dbvalue();
    record.askingPrice_ = price;
    record.tradeDescription_ = wish;
    return record;
}

Market::Market(World& world) : world_(world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS listings (rank INTEGER PRIMARY KEY REFERENCES things(rank) ON DELETE CASCADE, "
        "seller INTEGER, price INTEGER, wish TEXT, until INTEGER, due INTEGER)");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS sales (item INTEGER, price INTEGER, seller INTEGER, buyer INTEGER, sold INTEGER)");
    world.store().run("CREATE INDEX IF NOT EXISTS salesOfItem ON sales (item)");
}

std::vector<Listing> Market::read(const std::string& condition, const std::vector<Cell>& values) {
    std::vector<Listing> found;
    for (const auto& [rank, id, seller, price, wish, until, due] :
         world_.store().rows<int, int, int, int, std::string, std::int64_t, std::int64_t>(
             "SELECT rank, item, seller, price, wish, until, due FROM listings JOIN things USING (rank) WHERE " +
                 condition + " ORDER BY until DESC, rank DESC",
             values)) {
        const Item* item = world_.catalogue().item(id);
        if (item) found.push_back({rank, item, seller, price, wish, until, due});
    }
    return found;
}

std::vector<Listing> Market::listings(int seller) { return read("?1 = 0 OR seller = ?1", {seller}); }

std::vector<Listing> Market::dueForALook() {
    return read("due > 0 AND due < until AND due <= ?", {runtime::Clock::date()});
}

void Market::lookAgain(const Listing& listing, std::int64_t at) {
    world_.store().run("UPDATE listings SET due = ? WHERE rank = ?", {at, listing.rank});
}

bool Market::hasStalls() {
    return !world_.store()
                .one("SELECT 1 FROM listings WHERE seller NOT IN (SELECT id FROM players) AND until <= ?",
                     {dayBegan() + kDays})
                .isNull();
}

void Market::put(int seller, const Owned& thing, int price, const std::string& wish) {
    const std::int64_t now = runtime::Clock::date(), look = std::int64_t(Chance::between(5, 60) * kMinutes);
    world_.store().together([&] {
        world_.store().run(
            "UPDATE things SET player = NULL, status = 'm' WHERE rank = ? AND player = ?", {thing.rank, seller});
        if (world_.store().changedRows() != 1) throw std::runtime_error("Nobody sells what he hasn't got");
        world_.store().run("INSERT INTO listings VALUES (?, ?, ?, ?, ?, ?)",
                           {thing.rank, seller, price, wish, now + rates().market.days * kDays, now + look});
    });
}

void Market::stock(int seller, const Item& item, int price, const std::string& wish, std::int64_t until) {
    world_.store().run(
        "INSERT INTO things (item, status, count, since) VALUES (?, 'm', 1, ?)", {item.id, runtime::Clock::date()});
    world_.store().run(
        "INSERT INTO listings VALUES (?, ?, ?, ?, ?, ?)", {world_.store().lastId(), seller, price, wish, until, 0});
}

bool Market::has(int owner, int rank) {
    return !world_.store()
                .one("SELECT 1 FROM things LEFT JOIN listings USING (rank) WHERE rank = ?1 AND ?2 IN (seller, player)",
                     {rank, owner})
                .isNull();
}

const Item* Market::itemOf(int rank) {
    return world_.catalogue().item(int(world_.store().one("SELECT item FROM things WHERE rank = ?", {rank}).number()));
}

void Market::handOver(int rank, int from, int to) {
    world_.store().together([&] {
        if (!has(from, rank)) throw std::runtime_error("Nobody gives what he hasn't got");
        const Item* item = itemOf(rank);
        world_.store().run("DELETE FROM listings WHERE rank = ?", {rank});
        world_.store().run("DELETE FROM homes WHERE rank = ?", {rank});
        if (world_.accounts().find(to)) {
            world_.store().run("UPDATE things SET player = ?, status = ? WHERE rank = ?",
                               {to, item && item->fFurniture() ? "a" : "c", rank});
            // New to him. What lasts for a while has lasted already.
            if (to != from && item && !item->seconds) world_.accounts().setSince(rank, runtime::Clock::date());
        } else {
            world_.store().run("DELETE FROM things WHERE rank = ?", {rank});
        }
    });
}

void Market::sold(const Listing& listing, int buyer) {
    const std::int64_t when = world_.accounts().find(buyer) ? runtime::Clock::date() : listing.due;
    world_.store().run(
        "INSERT INTO sales VALUES (?, ?, ?, ?, ?)", {listing.item->id, listing.price, listing.seller, buyer, when});
}

int Market::soldOn(int seller, std::int64_t day) {
    return int(world_.store()
                   .one("SELECT count(*) FROM sales WHERE seller = ? AND sold >= ? AND sold < ? AND buyer NOT IN "
                        "(SELECT id FROM players)",
                        {seller, day, day + kDays})
                   .number());
}

int Market::averagePrice(const Item& item) {
    if (!item.fTradeable()) return 0;
    const Cell average = world_.store().one(
        "SELECT CAST(avg(price) AS INTEGER) FROM (SELECT price FROM sales WHERE item = ? ORDER BY rowid DESC LIMIT 20)",
        {item.id});
    return average.isNull() ? usualPrice(item) : int(average.number());
}

int Market::lastPrice(const Item& item) {
    return int(
        world_.store().one("SELECT price FROM sales WHERE item = ? ORDER BY rowid DESC LIMIT 1", {item.id}).number());
}

}  // namespace localworld
