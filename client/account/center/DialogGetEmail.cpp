#include "client/account/center/DialogGetEmail.h"

#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/DeviceKeys.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

std::uint32_t DialogGetEmail::errorColor() { return Kworld::current().fDazmora() ? Colors::Coral : Colors::RoseDark; }

DialogGetEmail::Fields DialogGetEmail::makeFields() {
    const Fields fields = {
        buildTextEntry(
            240, 24, false, false, std::nullopt, TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Ink)),
        TextHelper::buildWrappedText(TextHelper::setFormat(13, Klocalefont::BOLD, errorColor()), FS(" "), 240)};
    fields.tfEmail->setName("email");
    takesAddress(*fields.tfEmail);
    return fields;
}

DialogGetEmail::DialogGetEmail(Function onSubmitted) : DialogGetEmail(std::move(onSubmitted), makeFields()) {}

DialogGetEmail::DialogGetEmail(Function onSubmitted, const Fields& fields)
    : DialogMessageBox(
          LS("shell.gethelp.email.title"),
          DialogRows{LS("shell.gethelp.email.text"), 2, DialogRows::Row(Ref<DisplayObject>(fields.tfEmail)), 4,
                     DialogRows::Row(Ref<DisplayObject>(fields.tfError))},
          Dlbs{make<Dlb>(LS("shell.approve.submit"), nullptr, false), createDlbNegative(LS("emailverify.cancel"))}),
      onEmailSubmitted_(std::move(onSubmitted)),
      tfEmail(fields.tfEmail),
      tfError(fields.tfError) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogGetEmail::onSubmit);
    stage2d()->listen("keyDown", this, &DialogGetEmail::onKey);
}

void DialogGetEmail::close() {
    stage2d()->removeEventListener("keyDown", {this, &DialogGetEmail::onKey});
    DialogMessageBox::close();
}

// On a button Enter presses that one.
void DialogGetEmail::onKey(KeyboardEvent& event) {
    const DisplayObject* at = SpriteStage2d::focus();
    if (event.keyCode() == key::Enter && (!at || at == tfEmail.get())) onSubmit();
}

void DialogGetEmail::onSubmit() {
    const std::string email = HelperString::trim(tfEmail->text());
    if (!HelperString::isEmailValid(email)) return tfError->setText(LS("savedialog.join.error.email_not_valid"));
    close();
    onEmailSubmitted_(email);
}

}  // namespace zantalia
