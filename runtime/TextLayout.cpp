#include "runtime/TextLayout.h"

#include "runtime/Fonts.h"

namespace runtime {

namespace {

TextParagraph::Style styleOf(const TextContent::Run& run) {
    const TextFormat& format = run.format;
    TextParagraph::Style style;
    style.face = &Fonts::face(*format.font, *format.bold, *format.italic);
    style.size = float(std::clamp(*format.size, 0.0, 2000.0));
    style.color = *format.color & 0xFFFFFF;
    style.fBold = *format.bold || format.font->find("Bold") != std::string::npos ||
                  format.font->find("Black") != std::string::npos;
    style.fUnderline = *format.underline;
    if (run.picture) {
        style.picture = run.picture.get();
        style.place = run.picture->place;
        style.pictureWidth = float(run.picture->size().x);
        style.pictureHeight = float(run.picture->size().y);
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

}  // namespace

double TextLayout::Line::left(double width) const {
    const double room = width - line->left - line->right - line->width;
    return line->left + std::max(0.0, room) * part->paragraph->side;
}

TextLayout::TextLayout(const TextContent& content, const TextFormat& defaultFormat, const Options& options) {
    const std::string_view text = content.text();
    const std::vector<TextContent::Run>& runs = content.runs();
    const bool fOneByte = int(text.size()) == content.length();
    TextParagraph::Source source;
    source.width = float(options.wrapWidth);
    int begin = 0;
    std::size_t run = 0;
    for (std::size_t from = 0;;) {
        const std::size_t to = std::min(text.find('\n', from), text.size());
        const std::string_view piece = text.substr(from, to - from);
        const int end = begin + (fOneByte ? int(piece.size()) : countUnits(piece));
        source.text = toCharacters(piece);
        source.runs.clear();
        while (run < runs.size() && runs[run].end <= begin) ++run;
        const TextContent::Run* first = run < runs.size() ? &runs[run] : runs.empty() ? nullptr : &runs.back();
        const TextContent::Run empty{0, first ? first->format : defaultFormat.complete(), nullptr};
        takeFormat(source, empty.format);
        if (begin == end) source.runs.push_back({0, styleOf(empty)});
        for (std::size_t i = run; begin < end && i < runs.size(); ++i) {
            const int last = std::min(runs[i].end, end);
            const int characters =
                fOneByte ? last - begin : int(toCharacters(piece.substr(0, findUnit(piece, last - begin))).size());
            source.runs.push_back({characters, styleOf(runs[i])});
            if (runs[i].end >= end) break;
        }
        if (options.fPassword) source.text.assign(source.text.size(), U'•');
        std::shared_ptr<const TextParagraph> paragraph = TextParagraph::get(source);
        parts_.push_back({paragraph, begin, numLines_, height_});
        numLines_ += int(paragraph->lines.size());
        height_ += paragraph->height;
        for (const TextParagraph::Line& line : paragraph->lines) {
            width_ = std::max(width_, double(line.width));
            boxWidth_ = std::max(boxWidth_, double(line.width + line.left + line.right));
        }
        if (to == text.size()) break;
        from = to + 1;
        begin = end + 1;
    }
    height_ = std::max(0.0, height_ - parts_.back().paragraph->leading);
}

TextLayout::Line TextLayout::line(int index) const {
    auto after = std::upper_bound(parts_.begin(), parts_.end(), index,
                                  [](int value, const Part& part) { return value < part.firstLine; });
    const Part& part = *std::prev(after);
    return {&part, &part.paragraph->lines.at(index - part.firstLine)};
}

int TextLayout::lineOf(int position) const {
    auto after = std::upper_bound(parts_.begin(), parts_.end(), position,
                                  [](int value, const Part& part) { return value < part.begin; });
    const Part& part = *std::prev(after);
    const auto& lines = part.paragraph->lines;
    int line = int(lines.size()) - 1;
    while (line > 0 && part.begin + lines[line].begin > position) --line;
    return part.firstLine + line;
}

const TextParagraph::Box& TextLayout::box(int position) const {
    static const TextParagraph::Box none;
    auto after = std::upper_bound(parts_.begin(), parts_.end(), position,
                                  [](int value, const Part& part) { return value < part.begin; });
    if (after == parts_.begin()) return none;
    const Part& part = *std::prev(after);
    const std::size_t index = position - part.begin;
    return index < part.paragraph->boxes.size() ? part.paragraph->boxes[index] : none;
}

}  // namespace runtime
