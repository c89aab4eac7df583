#include "client/shellui/ShellSaveCharacter.h"

#include "client/quests/QuestHint.h"
#include "client/shell/Shell.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTextWidth = 92;

ShellSaveCharacter::ShellSaveCharacter(const Callback<void()>& onSignUp) {
    TextFormat format = TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream);
    format.align = TextAlign::Center;
    text_ = addChild(TextHelper::buildDialogText({}, format));
    text_->setMultiline(true);
    text_->setWordWrap(true);
    text_->setWidth(kTextWidth);
    text_->setMouseEnabled(false);
    text_->setText(LS("shell.savecharacter"));
    text_->setPosition(0, 6);
    button_ = make<SpriteButtonText>(
        Kbutton::Positive(), LS("shell.signUp"), Btncontrol::Function(this, [onSignUp] { onSignUp(); }), 90);
    button_->setPosition(kTextWidth + 2, 43 - button_->height());
    addChild(button_);
    QuestHint::register_(QuestHint::kHintSave, button_.get());
}

void ShellSaveCharacter::setRoom(double width) {
    const bool fWords = kTextWidth + 2 + button_->width() <= width;
    text_->setVisible(fWords);
    button_->setX(fWords ? kTextWidth + 2 : 8);
}

void ShellSaveCharacter::save() {
    ShellDialogContainer* layer = ShellDialogContainer::getInstance();
    if (layer && layer->numChildren() > 0) layer->removeChildAt(0);
    if (Shell* shell = ShellSingleton::shell()) shell->showDialog("save");
}

}  // namespace zantalia
