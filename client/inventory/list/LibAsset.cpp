#include "client/inventory/list/LibAsset.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kReached = Colors::Lilac, kNotReached = 0xFF8FA8;

static Ref<DisplayObject> icon(const char* name, double size) {
    auto image = ArtLibrary::movie("ui/icons.svg")->create(name);
    SpriteHelper::scaleToFit(*image, size, size, true);
    return image;
}

// The icon, and beside it the text if there is one.
static Ref<DisplayObject> indicator(const char* name, const FString& text, bool fSmall) {
    const double size = fSmall ? 14 : 20;
    auto sign = make<Sprite>();
    auto image = sign->addChild(icon(name, size));
    SpriteHelper::centerUsingImageBounds(*image, int(size / 2), int(size / 2));
    if (text.length() > 0) {
        TextFormat format = Styles::textformatTimeDurationText;
        format.size = TextHelper::legible(fSmall ? 11 : 14);
        auto label = TextHelper::addDialogText(*sign, text, size, 0, format);
        Layr::alignY(Layr::Center, int(size / 2), {label});
    }
    sign->setMouseEnabled(false);
    sign->setMouseChildren(false);
    return sign;
}

FString LibAsset::shortDuration(int seconds) {
    const std::pair<int, const char*> units[] = {{86400, "day"}, {3600, "hour"}, {60, "minute"}};
    for (const auto& [length, unit] : units) {
        if (seconds >= length) return LS(std::string("store.item_display.short.") + unit, seconds / length);
    }
    return LS("store.item_display.short.second", seconds);
}

FString LibAsset::power(const Item& item) {
    const int level = int(item.getPowerLevel());
    return level == 0 ? FString::Empty : FS("+" + std::to_string(level) + " %");
}

Ref<DisplayObject> LibAsset::createDurationIndicator(int seconds, bool fSmall) {
    return indicator("clock", shortDuration(seconds), fSmall);
}

Ref<DisplayObject> LibAsset::createPowerIndicator(const Item& item, bool fSmall) {
    return indicator("boost", power(item), fSmall);
}

Ref<DisplayObject> LibAsset::createRarityIndicator(const Item&, bool fSmall) {
    return indicator("star", FString::Empty, fSmall);
}

Ref<Sprite> LibAsset::createIconDelete() {
    constexpr int kSize = 22;
    auto button = make<Sprite>();
    DrawUtils::fillRect(button->graphics(), 0, 0, kSize, kSize, 0, 0);
    auto image = button->addChild(icon("close", 14));
    SpriteHelper::centerUsingImageBounds(*image, kSize / 2, kSize / 2);
    button->setButtonMode(true);
    return button;
}

Ref<DisplayObject> LibAsset::createSelectedItemOutline(double width, double height) {
    auto outline = make<Sprite>();
    DrawUtils::drawRoundRect(outline->graphics(), 1, 1, width - 2, height - 2, Colors::Gold, 9, 1, 2);
    outline->setMouseEnabled(false);
    return outline;
}

static Ref<DisplayObject> money(const char* name, double width) {
    auto image = ArtLibrary::create(name);
    image->setWidth(width);
    image->setHeight(14);
    return image;
}

Ref<DisplayObject> LibAsset::createIconCoin() { return money("Coin_Med", 14); }

Ref<DisplayObject> LibAsset::createIconGem() { return money("Gem", 19); }

Ref<DisplayObject> LibAsset::createLevelIndicator(const Player* player, const Item& item, int width) {
    auto sign = make<Sprite>();
    DrawUtils::fillRect(sign->graphics(), 0, 0, width, 14, 0, 0);
    if (!item.hasMinimumLevelRequirement()) return sign;
    const bool fReached = !player || int(player->level) >= item.getMinimumLevel();
    auto label = TextHelper::buildDialogText(
        LS("store.item_display.level", item.getMinimumLevel()), Styles::textformatTimeDurationText,
        fReached ? kReached : kNotReached);
    TextHelper::scaleToSize(*label, width);
    Layr::centerX(width / 2, label, sign.get());
    return sign;
}

}  // namespace zantalia
