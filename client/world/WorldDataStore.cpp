/*
 * Keeps values under a key in two places. A number under a number key goes through
 * SharedObjectHelper into a register that belongs to the player, and other pairs go into a list in
 * memory. getItem() asks the list before the register, and the list is emptied by the entry given
 * to PlayerReset.
 */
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

// What is counted, by whose it is.
static std::string ownRegister() { return TownMemory::ofPlayer("WorldData-"); }
static const PlayerReset::Entry kForgetWorldData([] { worldData().clear(); });

static WorldData::iterator findWorldData(const Value& key) {
    // A plain search by equality. addItem() replaces what it finds here, so a key stands in the
    // list at most once.
    return std::find_if(worldData().begin(), worldData().end(), [&](const auto& entry) { return entry.first == key; });
}

void WorldDataStore::addItem(const Value& key, Value item) {
    if (key.isNumber() && item.isNumber()) {
        return SharedObjectHelper::write(*key.text(), *item.number(), true, ownRegister());
    }
    auto found = findWorldData(key);
    if (found == worldData().end()) {
        worldData().emplace_back(key, std::move(item));
    } else {
        found->second = std::move(item);
    }
}

void WorldDataStore::removeItem(const Value& key) {
    // A number key may have its value in either place, so both are cleared.
    if (key.isNumber()) SharedObjectHelper::remove(*key.text(), ownRegister());
    auto found = findWorldData(key);
    if (found != worldData().end()) worldData().erase(found);
}

Value WorldDataStore::getItem(const Value& key) {
    auto found = findWorldData(key);
    if (found != worldData().end()) return found->second;
    if (!key.isNumber() || !SharedObjectHelper::hasValue(*key.text(), ownRegister())) return Value();
    return SharedObjectHelper::readNumber(*key.text(), ownRegister());
}

}  // namespace zantalia
