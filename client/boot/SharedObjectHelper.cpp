#include "client/boot/SharedObjectHelper.h"

#include "client/boot/Kenv.h"
#include "runtime/StoredValues.h"

namespace zantalia {

// Editions that share a device keep their values apart.
static std::string editionKey(std::string_view key) {
    const char* prefix = Kenv::current().fBexmoor() ? "bexmoor_" : Kenv::current().fPemberlit() ? "pemberlit_" : "";
    return prefix + std::string(key);
}

void SharedObjectHelper::write(std::string_view key, runtime::Json value, bool flush, std::string_view register_) {
    auto values = runtime::StoredValues::open(register_);
    values->write(editionKey(key), std::move(value));
    if (flush) values->flush();
}

runtime::Json SharedObjectHelper::read(std::string_view key, std::string_view register_) {
    return runtime::StoredValues::open(register_)->read(editionKey(key));
}

std::string SharedObjectHelper::readString(std::string_view key, std::string_view register_) {
    return read(key, register_).text();
}

double SharedObjectHelper::readNumber(std::string_view key, std::string_view register_) {
    runtime::Json value = read(key, register_);
    return value.isNull() ? 0 : value.number(NAN);
}

bool SharedObjectHelper::readBoolean(std::string_view key, std::string_view register_) {
    return read(key, register_).text() == "true";
}

bool SharedObjectHelper::hasValue(std::string_view key, std::string_view register_) {
    return runtime::StoredValues::open(register_)->has(editionKey(key));
}

void SharedObjectHelper::remove(std::string_view key, std::string_view register_) {
    runtime::StoredValues::open(register_)->remove(editionKey(key));
}

void SharedObjectHelper::flush(std::string_view register_) { runtime::StoredValues::open(register_)->flush(); }

}  // namespace zantalia
