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
    const std::optional<FString>& getText() const { return shown_; }
    bool isLocalized() const { return shown_ && shown_->isLocalized(); }
    bool isHtml() const { return fHtml_; }
    bool upperCase() const { return fUpperCase_; }
    void setUpperCase(bool fUpperCase);

    void setDefaultTextFormat(const runtime::TextFormat& format) override;
    void setTextFormat(const runtime::TextFormat& format, int begin = 0, int end = -1) override;

    // Centres that are kept when the text changes.
    void setXCenter(std::optional<double> x);
    void setYCenter(std::optional<double> y);
    void resize(double x, double y, double width, double height);

    double maxLengthPixels() const { return maxLength_; }
    double actualLengthPixels() const;
    bool isTooLong() const;
    // Smaller letters, one step at a time and not below 8, until the text fits.
    void setReduceFontSizeToFit(bool fReduce);
    // Where a line would end within a word, letters become smaller, down to 60 %. What is still too long is broken.
    void setKeepWordsWhole(bool fKeep);

    // Puts a localized text into art: a field of this class in the old one's place. Long words become smaller there.
    static Ref<LocaleTextField> replaceTextField(runtime::TextField* field, const FString& text,
                                                 const std::string& font = {}, bool fHtml = false);
    // What one field looks like and where it is, for another.
    static void copyLook(const runtime::TextField& from, runtime::TextField& to);

    // While on, every change of text raises "change": the translation tool colours texts.
    static inline bool isColoredForTranslation_ = false;
    // The language changed.
    static void refreshAll();

private:
    void show(const FString& value, bool fHtml);
    void put(const std::string& text);
    void textChanged();
    bool isWordBroken() const;
    void keepWordsWhole();

    std::optional<FString> shown_;
    std::string plain_;  // as given, before capitals
    double maxLength_;
    std::optional<double> xCenter_, yCenter_;
    std::optional<double> fullSize_;  // of the letters before they were reduced
    bool fHtml_ = false;
    bool fUpperCase_ = false;
    bool fReduce_ = false;
    bool fKeepWords_ = false;
};

}  // namespace zantalia
