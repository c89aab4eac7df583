#include "client/core/localization/LocaleTextField.h"

#include <cmath>
#include <unordered_set>

#include "client/core/helpers/Utf.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleFont.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::TextAlign;
using runtime::TextField;
using runtime::TextFormat;

static std::unordered_set<LocaleTextField*>& localizedFields() {
    static std::unordered_set<LocaleTextField*> fields;
    return fields;
}

LocaleTextField::LocaleTextField(double maxLengthPixels) : m_maxLength(std::max(maxLengthPixels, 0.0)) {
    setDefaultTextFormat({.font = Klocalefont::NORMAL, .size = 12, .color = 0});
    if (m_maxLength > 0) setWidth(m_maxLength);
}

LocaleTextField::~LocaleTextField() { localizedFields().erase(this); }

void LocaleTextField::refreshAll() {
    for (LocaleTextField* field : std::vector(localizedFields().begin(), localizedFields().end())) {
        field->show(FString(*field->m_shown), field->m_fHtml);
    }
}

void LocaleTextField::show(const FString& value, bool fHtml) {
    m_shown = value;
    m_fHtml = fHtml;
    if (value.isLocalized()) {
        localizedFields().insert(this);
    } else {
        localizedFields().erase(this);
    }
    put(fHtml && value.isLocalized() ? value.toHtml() : value.toString());
}

void LocaleTextField::setText(std::string_view text) {
    m_shown.reset();
    localizedFields().erase(this);
    m_fHtml = false;
    put(std::string(text));
}

void LocaleTextField::setHtmlText(std::string_view markup) {
    m_shown.reset();
    localizedFields().erase(this);
    m_fHtml = true;
    put(std::string(markup));
}

void LocaleTextField::put(const std::string& text) {
    m_plain = text;
    if (m_fHtml) {
        TextField::setHtmlText(LocaleFont::mapHtmlFonts(text));
        if (m_fUpperCase) replaceText(0, -1, capitals(TextField::text()));
    } else {
        TextField::setText(m_fUpperCase ? capitals(text) : text);
    }
    textChanged();
}

void LocaleTextField::appendText(std::string_view text) {
    m_shown.reset();
    localizedFields().erase(this);
    m_plain += text;
    TextField::appendText(m_fUpperCase ? capitals(text) : std::string(text));
    textChanged();
}

void LocaleTextField::setUpperCase(bool fUpperCase) {
    if (std::exchange(m_fUpperCase, fUpperCase) != fUpperCase) put(std::string(m_plain));
}

void LocaleTextField::setDefaultTextFormat(const TextFormat& format) {
    if (format.size) m_fullSize = format.size;
    TextField::setDefaultTextFormat(LocaleFont::ensureValidFont(format));
}

void LocaleTextField::setTextFormat(const TextFormat& format, int begin, int end) {
    if (format.size && begin == 0 && end < 0) m_fullSize = format.size;
    TextField::setTextFormat(LocaleFont::ensureValidFont(format), begin, end);
    textChanged();
}

void LocaleTextField::setXCenter(std::optional<double> x) {
    m_xCenter = x;
    textChanged();
}

void LocaleTextField::setYCenter(std::optional<double> y) {
    m_yCenter = y;
    textChanged();
}

void LocaleTextField::resize(double x, double y, double width, double height) {
    setPosition(x, y);
    setSize(width, height);
}

double LocaleTextField::actualLengthPixels() const {
    return multiline() && numLines() > 1 ? numLines() * width() : textWidth();
}

bool LocaleTextField::isTooLong() const {
    const double high = height() / std::abs(scaleY()), wide = width() / std::abs(scaleX());
    if (wordWrap() || numLines() > 1) return autoSize() == AutoSize::None && textHeight() + 4 > high;
    return textWidth() + 4 > (m_maxLength > 0 ? m_maxLength : wide);
}

void LocaleTextField::setReduceFontSizeToFit(bool fReduce) {
    m_fReduce = fReduce;
    textChanged();
}

void LocaleTextField::textChanged() {
    if (m_fReduce && m_fullSize) {
        double size = *m_fullSize;
        TextField::setTextFormat({.size = size});
        while (size > 8 && isTooLong()) TextField::setTextFormat({.size = size = std::max(size - 1, 8.0)});
    }
    if (m_yCenter) setY(*m_yCenter - (textHeight() + 5) / 2);
    if (m_xCenter) {
        bool fCentred = defaultTextFormat().align == TextAlign::Center;
        setX(*m_xCenter - (fCentred ? width() : textWidth() + 5) / 2);
    }
    if (m_isColoredForTranslation) dispatchEvent(runtime::Event("change"));
}

void LocaleTextField::copyLook(const TextField& from, TextField& to) {
    to.setName(from.name());
    to.setType(from.type());
    to.setWordWrap(from.wordWrap());
    to.setMultiline(from.multiline());
    to.setSelectable(from.selectable());
    to.setDefaultTextFormat(from.length() > 0 ? from.textFormat() : from.defaultTextFormat());
    to.setMatrix(from.matrix());
    to.setSize(from.TextField::width() / std::max(std::abs(from.scaleX()), 1e-6),
               from.TextField::height() / std::max(std::abs(from.scaleY()), 1e-6));
    to.setAutoSize(from.autoSize());
    to.setFilters(from.filters());
    to.setAlpha(from.alpha());
    to.setVisible(from.visible());
}

Ref<LocaleTextField> LocaleTextField::replaceTextField(
    TextField* field, const FString& text, const std::string& font, bool fHtml) {
    if (!field) {
        Output::warn("Warning: cloneAsLocaleTextField() can't create clone from empty textfieldSource");
        return nullptr;
    }
    auto copy = runtime::make<LocaleTextField>();
    copyLook(*field, *copy);
    std::string oldFont = lowerCase(copy->defaultTextFormat().font.value_or(""));
    bool fBold = oldFont.find("bold") != std::string::npos || oldFont.find("black") != std::string::npos;
    copy->setDefaultTextFormat({.font = !font.empty() ? font : fBold ? Klocalefont::BOLD : Klocalefont::NORMAL});
    copy->show(text, fHtml);
    if (!fHtml) copy->setReduceFontSizeToFit(true);
    if (runtime::Container* parent = field->parent()) {
        Ref<TextField> keep(field);
        int index = parent->childIndex(field);
        parent->removeChild(field);
        parent->addChildAt(copy, index);
    }
    return copy;
}

}  // namespace zantalia
