#include "client/profile/appearance/FeaturePane.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSwatchImage = 45;

struct Head {
    Ref<DisplayObject> picture;
    Ref<LocaleTextField> words;
};

static Head addHead(Sprite& pane, const char* icon, const FString& title, int width, int height) {
    DrawUtils::fillRoundRect(pane.graphics(), 0, 0, width, height, Colors::Ink, 14, 0.35);
    auto picture = pane.addChild(ArtLibrary::create(icon));
    SpriteHelper::centerUsingImageBounds(*picture, 26, FeaturePane::kHeight / 2);
    auto text = TextHelper::buildDialogText(title, TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Cream));
    pane.addChild(text)->setPosition(48, (FeaturePane::kHeight - text->height()) / 2);
    return {picture, text};
}

SpriteButtonSwatch::SpriteButtonSwatch(const Ref<SpriteGridSelect>& selector, Btncontrol::Function onClick)
    : SpriteButton(make<Kbutton>("swatch_Combo_Default", "swatch_Combo_mouseOver", "swatch_Combo_mouseOver"),
                   std::move(onClick)),
      selector_(selector),
      image_(addChild(make<Sprite>())) {
    image_->setPosition(4, 3);
    image_->setTouchable(false);
}

void SpriteButtonSwatch::update() {
    image_->removeChildren();
    if (Ref<DisplayObject> image = selector_->getSelectedImage()) {
        SpriteHelper::scaleToFit(*image, kSwatchImage, kSwatchImage);
        image_->addChild(image);
    }
}

FeaturePane::FeaturePane(const char* icon, const FString& title, int width,
                         const std::vector<Ref<SpriteButtonSwatch>>& buttons) {
    const auto [picture, words] = addHead(*this, icon, title, width, kHeight);
    double x = width - 8;
    for (const auto& button : buttons) {
        x -= button->width();
        addChild(button)->setPosition(x, (kHeight - button->height()) / 2);
        x -= 8;
    }
    constexpr double kSmallest = 0.75;
    const double end = x + 4;                             // a field ends after its words
    if (words->x() + kSmallest * words->width() > end) {  // they can be read in the picture's place
        picture->removeFromParent();
        words->setX(8);
    }
    TextHelper::scaleToSize(*words, end - words->x());
}

SliderPane::SliderPane(const char* icon, const FString& title, int width, int columns, Person& person,
                       std::vector<Scale> scales)
    : person_(&person), scales_(std::move(scales)) {
    constexpr int rowHeight = 30, top = 20;
    const int left = title.length() > 0 ? 130 : 60;
    const int rows = (int(scales_.size()) + columns - 1) / columns, column = (width - left) / columns;
    addHead(*this, icon, title, width, std::max(FeaturePane::kHeight, rows * rowHeight + top));
    for (int i = 0; i < int(scales_.size()); ++i) {
        auto picture = addChild(ArtLibrary::create(scales_[std::size_t(i)].icon));
        const int x = left + i % columns * column, y = top + i / columns * rowHeight;
        SpriteHelper::scaleToFit(*picture, 20, 20, true);
        SpriteHelper::centerUsingImageBounds(*picture, x + 10, y);
        auto slider = make<SpriteSlider>();
        slider->setWidth(column - 40);
        slider->setX(x + 26);
        SpriteHelper::centerYUsingImageBounds(*slider, y);
        slider->listen("change", this, [this, i] {
            const Scale& scale = scales_[std::size_t(i)];
            const double value = sliders_[std::size_t(i)]->getValue();
            scale.set(*person_, scale.low + value * (scale.high - scale.low));
            dispatchEvent(Event("change"));
        });
        addChild(slider);
        sliders_.push_back(slider);
    }
    auto link = ButtonUtils::buildHyperlink(
        LS("profile.button.reset"), {this, &SliderPane::reset},
        TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Lilac), std::nullopt, std::nullopt, Colors::Cream);
    addChild(link)->setPosition(title.length() > 0 ? 48 : 12, height() - link->height() - 4);
    update();
}

void SliderPane::update() {
    for (std::size_t i = 0; i < sliders_.size(); ++i) {
        const Scale& scale = scales_[i];
        sliders_[i]->resetValue(std::clamp((scale.get(*person_) - scale.low) / (scale.high - scale.low), 0.0, 1.0));
    }
}

void SliderPane::reset() {
    for (const Scale& scale : scales_) scale.set(*person_, scale.normal);
    update();
    dispatchEvent(Event("change"));
}

}  // namespace zantalia
