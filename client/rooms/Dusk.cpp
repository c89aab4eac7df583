/*
 * Darkens the window outside the room with four bands, each running from clear at the room's edge
 * to dark at the window's. stay may be called again and again: it lines the sprite up with the
 * window every time but redraws only when a rectangle has changed. It needs a parent, whose scale
 * it cancels.
 */
#include "client/rooms/Dusk.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"

namespace zantalia {

using namespace runtime;

// The top byte is the opacity, combined below with the night colour: 0x99 is 153 of 255, or 0.6.
static constexpr std::uint32_t kAtRoom = 0, kAtWindow = 0x99000000;

Dusk::Dusk() { setName("dusk"); }

void Dusk::stay(const Rect& room) {
    // Puts the origin at the window's corner, so that fill can draw in stage coordinates.
    const Point corner = SpriteStage2d::mapCoordToLocal(parent(), {});
    setPosition(corner.x, corner.y);
    setScale(1 / parent()->scaleX());
    const Rect window = SpriteStage2d::window();
    if (room == room_ && window == window_) return;
    room_ = room;
    window_ = window;
    fill();
}

void Dusk::fill() {
    const std::uint32_t night = Palette::here(Colors::Ink);
    graphics().clear();
    const auto band = [this, night](Point from, Point to, const Rect& area) {
        // Where the room reaches the window's edge or beyond, there is nothing to cover.
        if (area.width < 1 || area.height < 1) return;
        Paint paint;
        paint.kind = Paint::Linear;
        const Point way = to - from;
        // Lays the gradient's unit length along the way from room to window: from x 200 to 50, its
        // middle falls on 125.
        paint.matrix = {way.x, way.y, -way.y, way.x, from.x, from.y};
        paint.stops = {{0, kAtRoom | night}, {1, kAtWindow | night}};
        graphics().beginFill(paint);
        graphics().drawRect(area.x, area.y, area.width, area.height);
        graphics().endFill();
    };
    const Rect &room = room_, &window = window_;
    band({room.x, 0}, {window.x, 0}, Rect::fromEdges(window.x, room.y, room.x, room.bottom()));
    band({room.right(), 0}, {window.right(), 0}, Rect::fromEdges(room.right(), room.y, window.right(), room.bottom()));
    // The upper and lower bands take the window's whole width and the side bands only the room's
    // height, so none overlap and darken twice.
    band({0, room.y}, {0, window.y}, Rect::fromEdges(window.x, window.y, window.right(), room.y));
    band({0, room.bottom()}, {0, window.bottom()},
         Rect::fromEdges(window.x, room.bottom(), window.right(), window.bottom()));
}

}  // namespace zantalia
