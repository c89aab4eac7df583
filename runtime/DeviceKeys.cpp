#include "runtime/DeviceKeys.h"

#include "runtime/TextField.h"
#include "runtime/WeakMap.h"

namespace runtime {

static WeakMap<bool>& addresses() {
    static auto& all = *new WeakMap<bool>;
    return all;
}

void takesAddress(const TextField& field) { addresses().set(&field, true); }

bool isForAddress(const TextField& field) { return addresses().find(&field); }

}  // namespace runtime
