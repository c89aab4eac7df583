#pragma once
#include "client/core/broadcasting/Subject.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// The family of each player whose family was read, as it was last.
class CacheFamily {
public:
    static void add(int userid, Ref<Sretval> sretvalGetFamily);
    static Ref<Sretval> getFamily(int userid);
    template <class Family>
    static Ref<Family> getFamily(int userid) {
        return runtime::as<Family>(getFamily(userid));
    }
    // To be called when a family has changed: whoever shows one watches changed() and asks anew.
    static void removeFamily(int userid);
    static Subject& changed();
};

}  // namespace zantalia
