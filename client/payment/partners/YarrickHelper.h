#pragma once
#include "client/payment/Prod.h"

namespace zantalia {

// The web portal Yarrick, which sells within a session of its own.
class YarrickHelper {
public:
    YarrickHelper() = delete;
    static void begin();  // so that it is ready before the first purchase
    static void showPayment(int orderID, Prod& prod);
};

}  // namespace zantalia
