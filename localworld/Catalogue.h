#pragma once
#include <map>
#include <string>
#include <vector>

#include "localworld/messages.h"

namespace localworld {

using runtime::Ref;

// What stands in content/items.json.
struct Item {
    int id = 0;
    std::string url;
    std::string name;  // a key of the texts
    std::string category, location, type, subtype;
    int wear = 0;  // bodies that may wear it: 1 female, 2 male
    int level = 1;
    int coins = 0, gems = 0;
    std::string move = {};  // that it brings while it is worn
    bool fStarter = false;

    bool fFree() const { return coins == 0 && gems == 0; }
    // Throwables and emoticons are counted, not owned one by one.
    bool fCounted() const { return category == "e"; }
    bool fClothes() const { return category == "c" || category == "s"; }
    bool fFee() const { return category == "f"; }  // the price of a service
    // The fields by which the program knows an item.
    void addTo(MessageBody& body) const;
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
    // Reads items.json and figures.json of the content folder. Throws when one is missing.
    explicit Catalogue(const std::string& content);

    const Item* item(int id) const;
    const Item* itemAt(const std::string& url) const;
    const std::map<int, Item>& items() const { return items_; }
    const Figure* figure(const std::string& id) const;
    std::vector<const Figure*> newcomers(bool fMale) const;

private:
    std::map<int, Item> items_;
    std::map<std::string, const Item*> byUrl_;
    std::map<std::string, Figure> figures_;
};

}  // namespace localworld
