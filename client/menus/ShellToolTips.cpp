#include "client/menus/ShellToolTips.h"

#include <algorithm>

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

namespace {

struct TipInfo {
    Weak<DisplayObject> target;
    ToolTip::Content text;
    ToolTip::Align align;
    Point offset;
};

Ref<ToolTip> shellTip;
std::vector<TipInfo> shellTips;

TipInfo* findTip(const EventDispatcher* target) {
    auto found = std::find_if(
        shellTips.rbegin(), shellTips.rend(), [=](const TipInfo& tip) { return tip.target.get() == target; });
    return found == shellTips.rend() ? nullptr : &*found;
}

void showRegistered(Event& event) { ShellToolTips::tell(dynamic_cast<DisplayObject*>(event.currentTarget())); }

void hideRegistered(Event&) { ShellToolTips::hideTip(); }

}  // namespace

void ShellToolTips::initialize(Container* parent, int width) {
    hideTip();
    shellTip = make<ToolTip>(parent, width);
}

void ShellToolTips::reset() {
    hideTip();
    shellTip.reset();
    shellTips.clear();
}

void ShellToolTips::register_(DisplayObject* target, ToolTip::Content text, ToolTip::Align align, Point offset) {
    unregister(target);
    std::erase_if(shellTips, [](const TipInfo& tip) { return !tip.target; });
    shellTips.push_back({Weak<DisplayObject>(target), std::move(text), align, offset});
    enable(target);
}

void ShellToolTips::unregister(DisplayObject* target) {
    if (!findTip(target)) return;
    disable(target);
    std::erase_if(shellTips, [=](const TipInfo& tip) { return tip.target.get() == target; });
}

// A finger rests on nothing.
void ShellToolTips::enable(DisplayObject* target) {
    if (Plat::current().fSupportsTouchInput()) return;
    target->addEventListener("rollOver", Listener(&showRegistered));
    target->addEventListener("click", Listener(&hideRegistered));
}
void ShellToolTips::disable(DisplayObject* target) {
    target->removeEventListener("rollOver", Listener(&showRegistered));
    target->removeEventListener("click", Listener(&hideRegistered));
}

void ShellToolTips::tell(DisplayObject* target) {
    const TipInfo* tip = findTip(target);
    if (!tip) return;
    const Point at = SpriteStage2d::mapCoordToGlobal(target, {});
    showTip(target, tip->text, tip->align, {at.x + tip->offset.x, at.y + tip->offset.y});
}

void ShellToolTips::updateText(DisplayObject* target, ToolTip::Content text) {
    if (TipInfo* tip = findTip(target)) tip->text = std::move(text);
}

Ref<ToolTip> ShellToolTips::showTip(DisplayObject* target, ToolTip::Content text, ToolTip::Align align, Point location,
                                    ToolTip::Style style) {
    if (shellTip) shellTip->show(target, location.x, location.y, std::move(text), align, false, style);
    return shellTip;
}

Ref<ToolTip> ShellToolTips::showTipHtml(DisplayObject* target, const FString& text, ToolTip::Align align,
                                        Point location, ToolTip::Style style) {
    if (shellTip) shellTip->show(target, location.x, location.y, text, align, true, style);
    return shellTip;
}

void ShellToolTips::hideTip() {
    if (shellTip) shellTip->hide();
}

}  // namespace zantalia
