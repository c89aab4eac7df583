#pragma once
#include <cstdint>

#include "client/ui/Colors.h"
#include "runtime/TextFormat.h"

namespace zantalia {

class Kworld;

// The named text formats and colours of the classic screens. StylesTable.def holds the formats.
class Styles {
public:
#define FORMAT(name, face, size, color, flags) static const runtime::TextFormat& name;
#include "client/ui/StylesTable.def"
#undef FORMAT

    static constexpr std::uint32_t colorAccountCenterBlueText = Colors::VioletDeep;
    static constexpr std::uint32_t colorAccountCenterRedText = 0xFF3333;
    static constexpr std::uint32_t colorAccountCenterLightGray = Colors::PaperShade;
    static constexpr std::uint32_t colorAccountCenterGrayLine = Colors::PaperEdge;
    static constexpr std::uint32_t colorUserCenterBackground = Colors::Plum;
    static constexpr std::uint32_t colorDialogBackground = Colors::Paper;
    static constexpr std::uint32_t colorSeparator = Colors::PaperEdge;
    static constexpr std::uint32_t colorEmailPermissionBackground = Colors::PaperShade;
    static constexpr std::uint32_t colorUserCenterAudioBackground = Colors::PaperShade;
    static constexpr std::uint32_t colorBadWordsBackground = Colors::Paper;
    static constexpr std::uint32_t colorInboxItemEven = Colors::Paper;
    static constexpr std::uint32_t colorInboxItemOdd = Colors::PaperShade;
    static constexpr std::uint32_t colorInboxItemRollover = Colors::LilacLight;
    static constexpr std::uint32_t colorInboxItemSelected = Colors::GoldLight;
    static constexpr std::uint32_t colorHelpCenterQuestion = Colors::VioletDeep;
    static constexpr std::uint32_t colorHelpCenterBackground = Colors::Paper;
    static constexpr std::uint32_t colorHelpCenterAnswer = Colors::Ink;
    static constexpr std::uint32_t colorStoreCoinText = Colors::Cream;
    static constexpr std::uint32_t colorStoreSmallLabel = Colors::VioletDeep;
    static constexpr std::uint32_t colorStoreSmallText = Colors::Violet;
    static constexpr std::uint32_t colorStoreTitle = Colors::Ink;
    static constexpr std::uint32_t colorStorePriceText = Colors::Violet;
    static constexpr std::uint32_t colorStorePriceNotEnoughMoney = 0xFF0000;
    static constexpr std::uint32_t colorStorePriceSelected = Colors::TealDark;
    static constexpr std::uint32_t colorStoreLockedItemText = Colors::RoseDark;
    static constexpr std::uint32_t colorStorePurchasableItem = Colors::Paper;
    static constexpr std::uint32_t colorStoreNotPurchasableItem = Colors::FadedDark;
    static constexpr std::uint32_t colorDialogHeader = Colors::Cream;
    static constexpr std::uint32_t colorBusy = Colors::VioletLight;  // signs that something is on its way
    static constexpr std::uint32_t colorDialogTextboxBorder = Colors::VioletLight;
    static constexpr int radiusHelpCenter = 20;

    // Once, when world and stage are known: dialog texts are light in Dazmora, and on phones all can be read.
    static void customizeForWorld(const Kworld& world);
};

}  // namespace zantalia
