#include <fribidi.h>

#include <cstring>
#include <unordered_map>

#include "runtime/Fonts.h"
#include "runtime/TextBreaks.h"
#include "runtime/TextLayout.h"
#include "runtime/Utf.h"

namespace runtime {

namespace {

constexpr char32_t kPictureCharacter = 0xFFFC;
constexpr char32_t kInvisible = 0x2060;  // draws nothing and breaks nothing
constexpr float kTabBlanks = 4;

bool isEmojiPart(char32_t c) {
    return c == 0x200D || c == 0xFE0F || c == 0x20E3 || (c >= 0x1F3FB && c <= 0x1F3FF) ||
           (c >= 0xE0020 && c <= 0xE007F);
}

// Belongs to the character before it.
bool isJoined(char32_t c) {
    return c >= 0x300 && (c == kInvisible || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) ||
                          fribidi_get_bidi_type(c) == FRIBIDI_TYPE_NSM);
}

// Makes one paragraph: cuts its text into items of one look, face and direction, shapes them, breaks them into lines
// and puts the pieces of each line into the order in which they are seen.
class ParagraphMaker {
public:
    ParagraphMaker(const TextParagraph::Source& source, TextParagraph& to)
        : source_(source), to_(to), text_(source.text) {}

    void make() {
        for (char32_t& c : text_) {
            if (c < 0x20 ? c != '\t' : c >= 0x7F && c < 0xA0) c = kInvisible;
        }
        findDirections();
        to_.leading = source_.leading;
        to_.side =
            source_.align
                ? (*source_.align == TextAlign::Center  ? 0.5f
                   : *source_.align == TextAlign::Right ? 1.0f
                                                        : 0.0f)
                : float(base_ & 1);
        advances_.assign(text_.size(), 0);
        fStart_.assign(text_.size() + 1, true);
        findItems();
        for (Item& item : items_) shape(item);
        units_.resize(text_.size() + 1);
        for (std::size_t i = 0; i < text_.size(); ++i) units_[i + 1] = units_[i] + (source_.text[i] >= 0x10000 ? 2 : 1);
        to_.boxes.resize(units_.back());
        breakLines();
    }

private:
    struct Item {
        int begin, end;
        const TextParagraph::Style* style;
        const FontFace* face;  // none: a picture
        int level;
        std::shared_ptr<const FontFace::Glyphs> glyphs;
    };

    void findDirections() {
        bool fMixed = false;
        for (char32_t c : text_) {
            fMixed =
                fMixed || (c >= 0x590 && c <= 0x8FF) || (c >= 0x200E && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069) ||
                (c >= 0xFB1D && c <= 0xFEFC) || (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
        }
        levels_.assign(text_.size(), 0);
        if (!fMixed) return;
        const auto length = FriBidiStrIndex(text_.size());
        const auto* text = reinterpret_cast<const FriBidiChar*>(text_.data());
        std::vector<FriBidiCharType> types(length);
        std::vector<FriBidiBracketType> brackets(length);
        fribidi_get_bidi_types(text, length, types.data());
        fribidi_get_bracket_types(text, length, types.data(), brackets.data());
        FriBidiParType base = FRIBIDI_PAR_ON;
        if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &base, levels_.data())) return;
        base_ = FRIBIDI_IS_RTL(base) ? 1 : 0;
    }

    // Kana or Hangul tell which forms the characters they share with Chinese take.
    std::string_view language() const {
        for (char32_t c : text_) {
            if (c >= 0x3040 && c <= 0x30FF) return "ja";
            if (c >= 0xAC00 && c <= 0xD7AF) return "ko";
        }
        return {};
    }

