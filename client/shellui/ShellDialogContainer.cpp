#include "client/shellui/ShellDialogContainer.h"

#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellModules.h"
#include "client/shell/ShellWorld.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteModal.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

// Wider dialogs cover the world. In Dazmora a still picture is enough behind them.
static constexpr double kWideDialog = 700;

static Ref<ShellDialogContainer>& dialogLayer() {
    static Ref<ShellDialogContainer> layer;
    return layer;
}

Ref<ShellDialogContainer> ShellDialogContainer::initInstance(Shell& shell) {
    return dialogLayer() = make<ShellDialogContainer>(shell);
}
ShellDialogContainer* ShellDialogContainer::getInstance() { return dialogLayer().get(); }
void ShellDialogContainer::reset() {
    if (dialogLayer()) dialogLayer()->previous_.reset();
    dialogLayer().reset();
}

ShellDialogContainer::ShellDialogContainer(Shell& shell) : shell_(&shell) {
    setName("dialogs");
    setMeant(*this, Meant::Layers);
    setMouseEnabled(false);
    listen("added", this, &ShellDialogContainer::onAdded);
    listen("removed", this, &ShellDialogContainer::onRemoved);
    listen("escape", &shell, &Shell::onEscape);
    // The screen behind closes its menus when it is pressed.
    SpriteHelper::keepTaps(*this);
}

void ShellDialogContainer::onAdded(Event& event) {
    auto dialog = event.targetAs<DisplayObject>();
    if (!dialog || dialog->parent() != this || fReplacing_) return;
    setMouseEnabled(false);
    replaceOthers(dialog);
    if (!shell_) return;
    shell_->showGame(false);
    shell_->hideMiniProfile();  // and the box that he has read
    shell_->getUI().closeAll();
    shell_->getWorld().pause(true);
    const bool fWide = dialog->width() > kWideDialog;
    if (Kworld::current().fDazmora() && fWide) shell_->getWorld().replaceWithBitmap();
    const bool fPage = fWide || dynamic_cast<IProfile*>(dialog);                    // which isn't filled yet
    fPage ? shell_->getWorld().withholdTaps() : shell_->getWorld().removeBitmap();  // of the page that was there
}

void ShellDialogContainer::replaceOthers(DisplayObject* dialog) {
    previous_.reset();
    fReplacing_ = true;
    while (numChildren() > 1) {
        Ref<DisplayObject> other(childAt(childAt(0) == dialog ? 1 : 0));
        previous_ = other;
        if (auto modal = dynamic_cast<SpriteModal*>(other.get())) modal->closeSurely();
        other->removeFromParent();
    }
    fReplacing_ = false;
    if (previous_) returnFromTop();
}

void ShellDialogContainer::onRemoved(Event& event) {
    auto dialog = event.targetAs<DisplayObject>();
    if (!dialog || dialog->parent() != this || fReplacing_ || fClearing_) return;
    if (numChildren() == 1) clear();
}

void ShellDialogContainer::addChildAtXY(const Ref<DisplayObject>& dialog, double x, double y, double screenAlpha,
                                        bool fReplaceWorld) {
    dialog->setPosition(x, y);
    addChild(dialog);
    if (screenAlpha > 0) drawScreen(screenAlpha);
    if (fReplaceWorld && shell_) shell_->getWorld().replaceWithBitmap();
}

void ShellDialogContainer::addChildCentered(const Ref<DisplayObject>& dialog) {
    dialog->setPosition(-dialog->width() / 2, -dialog->height() / 2);
    if (auto* modal = dynamic_cast<SpriteModal*>(dialog.get())) return modal->show(this, 0, 0);  // so that it can close
    addChild(dialog);
}

void ShellDialogContainer::drawScreen(double alpha) {
    Point corner = SpriteStage2d::mapCoordToLocal(this, {0, 0});
    graphics().clear();
    graphics().beginFill(0, alpha);
    graphics().drawRect(corner.x, corner.y, stage2d()->width() / scaleX(), stage2d()->height() / scaleY());
    graphics().endFill();
    setMouseEnabled(true);
}

void ShellDialogContainer::addSpriteButton(const Ref<DisplayObject>& button) {
    fReplacing_ = true;
    addChild(button);
    fReplacing_ = false;
}

void ShellDialogContainer::clear() {
    fClearing_ = true;
    graphics().clear();
    setMouseEnabled(false);
    try {
        for (const Ref<DisplayObject>& dialog : std::vector(children())) {
            if (const auto modal = as<SpriteModal>(dialog)) modal->closeSurely();
        }
        removeChildren();
    } catch (const std::exception& error) {
        Output::warn(std::string("A dialog went with an error: ") + error.what());
    }
    fClearing_ = false;
    if (shell_) {
        if (!shell_->shouldHideGame()) shell_->showGame(true);
        shell_->getWorld().pause(false);
        shell_->getWorld().removeBitmap();
    }
    returnFromTop();
}

void ShellDialogContainer::moveToTopOfDisplayList() {
    if (!parent() || indexBefore_ >= 0) return;
    indexBefore_ = parent()->childIndex(this);
    parent()->setChildIndex(this, parent()->numChildren() - 1);
}

void ShellDialogContainer::returnFromTop() {
    int index = std::exchange(indexBefore_, -1);
    if (index < 0 || !parent()) return;
    parent()->setChildIndex(this, index);
    for (const Weak<DisplayObject>& object : below_) {
        if (!object || object->parent() != parent()) continue;
        // Without this layer the others move down by one.
        if (parent()->childIndex(object.get()) > parent()->childIndex(this)) {
            parent()->setChildIndex(this, parent()->childIndex(object.get()));
        }
    }
}

}  // namespace zantalia
