#pragma once

namespace zantalia {

// The kinds of what is sold for money.
struct Kprod {
    static constexpr int Membership = 0, Gems = 1, Platinum = 2, GiftCertificate = 3, ProductTrialVIP = 49;
    // In the order in which they are offered.
    static constexpr int rgkprod[] = {Gems, Membership, Platinum};
};

}  // namespace zantalia
