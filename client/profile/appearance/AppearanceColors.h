#pragma once
#include "client/assets/LoadHelper.h"
#include "client/ui/SpriteGridSelect.h"

namespace zantalia {

// The colours that people may choose for themselves, from colors.xml.
class AppearanceColors : public runtime::Shared {
public:
    using Colors = std::vector<int>;
    explicit AppearanceColors(runtime::Callback<void()> onLoaded);

    const Colors& getSkinColors() const { return skin_; }
    const Colors& getHairColors() const { return hair_; }  // of brows and eyes as well
    const Colors& getPremiumHairColors() const { return premium_; }
    static int findClosestColor(int color, const Colors& colors);  // 0 without any

private:
    void onFile(LoadHelper& loader);

    runtime::Callback<void()> onLoaded_;
    Ref<LoadHelper> loader_;
    Colors skin_, hair_, premium_;
};

}  // namespace zantalia
