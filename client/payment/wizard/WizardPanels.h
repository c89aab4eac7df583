#pragma once
#include <map>

#include "client/core/time/Delayer.h"
#include "client/payment/wizard/SpritePanel.h"
#include "runtime/Timer.h"

namespace zantalia {

class SpriteButtonText;

// What kind of thing?
class SpritePanelKprod : public SpritePanel {
public:
    SpritePanelKprod(bool fGift, const Function& onSelection);

    void setupKprod(const std::vector<Ref<Prod>>& products);
    int kprodSelected() const;  // -1: none
    void setKprodSelected(int kprod);

private:
    void onSelection() override;
    void showUpsell();
    void showMascot();

    const bool fGift_;
    bool fToldMember_ = false;
    Ref<runtime::Sprite> mascot_;
};

// How much of it?
class SpritePanelProd : public SpritePanel {
public:
    explicit SpritePanelProd(const Function& onSelection);

    void setupProd(int kprod, const std::vector<Ref<Prod>>& products, bool fGift);
    Ref<Prod> prodSelected() const;

private:
    void readOffers();
    void showGemOffer(const ProductOfferData& offer);
    void countDown();
    void endOffers(int kprod, const std::vector<Ref<Prod>>& products);

    bool fSeen_ = false;
    std::map<int, ProductOfferData> offers_;  // by product
    Ref<runtime::Container> box_;             // says what members get on top, and how long
    Ref<runtime::Timer> timer_;
    Ref<Cancellable> ending_;
};

// How to pay?
class SpritePanelKpayid : public SpritePanel {
public:
    explicit SpritePanelKpayid(const Function& onSelection);

    // All ways, and those that the chosen product can be paid with.
    void setupKpayid(const std::vector<std::pair<int, std::string>>& ways, const std::vector<int>& rgkpayid);
    int kpayidSelected() const;  // -1: none
    void setKpayidSelected(int kpayid);
    void setFEnabled(bool fEnabled) override;

private:
    void layout() override;
    void showHelp();

    Ref<SpriteButtonText> help_;
};

}  // namespace zantalia
