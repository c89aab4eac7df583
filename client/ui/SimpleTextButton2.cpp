#include "client/ui/SimpleTextButton2.h"

#include "client/ui/Colors.h"

namespace zantalia {

using namespace runtime;

SimpleTextButton2::SimpleTextButton2(
    const Ref<DisplayObject>& up, const Ref<DisplayObject>& over, const Ref<DisplayObject>& down,
    const std::string& label, const std::optional<TextFormat>& format, TextField::AutoSize autoSize)
    : m_button(addChild(make<ArtButton>(up, over, down, up))), m_label(addChild(make<TextField>())) {
    m_label->setMouseEnabled(false);
    m_label->setAutoSize(autoSize);
    if (format) m_label->setDefaultTextFormat(*format);
    m_label->setText(label);
    m_label->setPosition(0, (m_button->height() - m_label->textHeight()) / 2);
    m_label->setSize(m_button->width(), m_button->height());
    enable();
}

void SimpleTextButton2::show(bool fEnabled) {
    setButtonMode(fEnabled);
    m_button->setEnabled(fEnabled);
    TextFormat format;
    format.color = fEnabled ? m_label->defaultTextFormat().color.value_or(0) : Colors::FadedDark;
    m_label->setTextFormat(format);
}

}  // namespace zantalia
