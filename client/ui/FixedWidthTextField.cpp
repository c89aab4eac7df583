#include "client/ui/FixedWidthTextField.h"

#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

constexpr double kScrollTime = 6000, kScrollPause = 3000;  // ms
constexpr double kScrollSpacing = 16;

FixedWidthTextField::FixedWidthTextField(
    const TextFormat& defaultFormat, std::optional<TextFormat> smallFormat, int w, std::uint32_t backgroundColor,
    std::uint32_t borderColor, bool fTruncateLongText, bool fMultiline)
    : field_(addChild(make<LocaleTextField>(w))),
      hit_(addChild(make<Sprite>())),
      defaultFormat_(defaultFormat),
      smallFormat_(std::move(smallFormat)),
      width_(w),
      backgroundColor_(backgroundColor),
      borderColor_(borderColor),
      fTruncate_(fTruncateLongText),
      fMultiline_(fMultiline) {
    field_->setDefaultTextFormat(defaultFormat);
    setMouseChildren(false);
    setHitArea(hit_);
    listen("rollOver", this, &FixedWidthTextField::showWhole);
    listen("rollOut", this, &FixedWidthTextField::showFitted);
    listen("click", this, &FixedWidthTextField::onClick);
}

void FixedWidthTextField::setContent(const FString& text, bool fHtml) {
    text_ = text;
    fHtml_ = fHtml;
    fit();
    hit_->graphics().clear();
    DrawUtils::fillRect(hit_->graphics(), 0, 0, field_->textWidth() + 6, field_->textHeight() + 6, 0, 0);
}

void FixedWidthTextField::setWidth(double width) {
    width_ = width;
    fit();
}

void FixedWidthTextField::setTruncate(bool fTruncate) {
    fTruncate_ = fTruncate;
    fit();
}

void FixedWidthTextField::setTextColor(std::uint32_t color) {
    defaultFormat_.color = color;
    if (smallFormat_) smallFormat_->color = color;
    field_->setTextColor(color);
    if (copy_) copy_->setTextColor(color);
}

std::string FixedWidthTextField::plainText() const {
    if (!fHtml_) return text_.toString();
    auto reader = make<LocaleTextField>();
    reader->setLocaleHtmlText(text_);
    return reader->text();
}

// --- as much as fits ---

bool FixedWidthTextField::fits(const TextFormat& format) {
    field_->setDefaultTextFormat(format);
    fHtml_ ? field_->setText(plainText()) : field_->setLocaleText(text_);
    return field_->textWidth() < int(width_ - 5);
}

void FixedWidthTextField::fit() {
    stopScroll();
    graphics().clear();
    field_->setMultiline(false);
    field_->setWordWrap(false);
    field_->setSize(width_, defaultFormat_.size.value_or(12) + 10);
    const auto fitsSmaller = [this] {
        const double usual = defaultFormat_.size.value_or(12), least = smallFormat_->size.value_or(usual);
        TextFormat format = defaultFormat_;  // no smaller than it must be
        for (double size = usual - 1; size > least; --size) {
            format.size = size;
            if (fits(format)) return true;
        }
        return fits(*smallFormat_);
    };
    fWhole_ = fits(defaultFormat_) || (smallFormat_ && fitsSmaller());
    if (fWhole_) return;
    fits(defaultFormat_);
    fTruncate_ ? cut(width_ - 5) : startScroll();
}

void FixedWidthTextField::cut(double limit) {
    const std::string whole = field_->text();
    const auto keep = [&](int length) {
        field_->setText(whole);
        field_->setText(field_->text(0, length) + "... ");
        return field_->textWidth() < limit;
    };
    int fits = 0, longest = std::max(0, field_->length() - 4);
    while (fits < longest) {
        const int middle = (fits + longest + 1) / 2;
        keep(middle) ? fits = middle : longest = middle - 1;
    }
    keep(fits);
}

// The text glides by and begins anew where its copy stands.
void FixedWidthTextField::startScroll() {
    double length = field_->textWidth();
    field_->setWidth(length + kScrollSpacing);
    if (!copy_) copy_ = make<LocaleTextField>();
    copy_->setDefaultTextFormat(field_->defaultTextFormat());
    copy_->setText(field_->text());
    copy_->setPosition(length + kScrollSpacing, 0);
    copy_->setSize(length + 4, field_->height());
    addChild(copy_);
    scrollStart_ = Clock::now();
    setScrollRect(Rect{0, 0, width_, field_->textHeight() + 5});
    EnterFrameHelper::addListener({this, &FixedWidthTextField::scroll}, false);
}

void FixedWidthTextField::scroll() {
    double time = std::fmod(Clock::now() - scrollStart_, kScrollTime + kScrollPause);
    double way = time >= kScrollPause ? copy_->x() * (time - kScrollPause) / kScrollTime : copy_->x();
    setScrollRect(Rect{way, 0, width_, field_->textHeight() + 5});
}

void FixedWidthTextField::stopScroll() {
    EnterFrameHelper::removeListener({this, &FixedWidthTextField::scroll}, false);
    if (copy_) copy_->removeFromParent();
    setScrollRect(std::nullopt);
}

// --- under the pointer ---

void FixedWidthTextField::showWhole() {
    if (fWhole_ && !fHtml_) return;
    stopScroll();
    if (!fWhole_) {
        field_->setMultiline(fMultiline_);
        field_->setWordWrap(fMultiline_);
    }
    fHtml_ ? field_->setLocaleHtmlText(text_) : field_->setLocaleText(text_);
    if (fWhole_) return;
    field_->setSize(field_->textWidth() + 8, field_->textHeight() + 4);
    graphics().lineStyle(1, borderColor_);
    DrawUtils::fillRect(
        graphics(), -5, -2, field_->textWidth() + 16, std::max(22.0, field_->textHeight() + 9), backgroundColor_);
}

void FixedWidthTextField::showFitted() { setContent(text_, fHtml_); }

void FixedWidthTextField::onClick() {
    if (!fHtml_) return;
    std::string markup = text_.toString();
    std::size_t start = markup.find("event:");
    if (start == std::string::npos) return;
    std::size_t end = markup.find('"', start += 6);
    dispatchEvent(TextEvent("link", end == std::string::npos ? "" : markup.substr(start, end - start)));
}

}  // namespace zantalia
