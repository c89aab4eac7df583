#include "client/payment/QuickBuyInfo.h"

#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/payment/PaymentHelper.h"

namespace zantalia {

static Ref<QuickBuyInfo>& knownQuickBuyInfo() {
    static auto& known = *new Ref<QuickBuyInfo>;
    return known;
}

static int timesForgotten = 0;

static const PlayerReset::Entry kForgetCard(&QuickBuyInfo::clearQuickBuyInfo);

const Ref<QuickBuyInfo>& QuickBuyInfo::None() {
    static const auto& none = *new Ref<QuickBuyInfo>(runtime::make<QuickBuyInfo>(0, 0, "", ""));
    return none;
}

void QuickBuyInfo::getQuickBuyInfo(const Function& callback) {
    if (!Kworld::hasQuickBuyEnabled()) return callback(None());
    if (const Ref<QuickBuyInfo> known = knownQuickBuyInfo()) return callback(known);
    // An answer from before may be about another card, or another player.
    PaymentHelper::getQuickBuyInfo({None(), [callback, before = timesForgotten](const Ref<QuickBuyInfo>& info) {
                                        if (before == timesForgotten) knownQuickBuyInfo() = info;
                                        callback(info);
                                    }});
}

void QuickBuyInfo::clearQuickBuyInfo() {
    knownQuickBuyInfo() = nullptr;
    ++timesForgotten;
}

}  // namespace zantalia
