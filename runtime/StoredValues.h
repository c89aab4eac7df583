#pragma once
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Ref.h"

namespace runtime {

// A register of values by key that the device keeps, one file a register, and beside it the same again: a damaged file
// costs nothing. What flush() has written survives everything;
// the rest is written when the program ends.
class StoredValues : public Shared {
public:
    // The register of that name (any text). Everyone who asks gets the same one. `Private` keeps it from other users.
    static Ref<StoredValues> open(std::string_view name, Files::Access access = Files::Access::Normal);
    static void flushAll();
    // Forgets all registers without writing: for tests that begin anew, as after a crash.
    static void forgetAll();

    // Null when there is none.
    const Json& read(std::string_view key) const { return values_[key]; }
    bool has(std::string_view key) const { return values_.has(key); }
    const Json& all() const { return values_; }
    void write(std::string_view key, Json value);
    void remove(std::string_view key);
    void clear();
    // False when the device could not keep it.
    bool flush();

    StoredValues(std::string file, Files::Access access);

private:
    std::string copy() const { return file_ + ".copy"; }

    std::string file_;
    Files::Access access_;
    Json values_;
    bool fChanged_ = false;
};

}  // namespace runtime
