#include "client/core/localization/Unzip.h"

#include "client/diag/Output.h"
#include "runtime/Codec.h"

namespace zantalia {

static constexpr std::size_t largestEntry = 16 << 20;

static std::uint32_t littleEndian(std::string_view bytes, std::size_t at, int count) {
    std::uint32_t number = 0;
    for (int i = count; i-- > 0;) number = number << 8 | (unsigned char)bytes[at + i];
    return number;
}

void Unzip::extract(std::string_view bytes, const std::function<void(const std::string&)>& entryHandler) {
    constexpr std::size_t headerSize = 30;
    while (bytes.size() >= headerSize && littleEndian(bytes, 0, 4) == 0x04034B50) {
        std::uint32_t method = littleEndian(bytes, 8, 2), size = littleEndian(bytes, 18, 4);
        std::size_t start = headerSize + littleEndian(bytes, 26, 2) + littleEndian(bytes, 28, 2);
        if (start > bytes.size() || size > bytes.size() - start) return;
        std::string_view data = bytes.substr(start, size);
        bytes.remove_prefix(start + size);
        if (size == 0 || (method & 0xFF) != 8) continue;
        auto text = runtime::inflate(data, runtime::Deflated::Raw, largestEntry);
        if (!text) {
            Output::warn("An archive's entry is broken or too large");
            return;
        }
        entryHandler(*text);
    }
}

}  // namespace zantalia
