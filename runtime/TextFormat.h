#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "runtime/Event.h"

namespace runtime {

enum class TextAlign : std::uint8_t { Left, Center, Right };

// How a stretch of text looks. What is not set stays as it is when the format is applied; a format that is read has
// set what is the same all over the stretch.
struct TextFormat {
    std::optional<std::string> font = {};     // a name that Fonts knows: "FFF_LT55", "_sans", "courier" ...
    std::optional<double> size = {};          // pixels
    std::optional<std::uint32_t> color = {};  // 0xRRGGBB
    std::optional<bool> bold = {};
    std::optional<bool> italic = {};
    std::optional<bool> underline = {};
    std::optional<std::string> url = {};  // "event:word" raises "link" on the field
    std::optional<std::string> target = {};

    // These hold for whole paragraphs, by their first character.
    std::optional<TextAlign> align = {};  // unset: the side where the writing begins
    std::optional<double> leftMargin = {};
    std::optional<double> rightMargin = {};
    std::optional<double> indent = {};   // of the first line, may be negative
    std::optional<double> leading = {};  // between lines, may be negative

    // Takes over what the other one has set.
    void apply(const TextFormat& other);
    // Forgets what the other one has not, or has otherwise.
    void keepCommon(const TextFormat& other);
    // With every unset property but the alignment at its first value: 12 pixels of black "FFF_LT55".
    TextFormat complete() const;
    bool operator==(const TextFormat&) const = default;
};

// "textInput" with the text about to be typed or pasted, "link" with what stands behind "event:".
class TextEvent : public Event {
public:
    TextEvent(EventType type, std::string text, bool fBubbles = false, bool fCancelable = false)
        : Event(type, fBubbles, fCancelable), text_(std::move(text)) {}
    std::unique_ptr<Event> clone() const override;

    const std::string& text() const { return text_; }

private:
    std::string text_;
};

}  // namespace runtime
