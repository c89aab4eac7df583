#include "client/quests/MiniQuestManager.h"

#include "client/avatar/WorldPerson.h"
#include "client/core/localization/GlobalStringResources.h"

namespace zantalia {

namespace {

struct MiniStep {
    int npc;
    std::string_view action;
};
struct MiniQuest {
    std::vector<MiniStep> steps;
    int itemID;
    const char *url, *name;  // the name is a key of the texts
};

constexpr int kMarlo = 97001, kEbba = 97003, kPim = 97004, kOdile = 97005;

const std::vector<MiniQuest>& miniQuests() {
    static const std::vector<MiniQuest> all = {
        // Whoever takes Pim's letter to Odile gets her answer to pass on.
        {{{kPim, "click(person)"}, {kOdile, "click(person)"}, {kPim, "click(person)"}},
         0,
         "i/throwables/loveletter",
         "item.throwables.loveletter"},
        // Something thrown over the lamp, something back from the sea.
        {{{kMarlo, "throw(person)"}, {kEbba, "throw(person)"}}, 0, "i/throwables/starfish", "item.throwables.starfish"},
    };
    return all;
}

}  // namespace

void MiniQuestManager::setEntryConditions(const WorldPerson* me, const WorldPerson& npc) {
    if (me) met_.insert(npc.getUserID());
}

std::optional<std::vector<MiniQuestReward>> MiniQuestManager::update(
    const WorldPerson* me, const WorldPerson& npc, std::string_view action) {
    const auto& all = miniQuests();
    progress_.resize(all.size());
    std::optional<std::vector<MiniQuestReward>> won;
    for (std::size_t i = 0; me && i < all.size(); ++i) {
        const MiniQuest& quest = all[i];
        std::size_t& step = progress_[i];
        if (step == quest.steps.size() || !met_.contains(quest.steps.front().npc)) continue;
        if (quest.steps[step].npc != npc.getUserID() || quest.steps[step].action != action) continue;
        if (++step < quest.steps.size()) continue;
        if (!won) won.emplace();
        won->push_back({quest.itemID, quest.url, GlobalStringResources::getString(quest.name)});
    }
    return won;
}

}  // namespace zantalia
