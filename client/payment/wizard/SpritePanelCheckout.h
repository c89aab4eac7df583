#pragma once
#include "client/payment/QuickBuyInfo.h"
#include "client/payment/wizard/SpritePanel.h"

namespace zantalia {

class ImageLoadHelper;

// Pays with the card that the player keeps: asks for its security code.
class SpriteQuickBuyPanel : public runtime::Sprite {
public:
    SpriteQuickBuyPanel(const SpritePanel::Function& onBuy, const SpritePanel::Function& onOtherCard);

    void show(const Ref<QuickBuyInfo>& card);
    const Ref<QuickBuyInfo>& card() const { return card_; }
    std::string code() const { return code_->text(); }
    void clearCode() { code_->setText(""); }
    void focusCode();

private:
    Ref<LocaleTextField> addLink(const FString& text, double x, double y);
    void buildCode(double y);

    Ref<QuickBuyInfo> card_ = QuickBuyInfo::None();
    Ref<LocaleTextField> cardLine_, code_;
    Ref<runtime::Sprite> codeHelp_;
    Ref<ImageLoadHelper> cardBack_;
};

// What new residents get on top at the moment.
class SpriteSpecialOffer : public runtime::Sprite {
public:
    static int gem, cdayRemaining;  // as the web server has told last
    SpriteSpecialOffer();
};

// The last step: the price, and the button that buys.
class SpritePanelCheckout : public SpritePanel {
public:
    // The recipient's name: empty when the player buys for himself.
    SpritePanelCheckout(const std::string& nameGiftPayment, const Function& onCheckout, const Function& onQuickBuy);

    void update(const Ref<Prod>& prod, int kpayid);
    int getQuickPayID() const;  // -1 without the stored card
    std::string getCVV() const;
    void clearCVV() { quickBuy_->clearCode(); }
    void setFActive(bool fActive) override;
    void setFEnabled(bool fEnabled) override;  // its buttons say what is missing, so they always work

private:
    Ref<runtime::Sprite> buildBuyPart(const Function& onCheckout);
    void refresh();
    void showPart(const Ref<runtime::Sprite>& part);

    Ref<Prod> prod_;
    int kpayid_ = -1;
    const Ref<runtime::Sprite> buy_;
    const Ref<SpriteQuickBuyPanel> quickBuy_;
    Ref<runtime::Sprite> part_;
    Ref<LocaleTextField> price_, giftWarning_;
    Ref<SpriteSpecialOffer> offer_;
};

}  // namespace zantalia
