#pragma once
#include <set>

#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Ref.h"

namespace runtime {

// A register of values by key that the device keeps, one file a register, and beside it the same again: a damaged file
// costs nothing. What flush() has written survives everything; the rest is written when the program ends. Two programs
// that are open at once have the same registers: what one has written, the other finds when it opens them again.
class StoredValues : public Shared {
public:
    // The register of that name (any text). Everyone who asks gets the same one. `Private` keeps it from other users.
    static Ref<StoredValues> open(std::string_view name, Files::Access access = Files::Access::Normal);
    static bool flushAll();  // false when one was not kept
    // Forgets all registers without writing: for tests that begin anew, as after a crash.
    static void forgetAll();

    // Null when there is none.
    const Json& read(std::string_view key) const { return values_[key]; }
    bool has(std::string_view key) const { return values_.has(key); }
    const Json& all() const { return values_; }
    void write(std::string_view key, Json value);
    void remove(std::string_view key);
    void clear();
    // False when the device could not keep it, or can't read what it has kept: that is never written over.
    bool flush();

    StoredValues(std::string file, Files::Access access);

private:
    using Writing = std::pair<std::uint64_t, std::int64_t>;

    std::string copy() const { return file_ + ".copy"; }
    std::optional<Json> load() const;  // none when there is something that can't be read
    Writing lastWriting() const;
    void follow();

    std::string file_;
    Files::Access access_;
    std::optional<Writing> known_;  // none until it could be read
    Json values_ = Json::object();
    std::set<std::string, std::less<>> changed_;  // keys that the file doesn't have like this yet
};

}  // namespace runtime
