#include "client/slots/SlotTheme.h"

namespace zantalia {

const SlotTheme& SlotTheme::ZizirUraz() {
    using K = KposType;
    static const std::string own = "i/world/slotmachine/ziziruraz/sounds/",
                             sister = "i/qv/world/slotmachine/ziziruraz/sounds/";
    static const SlotTheme theme{
        .gameID = 296,
        .key = "ziziruraz",
        .title = "Zizir Uraz!",
        .art = "ZizirUraz_",
        .width = 642,
        .height = 482,
        .reel = "ZizirUraz_Reel2",
        .dxSymbol = 94,
        .dySymbol = 85,
        .gap = 4,
        .symbols = {{&K::Scatter, "ZizirUraz_Pos_Bonus2"},
                    {&K::Jackpot, "ZizirUraz_Pos_LuckyCat2"},
                    {&K::Wild, "ZizirUraz_Pos_Sake2"},
                    {&K::Ace, "ZizirUraz_Pos_Tuna2"},
                    {&K::King, "ZizirUraz_Pos_Salmon2"},
                    {&K::Queen, "ZizirUraz_Pos_Octopus2"},
                    {&K::Jack, "ZizirUraz_Pos_Shrimp2"},
                    {&K::Ten, "ZizirUraz_Pos_Egg2"},
                    {&K::A, "ZizirUraz_Pos_Roe2"},
                    {&K::B, "ZizirUraz_Pos_CaliRoll2"},
                    {&K::C, "ZizirUraz_Pos_TunaRoll2"},
                    {&K::D, "ZizirUraz_Pos_Miso2"},
                    {&K::BonusGame, "ZizirUraz_Pos_Game"}},
        .lineColors = {0x0083FF, 0xFFFF00, 0xFFFF00, 0xAAAAAA, 0xAAAAAA, 0xFF7E62, 0xFF7E62, 0x9DFFFF, 0x9DFFFF},
        .jackpots = {10, 50, 500, 2500},
        .dialog = "ZizirUraz_Dialog_Background",
        .colorTitle = 0xFF0000,
        .colorText = 0x000000,
        .sndPress = own + "button_press.mp3",
        .sndSpinning = own + "spinning.mp3",
        .sndLockIn = own + "reel_lock_in.mp3",
        .sndMusic = sister + "music.mp3",
        .sndWin = {sister + "max3.mp3", sister + "max4.mp3", sister + "jackpot.mp3"}};
    return theme;
}

const SlotTheme& SlotTheme::VodedudoJackpot() {
    using K = KposType;
    static const std::string own = "i/world/slotmachine/vodedudo/sounds/";
    static const SlotTheme theme{
        .gameID = 304,
        .key = "vodedudo",
        .title = "Vodedudo Jackpot",
        .art = "Vodedudo_",
        .width = 695,
        .height = 522,
        .reel = "Vodedudo_Reel_Background_2",
        .dxSymbol = 96,
        .dySymbol = 86,
        .gap = 7,
        .symbols = {{&K::Scatter, "Vodedudo_Pos_Scatter"},
                    {&K::Jackpot, "Vodedudo_Pos_Jackpot"},
                    {&K::Wild, "Vodedudo_Pos_Wild"},
                    {&K::DoubleWild, "Vodedudo_Pos_Wild"},
                    {&K::Ace, "Vodedudo_Pos_RingRed2"},
                    {&K::King, "Vodedudo_Pos_RingGreen"},
                    {&K::Queen, "Vodedudo_Pos_RingBlue2"},
                    {&K::Jack, "Vodedudo_Pos_RingPurple"},
                    {&K::Ten, "Vodedudo_Pos_RingYellow"},
                    {&K::A, "Vodedudo_Pos_Crown2"},
                    {&K::B, "Vodedudo_Pos_Necklace"},
                    {&K::C, "Vodedudo_Pos_Bracelet"},
                    {&K::D, "Vodedudo_Pos_Earrings"},
                    {&K::Retention, "Vodedudo_Pos_Retention"},
                    {&K::BonusGame, "Vodedudo_Pos_Bonus"}},
        .lineColors = {0xD4C900, 0x0D8899, 0x038A4B, 0x92068B, 0xDC1E09, 0x92068B, 0x038A4B, 0x0D8899, 0xD4C900},
        .jackpots = {20, 100, 400, 2000},
        .dialog = "Vodedudo_Dialog_Box",
        .colorTitle = 0xAAE7E7,
        .colorText = 0xFFFFFF,
        .sndPress = own + "spin_button.mp3",
        .sndSpinning = own + "jj_spin.mp3",
        .sndLockIn = own + "jj_no_match.mp3",
        .sndMusic = own + "music.mp3",
        .sndWin = {own + "win_small.mp3", own + "win_medium.mp3", own + "win_large.mp3"}};
    return theme;
}

const std::string& SlotTheme::picture(const KposType& kind) const {
    static const std::string none;
    for (const auto& [symbol, picture] : symbols) {
        if (symbol == &kind) return picture;
    }
    return none;
}

}  // namespace zantalia
