/*
 * Takes packed values off the end of an animation's file, one a call and the last one first, and
 * finds the address of that file.
 */
#include "client/gpu/assets/HelperSkeletal.h"

#include <stdexcept>

#include "client/gpu/assets/ManifestTexture.h"
#include "runtime/Codec.h"

namespace zantalia {

static constexpr std::size_t kLargestSkeleton = 64 << 20;

runtime::Json HelperSkeletal::readObject(std::string& rgbyte) {
    std::size_t length = 0;
    if (rgbyte.size() < 4) throw std::runtime_error("The animation's file is too short");
    // High byte first: 0, 0, 1, 2 make 258. The cast keeps bytes from 128 up from counting as
    // negative.
    for (std::size_t i = rgbyte.size() - 4; i < rgbyte.size(); ++i) length = length << 8 | (unsigned char)rgbyte[i];
    if (length > rgbyte.size() - 4) throw std::runtime_error("The animation's file is cut off");
    // Of 100 bytes with a length of 30, the value starts at 66.
    const std::size_t start = rgbyte.size() - 4 - length;
    auto unpacked =
        runtime::inflate(std::string_view(rgbyte).substr(start, length), runtime::Deflated::Zlib, kLargestSkeleton);
    auto object = unpacked ? runtime::readAmf3(*unpacked) : std::nullopt;
    if (!object) throw std::runtime_error("The animation's file is broken");
    // Cut only after success, so a throw leaves the bytes as they were.
    rgbyte.resize(start);
    return std::move(*object);
}

std::string HelperSkeletal::getUrlForDat(const std::string& txname) {
    return ManifestTexture::getManifest(txname).manifest->getUrlSkeletalDat(txname);
}

}  // namespace zantalia
