#include "client/mail/album/DialogSendPhotos.h"

#include "client/ui/CleanText.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

DialogSendPhotos::DialogSendPhotos(int cphoto, const Callback<void()>& functionOnSend)
    : DialogBase2(
          425, 0,
          {make<Dlb>(LS("profile.album.dialog.button.send"), nullptr, false),
           createDlbNegative(LS("profile.button.cancel"))},
          cphoto > 1 ? LS("profile.album.dialog.send_photo.title.plural", cphoto)
                     : LS("profile.album.dialog.send_photo.title.singular"),
          {.fEnableAutoDialogScaling = true}),
      functionOnSend_(functionOnSend) {
    constexpr int kGap = 10, kEmailHeight = 50, kMessageHeight = 80;
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogSendPhotos::onSend);
    const auto label = [](const char* key) {
        return TextHelper::buildDialogText(LS(key), Styles::textformatDialogText);
    };
    email_ = buildTextEntry(dxWidthInner(), kEmailHeight, true, true);
    email_->setName("photoAddresses");
    email_->setTabIndex(0);
    message_ = buildTextEntry(
        dxWidthInner(), kMessageHeight, true, true, LS("profile.album.dialog.send_photo.message.default"));
    message_->setName("photoMessage");
    message_->setTabIndex(1);
    const Layr::List rows = {label("profile.album.dialog.send_photo.email"), email_, kGap,
                             label("profile.album.dialog.send_photo.message"), message_};
    resize(-1, Layr::dyRglayp(rows), true);
    Layr::listV(Layr::Top, yTop(), rows, this);
    Layr::alignX(Layr::Left, xLeft(), rows);
}

std::string DialogSendPhotos::stEmail() const { return email_->text(); }
std::string DialogSendPhotos::stMessage() const { return message_->text(); }

void DialogSendPhotos::focus() {
    if (stage()) stage()->setFocus(email_.get());
}

void DialogSendPhotos::onSend() {
    CleanText::whenClean(stMessage(), {this, [this] {
                                           close();
                                           functionOnSend_();
                                       }});
}

DialogInvalidEmail::DialogInvalidEmail(bool fOneOrMore)
    : DialogMessageBox(
          LS("profile.album.dialog.invalid_email.title"),
          LS(fOneOrMore ? "profile.album.dialog.invalid_email.message.plural"
                        : "profile.album.dialog.invalid_email.message.singular"),
          Dlbs{createDlbClose()}) {}

}  // namespace zantalia
