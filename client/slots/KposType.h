#pragma once
#include <vector>

#include "client/core/helpers/Kenum.h"

namespace zantalia {

// A kind of symbol on the reels. Each machine draws its own picture of it.
class KposType : public Kenum {
public:
    constexpr KposType(int id) : Kenum(std::int64_t(id)) {}
#define POS_TYPE(name, id) static const KposType name;
#include "client/slots/PosTypes.def"
#undef POS_TYPE

    static const KposType& fromID(int id);  // Any for a number that is none of them
    int id() const { return int(number()); }
    std::string toString() const { return text(); }

    // "4,1,9", as messages have them. What is no number counts as 0.
    static std::vector<const KposType*> parse(std::string_view ids);
};

using Column = std::vector<const KposType*>;  // from top to bottom

}  // namespace zantalia
