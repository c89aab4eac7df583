#pragma once
#include <bit>
#include <cstdint>
#include <cstring>

namespace zantalia {

template <class T>
T swapToBigEndian(T value) {
    if constexpr (std::endian::native == std::endian::big || sizeof(T) == 1) return value;
    if constexpr (sizeof(T) == 2) return T(__builtin_bswap16(std::uint16_t(value)));
    return T(__builtin_bswap32(std::uint32_t(value)));
}

template <class T>
T getBigEndian(const char* from) {
    T value;
    std::memcpy(&value, from, sizeof(T));
    return swapToBigEndian(value);
}

template <class T>
char* putBigEndian(char* to, T value) {
    value = swapToBigEndian(value);
    std::memcpy(to, &value, sizeof(T));
    return to + sizeof(T);
}

}  // namespace zantalia