    const FontFace* faceFor(int i, const TextParagraph::Style& style, const FontFace* before) {
        const char32_t c = text_[i];
        if (c < 0x7F) {
            const bool fKeycap = i + 1 < int(text_.size()) && text_[i + 1] == 0xFE0F;
            if (!fKeycap) return c == ' ' && before && !before->isColored() && before->has(c) ? before : style.face;
        }
        if (before && before->isColored() && (isEmojiPart(c) || (text_[i - 1] == 0x200D && before->has(c))))
            return before;
        if (before && isJoined(c)) return before;
        if (Fonts::isEmoji(c) || (i + 1 < int(text_.size()) && text_[i + 1] == 0xFE0F)) {
            const FontFace* emoji = Fonts::faceWith(0x1F600, false);
            if (emoji && emoji->has(c)) return emoji;
        }
        if (style.face->has(c)) return style.face;
        const FontFace* other = Fonts::faceWith(c, style.fBold, language_);
        return other ? other : style.face;
    }

    void findItems() {
        bool fForeign = false;
        for (char32_t c : text_) fForeign = fForeign || c >= 0x2E80;
        if (fForeign) language_ = language();
        std::size_t run = 0;
        for (int i = 0; i < int(text_.size()); ++i) {
            while (source_.runs[run].end <= i) ++run;
            const TextParagraph::Style& style = source_.runs[run].style;
            Item* last = items_.empty() ? nullptr : &items_.back();
            const bool fSameRun = last && last->style == &style && last->level == levels_[i];
            const bool fWord = last && text_[i - 1] == ' ' && text_[i] != ' ';  // words come again, lines do not
            const bool fPicture = style.picture && text_[i] == kPictureCharacter;
            const FontFace* face = fPicture ? nullptr : faceFor(i, style, fSameRun ? last->face : nullptr);
            if (fSameRun && last->face == face && face && !fWord) {
                last->end = i + 1;
            } else {
                items_.push_back({i, i + 1, &style, face, levels_[i], nullptr});
            }
        }
    }

    void shape(Item& item) {
        if (!item.face) {
            const bool fInline = item.style->place == TextPicture::Inline;
            advances_[item.begin] = fInline ? item.style->pictureWidth : 0;
            return;
        }
        std::u32string_view text(text_.data() + item.begin, item.end - item.begin);
        const bool fTabs = text.find('\t') != std::u32string_view::npos;
        if (fTabs) {
            std::u32string blanks(text);
            std::replace(blanks.begin(), blanks.end(), U'\t', U' ');
            item.glyphs = item.face->shape(blanks, item.level & 1);
        } else {
            item.glyphs = item.face->shape(text, item.level & 1);
        }
        for (int i = item.begin; i < item.end; ++i) fStart_[i] = false;
        for (const FontFace::Glyph& glyph : *item.glyphs) {
            item.face->isHere(glyph.id);  // else it comes now
            advances_[item.begin + glyph.cluster] += glyph.advance * item.style->size;
            fStart_[item.begin + glyph.cluster] = true;
        }
        for (int i = item.begin, next; i < item.end; i = next) {
            for (next = i + 1; next < item.end && !fStart_[next]; ++next) {
            }
            if (next > i + 1 && !item.face->isColored()) shareAdvance(i, next);
            if (text_[i] == '\t') advances_[i] *= kTabBlanks;
        }
    }

    // A glyph for several letters, "fi": each takes its part.
    void shareAdvance(int begin, int end) {
        int letters = 0;
        for (int i = begin; i < end; ++i) letters += !isJoined(text_[i]);
        if (letters < 2) return;
        const float part = advances_[begin] / letters;
        for (int i = begin; i < end; ++i) advances_[i] = isJoined(text_[i]) ? 0 : part;
    }

    void breakLines() {
        const int length = int(text_.size());
        float all = 0;
        for (float advance : advances_) all += advance;
        const float margins = source_.leftMargin + source_.rightMargin;
        int begin = 0;
        do {
            const float indent = begin == 0 ? source_.indent : 0;
            int end = length;
            if (source_.width >= 0 && all > source_.width - margins - indent + 0.01f) {
                if (breaks_.empty()) breaks_ = findBreaks(text_);
                end = findLineEnd(begin, source_.width - margins - indent);
            }
            for (int i = begin; i < end; ++i) all -= advances_[i];
            addLine(begin, end, indent);
            begin = end;
        } while (begin < length);
    }

