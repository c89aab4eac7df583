#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

// One line of text in a fixed width. What does not fit is set smaller, then cut or scrolled; under the pointer the
// whole text shows in a box. Links in markup raise "link".
class FixedWidthTextField : public runtime::Sprite {
public:
    FixedWidthTextField(const runtime::TextFormat& defaultFormat, std::optional<runtime::TextFormat> smallFormat, int w,
                        std::uint32_t backgroundColor = 0, std::uint32_t borderColor = Colors::Faded,
                        bool fTruncateLongText = true, bool fMultiline = false);

    void setText(const FString& text) { setContent(text, false); }
    void setHtmlText(const FString& text) { setContent(text, true); }
    const FString& text() const { return text_; }
    void setWidth(double width) override;
    void setTruncate(bool fTruncate);
    void setTextColor(std::uint32_t color);
    LocaleTextField* textfield() const { return field_.get(); }
    double textWidth() const { return field_->textWidth(); }
    bool isWhole() const { return fWhole_; }  // nothing had to be cut

private:
    void setContent(const FString& text, bool fHtml);
    void fit();
    bool fits(const runtime::TextFormat& format);
    void cut(double limit);
    void startScroll();
    void stopScroll();
    void scroll();
    void showWhole();
    void showFitted();
    void onClick();
    std::string plainText() const;

    Ref<LocaleTextField> field_, copy_;  // the copy follows the text while it scrolls
    Ref<runtime::Sprite> hit_;
    FString text_;
    runtime::TextFormat defaultFormat_;
    std::optional<runtime::TextFormat> smallFormat_;
    double width_;
    std::uint32_t backgroundColor_, borderColor_;
    bool fTruncate_, fMultiline_;
    bool fHtml_ = false;
    bool fWhole_ = true;
    double scrollStart_ = 0;
};

}  // namespace zantalia
