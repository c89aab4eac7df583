// The library's header needs stdio first.
#include <jpeglib.h>
#include <cstdio>

#include <jerror.h>

#include <csetjmp>

#include "runtime/PictureFormats.h"
#include "runtime/Pictures.h"

namespace runtime {
namespace {

struct JpegErrors {
    jpeg_error_mgr manager;
    std::jmp_buf jump;
    bool fCutShort;
};

jpeg_error_mgr* watchJpeg(JpegErrors& errors) {
    jpeg_std_error(&errors.manager);
    errors.fCutShort = false;
    errors.manager.error_exit = [](j_common_ptr jpeg) {
        std::longjmp(reinterpret_cast<JpegErrors*>(jpeg->err)->jump, 1);
    };
    errors.manager.emit_message = [](j_common_ptr jpeg, int) {
        if (jpeg->err->msg_code == JWRN_JPEG_EOF) reinterpret_cast<JpegErrors*>(jpeg->err)->fCutShort = true;
    };
    return &errors.manager;
}

}  // namespace

bool decodeJpeg(std::string_view file, Pixels& pixels) {
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = watchJpeg(errors);
    if (setjmp(errors.jump)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg, TRUE);
    jpeg.out_color_space = JCS_EXT_BGRA;
    jpeg_start_decompress(&jpeg);
    bool fFits = int(jpeg.output_width) == pixels.width() && int(jpeg.output_height) == pixels.height();
    while (fFits && jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = reinterpret_cast<JSAMPROW>(pixels.row(int(jpeg.output_scanline)));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    if (fFits) jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return fFits && !errors.fCutShort;
}

static bool writeJpeg(const Pixels& pixels, int quality, unsigned char** bytes, unsigned long* size) {
    jpeg_compress_struct jpeg;
    JpegErrors errors;
    jpeg.err = watchJpeg(errors);
    if (setjmp(errors.jump)) {
        jpeg_destroy_compress(&jpeg);
        return false;
    }
    jpeg_create_compress(&jpeg);
    jpeg_mem_dest(&jpeg, bytes, size);
    jpeg.image_width = JDIMENSION(pixels.width());
    jpeg.image_height = JDIMENSION(pixels.height());
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        // Multiplied by alpha as they are, the colours lie on black.
        auto row = reinterpret_cast<JSAMPROW>(const_cast<std::uint32_t*>(pixels.row(int(jpeg.next_scanline))));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    return true;
}

std::string encodeJpeg(const Pixels& pixels, int quality) {
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    bool fDone = writeJpeg(pixels, std::clamp(quality, 0, 100), &bytes, &size);
    std::string file = fDone ? std::string(reinterpret_cast<char*>(bytes), size) : std::string();
    std::free(bytes);
    return file;
}

}  // namespace runtime
