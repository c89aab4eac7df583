#include "client/mail/referral/AvatarChatBubble.h"

#include "client/ui/CleanText.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

void AvatarChatBubble::show(const std::string& sttext, const Ref<DisplayObject>& dob) {
    constexpr int kPicture = 50, kRound = 10, kTail = 20;
    removeChildren();
    graphics().clear();
    double left = PADDING, height = MINHEIGHT;
    if (dob) left += kPicture + 10;
    const auto text = addChild(TextHelper::buildWrappedText(
        TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink), FString(sttext), WIDTH - 2 * PADDING - left));
    text->setPosition(left, PADDING);
    height = std::max(height, text->height() + 2 * PADDING);
    if (dob) addChild(dob)->setPosition(PADDING, (height - kPicture) / 2);
    constexpr double kFoot = WIDTH / 3.;
    graphics().beginFill(Colors::Paper);
    graphics().drawRoundRect(0, 0, WIDTH, height, 2 * kRound, 2 * kRound);
    graphics().beginFill(Colors::Paper);
    graphics().moveTo(kFoot, height);
    graphics().lineTo(kFoot + 10, height);
    graphics().lineTo(kFoot - 5, height + kTail);
    graphics().endFill();
}

DialogGetNameIRL::DialogGetNameIRL(const Callback<void(const std::string& name)>& onNameReceived)
    : DialogBase2(
          350, 0, {make<Dlb>(LS("dialog.button_continue"), nullptr, false), createDlbCancel()},
          LS("profile.friends.dialog.import_addresses.message.sending.title"), {.fEnableAutoDialogScaling = true}),
      received_(onNameReceived) {
    constexpr int kTextWidth = 300, kFieldWidth = 200, kFieldHeight = 28;
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogGetNameIRL::onContinue);
    const auto text = TextHelper::buildWrappedText(
        Styles::textformatDialogText, LS("profile.friends.dialog.import_addresses.message.sending.text"), kTextWidth);
    name_ = buildTextEntry(kFieldWidth, kFieldHeight);
    name_->setName("realName");
    resize(-1, int(text->height()) + kFieldHeight + 12, true);
    addChild(text)->setPosition(xLeft(), yTop());
    addChild(name_)->setPosition(xLeft(), yTop() + text->height() + 8);
}

void DialogGetNameIRL::onContinue() {
    const std::string name = name_->text();
    if (name.empty()) return;
    const auto onAnswer = [this, name](ParamsCleanText* found) {
        if (!found) return;
        if (found->fNotCleanForMe) {
            constexpr char kTitle[] = "profile.friends.invite.error.badwords.title";
            make<DialogBadWords>(FString::Empty, FS(found->taggedForMe), kTitle)->showModal();
            return;
        }
        close();
        received_(name);
    };
    CleanText::clean(name, {this, onAnswer});
}

}  // namespace zantalia
