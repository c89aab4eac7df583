#include "client/ui/TextHelper.h"

#include <stdexcept>

#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/URLQueryString.h"
#include "client/diag/Output.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/System.h"
#include "runtime/Utf.h"

namespace zantalia {

using namespace runtime;

// --- making ---

Ref<TextField> TextHelper::createTextField(std::string name, double x, double y, double width, double height) {
    auto field = make<TextField>();
    field->setName(std::move(name));
    field->setPosition(x, y);
    field->setSize(width, height);
    return field;
}

Ref<TextField> TextHelper::addTextField(Container& parent, std::string name, double x, double y, double width,
                                        double height) {
    return parent.addChild(createTextField(std::move(name), x, y, width, height));
}

Ref<TextField> TextHelper::addAutoSizeTextField(Container& parent, std::string name, double x, double y,
                                                std::string_view align) {
    using AutoSize = TextField::AutoSize;
    auto field = parent.addChild(make<TextField>());
    field->setName(std::move(name));
    field->setPosition(x, y);
    field->setAutoSize(
        align == "left"     ? AutoSize::Left
        : align == "right"  ? AutoSize::Right
        : align == "center" ? AutoSize::Center
                            : AutoSize::None);
    return field;
}

Ref<TextField> TextHelper::cloneTextField(const TextField& source, bool fForceAsLocaleTextField, bool fSwitchFields) {
    Ref<TextField> clone;
    if (fForceAsLocaleTextField || dynamic_cast<const LocaleTextField*>(&source)) {
        clone = make<LocaleTextField>(int(source.width()));
    } else {
        clone = make<TextField>();
    }
    clone->setDefaultTextFormat(source.defaultTextFormat());
    TextFormat format = source.textFormat();
    if (source.length() > 0) clone->setDefaultTextFormat(format);
    clone->setText(std::string_view(source.text()));
    clone->setWordWrap(source.wordWrap());
    clone->setMultiline(source.multiline());
    clone->setAutoSize(source.autoSize());
    clone->setSize(source.width() / std::max(std::abs(source.scaleX()), 1e-9),
                   source.height() / std::max(std::abs(source.scaleY()), 1e-9));
    clone->setPosition(source.x(), source.y());
    clone->setScale(source.scaleX(), source.scaleY());
    clone->setType(source.type());
    clone->setFilters(source.filters());
    clone->setName(source.name());
    clone->setAlpha(source.alpha());
    clone->setVisible(source.visible());
    if (Container* parent = source.parent(); fSwitchFields && parent) {
        int index = parent->childIndex(&source);
        parent->removeChildAt(index);
        parent->addChildAt(clone, std::min(index, parent->numChildren()));
    }
    return clone;
}

double TextHelper::legible(double size) {
    constexpr double kPixels = 11, kMost = 20;
    const double scale = stage2d() ? stage2d()->scaleX() : 1;
    return std::max(size, std::min(kPixels * System::sharpness() / scale, kMost));
}

bool TextHelper::isOnPhone() {
    constexpr double kSmall = 10;
    return legible(kSmall) > 1.3 * kSmall;
}

TextFormat TextHelper::setFormat(double size, std::string font, std::uint32_t color) {
    TextFormat format;
    format.size = legible(size);
    format.font = std::move(font);
    format.color = Palette::here(color);
    return format;
}

// Shows as much as fits before the width, two characters less, and "...".
static void cutWithEllipsis(LocaleTextField& field, int width) {
    int end = field.length(), cut = end;
    const auto first = field.charBounds(0), last = field.charBounds(end - 1);
    const bool fToTheLeft = first && last && first->x > last->x;
    for (int i = 0; i < end; ++i) {
        auto box = field.charBounds(i);
        if (!box || (fToTheLeft ? first->right() - box->x : box->right()) <= width) continue;
        cut = i;
        break;
    }
    field.setLocaleText(FS(field.text(0, std::min(std::max(cut - 2, 1), end)) + "..."));
}

Ref<LocaleTextField> TextHelper::buildDialogText(
    const FString& text, const std::optional<TextFormat>& textformat, std::optional<std::uint32_t> color, double alpha,
    int widthElipseUsed) {
    auto field = make<LocaleTextField>();
    if (textformat) {
        TextFormat format = *textformat;
        if (format.color) format.color = Palette::here(*format.color);
        field->setDefaultTextFormat(format);
    }
    if (color) field->setTextColor(Palette::here(*color));
    field->setAutoSize(TextField::AutoSize::Left);
    field->setLocaleText(text);
    if (!textformat) field->setWidth(field->width() + 11);
    field->setAlpha(alpha);
    if (widthElipseUsed > 0 && field->width() > widthElipseUsed) cutWithEllipsis(*field, widthElipseUsed);
    return field;
}

Ref<LocaleTextField> TextHelper::addDialogText(Container& parent, const FString& text, double x, double y,
                                               const TextFormat& textformat, std::optional<std::uint32_t> color) {
    auto field = buildDialogText(text, textformat, color);
    field->setPosition(x, y);
    return parent.addChild(field);
}

Ref<Sprite> TextHelper::buildFancyLabel(
    const Ref<DisplayObject>& dob, const FString& st, const TextFormat& textformat, std::optional<std::uint32_t> color,
    double alpha, Layr::Krefpt krefptHorz, Layr::Krefpt krefptVert) {
    static const bool fForceTextField = URLQueryString().getParameter("forceTextField") == "1";
    auto sprite = make<Sprite>();
    DrawUtils::fillRect(sprite->graphics(), 0, 0, dob->width(), dob->height(), 0, 0);
    if (LString::locale() == "en" && !fForceTextField) {
        sprite->addChild(dob);
        return sprite;
    }
    auto label = buildDialogText(st, textformat, color, alpha);
    Layr::alignX(krefptHorz, sprite, {label}, sprite.get());
    Layr::alignY(krefptVert, sprite, {label}, sprite.get());
    return sprite;
}

Ref<LocaleTextField> TextHelper::buildCenteredLabel(const TextFormat& textformat, const FString& st, double width) {
    TextFormat format = textformat;
    format.align = TextAlign::Center;
    auto label = buildWrappedText(format, st, width);
    label->setAutoSize(TextField::AutoSize::Center);
    return label;
}

Ref<LocaleTextField> TextHelper::buildWrappedText(const TextFormat& textformat, const FString& st, double width) {
    auto text = buildDialogText(st, textformat);
    text->setWidth(width);
    text->setWordWrap(true);
    text->setAutoSize(TextField::AutoSize::Left);
    text->setKeepWordsWhole(true);
    return text;
}

// --- fitting ---

void TextHelper::scaleToDisplayObject(TextField& textfield, const DisplayObject& dob, bool growToFit) {
    scaleToSize(textfield, dob.width(), dob.height(), growToFit);
}

void TextHelper::scaleToSize(TextField& textfield, double width, double height, bool growToFit) {
    double scale = std::min(height / textfield.height(), width / textfield.width());
    if (scale < 1 || growToFit) textfield.setScale(scale);
}

void TextHelper::clipText(TextField& textfield, int width) {
    while (textfield.textWidth() > width) {
        if (textfield.length() <= 4) return textfield.setText("...");
        textfield.setText(textfield.text(0, textfield.length() - 4) + "...");
    }
}

static void setTextSize(TextField& field, double size) {
    TextFormat format;
    format.size = size;
    field.setTextFormat(format);
}

void TextHelper::shrinkToHeightByChangingFont(TextField& textfield, int height, int dyShrinkFontPerTry) {
    if (height <= 0) throw std::invalid_argument("invalid dyHeight param");
    if (dyShrinkFontPerTry <= 0) throw std::invalid_argument("invalid dyShrinkFontPerTry param");
    while (textfield.height() > height) {
        int size = int(textfield.textFormat().size.value_or(0)) - dyShrinkFontPerTry;
        if (size <= 0) return;
        setTextSize(textfield, size);
    }
}

void TextHelper::shrinkToWidth(TextField& textfield, double width, double smallest) {
    constexpr double kStep = 0.5;
    double size = textfield.textFormat().size.value_or(0);
    while (size > smallest && textfield.width() > width) setTextSize(textfield, size -= kStep);
}

void TextHelper::shrinkTextField(TextField& tf, int fontsizeStart, int fontsizeMin) {
    for (int size = fontsizeStart; size == fontsizeStart || size > fontsizeMin; --size) {
        setTextSize(tf, size);
        if (tf.textHeight() <= tf.height()) return;
    }
}

// --- input ---

void TextHelper::disablePaste(TextField& textfield) {
    textfield.addEventListener(
        "textInput",
        {&textfield,
         [](TextEvent& event) {
             std::string_view text = event.text();
             auto isStart = [](char c) { return (c & 0xC0) != 0x80; };
             if (std::count_if(text.begin(), text.end(), isStart) <= 1) return;
             event.preventDefault();
             event.stopImmediatePropagation();
         }},
        false, 0x7FFFFFFF);
}

void TextHelper::preventLineFeedOnInput(TextField& textfield) {
    textfield.listen("textInput", &textfield, [](TextEvent& event) {
        if (event.text() == "\n" || event.text() == "\r") event.preventDefault();
    });
}

// --- values ---

std::optional<std::string> TextHelper::getMonthStringFromIndex(int iMonth) {
    if (iMonth < 0 || iMonth > 11) return {};
    return LS("format.month." + std::to_string(iMonth + 1)).toString();
}

std::string TextHelper::abbreviateNumber(double value, bool fDontAbbrieviateThousands) {
    double size = std::abs(value);
    if (size >= 1e9) return formatToOneDecimalPlace(value, 1000000000) + "B";
    if (size >= 1e6) return formatToOneDecimalPlace(value, 1000000) + "M";
    if (size >= (fDontAbbrieviateThousands ? 1e4 : 1e3)) return formatToOneDecimalPlace(value, 1000) + "K";
    return StringUtils::formatInteger(value);
}

std::string TextHelper::formatToOneDecimalPlace(double value, int divisor) {
    return StringUtils::formatNumber(HelperNumber::toDecimalPrecision(value / (divisor ? divisor : 1), 1));
}

// --- texts of art ---

void TextHelper::setFieldValue(TextField* field, int value, bool abbreviateValue, double yAdjust) {
    setFieldText(field, abbreviateValue ? abbreviateNumber(value) : StringUtils::formatInteger(value), yAdjust);
}

void TextHelper::setFieldKey(TextField* field, const std::string& key, const std::vector<FString>& args, double yAdjust,
                             bool fMakeAllCaps) {
    std::string text = LString(key.empty() && field ? field->name() : key, args).toString();
    setFieldText(field, fMakeAllCaps ? capitals(text) : text, yAdjust);
}

TextField* TextHelper::setFieldText(TextField* field, std::string_view text, double yAdjust, bool useRegisteredFonts,
                                    bool htmlText) {
    if (!field) {
        Output::debug("setFieldText() received an empty field for text \"" + std::string(text) + "\"");
        return nullptr;
    }
    if (htmlText) {
        field->setHtmlText(text);
    } else {
        field->setText(text);
    }
    SpriteHelper::fixupFontsFromNative(field, true, useRegisteredFonts);
    if (!std::isnan(yAdjust)) field->setY(field->y() + yAdjust);
    return field;
}

TextField* TextHelper::getTextField(const Container* sprite) {
    if (!sprite) return nullptr;
    auto* wrapper = dynamic_cast<Container*>(sprite->childByName("textWrapper"));
    TextField* found = wrapper ? searchForTextField(wrapper) : nullptr;
    return found ? found : searchForTextField(sprite);
}

TextField* TextHelper::searchForTextField(const Container* sprite) {
    if (!sprite) return nullptr;
    if (auto* field = dynamic_cast<TextField*>(sprite->childByName("textField"))) return field;
    for (const Ref<DisplayObject>& child : sprite->children()) {
        if (auto* field = dynamic_cast<TextField*>(child.get())) return field;
    }
    return nullptr;
}

}  // namespace zantalia
