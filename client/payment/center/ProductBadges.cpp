#include "client/payment/center/ProductBadges.h"

#include "client/core/text/StringUtils.h"
#include "client/payment/ProductOfferData.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRibbonHeight = 26;

// With a fold behind each end.
static void drawRibbon(Graphics& g, double width, std::uint32_t color, std::uint32_t shade) {
    for (double x : {0.0, width - 12}) DrawUtils::fillRect(g, x, 6, 12, kRibbonHeight, shade);
    DrawUtils::fillRoundRect(g, 5, 0, width - 10, kRibbonHeight, color, 5);
}

static void addCentred(Container& to, const Ref<LocaleTextField>& text, double x, double y) {
    text->setPosition(x - text->width() / 2, y - text->height() / 2);
    to.addChild(text);
}

ProductHighlight::ProductHighlight(const FString& label) {
    setTouchable(false);
    auto text = TextHelper::buildDialogText(label, Styles::textformatDialogHeading, Colors::Ink);
    const double width = text->width() + 36;
    drawRibbon(graphics(), width, Colors::Gold, Colors::GoldDark);
    addCentred(*this, text, width / 2, kRibbonHeight / 2);
}

OfferSticker::OfferSticker(const FString& label) {
    constexpr double kSize = 62;
    setTouchable(false);
    DrawUtils::fillCircle(graphics(), kSize / 2, kSize / 2 + 2, kSize / 2, Colors::RoseDark);
    DrawUtils::fillCircle(graphics(), kSize / 2, kSize / 2, kSize / 2, Colors::Rose);
    auto text = TextHelper::buildCenteredLabel(Styles::textformatDialogHeadingWhite, label, kSize - 8);
    text->setRotation(8);
    addCentred(*this, text, kSize / 2, kSize / 2);
}

void ProductOffer::setOffer(const ProductOfferData& offerData, int gemsNow) {
    removeChildren();
    graphics().clear();
    setTouchable(false);
    drawRibbon(graphics(), kWidth, Colors::Teal, Colors::TealDark);
    const int after = offerData.gemsWith(gemsNow);
    if (gemsNow <= 0) {  // a membership: all of it comes on top
        const FString more = FS("+" + StringUtils::formatInteger(after));
        return addCentred(
            *this,
            TextHelper::buildDialogText(
                more, TextHelper::setFormat(17, *Styles::textformatDialogHeading.font, Colors::Ink)),
            kWidth / 2, kRibbonHeight / 2);
    }
    auto before =
        TextHelper::buildDialogText(StringUtils::formatInteger(gemsNow), Styles::textformatDialogText, Colors::Ink);
    auto now = TextHelper::buildDialogText(
        StringUtils::formatInteger(after),
        TextHelper::setFormat(17, *Styles::textformatDialogHeading.font, Colors::Ink));
    const double both = before->width() + 8 + now->width(), x = (kWidth - both) / 2, middle = kRibbonHeight / 2;
    addCentred(*this, before, x + before->width() / 2, middle);
    addCentred(*this, now, x + both - now->width() / 2, middle);
    setMeant(*before, Meant::Cut);
    auto stroke = make<Sprite>();
    DrawUtils::drawLine(stroke->graphics(), x, middle + 1, x + before->width(), middle + 1, Colors::RoseDark, 1, 2);
    addChild(stroke);
}

}  // namespace zantalia
