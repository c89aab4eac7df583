/*
 * Times every 30th call to frame() and to step(), and rewrites the text when the steps have a new
 * average.
 */
#include "client/roomgames/paint/FpsCounter.h"

#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

using runtime::Clock;

FpsCounter::FpsCounter()
    : text_(TextHelper::addDialogText(
          *this, FS(""), 0, 0, TextHelper::setFormat(10, Klocalefont::NORMAL, Colors::Violet))) {
    setName("frame rates");
    setTouchable(false);
}

bool FpsCounter::Rate::count() {
    constexpr int kOver = 30;
    if (count_++ % kOver) return false;
    const double now = Clock::now(), past = now - std::exchange(since_, now);
    // The first call merely starts the clock. The 31st finds 30 calls behind it, so 500 ms give 30
    // * 1000 / 500 = 60 a second.
    if (count_ == 1 || past <= 0) return false;
    average_ = kOver * 1000 / past;
    return true;
}

void FpsCounter::step() {
    if (!steps_.count()) return;
    char text[100];
    std::snprintf(text, sizeof(text), "%.1f frames\n%.1f steps\n%.0f MB", frames_.average(), steps_.average(),
                  runtime::DeviceServices::memoryInUse());
    text_->setText(std::string(text));
}

}  // namespace zantalia
