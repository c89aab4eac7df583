#pragma once
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Layr.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Makes, fills and fits the texts of the classic screens.
class TextHelper {
public:
    using TextField = runtime::TextField;
    using TextFormat = runtime::TextFormat;
    static constexpr double DEFAULT_Y_ADJUST = -2;

    // --- making ---
    static Ref<TextField> createTextField(std::string name, double x, double y, double width, double height);
    static Ref<TextField> addTextField(runtime::Container& parent, std::string name, double x, double y, double width,
                                       double height);
    // "left", "right" or "center"
    static Ref<TextField> addAutoSizeTextField(runtime::Container& parent, std::string name, double x, double y,
                                               std::string_view align);
    static TextFormat cloneFormat(const TextFormat& format) { return format; }
    // With fSwitchFields the copy takes the field's place in its parent.
    static Ref<TextField> cloneTextField(const TextField& textField, bool fForceAsLocaleTextField = false,
                                         bool fSwitchFields = false);
    static TextFormat setFormat(double size, std::string font, std::uint32_t color);
    // The size that can also be read on a small screen: 11 pixels there, but at most 20 units. setFormat and Styles
    // keep to it; what grows as a whole on phones takes a plain TextFormat.
    static double legible(double size);
    // The stage is so small there that some things leave out what can't be read, and others are larger.
    static bool isOnPhone();

    // The standard label. With a width, what is longer ends in "...".
    static Ref<LocaleTextField> buildDialogText(
        const FString& text, const std::optional<TextFormat>& textformat = std::nullopt,
        std::optional<std::uint32_t> color = std::nullopt, double alpha = 1, int widthElipseUsed = -1);
    static Ref<LocaleTextField> addDialogText(
        runtime::Container& parent, const FString& text, double x, double y, const TextFormat& textformat,
        std::optional<std::uint32_t> color = std::nullopt);
    // Art that shows an English text; other languages get a label in its place.
    static Ref<runtime::Sprite> buildFancyLabel(
        const Ref<runtime::DisplayObject>& dob, const FString& st, const TextFormat& textformat,
        std::optional<std::uint32_t> color = std::nullopt, double alpha = 1, Layr::Krefpt krefptHorz = Layr::Center,
        Layr::Krefpt krefptVert = Layr::Center);
    // As many lines as it needs at that width.
    static Ref<LocaleTextField> buildWrappedText(const TextFormat& textformat, const FString& st, double width);
    static Ref<LocaleTextField> buildCenteredLabel(const TextFormat& textformat, const FString& st, double width);

    // --- fitting ---
    static void scaleToDisplayObject(TextField& textfield, const runtime::DisplayObject& dob, bool growToFit = false);
    static void scaleToSize(TextField& textfield, double width, double height = 10000, bool growToFit = false);
    static void clipText(TextField& textfield, int width);
    static void shrinkToHeightByChangingFont(TextField& textfield, int height, int dyShrinkFontPerTry);
    static void shrinkToWidth(TextField& textfield, double width, double smallest = 8);  // of the letters
    static void shrinkTextField(TextField& tf, int fontsizeStart, int fontsizeMin = 9);

    // --- input ---
    static void disablePaste(TextField& textfield);
    static void preventLineFeedOnInput(TextField& textfield);

    // --- values ---
    static std::optional<std::string> getMonthStringFromIndex(int iMonth);
    static std::string abbreviateNumber(double value, bool fDontAbbrieviateThousands = false);
    static std::string formatToOneDecimalPlace(double value, int divisor);

    // --- texts of art: each call moves the field by yAdjust ---
    static void setFieldValue(TextField* field, int value, bool abbreviateValue = true,
                              double yAdjust = DEFAULT_Y_ADJUST);
    // Without a key it is the field's own name.
    static void setFieldKey(TextField* field, const std::string& key = {}, const std::vector<FString>& args = {},
                            double yAdjust = DEFAULT_Y_ADJUST, bool fMakeAllCaps = false);
    static TextField* setFieldText(TextField* field, std::string_view text, double yAdjust = DEFAULT_Y_ADJUST,
                                   bool useRegisteredFonts = false, bool htmlText = false);
    static TextField* getTextField(const runtime::Container* sprite);  // the label of an art button
    static TextField* searchForTextField(const runtime::Container* sprite);
};

}  // namespace zantalia
