#pragma once
#include <string>

namespace localworld {

// What designers turn: content/economy.json, under the same names. Amounts are those of Zantalia. What programs read,
// too, stands in content/config/properties.xml, under the name in quotes.
struct Rates {
    struct {
        int firstExperience, moreExperience;  // for the second level, and more for each that follows
        int coins, gems;                      // that a new level pays: its number times so many coins
    } levels;
    struct {
        int coins, sisterCoins, gems;
    } newcomers;
    struct {
        int coins, sisterCoins;  // for a guest who saves his character: "saving"
    } saving;
    struct {
        int sisterCoins;  // on the first visit of a day
    } comingBack;
    struct {
        int coinsADay, experienceADay;  // at most
    } work;
    struct {
        int aDay, percentAMinute;  // at most; the percents are those of a visitor's meter
    } tokens;
    struct {
        int paysBackPercent;  // of the price in coins: "sellback"
        int salePercent;      // taken off on a sale day
        int clubBackPercent;  // of what golden food costs: members of the club get it back
    } shops;
    struct {
        int askPercent, payPercent;  // of a shop's price: what the town wants for its things, and pays for others'
        int buysADay;                // of one player
        int days;                    // that a thing lies there: "saledays"
    } market;
    int crewLetter;   // coins, to all members: "sendCrewMessage"
    int sisterTimes;  // as much costs and pays all that isn't a stake in the sister world
};

const Rates& rates();
// To be called before the world does anything. Throws when a number is missing.
void readRates(const std::string& content);

}  // namespace localworld
