#include "runtime/Pixels.h"

#include <atomic>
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
}

std::uint32_t premultiplied(std::uint32_t argb) {
    std::uint32_t a = argb >> 24;
    auto times = [a](std::uint32_t c) { return (c * a + 127) / 255; };
    return a << 24 | times(argb >> 16 & 255) << 16 | times(argb >> 8 & 255) << 8 | times(argb & 255);
}

std::uint32_t unpremultiplied(std::uint32_t pixel) {
    std::uint32_t a = pixel >> 24;
    if (a == 0 || a == 255) return a ? pixel : 0;
    auto over = [a](std::uint32_t c) { return std::min(255u, (c * 255 + a / 2) / a); };
    return a << 24 | over(pixel >> 16 & 255) << 16 | over(pixel >> 8 & 255) << 8 | over(pixel & 255);
}

}  // namespace runtime
