#pragma once
#include <cstdint>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {
class DisplayObject;
}

// A text as it shows on the screen, pixel by pixel.
class SeenText {
public:
    SeenText(const runtime::DisplayObject& object, std::size_t begin, std::size_t end, const runtime::Rect& box)
        : object(&object), begin(begin), end(end), box(box) {}

    const runtime::DisplayObject* object;
    std::size_t begin, end;  // of its commands
    runtime::Rect box;       // around its letters, in whole pixels of the screen

    // By pictures of the letters alone, and of the screen with the text in black and in white.
    void read(const runtime::Pixels& letters, const runtime::Pixels& black, const runtime::Pixels& white);
    bool isSeen() const { return part_ > 0; }
    int percent() const { return int(100 * part_); }  // of its ink that shows
    bool isWhole() const;
    const runtime::Rect& ink() const { return ink_; }  // around what shows
    bool hasInk(const runtime::Rect& in) const;
    // A pixel of it that doesn't show, inside `in`.
    std::optional<runtime::Point> hidden(const runtime::Rect& in) const;

    // `seen` is the screen, `bare` the same without any text.
    double contrast(const runtime::Pixels& seen, const runtime::Pixels& bare) const;
    // Whether an edge runs through a line of it, or right beside.
    bool isAtEdge(const runtime::Pixels& bare) const;

private:
    int width() const { return int(box.width); }
    int height() const { return int(box.height); }
    std::size_t at(int x, int y) const { return std::size_t(y) * std::size_t(width()) + std::size_t(x); }
    bool isInk(int x, int y) const;
    bool isBesideInk(int x, int y) const;
    bool isInShade(int x, int y) const;
    double contrastIn(int left, int top, int size, const runtime::Pixels& seen, const runtime::Pixels& bare) const;
    std::vector<runtime::Rect> lines() const;

    std::vector<std::uint8_t> letters_, shown_;  // how much of each pixel is letter, 255 in the fullest; that shows
    int most_ = 0;                               // that shows anywhere
    double part_ = 0;
    runtime::Rect ink_;
};
