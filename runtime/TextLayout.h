#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/Drawing.h"
#include "runtime/FontFace.h"
#include "runtime/TextContent.h"

namespace runtime {

// One paragraph in lines. It never changes, so all fields that show the same text share it, and with it the pictures
// that the painter keeps of its lines.
class TextParagraph {
public:
    struct Style {
        const FontFace* face = nullptr;
        float size = 12;
        std::uint32_t color = 0;
        bool fBold = false;
        bool fUnderline = false;
        TextPicture::Place place = TextPicture::Left;
        const TextPicture* picture = nullptr;  // with its size; the font size is the text's around it
        float pictureWidth = 0;
        float pictureHeight = 0;
    };
    struct Run {
        int end;  // in characters
        Style style;
    };
    struct Source {
        std::u32string text;
        std::vector<Run> runs;  // one more, of length 0, where there is no text
        std::optional<TextAlign> align;
        float leftMargin = 0, rightMargin = 0, indent = 0, leading = 0;
        float width = -1;  // to wrap at; -1: no wrapping
    };

    // Where a character stands: it begins at `lead` and goes on by `advance`, to the left where that is negative.
    struct Box {
        float lead = 0;
        float advance = 0;
    };
    // A line as pixels, for one scale; its baseline begins at (-left, -top).
    struct Raster {
        float scaleX, scaleY;
        int left, top;
        PixelsPtr pixels;  // none: nothing to see
    };
    struct Line {
        int begin, end;  // without the line break
        float top, ascent, descent;
        float width;        // of the text
        float left, right;  // margins and indent
        int firstSpan, endSpan;
        mutable DrawingPtr drawing;
        mutable std::vector<Raster> rasters;
    };
    // A stretch of glyphs of one look, from left to right.
    struct Span {
        Style style;
        const FontFace* face;
        float x, width;
        int firstGlyph, endGlyph;
    };
    struct Glyph {
        std::uint32_t id;
        float x, y;
    };

    static std::shared_ptr<const TextParagraph> get(const Source& source);

    std::vector<Line> lines;
    std::vector<Box> boxes;  // of each 16-bit unit, from the line's left edge
    std::vector<Span> spans;
    std::vector<Glyph> glyphs;
    float leading = 0;
    float height = 0;  // with the leading below each line
    float side = 0;    // where lines stand in the room there is: 0 left, 0.5 in the middle, 1 right

    // The line's outlines, (0, 0) where its baseline begins. None where it shows none.
    const DrawingPtr& drawing(const Line& line) const;
    // The same in pixels, made of kept glyphs: fast, and right for small text that stands upright.
    const Raster& raster(const Line& line, double scaleX, double scaleY) const;
};

// All paragraphs of a field, below each other.
class TextLayout {
public:
    struct Options {
        double wrapWidth = -1;  // -1: no wrapping
        bool fPassword = false;
    };
    TextLayout(const TextContent& content, const TextFormat& defaultFormat, const Options& options);

    struct Part {
        std::shared_ptr<const TextParagraph> paragraph;
        int begin;      // position of its first character
        int firstLine;  // lines count from 0
        double top;
    };
    struct Line {
        const Part* part;
        const TextParagraph::Line* line;

        int begin() const { return part->begin + line->begin; }
        int end() const { return part->begin + line->end; }  // without the line break
        double top() const { return part->top + line->top; }
        double bottom() const { return top() + line->ascent + line->descent; }
        double baseline() const { return top() + line->ascent; }
        // Where the line begins in a box that is so wide inside.
        double left(double width) const;
    };

    int numLines() const { return numLines_; }
    Line line(int index) const;
    int lineOf(int position) const;  // the last line for the text's end
    const TextParagraph::Box& box(int position) const;
    double width() const { return width_; }        // of the widest line
    double boxWidth() const { return boxWidth_; }  // with margins
    double height() const { return height_; }
    const std::vector<Part>& parts() const { return parts_; }

private:
    void addPart(std::shared_ptr<const TextParagraph> paragraph, int begin);

    std::vector<Part> parts_;
    int numLines_ = 0;
    double width_ = 0;
    double boxWidth_ = 0;
    double height_ = 0;
};

}  // namespace runtime
