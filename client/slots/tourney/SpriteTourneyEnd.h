#pragma once
#include "client/catalog/TourneyRequests.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// The player has used all his credits, or the time is over: his place, and how long the others still play.
class SpriteTourneyEnd : public SpriteModal {
public:
    static void show(const Tourney& tourney, const std::string& machine);

    SpriteTourneyEnd(const std::string& name, double millisecondsLeft);

private:
    void showPlace(const TourneyScores& scores);  // once the server has said it
    void onEscape() override;

    bool fOver_;
    Ref<LocaleTextField> place_;
};

}  // namespace zantalia
