/*
 * Lays out a grey error panel when it reaches the stage and keeps GPU touch switched off while
 * such a panel is up. The constructor only stores the message and hooks the two stage events. The
 * arriving handler builds the text and the close button, and the button's click takes the panel
 * off, which brings on the leaving handler.
 */
#include "client/gpu/core/DialogError.h"

#include "client/boot/Plat.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

static Ref<TextField> errorText(std::string_view text, double size, double width, double height) {
    auto field = make<TextField>();
    field->setDefaultTextFormat({.font = "_sans", .size = size, .color = 0});
    field->setSize(width, height);
    field->setText(text);
    return field;
}

DialogError::DialogError(std::string message) : message_(std::move(message)) {
    listen("addedToStage", this, &DialogError::onAdded);
    listen("removedFromStage", this, &DialogError::onRemoved);
}

void DialogError::onAdded() {
    ++cdialogOnStage;
    SpriteDebugContainer::fEnableGpuTouch = false;
    double width = stage()->stageWidth() - 40, height = stage()->stageHeight() - 40;
    // The panel may reach the stage more than once, so the old children go first; otherwise texts
    // and buttons would pile up.
    removeChildren();
    setPosition(20, 20);
    graphics().clear();
    graphics().beginFill(0xEEEEEE);
    graphics().drawRect(0, 0, width, height);
    addChild(errorText("Error :(", 36, width, 40));
    auto content = errorText("", Plat::current().fSupportsTouchInput() ? 9 : 18, width, height - 50);
    content->setMultiline(true);
    content->setWordWrap(true);
    content->setSelectable(true);
    content->setText(message_);
    content->setY(50);
    addChild(content);

    auto close = make<Sprite>();
    close->setName("closeButton");
    close->graphics().beginFill(0, 0.5);
    close->graphics().drawRect(0, 0, 60, 60);
    auto cross = errorText("X", 40, 40, 48);
    cross->setTextFormat({.bold = true});
    cross->setMouseEnabled(false);
    cross->setPosition(15, 7);
    close->addChild(cross);
    close->setButtonMode(true);
    close->setPosition(width - 65, 3);
    close->listen("click", this, &DialogError::onClose);
    addChild(close);
}

void DialogError::onRemoved() {
    // With two panels up, the first to leave takes the count from 2 to 1 and touch stays off; the
    // second takes it to 0 and restores it.
    if (--cdialogOnStage <= 0) SpriteDebugContainer::fEnableGpuTouch = true;
}

}  // namespace zantalia
