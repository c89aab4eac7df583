#pragma once
#include "client/shopping/special/SpecialShop.h"

namespace zantalia {

class LoadHelper;

class OutletShop : public SpecialShop {
public:
    OutletShop();

private:
    void ask() override;
};

class MysteryShop : public SpecialShop {
public:
    MysteryShop();

private:
    void ask() override;
    void onSchedule();

    Ref<LoadHelper> schedule_;
};

class PlatinumShop : public SpecialShop {
public:
    PlatinumShop();

private:
    void ask() override;
};

}  // namespace zantalia
