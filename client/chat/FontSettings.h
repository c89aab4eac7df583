/*
 * Declares a panel that both shows and holds the look of the player's lines, read through
 * IFontSettings or as a whole by format().
 */
#pragma once
#include "client/chat/ChatFormat.h"
#include "client/chat/IChatModule.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class ChatBubble;

// Where the player chooses how his lines look. Remembered for him on this device.
class FontSettings : public runtime::Sprite, public IFontSettings {
public:
    FontSettings();

    std::uint32_t fontColor() const override { return format_.color; }
    std::string fontSize() const override;
    std::string fontStyle() const override { return format_.style; }
    std::string fontFace() const override { return format_.face; }
    const ChatFormat& format() const { return format_; }
    // The panel is its own dispatcher; "change" comes after each choice, even if it is the same
    // again.
    runtime::EventDispatcher& events() override { return *this; }

    // build() places its rows by fixed numbers that fit this size.
    double width() const override { return 372; }
    double height() const override { return 282; }

private:
    void build();
    void addChoice(double x, double y, double width, const std::string& key, const ChatFormat& choice);
    // The swatches set the field color; the field other gives way, to one of others, when the
    // contrast is too low.
    void addColors(double y, const std::vector<std::uint32_t>& colors, std::uint32_t ChatFormat::* color,
                   const std::vector<std::uint32_t>& others, std::uint32_t ChatFormat::* other);
    void choose(const ChatFormat& format);

    ChatFormat format_;
    Ref<ChatBubble> sample_;
};

}  // namespace zantalia
