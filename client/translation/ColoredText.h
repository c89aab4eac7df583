#pragma once
#include "client/core/localization/LocaleTextField.h"

namespace zantalia {

// A text with its markup and placeholders, as translators see it: what must stay as it is has colours. Where it can be
// written in, what may not be goes back to the last good text.
class ColoredText : public LocaleTextField {
public:
    using Values = std::vector<std::string>;
    // Gives what shall stand there after the player has typed, or none when he may not.
    using Check = std::function<std::optional<std::string>(const std::string& typed)>;

    // Wraps at the width, and is as high as its text.
    ColoredText(const runtime::TextFormat& format, double width, Values values, bool fHtml);
    // A framed box of that height, to be written in or only read.
    void setBox(double height, Check check = nullptr);
    void enableEdit(bool fEdit);

    void showText(const std::string& text, std::uint32_t color = 0);
    // Markup that works; nobody can write in it.
    void showHtml(const std::string& markup);
    void colorAfresh(std::uint32_t color = 0);

private:
    void onChange();

    const Values values_;
    const bool fHtml_;
    Check check_;
    std::string good_;
    bool fOwn_ = false;  // what changes now, the program does
};

}  // namespace zantalia
