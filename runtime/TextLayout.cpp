/*
 * Builds the layout of a whole text by cutting it at line breaks and stacking the resulting
 * paragraphs. For each piece the constructor fills a Source with characters, styles and margins,
 * gets a TextParagraph for it and appends it with its first position, first line and top. The
 * lookups rely on that ascending order: they find the part by binary search and then the line or
 * box inside it.
 */
#include "runtime/TextLayout.h"

#include "runtime/Fonts.h"
#include "runtime/Utf.h"

namespace runtime {

namespace {

// The format must be complete, because its optionals are read without a test.
TextParagraph::Style styleOf(const TextFormat& format, const TextPicture* picture) {
    TextParagraph::Style style;
    style.face = &Fonts::face(*format.font, *format.bold, *format.italic);
    style.size = float(std::clamp(*format.size, 0.0, 2000.0));
    style.color = *format.color & 0xFFFFFF;
    style.fBold = *format.bold || format.font->find("Bold") != std::string::npos ||
                  format.font->find("Black") != std::string::npos;
    style.fUnderline = *format.underline;
    if (picture) {
        style.picture = picture;
        style.place = picture->place;
        style.pictureWidth = float(picture->size().x);
        style.pictureHeight = float(picture->size().y);
    }
    return style;
}

void takeFormat(TextParagraph::Source& source, const TextFormat& format) {
    source.align = format.align;
    source.leftMargin = float(*format.leftMargin);
    source.rightMargin = float(*format.rightMargin);
    source.indent = float(*format.indent);
    source.leading = float(*format.leading);
}

// What of the runs lies in the paragraph, counted in characters.
void takeRuns(TextParagraph::Source& source, const TextContent::Run* run, int begin, int end) {
    // Runs end at 16-bit positions, but the paragraph wants character counts. Where both lengths
    // agree, subtraction is enough.
    const bool fNoPairs = int(source.text.size()) == end - begin;
    int characters = 0;
    for (int unit = begin;; ++run) {
        const int last = std::min(run->end, end);
        if (fNoPairs) {
            characters = last - begin;
        } else {
            // Both counters carry on from run to run. If "a" and an emoji make up the first run,
            // starting at 10 and ending at 13, unit goes 10, 11, 13 and characters reaches 2.
            for (; unit < last; ++characters) unit += source.text[characters] >= 0x10000 ? 2 : 1;
        }
        source.runs.push_back({characters, styleOf(run->format, run->picture.get())});
        if (run->end >= end) return;
    }
}

}  // namespace

double TextLayout::Line::left(double width) const {
    // A line too wide for the box has no room to share out and begins at its left margin. With
    // width 200, margins of 10, a line of 100 and side 0.5, the room is 80 and the line begins at
    // 50.
    const double room = width - line->left - line->right - line->width;
    return line->left + std::max(0.0, room) * part->paragraph->side;
}

TextLayout::TextLayout(const TextContent& content, const TextFormat& defaultFormat, const Options& options) {
    const std::string_view text = content.text();
    const std::vector<TextContent::Run>& runs = content.runs();
    const TextFormat forEmpty = runs.empty() ? defaultFormat.complete() : TextFormat();
    TextParagraph::Source source;
    source.width = float(options.wrapWidth);
    int begin = 0;
    std::size_t run = 0;
    for (std::size_t from = 0;;) {
        // Without a further break find gives npos, and min turns that into the end of the text.
        const std::size_t to = std::min(text.find('\n', from), text.size());
        const std::string_view piece = text.substr(from, to - from);
        const int end = begin + utf16Length(piece);
        while (run + 1 < runs.size() && runs[run].end <= begin) ++run;
        takeFormat(source, runs.empty() ? forEmpty : runs[run].format);
        source.text = toCharacters(piece);
        source.runs.clear();
        if (begin == end) {
            // An empty paragraph still gets one run of length 0, so that it carries a style.
            source.runs.push_back({0, styleOf(runs.empty() ? forEmpty : runs[run].format, nullptr)});
        } else {
            takeRuns(source, &runs[run], begin, end);
        }
        // Has to follow takeRuns, which reads the real characters to count their units.
        if (options.fPassword) source.text.assign(source.text.size(), U'•');
        addPart(TextParagraph::get(source), begin);
        if (to == text.size()) break;
        from = to + 1;
        // The line break takes up a position of its own: in "ab\ncd" the second paragraph begins
        // at 3.
        begin = end + 1;
    }
    // Leading belongs between lines, so what the last paragraph added below its final line is
    // taken off; a negative height becomes 0.
    height_ = std::max(0.0, height_ - parts_.back().paragraph->leading);
}

void TextLayout::addPart(std::shared_ptr<const TextParagraph> paragraph, int begin) {
    // The totals so far are where the new part begins, so they are read before they grow.
    const int firstLine = numLines_;
    const double top = height_;
    numLines_ += int(paragraph->lines.size());
    height_ += paragraph->height;
    for (const TextParagraph::Line& line : paragraph->lines) {
        width_ = std::max(width_, double(line.width));
        boxWidth_ = std::max(boxWidth_, double(line.width + line.left + line.right));
    }
    parts_.push_back({std::move(paragraph), begin, firstLine, top});
}

TextLayout::Line TextLayout::line(int index) const {
    // Finds the first part beyond the index; the one before it holds the line. The index must not
    // be negative, and one past the last line makes at() throw.
    auto after = std::upper_bound(
        parts_.begin(), parts_.end(), index, [](int value, const Part& part) { return value < part.firstLine; });
    const Part& part = *std::prev(after);
    return {&part, &part.paragraph->lines.at(index - part.firstLine)};
}

int TextLayout::lineOf(int position) const {
    auto after = std::upper_bound(
        parts_.begin(), parts_.end(), position, [](int value, const Part& part) { return value < part.begin; });
    const Part& part = *std::prev(after);
    const auto& lines = part.paragraph->lines;
    // Searches from the last line up, so a position where a wrapped line begins belongs to that
    // line, and one past the text to the last line.
    int line = int(lines.size()) - 1;
    while (line > 0 && part.begin + lines[line].begin > position) --line;
    return part.firstLine + line;
}

const TextParagraph::Box& TextLayout::box(int position) const {
    static const TextParagraph::Box none;
    auto after = std::upper_bound(
        parts_.begin(), parts_.end(), position, [](int value, const Part& part) { return value < part.begin; });
    if (after == parts_.begin()) return none;
    const Part& part = *std::prev(after);
    const std::size_t index = position - part.begin;
    // A position without a box, such as a line break, gets an empty one, so callers need no check
    // of their own.
    return index < part.paragraph->boxes.size() ? part.paragraph->boxes[index] : none;
}

}  // namespace runtime
