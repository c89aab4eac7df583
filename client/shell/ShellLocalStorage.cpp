#include "client/shell/ShellLocalStorage.h"

#include "client/boot/Interface.h"
#include "client/boot/TownMemory.h"
#include "runtime/StoredValues.h"

namespace zantalia {

using runtime::Json;
using runtime::Ref;
using runtime::StoredValues;

static constexpr char kSharedRegister[] = "shell";

static Ref<StoredValues>& playerRegister() {
    static Ref<StoredValues> values;
    return values;
}

static StoredValues& shellRegister(ShellLocalStorage::Of whose) {
    if (whose == ShellLocalStorage::Of::Everybody) return *StoredValues::open(kSharedRegister);
    Ref<StoredValues>& values = playerRegister();
    if (values) return *values;
    values = StoredValues::open(ShellLocalStorage::registerName());
    if (values->read("version").integer() != ShellLocalStorage::kDataStoreVersion) {
        values->clear();
        values->write("version", ShellLocalStorage::kDataStoreVersion);
        values->flush();
    }
    return *values;
}

std::string ShellLocalStorage::registerName() { return registerName(Interface::userID()); }
std::string ShellLocalStorage::registerName(int userid) {
    return TownMemory::name(kSharedRegister + std::to_string(userid));
}

Json ShellLocalStorage::read(std::string_view key, Of whose) { return shellRegister(whose).read(key); }

bool ShellLocalStorage::write(std::string_view key, Json value, bool flush, Of whose) {
    StoredValues& values = shellRegister(whose);
    values.write(key, std::move(value));
    return !flush || values.flush();
}

void ShellLocalStorage::flush() { shellRegister(Of::Player).flush(); }

void ShellLocalStorage::close() {
    if (playerRegister()) playerRegister()->flush();
    playerRegister().reset();
}

}  // namespace zantalia
