#include "client/avatar/PersonEffect.h"

#include <algorithm>

#include "client/avatar/Person.h"
#include "client/avatar/PersonPart.h"
#include "runtime/Loop.h"

namespace zantalia {

Ref<PersonEffect> PersonEffect::createFromXML(const runtime::Xml& element, const std::string& url, const Ready& ready) {
    const std::string glow = element["glow"];
    const auto color =
        std::uint32_t(std::strtoul(glow.c_str() + (glow.starts_with('#') ? 1 : 0), nullptr, 16)) & 0xFFFFFF;
    Ref<PersonEffect> effect = runtime::make<PersonEffect>(url, color);
    if (element.has("overall") || element.has("width")) {
        const auto scale = [&](const char* name) { return std::clamp(element.number(name, 1), 0.2, 3.0); };
        effect = runtime::make<PersonScaleEffect>(url, color, scale("overall"), scale("width"));
    }
    runtime::Loop::get().post([effect, ready] { ready(effect); });
    return effect;
}

void PersonEffect::wear(Person& person) {
    person.forEachPart([&](PersonPart& part) { applyToPart(part); });
}

void PersonEffect::remove(Person& person) {
    person.forEachPart([&](PersonPart& part) { removeFromPart(part); });
}

void PersonEffect::applyToPart(PersonPart& part) {
    if (glow_) part.setFilters({runtime::Filter::glow(glow_, 0.9, 14, 14, 2)});
}

void PersonEffect::removeFromPart(PersonPart& part) {
    if (glow_) part.setFilters({});
}

void PersonScaleEffect::wear(Person& person) {
    PersonEffect::wear(person);
    person.setOverallScale(person.getOverallScale() * overall_, true);
    person.setWidthScale(person.getWidthScale() * width_, true);
}

void PersonScaleEffect::remove(Person& person) {
    PersonEffect::remove(person);
    person.setOverallScale(person.getOverallScale(), true);
    person.setWidthScale(person.getWidthScale(), true);
}

}  // namespace zantalia
