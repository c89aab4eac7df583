#include "client/avatar/LevelUpAnimation2.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFigureHeight = 170;

LevelUpAnimation2::LevelUpAnimation2(int level) : start_(Clock::now()) {
    setMouseEnabled(false);
    setMouseChildren(false);
    auto sign = addChild(make<Sprite>());
    auto badge = sign->addChild(ArtLibrary::create("PrizePrompt_LevelUp"));
    const Rect box = badge->localBounds();
    badge->setPosition(-box.center().x, -box.bottom());
    auto number = make<LocaleTextField>();
    number->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = 15, .color = Colors::Ink});
    number->setText(FString(std::to_string(level)));
    number->setAutoSize(TextField::AutoSize::Left);
    const Point corner{box.width / 2 - 4, -box.height + 4};
    DrawUtils::fillCircle(sign->addChild(make<Sprite>())->graphics(), corner.x, corner.y, 14, Colors::Gold);
    number->setPosition(corner.x - number->width() / 2, corner.y - number->height() / 2);
    sign->addChild(number);
    sign_ = sign;
    setTicking(true);
}

void LevelUpAnimation2::tick() {
    constexpr int kStars = 18;
    const Ref<LevelUpAnimation2> keep(this);
    const double part = (Clock::now() - start_) / kDuration;
    const double grown = std::min(part * 6, 1.0), gone = std::max(part * 5 - 4, 0.0);
    sign_->setPosition(0, -kFigureHeight - 14 * std::sin(grown * std::numbers::pi / 2));
    sign_->setScale(0.4 + 0.6 * grown);
    setAlpha(std::max(1 - gone, 0.0));
    graphics().clear();
    for (int i = 0; i < kStars; ++i) {  // they rise around him in a spiral
        const double rise = std::fmod(part * 1.6 + double(i) / kStars, 1.0), turn = i * 2.4 + part * 7;
        const double size = 3.4 * std::sin(rise * std::numbers::pi);
        const double x = 44 * std::cos(turn), y = -kFigureHeight * rise + 8 * std::sin(turn);
        graphics().beginFill(i % 2 ? Colors::Gold : Colors::Cream);
        for (int k = 0; k < 8; ++k) {
            const double r = k % 2 ? size * 0.4 : size, angle = k * std::numbers::pi / 4;
            const Point to{x + r * std::sin(angle), y - r * std::cos(angle)};
            k ? graphics().lineTo(to.x, to.y) : graphics().moveTo(to.x, to.y);
        }
        graphics().endFill();
    }
    if (part < 1) return;
    setTicking(false);
    removeFromParent();
    dispatchEvent(Event("complete"));
}

}  // namespace zantalia
