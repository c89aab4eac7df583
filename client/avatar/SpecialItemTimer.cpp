#include "client/avatar/SpecialItemTimer.h"

#include <algorithm>
#include <cmath>

#include "client/avatar/Person.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

SpecialItemTimer::SpecialItemTimer(Person&) {
    setMouseEnabled(false);
    setMouseChildren(false);
    setVisible(false);
}

// A small clock and the time, made when there is something to count.
void SpecialItemTimer::build() {
    Graphics& g = graphics();
    g.beginFill(Palette::here(Colors::Ink), 0.82);
    g.drawRoundRect(0, 0, 84, 28, 28, 28);
    g.beginFill(Colors::Gold);
    g.drawCircle(15, 14, 8);
    g.endFill();
    g.lineStyle(2, Colors::Ink);
    g.moveTo(15, 9);
    g.lineTo(15, 14);
    g.lineTo(19, 16);
    text_ = addChild(make<TextField>());
    TextFormat format;
    format.font = Klocalefont::BLACK;
    format.size = 15;
    format.color = Colors::Cream;
    format.align = TextAlign::Center;
    text_->setDefaultTextFormat(format);
    text_->setPosition(26, 3);
    text_->setSize(52, 22);
}

void SpecialItemTimer::add(const Ref<ClothingItem>& record) {
    if (std::find(items_.begin(), items_.end(), record) != items_.end()) return;
    const bool fFirst = items_.empty();
    items_.push_back(record);
    warned_ = nullptr;
    if (!text_) build();
    setVisible(true);
    setTicking(true);
    tick();
    if (fFirst) dispatchEvent(Event("activated"));
}

void SpecialItemTimer::remove(const ClothingItem& record) {
    std::erase_if(items_, [&](const auto& item) { return item == &record; });
    if (items_.empty()) stop();
}

void SpecialItemTimer::stop() {
    items_.clear();
    warned_ = nullptr;
    setTicking(false);
}

void SpecialItemTimer::tick() {
    const double now = Clock::now();
    expired_.clear();
    for (const auto& item : items_) {
        if (item->isExpired()) expired_.push_back(item);
    }
    std::erase_if(items_, [](const auto& item) { return item->isExpired(); });
    if (!items_.empty()) {
        const auto& next = *std::min_element(items_.begin(), items_.end(), [](const auto& a, const auto& b) {
            return a->getExpirationTime() < b->getExpirationTime();
        });
        const double left = std::max(next->getExpirationTime() - now, 0.0);
        const int seconds = int(std::ceil(left / 1000));
        if (seconds != std::exchange(shown_, seconds)) {
            const std::string rest = std::to_string(seconds % 60);
            text_->setText(std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest);
        }
        if (left <= kWarning && std::exchange(warned_, next.get()) != next.get()) dispatchEvent(Event("warning"));
    }
    if (items_.empty()) setTicking(false);
    if (!expired_.empty()) dispatchEvent(Event("timer"));
}

}  // namespace zantalia
