#include "client/rooms/RoomLoadingArt.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "runtime/Clock.h"

namespace zantalia {

static int numberOfTips() { return std::max(1, GlobalStringResources::countStrings("room.loading.tip.")); }

static constexpr double kTipWidth = 620;
static constexpr double kTipY = 470;

SpriteRoomLoadingAnimation::SpriteRoomLoadingAnimation()
    : clip_(addChild(runtime::as<runtime::Clip>(ArtLibrary::create("RoomLoading")))) {
    setPosition(SpriteStage2d::designWidth / 2, 540);
    setTouchable(false);
    stop();
}

void SpriteRoomLoadingAnimation::start() { ClipHelper::playRecursive(clip_.get()); }
void SpriteRoomLoadingAnimation::stop() { ClipHelper::stopRecursive(clip_.get()); }

LabelRoomLoadingProTips::LabelRoomLoadingProTips() : tip_(int(runtime::Clock::date() / 1000 % numberOfTips())) {
    setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 19, .color = Colors::Cream, .align = runtime::TextAlign::Center});
    setWordWrap(true);
    setMultiline(true);
    setWidth(kTipWidth);
    setAutoSize(AutoSize::Center);
    setPosition((SpriteStage2d::designWidth - kTipWidth) / 2, kTipY);
    setTouchable(false);
}

void LabelRoomLoadingProTips::showNextTip() {
    tip_ = tip_ % numberOfTips() + 1;
    setText(LS("room.loading.tip." + std::to_string(tip_)));
}

}  // namespace zantalia
