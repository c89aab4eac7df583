#include "client/rooms/addons/SkySpot.h"

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::Point;

static constexpr double kSize = 30, kFade = 300;

SkySpot::SkySpot(FString title, FString description, runtime::Container& notes)
    : title_(std::move(title)), description_(std::move(description)), notes_(notes) {
    setName("Spot");
    DrawUtils::fillRoundRect(graphics(), 0, 0, kSize, kSize, Colors::PlumDeep, kSize, 0.8);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kSize, kSize, Colors::Gold, kSize, 1, 2);
    auto letter = addChild(TextHelper::buildDialogText(
        FString("i"), runtime::TextFormat{.font = Klocalefont::BLACK, .size = 18, .color = Colors::Cream}));
    letter->setPosition((kSize - letter->width()) / 2, (kSize - letter->height()) / 2);
    setMouseChildren(false);
    setButtonMode(true);
    if (Plat::current().fSupportsTouchInput()) {
        listen("click", this, [this] { note_ && note_->parent() ? close() : open(); });
        return;
    }
    listen("rollOver", this, &SkySpot::open);
    listen("rollOut", this, &SkySpot::close);
}

void SkySpot::open() {
    constexpr double kLetters = 13, kNoteWidth = 190;
    const double size = TextHelper::legible(kLetters), width = kNoteWidth * size / kLetters;
    if (!note_) {
        note_ = make<SpriteTextBubble>(
            width, 40, FString(), runtime::TextFormat{.font = Klocalefont::NORMAL, .size = size, .color = Colors::Ink});
        note_->setTitledText(title_, description_);
        note_->setTouchable(false);
    }
    const Point top = SpriteStage2d::mapCoordToLocal(&notes_, SpriteStage2d::mapCoordToGlobal(this, {kSize / 2, 0}));
    notes_.addChild(note_);
    note_->setPosition(top.x - width / 2, top.y - note_->height());
    fade(0, 1);
}

void SkySpot::close() {
    if (note_ && note_->parent()) fade(1, 0);
}

void SkySpot::fade(double from, double to) {
    if (fade_) fade_->stop(false, true);
    fade_ = make<TweenHelper>(note_, "alpha", from, to, kFade);
    fade_->start(0, to == 0);
}

}  // namespace zantalia
