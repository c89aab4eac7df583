/*
 * Merges, compares and completes text formats property by property, with one helper pairing up the
 * fields of two formats, and lets text events be cloned.
 */
#include "runtime/TextFormat.h"

#include <tuple>

namespace runtime {

namespace {

// Calls the function with each property of both formats.
template <class A, class B, class F>
void eachProperty(A& a, B& b, F&& function) {
    // A property missing from this list would be ignored by apply, keepCommon and complete alike.
    // The order is free, since both formats are tied by the same lambda.
    auto all = [](auto& f) {
        return std::tie(f.font, f.size, f.color, f.bold, f.italic, f.underline, f.url, f.target, f.align, f.leftMargin,
                        f.rightMargin, f.indent, f.leading);
    };
    std::apply([&](auto&... x) { std::apply([&](auto&... y) { (function(x, y), ...); }, all(b)); }, all(a));
}

}  // namespace

void TextFormat::apply(const TextFormat& other) {
    eachProperty(*this, other, [](auto& mine, const auto& theirs) {
        if (theirs) mine = theirs;
    });
}

void TextFormat::keepCommon(const TextFormat& other) {
    eachProperty(*this, other, [](auto& mine, const auto& theirs) {
        if (mine != theirs) mine.reset();
    });
}

TextFormat TextFormat::complete() const {
    static const TextFormat first{
        .font = "FFF_LT55",
        .size = 12,
        .color = 0,
        .bold = false,
        .italic = false,
        .underline = false,
        .url = "",
        .target = "",
        .align = {},
        .leftMargin = 0,
        .rightMargin = 0,
        .indent = 0,
        .leading = 0};
    // The defaults are copied first and the set properties laid over them, so align stays unset
    // unless this format sets it.
    TextFormat result = first;
    result.apply(*this);
    return result;
}

std::unique_ptr<Event> TextEvent::clone() const {
    return std::make_unique<TextEvent>(type(), text_, bubbles(), cancelable());
}

}  // namespace runtime
