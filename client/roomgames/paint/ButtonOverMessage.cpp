/*
 * Draws a rounded label above its own origin, which showAt() places and a timer hides again after
 * LIFETIME. While the label shows, further calls change neither its place nor its remaining time.
 */
#include "client/roomgames/paint/ButtonOverMessage.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

ButtonOverMessage::ButtonOverMessage(const FString& text) {
    constexpr double kPadding = 8;
    auto field =
        addChild(TextHelper::buildDialogText(text, TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::White)));
    // The text ends 8 above the origin and the box reaches 8 further down, so its lower edge lies
    // exactly at 0.
    field->setPosition(-field->width() / 2, -field->height() - kPadding);
    DrawUtils::fillRoundRect(graphics(), field->x() - kPadding, field->y() - kPadding, field->width() + 2 * kPadding,
                             field->height() + 2 * kPadding, 0x666666, 10, 0.9);
    setTouchable(false);
    setVisible(false);
}

void ButtonOverMessage::showAt(Point point) {
    if (visible()) return;
    setPosition(point.x, point.y);
    setVisible(true);
    // Kept in a member so that the pending call has an owner.
    timer_ = Delayer::call(LIFETIME, {this, [this] { setVisible(false); }});
}

}  // namespace zantalia
