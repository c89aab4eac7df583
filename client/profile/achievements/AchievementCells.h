#pragma once
#include "client/profile/achievements/AchievementSource.h"
#include "client/ui/Lazyimg.h"

namespace zantalia {

// A game in the column at the left: its logo, and how much of it is reached.
class LazyimgCasinoGameItem : public LazyimgDob {
public:
    LazyimgCasinoGameItem(CasinoGame& game, const Callback<void(CasinoGame&)>& onClick, bool fSelected, int cquestTotal,
                          int cquestAchieved);
    static constexpr int kWidth = 256, kHeight = 90;
};

// An achievement in the list: what it asks for and pays; one that is reached offers its title.
class LazyimgAchievement : public LazyimgDob {
public:
    using Function = Callback<void(const AchievementEntry&)>;
    LazyimgAchievement(const AchievementEntry& entry, std::uint32_t color, const char* currentTitleLabel,
                       const Function& onUseTitle, int width);
    static constexpr int kHeight = 64;
};

// The colours of a game, from left to right.
void fillWithTheme(runtime::Graphics& g, const CasinoGame* game, const runtime::Rect& box, double alpha, int radius,
                   bool fReversed = false);

}  // namespace zantalia
