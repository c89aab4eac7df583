#include "client/ui/SpriteModal.h"

#include <ranges>

#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/Shade.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteSquareMove.h"
#include "runtime/Log.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr Point kModalArea{990, 660}, kPortraitArea{640, 960};

Point& modalArea() {
    static Point area = kModalArea;
    return area;
}

bool isPortrait() { return Kenv::current() == Kenv::TollimarMobile; }

// Modals on stage2d, the uppermost last. Only that one takes part in the tab order.
std::vector<Weak<SpriteModal>>& openModals() {
    static std::vector<Weak<SpriteModal>> modals;
    return modals;
}

void setTabbingInside(DisplayObject* object, bool fEnabled) {
    SpriteHelper::visitAllChildren(object, [&](DisplayObject* dob) {
        if (auto* dobc = dynamic_cast<Container*>(dob)) dobc->setTabChildren(fEnabled);
    });
}

void updateTabbing(const SpriteModal* closed) {
    auto& modals = openModals();
    std::erase_if(modals, [&](const Weak<SpriteModal>& modal) { return !modal || modal == closed; });
    SpriteHelper::setTabbingUnderStage(modals.empty());
    if (!modals.empty()) setTabbingInside(modals.back().get(), true);
}

void zoomIn(DisplayObject* dob, double dtick) {
    double x = dob->x(), y = dob->y(), width = dob->width(), height = dob->height();
    dob->setPosition(x + width / 2, y + height / 2);
    const std::tuple<const char*, double, double> moves[] = {
        {"scaleX", 0, 1}, {"scaleY", 0, 1}, {"x", dob->x(), x}, {"y", dob->y(), y}};
    for (auto [property, from, to] : moves) {
        make<TweenHelper>(Ref<DisplayObject>(dob), property, from, to, dtick, Easing::bounceOut)->start();
    }
}

}  // namespace

const Kshowtrans Kshowtrans::None([](DisplayObject*, double) {});
const Kshowtrans Kshowtrans::ZoomIn(zoomIn);

int SpriteModal::dxStage() { return int(modalArea().x); }
int SpriteModal::dyStage() { return int(modalArea().y); }

SpriteModal::SpriteModal(bool fEnableAutoDialogScaling) : fEnableAutoDialogScaling_(fEnableAutoDialogScaling) {
    Point size = isPortrait() ? kPortraitArea : kModalArea;
    scaleFactorX = size.x;
    scaleFactorY = size.y;
    if (isPortrait()) modalArea() = kPortraitArea;
}

void SpriteModal::setCloseAnimation(Ref<SpriteSquareMove> squareMove) { closeAnimation_ = std::move(squareMove); }

void SpriteModal::show(Container* dobcParent, int xCenter, int yCenter) {
    if (!fClosed_ && !fAllowOpenMultiple) return;
    fClosed_ = false;
    parentShown_ = Weak<Container>(dobcParent);
    if (!std::exchange(fShown_, true)) {
        Layr::alignX(Layr::Center, xCenter, {this});
        Layr::alignY(Layr::Center, yCenter, {this});
        if (fEnableAutoDialogScaling_) SpriteHelper::enableDialogScaling(this);
    }
    dobcParent->addChild(this);
    dobcParent->listen("removedFromStage", this, &SpriteModal::close);
    if (!dobcParent->hasEventListener("escape")) listen("escape", this, &SpriteModal::onEscape);
}

void SpriteModal::showModal(Container* dobcParent, std::uint32_t colorOverlay, double alphaOverlay, int widthModal,
                            int heightModal) {
    if (!fClosed_ && !fAllowOpenMultiple) return;
    if (fOwned_ && (!owner_ || !owner_->stage())) return;
    if (!dobcParent) dobcParent = stage2d();
    const bool fOnStage = dobcParent == stage2d();
    if (fOnStage) stageGlobal()->endPress();
    Point size{double(widthModal), double(heightModal)};
    if (fOnStage) {
        takeFocus();
        if (!isPortrait()) {
            modalArea() = {stage2d()->width(), stage2d()->height()};
            setScale(std::min(modalArea().x / scaleFactorX, modalArea().y / scaleFactorY));
        }
        size = modalArea();
        openModals().emplace_back(this);
        SpriteHelper::setTabbingUnderStage(false);
        setTabbingInside(this, true);
    } else {
        if (size.x == -1) size.x = dobcParent->width();
        if (size.y == -1) size.y = dobcParent->height();
    }
    if (isPortrait()) {
        size = kPortraitArea;
        if (auto* root = dynamic_cast<Container*>(stageGlobal()->childAt(0))) dobcParent = root;
        if (!fShown_) fitPortrait();
    }
    if (overlay_) overlay_->removeFromParent();
    const Plat& plat = Plat::current();
    const double alpha = plat.fOverrideModalOverlay() ? plat.fModalOverlayAlpha() : alphaOverlay;
    if (fOnStage && !isPortrait()) {
        overlay_ = make<Shade>(colorOverlay, alpha);
    } else {
        overlay_ = make<Sprite>();
        DrawUtils::fillRect(overlay_->graphics(), 0, 0, size.x, size.y, colorOverlay, alpha);
    }
    if (fOnStage) {
        overlay_->listen("addedToStage", this, &SpriteModal::blockInput);
        overlay_->listen("removedFromStage", this, &SpriteModal::unblockInput);
    }
    dobcParent->addChild(overlay_);
    show(dobcParent, int(size.x / 2), int(size.y / 2));
}

