#pragma once
#include "client/payment/Prod.h"
#include "client/payment/QuickBuyInfo.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

class LocaleTextField;

// The module "quickbuy": gem packs, and the stored card. Raises "complete" when the purchase is on its way, or when the
// player would rather pay in another way; before that "ready", or "failed" when the packs can't be had.
class QuickBuy : public runtime::Sprite {
public:
    QuickBuy();

private:
    void onProducts(const runtime::Xml& xml);
    void onFailed();
    void showPacks();
    void showCard();
    void choose(int idprod);
    void buy();
    void payOtherwise();

    std::vector<Ref<Prod>> packs_;
    Ref<QuickBuyInfo> card_;
    int chosen_ = 0;
    Ref<runtime::Sprite> column_;
    Ref<LocaleTextField> code_;
};

}  // namespace zantalia
