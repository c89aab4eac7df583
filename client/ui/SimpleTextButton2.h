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
    void holdStateOver() { holdState(m_over); }
    void holdStateUp() { holdState(m_up); }
    void holdStateDown() { holdState(m_down); }

    void fitToText(int border);
    void resize(int x, int y, int width, int height);
    void move(double x, double y) { setPosition(x, y); }
    int getButtonWidth() const { return m_width; }

    void setLabel(const std::string& text);
    const std::string& getLabel() const { return m_label->text(); }
    void setTextFormat(const runtime::TextFormat& format);
    void setTextColor(std::uint32_t color);
    void setTextOffset(double x, double y) { m_label->setPosition(x, y); }
    void setTextColors(std::uint32_t upColor = 0, std::uint32_t overColor = 0, std::uint32_t downColor = 0,
                       std::uint32_t disableColor = 0);
    void setTexFont(const std::string& fontName);

    void enable();
    void disable();
    bool isEnabled() const { return m_button->enabled(); }
    void setEnabled(bool fEnabled) { fEnabled ? enable() : disable(); }

    const Ref<ArtButton> m_button;
    const Ref<runtime::TextField> m_label;
    Ref<runtime::Shared> m_userData;

private:
    void setArt(const std::array<Ref<DisplayObject>, 3>& art);
    void placeLabel();

    Ref<DisplayObject> m_up, m_over, m_down;
    int m_width = 0, m_height = 0;
    std::uint32_t m_upColor = 0, m_overColor = 0, m_downColor = 0, m_disabledColor = Colors::FadedDark;
    bool m_fFollowsPointer = false;
};

}  // namespace zantalia