    int findLineEnd(int begin, float room) const {
        const int length = int(text_.size());
        float x = 0;
        int lastBreak = begin;
        for (int i = begin; i < length; ++i) {
            if (i > begin && breaks_[i].fLine) lastBreak = i;
            x += advances_[i];
            if (x <= room + 0.01f || breaks_[i].fBlank) continue;  // blanks at the end may hang out
            if (lastBreak > begin) return lastBreak;
            int end = std::max(i, begin + 1);  // a word wider than the line
            while (end > begin + 1 && !(breaks_[end].fCaret && fStart_[end])) --end;
            while (end < length && !(breaks_[end].fCaret && fStart_[end])) ++end;
            return end;
        }
        return length;
    }

    void addLine(int begin, int end, float indent) {
        TextParagraph::Line line{};
        line.begin = units_[begin];
        line.end = units_[end];
        line.top = to_.height;
        line.left = source_.leftMargin + (base_ & 1 ? 0 : indent);
        line.right = source_.rightMargin + (base_ & 1 ? indent : 0);
        line.firstSpan = int(to_.spans.size());
        measureHeight(line, begin, end);

        int visible = end;  // blanks at a break take no room
        if (end < int(text_.size())) {
            while (visible > begin && breaks_[visible - 1].fBlank) --visible;
        }
        float x = 0;
        for (const Piece& piece : piecesOf(begin, visible)) x = place(piece, x);
        line.width = x;
        for (int i = visible; i < end; ++i) {
            to_.boxes[units_[i]] = {base_ & 1 ? 0 : x, 0};
        }
        line.endSpan = int(to_.spans.size());
        to_.height += line.ascent + line.descent + source_.leading;
        to_.lines.push_back(std::move(line));
    }

    void measureHeight(TextParagraph::Line& line, int begin, int end) const {
        int from = 0;
        for (const TextParagraph::Run& run : source_.runs) {
            if (text_.empty() || (run.end > begin && from < end)) {
                const TextParagraph::Style& style = run.style;
                line.ascent = std::max(line.ascent, float(style.face->ascent() * style.size));
                line.descent = std::max(line.descent, float(style.face->descent() * style.size));
                if (style.picture && style.place == TextPicture::Inline) {
                    const float middle = float(TextPicture::kMiddle) * style.size;
                    line.ascent = std::max(line.ascent, style.pictureHeight / 2 + middle);
                    line.descent = std::max(line.descent, style.pictureHeight / 2 - middle);
                }
            }
            from = run.end;
        }
    }

    struct Piece {
        const Item* item;
        int begin, end;
    };

    // From left to right: from the highest level down, what stands together on a level or above is turned around.
    std::vector<Piece> piecesOf(int begin, int end) const {
        std::vector<Piece> pieces;
        int highest = 0;
        for (const Item& item : items_) {
            if (item.end <= begin || item.begin >= end) continue;
            pieces.push_back({&item, std::max(item.begin, begin), std::min(item.end, end)});
            highest = std::max(highest, item.level);
        }
        for (int level = highest; level > 0; --level) {
            for (auto from = pieces.begin(); from != pieces.end();) {
                auto to = from;
                while (to != pieces.end() && to->item->level >= level) ++to;
                std::reverse(from, to);
                from = to == pieces.end() ? to : to + 1;
            }
        }
        return pieces;
    }

    float place(const Piece& piece, float x) {
        const Item& item = *piece.item;
        const float from = x;
        const bool fLeftwards = item.level & 1;
        float width = 0;
        for (int i = piece.begin; i < piece.end; ++i) width += advances_[i];
        float lead = fLeftwards ? x + width : x;
        for (int i = piece.begin; i < piece.end; ++i) {
            const float advance = fLeftwards ? -advances_[i] : advances_[i];
            to_.boxes[units_[i]] = {lead, advance};
            lead += advance;
            if (units_[i + 1] - units_[i] == 2) to_.boxes[units_[i] + 1] = {lead, 0};
        }
        if (item.face) {
            const int first = int(to_.glyphs.size());
            for (const FontFace::Glyph& glyph : *item.glyphs) {
                const int character = item.begin + glyph.cluster;
                if (character < piece.begin || character >= piece.end) continue;
                to_.glyphs.push_back({glyph.id, x + glyph.x * item.style->size, glyph.y * item.style->size});
                x += glyph.advance * item.style->size * (text_[character] == '\t' ? kTabBlanks : 1);
            }
            to_.spans.push_back({*item.style, item.face, from, width, first, int(to_.glyphs.size())});
        }
        return from + width;
    }

