#include "runtime/Pictures.h"

#include <gtest/gtest.h>
#include <webp/encode.h>

#include <cstdlib>

#include "runtime/EventDispatcher.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

std::shared_ptr<Pixels> gradient(int width, int height) {
    auto pixels = std::make_shared<Pixels>(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::uint32_t alpha = x < width / 2 ? 255 : 128;
            pixels->row(y)[x] = premultiplied(
                alpha << 24 | std::uint32_t(x * 255 / width) << 16 | std::uint32_t(y * 255 / height) << 8 | 40);
        }
    }
    return pixels;
}

int difference(const Pixels& a, const Pixels& b) {
    int most = 0;
    for (int y = 0; y < a.height(); ++y) {
        for (int x = 0; x < a.width(); ++x) {
            for (int shift : {0, 8, 16, 24}) {
                most = std::max(most, std::abs(int(a.row(y)[x] >> shift & 255) - int(b.row(y)[x] >> shift & 255)));
            }
        }
    }
    return most;
}

std::string webp(const Pixels& pixels) {
    std::uint8_t* bytes = nullptr;
    std::vector<std::uint32_t> plain;
    for (int y = 0; y < pixels.height(); ++y) {
        for (int x = 0; x < pixels.width(); ++x) plain.push_back(unpremultiplied(pixels.row(y)[x]));
    }
    std::size_t size = WebPEncodeLosslessBGRA(
        reinterpret_cast<std::uint8_t*>(plain.data()), pixels.width(), pixels.height(), pixels.width() * 4, &bytes);
    std::string file(reinterpret_cast<char*>(bytes), size);
    WebPFree(bytes);
    return file;
}

TEST(Pictures, ComeBackAsTheyWere) {
    auto pixels = gradient(120, 50);
    for (const std::string& file : {encodePng(*pixels), webp(*pixels)}) {
        ASSERT_TRUE(pictureSize(file));
        EXPECT_EQ(pictureSize(file)->width, 120);
        auto again = decodePicture(file);
        ASSERT_TRUE(again);
        EXPECT_LE(difference(*pixels, *again), 1);
        EXPECT_FALSE(again->isOpaque());
        for (std::size_t cut : {std::size_t(0), std::size_t(10), std::size_t(30), file.size() / 2, file.size() - 20}) {
            EXPECT_FALSE(decodePicture(file.substr(0, cut))) << cut;
        }
    }

    for (int y = 0; y < 50; ++y) std::fill_n(pixels->row(y) + 60, 60, 0xFF204060);
    std::string good = encodeJpeg(*pixels, 95);
    std::string small = encodeJpeg(*pixels, 20);
    EXPECT_LT(small.size(), good.size() * 2 / 3);
    auto again = decodePicture(good);
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->isOpaque());
    EXPECT_LE(difference(*pixels, *again), 60);
    EXPECT_FALSE(decodePicture(good.substr(0, good.size() / 2)));
    EXPECT_FALSE(decodePicture("GIF89a no picture of ours"));
}

TEST(Pictures, TwoHundredDecodeWithoutHoldingUpTheLoop) {
    auto owner = make<EventDispatcher>();
    std::string file = encodePng(*gradient(128, 128));
    int count = 0;
    double longest = 0;
    // What this thread does, not what others on the same machine do meanwhile.
    auto busy = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
    };
    for (int i = 0; i < 200; ++i) {
        decodePictureLater(file, {owner, [&](PixelsPtr pixels) { count += pixels && pixels->width() == 128; }});
    }
    double last = busy();
    EXPECT_TRUE(Loop::get().runUntil(
        [&] {
            longest = std::max(longest, busy() - last);
            last = busy();
            return count == 200;
        },
        60));
    EXPECT_LT(longest, 16);
}

}  // namespace
}  // namespace runtime
