/*
 * Keeps one shared record of launch parameters; reset puts in a new object, so a Ref copied
 * earlier keeps the old values.
 */
#include "client/boot/LaunchParameters.h"

namespace zantalia {

static Ref<NamedValues>& launchRecord() {
    static Ref<NamedValues> record = runtime::make<NamedValues>();
    return record;
}

const Ref<NamedValues>& LaunchParameters::current() { return launchRecord(); }

void LaunchParameters::reset() { launchRecord() = runtime::make<NamedValues>(); }

}  // namespace zantalia
