#pragma once
#include "client/payment/Prod.h"

namespace zantalia {

// The game portal Sallowmere, which sells packs of gems out of a catalogue of its own.
class SallowmereHelper {
public:
    SallowmereHelper() = delete;
    static void inititialize();  // so that it is ready before the first purchase
    static void showPayment(int orderID, Prod& prod);
};

}  // namespace zantalia
