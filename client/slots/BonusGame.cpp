#include "client/slots/BonusGame.h"

#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

BonusGame::BonusGame() {
    auto cover = addChild(runtime::make<Sprite>());
    cover->setName("cover");
    DrawUtils::fillRect(cover->graphics(), 0, 0, kWidth, kHeight, 0, 0.75);
    setClipRect(runtime::Rect{0, 0, kWidth, kHeight});
}

void BonusGame::update(const Prize& prize) {
    prize_ = prize;
    Output::info(
        "SlotBonusGame: " + std::to_string(std::int64_t(prize.winnings)) + " " + std::to_string(int(prize.multiplier)));
}

void BonusGame::animateIn() {
    runtime::make<TweenHelper>(Ref<DisplayObject>(childAt(0)), "alpha", 0, 1, 400, Easing::linear)->start();
}

void BonusGame::animateOut() {
    if (!parent()) return;
    removeFromParent();
    onOver();
}

}  // namespace zantalia
