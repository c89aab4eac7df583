/*
 * Builds and moves a strip of keys that stands on a base line and slides up and down behind the
 * bar below it. Adding, removing, reordering or showing keys ends in layout(), which stacks the
 * visible ones upwards and sizes the background. The slide is held as offset_, where 0 is fully up
 * and larger values lie further down; setOffsetY() alone turns it into a y position. show() and
 * hide() run a tween over that offset and change the strip's place among its siblings. Keys are
 * found by id, except in activate(), which takes a position in the row.
 */
#include "client/menus/SpriteActionBar.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/menus/ShellToolTips.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kbutton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// One key and a gap of 2, so 34 from key to key.
static constexpr double kPitch = ActionTab::kHeight + 2, kIcon = 30;
static constexpr double kActionsSlideTime = 500, kJumpTime = 10, kLeastInSight = 32;
static constexpr double kForFingers = 1.4;  // on phones: as high as the bar below

// White, and points at the window.
static Ref<DisplayObject> activeArt() {
    constexpr double kArrow = 6;
    auto art = make<Sprite>();
    art->addChild(ArtLibrary::create("MC_actionmenu_mouseOver"))
        ->setColorTransform(ColorTransform::tint(Colors::White));
    Graphics& g = art->graphics();
    g.beginFill(Colors::White);
    // The tip lies at (-6, 16), outside the key's left edge; the base runs from (0, 10) to (0,
    // 22).
    g.moveTo(-kArrow, ActionTab::kHeight / 2);
    g.lineTo(0, ActionTab::kHeight / 2 - kArrow);
    g.lineTo(0, ActionTab::kHeight / 2 + kArrow);
    g.endFill();
    art->setTouchable(false);
    return art;
}

// Ids count up from 1 over all bars together, so 0 is free to mean "none" in getTabForWindow().
ActionTab::ActionTab(const Ref<DisplayObject>& icon, const Callback<void()>& onClick, Ref<DisplayObject> window,
                     const FString& tip)
    : window_(std::move(window)), over_(ArtLibrary::create("MC_actionmenu_mouseOver")), active_(activeArt()) {
    static int lastID = 0;
    id_ = ++lastID;
    setButtonMode(true);
    DrawUtils::fillRect(graphics(), 0, 0, kWidth, kHeight, 0, 0);
    over_->setTouchable(false);

    // With a handler the key itself takes the click; without one the icon stays touchable and can
    // handle its own.
    icon->setTouchable(!onClick);
    addChild(icon);
    const Rect bounds = icon->bounds(this);
    // Only art larger than the key is scaled, and then to 30 rather than to the key's own size: an
    // icon 40 wide and 20 high becomes 30 by 15, while one of 35 by 32 stays as it is.
    if (bounds.width > kWidth || bounds.height > kHeight) SpriteHelper::scaleToFit(*icon, kIcon, kIcon);
    SpriteHelper::centerUsingImageBounds(*icon, int(kWidth / 2), int(kHeight / 2));

    if (onClick) {
        listen("click", this, [this, onClick] {
            KsoundButton::STANDARD()->play(this);
            onClick();
        });
    }
    listen("rollOver", this, [this] { addChildAt(over_, 0); });
    listen("rollOut", this, [this] { over_->removeFromParent(); });
    setTipText(tip);
}

void ActionTab::setTipText(const FString& tip) {
    ShellToolTips::register_(this, tip, ToolTip::kAlignRight, {0, kHeight / 2});
}

// The mark is taken out first, so repeated calls don't matter, and goes in at index 0 to lie
// behind the icon.
void ActionTab::setActive(bool fActive) {
    active_->removeFromParent();
    if (fActive) addChildAt(active_, 0);
}

// --- the strip ---

SpriteActionBar::SpriteActionBar(Ref<DisplayObject> belowWhenClosed, Ref<DisplayObject> aboveWhenOpen)
    : background_(addChild(ArtLibrary::create("MC_actionmenu_bg"))),
      below_(std::move(belowWhenClosed)),
      above_(std::move(aboveWhenOpen)),
      offset_(background_->height()) {
    setName("actionBar");
    setMouseEnabled(false);
    fitLetters();
}

// Changes only the scale. The y position depends on it too, and follows at the next setOffsetY()
// or setBaseY().
void SpriteActionBar::fitLetters() { setScale(TextHelper::isOnPhone() ? kForFingers : 1); }

int SpriteActionBar::addTab(const Ref<DisplayObject>& icon, const Callback<void()>& onClick,
                            const Ref<DisplayObject>& window, const FString& tip) {
    auto tab = make<ActionTab>(icon, onClick, window, tip);
    tabs_.push_back(tab);
    addChild(tab);
    layout();
    return tab->getID();
}

ActionTab* SpriteActionBar::getTabByID(int id) const {
    auto found = std::ranges::find_if(tabs_, [=](const auto& tab) { return tab->getID() == id; });
    return found == tabs_.end() ? nullptr : found->get();
}

void SpriteActionBar::removeTab(int id) {
    // The local Ref keeps the key alive while it leaves the row, and keeps std::erase from
    // comparing with an element that it is moving.
    Ref<ActionTab> tab(getTabByID(id));
    if (!tab) return;
    std::erase(tabs_, tab);
    tab->removeFromParent();
    layout();
}

// The index counts hidden keys too, and is clamped after the key has been taken out: with 4 keys,
// an index of 9 becomes 3, which is the end of the row.
void SpriteActionBar::setTabIndex(int id, int index) {
    Ref<ActionTab> tab(getTabByID(id));
    if (!tab) return;
    std::erase(tabs_, tab);
    tabs_.insert(tabs_.begin() + std::clamp(index, 0, int(tabs_.size())), tab);
    layout();
}

