#include "evening/SeenText.h"

#include "evening/Eyes.h"
#include "runtime/DisplayObject.h"

using namespace runtime;

namespace {

constexpr int kInk = 140, kFaint = 25;  // of 255: pixels in the letters' own colour; that show anything of them
constexpr double kWhole = 0.97, kNothing = 0.03;

double linear(double channel) {
    static const std::vector<double> table = [] {
        std::vector<double> values;
        for (int i = 0; i < 256; ++i) {
            const double c = i / 255.0;
            values.push_back(c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4));
        }
        return values;
    }();
    return table[std::size_t(std::clamp(channel, 0.0, 255.0))];
}

// Where only a share of the pixel is letter, it counts as if all of it were.
double brightness(std::uint32_t seen, std::uint32_t behind = 0, double share = 1) {
    const auto channel = [=](int shift) {
        const double back = behind >> shift & 255;
        return linear(back + (double(seen >> shift & 255) - back) / share);
    };
    return 0.2126 * channel(16) + 0.7152 * channel(8) + 0.0722 * channel(0);
}

int luma(std::uint32_t pixel) { return int((pixel >> 16 & 255) * 2 + (pixel >> 8 & 255) * 5 + (pixel & 255)) / 8; }

struct Mean {
    double sum = 0;
    int count = 0;
    void add(double value) {
        sum += value;
        ++count;
    }
    double contrastWith(const Mean& other) const {
        if (count == 0 || other.count == 0) return 0;
        const double one = sum / count, two = other.sum / other.count;
        return (std::max(one, two) + 0.05) / (std::min(one, two) + 0.05);
    }
};

// Steps from one pixel to the next that all go the same way, nearly all along, are the edge of something.
class Steps {
public:
    void add(std::uint32_t from, std::uint32_t to) {
        constexpr int kStep = 24;
        const int step = luma(to) - luma(from);
        up_ += step >= kStep;
        down_ += step <= -kStep;
        ++count_;
    }
    bool areEdge() const { return std::max(up_, down_) >= 0.95 * count_; }

private:
    int up_ = 0, down_ = 0, count_ = 0;
};

bool hasEdge(const Rect& line, const Pixels& bare) {
    const int kBeside = std::clamp(int(line.height) / 6, 1, 2);
    const int left = int(line.x), top = int(line.y), right = int(line.right()), bottom = int(line.bottom());
    for (int x = std::max(0, left - kBeside); x + 1 < std::min(bare.width(), right + kBeside); ++x) {
        Steps steps;
        for (int y = top; y < bottom; ++y) steps.add(bare.row(y)[x], bare.row(y)[x + 1]);
        if (steps.areEdge()) return true;
    }
    for (int y = std::max(0, top - kBeside); y + 1 < bottom; ++y) {
        Steps steps;
        for (int x = left; x < right; ++x) steps.add(bare.row(y)[x], bare.row(y + 1)[x]);
        if (steps.areEdge()) return true;
    }
    return false;
}

}  // namespace

void SeenText::read(const Pixels& letters, const Pixels& black, const Pixels& white) {
    int fullest = 1;  // the strokes of small letters fill no pixel
    for (int y = 0; y < height(); ++y) {
        const std::uint32_t* row = letters.row(int(box.y) + y) + int(box.x);
        for (int x = 0; x < width(); ++x) fullest = std::max(fullest, int(row[x] >> 24));
    }
    int ink = 0, shown = 0;
    for (int y = 0; y < height(); ++y) {
        const int row = int(box.y) + y, left = int(box.x);
        for (int x = 0; x < width(); ++x) {
            const int letter = int(letters.row(row)[left + x] >> 24) * 255 / fullest;
            const int shows =
                std::max(0, int(white.row(row)[left + x] >> 8 & 255) - int(black.row(row)[left + x] >> 8 & 255));
            letters_.push_back(std::uint8_t(letter));
            shown_.push_back(std::uint8_t(shows));
            if (letter < kInk) continue;
            ++ink;
            most_ = std::max(most_, shows);
            if (shows <= kFaint) continue;
            ++shown;
            ink_ = ink_.united({box.x + x, box.y + y, 1, 1});
        }
    }
    const bool fVeiled = most_ < 0.85 * fullest * opacityOf(*object);
    if (shown > kNothing * ink && !fVeiled) part_ = double(shown) / ink;
}

