#pragma once
#include <cstdint>

#include "runtime/TextFormat.h"

namespace zantalia {

class Kworld;

// The named text formats and colours of the classic screens. StylesTable.inc holds the formats.
class Styles {
public:
#define FORMAT(name, face, size, color, flags) static const runtime::TextFormat& name;
#include "client/ui/StylesTable.inc"
#undef FORMAT

    static constexpr std::uint32_t colorAccountCenterBlueText = 0x3FA1FD;
    static constexpr std::uint32_t colorAccountCenterRedText = 0xFF3333;
    static constexpr std::uint32_t colorAccountCenterLightGray = 0xE2E7EE;
    static constexpr std::uint32_t colorAccountCenterGrayLine = 0x9EB0C8;
    static constexpr std::uint32_t colorUserCenterBackground = 0x3F3F3F;
    static constexpr std::uint32_t colorDialogBackground = 0xFFFFFF;
    static constexpr std::uint32_t colorSeparator = 0xDCE3E6;
    static constexpr std::uint32_t colorEmailPermissionBackground = 0xECECEC;
    static constexpr std::uint32_t colorUserCenterAudioBackground = 0xDCE3E6;
    static constexpr std::uint32_t colorBadWordsBackground = 0xFFFFF0;
    static constexpr std::uint32_t colorInboxItemEven = 0xFFFFFF;
    static constexpr std::uint32_t colorInboxItemOdd = 0xDCE3E6;
    static constexpr std::uint32_t colorInboxItemRollover = 0x35D4FF;
    static constexpr std::uint32_t colorInboxItemSelected = 0x0071BC;
    static constexpr std::uint32_t colorHelpCenterQuestion = 0x3F90E6;
    static constexpr std::uint32_t colorHelpCenterBackground = 0xFFFFFF;
    static constexpr std::uint32_t colorHelpCenterAnswer = 0x000000;
    static constexpr std::uint32_t colorStoreCoinText = 0xFFFFFF;
    static constexpr std::uint32_t colorStoreSmallLabel = 0x0071BC;
    static constexpr std::uint32_t colorStoreSmallText = 0x808080;
    static constexpr std::uint32_t colorStoreTitle = 0x000000;
    static constexpr std::uint32_t colorStorePriceText = 0x808080;
    static constexpr std::uint32_t colorStorePriceNotEnoughMoney = 0xFF0000;
    static constexpr std::uint32_t colorStorePriceSelected = 0xD72AA8;
    static constexpr std::uint32_t colorStoreLockedItemText = 0xD72AA8;
    static constexpr std::uint32_t colorStorePurchasableItem = 0xFFFFFF;
    static constexpr std::uint32_t colorStoreNotPurchasableItem = 0x909090;
    static constexpr std::uint32_t colorDialogHeader = 0xFFFFFF;
    static constexpr std::uint32_t colorBusy = 0x7D64B8;  // signs that something is on its way
    static constexpr std::uint32_t colorDialogTextboxBorder = 0x88A0BD;
    static constexpr int radiusHelpCenter = 20;

    // Once, when the world is known: dialog texts are white in Dazmora.
    static void customizeForWorld(const Kworld& world);
};

}  // namespace zantalia