void SpriteActionBar::showTab(int id, bool fShow) {
    if (ActionTab* tab = getTabByID(id)) tab->setVisible(fShow);
    layout();
}

// Overrides what showTab() set for single keys. Hiding skips layout(), so the background keeps its
// height and the bar its offset.
void SpriteActionBar::showAll(bool fShow) {
    for (const Ref<ActionTab>& tab : tabs_) tab->setVisible(fShow);
    background_->setVisible(fShow);
    if (fShow) layout();
}

bool SpriteActionBar::isVisible(int id) const {
    const ActionTab* tab = getTabByID(id);
    return tab && tab->visible();
}

DisplayObject* SpriteActionBar::getTabWindow(int id) const {
    const ActionTab* tab = getTabByID(id);
    return tab ? tab->getRelatedObject() : nullptr;
}

int SpriteActionBar::getTabForWindow(const DisplayObject* window) const {
    for (const Ref<ActionTab>& tab : tabs_) {
        // Keys without a window hold null, so a null argument would otherwise match the first of
        // them.
        if (window && tab->getRelatedObject() == window) return tab->getID();
    }
    return 0;
}

void SpriteActionBar::setTipText(int id, const FString& tip) {
    if (ActionTab* tab = getTabByID(id)) tab->setTipText(tip);
}

void SpriteActionBar::addImageToTab(int id, const Ref<DisplayObject>& image) {
    if (ActionTab* tab = getTabByID(id)) tab->addChild(image);
}

// --- marks ---

void SpriteActionBar::update() {
    for (const Ref<ActionTab>& tab : tabs_) {
        // A window counts as open while it is on the stage, whether or not this key opened it.
        tab->setActive(tab->getRelatedObject() && tab->getRelatedObject()->stage());
    }
}

void SpriteActionBar::deactivate() {
    for (const Ref<ActionTab>& tab : tabs_) tab->setActive(false);
}

// Takes a position in tabs_, not an id. An index out of range leaves no key marked.
void SpriteActionBar::activate(int index) {
    deactivate();
    if (index >= 0 && index < int(tabs_.size())) tabs_[index]->setActive(true);
}

// --- place ---

// From the bar upwards.
void SpriteActionBar::layout() {
    // Hidden keys leave no gap. Three visible ones stand at -34, -68 and -102, and the background
    // is 3 * 34 + 2 = 104 high.
    int count = 0;
    for (const Ref<ActionTab>& tab : tabs_) {
        if (tab->visible()) tab->setPosition(2, -kPitch * ++count);
    }
    const double height = kPitch * count + 2;
    background_->setHeight(height);
    background_->setY(-height);
    // A bar that is fully up stays there. Otherwise its resting place depends on the keys and is
    // set anew at once.
    if (offset_ != 0) setOffsetY(hideOffset());
}

// How far down the bar rests: one pitch for each visible key that has a window. With 3 keys, 2 of
// them with windows, that is 68 of 104, which leaves 36 in sight. If all 3 have windows, only 2
// would be left, less than kLeastInSight, so the bar goes down by its full 104. The strip moves as
// a whole, so what stays in sight is its top, the last keys in tabs_.
double SpriteActionBar::hideOffset() const {
    double offset = 0;
    for (const Ref<ActionTab>& tab : tabs_) offset += tab->visible() && tab->canHide() ? kPitch : 0;
    return background_->height() - offset < kLeastInSight ? background_->height() : offset;
}

void SpriteActionBar::setBaseY(double y) {
    base_ = y;
    setOffsetY(offset_);
}

void SpriteActionBar::setOffsetY(double offset) {
    offset_ = offset;
    // The offset is in the bar's own units and base_ in those of the parent, hence the scale: 104
    // on a phone moves it by 145.6.
    setY(base_ + offset_ * scaleY());
}

void SpriteActionBar::show() {
    setVisible(true);
    // It comes to the front before it slides up; on the way down it goes behind only at the end.
    moveBeside(above_, 1);
    slideTo(0, kActionsSlideTime, false);
}

void SpriteActionBar::hide(bool fAnimate) { slideTo(hideOffset(), fAnimate ? kActionsSlideTime : kJumpTime, true); }

void SpriteActionBar::slideTo(double offset, double time, bool fHide) {
    // An older slide would go on writing the offset against the new one.
    if (slide_) slide_->stop();
    slide_ = make<ValueTween>(
        ValueTween::Function(this, &SpriteActionBar::setOffsetY),
        ValueTween::Function(this,
                             [this, fHide](double at) {
                                 // Asks again for the resting place, since keys may have come or
                                 // gone during the slide.
                                 setOffsetY(fHide ? hideOffset() : at);
                                 if (fHide) moveBeside(below_, 0);
                             }),
        offset_, offset, time);
}

// Step 1 puts the bar just above the sibling, step 0 just below it. If the sibling is null or has
// another parent, the bar goes to the very bottom, whichever step was asked for.
void SpriteActionBar::moveBeside(const Ref<DisplayObject>& sibling, int step) {
    if (!parent()) return;
    const bool fThere = sibling && sibling->parent() == parent();
    int index = fThere ? parent()->childIndex(sibling.get()) + step : 0;
    // Taking it out from below moves the others down.
    if (parent()->childIndex(this) < index) --index;
    parent()->setChildIndex(this, index);
}

}  // namespace zantalia
