#pragma once
#include "client/payment/card/GenericPipeline.h"
#include "runtime/Xml.h"

namespace zantalia {

class IRLCreditCardInfo;
class LocaleTextField;

// Takes a card for an order that is open. The web server knows the order, and perhaps who pays.
class IRLCreditPipeline : public GenericPipeline {
public:
    static constexpr int panelX = 18, panelY = 46, panelWidth = 904, panelHeight = 304;
    static inline std::string DESCSTR, PRICESTR;  // of the order under way

    // Shows itself once the customer's details have come. `onReady` hears that, or that nothing came.
    static void open(int orderid, const runtime::Callback<void()>& onReady);
    // What each step has in common: a title, a frame, and what is being paid.
    static void commonBackground(PipeStep& step, const std::string& stepKey);

    explicit IRLCreditPipeline(int orderid) : orderid_(orderid) {}

protected:
    void drawPipelineUI() override;
    void refreshPipeNav() override;
    void onClose() override;

private:
    void ask();
    void onDetails(const std::string& text);
    void fail(const std::string& reason);
    void drawFooter();
    Ref<LocaleTextField> addLink(const FString& text, double x, void (*follow)());
    void onSending();
    void onRefused();
    void onComplete();

    const int orderid_;
    std::string description_;  // of what it pays
    runtime::Callback<void()> ready_;
    Ref<IRLCreditCardInfo> card_;
    Ref<LocaleTextField> errorLink_;
};

}  // namespace zantalia
