#include "runtime/StoredValues.h"

#include "runtime/Codec.h"
#include "runtime/Log.h"

namespace runtime {

static std::map<std::string, Ref<StoredValues>, std::less<>>& openRegisters() {
    static std::map<std::string, Ref<StoredValues>, std::less<>> registers;
    return registers;
}

Ref<StoredValues> StoredValues::open(std::string_view name, Files::Access access) {
    auto& registers = openRegisters();
    auto found = registers.find(name);
    if (found != registers.end()) return found->second;
    std::string file = urlEncode(name);
    if (file.size() > 200) file = sha1(name);
    return registers[std::string(name)] = make<StoredValues>("stored/" + file + ".json", access);
}

void StoredValues::flushAll() {
    for (auto& [name, values] : openRegisters()) values->flush();
}

void StoredValues::forgetAll() {
    openRegisters().clear();
}

StoredValues::StoredValues(std::string file, Files::Access access)
    : file_(std::move(file)), access_(access), values_(Json::object()) {
    auto text = Files::read(file_);
    if (!text) return;
    Json kept = Json::parse(*text);
    if (kept.isObject()) {
        values_ = std::move(kept);
    } else {
        logWarning("Stored values of " + file_ + " can't be read");  // the reason quotes them
    }
}

void StoredValues::write(std::string_view key, Json value) {
    if (has(key) && read(key) == value) return;
    values_.set(key, std::move(value));
    fChanged_ = true;
}

void StoredValues::remove(std::string_view key) {
    fChanged_ = fChanged_ || has(key);
    values_.remove(key);
}

void StoredValues::clear() {
    fChanged_ = fChanged_ || values_.size() > 0;
    values_ = Json::object();
}

bool StoredValues::flush() {
    if (fChanged_ && Files::write(file_, values_.write(1) + "\n", access_)) fChanged_ = false;
    return !fChanged_;
}

}  // namespace runtime
