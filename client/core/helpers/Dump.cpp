#include "client/core/helpers/Dump.h"

#include "client/core/helpers/NamedValues.h"
#include "client/core/text/Utf.h"

namespace zantalia {

using runtime::Json;

static bool isSecretName(std::string_view name) {
    std::string lower = lowerCase(name);
    for (const char* word : {"password", "session", "token"}) {
        if (lower.find(word) != std::string::npos) return true;
    }
    return false;
}

static Json shortened(const Json& value, int depth) {
    if (!value.isList() && !value.isObject()) return value;
    if (depth == 0) return "...";
    Json copy = value.isList() ? Json::list() : Json::object();
    for (const Json& item : value) copy.append(shortened(item, depth - 1));
    for (const auto& [name, item] : value.members()) {
        copy.set(name, isSecretName(name) ? Json("***") : shortened(item, depth - 1));
    }
    return copy;
}

std::string Dump::toString(const Json& value) {
    std::string text = shortened(value, 5).write();
    return text.size() <= 10000 ? text : std::string(utf16Prefix(text, 10000)) + "...";
}

std::string Dump::toString(const NamedValues& values) {
    Json object = Json::object();
    for (const auto& [name, value] : values.values()) object.set(name, value.text().value_or("object"));
    return toString(object);
}

}  // namespace zantalia
