#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace runtime {

// A picture in memory: 32 bits a pixel, 0xAARRGGBB, colours multiplied by alpha, rows without gaps.
// Shared with worker threads as PixelsPtr; whoever changes pixels calls touch() afterwards.
class Pixels {
public:
    Pixels(int width, int height, std::uint32_t fill = 0);

    int width() const { return width_; }
    int height() const { return height_; }
    std::uint32_t* row(int y) { return data_.data() + std::size_t(y) * width_; }
    const std::uint32_t* row(int y) const { return data_.data() + std::size_t(y) * width_; }
    std::size_t bytes() const { return std::size_t(width_) * height_ * 4; }
    bool isOpaque() const { return fOpaque_; }
    void setOpaque(bool fOpaque) { fOpaque_ = fOpaque; }

    // Another number for every picture and every change of one: caches go by it.
    std::uint64_t version() const { return version_; }
    void touch();

    // How far what is visible reaches into the corners: the least and greatest x + y and x - y. For small pictures
    // only, many of which are round; none for others. Any thread may ask.
    struct Corners {
        std::int16_t sumMin, sumMax;
        std::int8_t differenceMin, differenceMax;
        bool fClearEdge;  // the outermost pixels are all clear
        bool fKnown = true;
    };
    std::optional<Corners> corners() const;

    // The picture at 1/2, 1/4, ... of its size, for drawing it much smaller than it is. Any thread may ask.
    const Pixels& halved(int times) const;

private:
    // Whoever needs it first makes it. A copy has none yet.
    struct Half {
        std::atomic<const Pixels*> pixels = nullptr;
        Half() = default;
        Half(const Half&) {}
        Half& operator=(const Half&) { return forget(), *this; }
        ~Half() { forget(); }
        void forget() { delete pixels.exchange(nullptr); }
    };

    int width_;
    int height_;
    bool fOpaque_ = false;  // no pixel lets anything through
    std::uint64_t version_;
    mutable std::uint64_t corners_ = 0;  // once they were asked for
    mutable Half half_;
    std::vector<std::uint32_t> data_;  // and some more at the end, so that loops may read blocks of pixels
};

using PixelsPtr = std::shared_ptr<const Pixels>;

std::uint32_t premultiplied(std::uint32_t argb);
std::uint32_t unpremultiplied(std::uint32_t pixel);

}  // namespace runtime
