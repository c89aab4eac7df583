#include "runtime/Pictures.h"

#include <webp/decode.h>

#include "runtime/Loop.h"
#include "runtime/PictureFormats.h"

namespace runtime {

static int big(std::string_view bytes, std::size_t at, int width) {
    int value = 0;
    for (int i = 0; i < width; ++i) value = value << 8 | std::uint8_t(bytes[at + std::size_t(i)]);
    return value;
}

static bool isPng(std::string_view file) { return file.starts_with("\x89PNG\r\n\x1A\n") && file.size() > 24; }
static bool isJpeg(std::string_view file) { return file.starts_with("\xFF\xD8\xFF"); }
static bool isWebp(std::string_view file) {
    return file.starts_with("RIFF") && file.size() > 12 && file.substr(8, 4) == "WEBP";
}

static std::optional<PictureSize> jpegSize(std::string_view file) {
    std::size_t at = 2;
    while (at + 9 < file.size() && file[at] == '\xFF') {
        int kind = std::uint8_t(file[at + 1]);
        if (kind == 0xFF) {
            ++at;
            continue;
        }
        bool fFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
        if (fFrame) return PictureSize{big(file, at + 7, 2), big(file, at + 5, 2)};
        at += 2 + std::size_t(big(file, at + 2, 2));
    }
    return {};
}

std::optional<PictureSize> pictureSize(std::string_view file) {
    if (isPng(file)) return PictureSize{big(file, 16, 4), big(file, 20, 4)};
    if (isJpeg(file)) return jpegSize(file);
    PictureSize size{};
    if (!isWebp(file)) return {};
    if (!WebPGetInfo(reinterpret_cast<const std::uint8_t*>(file.data()), file.size(), &size.width, &size.height)) {
        return {};
    }
    return size;
}

static bool decodeWebp(std::string_view file, Pixels& pixels) {
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config)) return false;
    config.output.colorspace = MODE_bgrA;  // with alpha multiplied in
    config.output.is_external_memory = 1;
    config.output.u.RGBA.rgba = reinterpret_cast<std::uint8_t*>(pixels.row(0));
    config.output.u.RGBA.stride = pixels.width() * 4;
    config.output.u.RGBA.size = pixels.bytes();
    return WebPDecode(reinterpret_cast<const std::uint8_t*>(file.data()), file.size(), &config) == VP8_STATUS_OK;
}

std::shared_ptr<Pixels> decodePicture(std::string_view file) {
    auto size = pictureSize(file);
    if (!size || size->width <= 0 || size->height <= 0 || size->width > 32768 || size->height > 32768 ||
        std::int64_t(size->width) * size->height > kMostPixels) {
        return nullptr;
    }
    auto pixels = std::make_shared<Pixels>(size->width, size->height);
    bool fDone = isPng(file)    ? decodePng(file, *pixels)
                 : isJpeg(file) ? decodeJpeg(file, *pixels)
                                : decodeWebp(file, *pixels);
    if (!fDone) return nullptr;
    std::uint32_t alpha = 0xFF000000;
    const std::uint32_t* all = pixels->row(0);
    for (std::size_t i = 0; i < pixels->bytes() / 4; ++i) alpha &= all[i];
    pixels->setOpaque(alpha == 0xFF000000);
    return pixels;
}

static PixelsPtr decodeAtMost(std::string_view file, std::int64_t mostPixels) {
    const PixelsPtr whole = decodePicture(file);
    const Pixels* fitting = whole.get();
    while (fitting && std::int64_t(fitting->bytes() / 4) > mostPixels) fitting = &fitting->halved(1);
    if (fitting == whole.get()) return whole;
    auto pixels = std::make_shared<Pixels>(*fitting);
    pixels->setOpaque(whole->isOpaque());
    return pixels;
}

void decodePictureLater(std::string file, Callback<void(PixelsPtr)> done, std::int64_t mostPixels) {
    auto result = std::make_shared<PixelsPtr>();
    Loop::get().work([file = std::move(file), result, mostPixels] { *result = decodeAtMost(file, mostPixels); },
                     [done = std::move(done), result] { done(*result); });
}

}  // namespace runtime
