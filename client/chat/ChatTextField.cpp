/*
 * Shows text through a window that may be lower than the text. The field grows downwards with its
 * lines, while the scroll rectangle set by showFrom() decides which part is seen. top_ remembers
 * that place: scroll() moves it by a tween, a change of size keeps it, and reset() takes it back
 * to 0. There is one scroll at a time, and done_ belongs to it.
 */
#include "client/chat/ChatTextField.h"

#include <algorithm>
#include <cmath>

#include "client/core/localization/Klocalefont.h"

namespace zantalia {

using namespace runtime;

static constexpr char kNameMark = 0x1B;
static constexpr double kGutter = 2;  // above the first line

static TextFormat bubbleFormat() {
    return {.font = Klocalefont::NORMAL, .size = 11, .color = 0, .bold = true, .align = TextAlign::Left};
}

static std::string withNames(std::string_view markup) {
    std::string text;
    // Marks open and close by turns, beginning anew with each call, so both marks of a name have
    // to be in the same markup.
    bool fName = false;
    for (char c : markup) {
        if (c != kNameMark) {
            text += c;
        } else {
            text += (fName = !fName) ? std::string("<font face=\"") + Klocalefont::BLACK + "\">" : "</font>";
        }
    }
    return text;
}

ChatTextField::ChatTextField(double width, double height) : width_(width), height_(height) {
    setMouseEnabled(false);
    setMouseChildren(false);
    field_ = addChild(make<TextField>());
    field_->setMultiline(true);
    field_->setWordWrap(true);
    field_->setAutoSize(TextField::AutoSize::Left);
    field_->setWidth(width);
    resetTextFormat();
    showFrom(0);
}

void ChatTextField::setText(std::string_view markup) {
    reset();
    field_->setHtmlText(withNames(markup));
}

void ChatTextField::replaceText(std::string_view markup) { field_->setHtmlText(withNames(markup)); }

void ChatTextField::appendText(std::string_view markup) {
    // The first text needs no line break before it, which would leave an empty line on top.
    if (field_->length() == 0) return setText(markup);
    field_->appendHtmlText("<br>" + withNames(markup));
}

void ChatTextField::setTextColor(std::uint32_t color) { field_->setTextColor(color); }

void ChatTextField::resetTextFormat() { field_->setDefaultTextFormat(bubbleFormat()); }

void ChatTextField::align(TextAlign align) {
    field_->setDefaultTextFormat({.align = align});
    field_->setTextFormat({.align = align});
}

void ChatTextField::setTextFormat(const TextFormat& format, int begin, int end) {
    field_->setTextFormat(format, begin, end);
}

void ChatTextField::setWidth(double width) {
    width_ = width;
    field_->setWidth(width);
    showFrom(top_);
}

void ChatTextField::setHeight(double height) {
    height_ = height;
    showFrom(top_);
}

void ChatTextField::reset() {
    // Stopped first, so that the old scroll can't move the new text. Its callback is dropped
    // without being called.
    if (scroll_) scroll_->stop();
    scroll_.reset();
    done_ = nullptr;
    field_->setText("");
    showFrom(0);
}

void ChatTextField::showFrom(double y) {
    top_ = y;
    // The gutter is seen only at the very top. Further down it is skipped, y = 13 showing from 15,
    // or a strip of the line before would appear. top_ stays without it, so showFrom(top_) can be
    // repeated.
    setScrollRect(Rect{0, y + (y > 0 ? kGutter : 0), width_, height_});
}

void ChatTextField::scroll(double perLine, const Callback<void()>& onDone) {
    if (scroll_) scroll_->stop();
    done_ = onDone;
    // Five lines in 65 pixels make 13 a line; with a height of 30 the end is then 39, three lines
    // down. The lower bound of 1 keeps a text without height from causing a division by zero.
    const double line = std::max(1.0, field_->textHeight() / field_->numLines());
    // Whole lines: half a line can't be read.
    const double end = std::ceil((field_->textHeight() - height_) / line) * line;
    // Either the text fits or its end has been reached. The callback then runs before scroll()
    // returns.
    if (end <= top_) {
        showFrom(std::max(end, 0.0));
        return done_();
    }
    // The text rests until the first lines are read, then goes on line by line.
    constexpr double kRest = 1500, kMove = 250;
    // Text that has already moved goes on without the rest. From the top, three lines at 2000 ms
    // each take 1500 + 6000 ms.
    const double rest = top_ > 0 ? 0 : kRest, lines = (end - top_) / line;
    scroll_ = make<ValueTween>(
        ValueTween::Function(this, [this](double y) { showFrom(y); }),
        ValueTween::Function(this,
                             [this](double y) {
                                 showFrom(y);
                                 done_();
                             }),
        top_, end, rest + lines * perLine);
    scroll_->setEasing([=](double time, double start, double way, double) {
        // Each line moves at the beginning of its time and then stands still. At 2000 ms a line,
        // passed is 1.05 after 3600 ms: one line is done and the next is 0.05 * 2000 / 250 = 0.4
        // of the way.
        const double passed = std::max(0.0, time - rest) / perLine, done = std::floor(passed);
        const double moved = time < rest ? 0 : std::min(1.0, (passed - done) * perLine / kMove);
        return start + std::min(way, (done + moved) * line);
    });
}

}  // namespace zantalia
