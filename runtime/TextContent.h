#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/DisplayObject.h"
#include "runtime/TextFormat.h"

namespace runtime {

// A picture in a text. It takes the place of one character, U+FFFC.
struct TextPicture {
    static constexpr double kMiddle = 0.35;  // of the letters above the baseline: Inline pictures stand around it
    enum Place : std::uint8_t { Left, Right, Inline };  // the first two lie at the edge and take no room

    std::string address;
    Place place = Left;
    std::optional<double> width, height;  // its own, if the markup gives none
    Ref<DisplayObject> object;            // once it is there
    bool fAsked = false;
    bool fShown = false;  // when the field was last drawn

    Point size() const;
};

// What a text field shows: UTF-8 with formats and pictures on stretches of it. Positions count 16-bit units.
class TextContent {
public:
    struct Run {
        int end;
        TextFormat format;  // complete
        std::shared_ptr<TextPicture> picture;
    };

    const std::string& text() const { return text_; }
    std::string text(int begin, int end) const;
    int length() const { return runs_.empty() ? 0 : runs_.back().end; }
    const std::vector<Run>& runs() const { return runs_; }
    std::size_t byteAt(int position) const;

    void clear();
    // The text must be clean.
    void replace(int begin, int end, std::string_view text, const TextFormat& format,
                 std::shared_ptr<TextPicture> picture = nullptr);
    void append(std::string_view text, const TextFormat& format, std::shared_ptr<TextPicture> picture = nullptr) {
        replace(length(), length(), text, format, std::move(picture));
    }
    void apply(const TextFormat& format, int begin, int end);
    // What is the same in the whole stretch; it is not empty.
    TextFormat format(int begin, int end) const;
    const Run& runAt(int position) const;  // of the character there

    // Valid UTF-8 with one "\n" for every kind of line break.
    static std::string cleaned(std::string_view text);

private:
    int wholeCharacter(int position, bool fEnd) const;
    std::size_t split(int position);                 // a run that begins there
    void join(std::size_t first, std::size_t last);  // each of them with the one before it, if alike

    std::string text_;
    std::vector<Run> runs_;
};

// Where a 16-bit unit of clean text begins.
std::size_t findUnit(std::string_view text, int unit);

// Adds what the markup shows, each stretch in `format` and what its tags change. Never fails: what can't be read as a
// tag is text.
void appendMarkup(TextContent& content, std::string_view markup, const TextFormat& format);

}  // namespace runtime
