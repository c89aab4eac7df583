#pragma once
#include "client/roomgames/races/RaceMessages.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

class FamiliarRace;

// The tab at the left edge from which one takes an ice cube. The next tap throws it, onto a lane or beside.
class IceCube : public runtime::Sprite {
public:
    static constexpr double kIceThrowTime = RaceMessages::kIceFlight;

    explicit IceCube(FamiliarRace& app);
    ~IceCube() override { drop(); }

    void show();
    void hide();
    void setEnabled(bool fEnabled);
    // The words stand where the last cube was thrown.
    void showError(const FString& text);

private:
    void take(runtime::MouseEvent& event);
    void drop();
    void follow(runtime::MouseEvent& event);
    void throwIt(runtime::MouseEvent& event);
    void showToolTip();
    void slideTo(double x);

    FamiliarRace& app_;
    Ref<SpriteButton> button_;
    Ref<runtime::Sprite> held_;    // none: nothing is thrown
    Ref<runtime::Sprite> ground_;  // takes the taps while one is held
    Ref<ToolTip> tooltip_;
    runtime::Point dest_;  // on the 2D stage
};

}  // namespace zantalia
