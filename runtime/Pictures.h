#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Callback.h"
#include "runtime/Pixels.h"

// Picture files: PNG, JPEG and WebP, told by their content. All but the last function may be called on any thread.
namespace runtime {

struct PictureSize {
    int width, height;
};
std::optional<PictureSize> pictureSize(std::string_view file);

inline constexpr std::int64_t kMostPixels = 16 << 20;
// None when the file is broken, of another kind or larger than that.
std::shared_ptr<Pixels> decodePicture(std::string_view file);
std::string encodePng(const Pixels& pixels);
// Quality 0 to 100. What is transparent turns black.
std::string encodeJpeg(const Pixels& pixels, int quality = 80);

// Decodes on a worker; `done` hears of it in a later turn, with none for a broken file. Above `mostPixels` the picture
// comes at half its size, or a quarter, and so on.
void decodePictureLater(std::string file, Callback<void(PixelsPtr)> done, std::int64_t mostPixels = kMostPixels);

}  // namespace runtime
