#pragma once
#include "client/protocol/Sreq.h"

namespace zantalia {

// The family of each player whose family was read.
class CacheFamily {
public:
    static void add(int userid, Ref<Sretval> sretvalGetFamily);
    static Ref<Sretval> getFamily(int userid);
    template <class Family>
    static Ref<Family> getFamily(int userid) {
        return runtime::as<Family>(getFamily(userid));
    }
    static void removeFamily(int userid);
    static bool hasFamily(int userid) { return bool(getFamily(userid)); }
};

}  // namespace zantalia
