#include "client/ui/BarGround.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

BarGround::BarGround(const char* art, At at, double height)
    : at_(at), height_(height), art_(addChild(ArtLibrary::create(art))) {
    stageGlobal()->listen("resize", this, &BarGround::fill);
    fill();
}

void BarGround::setBarScale(double scale) {
    scale_ = scale;
    fill();
}

void BarGround::fill() {
    const Rect window = SpriteStage2d::window();
    art_->setPosition(window.x / scale_ - 1, at_ == At::Top ? window.y / scale_ : 0);
    art_->setWidth(window.width / scale_ + 2);
    art_->setHeight(height_ - window.y / scale_);
}

}  // namespace zantalia
