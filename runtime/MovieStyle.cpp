#include "runtime/MovieStyle.h"

#include <pugixml.hpp>

#include "runtime/Fonts.h"
#include "runtime/Hash.h"
#include "runtime/SvgValues.h"
#include "runtime/TextFormat.h"

namespace runtime {

namespace {

void readInk(MovieStyle::Ink& ink, std::string_view value) {
    if (value == "none" || value == "transparent") {
        ink = {true, 0, {}};
    } else if (value.starts_with("url(")) {
        ink = {false, 0, svg::reference(value)};
    } else if (auto rgb = svg::color(value)) {
        ink = {false, *rgb, {}};
    }
}

void readShare(double& share, std::string_view value) {
    if (auto n = svg::number(value)) share = std::clamp(*n, 0.0, 1.0);
}

std::uint32_t argbOf(std::uint32_t rgb, double alpha) { return rgb | std::uint32_t(std::lround(alpha * 255)) << 24; }

}  // namespace

void MovieStyle::apply(const pugi::xml_node& element) {
    for (pugi::xml_attribute attribute : element.attributes()) {
        std::string_view name = attribute.name(), value = attribute.value();
        if (name == "fill") {
            readInk(fill, value);
        } else if (name == "stroke") {
            readInk(stroke, value);
        } else if (name == "stroke-width") {
            strokeWidth = std::max(svg::number(value).value_or(strokeWidth), 0.0);
        } else if (name == "stroke-linecap") {
            cap = value == "round" ? Stroke::RoundCap : value == "square" ? Stroke::SquareCap : Stroke::ButtCap;
        } else if (name == "stroke-linejoin") {
            join = value == "round" ? Stroke::RoundJoin : value == "bevel" ? Stroke::BevelJoin : Stroke::MiterJoin;
        } else if (name == "stroke-miterlimit") {
            miterLimit = std::max(svg::number(value).value_or(miterLimit), 1.0);
        } else if (name == "stroke-dasharray") {
            const std::size_t space = value.find_first_of(" ,");
            dash = std::max(svg::number(value.substr(0, space)).value_or(0), 0.0);
            gap = space == value.npos ? dash : std::max(svg::number(value.substr(space + 1)).value_or(dash), 0.0);
        } else if (name == "fill-rule") {
            fEvenOdd = value == "evenodd";
        } else if (name == "fill-opacity") {
            readShare(fillOpacity, value);
        } else if (name == "stroke-opacity") {
            readShare(strokeOpacity, value);
        } else if (name == "pointer-events") {
            fHit = value != "none";
        } else if (name.starts_with("font") || name == "text-anchor") {
            applyText(name, value);
        }
    }
}

void MovieStyle::applyText(std::string_view name, std::string_view value) {
    if (name == "font-family") fontFamily = value;
    if (name == "font-size") fontSize = std::clamp(svg::number(value).value_or(fontSize), 0.1, 1000.0);
    if (name == "font-weight") fontWeight = value == "bold" ? 700 : int(svg::number(value).value_or(400));
    if (name == "font-style") fItalic = value == "italic" || value == "oblique";
    if (name == "text-anchor") anchor = value == "middle" ? 0.5 : value == "end" ? 1 : 0;
}

TextFormat MovieStyle::textFormat() const {
    TextFormat format;
    std::string family(fontFamily.substr(0, fontFamily.find(',')));
    bool fOwn = !family.empty() && family != "Lato" && Fonts::exists(family);
    format.font = fOwn ? family : fontWeight >= 800 ? "FFF_LT75Black" : fontWeight >= 600 ? "FFF_LT65Bold" : "FFF_LT55";
    format.size = fontSize;
    format.color = fill.rgb;
    if (fOwn && fontWeight >= 600) format.bold = true;
    if (fItalic) format.italic = true;
    format.align = anchor == 0.5 ? TextAlign::Center : anchor == 1 ? TextAlign::Right : TextAlign::Left;
    return format;
}

std::uint64_t MovieStyle::hash() const {
    Hash all;
    for (const Ink& ink : {fill, stroke}) all << int(ink.fNone) << std::uint64_t(ink.rgb) << ink.gradient;
    for (double n : {fillOpacity, strokeOpacity, strokeWidth, miterLimit, dash, gap, fontSize, anchor}) all << n;
    for (int n : {int(cap), int(join), int(fEvenOdd), int(fHit), int(fItalic), fontWeight}) all << n;
    return (all << fontFamily).value();
}

Paint movieGradient(const pugi::xml_node& gradient, const Rect& bounds) {
    Paint paint;
    paint.kind = std::string_view(gradient.name()) == "radialGradient" ? Paint::Radial : Paint::Linear;
    auto value = [&](const char* name, double otherwise) {
        return svg::number(gradient.attribute(name).value()).value_or(otherwise);
    };
    Matrix place = svg::transform(gradient.attribute("gradientTransform").value());
    if (std::string_view(gradient.attribute("gradientUnits").value()) != "userSpaceOnUse") {
        place = Matrix{bounds.width, 0, 0, bounds.height, bounds.x, bounds.y} * place;
    }
    if (paint.kind == Paint::Linear) {
        Point from{value("x1", 0), value("y1", 0)}, way = Point{value("x2", 1), value("y2", 0)} - from;
        paint.matrix = place * Matrix{way.x, way.y, -way.y, way.x, from.x, from.y};
    } else {
        Point center{value("cx", 0.5), value("cy", 0.5)};
        Point focus = Point{value("fx", center.x), value("fy", center.y)} - center;
        double radius = value("r", 0.5);
        double turn = std::atan2(focus.y, focus.x);
        paint.focal = radius > 0 ? std::min(focus.length() / radius, 0.99) : 0;
        paint.matrix =
            place * Matrix::translation(center.x, center.y) * Matrix::rotation(turn) * Matrix::scaling(radius, radius);
    }
    std::string_view spread = gradient.attribute("spreadMethod").value();
    paint.spread = spread == "reflect" ? Paint::Reflect : spread == "repeat" ? Paint::Repeat : Paint::Pad;
    double last = 0;
    for (pugi::xml_node stop : gradient.children("stop")) {
        last = std::clamp(svg::number(stop.attribute("offset").value()).value_or(0), last, 1.0);
        double opacity = 1;
        readShare(opacity, stop.attribute("stop-opacity").value());
        paint.stops.push_back({last, argbOf(svg::color(stop.attribute("stop-color").value()).value_or(0), opacity)});
    }
    return paint;
}

}  // namespace runtime
