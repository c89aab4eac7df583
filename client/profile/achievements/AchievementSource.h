#pragma once
#include "client/catalog/CasinoGame.h"
#include "client/core/broadcasting/Subject.h"
#include "client/profile/achievements/Achievement.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/quests/QuestRequests.h"

namespace zantalia {

// An achievement as the page shows it, wherever it comes from.
struct AchievementEntry {
    int id = 0;
    CasinoGame* game = nullptr;   // that it is filed under
    std::string title, about;     // what it asks for; empty while nobody may know
    std::string toUnlock;         // the title of the one that comes first, where that is told
    std::optional<double> coins;  // that are still to be earned
    int reward = 0;               // in coins, also when they have been
    int cAchieved = 0;            // how often it counts as reached
    bool fAchieved = false, fLocked = false, fNewest = false;
};

// Where a player's achievements come from. Each world keeps them in a form of its own.
class AchievementSource : public runtime::Shared {
public:
    using Entries = std::vector<AchievementEntry>;
    using Function = Callback<void(Entries)>;

    static Ref<AchievementSource> create();  // that of the running world
    static Subject& changed();               // he has just reached another one
    // Calls back with all that can be shown, in the server's order; with none when no answer will come.
    virtual void load(Function function) = 0;
    // Whose games are listed together.
    virtual std::vector<const CasinoGameCat*> cardCategories() const = 0;
    virtual bool fListsCategoriesAtOnce() const = 0;  // or when the entries have come
    virtual const char* currentTitleLabel() const = 0;
};

// Wears an achievement as a title.
class SreqChangeProperty : public SreqFor<SretvalOf<StatusReply>> {
public:
    enum Type { INTEGER = 3 };
    SreqChangeProperty(Tag field, Type type, int value) : SreqFor(MsgTag::kTagMessageChangeProperty, Ksocket::Info) {
        write(ChangeProperty(field.getValue(), int(type), value));
    }
};

}  // namespace zantalia
