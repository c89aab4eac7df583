#include "client/prizes/JackpotDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/prizes/LevelUpDialog.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static Ref<LocaleTextField> addLine(Sprite& dialog, const char* font, double size, const FString& text, double y,
                                    double width = PrizeDispenser::kFrameWidth, std::uint32_t color = Colors::White) {
    auto line = TextHelper::buildCenteredLabel({.font = font, .size = size, .color = color}, text, width);
    line->setPosition((PrizeDispenser::kFrameWidth - width) / 2, y);
    line->setTouchable(false);
    return dialog.addChild(line);
}

static void addBackButton(Sprite& dialog) {
    constexpr int kButtonWidth = 120;
    auto back = make<SpriteButtonText>(
        Kbutton::Small(), LS("prizewheel.back2"),
        Btncontrol::Function(&dialog, [&dialog] { dialog.dispatchEvent(Event("close")); }), kButtonWidth);
    back->setName("jackpotBack");
    back->setFDisableOnClick(true);
    back->setPosition((PrizeDispenser::kFrameWidth - back->width()) / 2, PrizeDispenser::kFrameHeight - 50);
    dialog.addChild(back);
}

JackpotWinDialog2::JackpotWinDialog2(int amount, bool fGems) {
    constexpr double kIcon = 54, kGap = 10, kTop = 320;
    addChild(ArtLibrary::create("prize_choose_BG"));
    addBurst(*this);
    addLine(
        *this, Klocalefont::BOLD, 96, LS("prizewheel.jackpot.wintitle"), 60, PrizeDispenser::kFrameWidth, Colors::Gold);
    addLine(*this, Klocalefont::BOLD, 32, LS("prizewheel.jackpot.wintitle2"), 166);
    addLine(*this, Klocalefont::NORMAL, 18, LS("prizewheel.jackpot.wintext"), 250, 500);
    auto icon = addChild(ArtLibrary::create(fGems ? "Gem" : "Coin_Big"));
    SpriteHelper::scaleToFit(*icon, kIcon, kIcon);
    auto count = TextHelper::buildDialogText(
        FS("x " + StringUtils::formatInteger(amount)),
        TextFormat{.font = Klocalefont::BOLD, .size = 48, .color = Colors::White});
    const double left = (PrizeDispenser::kFrameWidth - icon->width() - kGap - count->width()) / 2;
    SpriteHelper::centerUsingImageBounds(*icon, int(left + icon->width() / 2), int(kTop + count->height() / 2));
    count->setPosition(left + icon->width() + kGap, kTop);
    addChild(count);
    addBackButton(*this);
}

// --- the miss ---

struct Ad {
    const char *movie, *link;
};
// The last one is for those who are no residents yet.
static constexpr Ad kAds[] = {
    {"i/zt/dialog/internal_ads/rixty_ad_7", "payment/buygems"},
    {"i/zt/dialog/internal_ads/ugc_2", "menu/contest"},
    {"i/zt/dialog/internal_ads/10dollar2", "menu/shop"},
    {"i/zt/dialog/internal_ads/mondo_condo_ad_02", "payment/upsell"}};

JackpotLoseDialog2::JackpotLoseDialog2(int coins, bool fResident) {
    addChild(ArtLibrary::create("prize_choose_BG"));
    addLine(*this, Klocalefont::BOLD, 35, LS("prizewheel.jackpot.losetitle", StringUtils::formatInteger(coins)), 40);
    addLine(*this, Klocalefont::NORMAL, 15, LS("prizewheel.jackpot.losetext"), 110, 480);
    addAd(Chance::below(std::size(kAds) - (fResident ? 1 : 0)));
    addBackButton(*this);
}

void JackpotLoseDialog2::addAd(std::size_t ad) {
    auto area = addChild(make<Sprite>());
    area->setName("townNews");
    area->setPosition(155, 180);
    DrawUtils::fillRoundRect(area->graphics(), 0, 0, kAdWidth + 2, kAdHeight + 2, Colors::White, 4, 0.2);
    SpriteLoader::Options options;
    options.dobDefault = make<Sprite>();
    auto picture = area->addChild(
        make<SpriteLoader>(kAdWidth, kAdHeight, Interface::imagePathOffset() + kAds[ad].movie + ".svg", options));
    picture->setPosition(1, 1);
    picture->setClipRect(Rect{0, 0, kAdWidth, kAdHeight});
    area->setMouseChildren(false);
    area->setButtonMode(true);
    const char* link = Plat::current().fSupportsAppStorePayment() ? kAds[0].link : kAds[ad].link;
    area->listen("click", this, [link] { SystemLink::navigateTo(link); });

    auto label = TextHelper::buildDialogText(
        LS("prizewheel.jackpot.didyouknow"),
        TextFormat{.font = Klocalefont::BOLD, .size = 16, .color = Colors::GoldLight});
    TextHelper::scaleToSize(*label, kAdWidth);
    label->setTouchable(false);
    label->setRotation(270);
    label->setPosition(area->x() - 28, area->y() + kAdHeight + 2);
    addChild(label);
}

}  // namespace zantalia
