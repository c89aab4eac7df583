#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

#include "client/core/helpers/Kenum.h"
#include "runtime/Callback.h"
#include "runtime/Json.h"

namespace zantalia {

class SlotMachineOptions {
public:
    static int reelSpeed();  // 1 to 4
};

class KOfferOrderingStrategy : public Kenum {
public:
    using Kenum::Kenum;
    static const KOfferOrderingStrategy CombineNonVidMaxGem, GemTime, MaxGem, NoPromos, Random;
    static const KOfferOrderingStrategy& fromValue(std::string_view name);
    std::string value() const { return text(); }
};

class OfferOrderingStrategy {
public:
    static const KOfferOrderingStrategy& strategy();
};

// Values that the server chooses for a player, to compare. Only those that are registered here, and only within what
// is allowed.
class Abcache {
public:
    // Fetches the player's values once, and calls back in any case.
    static void ensureAbtest(const runtime::Callback<void()>& callback);
    // A list of {"class", "field", "value"}. What does not fit is reported and passed over.
    static void apply(const runtime::Json& overrides);
    static void reset();
};

class ABTestHelper {
public:
    // Tablets take part in no page experiments.
    static void init(std::string_view resources, std::string_view variantIds);
    static void trace(std::string text);
    static const std::deque<std::string>& lines();  // the last 200
};

}  // namespace zantalia
