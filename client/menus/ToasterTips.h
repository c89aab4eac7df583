#pragma once
#include "client/core/time/Time.h"
#include "client/menus/Toasters.h"

namespace zantalia {

// Tells every player five things once, each when it matters to him.
class ToasterTips : public runtime::Shared {
public:
    enum Tip { kTipLowVesk, kTipSpendVesk, kTipMessage, kTipComments, kTipInventory };

    explicit ToasterTips(Ref<Toasters> toasters);
    void show(int index);

private:
    Ref<Toasters> toasters_;
    std::uint32_t shown_;  // a bit for each tip
};

// From time to time, what members have.
class ToasterUpsells : public runtime::Shared {
public:
    static constexpr double kInterval = 5 * kMinutes;

    explicit ToasterUpsells(Ref<Toasters> toasters);

private:
    void onTimer();

    Ref<Toasters> toasters_;
    Ref<runtime::Timer> timer_;
    int last_ = -1;
};

}  // namespace zantalia
