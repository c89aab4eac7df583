// On a new device one can't give or trade until the address is confirmed.
#include "client/boot/Interface.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/JspPosts.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/ask.h"
#include "runtime/DeviceKeys.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

namespace {

class DialogIpNotVerified : public DialogMessageBox {
public:
    explicit DialogIpNotVerified(Player& player, const Ref<LocaleTextField>& email)
        : DialogMessageBox(LS("dialog_ip_not_verified.title"), rows(player, email),
                           Dlbs{make<Dlb>(LS("dialog_ip_not_verified.button_verify")), createDlbClose()}),
          player_(&player),
          email_(email) {
        setName("ipNotVerified");
        rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this] { email_ ? askByMail() : verify(); });
    }
    static void open(Player& player) {
        const Ref<LocaleTextField> email = player.isEmailVerified() ? nullptr : buildTextEntry(250, 26);
        if (email) {
            email->setMaxChars(250);
            takesAddress(*email);
        }
        make<DialogIpNotVerified>(player, email)->showModal();
    }

private:
    static DialogRows rows(const Player& player, const Ref<LocaleTextField>& email) {
        if (!email) return LS("dialog_ip_not_verified.message_has_email");
        return DialogRows{
            LS("dialog_ip_not_verified.message_need_email"),
            LS(player.isYoung() ? "emailverify.title1young" : "emailverify.title1"), Ref<DisplayObject>(email)};
    }

    static WebserverRequest::Function failed() {
        return {Pcache::playerMe(),
                [] { inform(LS("dialog_ip_not_verified.title"), LS("dialog_ip_not_verified.unknown_error")); }};
    }

    // The server knows the player by his session, and the address by the connection.
    void verify() { WebserverRequest::kVerifyIP.send({}, &onAnswer, failed(), failed()); }

    // The first word of the reply is "success", or all of it says why not.
    static void onAnswer(Event& event) {
        const Json reply = Json::parse(event.targetAs<HttpRequest>()->text());
        std::string words;
        for (const Json& value : reply) words += value.text();
        for (const Json::Member& member : reply.members()) words += member.value.text();
        if (words.starts_with("success")) {
            return inform(LS("dialog_up_not_verified.verified.title"), LS("dialog_up_not_verified.verified.message"));
        }
        inform(LS("dialog_ip_not_verified.title"),
               words.empty() ? FString(LS("dialog_ip_not_verified.unknown_error")) : FS(words));
    }

    void askByMail() {
        const std::string address = HelperString::trim(email_->text());
        if (!HelperString::isEmailValid(address)) {
            open(*player_);
            return inform(LS("account.invalem"), LS("account.invalemt"));
        }
        const auto sent = [address, fYoung = player_->isYoung()] {
            inform(LS("dialog.title_confirm"),
                   LS(fYoung ? "account.verification_message_young3" : "account.verification_message3", address));
        };
        JspPosts::sendPasscodeRequest(address, {Pcache::playerMe(), sent}, failed());
    }

    const Ref<Player> player_;
    const Ref<LocaleTextField> email_;
};

const ShellDialogs::Entry kIpNotVerified("ipnotverified", [](Shell&, int) -> Ref<DisplayObject> {
    DialogIpNotVerified::open(*Pcache::playerMe());
    return nullptr;
});

}  // namespace

}  // namespace zantalia
