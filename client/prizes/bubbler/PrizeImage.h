#pragma once
#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"

namespace zantalia::bubbler {

// The picture of a won thing, around (0, 0): it flies out of its bubble and stays in the tray. Raises "landed".
class PrizeImage : public runtime::Sprite {
public:
    static constexpr double kSize = 225, kRest = 0.2;

    PrizeImage();
    // In the place of the question mark.
    void setPicture(const runtime::Ref<runtime::DisplayObject>& picture, double size = kSize);
    void fly(runtime::Point from, runtime::Point to, double duration);

protected:
    void tick() override;
    double largest_ = 0.5;
    runtime::Ref<runtime::Bitmap> drawn_;

private:
    runtime::Point from_, to_;
    double velX_ = 0, velY_ = 0, start_ = 0;
};

class CoinPrizeImage : public PrizeImage {
public:
    CoinPrizeImage();
};

}  // namespace zantalia::bubbler
