#pragma once
#include "client/protocol/Entry.h"

namespace zantalia {

// The server's status of a reply. Kserror.def is the table.
class Kserror : public Entry<Kserror> {
public:
    using Entry::Entry;

#define KSERROR(name, code) static const Kserror name;
#include "client/protocol/Kserror.def"
#undef KSERROR

    // Unknown for a code that the table does not have.
    static Kserror fromCode(int code);
    constexpr int code() const { return getValue(); }
    constexpr bool fSuccess() const { return code() == 0; }
};

#define KSERROR(name, code) inline constexpr Kserror Kserror::name{code};
#include "client/protocol/Kserror.def"
#undef KSERROR

}  // namespace zantalia
