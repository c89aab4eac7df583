#include "client/translation/ColoredText.h"

#include "client/translation/TranslateUtils.h"

namespace zantalia {

using namespace runtime;

ColoredText::ColoredText(const TextFormat& format, double width, Values values, bool fHtml)
    : values_(std::move(values)), fHtml_(fHtml) {
    setDefaultTextFormat(format);
    setMultiline(true);
    setWordWrap(true);
    setSelectable(true);
    setWidth(width);
    setAutoSize(AutoSize::Left);
    listen("change", this, &ColoredText::onChange);
}

void ColoredText::setBox(double height, Check check) {
    check_ = std::move(check);
    setAutoSize(AutoSize::None);
    setHeight(height);
    setBorder(true);
    setBorderColor(0x0000FF);
    setBackground(true);
    setMaxChars(TranslateUtils::kMaxLength);
}

void ColoredText::enableEdit(bool fEdit) { setType(fEdit ? Type::Input : Type::Display); }

void ColoredText::showText(const std::string& text, std::uint32_t color) {
    fOwn_ = true;
    setText(text);
    fOwn_ = false;
    good_ = text;
    colorAfresh(color);
}

void ColoredText::showHtml(const std::string& markup) {
    fOwn_ = true;
    setHtmlText(markup);
    TranslateUtils::resetTextColor(*this);
    TranslateUtils::colorReservedWords(*this);
    TranslateUtils::colorParameters(*this, values_);
    fOwn_ = false;
}

void ColoredText::colorAfresh(std::uint32_t color) {
    fOwn_ = true;
    setTextFormat({.color = color});
    TranslateUtils::colorReservedWords(*this);
    TranslateUtils::colorParameters(*this, values_);
    if (fHtml_) TranslateUtils::colorHtml(*this);
    fOwn_ = false;
}

void ColoredText::onChange() {
    if (fOwn_ || type() != Type::Input) return;
    const std::string typed = text();
    const std::string wanted = check_ ? check_(typed).value_or(good_) : typed;
    if (wanted != typed) {
        const int place = caret();
        fOwn_ = true;
        setText(wanted);
        fOwn_ = false;
        setSelection(std::min(place, length()), std::min(place, length()));
    }
    good_ = wanted;
    colorAfresh();
}

}  // namespace zantalia
