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

void StoredValues::forgetAll() { openRegisters().clear(); }

StoredValues::StoredValues(std::string file, Files::Access access)
    : file_(std::move(file)), access_(access), values_(Json::object()) {
    const auto text = Files::read(file_);
    // The copy is written first, with the digest of both.
    const std::string kept = Files::read(copy()).value_or("");
    const std::size_t line = kept.find('\n');
    const std::string whole = line == kept.npos ? "" : kept.substr(line + 1);
    const bool fCopy = !whole.empty() && kept.substr(0, line) == sha1(whole);
    if (!text && !fCopy) return;
    if (fCopy && (!text || sha1(*text) != kept.substr(0, line))) {
        values_ = Json::parse(whole);
        if (text && !Json::parse(*text).isObject()) Files::write(file_ + ".damaged", *text, access_);
    } else {
        values_ = Json::parse(*text);
    }
    if (values_.isObject()) return;
    logWarning("Stored values of " + file_ + " can't be read");  // the reason quotes them
    values_ = Json::object();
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
    if (!fChanged_) return true;
    const std::string text = values_.write(1) + "\n";
    fChanged_ = !Files::write(copy(), sha1(text) + "\n" + text, access_) || !Files::write(file_, text, access_);
    return !fChanged_;
}

}  // namespace runtime
