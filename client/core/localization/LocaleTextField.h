#pragma once
#include "client/core/localization/LString.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::Ref;

// The text field of the classic screens: shows display texts in the locale's fonts. A localized text changes with the
// language. What people wrote goes into markup by StringUtils::escapeHtml, or as a parameter of an LString.
class LocaleTextField : public runtime::TextField {
public:
    explicit LocaleTextField(double maxLengthPixels = 0);
    ~LocaleTextField() override;

    void setText(const FString& value) { show(value, false); }
    void setHtmlText(const FString& value) { show(value, true); }
    void setText(std::string_view text) override;
    void setHtmlText(std::string_view markup) override;
    void setText(const char* text) { setText(std::string_view(text)); }
    void setText(const std::string& text) { setText(std::string_view(text)); }
    void setHtmlText(const char* markup) { setHtmlText(std::string_view(markup)); }
    void setHtmlText(const std::string& markup) { setHtmlText(std::string_view(markup)); }
    void setLocaleText(const FString& value) { setText(value); }
    void setLocaleHtmlText(const FString& value) { setHtmlText(value); }
    void appendText(std::string_view text);
    // None after a plain text.
    const std::optional<FString>& getText() const { return m_shown; }
    bool isLocalized() const { return m_shown && m_shown->isLocalized(); }
    bool isHtml() const { return m_fHtml; }
    bool upperCase() const { return m_fUpperCase; }
    void setUpperCase(bool fUpperCase);

    void setDefaultTextFormat(const runtime::TextFormat& format) override;
    void setTextFormat(const runtime::TextFormat& format, int begin = 0, int end = -1) override;

    // Centres that are kept when the text changes.
    void setXCenter(std::optional<double> x);
    void setYCenter(std::optional<double> y);
    void resize(double x, double y, double width, double height);

    double maxLengthPixels() const { return m_maxLength; }
    double actualLengthPixels() const;
    bool isTooLong() const;
    // Smaller letters, one step at a time and not below 8, until the text fits.
    void setReduceFontSizeToFit(bool fReduce);

    // Puts a localized text into art: a field of this class in the old one's place. Long words become smaller there.
    static Ref<LocaleTextField> replaceTextField(runtime::TextField* field, const FString& text,
                                                 const std::string& font = {}, bool fHtml = false);
    // What one field looks like and where it is, for another.
    static void copyLook(const runtime::TextField& from, runtime::TextField& to);

    // While on, every change of text raises "change": the translation tool colours texts.
    static inline bool m_isColoredForTranslation = false;
    // The language changed.
    static void refreshAll();

private:
    void show(const FString& value, bool fHtml);
    void put(const std::string& text);
    void textChanged();

    std::optional<FString> m_shown;
    std::string m_plain;  // as given, before capitals
    double m_maxLength;
    std::optional<double> m_xCenter, m_yCenter;
    std::optional<double> m_fullSize;  // of the letters before they were reduced
    bool m_fHtml = false;
    bool m_fUpperCase = false;
    bool m_fReduce = false;
};

}  // namespace zantalia
