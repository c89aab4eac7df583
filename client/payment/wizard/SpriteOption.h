#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/payment/Prod.h"
#include "client/payment/ProductOfferData.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A tile of the wizard that can be chosen.
class SpriteOption : public runtime::Sprite {
public:
    static constexpr int dxWidth = 232;

    explicit SpriteOption(int height, bool fEnabled = true, bool fSelected = false);

    bool fActive() const { return fActive_; }  // its panel is the present step
    bool fEnabled() const { return fEnabled_; }
    bool fSelected() const { return fSelected_; }
    void setFActive(bool fActive) { change(fActive_, fActive); }
    void setFEnabled(bool fEnabled) { change(fEnabled_, fEnabled); }
    void setFSelected(bool fSelected) { change(fSelected_, fSelected); }

    double dyHeightTotal() const;  // with the details
    // What hangs below the tile; none takes it away.
    void setDetails(const Ref<runtime::DisplayObject>& details);

protected:
    virtual void paint();
    bool fHover() const { return fHover_; }
    int dyHeight() const { return dyHeight_; }
    runtime::Sprite& content() { return *content_; }
    void centreContent(bool fHorizontally = false);

private:
    void change(bool& flag, bool value);

    const int dyHeight_;
    bool fActive_ = false, fEnabled_, fSelected_, fHover_ = false;
    const Ref<runtime::Sprite> content_;
    Ref<runtime::DisplayObject> background_, details_;
};

// A kind of product.
class SpriteOptionKprod : public SpriteOption {
public:
    SpriteOptionKprod(int height, int kprod);
    const int kprod;
};

// A way to pay.
class SpriteOptionKpayid : public SpriteOption {
public:
    SpriteOptionKpayid(int height, int kpayid, const std::string& payid, bool fEnabled);
    const int kpayid;
    const std::string payid;
};

// A product. With an offer it also shows what one gets on top.
class SpriteOptionProd : public SpriteOption {
public:
    SpriteOptionProd(int height, const Ref<Prod>& prod, const ProductOfferData* offer = nullptr);
    const Ref<Prod> prod;

protected:
    void paint() override;

private:
    Ref<LocaleTextField> addLine(const std::string& text, const runtime::TextFormat& format);
    void showOffer(const ProductOfferData& offer);
    void loadBadge();

    Ref<LocaleTextField> price_;
};

}  // namespace zantalia
