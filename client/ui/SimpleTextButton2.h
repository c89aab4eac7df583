#pragma once
#include "client/ui/ButtonUtils.h"
#include "runtime/TextField.h"

namespace zantalia {

// An art button with a plain label, without skin or sound. Its users listen for "click" on it.
class SimpleTextButton2 : public runtime::Sprite {
public:
    explicit SimpleTextButton2(
        const Ref<DisplayObject>& up, const Ref<DisplayObject>& over, const Ref<DisplayObject>& down,
        const std::string& label = {}, const std::optional<runtime::TextFormat>& format = std::nullopt,
        runtime::TextField::AutoSize autoSize = runtime::TextField::AutoSize::Center);

    // Whether it looks as if it did something: who listens decides what a click does.
    void enable() { show(true); }
    void disable() { show(false); }

private:
    void show(bool fEnabled);

    const Ref<ArtButton> m_button;
    const Ref<runtime::TextField> m_label;
};

}  // namespace zantalia
