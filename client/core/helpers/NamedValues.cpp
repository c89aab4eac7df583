#include "client/core/helpers/NamedValues.h"

namespace zantalia {

const Value& NamedValues::get(std::string_view name) const {
    static const Value none;
    auto found = values_.find(name);
    return found == values_.end() ? none : found->second;
}

void NamedValues::remove(std::string_view name) {
    auto found = values_.find(name);
    if (found != values_.end()) values_.erase(found);
}

}  // namespace zantalia
