#pragma once
#include <functional>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/ui/Layr.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Kcurrency;

// A currency's icon beside an amount that moves smoothly to each new value.
class SpriteMoney : public runtime::Sprite {
public:
    using LabelBuilder = std::function<FString(double)>;

    // With a shared number it shows that one, and the amount does not count.
    SpriteMoney(double amount, const Kcurrency& kcurrency, int fontSize, std::uint32_t color = 0, bool fBold = false,
                const std::optional<runtime::TextFormat>& textformat = std::nullopt, Layr::Krefpt krefpt = Layr::Left,
                Ref<NumberTweenedBase> moneyShared = nullptr, LabelBuilder buildLabel = nullptr);

    const Ref<NumberTweenedBase>& money() const { return money_; }
    void setColorLabel(std::uint32_t color) { label_->setTextColor(color); }
    void setFAbbreviate(bool fAbbreviate);
    void setCurrency(const Kcurrency& kcurrency);
    void setMoney(double amount, double dtickTween = 0) { money_->setValue(amount, dtickTween); }
    void addMoney(double amount, double dtickTween = 0);
    void setLabelFilters(std::vector<runtime::Filter> rgfilter);

private:
    FString labelText() const;
    void refresh();
    void layout();

    Ref<NumberTweenedBase> money_;
    Ref<DisplayObject> icon_;
    Ref<LocaleTextField> label_;
    Layr::Krefpt krefpt_;
    LabelBuilder labelBuilder_;
    bool fAbbreviate_ = false;
};

}  // namespace zantalia
