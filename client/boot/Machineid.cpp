#include "client/boot/Machineid.h"

#include <memory>

#include "client/boot/Kenv.h"
#include "client/boot/TownMemory.h"
#include "client/diag/Output.h"
#include "runtime/Codec.h"
#include "runtime/StoredValues.h"

namespace zantalia {

static std::unique_ptr<Machineid>& onlyMachineid() {
    static std::unique_ptr<Machineid> only;
    return only;
}

static runtime::Ref<runtime::StoredValues> deviceRegister() {
    return runtime::StoredValues::open(TownMemory::name("device"), runtime::Files::Access::Private);
}

Machineid::Machineid() {
    if (id().size() == 32) return;
    deviceRegister()->write("machineID", runtime::hex(runtime::randomBytes(16)));
    deviceRegister()->flush();
}

// As the device keeps it: two programs that begin at the same moment make one each, and the later one stays.
std::string Machineid::id() const {
    const std::string id = deviceRegister()->read("machineID").text();
    Output::hide(id);
    return id;
}

Machineid& Machineid::getInstance() {
    std::unique_ptr<Machineid>& only = onlyMachineid();
    if (!only) only.reset(new Machineid());
    return *only;
}

void Machineid::propagateFacebookMachineID() {
    if (!Kenv::current().fIsFacebookEnv()) return;
    deviceRegister()->write("machineID", id());
    deviceRegister()->flush();
}

void Machineid::reset() { onlyMachineid() = nullptr; }

}  // namespace zantalia
