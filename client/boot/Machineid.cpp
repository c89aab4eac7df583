#include "client/boot/Machineid.h"

#include <memory>

#include "client/boot/Kenv.h"
#include "client/diag/Output.h"
#include "runtime/Codec.h"
#include "runtime/StoredValues.h"

namespace zantalia {

static std::unique_ptr<Machineid>& onlyMachineid() {
    static std::unique_ptr<Machineid> only;
    return only;
}

static runtime::Ref<runtime::StoredValues> deviceRegister() {
    return runtime::StoredValues::open("device", runtime::Files::Access::Private);
}

Machineid::Machineid() : id_(deviceRegister()->read("machineID").text()) {
    if (id_.size() != 32) {
        id_ = runtime::hex(runtime::randomBytes(16));
        deviceRegister()->write("machineID", id_);
        deviceRegister()->flush();
    }
    Output::hide(id_);
}

Machineid& Machineid::getInstance() {
    std::unique_ptr<Machineid>& only = onlyMachineid();
    if (!only) only.reset(new Machineid());
    return *only;
}

void Machineid::propagateFacebookMachineID() {
    if (!Kenv::current().fIsFacebookEnv()) return;
    deviceRegister()->write("machineID", id_);
    deviceRegister()->flush();
}

void Machineid::reset() { onlyMachineid() = nullptr; }

}  // namespace zantalia
