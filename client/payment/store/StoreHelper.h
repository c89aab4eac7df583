#pragma once
#include <exception>

#include "client/payment/Prod.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// Notes the steps of a purchase where support can find them: in the log, and in the game server's.
class StoreHelper : public runtime::EventDispatcher {
public:
    // The dearer first.
    static bool sortByPrice(const Ref<Prod>& a, const Ref<Prod>& b);

protected:
    static void logPurchaseStep(const std::string& message, int idOrder);
    static void logPurchaseException(const std::exception& error, int idOrder);
    static void showDebugDialog(const std::string& message);  // for developers only
};

}  // namespace zantalia
