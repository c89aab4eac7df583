#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class FString;
struct ProductOfferData;

// A gold ribbon across the top of a product card.
class ProductHighlight : public runtime::Sprite {
public:
    explicit ProductHighlight(const FString& label);
};

// A round sticker in a card's corner.
class OfferSticker : public runtime::Sprite {
public:
    explicit OfferSticker(const FString& label);
};

// What a pack holds while a campaign runs: the usual number, struck out, and the present one.
class ProductOffer : public runtime::Sprite {
public:
    void setOffer(const ProductOfferData& offerData, int gemsNow);
    double width() const override { return kWidth; }

private:
    static constexpr int kWidth = 170;
};

}  // namespace zantalia
