#include "runtime/NumberText.h"
#include "runtime/TextContent.h"
#include "runtime/Utf.h"

namespace runtime {

namespace {

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isBlank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }

bool isCharacter(char32_t c) { return c != 0 && c <= 0x10FFFF && (c < 0xD800 || c >= 0xE000); }

// "&amp;" and its like, by name or number. What is none stays.
std::string withoutEntities(std::string_view text) {
    static constexpr std::pair<std::string_view, std::string_view> kNames[] = {
        {"lt", "<"}, {"gt", ">"}, {"amp", "&"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00A0"}};
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t end = text[at] == '&' ? text.substr(at, 12).find(';') : std::string_view::npos;
        if (end == std::string_view::npos || end < 2) {
            result += text[at++];
            continue;
        }
        const std::string_view name = text.substr(at + 1, end - 1);
        const std::size_t before = result.size();
        if (name[0] == '#') {
            const bool fHex = name.size() > 1 && (name[1] == 'x' || name[1] == 'X');
            const char* last = name.data() + name.size();
            std::uint32_t c = 0;
            const auto read = std::from_chars(name.data() + (fHex ? 2 : 1), last, c, fHex ? 16 : 10);
            if (read.ec == std::errc() && read.ptr == last && isCharacter(c)) appendUtf8(result, c);
        } else {
            for (auto [known, character] : kNames) {
                if (name == known) result += character;
            }
        }
        if (result.size() == before) {
            result += text[at++];
        } else {
            at += end + 1;
        }
    }
    return result;
}

std::optional<double> toNumber(const std::string* text) {
    if (!text) return {};
    double value = 0;
    const char* begin = text->c_str();
    if (*begin == '+') ++begin;
    const auto read = fromChars(begin, text->data() + text->size(), value);
    return read.ec == std::errc() && std::abs(value) < 10000 ? std::optional(value) : std::nullopt;
}

struct Tag {
    std::string name;
    bool fEnd = false;
    std::vector<std::pair<std::string, std::string>> attributes;

    const std::string* find(std::string_view attribute) const {
        for (const auto& [key, value] : attributes) {
            if (key == attribute) return &value;
        }
        return nullptr;
    }
};

void readAttributes(Tag& tag, std::string_view text) {
    std::size_t at = 0;
    const auto skip = [&](auto&& which) {
        while (at < text.size() && which(text[at])) ++at;
    };
    while (true) {
        skip([](char c) { return isBlank(c) || c == '/' || c == '='; });
        const std::size_t name = at;
        skip([](char c) { return !isBlank(c) && c != '=' && c != '/'; });
        if (at == name) return;
        std::string key = lowerCase(text.substr(name, at - name));
        skip(isBlank);
        std::string_view value;
        if (at < text.size() && text[at] == '=') {
            ++at;
            skip(isBlank);
            const char quote = at < text.size() && (text[at] == '"' || text[at] == '\'') ? text[at++] : 0;
            const std::size_t begin = at;
            skip([quote](char c) { return quote ? c != quote : !isBlank(c); });
            value = text.substr(begin, at - begin);
            if (quote) ++at;
        }
        tag.attributes.emplace_back(std::move(key), withoutEntities(value));
    }
}

// Where the tag that begins at 0 ends: at a ">" outside quotes, but an open quote does not swallow the next tag.
std::size_t findTagEnd(std::string_view text) {
    char quote = 0;
    for (std::size_t i = 1; i < text.size(); ++i) {
        const char c = text[i];
        if (quote ? c == quote : c == '"' || c == '\'') {
            quote = quote ? 0 : c;
        } else if (c == '>' && !quote) {
            return i;
        } else if (c == '<') {
            break;
        }
    }
    return text.substr(0, text.find('<', 1)).find('>');
}

// Reads tag by tag. An end tag closes the last open one of its name; what is never closed holds to the end.
class MarkupReader {
public:
    MarkupReader(TextContent& content, const TextFormat& format) : content_(content), format_(format.complete()) {}

    void read(std::string_view markup) {
        for (std::size_t at = 0; at < markup.size();) {
            std::size_t open = markup.find('<', at);
            while (open != std::string_view::npos && !isTag(markup.substr(open))) open = markup.find('<', open + 1);
            addText(markup.substr(at, open - at));
            if (open == std::string_view::npos) return;
            if (markup.substr(open).starts_with("<!--")) {
                const std::size_t end = markup.find("-->", open);
                at = end == std::string_view::npos ? findTagEnd(markup.substr(open)) + open + 1 : end + 3;
                continue;
            }
            const std::size_t end = open + findTagEnd(markup.substr(open));
            addTag(markup.substr(open + 1, end - open - 1));
            at = end + 1;
        }
    }

private:
    struct Open {
        std::string name;
        TextFormat before;
    };

    static bool isTag(std::string_view text) {
        if (text.size() < 3) return false;
        const bool fLetter = isLetter(text[1]) || (text[1] == '/' && isLetter(text[2])) || text[1] == '!';
        return fLetter && findTagEnd(text) != std::string_view::npos;
    }

    void addText(std::string_view text) {
        if (text.empty()) return;
        beginLine();
        content_.append(withoutEntities(text), format_);
    }

    // A paragraph's text stands on lines of its own.
    void beginLine() {
        if (fNewLine_ && content_.length() > 0 && content_.text().back() != '\n') {
            content_.append("\n", TextFormat(content_.runs().back().format));
        }
        fNewLine_ = false;
    }

    void addTag(std::string_view text) {
        Tag tag;
        tag.fEnd = text[0] == '/';
        std::size_t end = tag.fEnd;
        while (end < text.size() && !isBlank(text[end]) && !(text[end] == '/' && end > 0)) ++end;
        tag.name = lowerCase(text.substr(tag.fEnd, end - tag.fEnd));
        if (tag.fEnd) {
            close(tag.name);
            return;
        }
        readAttributes(tag, text.substr(end));
        if (tag.name == "br") {
            beginLine();
            content_.append("\n", format_);
        } else if (tag.name == "img") {
            addPicture(tag);
        } else {
            open_.push_back({tag.name, format_});
            if (open_.size() > 200) open_.erase(open_.begin());
            if (tag.name == "p") fNewLine_ = true;
            change(tag);
        }
    }

    void close(const std::string& name) {
        if (name == "p") fNewLine_ = true;
        for (std::size_t i = open_.size(); i-- > 0;) {
            if (open_[i].name != name) continue;
            format_ = open_[i].before;
            open_.resize(i);
            return;
        }
    }

    void change(const Tag& tag) {
        if (tag.name == "b") format_.bold = true;
        if (tag.name == "i") format_.italic = true;
        if (tag.name == "u") format_.underline = true;
        if (tag.name == "p") changeAlign(tag.find("align"));
        if (tag.name == "a") {
            if (const std::string* address = tag.find("href")) format_.url = *address;
            if (const std::string* target = tag.find("target")) format_.target = *target;
        }
        if (tag.name == "font") changeFont(tag);
    }

    void changeAlign(const std::string* align) {
        if (!align) return;
        const std::string name = lowerCase(*align);
        if (name == "left") format_.align = TextAlign::Left;
        if (name == "center") format_.align = TextAlign::Center;
        if (name == "right") format_.align = TextAlign::Right;
    }

    void changeFont(const Tag& tag) {
        const std::string* face = tag.find("face");
        if (face && !face->empty()) format_.font = *face;
        const std::string* size = tag.find("size");
        if (const std::optional<double> number = toNumber(size)) {
            const bool fRelative = (*size)[0] == '+' || (*size)[0] == '-';
            format_.size = std::max(1.0, fRelative ? *format_.size + *number : *number);
        }
        const std::string* color = tag.find("color");
        if (!color) return;
        const char* end = color->data() + color->size();
        const char* begin = color->data() + (color->starts_with("#") ? 1 : color->starts_with("0x") ? 2 : 0);
        std::uint32_t rgb = 0;
        const auto read = std::from_chars(begin, end, rgb, 16);
        if (read.ec == std::errc() && read.ptr == end) format_.color = rgb & 0xFFFFFF;
    }

    void addPicture(const Tag& tag) {
        const std::string* address = tag.find("src");
        if (!address || address->empty()) return;
        auto picture = std::make_shared<TextPicture>();
        picture->address = *address;
        picture->width = toNumber(tag.find("width"));
        picture->height = toNumber(tag.find("height"));
        if (const std::string* align = tag.find("align")) {
            const std::string place = lowerCase(*align);
            picture->place =
                place == "right"  ? TextPicture::Right
                : place == "left" ? TextPicture::Left
                                  : TextPicture::Inline;
        }
        beginLine();
        content_.append("\uFFFC", format_, std::move(picture));
    }

    TextContent& content_;
    TextFormat format_;
    std::vector<Open> open_;
    bool fNewLine_ = false;
};

}  // namespace

void appendMarkup(TextContent& content, std::string_view markup, const TextFormat& format) {
    MarkupReader(content, format).read(TextContent::cleaned(markup));
}

}  // namespace runtime