    const TextParagraph::Source& source_;
    TextParagraph& to_;
    std::u32string text_;
    std::vector<FriBidiLevel> levels_;
    std::vector<Item> items_;
    std::vector<float> advances_;  // of each character
    std::vector<bool> fStart_;     // whether a glyph begins with it
    std::vector<int> units_;       // where each character begins
    std::vector<TextBreak> breaks_;
    std::string_view language_;
    int base_ = 0;  // level of the paragraph: 1 runs to the left
};

template <class T>
void put(std::string& key, const T& value) {
    key.append(reinterpret_cast<const char*>(&value), sizeof(value));
}

std::string keyOf(const TextParagraph::Source& source) {
    std::string key;
    key.reserve(source.text.size() * 4 + source.runs.size() * 48 + 32);
    put(key, source.text.size());
    key.append(reinterpret_cast<const char*>(source.text.data()), source.text.size() * 4);
    for (const TextParagraph::Run& run : source.runs) {
        const TextParagraph::Style& style = run.style;
        put(key, run.end);
        put(key, style.face);
        put(key, style.size);
        put(key, style.color << 4 | style.fBold << 3 | style.fUnderline << 2 | style.place);
        if (!style.picture) continue;
        put(key, style.picture);
        put(key, style.pictureWidth);
        put(key, style.pictureHeight);
    }
    put(key, source.align ? int(*source.align) : -1);
    put(key, source.leftMargin);
    put(key, source.rightMargin);
    put(key, source.indent);
    put(key, source.leading);
    put(key, source.width);
    return key;
}

}  // namespace

std::shared_ptr<const TextParagraph> TextParagraph::get(const Source& source) {
    static std::unordered_map<std::string, std::shared_ptr<const TextParagraph>> kept;
    static std::size_t limit = 2048;
    std::shared_ptr<const TextParagraph>& entry = kept[keyOf(source)];
    if (entry) return entry;
    auto paragraph = std::make_shared<TextParagraph>();
    const int missed = FontFace::numMissed();
    ParagraphMaker(source, *paragraph).make();
    if (FontFace::numMissed() == missed) entry = paragraph;
    if (kept.size() > limit) {
        std::erase_if(kept, [](const auto& item) { return item.second.use_count() == 1; });
        limit = std::max<std::size_t>(2048, kept.size() * 2);
    }
    return paragraph;
}

const DrawingPtr& TextParagraph::drawing(const Line& line) const {
    if (line.drawing) return line.drawing;
    std::vector<Figure> figures;
    for (int i = line.firstSpan; i < line.endSpan; ++i) {
        const Span& span = spans[i];
        const std::uint32_t argb = 0xFF000000 | span.style.color;
        if (figures.empty() || figures.back().fill->argb != argb) {
            Figure& figure = figures.emplace_back();
            figure.fill = Paint::solid(argb);
            figure.fEvenOdd = false;
        }
        Path& path = figures.back().path;
        const double size = span.style.size;
        for (int g = span.firstGlyph; g < span.endGlyph && !span.face->isColored(); ++g) {
            path.add(span.face->outline(glyphs[g].id), {size, 0, 0, size, glyphs[g].x, glyphs[g].y});
        }
        if (span.style.fUnderline) path.rect({span.x, size * 0.11, span.width, std::max(1.0, size / 15)});
    }
    std::erase_if(figures, [](const Figure& figure) { return figure.path.isEmpty(); });
    line.drawing = std::make_shared<Drawing>(std::move(figures));
    return line.drawing;
}

}  // namespace runtime
