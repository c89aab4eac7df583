#pragma once
#include <string>

#include "runtime/Callback.h"
#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

// The card that a player keeps with the web server, to buy in one step. Of its number only the end is known.
class QuickBuyInfo : public runtime::Shared {
public:
    using Function = runtime::Callback<void(const Ref<QuickBuyInfo>&)>;

    // That there is no card. Compare with it by identity.
    static const Ref<QuickBuyInfo>& None();
    // Asked for once, then known until it is cleared.
    static void getQuickBuyInfo(const Function& callback);
    static void clearQuickBuyInfo();

    QuickBuyInfo(int kpayid, int quickPayID, std::string cardType, std::string last4Digits)
        : kpayid(kpayid), quickPayID(quickPayID), cardType(std::move(cardType)), last4Digits(std::move(last4Digits)) {}

    const int kpayid, quickPayID;
    const std::string cardType, last4Digits;
};

}  // namespace zantalia
