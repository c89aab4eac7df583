#include "client/roomgames/paint/FpsCounter.h"

#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

using runtime::Clock;

FpsCounter::FpsCounter()
    : m_text(TextHelper::addDialogText(*this, FS(""), 0, 0, TextHelper::setFormat(10, "FFF_LT55", Colors::Violet))) {
    setName("frame rates");
    setTouchable(false);
}

bool FpsCounter::Rate::count() {
    constexpr int kOver = 30;
    if (m_count++ % kOver) return false;
    const double now = Clock::now(), past = now - std::exchange(m_since, now);
    if (m_count == 1 || past <= 0) return false;
    m_average = kOver * 1000 / past;
    return true;
}

void FpsCounter::step() {
    if (!m_steps.count()) return;
    char text[100];
    std::snprintf(text, sizeof(text), "%.1f frames\n%.1f steps\n%.0f MB", m_frames.average(), m_steps.average(),
                  runtime::DeviceServices::memoryInUse());
    m_text->setText(std::string(text));
}

}  // namespace zantalia
