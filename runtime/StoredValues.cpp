#include "runtime/StoredValues.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Log.h"

namespace runtime {

static std::map<std::string, Ref<StoredValues>, std::less<>>& openRegisters() {
    static std::map<std::string, Ref<StoredValues>, std::less<>> registers;
    return registers;
}

Ref<StoredValues> StoredValues::open(std::string_view name, Files::Access access) {
    auto& registers = openRegisters();
    auto found = registers.find(name);
    if (found != registers.end()) {
        found->second->follow();
        return found->second;
    }
    std::string file = urlEncode(name);
    if (file.size() > 200) file = sha1(name);
    return registers[std::string(name)] = make<StoredValues>("stored/" + file + ".json", access);
}

bool StoredValues::flushAll() {
    bool fKept = true;
    for (auto& [name, values] : openRegisters()) fKept = values->flush() && fKept;
    return fKept;
}

void StoredValues::forgetAll() { openRegisters().clear(); }

StoredValues::StoredValues(std::string file, Files::Access access) : file_(std::move(file)), access_(access) {
    const Writing last = lastWriting();
    if (const std::optional<Json> values = load()) values_ = *values, known_ = last;
}

std::optional<Json> StoredValues::load() const {
    const auto text = Files::read(file_);
    // The copy is written first, with the digest of both.
    const std::string kept = Files::read(copy()).value_or("");
    const std::size_t line = kept.find('\n');
    const std::string whole = line == kept.npos ? "" : kept.substr(line + 1);
    const bool fCopy = !whole.empty() && kept.substr(0, line) == sha1(whole);
    if (!text && !fCopy) return Files::exists(file_) ? std::nullopt : std::optional(Json::object());
    Json values;
    if (fCopy && (!text || sha1(*text) != kept.substr(0, line))) {
        values = Json::parse(whole);
        if (text && !Json::parse(*text).isObject()) Files::write(file_ + ".damaged", *text, access_);
    } else {
        values = Json::parse(*text);
    }
    if (values.isObject()) return values;
    logWarning("Stored values of " + file_ + " can't be read");  // the reason quotes them
    return Json::object();
}

// Each writing makes a new file.
StoredValues::Writing StoredValues::lastWriting() const {
    struct stat status{};
    if (stat((Files::folder() + "/" + file_).c_str(), &status) != 0) return {};
    return {status.st_ino, status.st_mtim.tv_sec * 1'000'000'000 + status.st_mtim.tv_nsec};
}

// Takes what another program has written since, but for what was changed here.
void StoredValues::follow() {
    const Writing last = lastWriting();
    if (last == known_ || last == Writing()) return;
    std::optional<Json> values = load();
    if (!values) return;
    // What was made while nothing could be read gives way: he has one already.
    if (!known_) std::erase_if(changed_, [&](const std::string& key) { return values->has(key); });
    known_ = last;
    for (const std::string& key : changed_) has(key) ? values->set(key, read(key)) : values->remove(key);
    values_ = std::move(*values);
}

void StoredValues::write(std::string_view key, Json value) {
    if (!known_) follow();  // else this would give way, too
    if (has(key) && read(key) == value) return;
    values_.set(key, std::move(value));
    changed_.emplace(key);
}

void StoredValues::remove(std::string_view key) {
    if (has(key)) changed_.emplace(key);
    values_.remove(key);
}

void StoredValues::clear() {
    for (const auto& [key, value] : values_.members()) changed_.emplace(key);
    values_ = Json::object();
}

bool StoredValues::flush() {
    if (changed_.empty()) return true;
    const int folder = ::open(Files::folder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    flock(folder, LOCK_EX);  // one program after the other
    follow();
    const bool fUnread = lastWriting() != known_ && Files::exists(file_);
    if (fUnread) logWarning("Can't read " + file_ + ": it stays as it is");
    const std::string text = values_.write(1) + "\n";
    const auto keep = [&] {
        return Files::write(copy(), sha1(text) + "\n" + text, access_) && Files::write(file_, text, access_);
    };
    const bool fKept = !fUnread && FileCache::makeRoomFor(keep);
    if (!fUnread) known_ = lastWriting();
    close(folder);
    if (fKept) changed_.clear();
    return fKept;
}

}  // namespace runtime
