#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// Moves on the loading screen while there is no advertising.
class SpriteRoomLoadingAnimation : public runtime::Sprite {
public:
    SpriteRoomLoadingAnimation();
    void start();
    void stop();

private:
    Ref<runtime::Clip> clip_;
};

// Something worth knowing, another one each time.
class LabelRoomLoadingProTips : public LocaleTextField {
public:
    LabelRoomLoadingProTips();
    void showNextTip();

private:
    int tip_;
};

}  // namespace zantalia
