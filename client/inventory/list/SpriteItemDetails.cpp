/*
 * Builds the panel of texts below an item's line: description, designer, power, duration and, for
 * a chosen item, what it sells back for. The constructor gathers the texts that apply, then lays
 * them out as wrapped labels and draws a plate to fit them. With no texts it returns before
 * drawing, so the sprite stays empty.
 */
#include "client/inventory/list/SpriteItemDetails.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/inventory/list/LibAsset.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

std::string SpriteItemDetails::lasting(const Item& item) {
    // Seconds become milliseconds for the converter, which hands back a number and the text key of
    // its unit; int() below drops any fraction.
    const auto [length, unit] = HelperString::convertMillisecondsToTimeRemaining(item.durationInSeconds_ * 1000.0);
    return std::to_string(int(length)) + " " + LS(unit).toString();
}

SpriteItemDetails::SpriteItemDetails(const StyListboxItems& sty, const Item& item, int width, bool fSelected) {
    constexpr int kMargin = 6;
    std::vector<FString> texts;
    if (!item.getDescription().empty()) texts.push_back(item.getDescription());
    if (!item.getDesignerName().empty()) texts.push_back(LS("store.item_display.designer", item.getDesignerName()));
    if (item.fShowPowerIdInItemDisplay()) {
        texts.push_back(LS("store.item_display.power." + std::to_string(item.getPowerID()), LibAsset::power(item)));
    }
    // An egg ripens in that time, as it says itself.
    const bool fLasts = item.durationInSeconds_ != 0 && item.subtype_ != "egg";
    if (fLasts) texts.push_back(LS("store.item_display.lasts", lasting(item)));
    if (sty.fShowSellbackPrice && fSelected && item.getSellPriceCoins() > 0) {
        texts.push_back(LS("store.item_display.sellback", StringUtils::formatInteger(item.getSellPriceCoins())));
    }
    if (texts.empty()) return;

    TextFormat format = Styles::textformatDialogText;
    format.size = TextHelper::legible(13);
    Layr::List lines;
    for (const FString& text : texts) {
        // The first text that applies is cream, so without a description that is the next one in
        // order.
        auto line = TextHelper::buildDialogText(text, format, lines.empty() ? Colors::Cream : Colors::Lilac);
        line->setWordWrap(true);
        line->setWidth(width - 2 * kMargin);
        line->setX(kMargin);
        lines.push_back(line);
    }
    Layr::listV(Layr::Top, 4, lines, this);
    // Drawn last because its height comes from the finished lines, with 4 above them and 4 below.
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, Layr::dyRglayp(lines) + 8, Colors::Plum, 7);
}

}  // namespace zantalia
