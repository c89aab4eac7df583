#include "client/menus/NavMenuWithPanels.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/Clock.h"
#include "runtime/InputEvents.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRowLeft = 22, kRowMiddle = 312;
static constexpr double kAlphas[] = {1, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2, 0.1};

// How large the panels of a row are: a line for each that can be the selected one.
// clang-format off
static constexpr double kScales5[] = {
    1, 0.9, 0.8, 0.7, 0.6,
    0.84, 1, 0.84, 0.72, 0.6,
    0.66, 0.84, 1, 0.84, 0.66,
    0.6, 0.72, 0.84, 1, 0.84,
    0.6, 0.7, 0.8, 0.9, 1,
};
static constexpr double kScales6[] = {
    1, 0.8, 0.7, 0.6, 0.5, 0.4,
    0.75, 1, 0.75, 0.6, 0.5, 0.4,
    0.55, 0.75, 1, 0.75, 0.55, 0.4,
    0.4, 0.55, 0.75, 1, 0.75, 0.55,
    0.4, 0.5, 0.6, 0.75, 1, 0.75,
    0.4, 0.5, 0.6, 0.7, 0.8, 1,
};
static constexpr double kScales7[] = {
    1, 0.78, 0.67, 0.57, 0.46, 0.32, 0.2,
    0.73, 1, 0.73, 0.56, 0.46, 0.32, 0.2,
    0.52, 0.72, 1, 0.72, 0.52, 0.32, 0.2,
    0.3, 0.5, 0.7, 1, 0.7, 0.5, 0.3,
    0.2, 0.32, 0.52, 0.72, 1, 0.72, 0.52,
    0.2, 0.32, 0.46, 0.56, 0.73, 1, 0.73,
    0.2, 0.32, 0.46, 0.57, 0.67, 0.78, 1,
};
static constexpr double kScales8[] = {
    0.95, 0.78, 0.67, 0.57, 0.46, 0.32, 0.2, 0,
    0.73, 0.95, 0.73, 0.56, 0.46, 0.32, 0.2, 0,
    0.5, 0.7, 0.95, 0.7, 0.5, 0.3, 0.2, 0.1,
    0.25, 0.48, 0.7, 0.95, 0.7, 0.48, 0.25, 0.14,
    0.14, 0.25, 0.48, 0.7, 0.95, 0.7, 0.48, 0.25,
    0.1, 0.2, 0.3, 0.5, 0.7, 0.95, 0.7, 0.5,
    0, 0.2, 0.32, 0.46, 0.56, 0.73, 0.95, 0.73,
    0, 0.2, 0.32, 0.46, 0.57, 0.67, 0.78, 0.95,
};
// clang-format on
static constexpr const double* kPanelScales[] = {kScales5, kScales6, kScales7, kScales8};

void NavMenuWithPanels::addPanel(const Ref<Container>& panel, EventType selectedBy) {
    if (std::ranges::find(panels_, panel) != panels_.end()) return;
    if (panels_.empty()) {
        panelWidth_ = panel->width();
        panelHeight_ = panel->height();
    }
    panels_.push_back(addChild(panel));
    moves_.emplace_back();
    panel->listen(selectedBy, this, [this, panel = panel.get()](MouseEvent& event) {
        if (isOpen() && !isSliding(event.stagePosition())) selectPanel(*panel, true);
    });
}

// The row moves when one is selected; what it brings under a resting pointer, or a finger that taps, was not meant.
bool NavMenuWithPanels::isSliding(Point pointer) {
    const double now = Clock::now();
    const bool fRests = (pointer - pointer_).length() <= stage()->tapReach();
    if (fRests && now < slidesUntil_) return true;
    pointer_ = pointer;
    slidesUntil_ = now + 2 * kPanelMove;
    return false;
}

void NavMenuWithPanels::selectPanel(Container& selected, bool fTween) {
    auto found = std::ranges::find(panels_, &selected, &Ref<Container>::get);
    if (found == panels_.end()) throw std::invalid_argument("invalid panel");
    selectedPanel_ = &selected;
    layOut(int(found - panels_.begin()), fTween);
}

void NavMenuWithPanels::layOut(int s, bool fTween) {
    const int count = int(panels_.size());
    if (count < 5) {
        double x = (background_->width() - count * (panelWidth_ + kSpaceBetweenPanels) + kSpaceBetweenPanels) / 2;
        for (const Ref<Container>& panel : panels_) {
            panel->setPosition(x, kRowMiddle - panelHeight_ / 2);
            x += panelWidth_ + kSpaceBetweenPanels;
        }
        return;
    }
    const int columns = std::min(count, 8);  // more are not drawn
    double x = kRowLeft;
    for (int i = 0; i < count; ++i) {
        const int distance = std::abs(s - i);
        const double scale = i < columns && s < columns ? kPanelScales[columns - 5][s * columns + i] : 0;
        put(*panels_[i], {scale, kAlphas[std::min(distance, 7)], x, kRowMiddle - panelHeight_ * scale / 2}, fTween);
        if (scale > 0) x += panelWidth_ * scale + kSpaceBetweenPanels;
    }
    // The nearer, the higher.
    for (int distance = columns - 1; distance >= 0; --distance) {
        for (int i : {s - distance, s + distance}) {
            if (i >= 0 && i < count) addChild(panels_[i]);
        }
    }
}

void NavMenuWithPanels::put(Container& panel, const Spot& to, bool fTween) {
    const Spot from{panel.scaleX(), panel.alpha(), panel.x(), panel.y()};
    const auto step = [this, &panel, from, to](double part) {
        const auto between = [part](double a, double b) { return a + (b - a) * part; };
        panel.setScale(between(from.scale, to.scale));
        panel.setAlpha(between(from.alpha, to.alpha));
        panel.setPosition(between(from.x, to.x), between(from.y, to.y));
        panel.setVisible(panel.scaleX() > 0);
        panelMoved(panel);
    };
    Ref<ValueTween>& move = moves_[std::ranges::find(panels_, &panel, &Ref<Container>::get) - panels_.begin()];
    if (move) move->stop();
    move.reset();
    if (!fTween) return step(1);
    move = make<ValueTween>(ValueTween::Function(this, step), ValueTween::Function(this, step), 0, 1, kPanelMove);
}

}  // namespace zantalia
