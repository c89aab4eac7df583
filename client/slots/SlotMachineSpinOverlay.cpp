#include "client/slots/SlotMachineSpinOverlay.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kOut = 700, kIn = 288, kSlide = 1000;

SlotMachineSpinOverlay::SlotMachineSpinOverlay(const std::string& art) {
    setTouchable(false);
    const auto ribbon = addChild(ArtLibrary::create(art));
    SpriteHelper::replaceTextWithLocalizedStrings(ribbon.get());
    const auto figure = [&] {
        return addChild(
            TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(60, Klocalefont::BOLD, Colors::White)));
    };
    left_ = figure();
    times_ = figure();
}

void SlotMachineSpinOverlay::show(const Ref<LocaleTextField>& figure, const std::string& text, double x) const {
    figure->setText(FS(text));
    figure->setPosition(x - figure->width() / 2, childAt(0)->height() / 2 - 6 - figure->height() / 2);
}

void SlotMachineSpinOverlay::setSpins(int spins) {
    spins_ = spins;
    show(left_, std::to_string(std::max(0, spins)), 162);
}

void SlotMachineSpinOverlay::setMultiplier(double multiplier) {
    show(times_, "x" + std::to_string(int(multiplier)), 277);
}

void SlotMachineSpinOverlay::animateIn(Container& machine) {
    if (std::exchange(fIn_, true)) return;
    machine.addChild(this);
    make<TweenHelper>(Ref<DisplayObject>(this), "x", kOut, kIn, kSlide, Easing::bounceOut)->start();
}

void SlotMachineSpinOverlay::animateOut() {
    if (!std::exchange(fIn_, false)) return;
    make<TweenHelper>(Ref<DisplayObject>(this), "x", x(), kOut, kSlide, Easing::backIn)
        ->start(0, false, {this, [this] {
                               if (!fIn_) removeFromParent();
                           }});
}

}  // namespace zantalia
