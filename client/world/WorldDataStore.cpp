#include "client/world/WorldDataStore.h"

#include <algorithm>

#include "client/core/PlayerReset.h"

namespace zantalia {

using WorldData = std::vector<std::pair<Value, Value>>;

static WorldData& worldData() {
    static WorldData data;
    return data;
}

static const PlayerReset::Entry kForgetWorldData([] { worldData().clear(); });

static WorldData::iterator findWorldData(const Value& key) {
    return std::find_if(worldData().begin(), worldData().end(), [&](const auto& entry) { return entry.first == key; });
}

void WorldDataStore::addItem(const Value& key, Value item) {
    auto found = findWorldData(key);
    if (found == worldData().end()) {
        worldData().emplace_back(key, std::move(item));
    } else {
        found->second = std::move(item);
    }
}

void WorldDataStore::removeItem(const Value& key) {
    auto found = findWorldData(key);
    if (found != worldData().end()) worldData().erase(found);
}

Value WorldDataStore::getItem(const Value& key) {
    auto found = findWorldData(key);
    return found == worldData().end() ? Value() : found->second;
}

}  // namespace zantalia
