/*
 * Names the colours of the program as numbers of the form 0xRRGGBB and takes such numbers apart
 * into their channels. Everything is constexpr and static, so the values can be used in other
 * constants and no object is needed.
 */
#pragma once
#include <cstdint>

namespace zantalia {

struct Colors {
    // The palette of all that the program shows. tools/art/ART.md tells what each colour is for.
    static constexpr std::uint32_t Ink = 0x1C1338;
    // From Deep over the plain name to Light all three channels rise, here and in the violets, so
    // the order by brightness has to be kept when one is changed.
    static constexpr std::uint32_t PlumDeep = 0x271A4A;
    static constexpr std::uint32_t Plum = 0x35245F;
    static constexpr std::uint32_t PlumLight = 0x46317A;
    static constexpr std::uint32_t VioletDeep = 0x5E469A;
    static constexpr std::uint32_t Violet = 0x6C52AE;
    static constexpr std::uint32_t VioletLight = 0x7D64B8;
    static constexpr std::uint32_t Lilac = 0xC7B6EA;
    static constexpr std::uint32_t LilacLight = 0xE3D5FF;
    static constexpr std::uint32_t Cream = 0xFFF4DF;
    static constexpr std::uint32_t Paper = 0xFFF8EA;
    static constexpr std::uint32_t PaperShade = 0xF6E9D6;
    static constexpr std::uint32_t PaperEdge = 0xD9BFA6;
    static constexpr std::uint32_t Coral = 0xFF7A59;
    static constexpr std::uint32_t Gold = 0xFFC547;
    static constexpr std::uint32_t GoldLight = 0xFFE08A;
    static constexpr std::uint32_t GoldDark = 0xD98A1E;
    static constexpr std::uint32_t Teal = 0x35D0C5;
    static constexpr std::uint32_t TealDark = 0x138A93;
    static constexpr std::uint32_t Leaf = 0x4CBF7B;
    static constexpr std::uint32_t LeafDark = 0x23805A;
    static constexpr std::uint32_t Rose = 0xE2395F;
    static constexpr std::uint32_t RoseDark = 0xA81C46;
    static constexpr std::uint32_t Glow = 0xFFD27A;
    // FadedDark is lower than this in each channel.
    static constexpr std::uint32_t Faded = 0xB3A7CE;
    static constexpr std::uint32_t FadedDark = 0x8D7FB0;

    // These names are not the pure colours: Magenta has 12 of green, and Green has 199 of red and
    // 98 of blue. Code that needs a pure one cannot take it from here, except for White and Black.
    static constexpr std::uint32_t Magenta = 0xFF0CFF;
    static constexpr std::uint32_t Yellow = 0xFFE300;
    static constexpr std::uint32_t Blue = 0x0071BC;
    static constexpr std::uint32_t Cyan = 0x35D4FF;
    static constexpr std::uint32_t Green = 0xC7FF62;
    static constexpr std::uint32_t White = 0xFFFFFF;
    // This is zero, so a test for a value other than zero cannot tell black from no colour.
    static constexpr std::uint32_t Black = 0x000000;
    static constexpr std::uint32_t DW_Red = 0xBA0000;
    static constexpr std::uint32_t DW_Blue = 0x005CB3;
    static constexpr std::uint32_t DW_Green = 0x267314;
    static constexpr std::uint32_t DW_Yellow = 0xCA9D00;
    static constexpr std::uint32_t DW_Purple = 0x4D336F;
    static constexpr std::uint32_t DW_DarkPurple = 0x2D134F;
    // The four answers differ in value, so each can be told from the others by its colour.
    static constexpr std::uint32_t ChatRoomAnswer1 = 0xA33558;
    static constexpr std::uint32_t ChatRoomAnswer2 = 0x1B83FE;
    static constexpr std::uint32_t ChatRoomAnswer3 = 0x3ED401;
    static constexpr std::uint32_t ChatRoomAnswer4 = 0xD43DEC;

    // The shift binds more tightly than the mask, so the channel is moved down first and then cut
    // to 8 bits. Coral, 0xFF7A59, gives 255, 122 and 89 from the three methods. Bits above the
    // lower 24, such as an alpha, are ignored.
    static constexpr int getRed(std::uint32_t color) { return color >> 16 & 255; }
    static constexpr int getGreen(std::uint32_t color) { return color >> 8 & 255; }
    static constexpr int getBlue(std::uint32_t color) { return color & 255; }
};

}  // namespace zantalia
