#include "client/ui/RecordList.h"

#include "client/ui/Styles.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

RecordListBase::RecordListBase(int width, int height, Options look)
    : SpriteListboxLazy(width, height, std::move(look)) {
    setFAutoShowScrollbar(true);
}

RecordListBase::~RecordListBase() { stopWaiting(); }

void RecordListBase::stopWaiting() {
    if (const auto patience = std::exchange(patience_, nullptr)) patience->cancel();
    if (const auto asked = std::exchange(asked_, nullptr)) asked->cancel();
}

void RecordListBase::wait(Ref<Sreq> asked) {
    stopWaiting();
    if (rglazyimg().empty()) showCells({}, LS("dialog.loading_text"));  // else the old ones stay until then
    asked_ = std::move(asked);
    patience_ = Delayer::call(WaitBox::kPatience, {this, &RecordListBase::showFailed});
}

void RecordListBase::showFailed() { showCells({}, LS("list.failed")); }

static int layAcross(const SpriteListboxLazy::Cells& cells, int width, bool fMeasure) {
    int height = 0;
    for (const Ref<Lazyimg>& cell : cells) {
        cell->setDxWidth(width);
        if (fMeasure) {
            cell->clearImage();
            cell->setDyHeight(int(static_cast<LazyimgDob&>(*cell).ensureDob()->height()));
        }
        height += cell->dyHeight();
    }
    return height;
}

void RecordListBase::showCells(const Cells& cells, const FString& none) {
    stopWaiting();
    if (const auto said = std::exchange(said_, nullptr)) said->removeFromParent();
    if (cells.empty()) {
        removeAll();
        return say(none);
    }
    const bool fMeasure = cells.front()->dyHeight() == 0;
    const int besideBar = getDxWidthOuter() - duScrollbarMinor();
    const bool fFits = layAcross(cells, besideBar, fMeasure) <= getDyHeightOuter();
    if (fFits) layAcross(cells, getDxWidthOuter(), fMeasure);
    showAnew(cells);
}

void RecordListBase::say(const FString& text) {
    constexpr int kMargin = 20;
    auto label = TextHelper::buildCenteredLabel(Styles::textformatDialogText, text, getDxWidthOuter() - 2 * kMargin);
    const std::uint32_t ground = colorBackground;
    const bool fDark = Colors::getRed(ground) + Colors::getGreen(ground) + Colors::getBlue(ground) < 3 * 128;
    label->setTextColor(fDark ? Colors::White : Colors::Ink);
    Layr::centerX(getDxWidthOuter() / 2, label, this);
    Layr::centerY(getDyHeightOuter() / 2, {label});
    said_ = label;
}

}  // namespace zantalia
