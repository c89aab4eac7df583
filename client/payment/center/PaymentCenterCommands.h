#pragma once

namespace zantalia {

class PaymentCenterContext;
class PayloadEvent;

// What the events of a payment center lead to, beside what its views make of them.
void LoadPaymentCenterStringsCommand(PaymentCenterContext& context, PayloadEvent& event);
void ParseProductsAndPaymentsCommand(PaymentCenterContext& context, PayloadEvent& event);
void DisplayErrorDialogCommand(PaymentCenterContext& context, PayloadEvent& event);
void ProductErrorDialogCommand(PaymentCenterContext& context, PayloadEvent& event);
void PurchaseProductCommand(PaymentCenterContext& context, PayloadEvent& event);
void UpdateCampaignDataCommand(PaymentCenterContext& context, PayloadEvent& event);

}  // namespace zantalia
