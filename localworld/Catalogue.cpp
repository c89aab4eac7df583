#include "localworld/Catalogue.h"

#include <stdexcept>

#include "runtime/Files.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

using runtime::Json;

Json readList(const std::string& file) {
    Json list = Json::parse(runtime::Files::readAnywhere(file).value_or(""));
    if (!list.isList()) throw std::runtime_error("Can't read " + file);
    return list;
}

}  // namespace

void Item::addTo(MessageBody& body) const {
    body.addInteger(Tag::kDBItemID, id);
    body.addString(Tag::kDBItemURL, url);
    body.addString(Tag::kDBName, name);
    body.addString(Tag::kDBCategory, category);
    body.addString(Tag::kDBLocation, location);
    if (!type.empty()) body.addString(Tag::kDBType, type);
    body.addString(Tag::kDBSubType, subtype);
    body.addInteger(Tag::kDBCanWear, wear);
    body.addInteger(Tag::kDBMinimumLevel, level);
    body.addInteger(Tag::kDBCoinsBuyPrice, coins);
    body.addInteger(Tag::kDBGemsBuyPrice, gems);
    body.addInteger(Tag::kDBSellPrice, coins / 4);
    body.addBoolean(Tag::kDBCanBuy, !fFree());
}

Catalogue::Catalogue(const std::string& content) {
    for (const Json& entry : readList(content + "/items.json")) {
        Item item;
        item.id = int(entry["id"].integer());
        item.url = entry["url"].text();
        item.name = entry["name"].text();
        item.category = entry["category"].text();
        item.location = entry["location"].text();
        item.type = entry["type"].text();
        item.subtype = entry["subtype"].text();
        item.wear = int(entry["wear"].integer());
        item.level = int(entry["level"].integer(1));
        item.coins = int(entry["coins"].integer());
        item.gems = int(entry["gems"].integer());
        item.move = entry["move"].text();
        item.fStarter = entry["starter"].flag();
        const Item& kept = items_[item.id] = item;
        byUrl_[kept.url] = &kept;
    }
    for (const Json& entry : readList(content + "/figures.json")) {
        Figure figure;
        figure.id = entry["id"].text();
        figure.fMale = entry["body"].text() == "male";
        for (const Json& url : entry["items"]) {
            if (const Item* item = itemAt("i/avatars/" + url.text())) figure.items.push_back(item);
        }
        for (const Json::Member& colour : entry["colours"].members()) {
            figure.colours[colour.name] = int(std::stoul("0" + colour.value.text().substr(1), nullptr, 16));
        }
        figures_[figure.id] = std::move(figure);
    }
}

const Item* Catalogue::item(int id) const {
    auto found = items_.find(id);
    return found == items_.end() ? nullptr : &found->second;
}

const Item* Catalogue::itemAt(const std::string& url) const {
    auto found = byUrl_.find(url);
    return found == byUrl_.end() ? nullptr : found->second;
}

const Figure* Catalogue::figure(const std::string& id) const {
    auto found = figures_.find(id);
    return found == figures_.end() ? nullptr : &found->second;
}

std::vector<const Figure*> Catalogue::newcomers(bool fMale) const {
    std::vector<const Figure*> found;
    for (const auto& [id, figure] : figures_) {
        if (id.starts_with(fMale ? "male" : "female")) found.push_back(&figure);
    }
    return found;
}

}  // namespace localworld
