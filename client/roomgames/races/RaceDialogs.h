#pragma once
#include "client/roomgames/races/RacePrize.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

struct ParamsGetItemInfo;

// Tells whoever had a flag which place his crab made, and what he has won, if anything.
class RaceResultsDialog : public DialogBase2 {
public:
    RaceResultsDialog(int place, const Ref<RacePrize>& prize);
};

// The other races, by their flags.
class RaceRoomSelectDialog : public runtime::Sprite {
public:
    RaceRoomSelectDialog(int itemidFlag, bool fFree);

private:
    void onFlags(const ParamsGetItemInfo& found);
    void choose(int itemidFlag);

    const int here_;
    const bool fFree_;
};

}  // namespace zantalia
