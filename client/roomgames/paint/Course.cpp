/*
 * Reads a drawing of tools and lines from XML and writes one back as a single line of text. Text
 * that doesn't parse gives a Course without parts instead of an error, with a warning unless it
 * was empty. Numbers pass through number() on their way in, which keeps them within bounds, and
 * the ends and extents of lines are rounded on their way out.
 */
#include "client/roomgames/paint/Course.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "client/diag/Output.h"
#include "runtime/Clock.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Point;
using runtime::Xml;

static constexpr char kVersion[] = "1.0.5";
static constexpr double kScale = 30, kFar = 2000;
static constexpr std::size_t kMostParts = 50000;

// Only these tools are written with a colour; the others get the fallback 0 when read again.
static bool hasColor(const Course::Tool& tool) { return tool.sDir.starts_with("inkwell") || tool.sDir == "splatter"; }

// Pictures come from albums, too: what is beyond all measure would upset the physics.
static double number(const Xml& element, const char* name, double least, double most, double fallback = 0) {
    const double value = element.number(name, fallback);
    // Clamping alone would let NaN through. A rotation of 400 becomes 360, but an infinite one
    // becomes the fallback 0.
    return std::isfinite(value) ? std::clamp(value, least, most) : fallback;
}
static std::uint32_t color(const Xml& element, const char* name, std::uint32_t fallback) {
    // The bounds also keep the value in the range where the cast to an unsigned integer is
    // defined.
    return std::uint32_t(number(element, name, 0, 0xFFFFFF, fallback));
}
static Point pointOf(const Xml& element, double least = -kFar, double most = kFar) {
    return {number(element, "x", least, most), number(element, "y", least, most)};
}

Course Course::read(const std::string& text) {
    Course course;
    std::string error;
    const Xml root = Xml::parse(text, &error);
    if (!root) {
        if (!text.empty()) Output::warn("Paint toy: no picture, " + error);
        return course;
    }
    for (const Xml& tool : root.descendants("tool")) {
        // Tools and lines each have this limit; what comes after it is left out, and the rest of
        // the picture still loads.
        if (course.tools.size() == kMostParts) break;
        const Point at = pointOf(tool);
        course.tools.push_back(
            {tool["type"], at.x, at.y, number(tool, "rotation", -360, 360), color(tool, "color", 0)});
    }
    for (const Xml& line : root.descendants("line")) {
        if (course.lines.size() == kMostParts) break;
        // Extents must stay above zero, so a missing one, read as 0, is raised to 0.01. The most
        // is 2000 / 30, about 66.7.
        course.lines.push_back({pointOf(line.child("startNode")), pointOf(line.child("endNode")),
                                pointOf(line.child("extents"), 0.01, kFar / kScale)});
    }
    const Xml world = root.child("world"), lines = world.child("lines");
    course.lineParams = {
        number(lines, "density", 0, 100), number(lines, "friction", 0, 10), number(lines, "restitution", 0, 1)};
    course.backgroundColor = color(world, "backgroundColor", 0xFFFFFF);
    return course;
}

static std::string now() {
    // The clock counts milliseconds, time_t seconds.
    const std::time_t seconds = runtime::Clock::date() / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[64];
    // strftime returns the number of characters written, which becomes the length of the string.
    return {text, std::strftime(text, sizeof(text), "%a %b %e %H:%M:%S GMT%z %Y", &local)};
}

// An album takes a picture as long as a message, and lines have many pieces.
static void addPoint(Xml& line, const char* name, Point p, double parts) {
    // The number of parts sets the precision: 10 turns 12.345 into 12.3, and 1000 keeps three
    // decimals.
    const auto rounded = [parts](double value) { return std::round(value * parts) / parts; };
    line.add(name).set("x", rounded(p.x)).set("y", rounded(p.y));
}

std::string Course::write() const {
    Xml root = Xml::make("VoririzeZor");
    root.set("date", now()).set("version", kVersion);
    Xml world = root.add("world");
    world.set("backgroundColor", double(backgroundColor)).set("scale", kScale);
    Xml list = world.add("tools");
    for (const Tool& tool : tools) {
        Xml element = list.add("tool");
        element.set("type", tool.sDir).set("x", tool.x).set("y", tool.y);
        // Left out when 0, since reading falls back to 0 anyway.
        if (tool.rotation != 0) element.set("rotation", tool.rotation);
        if (hasColor(tool)) element.set("color", double(tool.color));
    }
    Xml segments = world.add("lines");
    segments.set("density", 0.0).set("friction", 0.2).set("restitution", 0.3);
    for (const Line& line : lines) {
        Xml element = segments.add("line");
        // Extents are small and need the finer steps: at 10 parts the least one, 0.01, would be
        // rounded to 0.
        addPoint(element, "extents", line.extents, 1000);
        addPoint(element, "startNode", line.start, 10);
        addPoint(element, "endNode", line.end, 10);
    }
    return root.write(Xml::Layout::OneLine);
}

}  // namespace zantalia
