#include "runtime/DeviceKeys.h"

#include "runtime/WeakMap.h"

namespace runtime {

static WeakMap<bool>& addresses() {
    static auto& all = *new WeakMap<bool>;
    return all;
}

void takesAddress(const Shared& field) { addresses().set(&field, true); }

bool isForAddress(const Shared& field) { return addresses().find(&field); }

}  // namespace runtime
