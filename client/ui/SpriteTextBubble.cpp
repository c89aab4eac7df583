#include "client/ui/SpriteTextBubble.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/PlayerNameIconFactory.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

constexpr double kBubbleBorder = 8;

SpriteTextBubble::SpriteTextBubble(double width, double height, const FString& text, const TextFormat& format,
                                   double xTail, bool fShadow)
    : width_(width), height_(height), xTail_(xTail < 0 ? width / 2 : xTail), field_(make<LocaleTextField>()) {
    TextFormat centred = format;
    centred.align = TextAlign::Center;
    field_->setDefaultTextFormat(centred);
    field_->setMultiline(true);
    field_->setWordWrap(true);
    field_->setWidth(width - 2 * kBubbleBorder);
    field_->setAutoSize(TextField::AutoSize::Center);
    addChild(field_);
    setMouseChildren(false);
    if (fShadow) FilterHelper::setFiltersFor(this, {Filter::dropShadow(3, 60, Colors::Ink, 0.4, 5, 5)});
    setText(text);
}

void SpriteTextBubble::setText(const FString& text) {
    field_->setLocaleText(text);
    fit();
}

void SpriteTextBubble::setTitledText(const FString& title, const FString& text) {
    field_->setHtmlText("<b>" + title.toHtml() + "</b><br/>" + text.toHtml());
    fit();
}

void SpriteTextBubble::fit() {
    double height = std::max(height_, field_->height() + 2 * kBubbleBorder);
    field_->setPosition(kBubbleBorder, (height - field_->height()) / 2);
    graphics().clear();
    graphics().beginFill(Colors::White);
    drawBubble(graphics(), width_, height, xTail_);
    graphics().endFill();
}

void SpriteTextBubble::drawBubble(Graphics& g, double width, double height, double xTail, double radius) {
    constexpr double half = 7, length = 12;
    double x = std::clamp(xTail, radius + half, std::max(width - radius - half, radius + half));
    g.moveTo(radius, 0);
    g.lineTo(width - radius, 0);
    g.curveTo(width, 0, width, radius);
    g.lineTo(width, height - radius);
    g.curveTo(width, height, width - radius, height);
    g.lineTo(x + half, height);
    g.lineTo(xTail, height + length);
    g.lineTo(x - half, height);
    g.lineTo(radius, height);
    g.curveTo(0, height, 0, height - radius);
    g.lineTo(0, radius);
    g.curveTo(0, 0, radius, 0);
}

SpritePlayerName::SpritePlayerName(int idNameIcon, const std::string& name, bool fPlatinum,
                                   const TextFormat& textformat) {
    constexpr double gap = 3;
    auto label = TextHelper::buildDialogText(FS(name), textformat);
    double x = 0, size = label->textHeight();
    auto add = [&](const Ref<DisplayObject>& part) {
        addChild(part);
        SpriteHelper::centerUsingImageBounds(*part, int(x + part->width() / 2), int(label->height() / 2));
        x += part->width() + gap;
    };
    auto addIcon = [&](const Ref<DisplayObject>& icon) {
        SpriteHelper::scaleToFit(*icon, size, size, true);
        add(icon);
    };
    if (const auto own = PlayerNameIconFactory::createIconFromId(std::uint32_t(idNameIcon), fPlatinum)) addIcon(own);
    label->setX(x);
    addChild(label);
    x += label->width() + gap;
    if (fPlatinum) addIcon(ArtLibrary::create("Icon_Platinum"));
}

}  // namespace zantalia
