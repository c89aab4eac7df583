#pragma once

namespace zantalia {

// Some colours are kept for residents. Whoever taps one hears how he becomes one.
void offerPremiumColors();

}  // namespace zantalia
