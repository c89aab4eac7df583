#pragma once
#include "client/payment/center/ProductOption.h"

namespace zantalia {

class UIButton;

// The strip of product cards, with arrows when there are more than fit.
class ProductsContainer : public runtime::Sprite {
public:
    static constexpr int CONTAINER_MARGIN = 16, MEMBERSHIP_PRODUCTS_PER_PAGE = 3, GEM_PRODUCTS_PER_PAGE = 4;
    static constexpr double kVisibleWidth = 970, kVisibleHeight = 570, kVisibleTop = -80;

    explicit ProductsContainer(PaymentCenterContext& context);
    ~ProductsContainer() override;

    void setProductOptions(const std::vector<Ref<Prod>>& prods);
    void productSelected(int prodId);  // only this card stays
    void reset();
    const std::vector<Ref<ProductOption>>& products() const { return cards_; }

private:
    Ref<UIButton> addArrow(void (ProductsContainer::*turn)());
    double cardWidth() const;
    double stripWidth() const;
    void slideIn();
    void moveTo(double x, double step);  // so many cards take their time
    void updateNav();
    void onNext();
    void onBack();

    PaymentCenterContext& context_;
    Ref<runtime::Sprite> strip_, nav_;
    Ref<UIButton> back_, next_;
    std::vector<Ref<ProductOption>> cards_;
    int perPage_ = GEM_PRODUCTS_PER_PAGE;
    int shown_ = 0;  // cards from the start to the right end of what is in view
    bool fMoving_ = false;
};

}  // namespace zantalia
