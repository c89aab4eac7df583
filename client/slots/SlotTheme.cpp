#include "client/slots/SlotTheme.h"

namespace zantalia {

const std::string& SlotTheme::picture(const KposType& kind) const {
    static const std::string none;
    for (const auto& [symbol, picture] : symbols) {
        if (symbol == &kind) return picture;
    }
    return none;
}

}  // namespace zantalia
