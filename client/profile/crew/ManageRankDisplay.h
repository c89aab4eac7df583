#pragma once
#include "client/model/CrewRanks.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia {

// All ranks of a crew, with their names and rights. It works on a copy: what the server refuses is seen nowhere.
class ManageRankDisplay : public ScrollableTabPane {
public:
    // Opens it in a box. Calls back when something was saved.
    static void open(const Ref<CrewRanks>& table, bool fEdit, Callback<void()> saved);

    ManageRankDisplay(const Ref<CrewRanks>& table, bool fEdit, Callback<void()> saved);
    void save();

private:
    int addRank(int rank, int y);
    std::string unfinished(const LocaleTextField& name) const;
    void onSaved(bool fSaved);
    void goOnWriting(const char* title, const char* why);

    const Ref<CrewRanks> table_;
    const bool fEdit_;
    Callback<void()> saved_;
    std::vector<Ref<LocaleTextField>> names_;                   // by rank, from the first
    std::map<std::pair<int, int>, Ref<SpriteCheckbox>> boxes_;  // by rank and right
};

}  // namespace zantalia
