#include "client/model/Hotelfloor.h"

namespace zantalia {

Hotelfloor& Hotelfloor::fromDbvalue(int dbvalue) {
    static auto& floors = *new std::map<int, Hotelfloor>;
    return floors.try_emplace(dbvalue, Hotelfloor(dbvalue)).first->second;
}

}  // namespace zantalia
