#pragma once
#include <string_view>

#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::Ref;

// The words in a bubble. What is longer than the bubble scrolls by.
class ChatTextField : public runtime::Sprite {
public:
    ChatTextField(double width, double height);

    // Markup. Words between two escape characters are names of people in the room.
    void setText(std::string_view markup);
    void replaceText(std::string_view markup);  // goes on where it is
    void appendText(std::string_view markup);   // on a line of its own
    void setTextColor(std::uint32_t color);
    void resetTextFormat();
    void align(runtime::TextAlign align);
    const runtime::TextFormat& defaultTextFormat() const { return field_->defaultTextFormat(); }
    void setTextFormat(const runtime::TextFormat& format, int begin, int end);
    int getLineIndexOfChar(int position) const { return field_->lineOfChar(position); }

    const std::string& text() const { return field_->text(); }
    double textWidth() const { return field_->textWidth(); }
    double textHeight() const { return field_->textHeight(); }
    int numLines() const { return field_->numLines(); }
    double visibleHeight() const { return height_; }
    void setWidth(double width) override;
    void setHeight(double height) override;
    void reset();  // empty, at its beginning
    // To the last line, so many milliseconds for each, then calls.
    void scroll(double perLine, const runtime::Callback<void()>& onDone);

private:
    void showFrom(double y);

    Ref<runtime::TextField> field_;
    Ref<ValueTween> scroll_;
    runtime::Callback<void()> done_;
    double width_, height_, top_ = 0;
};

}  // namespace zantalia
