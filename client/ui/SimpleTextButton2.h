#pragma once
#include <array>

#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "runtime/Clip.h"
#include "runtime/TextField.h"

namespace zantalia {

// An art button with a plain label, without skin or sound. Its users listen for "click" on it.
class SimpleTextButton2 : public runtime::Sprite {
public:
    using Slices = std::array<Ref<DisplayObject>, 3>;  // up, over, down

    explicit SimpleTextButton2(const Ref<DisplayObject>& up = nullptr, const Ref<DisplayObject>& over = nullptr,
                               const Ref<DisplayObject>& down = nullptr, const std::string& label = {},
                               const std::optional<runtime::TextFormat>& format = std::nullopt,
                               runtime::TextField::AutoSize autoSize = runtime::TextField::AutoSize::Center);

    // Art from the first three frames of a clip, or of three that stand side by side. 0: its own size.
    void createFromClip(runtime::Clip& mc, int buttonWidth = 0, int buttonHeight = 0);
    void createFromClip2(runtime::Clip& left, runtime::Clip& middle, runtime::Clip& right, int buttonWidth = 0,
                         int buttonHeight = 0);
    void create2(const Slices& left, const Slices& middle, const Slices& right, int buttonWidth = 0,
                 int buttonHeight = 0);

    void setImage(const Ref<DisplayObject>& image, int offsetX = 0, int offsetY = 0);
    void removeImage(std::string_view name) { removeChild(childByName(name)); }
    void holdState(const Ref<DisplayObject>& state);  // none: lets go
    void holdStateOver() { holdState(over_); }
    void holdStateUp() { holdState(up_); }
    void holdStateDown() { holdState(down_); }

    void fitToText(int border);
    void resize(int x, int y, int width, int height);
    void move(double x, double y) { setPosition(x, y); }
    int getButtonWidth() const { return width_; }

    void setLabel(const std::string& text);
    const std::string& getLabel() const { return label_->text(); }
    void setTextFormat(const runtime::TextFormat& format);
    void setTextColor(std::uint32_t color);
    void setTextOffset(double x, double y) { label_->setPosition(x, y); }
    void setTextColors(std::uint32_t upColor = 0, std::uint32_t overColor = 0, std::uint32_t downColor = 0,
                       std::uint32_t disableColor = 0);
    void setTexFont(const std::string& fontName);

    void enable();
    void disable();
    bool isEnabled() const { return button_->enabled(); }
    void setEnabled(bool fEnabled) { fEnabled ? enable() : disable(); }

    const Ref<ArtButton> button_;
    const Ref<runtime::TextField> label_;
    Ref<runtime::Shared> userData_;

private:
    void setArt(const std::array<Ref<DisplayObject>, 3>& art);
    void placeLabel();

    Ref<DisplayObject> up_, over_, down_;
    int width_ = 0, height_ = 0;
    std::uint32_t upColor_ = 0, overColor_ = 0, downColor_ = 0, disabledColor_ = Colors::FadedDark;
    bool fFollowsPointer_ = false;
};

}  // namespace zantalia
