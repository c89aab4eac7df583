/*
 * Reads and writes PNG files in memory with libpng. decodePng() fills a picture that the caller
 * has already made in the right size; encodePng() owns the buffers and lets writePngRows() do the
 * steps that may jump out on failure. PNG colours aren't premultiplied, so both directions convert
 * them.
 */
#include <png.h>

#include <csetjmp>

#include "runtime/PictureFormats.h"
#include "runtime/Pictures.h"

namespace runtime {

bool decodePng(std::string_view file, Pixels& pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return false;
    bool fAlpha = image.format & PNG_FORMAT_FLAG_ALPHA;
    // As bytes this order is 0xAARRGGBB on little-endian processors. The file's own format is
    // overwritten here, so fAlpha is read before.
    image.format = PNG_FORMAT_BGRA;
    if (int(image.width) != pixels.width() || int(image.height) != pixels.height() ||
        !png_image_finish_read(&image, nullptr, pixels.row(0), 0, nullptr)) {
        png_image_free(&image);
        return false;
    }
    // Without alpha in the file every pixel comes out with 255, which multiplying wouldn't change.
    if (!fAlpha) return true;
    std::uint32_t* all = pixels.row(0);
    for (std::size_t i = 0; i < pixels.bytes() / 4; ++i) all[i] = premultiplied(all[i]);
    return true;
}

// Where the library jumps to when it fails; nothing between there and here may need a destructor.
static bool writePngRows(png_structp png, png_infop info, const Pixels& pixels, std::vector<std::uint8_t>& row) {
    // A failing libpng call below comes back here with a value other than 0. The row buffer
    // belongs to the caller, so the jump skips no destructor.
    if (setjmp(png_jmpbuf(png))) return false;
    bool fOpaque = pixels.isOpaque();
    png_set_IHDR(png, info, png_uint_32(pixels.width()), png_uint_32(pixels.height()), 8,
                 fOpaque ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 4);
    png_write_info(png, info);
    for (int y = 0; y < pixels.height(); ++y) {
        std::uint8_t* out = row.data();
        for (int x = 0; x < pixels.width(); ++x) {
            std::uint32_t argb = unpremultiplied(pixels.row(y)[x]);
            *out++ = std::uint8_t(argb >> 16);
            *out++ = std::uint8_t(argb >> 8);
            *out++ = std::uint8_t(argb);
            if (!fOpaque) *out++ = std::uint8_t(argb >> 24);
        }
        png_write_row(png, row.data());
    }
    png_write_end(png, info);
    return true;
}

std::string encodePng(const Pixels& pixels) {
    std::string file;
    std::vector<std::uint8_t> row(std::size_t(pixels.width()) * 4);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    if (!info) throw std::bad_alloc();
    png_set_write_fn(
        png, &file,
        [](png_structp p, png_bytep bytes, std::size_t count) {
            static_cast<std::string*>(png_get_io_ptr(p))->append(reinterpret_cast<char*>(bytes), count);
        },
        nullptr);
    bool fDone = writePngRows(png, info, pixels, row);
    png_destroy_write_struct(&png, &info);
    // A failed write can leave part of a file in the string; callers get an empty one instead.
    return fDone ? file : "";
}

}  // namespace runtime