void SpriteModal::showFor(DisplayObject& owner) {
    fOwned_ = true;
    owner_ = &owner;
    owner.listen("removedFromStage", this, &SpriteModal::close);
    showModal();
}

// Without this, keys would go on working below the window.
void SpriteModal::takeFocus() {
    if (!stageGlobal()->softKeyboard()) focusBefore_ = stageGlobal()->focus();  // which would cover the screen again
    stageGlobal()->setFocus(nullptr);
}

// What has opened over it meanwhile keeps them, and gives them back in its turn.
void SpriteModal::giveFocusBack() {
    const Ref<DisplayObject> before = std::exchange(focusBefore_, nullptr).lock();
    if (!before || !before->stage()) return;
    const Ref<SpriteModal> above = openModals().empty() ? nullptr : openModals().back().lock();
    if (above && !above->contains(before.get())) {
        if (!above->focusBefore_) above->focusBefore_ = before.get();
    } else if (!stageGlobal()->focus()) {
        stageGlobal()->setFocus(before.get());
    }
}

void SpriteModal::fitPortrait() {
    constexpr double border = 14;
    double w = width(), h = height(), top = localBounds().y;
    double scale = std::min((kPortraitArea.x - border) / w, (kPortraitArea.y - border) / h);
    setPosition((kPortraitArea.x - w * scale) / 2, (kPortraitArea.y - h * scale) / 2 + y() - top);
    setScale(scale);
    fShown_ = true;
}

void SpriteModal::showModalTransition(const Kshowtrans& kshowtrans, Container* dobcParent, std::uint32_t colorOverlay,
                                      double alphaOverlay, int widthModal, int heightModal) {
    if (!fClosed_ && !fAllowOpenMultiple) return;
    showModal(dobcParent, colorOverlay, alphaOverlay, widthModal, heightModal);
    kshowtrans.run(this);
}

// A modal that was on the stage already lies below its overlay's reach: the rest is switched off by hand.
void SpriteModal::blockInput() {
    if (!stage()) return;
    for (const Ref<DisplayObject>& child : stage2d()->children()) {
        auto* other = dynamic_cast<Container*>(child.get());
        if (!other || other == this || other == overlay_.get() || !other->mouseChildren()) continue;
        other->setMouseChildren(false);
        blocked_.emplace_back(other);
    }
}

void SpriteModal::unblockInput() {
    for (const Weak<Container>& other : std::exchange(blocked_, {})) {
        if (other) other->setMouseChildren(true);
    }
}

void SpriteModal::closeAll() {
    constexpr int kMostInARow = 9;  // some open the next one when they close
    for (int i = 0; i < kMostInARow && !openModals().empty(); ++i) {
        const auto open = openModals();
        for (const Weak<SpriteModal>& modal : std::views::reverse(open)) {
            if (const Ref<SpriteModal> one = modal.lock()) one->closeSurely();
        }
    }
}

void SpriteModal::closeSurely() {
    Ref<SpriteModal> keep(this);
    if (!guarded("Closing", [this] { close(); })) SpriteModal::close();
}

void SpriteModal::close() {
    if (fClosed_ || fClosing_) return;
    Ref<SpriteModal> keep(this);
    fClosing_ = true;
    if (stage2d()) updateTabbing(this);
    if (Ref<Sprite> overlay = std::exchange(overlay_, nullptr)) overlay->removeFromParent();
    if (Ref<Container> parent = std::exchange(parentShown_, nullptr).lock()) {
        parent->removeEventListener("removedFromStage", {this, &SpriteModal::close});
        if (this->parent() == parent.get()) parent->removeChild(this);
    }
    if (stage2d()) giveFocusBack();
    if (closeAnimation_) closeAnimation_->start();
    dispatchEvent(Event("close"));
    fClosed_ = true;
    fClosing_ = false;
}

}  // namespace zantalia
