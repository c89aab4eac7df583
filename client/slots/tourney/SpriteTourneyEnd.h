#pragma once
#include "client/catalog/Tourney.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The player has used all his credits: his place for now, and how long the others still play.
class SpriteTourneyEnd : public SpriteModal {
public:
    // Once the server has said which place that is.
    static void show(const Ref<Tourney>& tourney, const std::string& machine);

    SpriteTourneyEnd(const std::string& name, int rank, int players, double millisecondsLeft);

private:
    void onEscape() override;
};

}  // namespace zantalia
