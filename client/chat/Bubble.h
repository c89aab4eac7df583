#pragma once
#include "client/chat/Kbubbletail.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The shape behind the words: a soft body with a tail towards who speaks.
class Bubble : public runtime::Sprite {
public:
    explicit Bubble(const Kbubbletail& kbubbletail = Kbubbletail::Bottom, double tailHeight = 14,
                    double tailOffset = 0);

    void draw(double x, double y, double width, double height);        // for lines
    void drawSquare(double x, double y, double width, double height);  // for whispers and notices
    void redraw();                                                     // the same again
    double bodyWidth() const { return body_.width; }

    std::uint32_t color = Colors::White;
    const Kbubbletail* kbubbletail;
    double tailHeight;
    double tailOffset;  // how far the tail stands beside the middle

protected:
    using Sprite::draw;

private:
    void drawOutline(double radius, double grow);

    runtime::Rect body_;
    bool fSquare_ = false;
};

}  // namespace zantalia
