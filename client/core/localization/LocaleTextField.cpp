#include "client/core/localization/LocaleTextField.h"

#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleFont.h"
#include "client/diag/Output.h"
#include "client/ui/TextHelper.h"
#include "runtime/Capitals.h"

namespace zantalia {

using namespace runtime;

LocaleTextField::LocaleTextField(int maxLengthPixels) : maxLengthPixels_(maxLengthPixels) {
    setDefaultTextFormat(TextHelper::setFormat(12, Klocalefont::NORMAL, 0));
    if (maxLengthPixels > 0) setWidth(maxLengthPixels);
}

void LocaleTextField::setLocaleText(const FString& text) {
    text_ = text;
    fHtml_ = false;
    show();
}

void LocaleTextField::setLocaleHtmlText(const FString& text) {
    text_ = text;
    fHtml_ = true;
    show();
}

void LocaleTextField::setUpperCase(bool fUpperCase) {
    if (fUpperCase == fUpperCase_) return;
    fUpperCase_ = fUpperCase;
    if (text_) show();
}

void LocaleTextField::show() {
    if (fHtml_) {
        std::string markup = LocaleFont::mapHtmlFonts(text_->isLocalized() ? text_->toHtml() : text_->toString());
        TextField::setHtmlText(fUpperCase_ ? capitalsOfMarkup(markup) : markup);
    } else {
        std::string text = text_->toString();
        TextField::setText(fUpperCase_ ? capitals(text) : text);
    }
    if (fReduce_) fitText();
    center();
    if (m_isColoredForTranslation) dispatchEvent(Event("change", true));
}

void LocaleTextField::setDefaultTextFormat(const TextFormat& format) {
    TextField::setDefaultTextFormat(LocaleFont::ensureValidFont(format));
}

void LocaleTextField::setTextFormat(const TextFormat& format, int begin, int end) {
    TextField::setTextFormat(LocaleFont::ensureValidFont(format), begin, end);
}

// --- place and size ---

void LocaleTextField::setXCenter(double x) {
    xCenter_ = x;
    center();
}

void LocaleTextField::setYCenter(double y) {
    yCenter_ = y;
    center();
}

// A field is 4 pixels wider and higher than its text, and art counts on one more.
void LocaleTextField::center() {
    bool fCentered = defaultTextFormat().align == TextAlign::Center;
    if (xCenter_) setX(*xCenter_ - (fCentered ? width() : textWidth() + 5) / 2);
    if (yCenter_) setY(*yCenter_ - (textHeight() + 5) / 2);
}

void LocaleTextField::resize(double x, double y, double width, double height) {
    setPosition(x, y);
    setSize(width, height);
}

double LocaleTextField::actualLengthPixels() const {
    return multiline() && numLines() > 1 ? numLines() * width() : textWidth();
}

bool LocaleTextField::isTooLong() const {
    if (numLines() > 1) return autoSize() == AutoSize::None && textHeight() + 4 > height();
    return textWidth() > (maxLengthPixels_ > 0 ? maxLengthPixels_ : width());
}

void LocaleTextField::setReduceFontSizeToFit(bool fReduce) {
    fReduce_ = fReduce;
    if (text_) show();
}

void LocaleTextField::fitText() {
    TextFormat smaller;
    for (double size = defaultTextFormat().size.value_or(12) - 1; size >= 8 && isTooLong(); --size) {
        smaller.size = size;
        setTextFormat(smaller);
    }
}

Ref<LocaleTextField> LocaleTextField::replaceTextField(TextField* field, const FString& text, const std::string& font,
                                                       bool fHtml) {
    if (!field) {
        Output::warn("Warning: cloneAsLocaleTextField() can't create clone from empty textfieldSource");
        return nullptr;
    }
    TextFormat format;
    format.font = font;
    if (font.empty()) {
        bool fBold = capitals(field->textFormat().font.value_or("")).find("BOLD") != std::string::npos;
        format.font = fBold ? Klocalefont::BOLD : Klocalefont::NORMAL;
    }
    auto clone = as<LocaleTextField>(TextHelper::cloneTextField(*field, true, true));
    clone->setDefaultTextFormat(format);
    if (fHtml) {
        clone->setLocaleHtmlText(text);
    } else {
        clone->setLocaleText(text);
    }
    return clone;
}

}  // namespace zantalia
