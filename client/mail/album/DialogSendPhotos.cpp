/*
 * Asks for e-mail addresses and a few words, and sends the chosen album photos with them. onSend
 * checks the addresses first, then hands the message to CleanText, and the sending happens only in
 * the callback given there. The names of the two fields are also the keys under which unsent text
 * is kept for the next dialog.
 */
#include "client/mail/album/DialogSendPhotos.h"

#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/JspPosts.h"
#include "client/ui/CleanText.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

// The base class is initialised before the members, so photos.size() is read while the vector is
// still full; photos_ takes its contents afterwards.
DialogSendPhotos::DialogSendPhotos(std::vector<Long> photos, int crewID)
    : DialogBase2(
          425, 0,
          {make<Dlb>(LS("profile.album.dialog.button.send"), nullptr, false),
           createDlbNegative(LS("profile.button.cancel"))},
          photos.size() > 1 ? LS("profile.album.dialog.send_photo.title.plural", int(photos.size()))
                            : LS("profile.album.dialog.send_photo.title.singular"),
          {.fEnableAutoDialogScaling = true}),
      photos_(std::move(photos)),
      crewID_(crewID) {
    constexpr int kGap = 10, kEmailHeight = 50, kMessageHeight = 80;
    // The buttons follow the order of the list given to the base, so 0 is Send; one placed before
    // it would shift this.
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
    // Needs the names set above, and onSend keeps lost text under the same two strings, so they
    // must change together.
    for (const auto& field : {email_, message_}) goOnIn(*field, field->name());
    const Layr::List rows = {label("profile.album.dialog.send_photo.email"), email_, kGap,
                             label("profile.album.dialog.send_photo.message"), message_};
    resize(-1, Layr::dyRglayp(rows), true);
    Layr::listV(Layr::Top, yTop(), rows, this);
    Layr::alignX(Layr::Left, xLeft(), rows);
    // There is no stage to set the focus on until the dialog has been added to it.
    listen("addedToStage", this, [this] { stage()->setFocus(email_.get()); });
}

void DialogSendPhotos::forget() {
    for (const auto& field : {email_, message_}) field->setText("");
}

void DialogSendPhotos::onSend() {
    if (!HelperString::isEmailListValid(email_->text(), true)) return make<DialogInvalidEmail>()->showModal();
    const auto send = [this] {
        // Copies, because forget() empties the fields right after the sending, and lost may need
        // the words when the dialog is closed.
        const std::string email = email_->text(), message = message_->text();
        const auto lost = [email, message] {  // the next one begins with it
            Unfinished::keep("photoAddresses", email);
            Unfinished::keep("photoMessage", message);
        };
        JspPosts::sendAlbumPhotos(photos_, email, message, crewID_, {Pcache::playerMe(), lost});
        SystemLink::questEvent("photo(0, send)");
        forget();
        close();
    };
    CleanText::whenClean(message_->text(), {this, send});
}

DialogInvalidEmail::DialogInvalidEmail(bool fOneOrMore)
    : DialogMessageBox(
          LS("profile.album.dialog.invalid_email.title"),
          LS(fOneOrMore ? "profile.album.dialog.invalid_email.message.plural"
                        : "profile.album.dialog.invalid_email.message.singular"),
          Dlbs{createDlbClose()}) {}

}  // namespace zantalia
