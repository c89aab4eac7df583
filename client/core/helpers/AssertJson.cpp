#include "client/core/helpers/AssertJson.h"

#include "client/core/helpers/HelperArray.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Json;

// None when the value is missing, null or an empty text.
static const Json* valueOf(const Json& object, std::string_view key, bool fRequired) {
    if (!object.isObject() || (fRequired && !object.has(key))) {
        Output::warn("JSON: \"" + std::string(key) + "\" is missing");
        return nullptr;
    }
    const Json& value = object[key];
    return value.isNull() || (value.isText() && value.text().empty()) ? nullptr : &value;
}

std::string AssertJson::assertString(const Json& object, std::string_view key, const TextRules& rules) {
    const Json* value = valueOf(object, key, rules.fRequired);
    auto cased = [&](const std::string& text) { return rules.fLowerCase ? lowerCase(text) : text; };
    std::string text = cased(value ? value->text() : rules.default_);
    bool fLegal = rules.legal.empty() || HelperArray::contains(rules.legal, text);
    if (!value || (fLegal && !HelperArray::contains(rules.illegal, text))) return text;
    Output::warn("JSON: \"" + std::string(key) + "\" must not be \"" + text + "\"");
    return cased(rules.default_);
}

double AssertJson::assertNumber(const Json& object, std::string_view key, bool fRequired, double default_) {
    const Json* value = valueOf(object, key, fRequired);
    return value ? value->number(default_) : default_;
}

bool AssertJson::assertBoolean(const Json& object, std::string_view key, bool fRequired, bool default_) {
    const Json* value = valueOf(object, key, fRequired);
    std::string text = value && !value->isNumber() ? lowerCase(value->text()) : "";
    return text == "true" ? true : text == "false" ? false : default_;
}

Json AssertJson::assertArray(const Json& object, std::string_view key, bool fRequired, Json default_) {
    const Json* value = valueOf(object, key, fRequired);
    return value && value->isList() ? *value : default_;
}

}  // namespace zantalia
