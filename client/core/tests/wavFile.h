/*
 * Builds a mono WAV of 8000 one-byte samples per second in memory: 1000 ms give 44 bytes of header
 * and 8000 of sound.
 */
#pragma once
#include <cstdint>
#include <string>

namespace zantalia {

// 8-bit silence.
inline std::string wavFile(int milliseconds = 1000) {
    auto little = [](std::uint32_t n, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(n >> (8 * i));
        return text;
    };
    std::string format = little(1, 2) + little(1, 2) + little(8000, 4) + little(8000, 4) + little(1, 2) + little(8, 2);
    std::uint32_t size = std::uint32_t(milliseconds) * 8;
    // The RIFF size leaves out its own first eight bytes.
    return "RIFF" + little(size + 36, 4) + "WAVEfmt " + little(16, 4) + format + "data" + little(size, 4) +
           std::string(size, '\x80');
}

}  // namespace zantalia
