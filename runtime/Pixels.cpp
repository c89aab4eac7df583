/*
 * Keeps a picture's pixels together with what caches need: a version number, the reach of its
 * corners and a chain of half-size pictures. The last two are made when first asked for, which
 * several threads may do at once without a lock. touch() renews the version and drops the rest, so
 * it must run while nobody else uses the picture.
 */
#include "runtime/Pixels.h"

#include <atomic>
#include <bit>
#include <stdexcept>

namespace runtime {

static std::uint64_t nextVersion() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

static std::size_t pixelCount(int width, int height) {
    if (width < 0 || height < 0 || width > 32768 || height > 32768) {
        throw std::length_error("A picture of " + std::to_string(width) + " x " + std::to_string(height) + " pixels");
    }
    return std::size_t(width) * height;
}

Pixels::Pixels(int width, int height, std::uint32_t fill)
    : width_(width), height_(height), version_(nextVersion()), data_(pixelCount(width, height) + 16, fill) {}

void Pixels::touch() {
    version_ = nextVersion();
    corners_ = 0;
    // Deletes the smaller pictures, so references from halved() end here.
    half_.forget();
}

std::optional<Pixels::Corners> Pixels::corners() const {
    if (width_ > 128 || height_ > 128) return std::nullopt;
    // By the compiler's own functions: not every C++ library has std::atomic_ref.
    if (std::uint64_t known = __atomic_load_n(&corners_, __ATOMIC_RELAXED)) return std::bit_cast<Corners>(known);
    // When nothing is visible these values stay, with each least above its greatest. Up to 128
    // pixels a side, x - y fits into eight bits.
    int sumMin = 999, sumMax = -999, differenceMin = 127, differenceMax = -128;
    bool fClearEdge = true;
    for (int y = 0; y < height_; ++y) {
        const std::uint32_t* line = row(y);
        int first = 0, last = width_ - 1;
        while (first <= last && line[first] == 0) ++first;
        while (last > first && line[last] == 0) --last;
        if (first > last) continue;
        fClearEdge = fClearEdge && first > 0 && last < width_ - 1 && y > 0 && y < height_ - 1;
        sumMin = std::min(sumMin, first + y), sumMax = std::max(sumMax, last + y);
        differenceMin = std::min(differenceMin, first - y), differenceMax = std::max(differenceMax, last - y);
    }
    // fKnown makes the packed number differ from 0, which stands for not yet computed. Threads
    // that get here together store the same value.
    const Corners corners = {
        std::int16_t(sumMin), std::int16_t(sumMax), std::int8_t(differenceMin), std::int8_t(differenceMax), fClearEdge};
    __atomic_store_n(&corners_, std::bit_cast<std::uint64_t>(corners), __ATOMIC_RELAXED);
    return corners;
}

static std::unique_ptr<const Pixels> half(const Pixels& from) {
    const int width = std::max(from.width() / 2, 1), height = std::max(from.height() / 2, 1);
    auto to = std::make_unique<Pixels>(width, height);
    for (int y = 0; y < height; ++y) {
        const std::uint32_t* upper = from.row(std::min(2 * y, from.height() - 1));
        const std::uint32_t* lower = from.row(std::min(2 * y + 1, from.height() - 1));
        std::uint32_t* out = to->row(y);
        for (int x = 0; x < width; ++x) {
            const int left = std::min(2 * x, from.width() - 1), right = std::min(2 * x + 1, from.width() - 1);
            const std::uint32_t four[] = {upper[left], upper[right], lower[left], lower[right]};
            // Two channels share one number, 16 bits each, and a sum reaches at most 4 * 255 + 2.
            // The 2 rounds: 255, 255, 0, 0 gives 512 / 4 = 128.
            std::uint32_t rb = 0x00020002, ag = 0x00020002;
            for (std::uint32_t p : four) {
                rb += p & 0x00FF00FF;
                ag += p >> 8 & 0x00FF00FF;
            }
            out[x] = (rb >> 2 & 0x00FF00FF) | (ag >> 2 & 0x00FF00FF) << 8;
        }
    }
    return to;
}

const Pixels& Pixels::halved(int times) const {
    if (times == 0) return *this;
    const Pixels* known = half_.pixels.load(std::memory_order_acquire);
    if (!known) {
        auto made = half(*this);
        // Whoever comes second gets the first one's picture in `known`, and its own is deleted
        // with `made`.
        if (half_.pixels.compare_exchange_strong(known, made.get())) known = made.release();
    }
    return known->halved(times - 1);
}

std::uint32_t premultiplied(std::uint32_t argb) {
    std::uint32_t a = argb >> 24;
    auto times = [a](std::uint32_t c) { return (c * a + 127) / 255; };
    return a << 24 | times(argb >> 16 & 255) << 16 | times(argb >> 8 & 255) << 8 | times(argb & 255);
}

std::uint32_t unpremultiplied(std::uint32_t pixel) {
    std::uint32_t a = pixel >> 24;
    if (a == 0 || a == 255) return a ? pixel : 0;
    // Reverses premultiplied() but for rounding: with alpha 128, 64 becomes 128. A colour above
    // its alpha would exceed 255 and is cut.
    auto over = [a](std::uint32_t c) { return std::min(255u, (c * 255 + a / 2) / a); };
    return a << 24 | over(pixel >> 16 & 255) << 16 | over(pixel >> 8 & 255) << 8 | over(pixel & 255);
}

}  // namespace runtime
