#pragma once
#include "client/account/center/Acsetting.h"
#include "client/account/center/SMessengerAccountCenter.h"

namespace zantalia {

// A coupon's code. Some count for more to those who read the newsletter, so the web server says first whether he does.
class AcsettingTextCoupon : public AcsettingText {
public:
    explicit AcsettingTextCoupon(Ref<SMessengerAccountCenter> smessenger);

private:
    void onNewsletterCheck(runtime::Event& event);
    void onSubmitCoupon();
    void onCouponMessage(ParamsReceiveUseCoupon& params);

    const Ref<SMessengerAccountCenter> smessenger_;
    bool fNewsletter_ = false;
};

}  // namespace zantalia
