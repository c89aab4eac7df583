#pragma once
#include <cstdint>

#include "client/model/ItemRecord.h"
#include "localworld/messages.h"

namespace localworld {

struct Item;
class World;

// What the stores sell today, and for how much.
class Shop {
public:
    static constexpr int kClothing = 1, kFurniture = 2;  // groups of goods: the stores that have them

    explicit Shop(World& world);

    // Some things are sold in one month of the year only.
    static bool isSold(const Item& item);
    // The part taken off the price. On the first day of the world and every seventh after it, a fifth of the goods
    // costs less; another fifth each time.
    double discount(const Item& item) const;
    int saleDay() const;        // its number; of the next one when there is none today
    int minutesToSale() const;  // below zero: it began so long ago
    // The item as a store shows it.
    zantalia::ItemRecord describe(const Item& item) const;
    // Each week other designs stand in front.
    bool isNew(const Item& item) const;

private:
    int week() const;

    std::int64_t opened_;
};

}  // namespace localworld
