#include "client/account/center/AcsettingTextEmail.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/Player.h"
#include "client/protocol/JspPosts.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

FString shownAddress(const Player& player) {
    return player.getEmailVerified().empty() ? LS("account.eaddr") : FS(player.getEmailVerified());
}

bool fHasAddress(const Player& player) { return player.isEmailVerified() && !player.getEmailVerified().empty(); }

AcsettingTextEmail::AcsettingTextEmail(Player& player)
    : AcsettingText({.usual = fHasAddress(player) && !player.isYoung() ? player.getEmailVerified() : "",
                     .fAddress = true}),
      player_(&player),
      buttonPrivacy(smallButton(LS("account.privacy"), Btncontrol::Function(this, &AcsettingTextEmail::onPrivacy))) {
    onSubmit_ = {this, &AcsettingTextEmail::onSubmitEmail};
    const bool fVerified = fHasAddress(player);
    addChild(buttonPrivacy)->setPosition(buttonSubmit->width() + 5, buttonSubmit->y());
    addStatus(fVerified);
    const std::string world = Kworld::current().fDazmora() ? ".qv" : "";
    addDescriptionAndHelp(
        {description(player), LS(player.isYoung() ? "account.valid_young" : "account.valid" + world)});
    const Kenv& env = Kenv::current();
    if (env.fVerifyEnabled() && fVerified && !env.fVerifyChangeEnabled()) buttonSubmit->setVisible(false);
}

FString AcsettingTextEmail::description(const Player& player) {
    if (fHasAddress(player)) return LS(player.isYoung() ? "account.paren" : "account.addr", shownAddress(player));
    if (player.isYoung()) return LS("account.punlock");
    return LS(Kworld::current().fDazmora() ? "account.unlock.qv" : "account.unlock");
}

void AcsettingTextEmail::addStatus(bool fVerified) {
    const double y = height() + 4;
    const auto text = [](const FString& words, std::uint32_t color) {
        return TextHelper::buildDialogText(words, TextHelper::setFormat(13, Klocalefont::BOLD, color));
    };
    auto label = addChild(text(LS("account.status"), Colors::FadedDark));
    label->setPosition(0, y);
    tfVerifiedStatus_ = addChild(text(LS(fVerified ? "account.veri" : "account.nonv"), Colors::TealDark));
    tfVerifiedStatus_->setPosition(label->width() + 2, y);
}

void AcsettingTextEmail::onSubmitEmail() {
    const std::string email = stValue();
    if (email.empty() || (fHasAddress(*player_) && email == player_->getEmailVerified())) return;
    if (!HelperString::isEmailValid(email)) {
        Output::trace("INVALID EMAIL");
        inform(LS("account.invalem"), LS("account.invalemt"));
        return;
    }
    Output::hide(email);
    setFContentVisible(false);
    const WebserverRequest::Function failed(this, [this] {
        setFContentVisible(true);
        inform(LS("dialog.title_error"), LS("boot.error.connection"));
    });
    // The record may know the new one before the answer is here.
    const std::string before = fHasAddress(*player_) ? player_->getEmailVerified() : "";
    const Callback<void()> mark(this, [this] { tfVerifiedStatus_->setText(LS("account.esent")); });
    const auto sent = [mark, before, email, fYoung = player_->isYoung()] {
        mark();
        tellSent(before, email, fYoung);
    };
    JspPosts::sendPasscodeRequest(email, {player_, sent}, failed);
}

void AcsettingTextEmail::tellSent(const std::string& before, const std::string& email, bool fYoung) {
    if (!before.empty()) {
        inform(LS("account.esent"),
               fYoung ? LS("account.verification_message_young2", email) : LS("account.verifyagain", before, email));
        return;
    }
    inform(LS("dialog.title_confirm"),
           LS(Kworld::current().fDazmora() ? "account.verification_message2.qv"
              : fYoung                     ? "account.verification_message_young2"
                                           : "account.verification_message2",
              email));
}

void AcsettingTextEmail::onPrivacy() {
    URLHelper::openWindow(
        Interface::hostPathOffset() + "linkpage.jsp?page=privacy&env=" + Kenv::current().toString() +
            "&locale=" + GlobalStringResources::getLocale(),
        "blank");
}

}  // namespace zantalia
