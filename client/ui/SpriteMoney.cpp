#include "client/ui/SpriteMoney.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Kcurrency.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteMoney::SpriteMoney(double amount, const Kcurrency& kcurrency, int fontSize, std::uint32_t color, bool fBold,
                         const std::optional<TextFormat>& textformat, Layr::Krefpt krefpt,
                         Ref<NumberTweenedBase> moneyShared, LabelBuilder buildLabel)
    : money_(moneyShared ? std::move(moneyShared) : Ref<NumberTweenedBase>(make<NumberTweened>(amount))),
      krefpt_(krefpt),
      labelBuilder_(std::move(buildLabel)) {
    money_->listen("change", this, &SpriteMoney::refresh);
    const char* face = fBold ? Klocalefont::BOLD : Klocalefont::NORMAL;
    label_ =
        TextHelper::buildDialogText(labelText(), textformat.value_or(TextHelper::setFormat(fontSize, face, color)));
    setCurrency(kcurrency);
}

FString SpriteMoney::labelText() const {
    double shown = money_->valueTweening();
    if (labelBuilder_) return labelBuilder_(shown);
    return fAbbreviate_ ? TextHelper::abbreviateNumber(shown) : StringUtils::formatInteger(shown);
}

void SpriteMoney::refresh() {
    label_->setLocaleText(labelText());
    layout();
}

void SpriteMoney::setFAbbreviate(bool fAbbreviate) {
    fAbbreviate_ = fAbbreviate;
    refresh();
}

void SpriteMoney::addMoney(double amount, double dtickTween) {
    if (auto own = as<NumberTweened>(money_)) return own->addValue(amount, dtickTween);
    money_->setValue(money_->value() + amount, dtickTween);
}

void SpriteMoney::setLabelFilters(std::vector<Filter> rgfilter) {
    FilterHelper::setFiltersFor(label_, std::move(rgfilter));
}

void SpriteMoney::setCurrency(const Kcurrency& kcurrency) {
    const std::pair<const Kcurrency*, const char*> icons[] = {
        {&Kcurrency::Coin, "Coin_Med"},
        {&Kcurrency::Gem, "Gem"},
        {&Kcurrency::TourneyCredit, "ic_chips"},
        {&Kcurrency::TourneyScore, "Icon_Score"}};
    auto found =
        std::find_if(std::begin(icons), std::end(icons), [&](const auto& row) { return row.first == &kcurrency; });
    if (found == std::end(icons)) throw std::invalid_argument("Unknown currency");
    if (icon_) icon_->removeFromParent();
    icon_ = ArtLibrary::create(found->second);
    if (auto letter = label_->charBounds(0)) SpriteHelper::scaleToFit(*icon_, 500, int(letter->height));
    layout();
}

void SpriteMoney::layout() {
    Layr::listH(krefpt_, 0, {icon_, label_}, this);
    Layr::alignY(Layr::Center, label_, {icon_});
}

}  // namespace zantalia
