#include "client/shellui/ShellSaveCharacter.h"

#include "client/quests/QuestHint.h"
#include "client/shell/Shell.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

ShellSaveCharacter::ShellSaveCharacter(const Callback<void()>& onSignUp) {
    TextFormat format = TextHelper::setFormat(13, "FFF_LT65Bold", Colors::Cream);
    format.align = TextAlign::Center;
    auto text = TextHelper::buildDialogText({}, format);
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(92);
    text->setMouseEnabled(false);
    text->setText(LS("shell.savecharacter"));
    text->setPosition(0, 6);
    const bool fWords = !TextHelper::isOnPhone();  // there is room for the button only
    if (fWords) addChild(text);
    auto button = make<SpriteButtonText>(Kbutton::Positive(), LS("shell.signUp"),
                                         Btncontrol::Function(this, [onSignUp] { onSignUp(); }), 90);
    button->setPosition(fWords ? 94 : 8, 43 - button->height());
    addChild(button);
    QuestHint::register_(QuestHint::kHintSave, button.get());
}

void ShellSaveCharacter::save() {
    ShellDialogContainer* layer = ShellDialogContainer::getInstance();
    if (layer && layer->numChildren() > 0) layer->removeChildAt(0);
    if (Shell* shell = ShellSingleton::shell()) shell->showDialog("save");
}

}  // namespace zantalia
