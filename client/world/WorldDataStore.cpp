#include "client/world/WorldDataStore.h"

#include <algorithm>

#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"

namespace zantalia {

using WorldData = std::vector<std::pair<Value, Value>>;

static WorldData& worldData() {
    static WorldData data;
    return data;
}

// By whose they are. Also who signs out finds them when he is back.
static std::string ownRegister() { return TownMemory::ofPlayer("WorldData-"); }
static const PlayerReset::Entry kForgetWorldData([] {
    WorldDataStore::putAside();
    worldData().clear();
});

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
    if (found != worldData().end()) return found->second;
    if (!key.isNumber() || !SharedObjectHelper::hasValue(*key.text(), ownRegister())) return Value();
    const Value kept = SharedObjectHelper::readNumber(*key.text(), ownRegister());
    SharedObjectHelper::remove(*key.text(), ownRegister());
    addItem(key, kept);
    return kept;
}

void WorldDataStore::putAside() {
    for (const auto& [key, value] : worldData()) {
        if (key.isNumber() && value.isNumber()) {
            SharedObjectHelper::write(*key.text(), *value.number(), false, ownRegister());
        }
    }
}

void WorldDataStore::takeBack() {
    for (const auto& [key, value] : worldData()) {
        if (key.isNumber()) SharedObjectHelper::remove(*key.text(), ownRegister());
    }
}

}  // namespace zantalia
