#pragma once
#include <concepts>
#include <optional>

#include "client/core/localization/LString.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::Ref;

// The text field of the classic screens: shows display texts in the locale's fonts. Begins as "FFF_LT55" 12 black.
// Markup raises "link" with what stands behind "event:". A plain text given as markup is taken as it is: escape what
// other people wrote.
class LocaleTextField : public runtime::TextField {
public:
    explicit LocaleTextField(int maxLengthPixels = 0);  // above 0: also the width

    void setLocaleText(const FString& text);
    void setLocaleHtmlText(const FString& text);
    const std::optional<FString>& localeText() const { return text_; }
    const std::optional<FString>& getText() const { return text_; }  // none before any text

    using TextField::text;
    void setText(std::string_view text) override { setLocaleText(text); }
    void setHtmlText(std::string_view markup) override { setLocaleHtmlText(markup); }
    template <std::derived_from<FString> T>
    void setText(const T& text) {
        setLocaleText(text);
    }
    template <std::derived_from<FString> T>
    void setHtmlText(const T& text) {
        setLocaleHtmlText(text);
    }
    bool isLocalized() const { return text_ && text_->isLocalized(); }
    bool isHtml() const { return fHtml_; }
    bool upperCase() const { return fUpperCase_; }
    void setUpperCase(bool fUpperCase);

    // The font becomes the locale's own in a copy of the format.
    void setDefaultTextFormat(const runtime::TextFormat& format) override;
    void setTextFormat(const runtime::TextFormat& format, int begin = 0, int end = -1) override;

    // Centres that the text keeps whenever it changes.
    void setXCenter(double x);
    void setYCenter(double y);
    void resize(double x, double y, double width, double height);

    int maxLengthPixels() const { return maxLengthPixels_; }
    double actualLengthPixels() const;
    bool isTooLong() const;
    // Each text is set smaller until it fits, down to 8.
    void setReduceFontSizeToFit(bool fReduce);

    // Puts a copy of a field that came with art into its place, showing the text. Without a font it is the bold or the
    // regular one, as the old font's name says.
    static Ref<LocaleTextField> replaceTextField(runtime::TextField* field, const FString& text,
                                                 const std::string& font = {}, bool fHtml = false);

    // While on, every change of a text raises "change" on its field.
    static inline bool m_isColoredForTranslation = false;

private:
    void show();
    void fitText();
    void center();

    std::optional<FString> text_;
    std::optional<double> xCenter_, yCenter_;
    int maxLengthPixels_;
    bool fHtml_ = false;
    bool fUpperCase_ = false;
    bool fReduce_ = false;
};

}  // namespace zantalia
