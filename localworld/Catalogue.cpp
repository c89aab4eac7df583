#include "localworld/Catalogue.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <stdexcept>

#include "client/model/ShopMessages.h"
#include "localworld/Plan.h"
#include "localworld/Rates.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

using runtime::Json;

Json readList(const std::string& file) {
    Json list = readPlan(file);
    if (!list.isList()) throw std::runtime_error("Can't read " + file);
    return list;
}

}  // namespace

zantalia::ItemRecord Item::record() const {
    zantalia::ItemRecord record{
        .itemID_ = id,
        .url_ = url,
        .nameBase_ = name,
        .description_ = description,
        .category_ = category,
        .location_ = location,
        .type_ = type,
        .subtype_ = subtype,
        .action_ = action,
        .canWear_ = std::uint32_t(wear)};
    record.minimumLevel_ = level;
    record.buyPriceCoins_ = coins;
    record.buyPriceGems_ = gems;
    record.sellPriceCoins_ = sell;
    record.isSellable_ = fSellable;
    record.isTradeable_ = fTradeable();
    record.canBuy_ = fForSale();
    record.designerID_ = designer;
    record.durationInSeconds_ = seconds;
    record.rarity_ = rarity;
    record.powerID_ = power;
    record.itemidEvolveParent_ = parent;
    return record;
}

// What cost gems never turns into coins, nor does what came out of a magic box: that goes back into it. Counted things
// cost as much for several.
static int sellPrice(const Json& entry, const Item& item) {
    const int usual = item.coins * rates().shops.paysBackPercent / 100 / (item.fCounted() ? zantalia::kSoldAtOnce : 1);
    return item.gems || !entry["parent"].isNull() ? 0 : int(entry["sell"].integer(usual));
}

void Catalogue::readGoods(const std::string& file) {
    for (const Json& entry : readList(file)) {
        const auto text = [&](const char* column) { return entry[column].text(); };
        const auto number = [&](const char* column) { return int(entry[column].integer()); };
        Item item;
        item.id = number("id");
        item.url = text("url");
        item.name = text("name");
        item.category = text("category");
        item.location = text("location");
        item.type = text("type");
        item.subtype = text("subtype");
        item.wear = number("wear");
        item.level = int(entry["level"].integer(1));
        item.coins = number("coins");
        item.gems = number("gems");
        item.sell = sellPrice(entry, item);
        item.move = text("move");
        item.stamp = text("stamp");
        item.description = text("description");
        item.action = text("action");
        item.pet = number("pet");
        item.designer = number("designer");
        item.seconds = number("seconds");
        item.rarity = number("rarity");
        item.power = number("power");
        item.parent = number("parent");
        item.month = number("month");
        item.group = number("group");
        item.fPrize = entry["prize"].flag();
        item.fStarter = entry["starter"].flag();
        item.fEvening = entry["evening"].flag();
        item.fTwin = entry["twin"].flag();
        if (items_.contains(item.id))
            throw std::runtime_error(file + ": another thing has the id " + std::to_string(item.id));
        const Item& kept = items_[item.id] = item;
        byUrl_.try_emplace(kept.url, &kept);  // a thing that lasts comes before the same for an hour
    }
}

void Catalogue::makeDearer(int times) {
    for (auto& [id, item] : items_) {
        item.coins *= times;
        item.sell *= times;
    }
}

Catalogue::Catalogue(const std::string& content, int dearer) {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(content + "/goods")) files.push_back(file.path());
    std::ranges::sort(files);  // the same everywhere
    for (const auto& file : files) readGoods(file.string());
    makeDearer(dearer);
    for (auto& [id, item] : items_) {
        const Item* sold = &item;
        while (sold->parent) sold = &items_.at(sold->parent);
        item.fSellable = sold->sell > 0;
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

void Catalogue::sellFor(bool fSister) {
    static const std::set<std::string> gardens = {"gpow", "gard", "nest", "flwr", "egg", "hatc"},
                                       sets = {"styl", "fun", "beac", "spor", "vip"};
    for (auto& [id, item] : items_) {
        const bool fElsewhere = fSister ? gardens.contains(item.subtype) : item.fEvening || sets.contains(item.subtype);
        if (fElsewhere) item.group = 0;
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
