#include "client/payment/center/ProductsContainer.h"

#include "client/core/tweening/Tweener.h"
#include "client/payment/center/Mediator.h"
#include "client/payment/center/UIButton.h"

namespace zantalia {

using namespace runtime;

namespace {

class ProductsContainerMediator : public Mediator<ProductsContainer> {
public:
    using Mediator::Mediator;
    void onRegister() {
        context_.listen(
            ProductEvent::SELECTED, this, [this] { view_.productSelected(context_.choice.selectedProductId); });
        view_.setProductOptions(context_.payments->getProductsByTab(context_.choice.selectedTab));
        context_.raise(ProductEvent::PRODUCTS_LOADED);
    }
};

// The cards slide in once a run.
bool firstSessionLaunch = true;

}  // namespace

ProductsContainer::~ProductsContainer() = default;

ProductsContainer::ProductsContainer(PaymentCenterContext& context)
    : context_(context), strip_(addChild(make<Sprite>())), nav_(addChild(make<Sprite>())) {
    setClipRect(Rect{-CONTAINER_MARGIN, kVisibleTop, kVisibleWidth, kVisibleHeight});
    back_ = addArrow(&ProductsContainer::onBack);
    back_->flipX();
    next_ = addArrow(&ProductsContainer::onNext);
    next_->setX(kVisibleWidth - 2 * CONTAINER_MARGIN - next_->width());
    mediate<ProductsContainerMediator>(*this, context);
}

Ref<UIButton> ProductsContainer::addArrow(void (ProductsContainer::*turn)()) {
    auto arrow = nav_->addChild(make<UIButton>("NavArrowAsset", Callback<void()>(this, turn)));
    arrow->setY(kVisibleTop + kVisibleHeight - arrow->height());
    return arrow;
}

void ProductsContainer::setProductOptions(const std::vector<Ref<Prod>>& prods) {
    strip_->removeChildren();
    cards_.clear();
    perPage_ = shown_ =
        !prods.empty() && prods[0]->isMembership() ? MEMBERSHIP_PRODUCTS_PER_PAGE : GEM_PRODUCTS_PER_PAGE;
    for (const Ref<Prod>& prod : prods) {
        auto card = make<ProductOption>(prod, context_);
        if (card->validProduct()) cards_.push_back(strip_->addChild(card));
    }
    reset();
}

double ProductsContainer::cardWidth() const { return cards_.empty() ? 0 : cards_[0]->cardWidth(); }

double ProductsContainer::stripWidth() const { return cardWidth() * double(cards_.size()); }

// --- laying out ---

void ProductsContainer::reset() {
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        cards_[i]->setPosition(double(i) * cardWidth(), 0);
        cards_[i]->setVisible(true);
        cards_[i]->reset();
    }
    strip_->setX(0);
    const int count = int(cards_.size());
    if (count > perPage_ && firstSessionLaunch) return slideIn();
    if (count <= perPage_) strip_->setX(int(kVisibleWidth / 2) - int(stripWidth() / 2) - CONTAINER_MARGIN);
    updateNav();
}

void ProductsContainer::slideIn() {
    nav_->setVisible(false);
    setTouchable(false);
    strip_->setX(-CONTAINER_MARGIN - stripWidth());
    Tweener::mk(nullptr, strip_.get(), 1000)
        ->tweenTo("x", 0)
        ->setComplete({this,
                       [this] {
                           firstSessionLaunch = false;
                           setTouchable(true);
                           updateNav();
                       }})
        ->start();
}

// Cards that stand out at a side turn the page.
void ProductsContainer::updateNav() {
    const double x = strip_->x();
    nav_->setVisible(int(cards_.size()) > perPage_);
    for (const Ref<ProductOption>& card : cards_) {
        const double left = card->x() + x, right = left + card->cardWidth() - CONTAINER_MARGIN;
        card->onClick =
            left < -CONTAINER_MARGIN ? Callback<void()>(this, &ProductsContainer::onBack)
            : right > kVisibleWidth
                ? Callback<void()>(this, &ProductsContainer::onNext)
                : Callback<void()>();
    }
    if (cards_.empty()) return;
    back_->setVisible(x <= -CONTAINER_MARGIN);
    next_->setVisible(std::abs(x) <= cards_.back()->x() - cardWidth() * perPage_);
}

void ProductsContainer::productSelected(int prodId) {
    for (const Ref<ProductOption>& card : cards_) {
        card->setVisible(card->id() == prodId);
        if (card->id() == prodId) card->setX(0);
    }
    nav_->setVisible(false);
    strip_->setX(0);
}

// --- turning pages ---

void ProductsContainer::onNext() {
    const int step = std::min(int(cards_.size()) - shown_, perPage_);
    if (fMoving_ || step <= 0) return;
    constexpr double kEnd = kVisibleWidth - 2 * CONTAINER_MARGIN;
    double move = step * cardWidth();
    const double right = strip_->x() - move + stripWidth();
    if (right < kEnd) move -= kEnd - right;
    shown_ += step;
    moveTo(strip_->x() - move, step);
}

void ProductsContainer::onBack() {
    const int step = std::min(shown_ - perPage_, perPage_);
    if (fMoving_ || step <= 0) return;
    shown_ -= step;
    moveTo(std::min(strip_->x() + step * cardWidth(), 0.0), step);
}

void ProductsContainer::moveTo(double x, double step) {
    constexpr double kFullPage = 500;  // ms
    fMoving_ = true;
    Tweener::mk(nullptr, strip_.get(), step / perPage_ * kFullPage)
        ->tweenTo("x", std::round(x))
        ->setComplete({this,
                       [this] {
                           fMoving_ = false;
                           updateNav();
                       }})
        ->start();
}

}  // namespace zantalia
