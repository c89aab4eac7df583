#include "client/rooms/Dusk.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kAtStage = 0, kAtWindow = 0x99000000;

Dusk::Dusk() {
    setName("dusk");
    stageGlobal()->listen("resize", this, &Dusk::fill);
    fill();
}

void Dusk::stay() {
    const Point corner = SpriteStage2d::mapCoordToLocal(parent(), {});
    setPosition(corner.x, corner.y);
    setScale(1 / parent()->scaleX());
}

void Dusk::fill() {
    constexpr Rect stage{0, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight};
    const Rect window = SpriteStage2d::window();
    const std::uint32_t night = Palette::here(Colors::Ink);
    graphics().clear();
    const auto band = [this, night](Point from, Point to, const Rect& area) {
        if (area.width <= 0 || area.height <= 0) return;
        Paint paint;
        paint.kind = Paint::Linear;
        const Point way = to - from;
        paint.matrix = {way.x, way.y, -way.y, way.x, from.x, from.y};
        paint.stops = {{0, kAtStage | night}, {1, kAtWindow | night}};
        graphics().beginFill(paint);
        graphics().drawRect(area.x, area.y, area.width, area.height);
        graphics().endFill();
    };
    band({0, 0}, {window.x, 0}, {window.x, 0, -window.x, stage.height});
    band({stage.width, 0}, {window.right(), 0}, {stage.width, 0, -window.x, stage.height});
    band({0, 0}, {0, window.y}, {0, window.y, stage.width, -window.y});
    band({0, stage.height}, {0, window.bottom()}, {0, stage.height, stage.width, -window.y});
}

}  // namespace zantalia
