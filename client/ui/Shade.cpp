#include "client/ui/Shade.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

Shade::Shade(std::uint32_t color, double alpha) : color_(color), alpha_(alpha) {
    stageGlobal()->listen("resize", this, &Shade::fill);
    fill();
}

void Shade::fill() {
    const runtime::Rect window = SpriteStage2d::window();
    graphics().clear();
    DrawUtils::fillRect(graphics(), window.x, window.y, window.width, window.height, color_, alpha_);
}

}  // namespace zantalia
