#include "client/translation/TranslateEntry.h"

#include "client/core/text/HelperString.h"
#include "client/translation/ColoredText.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationManager.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"

namespace zantalia {

using namespace runtime;

const std::vector<std::string> TranslateEntry::kParams{
    "{0}", "{1}", "{2}", "{3}", "{4}", "{5}", "{6}", "{7}", "{8}", "{9}"};

TranslateEntry::TranslateEntry(const std::string& key, const std::string& locale)
    : key_(key), original_(TranslationManager::getEnglishString(key, kParams).value_or("")) {
    constexpr double kKeyWidth = 140, kTextWidth = 300, kGap = 10, kLowest = 38;
    for (const std::string& param : kParams) {
        if (original_.find(param) != std::string::npos) values_.push_back(param);
    }
    addChild(TextHelper::buildWrappedText(Styles::textformatDialogText, FS(key), kKeyWidth));
    const auto add = [&](double x) {
        auto text = addChild(make<ColoredText>(Styles::textformatTextboxEntry, kTextWidth, kParams, true));
        text->showText(original_);
        text->setX(x);
        return text;
    };
    const double height = add(kKeyWidth + kGap)->height();
    text_ = add(kKeyWidth + kTextWidth + 2 * kGap);
    text_->setBox(
        std::max(kLowest, std::floor(1.5 * height)), [this](const std::string& typed) { return check(typed); });
    text_->setName("translation");
    enableEdit(true);
    setBorderColor(0x3F3F3F);
    box_ = addChild(make<SpriteCheckbox>(FString::Empty));
    box_->setPosition(kKeyWidth + 2 * kTextWidth + 3 * kGap + 6, 4);
    box_->setName("tick");
    box_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
        if (box_->fChecked()) dispatchEvent(Event(CHECK_STATE_CHANGED));
    });
    const std::string what = "translation " + locale + " " + key, begun = Unfinished::goOn(what);
    if (!begun.empty()) setText(check(begun).value_or(original_));
    Unfinished::watch(*this, {this, [this, what] { Unfinished::keep(what, fTyped_ ? getText() : ""); }});
}

std::optional<std::string> TranslateEntry::check(const std::string& typed) {
    const bool fGood =
        TranslateUtils::validateParameters(typed, values_) && TranslateUtils::validateHtml(typed, original_);
    if (!fGood) return std::nullopt;
    fTyped_ = true;
    box_->setFChecked(true);
    return typed;
}

std::string TranslateEntry::getText() const { return text_->text(); }

std::string TranslateEntry::getTranslation(bool removeParameters) const {
    const std::string text = HelperString::trim(getText());
    return removeParameters ? TranslateUtils::removeParameters(text, kParams) : text;
}

bool TranslateEntry::shouldSubmit() const { return box_->fChecked(); }

void TranslateEntry::uncheck() { box_->setFChecked(false); }

void TranslateEntry::finish() {
    fTyped_ = false;
    uncheck();
}

void TranslateEntry::setText(const std::string& s, std::uint32_t color) { text_->showText(s, color); }

void TranslateEntry::setBorderColor(std::uint32_t color) { text_->setBorderColor(color); }

void TranslateEntry::enableEdit(bool val) { text_->enableEdit(val); }

}  // namespace zantalia
