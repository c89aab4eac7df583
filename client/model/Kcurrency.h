#pragma once
#include "client/core/localization/LString.h"

namespace zantalia {

// The currency of a price. Rows are compared by identity.
class Kcurrency {
public:
    static const Kcurrency Gem, Coin, TourneyCredit, TourneyScore;

    // The word behind the amount: "coin", "coins".
    LString getString(double amount) const {
        const char* form = amount < 1 ? "_zero" : amount == 1 ? "_single" : "_multiple";
        return LS(std::string(key_) + form);
    }

    explicit constexpr Kcurrency(const char* key) : key_(key) {}
    Kcurrency(const Kcurrency&) = delete;
    bool operator==(const Kcurrency& other) const { return this == &other; }

private:
    const char* key_;
};

inline constexpr Kcurrency Kcurrency::Gem{"currency.gem"};
inline constexpr Kcurrency Kcurrency::Coin{"currency.coin"};
inline constexpr Kcurrency Kcurrency::TourneyCredit{"currency.credit"};
inline constexpr Kcurrency Kcurrency::TourneyScore{"currency.credit"};

}  // namespace zantalia
