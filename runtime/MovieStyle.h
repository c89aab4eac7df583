#pragma once
#include <string_view>

#include "runtime/Drawing.h"

namespace pugi {
class xml_node;
}

namespace runtime {

struct TextFormat;

// The presentation attributes that an SVG element hands down to what is inside it.
struct MovieStyle {
    struct Ink {
        bool fNone = false;
        std::uint32_t rgb = 0;
        std::string_view gradient;  // its id
        bool operator==(const Ink&) const = default;
    };

    Ink fill;
    Ink stroke{true, 0, {}};
    double fillOpacity = 1;
    double strokeOpacity = 1;
    double strokeWidth = 1;
    double miterLimit = 4;
    double dash = 0, gap = 0;  // of a dashed line
    Stroke::Cap cap = Stroke::ButtCap;
    Stroke::Join join = Stroke::MiterJoin;
    bool fEvenOdd = false;
    bool fHit = true;
    std::string_view fontFamily;
    double fontSize = 16;
    int fontWeight = 400;
    bool fItalic = false;
    double anchor = 0;  // the part of a text's width that lies before its place

    void apply(const pugi::xml_node& element);
    TextFormat textFormat() const;
    std::uint64_t hash() const;
    bool operator==(const MovieStyle&) const = default;

private:
    void applyText(std::string_view name, std::string_view value);
};

// The gradient for something with these bounds.
Paint movieGradient(const pugi::xml_node& gradient, const Rect& bounds);

}  // namespace runtime
