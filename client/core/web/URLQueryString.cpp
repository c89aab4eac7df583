#include "client/core/web/URLQueryString.h"

#include "client/boot/LaunchParameters.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

static std::map<std::string, std::string, std::less<>>& queryOverrides() {
    static std::map<std::string, std::string, std::less<>> overrides;
    return overrides;
}

URLQueryString::URLQueryString() {
    for (const auto& [name, value] : LaunchParameters::current()->values()) {
        if (auto text = value.text()) pairs_[name] = *text;
    }
}

void URLQueryString::parse(std::string_view qs) {
    if (qs.starts_with('?')) qs.remove_prefix(1);
    for (const std::string& piece : HelperString::split(qs, '&')) {
        std::size_t equals = piece.find('=');
        if (equals != std::string::npos) pairs_[piece.substr(0, equals)] = piece.substr(equals + 1);
    }
}

std::optional<std::string> URLQueryString::getParameter(std::string_view name) const {
    using Pairs = std::map<std::string, std::string, std::less<>>;
    for (const Pairs* pairs : {&std::as_const(queryOverrides()), &pairs_}) {
        if (auto found = pairs->find(name); found != pairs->end()) return found->second;
    }
    return std::nullopt;
}

void URLQueryString::setParameter(std::string_view name, std::string value) {
    queryOverrides()[std::string(name)] = std::move(value);
}

void URLQueryString::reset() { queryOverrides().clear(); }

}  // namespace zantalia
