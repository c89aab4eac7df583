#include "client/avatar/PersonEffect.h"

#include <algorithm>

#include "client/avatar/PartArt.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonPart.h"
#include "runtime/Loop.h"
#include "runtime/PixelTools.h"

namespace zantalia {

static const PersonColorEffect::Color kColors[] = {
    {"hair", &Person::setHairColor, &Person::resetHairColor},
    {"eyes", &Person::setEyeColor, &Person::resetEyeColor},
    {"skin", &Person::setSkinColor, &Person::resetSkinColor}};

static std::uint32_t colorOf(const std::string& text) {
    return std::uint32_t(std::strtoul(text.c_str() + (text.starts_with('#') ? 1 : 0), nullptr, 16)) & 0xFFFFFF;
}

Ref<PersonEffect> PersonEffect::createFromXML(const runtime::Xml& element, const std::string& url, const Ready& ready) {
    const std::uint32_t color = colorOf(element["glow"]);
    if (element.has("pattern")) {
        const auto effect = runtime::make<PersonPatternEffect>(url, color);
        PartArt::load(url + "/" + element["pattern"] + ".svg",
                      {ready, [effect, ready](std::shared_ptr<const PartArt> art) {
                           if (art) effect->draw(*art);
                           runtime::Loop::get().post([effect, ready] { ready(effect); });
                       }});
        return effect;
    }
    Ref<PersonEffect> effect = runtime::make<PersonEffect>(url, color);
    if (element.has("overall") || element.has("width")) {
        const auto scale = [&](const char* name) { return std::clamp(element.number(name, 1), 0.2, 3.0); };
        effect = runtime::make<PersonScaleEffect>(url, color, scale("overall"), scale("width"));
    }
    for (const auto& kind : kColors) {
        if (element.has(kind.name)) effect = runtime::make<PersonColorEffect>(url, kind, colorOf(element[kind.name]));
    }
    runtime::Loop::get().post([effect, ready] { ready(effect); });
    return effect;
}

void PersonEffect::wear(Person& person) {
    if (glow_) person.setFilters({runtime::Filter::glow(glow_, 0.9, 14, 14, 2)});
}

void PersonEffect::remove(Person& person) {
    if (glow_) person.setFilters({});
}

void PersonColorEffect::wear(Person& person) {
    constexpr int kOpaque = 255;
    (person.*kind_.set)(color_, kOpaque, true);
}

void PersonColorEffect::remove(Person& person) { (person.*kind_.reset)(); }

void PersonPatternEffect::draw(const PartArt& art) {
    constexpr int kSide = int(kTile * FigureColors::kFillPixels);
    pattern_ = std::make_shared<runtime::Pixels>(kSide, kSide);
    const auto toPixels = runtime::Matrix::scaling(FigureColors::kFillPixels, FigureColors::kFillPixels);
    for (const PartArt::Piece& piece : art.pieces(1)) {
        runtime::PixelTools::draw(*pattern_, *piece.drawing, toPixels * piece.place);
    }
}

void PersonPatternEffect::wear(Person& person) {
    PersonEffect::wear(person);
    person.setBitmapFill(pattern_, "skin");
}

void PersonPatternEffect::remove(Person& person) {
    PersonEffect::remove(person);
    person.setBitmapFill(nullptr, "skin");
}

void PersonScaleEffect::wear(Person& person) {
    PersonEffect::wear(person);
    person.setOverallScale(person.getOverallScale() * overall_, true);
    person.setWidthScale(person.getWidthScale() * overall_ * width_, true);  // else a small one would be stout
}

void PersonScaleEffect::remove(Person& person) {
    PersonEffect::remove(person);
    person.setOverallScale(person.getOverallScale(), true);
    person.setWidthScale(person.getWidthScale(), true);
}

}  // namespace zantalia
