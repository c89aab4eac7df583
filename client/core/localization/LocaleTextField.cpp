#include "client/core/localization/LocaleTextField.h"

#include <cctype>
#include <cmath>
#include <unordered_set>

#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleFont.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::TextAlign;
using runtime::TextField;
using runtime::TextFormat;

static std::unordered_set<LocaleTextField*>& localizedFields() {
    static std::unordered_set<LocaleTextField*> fields;
    return fields;
}

LocaleTextField::LocaleTextField(double maxLengthPixels) : maxLength_(std::max(maxLengthPixels, 0.0)) {
    setDefaultTextFormat({.font = Klocalefont::NORMAL, .size = 12, .color = 0});
    if (maxLength_ > 0) setWidth(maxLength_);
}

LocaleTextField::~LocaleTextField() { localizedFields().erase(this); }

void LocaleTextField::refreshAll() {
    for (LocaleTextField* field : std::vector(localizedFields().begin(), localizedFields().end())) {
        field->show(FString(*field->shown_), field->fHtml_);
    }
}

void LocaleTextField::show(const FString& value, bool fHtml) {
    shown_ = value;
    fHtml_ = fHtml;
    if (value.isLocalized()) {
        localizedFields().insert(this);
    } else {
        localizedFields().erase(this);
    }
    put(fHtml && value.isLocalized() ? value.toHtml() : value.toString());
}

void LocaleTextField::setText(std::string_view text) {
    shown_.reset();
    localizedFields().erase(this);
    fHtml_ = false;
    put(std::string(text));
}

void LocaleTextField::setHtmlText(std::string_view markup) {
    shown_.reset();
    localizedFields().erase(this);
    fHtml_ = true;
    put(std::string(markup));
}

void LocaleTextField::put(const std::string& text) {
    plain_ = text;
    if (fHtml_) {
        TextField::setHtmlText(LocaleFont::mapHtmlFonts(text));
        if (fUpperCase_) replaceText(0, -1, capitals(TextField::text()));
    } else {
        TextField::setText(fUpperCase_ ? capitals(text) : text);
    }
    textChanged();
}

void LocaleTextField::appendText(std::string_view text) {
    shown_.reset();
    localizedFields().erase(this);
    plain_ += text;
    TextField::appendText(fUpperCase_ ? capitals(text) : std::string(text));
    textChanged();
}

void LocaleTextField::setUpperCase(bool fUpperCase) {
    if (std::exchange(fUpperCase_, fUpperCase) != fUpperCase) put(std::string(plain_));
}

void LocaleTextField::setDefaultTextFormat(const TextFormat& format) {
    if (format.size) fullSize_ = format.size;
    TextField::setDefaultTextFormat(LocaleFont::ensureValidFont(format));
}

void LocaleTextField::setTextFormat(const TextFormat& format, int begin, int end) {
    if (format.size && begin == 0 && end < 0) fullSize_ = format.size;
    TextField::setTextFormat(LocaleFont::ensureValidFont(format), begin, end);
    textChanged();
}

void LocaleTextField::setXCenter(std::optional<double> x) {
    xCenter_ = x;
    textChanged();
}

void LocaleTextField::setYCenter(std::optional<double> y) {
    yCenter_ = y;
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
    return textWidth() + 4 > (maxLength_ > 0 ? maxLength_ : wide);
}

void LocaleTextField::setReduceFontSizeToFit(bool fReduce) {
    fReduce_ = fReduce;
    textChanged();
}

void LocaleTextField::setKeepWordsWhole(bool fKeep) {
    fKeepWords_ = fKeep;
    textChanged();
}

bool LocaleTextField::isWordBroken() const {
    constexpr char32_t kAccented = 0xC0, kDashes = 0x2000;  // and ideographs: there a line may end anywhere
    const auto isLetter = [this](int at) {
        const std::u32string letter = runtime::toCharacters(TextField::text(at, at + 1));
        if (letter.size() != 1 || letter[0] >= kDashes) return false;
        return letter[0] >= kAccented || std::isalpha(int(letter[0]));
    };
    for (int line = 1; line < numLines(); ++line) {
        const int begin = lineOffset(line);
        if (isLetter(begin - 1) && isLetter(begin)) return true;
    }
    return false;
}

void LocaleTextField::keepWordsWhole() {
    constexpr double kLeast = 0.6, kSmallest = 8;
    const double full = textFormat().size.value_or(0);
    double size = full;
    while (size > std::max(kSmallest, kLeast * full) && isWordBroken()) TextField::setTextFormat({.size = --size});
    if (size < full && isWordBroken()) TextField::setTextFormat({.size = full});
}

void LocaleTextField::textChanged() {
    if (fReduce_ && fullSize_) {
        double size = *fullSize_;
        TextField::setTextFormat({.size = size});
        while (size > 8 && isTooLong()) TextField::setTextFormat({.size = size = std::max(size - 1, 8.0)});
    }
    if (fKeepWords_) keepWordsWhole();
    if (yCenter_) setY(*yCenter_ - (textHeight() + 5) / 2);
    if (xCenter_) {
        bool fCentred = defaultTextFormat().align == TextAlign::Center;
        setX(*xCenter_ - (fCentred ? width() : textWidth() + 5) / 2);
    }
    if (isColoredForTranslation_) dispatchEvent(runtime::Event("change"));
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
