#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

class WorldPerson;

// An item that the player keeps, or else something with a picture and a name to throw once.
struct MiniQuestReward {
    int itemID = 0;
    std::string url, name;
};

// Little games that nobody announces: do the right things with the right inhabitants, one after the other, and
// something falls into your hands. Each works once an evening.
class MiniQuestManager : public runtime::Shared {
public:
    // The inhabitant is here: what begins with him may begin.
    void setEntryConditions(const WorldPerson* me, const WorldPerson& npc);
    // Actions are "find(person)", "click(person)" and "throw(person)". None: nothing was won.
    std::optional<std::vector<MiniQuestReward>> update(const WorldPerson* me, const WorldPerson& npc,
                                                       std::string_view action);

private:
    std::set<int> met_;
    std::vector<std::size_t> progress_;  // steps done, for each of the table
};

}  // namespace zantalia
