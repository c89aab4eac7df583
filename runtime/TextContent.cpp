#include "runtime/TextContent.h"

#include "runtime/Utf.h"

namespace runtime {

static bool isPlain(std::string_view text) {
    for (unsigned char c : text) {
        if (c >= 0x80 || c == '\r') return false;
    }
    return true;
}

std::size_t findUnit(std::string_view text, int unit) {
    std::size_t at = 0;
    while (at < text.size() && unit > 0) {
        const unsigned char c = text[at];
        unit -= c >= 0xF0 ? 2 : 1;
        at += c < 0x80 ? 1 : c < 0xE0 ? 2 : c < 0xF0 ? 3 : 4;
    }
    return std::min(at, text.size());
}

Point TextPicture::size() const {
    const Point own = object ? Point{object->width(), object->height()} : Point{};
    if (width && height) return {*width, *height};
    if (width) return {*width, own.x > 0 ? own.y * *width / own.x : 0};
    if (height) return {own.y > 0 ? own.x * *height / own.y : 0, *height};
    return own;
}

std::string TextContent::cleaned(std::string_view text) {
    if (isPlain(text)) return std::string(text);
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        char32_t c = nextCharacter(text, at);
        if (c == '\r') {
            if (at < text.size() && text[at] == '\n') ++at;
            c = '\n';
        }
        appendUtf8(result, c);
    }
    return result;
}

std::size_t TextContent::byteAt(int position) const {
    if (position >= length()) return text_.size();
    return int(text_.size()) == length() ? std::size_t(std::max(position, 0)) : findUnit(text_, position);
}

std::string TextContent::text(int begin, int end) const {
    begin = std::clamp(begin, 0, length());
    end = end < 0 ? length() : std::clamp(end, begin, length());
    const std::size_t from = byteAt(begin);
    return text_.substr(from, byteAt(end) - from);
}

void TextContent::clear() {
    text_.clear();
    runs_.clear();
}

std::size_t TextContent::split(int position) {
    const std::size_t i =
        std::upper_bound(
            runs_.begin(), runs_.end(), position, [](int value, const Run& run) { return value < run.end; }) -
        runs_.begin();
    const int begin = i == 0 ? 0 : runs_[i - 1].end;
    if (i == runs_.size() || position == begin) return i;
    Run head = runs_[i];
    head.end = position;
    runs_.insert(runs_.begin() + i, std::move(head));
    return i + 1;
}

// A position between the two units of a character becomes its beginning or its end.
int TextContent::wholeCharacter(int position, bool fEnd) const {
    if (int(text_.size()) == length()) return position;
    const int end = utf16Length(std::string_view(text_).substr(0, findUnit(text_, position)));
    return end == position || fEnd ? end : position - 1;
}

void TextContent::replace(int begin, int end, std::string_view text, const TextFormat& format,
                          std::shared_ptr<TextPicture> picture) {
    end = wholeCharacter(end, begin != end);
    begin = wholeCharacter(begin, false);
    const std::size_t from = byteAt(begin), to = byteAt(end);
    const std::size_t first = split(begin), last = split(end);
    text_.replace(from, to - from, text);
    const int added = utf16Length(text), growth = added - (end - begin);
    runs_.erase(runs_.begin() + first, runs_.begin() + last);
    for (std::size_t i = first; i < runs_.size(); ++i) runs_[i].end += growth;
    if (added > 0) runs_.insert(runs_.begin() + first, Run{begin + added, format, std::move(picture)});
    join(first, first + 1);
}

void TextContent::join(std::size_t first, std::size_t last) {
    if (runs_.empty()) return;
    for (std::size_t i = std::min(last, runs_.size() - 1); i > 0 && i >= first; --i) {
        Run &run = runs_[i], &before = runs_[i - 1];
        if (run.picture || before.picture || run.format != before.format) continue;
        before.end = run.end;
        runs_.erase(runs_.begin() + i);
    }
}

void TextContent::apply(const TextFormat& format, int begin, int end) {
    if (begin >= end) return;
    const std::size_t first = split(begin), last = split(end);
    for (std::size_t i = first; i < last; ++i) runs_[i].format.apply(format);
    join(first, last);
}

const TextContent::Run& TextContent::runAt(int position) const {
    auto found = std::upper_bound(
        runs_.begin(), runs_.end(), position, [](int value, const Run& run) { return value < run.end; });
    return found == runs_.end() ? runs_.back() : *found;
}

TextFormat TextContent::format(int begin, int end) const {
    const Run* run = &runAt(begin);
    TextFormat result = run->format;
    while (run->end < end) result.keepCommon((++run)->format);
    return result;
}

}  // namespace runtime
