#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/Drawing.h"

struct hb_font_t;

namespace runtime {

// A font file that is open: tells which characters it has, turns them into glyphs and gives their outlines. All lengths
// are fractions of the font size, y grows downwards. Faces stay open for the program's life.
class FontFace {
public:
    // None when the file can't be read. `number`: of the face in a collection. `fSlant`: leans, for want of an italic.
    static const FontFace* open(const std::string& file, int number = 0, bool fSlant = false);

    bool has(char32_t c) const;
    double ascent() const { return ascent_; }
    double descent() const { return descent_; }
    bool isColored() const { return fColored_; }

    struct Glyph {
        std::uint32_t id;
        int cluster;  // index of the first character it stands for
        float advance, x, y;
    };
    using Glyphs = std::vector<Glyph>;
    // Characters of one script and direction, in the order in which they are drawn from left to right.
    const std::shared_ptr<const Glyphs>& shape(std::u32string_view text, bool fRightToLeft) const;

    // What glyphs look like may come when they are first needed, as in a browser: before, they only take their room.
    // Whether this one is here; if not, it comes.
    bool isHere(std::uint32_t glyph) const { return partWith(glyph); }
    // How often one wasn't. Whoever has shown some since tells what to do when more of them have come.
    static int numMissed();
    static void whenMore(std::function<void()> showAnew);
    // The device's answer: the file is here now, or there is none.
    static void came(const std::string& file);

    const Path& outline(std::uint32_t glyph) const;
    // How much of each pixel the glyph covers, from its origin, which lies `phase` quarters of a pixel to the right.
    struct Mask {
        int left = 0, top = 0, width = 0, height = 0;
        std::vector<std::uint8_t> coverage;
    };
    std::shared_ptr<const Mask> mask(std::uint32_t glyph, float pixelsPerEmX, float pixelsPerEmY, int phase) const;
    // A coloured glyph, at least so many pixels high if there is one, and where it goes.
    struct Picture {
        PixelsPtr pixels;
        Rect box;
    };
    Picture picture(std::uint32_t glyph, double pixelsPerEm) const;

private:
    FontFace() = default;
    ~FontFace() = default;
    const std::vector<Picture>& pictures(std::uint32_t glyph) const;

    static bool isComing(const std::string& file);
    static bool fetch(const std::string& file);  // false: this device has no more than lie here
    // The font that has the glyph's outline or picture; none while it comes.
    hb_font_t* partWith(std::uint32_t glyph) const;
    std::uint32_t numberInPart(std::uint32_t glyph) const;

    std::string file_;
    hb_font_t* font_ = nullptr;
    std::string_view parts_;  // for each glyph the number of its part; empty: this font has them all
    mutable std::unordered_map<char, hb_font_t*> opened_;
    double em_ = 1000;
    double ascent_ = 1;
    double descent_ = 0.2;
    bool fColored_ = false;
    bool fSlant_ = false;
    mutable std::unordered_map<std::u32string, std::shared_ptr<const Glyphs>> shaped_[2];
    mutable std::unordered_map<std::uint32_t, Path> outlines_;
    struct MaskKey {
        std::uint32_t glyph;
        float x, y;
        int phase;
        bool operator==(const MaskKey&) const = default;
    };
    struct MaskHash {
        std::size_t operator()(const MaskKey& key) const;
    };
    mutable std::unordered_map<MaskKey, std::shared_ptr<const Mask>, MaskHash> masks_;
    mutable std::unordered_map<std::uint32_t, std::vector<Picture>> pictures_;  // each half as big as the one before
};

}  // namespace runtime
