#pragma once
#include <cstdint>

namespace zantalia {

struct Colors {
    static constexpr std::uint32_t Magenta = 0xFF0CFF;
    static constexpr std::uint32_t Yellow = 0xFFE300;
    static constexpr std::uint32_t Blue = 0x0071BC;
    static constexpr std::uint32_t Cyan = 0x35D4FF;
    static constexpr std::uint32_t Green = 0xC7FF62;
    static constexpr std::uint32_t White = 0xFFFFFF;
    static constexpr std::uint32_t Black = 0x000000;
    static constexpr std::uint32_t DW_Red = 0xBA0000;
    static constexpr std::uint32_t DW_Blue = 0x005CB3;
    static constexpr std::uint32_t DW_Green = 0x267314;
    static constexpr std::uint32_t DW_Yellow = 0xCA9D00;
    static constexpr std::uint32_t DW_Purple = 0x4D336F;
    static constexpr std::uint32_t DW_DarkPurple = 0x2D134F;
    static constexpr std::uint32_t ChatRoomAnswer1 = 0xA33558;
    static constexpr std::uint32_t ChatRoomAnswer2 = 0x1B83FE;
    static constexpr std::uint32_t ChatRoomAnswer3 = 0x3ED401;
    static constexpr std::uint32_t ChatRoomAnswer4 = 0xD43DEC;

    static constexpr int getRed(std::uint32_t color) { return color >> 16 & 255; }
    static constexpr int getGreen(std::uint32_t color) { return color >> 8 & 255; }
    static constexpr int getBlue(std::uint32_t color) { return color & 255; }
};

}  // namespace zantalia
