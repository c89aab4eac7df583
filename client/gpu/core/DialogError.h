#pragma once
#include <string>

#include "runtime/Sprite.h"

namespace zantalia {

// Says which touches reach the GPU side.
class SpriteDebugContainer {
public:
    static inline bool fEnableGpuTouch = true;
};

// Developer mode's box for a fault: the message and where it came from, over the whole window.
class DialogError : public runtime::Sprite {
public:
    explicit DialogError(std::string message);
    void onClose() { removeFromParent(); }

    static inline int cdialogOnStage = 0;

private:
    void onAdded();
    void onRemoved();
    std::string message_;
};

}  // namespace zantalia
