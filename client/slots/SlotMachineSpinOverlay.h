#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// How many free spins are left, and what they pay. It slides in over its machine and out again.
class SlotMachineSpinOverlay : public runtime::Sprite {
public:
    explicit SlotMachineSpinOverlay(const std::string& art);

    bool isIn() const { return fIn_; }
    void animateIn(runtime::Container& machine);
    void animateOut();
    void setMultiplier(double multiplier);
    void setSpins(int spins);
    void updateSpins(int change) { setSpins(spins_ + change); }
    int getSpins() const { return spins_; }

private:
    void show(const Ref<LocaleTextField>& figure, const std::string& text, double x) const;
    Ref<LocaleTextField> left_, times_;
    int spins_ = 0;
    bool fIn_ = false;
};

}  // namespace zantalia
