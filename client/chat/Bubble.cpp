#include "client/chat/Bubble.h"

#include "client/ui/Colors.h"

#include <algorithm>

namespace zantalia {

using namespace runtime;

constinit const Kbubbletail Kbubbletail::Bottom{0};
constinit const Kbubbletail Kbubbletail::Left{1};
constinit const Kbubbletail Kbubbletail::Right{2};
constinit const Kbubbletail Kbubbletail::Top{3};
constinit const Kbubbletail Kbubbletail::None{4};

const Kbubbletail& Kbubbletail::fromValue(int value) {
    return lookup<Kbubbletail>(value, {&Bottom, &Left, &Right, &Top, &None});
}

Bubble::Bubble(const Kbubbletail& kbubbletail, double tailHeight, double tailOffset)
    : kbubbletail(&kbubbletail), tailHeight(tailHeight), tailOffset(tailOffset) {}

void Bubble::draw(double x, double y, double width, double height) {
    body_ = {x, y, width, height};
    fSquare_ = false;
    redraw();
}

void Bubble::drawSquare(double x, double y, double width, double height) {
    body_ = {x, y, width, height};
    fSquare_ = true;
    redraw();
}

static std::uint32_t mixed(std::uint32_t color, std::uint32_t with, double part) {
    std::uint32_t result = 0;
    for (int shift : {0, 8, 16}) {
        double a = color >> shift & 0xFF, b = with >> shift & 0xFF;
        result |= std::uint32_t(a + (b - a) * part + 0.5) << shift;
    }
    return result;
}

void Bubble::redraw() {
    if (body_.width <= 0) return;
    Graphics& g = graphics();
    g.clear();
    const double radius = fSquare_ ? 5 : 9;
    // A lip below, so that white stands out from light walls, too.
    g.beginFill(mixed(color, 0x2A1656, 0.28), 0.9);
    drawOutline(radius, 1.2);
    g.endFill();
    g.beginFill(color);
    drawOutline(radius, 0);
    g.endFill();
    if (!fSquare_) return;
    g.lineStyle(1.2, mixed(color, Colors::White, 0.45));
    drawOutline(radius, 0);
    g.noLine();
}

// Clockwise from the upper left. A tail bends a little, as if it had been drawn by hand.
void Bubble::drawOutline(double radius, double lower) {
    Graphics& g = graphics();
    const double left = body_.x, top = body_.y + lower, right = body_.x + body_.width,
                 bottom = body_.y + body_.height + lower;
    const double half = std::min(6.0, (body_.width - 2 * radius) / 2), across = std::min(5.0, body_.height / 4);
    const double middleX = (left + right) / 2, middleY = (top + bottom) / 2;
    const double tail = std::max(0.0, tailHeight - 1.5);
    const double tip = middleX + tailOffset;
    const double root = std::clamp(tip, left + radius + half, std::max(right - radius - half, left + radius + half));

    g.moveTo(left + radius, top);
    if (kbubbletail == &Kbubbletail::Top) {
        g.lineTo(root - half, top);
        g.curveTo(root - half / 2, top - tail / 3, tip, top - tail);
        g.curveTo(root + half / 2, top - tail / 2, root + half, top);
    }
    g.lineTo(right - radius, top);
    g.curveTo(right, top, right, top + radius);
    if (kbubbletail == &Kbubbletail::Right) {
        g.lineTo(right, middleY - across);
        g.curveTo(right + tail / 2, middleY - across / 2, right + tail, middleY + 1);
        g.curveTo(right + tail / 3, middleY + across, right, middleY + across);
    }
    g.lineTo(right, bottom - radius);
    g.curveTo(right, bottom, right - radius, bottom);
    if (kbubbletail == &Kbubbletail::Bottom) {
        g.lineTo(root + half, bottom);
        g.curveTo(root + half / 2, bottom + tail / 2, tip + 1, bottom + tail);
        g.curveTo(root - half / 2, bottom + tail / 3, root - half, bottom);
    }
    g.lineTo(left + radius, bottom);
    g.curveTo(left, bottom, left, bottom - radius);
    if (kbubbletail == &Kbubbletail::Left) {
        g.lineTo(left, middleY + across);
        g.curveTo(left - tail / 3, middleY + across, left - tail, middleY + 1);
        g.curveTo(left - tail / 2, middleY - across / 2, left, middleY - across);
    }
    g.lineTo(left, top + radius);
    g.curveTo(left, top, left + radius, top);
}

}  // namespace zantalia
