#include "client/quests/NpcProperties.h"

#include <algorithm>

namespace zantalia {

namespace {

struct Npc {
    int userID;
    std::string_view name;
    bool fGivesQuests;
    std::string_view format;
};

constexpr Npc kNPCs[] = {
#include "client/quests/NpcTable.def"
};

const Npc* findNpc(int userid) {
    auto found = std::ranges::find(kNPCs, userid, &Npc::userID);
    return found == std::end(kNPCs) ? nullptr : found;
}

}  // namespace

std::string NpcProperties::getName(int userid) {
    const Npc* npc = findNpc(userid);
    return npc ? std::string(npc->name) : "";
}

bool NpcProperties::isInhabitant(int userid) { return findNpc(userid); }

int NpcProperties::getUserID(std::string_view name) {
    auto found = std::ranges::find(kNPCs, name, &Npc::name);
    return found == std::end(kNPCs) ? 0 : found->userID;
}

bool NpcProperties::isQuestGiver(int userid) {
    const Npc* npc = findNpc(userid);
    return npc && npc->fGivesQuests;
}

std::optional<ChatFormat> NpcProperties::getChatFormat(int userid) {
    const Npc* npc = findNpc(userid);
    return npc ? ChatFormat::read(npc->format) : std::nullopt;
}

}  // namespace zantalia
