#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/model/ItemRecord.h"
#include "localworld/messages.h"

namespace localworld {

using runtime::Ref;

// A line of the lists in content/goods; tools/content/items.py tells what the columns are.
struct Item {
    int id = 0;
    std::string url;
    std::string name;  // a key of the texts
    std::string category, location, type, subtype;
    int wear = 0;  // bodies that may wear it: 1 female, 2 male
    int level = 1;
    int coins = 0, gems = 0;
    int sell = 0;  // what stores pay for it
    std::string description = {}, action = {};
    int pet = 0;  // what a critter becomes when it is kept
    int designer = 0, seconds = 0, rarity = 0, power = 0, parent = 0, month = 0, group = 0;
    bool fPrize = false;     // won, not sold
    std::string move = {};   // that it brings while it is worn
    std::string stamp = {};  // its kind in the sister world's stamp book
    bool fStarter = false;
    bool fEvening = false;   // worn and sold in the sister world
    bool fTwin = false;      // the same is sold for coins, too
    bool fSellable = false;  // what changes goes back into its box, and is sold with that

    bool fFree() const { return coins == 0 && gems == 0; }
    // Throwables and emoticons are counted, not owned one by one.
    bool fCounted() const { return category == "e"; }
    bool fClothes() const { return category == "c" || category == "s"; }
    bool fFurniture() const { return category == "f" || category == "xf"; }  // and what holds some
    // Eggs too: they live in gardens, by rules of their own.
    bool fCritter() const { return subtype == "egg" || subtype == "hatc"; }
    bool fCharm() const { return subtype == "totem"; }  // of the sister world
    bool fFee() const { return category == "fee"; }     // the price of a service
    bool fForSale() const { return !fFree() && !fFee() && !fPrize && !parent; }
    // Players sell it to each other. What cost gems never turns into coins.
    bool fTradeable() const {
        return sell > 0 && !seconds && !fCritter() && (fClothes() || fFurniture() || category == "x");
    }
    zantalia::ItemRecord record() const;
};

// How somebody looks: a newcomer's first outfit, or an inhabitant's.
struct Figure {
    std::string id;
    bool fMale = false;
    std::vector<const Item*> items;
    std::map<std::string, int> colours;  // skin, hair, eye, brow
};

class Catalogue {
public:
    // Reads the folder goods and figures.json of the content folder. Throws when one is missing. What is sold for coins
    // costs so many times as much as it says there, stakes apart.
    explicit Catalogue(const std::string& content, int dearer = 1);
    // Only the sister world has sets and evening wear, and nobody has a garden there. No shop, market or auction sells
    // the others'.
    void sellFor(bool fSister);

    const Item* item(int id) const;
    const Item* itemAt(const std::string& url) const;
    const std::map<int, Item>& items() const { return items_; }
    const Figure* figure(const std::string& id) const;
    std::vector<const Figure*> newcomers(bool fMale) const;

private:
    void readGoods(const std::string& file);
    void makeDearer(int times);

    std::map<int, Item> items_;
    std::map<std::string, const Item*> byUrl_;
    std::map<std::string, Figure> figures_;
};

}  // namespace localworld