bool SeenText::isWhole() const { return part_ >= kWhole; }

bool SeenText::isInk(int x, int y) const {
    return x >= 0 && y >= 0 && x < width() && y < height() && letters_[at(x, y)] >= kInk && shown_[at(x, y)] > kFaint;
}

bool SeenText::isBesideInk(int x, int y) const {
    return letters_[at(x, y)] < kFaint && (isInk(x - 1, y) || isInk(x + 1, y) || isInk(x, y - 1) || isInk(x, y + 1));
}

// The pixel lies beside what covers the rest of the text.
bool SeenText::isInShade(int x, int y) const {
    return !isWhole() && shown_[at(x, y)] * 255 < 0.85 * letters_[at(x, y)] * most_;
}

bool SeenText::hasInk(const Rect& in) const {
    for (int y = 0; y < height(); ++y) {
        for (int x = 0; x < width(); ++x) {
            if (isInk(x, y) && in.contains({box.x + x, box.y + y})) return true;
        }
    }
    return false;
}

std::optional<Point> SeenText::hidden(const Rect& in) const {
    const Rect middles = in.grown(-0.5);  // of pixels that lie wholly inside
    for (int y = 0; y < height(); ++y) {
        for (int x = 0; x < width(); ++x) {
            const Point middle{box.x + x + 0.5, box.y + y + 0.5};
            if (letters_[at(x, y)] >= kInk && shown_[at(x, y)] <= kFaint && middles.contains(middle)) return middle;
        }
    }
    return std::nullopt;
}

// What outlines the letters counts as well as what lies behind them.
double SeenText::contrastIn(int left, int top, int size, const Pixels& seen, const Pixels& bare) const {
    constexpr int kFewest = 8;
    Mean letters, behind, around;
    for (int y = top; y < std::min(top + size, height()); ++y) {
        for (int x = left; x < std::min(left + size, width()); ++x) {
            const std::uint32_t pixel = seen.row(int(box.y) + y)[int(box.x) + x],
                                under = bare.row(int(box.y) + y)[int(box.x) + x];
            if (isInk(x, y) && !isInShade(x, y)) {
                letters.add(brightness(pixel, under, double(shown_[at(x, y)]) / most_));
                behind.add(brightness(under));
            } else if (isBesideInk(x, y)) {
                around.add(brightness(pixel));
            }
        }
    }
    if (letters.count < kFewest) return 21;
    return std::max(letters.contrastWith(behind), letters.contrastWith(around));
}

// The worst piece counts, since half of a word may lie on something else.
double SeenText::contrast(const Pixels& seen, const Pixels& bare) const {
    const int size = 2 * std::clamp(height(), 8, 24);
    double least = 21;
    for (int top = 0; top < height(); top += size) {
        for (int left = 0; left < width(); left += size) {
            least = std::min(least, contrastIn(left, top, size, seen, bare));
        }
    }
    return least;
}

std::vector<Rect> SeenText::lines() const {
    std::vector<Rect> lines;
    Rect line;
    for (int y = 0; y <= height(); ++y) {
        Rect row;
        for (int x = 0; x < width(); ++x) {
            if (isInk(x, y)) row = row.united({box.x + x, box.y + y, 1, 1});
        }
        if (row.isEmpty() && !line.isEmpty()) lines.push_back(std::exchange(line, {}));
        line = line.united(row);
    }
    return lines;
}

bool SeenText::isAtEdge(const Pixels& bare) const {
    constexpr double kSmallest = 6;  // dots and commas are no lines
    return std::ranges::any_of(lines(), [&bare](const Rect& line) {
        return line.width >= kSmallest && line.height >= kSmallest && hasEdge(line, bare);
    });
}
