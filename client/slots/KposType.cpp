#include "client/slots/KposType.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"

namespace zantalia {

#define POS_TYPE(name, id) constinit const KposType KposType::name{id};
#include "client/slots/PosTypes.def"
#undef POS_TYPE

const KposType& KposType::fromID(int id) {
    return lookup<KposType>(id, {
#define POS_TYPE(name, id) &name,
#include "client/slots/PosTypes.def"
#undef POS_TYPE
                                });
}

std::vector<const KposType*> KposType::parse(std::string_view ids) {
    std::vector<const KposType*> kinds;
    for (const std::string& id : HelperString::split(ids, ',')) kinds.push_back(&fromID(Parsing::leadingInteger(id)));
    return kinds;
}

}  // namespace zantalia
